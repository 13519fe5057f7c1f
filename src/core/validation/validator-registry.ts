import { parseSpecification } from './specification';
import { BUILT_IN_VALIDATORS, type ValidationFailure, type Validator, type ValidatorOptions } from './validators';

/** How a validation fails: `error` is the record of the validator that refused the value. */
export class ValidationError extends Error {
  readonly error: ValidationFailure;

  constructor(error: ValidationFailure) {
    super(error.message);
    this.name = 'ValidationError';
    this.error = error;
  }
}

export type ValidatorFunction = (value: unknown, step?: 'validate', options?: ValidatorOptions) => Promise<void>;

const validators = new Map(Object.entries(BUILT_IN_VALIDATORS));

export function addValidator(name: string, validator: Validator): void {
  validators.set(name, validator);
}

function validatorsOf(specification: string): Validator[] {
  return parseSpecification(specification).map(({ name, args }) => {
    const validator = validators.get(name);
    if (!validator) throw new Error(`Unknown validator "${name}" in "${specification}"`);
    return (value, step, options) => validator(value, step, { ...options, ...args });
  });
}

/**
 * One function for all checks of a specification; it rejects with a `ValidationError` at the first that fails.
 * A malformed specification or an unknown name throws at once.
 */
export function validatorFunction(specification: string | Validator): ValidatorFunction {
  const checks = typeof specification === 'string' ? validatorsOf(specification) : [specification];
  return async (value, step = 'validate', options = {}) => {
    for (const check of checks) {
      const verdict = await check(value, step, options);
      if (verdict?.type === 'error') throw new ValidationError(verdict);
    }
  };
}
