import type { Area } from '../area';
import { FINISHED_STATES } from '../data/visit';
import { resourceDocument } from '../http/resource-document';
import { userResource } from '../users/present-user';
import { addAdmissionRoutes, dismissGuests } from './admission';
import { callRequest, guestsIn, wasLetIn } from './guests';
import { addInvitationRoute } from './invitations';
import { guestResource, listHosts, presentFellow } from './present-guest';

export const guestsArea: Area = {
  routes(server, platform) {
    addInvitationRoute(server, platform);
    addAdmissionRoutes(server, platform);

    // Who waits is the provider's business alone.
    server.get('/api/v3/visits/:visitID/attendees', (request) => {
      const { user, visit } = callRequest(platform, request);
      const shown = guestsIn(platform, visit).filter(
        (guest) => wasLetIn(guest) || (guest.status !== 'invited' && user.id === visit.preferred_physician_id),
      );
      return resourceDocument(shown.map((guest) => guestResource(platform, guest, user)));
    });

    server.get('/api/v3/visits/:visitID/participants', (request) => {
      const { visit, guest } = callRequest(platform, request);
      return resourceDocument(
        listHosts(platform, visit).map((person) =>
          guest ? { type: 'user', attributes: presentFellow(platform, person) } : userResource(platform, person),
        ),
      );
    });
  },

  visitMoved(visit, platform) {
    if (FINISHED_STATES.includes(visit.state)) dismissGuests(platform, visit);
  },
};
