import { screen } from '@testing-library/react-native';
import { renderComponent } from '#/testing/render';
import { PatientRowBase } from './patient-row-base';

test.each(['1988-07-23T23:30:00-10:00', '1988-07-23T00:30:00+14:00'])(
  'a birthday that the server has as %s stays on its day',
  (dob) => {
    renderComponent(<PatientRowBase patient={{ id: 1, dob }} hideDOB={false} />);
    screen.getByText('7/23/1988');
  },
);
