/** A spreadsheet would run a text that begins like a formula, and people choose their own names. */
const FORMULA = /^[=+\-@\t\r]/;

function toCell(value: string | number): string {
  const text = typeof value === 'string' && FORMULA.test(value) ? `'${value}` : String(value);
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

export function toCSV(rows: (string | number)[][]): string {
  return rows.map((row) => `${row.map(toCell).join(',')}\r\n`).join('');
}
