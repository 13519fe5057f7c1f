import type { ID } from '#/core/records/id';
import type { PlanRecord } from '#/core/records/plan';
import type { StoreState } from '../template';
import { createReducer, nullable, plain } from '../toolkit/nodes';

type SelectedPlans = Record<string, PlanRecord>;

/** What a practice orders when it signs up. */
export const cart = {
  crmContact: nullable<object>(),
  crmChildCompanyID: nullable<ID>(),
  crmParentCompanyID: nullable<ID>(),
  practiceOwnerEmail: nullable<string>(),
  companyName: nullable<string>(),
  practiceName: nullable<string>(),
  customerName: nullable<string>(),
  processorCustomerID: nullable<ID>(),
  processorSubscriptionID: nullable<ID>(),
  contactIsOwner: plain(() => false),
  implementationOverride: plain(() => false),
  existingPPSubscriptions: plain<object[]>(() => []),
  existingPPCustomer: nullable<object>(),
  paymentInfo: {
    type: nullable<string>(),
    firstName: nullable<string>(),
    lastName: nullable<string>(),
    number: nullable<string>(),
    exp: nullable<string>(),
    cvv: nullable<string>(),
    address: {
      line1: nullable<string>(),
      city: nullable<string>(),
      state: nullable<string>(),
      zip: nullable<string>(),
    },
  },
  selectedPlans: createReducer<SelectedPlans, SelectedPlans | null>(
    (current, plans) => ({ ...current, ...plans }),
    () => ({}),
  ),
};

export const getCart = (state: StoreState) => state.data.session.cart;
export const getCartPlans = (state: StoreState) => getCart(state).selectedPlans;
export const getCartPaymentInfo = (state: StoreState) => getCart(state).paymentInfo;
