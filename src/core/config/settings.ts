/** What the product is called and where its makers are reached. `.env.example` lists every setting. */
export const settings = {
  productName: process.env.EXPO_PUBLIC_PRODUCT_NAME || 'Ombrix',
  urlScheme: process.env.EXPO_PUBLIC_URL_SCHEME || 'ombrix',
  packageID: process.env.EXPO_PUBLIC_PACKAGE_ID || 'test.example.ombrix',
  websiteURL: process.env.EXPO_PUBLIC_WEBSITE_URL || 'https://practice.test/about',
  termsURL: process.env.EXPO_PUBLIC_TERMS_URL || 'https://practice.test/terms',
  privacyURL: process.env.EXPO_PUBLIC_PRIVACY_URL || 'https://practice.test/privacy',
  /** The web host that keeps the practices' own terms, and the viewer that shows them. */
  documentsURL: process.env.EXPO_PUBLIC_DOCUMENTS_URL || 'https://practice.test',
  documentViewerURL: process.env.EXPO_PUBLIC_DOCUMENT_VIEWER_URL || 'https://practice.test/viewer',
  /** The knowledge base, which also takes tickets. */
  supportSiteURL: process.env.EXPO_PUBLIC_SUPPORT_SITE_URL || 'https://practice.test/support',
  /** The video on allowing camera and microphone. */
  cameraHelpURL: process.env.EXPO_PUBLIC_CAMERA_HELP_URL || 'https://practice.test/support/camera',
  supportPhone: process.env.EXPO_PUBLIC_SUPPORT_PHONE || '(800) 555-0100',
  supportEmail: process.env.EXPO_PUBLIC_SUPPORT_EMAIL || 'support@example.test',
  /** Patients without an e-mail address are filed under a made-up one there, which must reach nobody. */
  noEmailDomain: process.env.EXPO_PUBLIC_NO_EMAIL_DOMAIN || 'noemail.example.test',
  /** The web application, which has pages that the app only opens: report runs, administration. */
  webAppURL: process.env.EXPO_PUBLIC_WEB_APP_URL || 'https://practice.test',
  /** What the service offers its providers: material for their patients, and a reward for winning a colleague. */
  patientMaterialsURL:
    process.env.EXPO_PUBLIC_PATIENT_MATERIALS_URL || 'https://practice.test/marketing-materials-resources',
  referralURL: process.env.EXPO_PUBLIC_REFERRAL_URL || 'https://practice.test/ombrix-customer-referral-page/',
  /** The address that a patient's shared message carries. */
  shareURL: process.env.EXPO_PUBLIC_SHARE_URL || 'https://practice.test/about',
  /** The stores' pages of the app, for a practice without an app of its own; the website unless given. */
  androidStoreURL: process.env.EXPO_PUBLIC_ANDROID_STORE_URL,
  iosStoreURL: process.env.EXPO_PUBLIC_IOS_STORE_URL,
  socialHandle: process.env.EXPO_PUBLIC_SOCIAL_HANDLE || '@ombrix',
  /** The branding record, as JSON text. */
  branding: process.env.EXPO_PUBLIC_BRANDING || '{"VERSION":2,"PRACTICE_HANDLE":"demo"}',
  updatesURL: process.env.EXPO_PUBLIC_UPDATES_URL,
  /** The file of the certificate that signs code bundles; without it no bundle is downloaded. */
  updatesCertificate: process.env.EXPO_PUBLIC_UPDATES_CERTIFICATE,
};
