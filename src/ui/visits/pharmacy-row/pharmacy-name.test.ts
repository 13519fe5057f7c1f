import { pharmacyNameFormatter } from './pharmacy-name';

test.each([
  ['CVS/PHARMACY #1234', 'CVS/Pharmacy (1234)'],
  ['RITE AID-1234', 'Rite Aid @ 1234'],
  ['WAL-MART PHARMACY 10-1234', 'Walmart Pharmacy (10-1234)'],
  ['WELL CARE PHARMACY', 'WellCare Pharmacy'],
  ['GREENWOOD HOSP PHARMACY', 'Greenwood Hospital Pharmacy'],
  ['ABC CMTY PHARM AT MAIN ST', 'Abc Community Pharmacy @ Main St'],
  ['MAIN STREET PHARMACY 123 HWY 5 BLVD', 'Main Street Pharmacy Hwy 5 Blvd (123)'],
  ['24 HOUR PHARMACY #7', '24 Hour Pharmacy #7'],
  ['SMITH DRUGS - DO NOT USE -', 'Smith Drugs'],
  ['FamilyMeds PHARMACY 22', 'FamilyMeds Pharmacy (22)'],
  ['ACME DRUG CO. INC', 'Acme Drug Co. Inc'],
  ['PARK-PHARMACY -EAST', 'Park-Pharmacy - East'],
  ["JOE'S FARMACIA PEÑA", "Joe's Farmacia Peña"],
])('%s reads %s', (name, expected) => {
  expect(pharmacyNameFormatter(name)).toBe(expected);
});
