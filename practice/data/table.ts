import { notFound } from '../http/refusal';

export class Table<Row extends { id: number }> {
  private readonly rows = new Map<number, Row>();

  /** @param noun What a row is called in the answer for a missing one. */
  constructor(private readonly noun: string) {}

  add(row: Row): Row {
    this.rows.set(row.id, row);
    return row;
  }

  /** Takes the id as it came: a number, its text, or nothing. */
  get(id: unknown): Row | undefined {
    return this.rows.get(Number(id));
  }

  /** Like `get`, but a missing row answers 404. */
  require(id: unknown): Row {
    const row = this.get(id);
    if (!row) throw notFound(this.noun);
    return row;
  }

  find(test: (row: Row) => boolean): Row | undefined {
    for (const row of this.rows.values()) if (test(row)) return row;
    return undefined;
  }

  filter(test: (row: Row) => boolean): Row[] {
    return [...this.rows.values()].filter(test);
  }

  remove(row: Row): void {
    this.rows.delete(row.id);
  }
}
