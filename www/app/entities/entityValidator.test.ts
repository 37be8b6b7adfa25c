/*
 * Checks the validator's built-in rules, its policies and groups, and the results it remembers. A
 * check writes its outcome into the rule object that the caller passed in, so tests can look at
 * either the validator or their own rules. Many expectations hinge on whether a call checks again
 * or just reads the remembered result.
 */
import { describe, expect, it, vi } from 'vitest'
import { EntitySkeleton } from './entitySkeleton.ts'
import { EntityValidator, type PolicyRule } from './entityValidator.ts'

const entity = new EntitySkeleton({
  zero: 0,
  five: 5,
  text: '5',
  empty: '',
  nothing: null,
  unreadable: Number.NaN,
  off: false,
  list: [],
})

describe('built-in rules', () => {
  // Zero, false and an empty list count as filled; an empty text, null, NaN and a missing member
  // do not. Two texts are compared as text, so "5" < "10" is false, while "5" < 10 compares
  // numbers and is true. Null turns into 0 for ">=" but does not equal 0, and a missing value
  // becomes NaN, which fails. "&five" reads another member, and a function is called for its
  // value.
  it.each<[string, PolicyRule['validator'], unknown, boolean]>([
    ['zero', '_NOT_EMPTY_', undefined, true],
    ['off', '_NOT_EMPTY_', undefined, true],
    ['list', '_NOT_EMPTY_', undefined, true],
    ['empty', '_NOT_EMPTY_', undefined, false],
    ['nothing', '_NOT_EMPTY_', undefined, false],
    ['unreadable', '_NOT_EMPTY_', undefined, false],
    ['missing', '_NOT_EMPTY_', undefined, false],
    ['five', '=', '5', true],
    ['five', '==', '5', false],
    ['nothing', '=', 0, false],
    ['five', '==', '&five', true],
    ['five', '>', '&zero', true],
    ['five', '<=', () => 4, false],
    ['text', '<', '10', false],
    ['text', '<', 10, true],
    ['nothing', '>=', 0, true],
    ['missing', '>=', 0, false],
  ])('%s %s %s', (path, validator, comparator, valid) => {
    expect(new EntityValidator(entity, { rule: { path, validator, comparator } }).isValid('rule')).toBe(valid)
  })

  it('refuses a comparison with nothing', () => {
    const validator = new EntityValidator(entity, { rule: { path: 'five', validator: '>' } })
    // The error comes when the rule is checked, not when the validator is built.
    expect(() => validator.validateAll()).toThrow('EntityValidator: Trying to use compare policy without comparator!')
  })
})

describe('policies', () => {
  // Made anew for each test, because checks write `valid` into these objects.
  const rules = () => ({
    first: { path: 'five', validator: '_NOT_EMPTY_', valid: true } as PolicyRule,
    second: { path: 'empty', validator: '_NOT_EMPTY_', valid: true } as PolicyRule,
    third: { path: 'five', validator: vi.fn(() => 1), valid: true } as PolicyRule,
  })

  it('are checked up to the first that does not hold, alone and as a group', () => {
    const policies = { ...rules(), group: ['first', 'second', 'third'], none: [] }
    const validator = new EntityValidator(entity, policies)
    // The second rule fails and ends both runs before the third is reached. The empty group counts
    // as not valid.
    expect([validator.isAllValid(), validator.isValid('group'), validator.isValid('none')]).toEqual([
      false,
      false,
      false,
    ])
    expect(policies.third.validator).not.toHaveBeenCalled()
    // The function returns 1, which is stored as true, and the options are handed to it as the
    // second argument.
    expect(validator.isValid('third', true, { axle: 1 })).toBe(true)
    expect(policies.third.validator).toHaveBeenCalledWith(5, { axle: 1 })
  })

  it('remember the last result in the record of their owner', () => {
    const policies = rules()
    const validator = new EntityValidator(entity, policies)
    // Nothing has been checked yet, so the initial true still stands; passing false reads it
    // without a check.
    expect([validator.getInvalidPolicies(), validator.isValid('second', false)]).toEqual([[], true])
    validator.validateAll()
    expect(policies.second.valid).toBe(false)
    expect(validator.getInvalidPolicies()).toEqual([{ key: 'second', policy: policies.second }])
    // The marks are true again although the second rule would still fail; a recheck would bring
    // that back.
    expect(validator.setAllValid().isAllValid(false)).toBe(true)
  })

  it('must exist to be marked; asked about, an unknown one is not valid', () => {
    // "toString" is inherited by every plain object, so policies are looked up as own keys. With
    // no policies at all `isAllValid` is true, unlike an empty group.
    const validator = new EntityValidator(entity)
    expect(() => validator.setValid('toString')).toThrow('EntityValidator: Policy not found: toString')
    expect([validator.validate('toString'), validator.isValid('toString'), validator.isAllValid()]).toEqual([
      false,
      false,
      true,
    ])
  })
})
