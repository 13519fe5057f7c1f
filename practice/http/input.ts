import type { FastifyRequest } from 'fastify';
import { invalid } from './refusal';

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** Reads the fields of a record that came from outside. */
export class Input {
  readonly fields: Record<string, unknown>;

  constructor(value: unknown) {
    this.fields = isRecord(value) ? value : {};
  }

  /** Text that is no JSON record reads as an empty one. */
  static parse(text: string | Buffer): Input {
    try {
      return new Input(JSON.parse(text.toString()));
    } catch {
      return new Input({});
    }
  }

  has(name: string): boolean {
    return this.fields[name] !== undefined;
  }

  /** Empty when absent. */
  text(name: string): string {
    const value = this.fields[name];
    return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
  }

  requiredText(name: string): string {
    const text = this.text(name);
    if (!text.trim()) throw invalid(`${name.replaceAll('_', ' ')} can't be blank`);
    return text;
  }

  number(name: string): number | undefined {
    const number = Number.parseFloat(this.text(name));
    return Number.isFinite(number) ? number : undefined;
  }

  flag(name: string): boolean {
    return this.fields[name] === true || this.fields[name] === 'true';
  }

  list(name: string): unknown[] {
    const value = this.fields[name];
    return Array.isArray(value) ? value : [];
  }

  record(name: string): Input {
    return new Input(this.fields[name]);
  }
}

/** The query, the body and the path's parameters as one record; the path wins. */
export function inputOf({ query, body, params }: FastifyRequest): Input {
  return new Input({ ...new Input(query).fields, ...new Input(body).fields, ...new Input(params).fields });
}

export function headerOf(request: FastifyRequest, name: string): string {
  const value = request.headers[name];
  return typeof value === 'string' ? value : '';
}
