import type { Platform } from '../area';
import { fullName } from '../data/user';
import type { Visit } from '../data/visit';
import { presentPatient } from '../users/present-user';

export function presentVisit({ data }: Platform, visit: Visit) {
  const { extras, ...fields } = visit;
  const patient = data.users.require(visit.patient_id);
  return {
    video_solution: data.practices.require(visit.practice_id).details.video_solution,
    patient_data: { id: patient.id, full_name: fullName(patient) },
    ...extras,
    ...fields,
  };
}

/** The patients of the visits. The app fetches the providers by itself. */
export function presentPatients(platform: Platform, visits: Visit[]) {
  const { users, addresses } = platform.data;
  const patients = new Set(visits.map((visit) => users.require(visit.patient_id)));
  return [...patients].map((patient) => ({
    ...presentPatient(platform, patient),
    address: addresses.get(patient.address_id),
  }));
}

export function visitAnswer(platform: Platform, visit: Visit) {
  return { visit: presentVisit(platform, visit), users: presentPatients(platform, [visit]) };
}
