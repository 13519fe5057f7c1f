/*
 * Connects quick visits with the rest of the platform: it registers their routes, offers staff a
 * search for patients and reacts when a visit changes state. The state decides what happens to the
 * guests: back before the start they are put on hold, and at the end they are told. The joining
 * and completing themselves are done in the imported modules.
 */
import type { Area } from '../area';
import { fullName, isStaff } from '../data/user';
import { FINISHED_STATES } from '../data/visit';
import { guestsIn } from '../guests/guests';
import { signedInUser } from '../http/authentication';
import { inputOf } from '../http/input';
import { matchesSearch } from '../http/paging';
import { forbidden } from '../http/refusal';
import { presentPatient } from '../users/present-user';
import { addJoiningRoutes, putOnHold } from './joining';
import { completeQuickVisit, tellGuest } from './quick-visits';

export const quickVisitsArea: Area = {
  routes(server, platform) {
    addJoiningRoutes(server, platform);
    server.post('/api/v2/visits/:visitID/complete_quick_visit', (request) => completeQuickVisit(platform, request));

    /** The patients with whom staff may plan or start something. */
    server.get('/api/v2/scheduling/patients', (request) => {
      const user = signedInUser(platform, request);
      if (!isStaff(user)) throw forbidden();
      const search = inputOf(request).text('search');
      // One shared practice is enough: staff of practices 1 and 2 find a patient of 2 and 3, but
      // not one of 3 alone.
      const patients = platform.data.users.filter(
        (patient) =>
          patient.role === 'patient' &&
          patient.practice_ids.some((id) => user.practice_ids.includes(id)) &&
          matchesSearch(search, fullName(patient)),
      );
      // The guarantor is whoever created the patient's account; if there is no such user, the
      // address is null.
      return {
        scheduling: patients.map((patient) => ({
          ...presentPatient(platform, patient),
          dob: patient.dob,
          guarantor_email: platform.data.users.get(patient.creator_user_id)?.email ?? null,
        })),
      };
    });
  },

  visitMoved(visit, platform) {
    if (visit.kind !== 'quick') return;
    // A new visit passes through 'submitted' too. Nobody has joined it by then, so there is no one
    // to send back.
    if (visit.state === 'submitted' || visit.state === 'pending') putOnHold(platform, visit);
    if (!FINISHED_STATES.includes(visit.state)) return;
    // Those still waiting are told as well as those let in. Removed guests have no more part in
    // the visit.
    const present = guestsIn(platform, visit).filter(({ status }) => status !== 'removed');
    for (const guest of present) tellGuest(platform, visit, guest, 'quickVisitComplete');
  },
};
