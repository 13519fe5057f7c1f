import { get } from './records';

export type TestElementKind = 'text' | 'input' | 'option' | 'selectbox' | 'button' | 'checkbox';

/** The properties that can name a control, the most deliberate first. */
const NAMING_PROPS = ['eventID', 'field', 'name', 'caption'];

/** The component's own `testID`, else the kind and the control's name: "input-first-name". Nothing without a name. */
export function getComponentTestID(kind: TestElementKind, props: object | null | undefined): string | undefined {
  const given = get(props, 'testID');
  if (typeof given === 'string' && given) return given;

  const name = NAMING_PROPS.map((key) => get(props, key)).find((value) => typeof value === 'string' && value);
  return typeof name === 'string'
    ? `${kind}-${name
        .trim()
        .toLowerCase()
        .replace(/[\s_.]+/g, '-')}`
    : undefined;
}
