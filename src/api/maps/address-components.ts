/**
 * Turns the maps service's list of typed address parts into the flat address used here. Each part
 * fills at most one branch's fields, and a part of no known type is ignored, so missing parts
 * leave their fields undefined.
 */
export interface AddressComponent {
  long_name: string;
  short_name: string;
  types: string[];
}

export interface PlaceAddress {
  line1?: string;
  city?: string;
  state?: string;
  zip?: string;
  country?: string;
}

/** The maps service calls them countries; a practice treats them as states. */
const TERRITORIES = /^(PR|VI|MP|GU)$/i;

const joinWords = (...words: (string | undefined)[]) => words.filter(Boolean).join(' ');

export function convertAddressComponentsToAddress(components: AddressComponent[] = []): PlaceAddress {
  const address: PlaceAddress = {};
  for (const { long_name, short_name, types } of components) {
    // The number goes in front and the street behind, so "12" and "Main St" give "12 Main St" in
    // either order.
    if (types.includes('street_number')) address.line1 = joinWords(long_name, address.line1);
    else if (types.includes('route')) address.line1 = joinWords(address.line1, short_name);
    else if (types.includes('locality')) address.city = long_name;
    else if (types.includes('administrative_area_level_1')) address.state = short_name;
    else if (types.includes('postal_code')) address.zip = long_name;
    else if (types.includes('country')) {
      address.country = short_name;
      // With the country `PR`, both the country and the state become `PR`.
      if (TERRITORIES.test(short_name)) address.state = short_name.toUpperCase();
    }
  }
  return address;
}
