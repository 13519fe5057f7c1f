import { expect, test } from '../harness/journey';
import { shownPage, signIn, signOut } from '../steps/sign-in';

test("the sign-in page wears the practice's logo and colour, also after a sign-out", async ({
  platform,
  openPhone,
}) => {
  const logo = `${platform.origin}/practice-logo.png`;
  const practice = await platform.makePractice({
    name: 'Cedar Clinic',
    details: { branding: { primary_accent_color: '8a1c4a', logo } },
    people: { ann: {}, doc: { role: 'physician' } },
  });
  const page = await openPhone(practice);
  const signInPage = shownPage(page, 'LoginPage');
  const expectBranding = async () => {
    await expect(signInPage.getByAltText('Cedar Clinic')).toHaveAttribute('src', logo);
    await expect(signInPage.getByTestId('pageBackground')).toHaveCSS('background-color', 'rgb(138, 28, 74)');
  };

  await expectBranding();
  await signIn(page, practice.people.ann);
  await signOut(page);
  await expectBranding();
});
