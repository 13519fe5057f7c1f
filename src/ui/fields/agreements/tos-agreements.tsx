import type { ReactElement } from 'react';
import type { Consent } from '#/core/domain/consent';
import { toSpokenText } from '#/core/html/spoken-text';
import { escapeValidatorValue } from '#/core/validation/specification';
import type { PropsOf } from '#/framework/component/types';
import { CheckBoxField } from '#/ui/fields/check-box/check-box-field';
import { VerbiageView } from '#/ui/toolkit/text/verbiage-view/verbiage-view';

const DEFAULT_MESSAGE = 'You must accept the terms of use';

type MaybeAgreement = Partial<Consent> | null | undefined;
export type Agreements = MaybeAgreement | readonly MaybeAgreement[];

/** The agreements that have terms, each with its message escaped for a validator specification. */
export function buildTOSAgreements(agreements: Agreements): Consent[] {
  return [agreements].flat().flatMap((agreement) => {
    if (!agreement?.terms) return [];
    const { terms, plainTerms = terms, validateMessage } = agreement;
    return [{ terms, plainTerms, validateMessage: escapeValidatorValue(validateMessage || DEFAULT_MESSAGE) }];
  });
}

/** One check box for each agreement, named "tos0", "tos1" and so on, which must be ticked. */
export function buildTOSAgreementsComponents(
  agreements: Agreements,
  theme?: NonNullable<PropsOf<typeof VerbiageView>['theme']>,
  fieldProps?: Partial<PropsOf<typeof CheckBoxField>>,
  verbiageProps?: Partial<PropsOf<typeof VerbiageView>>,
): ReactElement[] | undefined {
  const boxes = buildTOSAgreements(agreements).map(({ terms, validateMessage }, index) => (
    <CheckBoxField
      key={String(index)}
      theme={theme}
      {...fieldProps}
      field={`tos${index}`}
      testID={`tos${index}`}
      aria-label={toSpokenText(terms)}
      validate={`required(message:${validateMessage}),truthy(message:${validateMessage})`}
    >
      <VerbiageView {...verbiageProps} theme={theme} verbiage={terms} autoHeight />
    </CheckBoxField>
  ));
  return boxes.length > 0 ? boxes : undefined;
}

/** What the server records as the consent. Not for a verbiage view: practices' names are unescaped in it. */
export function buildPlainTOSAgreements(agreements: Agreements): string {
  return buildTOSAgreements(agreements)
    .map(({ plainTerms }) => plainTerms)
    .join('; ');
}
