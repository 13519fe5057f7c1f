import { randomHex } from './tokens';

/** Tokens in the links of messages. Only a subject's latest works, and only for a while. */
export class LinkTokens<Subject> {
  private readonly issued = new Map<string, { subject: Subject; until: number }>();

  constructor(private readonly lifetime: number) {}

  issue(subject: Subject, token = randomHex(40)): string {
    this.revoke(subject);
    this.issued.set(token, { subject, until: Date.now() + this.lifetime });
    return token;
  }

  find(token: string): Subject | undefined {
    const entry = this.issued.get(token);
    return entry && entry.until > Date.now() ? entry.subject : undefined;
  }

  tokenOf(subject: Subject): string | undefined {
    return [...this.issued.keys()].find((token) => this.find(token) === subject);
  }

  revoke(subject: Subject): void {
    for (const [token, entry] of this.issued) if (entry.subject === subject) this.issued.delete(token);
  }
}
