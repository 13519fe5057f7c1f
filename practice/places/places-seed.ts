export interface Place {
  id: string;
  number: string;
  street: string;
  city: string;
  state: string;
  zip: string;
  country: string;
  lat: number;
  lng: number;
}

type Row = [number: string, street: string, city: string, state: string, zip: string, lat: number, lng: number];

const ROWS: [Row, ...Row[]] = [
  ['100', 'Main St', 'Denver', 'CO', '80202', 39.7392, -104.9903],
  ['12', 'Main St', 'Boulder', 'CO', '80302', 40.015, -105.2705],
  ['123', 'Main St', 'Salt Lake City', 'UT', '84101', 40.7608, -111.891],
  ['1200', 'Market St', 'San Francisco', 'CA', '94102', 37.7749, -122.4194],
  ['800', 'Olive St', 'Los Angeles', 'CA', '90014', 34.0522, -118.2437],
  ['350', '5th Ave', 'New York', 'NY', '10118', 40.7484, -73.9857],
  ['600', 'Congress Ave', 'Austin', 'TX', '78701', 30.2672, -97.7431],
  ['233', 'Wacker Dr', 'Chicago', 'IL', '60606', 41.8781, -87.6298],
  ['400', 'Pine St', 'Seattle', 'WA', '98101', 47.6062, -122.3321],
  ['200', 'Biscayne Blvd', 'Miami', 'FL', '33131', 25.7617, -80.1918],
  ['45', 'Central Ave', 'Phoenix', 'AZ', '85004', 33.4484, -112.074],
  ['1', 'Beacon St', 'Boston', 'MA', '02108', 42.3601, -71.0589],
];

function toPlace([number, street, city, state, zip, lat, lng]: Row): Place {
  return { id: `place-${zip}`, number, street, city, state, zip, country: 'US', lat, lng };
}

export const PLACES = ROWS.map(toPlace);

/** Where the IP lookup puts every device. */
export const HOME = toPlace(ROWS[0]);
