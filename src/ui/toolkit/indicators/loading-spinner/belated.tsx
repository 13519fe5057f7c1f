import { type ReactNode, useEffect, useState } from 'react';

const PATIENCE_MS = 500;

/** Shows its children once the wait has been long enough to notice: a spinner that only flickers tells nothing. */
export function Belated({ children }: { children: ReactNode }): ReactNode {
  const [isDue, setDue] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setDue(true), PATIENCE_MS);
    return () => clearTimeout(timer);
  }, []);
  return isDue ? children : null;
}
