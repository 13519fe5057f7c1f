/** The zones of the United States, by the names people know them under. Pickers offer them first. */
export const US_TIME_ZONES = new Map([
  ['America/New_York', 'Eastern Time'],
  ['America/Chicago', 'Central Time'],
  ['America/Denver', 'Mountain Time'],
  ['America/Phoenix', 'Arizona Time'],
  ['America/Los_Angeles', 'Pacific Time'],
  ['America/Anchorage', 'Alaska Time'],
  ['America/Adak', 'Aleutian Time'],
  ['Pacific/Honolulu', 'Hawaii Time'],
  ['America/Puerto_Rico', 'Atlantic Time'],
  ['Pacific/Guam', 'Chamorro Time'],
  ['Pacific/Pago_Pago', 'Samoa Time'],
]);

/** The world's main zones from west to east. Hermes has no `Intl.supportedValuesOf` to list them. */
export const WORLD_TIME_ZONES = `
  America/Tijuana America/Mexico_City America/Bogota America/Halifax America/Santiago America/St_Johns
  America/Sao_Paulo Atlantic/Azores UTC Europe/London Europe/Paris Africa/Lagos Europe/Athens Africa/Cairo
  Africa/Johannesburg Asia/Jerusalem Europe/Moscow Africa/Nairobi Asia/Tehran Asia/Dubai Asia/Kabul Asia/Karachi
  Asia/Kolkata Asia/Kathmandu Asia/Dhaka Asia/Bangkok Asia/Shanghai Asia/Manila Australia/Perth Asia/Tokyo
  Australia/Adelaide Australia/Brisbane Australia/Sydney Pacific/Auckland
`
  .trim()
  .split(/\s+/);
