/*
 * Writes an insurance entry into the health document of each former patient. The guarantor and the
 * dependents share one policy and get a successful check on record; the others are only marked as
 * having no insurance.
 */
import type { Platform } from '../area';
import type { User } from '../data/user';
import { Input } from '../http/input';
import { formerPatients, seededUser } from '../users/seed';
import { fromStoredText, toStoredText, vaultOf } from '../vault/vaults';
import { INSURERS, recordCheck } from './insurers';

function storeInsurance(platform: Platform, person: User, insurance: object): void {
  const { documents } = vaultOf(platform, person);
  // The document is read before it is written because it can hold other fields: these are spread
  // back, and just `insurance` is replaced.
  const { fields } = new Input(fromStoredText(documents.get(person.vault_health_doc_id) ?? ''));
  documents.set(person.vault_health_doc_id, toStoredText({ ...fields, insurance }));
}

/** The demo's family is on the guarantor's policy, which has been checked. The other former patients have none. */
export function seedPolicies(platform: Platform): void {
  const holder = seededUser(platform, 'family@example.test');
  const [insurer] = INSURERS;
  // The holder's fields are the same on each copy. The date of birth changes its order, for
  // instance from `1984-03-09` to `03/09/1984`.
  const policy = {
    no_insurance: false,
    trading_partner_id: insurer?.id,
    trading_partner_handle: insurer?.handle,
    trading_partner_name: insurer?.name,
    trading_partner_label: insurer?.name,
    policy_holder_first_name: holder.first_name,
    policy_holder_last_name: holder.last_name,
    policy_holder_dob: holder.dob?.replace(/(\d+)-(\d+)-(\d+)/, '$2/$3/$1'),
    policy_number: '7304418',
    group_number: 'WC-20',
    policy_type: 'PPO',
  };
  // `includes` compares by identity, so both lookups must hand out the same user objects.
  const family = [holder, ...platform.data.dependentsOf(holder)];
  for (const person of formerPatients(platform)) {
    if (!family.includes(person)) {
      storeInsurance(platform, person, { no_insurance: true });
      continue;
    }
    const relation = person.gender === 'male' ? 'son' : 'daughter';
    storeInsurance(platform, person, { ...policy, relationship_to_patient: person === holder ? 'self' : relation });
    recordCheck(person, { validated: true, invalid: false });
  }
}
