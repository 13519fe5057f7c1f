import '#/features/guests/attendee-deny/attendee-deny-page';
import '#/features/guests/attendee-error/attendee-error-page';
import '#/features/guests/attendee-join/attendee-join-page';
import '#/features/guests/attendee-thanks/attendee-thanks-page';
import '#/features/guests/attendee-waiting/attendee-waiting-page';
import '#/features/guests/select-attendee/select-attendee-page';
import '#/features/guests/who-are-you/who-are-you-page';
