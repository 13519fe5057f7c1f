/** A test that sends its practice's handle in this header with every request gets even anonymous ones attributed. */
export const SCOPE_HEADER = 'x-test-practice';
