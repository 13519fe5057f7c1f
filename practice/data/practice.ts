export interface Practice {
  id: number;
  handle: string;
  name: string;
  owner_id: number | null;
  address_id: number | null;
  preferences: Record<string, unknown>;
  verbiages: Record<string, unknown>;
  /** The rest of the practice's record, sent as it stands: phone, branding, survey, forms. */
  details: Record<string, unknown>;
}
