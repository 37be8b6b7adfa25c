import type { EntitySkeleton } from './entitySkeleton.ts'

type Comparison = '>' | '=' | '==' | '<' | '>=' | '<='
type ValidatorOptions = Record<string, unknown>

export interface PolicyRule {
  /** The checked value; a function may do without. */
  path?: string
  validator: '_NOT_EMPTY_' | Comparison | ((value: unknown, options: ValidatorOptions) => unknown)
  /** For comparisons: a value, "&" and the path of another member of the document, or a function that gives the value. */
  comparator?: unknown
  /** Result of the last check. */
  valid?: boolean
}

/** Keys of other policies; valid when all of them are. */
type PolicyGroup = string[] & { valid?: boolean }
type Policy = PolicyRule | PolicyGroup
export type Policies = Record<string, Policy>
type ValidatedEntity = Pick<EntitySkeleton<object>, 'getProperty' | 'hasProperty'>

const isGroup = (policy: Policy): policy is PolicyGroup => Array.isArray(policy)

/** Equal as the server's mixture of numbers and texts needs it: 5 and "5" are, null and absent are. */
// oxlint-disable-next-line eqeqeq -- that is what the loose comparison is for
const equalsLoosely = (a: unknown, b: unknown): boolean => a == b

const comparisons: Record<Comparison, (value: never, other: never) => boolean> = {
  '>': (value, other) => value > other,
  '=': equalsLoosely,
  '==': (value, other) => value === other,
  '<': (value, other) => value < other,
  '>=': (value, other) => value >= other,
  '<=': (value, other) => value <= other,
}

/**
 * Checks an entity's document against named rules and remembers in the rules themselves whether they held. Pages mark fields by
 * the remembered result, so rules start as valid.
 */
export class EntityValidator {
  $validatorEntity: ValidatedEntity
  $validatorPolicy: Policies

  constructor(entity: ValidatedEntity, policies: Policies = {}) {
    this.$validatorEntity = entity
    this.$validatorPolicy = policies
  }

  /** The outcome of a rule that is not a function. */
  _internalValidator(rule: PolicyRule): boolean {
    const value = valueOf(this, rule)
    if (rule.validator === '_NOT_EMPTY_') {
      const exists = rule.path !== undefined && this.$validatorEntity.hasProperty(rule.path)
      return exists && value !== undefined && value !== null && value !== '' && !Number.isNaN(value)
    }
    const compare = Object.hasOwn(comparisons, String(rule.validator)) && comparisons[rule.validator as Comparison]
    return compare ? compare(value as never, this.getComparatorValue(rule.comparator) as never) : false
  }

  setEntity(entity: ValidatedEntity): this {
    this.$validatorEntity = entity
    return this
  }

  getEntity(): ValidatedEntity {
    return this.$validatorEntity
  }

  setPolicy(key: string, policy: Policy): this {
    this.$validatorPolicy[key] = policy
    return this
  }

  getPolicy(key: string): Policy {
    if (!this.hasPolicy(key)) throw new Error(`EntityValidator: Policy not found: ${key}`)
    return this.$validatorPolicy[key]!
  }

  setPolicies(policies: Policies): this {
    this.$validatorPolicy = policies
    return this
  }

  getPolicies(): Policies {
    return this.$validatorPolicy
  }

  getInvalidPolicies(): { key: string; policy: Policy }[] {
    return Object.entries(this.$validatorPolicy)
      .filter(([, policy]) => !policy.valid)
      .map(([key, policy]) => ({ key, policy }))
  }

  hasPolicy(key: string): boolean {
    return Object.hasOwn(this.$validatorPolicy, key)
  }

  setAllValid(): this {
    return this.setAllValidity(true)
  }

  setValid(key?: string): this {
    return key ? this.setValidity(key, true) : this.setAllValid()
  }

  setAllInvalid(): this {
    return this.setAllValidity(false)
  }

  setInvalid(key?: string): this {
    return key ? this.setValidity(key, false) : this.setAllInvalid()
  }

  setAllValidity(valid: boolean): this {
    for (const key of Object.keys(this.$validatorPolicy)) this.setValidity(key, valid)
    return this
  }

  setValidity(key: string, valid: boolean): this {
    this.getPolicy(key).valid = valid
    return this
  }

  getComparatorValue(comparator: unknown): unknown {
    if (comparator === undefined) {
      throw new Error('EntityValidator: Trying to use compare policy without comparator!')
    }
    if (typeof comparator === 'function') return (comparator as () => unknown)()
    if (typeof comparator === 'string' && comparator.startsWith('&')) {
      return this.$validatorEntity.getProperty(comparator.slice(1))
    }
    return comparator
  }

  validateAll(): this {
    for (const key of Object.keys(this.$validatorPolicy)) check(this, key, {})
    return this
  }

  /** Checks one policy, or all without a key; false when there is none of that key. */
  validate(key?: string, options: ValidatorOptions = {}): this | false {
    if (!key) return this.validateAll()
    if (!this.hasPolicy(key)) return false
    check(this, key, options)
    return this
  }

  isAllValid(recheck = true): boolean {
    return Object.keys(this.$validatorPolicy).every((key) => this.isValid(key, recheck))
  }

  isValid(key: string, recheck = true, options: ValidatorOptions = {}): boolean {
    if (!this.hasPolicy(key)) return false
    const policy = this.getPolicy(key)
    if (isGroup(policy)) return this.areValid(policy, recheck)
    if (recheck) check(this, key, options)
    return Boolean(policy.valid)
  }

  /** Stops at the first that is not valid. An empty list is not valid. */
  areValid(keys: string[], recheck = true): boolean {
    return keys.length > 0 && keys.every((key) => this.isValid(key, recheck))
  }
}

function valueOf(validator: EntityValidator, rule: PolicyRule): unknown {
  return rule.path === undefined ? undefined : validator.getEntity().getProperty(rule.path)
}

function check(validator: EntityValidator, key: string, options: ValidatorOptions): void {
  const policy = validator.getPolicy(key)
  if (isGroup(policy)) policy.valid = false
  else if (typeof policy.validator !== 'function') policy.valid = validator._internalValidator(policy)
  else policy.valid = Boolean(policy.validator(valueOf(validator, policy), options))
}
