const LINE_LENGTH = 90;
const LINES_PER_PAGE = 46;
const FIRST_PAGE_OBJECT = 4;

function wrap(line: string): string[] {
  return line.match(new RegExp(`\\S.{0,${LINE_LENGTH - 1}}(?=\\s|$)|\\S{${LINE_LENGTH}}`, 'g')) ?? [''];
}

/** The built-in font knows Latin letters only. */
const toLiteral = (text: string) => `(${text.replace(/[^ -~\u00a0-\u00ff]/g, '?').replace(/[\\()]/g, '\\$&')})`;

function pageObjects(lines: string[], number: number): string[] {
  const content = `BT /F 11 Tf 15 TL 56 750 Td ${lines.map((line) => `${toLiteral(line)} '`).join('\n')} ET`;
  return [
    `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 612 792] /Resources << /Font << /F 3 0 R >> >> /Contents ${number + 1} 0 R >>`,
    `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
  ];
}

/** A PDF file of plain lines, wrapped and spread over pages. */
export function textPDF(paragraphs: string[]): Buffer {
  const lines = paragraphs.flatMap(wrap);
  const pages = Array.from({ length: Math.ceil(lines.length / LINES_PER_PAGE) }, (_, index) => ({
    number: FIRST_PAGE_OBJECT + 2 * index,
    lines: lines.slice(index * LINES_PER_PAGE, (index + 1) * LINES_PER_PAGE),
  }));
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map(({ number }) => `${number} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
    ...pages.flatMap((page) => pageObjects(page.lines, page.number)),
  ];

  let body = '%PDF-1.4\n';
  let table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`;
  for (const [index, object] of objects.entries()) {
    table += `${String(body.length).padStart(10, '0')} 00000 n \n`;
    body += `${index + 1} 0 obj\n${object}\nendobj\n`;
  }
  const trailer = `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${body.length}\n%%EOF\n`;
  return Buffer.from(body + table + trailer, 'latin1');
}
