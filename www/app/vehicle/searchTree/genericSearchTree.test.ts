/*
 * Runs the generic search tree against mocked requests and checks which fields remain, which of
 * them can be chosen and what is stored. `create` builds a tree from a number of options per
 * field, and `pick` plays the user's choice. The cases cover fields without options, a single
 * option, failures, overtaken answers, further fields and a tree filled from stored codes.
 */
import { expect, test, vi } from 'vitest'
import { EntitySkeleton } from '../../entities/entitySkeleton.ts'
import type { IdentificationOption } from '../identification/types.ts'
import { GenericIdentificationField as Field, type FieldFns } from './genericIdentificationField.ts'
import { GenericIdentificationFields } from './genericIdentificationFields.ts'
import { GenericSearchTree } from './genericSearchTree.ts'

const optionsOf = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ key: index + 1, value: `No. ${index + 1}` }))

/** `counts` says how many options each field has. */
function create(counts: Record<string, number>, record = {}) {
  // The entity writes through to `record`, which is why tests can read stored codes from there.
  const target = new EntitySkeleton(record)
  // `counts` is read at each call, so a test can alter it midway. A key that is not listed gets
  // two options, while a listed 0 stays 0.
  const retrieveFn = vi.fn<FieldFns['retrieveFn']>(async (key) => optionsOf(counts[key] ?? 2))
  // No `onFieldStoredFn` is given, so the tree copies this `data` into the target, for example `{
  // a_code: 2 }`.
  const storeFn: FieldFns['storeFn'] = async (field) => ({ data: { [field.codePath]: field.getSelectedKey() } })
  const deleteFieldsFn = vi.fn(async () => {})
  const onTreeEndFn = vi.fn(async () => {})
  const tree = new GenericSearchTree(new GenericIdentificationFields(), {
    getTargetEntityFn: () => target,
    newFieldFn: (key) => new Field(key, { retrieveFn, storeFn }).setValuePath(key).setCodePath(`${key}_code`),
    availableFields: {},
    initialFields: Object.keys(counts),
    deleteFieldsFn,
    onTreeEndFn,
  })
  const field = (key: string) => tree.fields.getField(key)!
  const keys = () =>
    tree.fields
      .getFields()
      .map(({ key }) => key)
      .join('')
  // Takes the second option, so the field needs at least two loaded ones.
  const pick = (key: string) => tree.handleFieldSelected(field(key).setSelected(field(key).options[1]))
  return { tree, record, field, keys, pick, retrieveFn, deleteFieldsFn, onTreeEndFn }
}

test.each([
  [true, 'abcd'],
  [false, 'ad'],
])('fields without options, preserved: %s', async (preserve, left) => {
  const { tree, keys } = create({ a: 2, b: 0, c: 0, d: 2 })
  await tree.populateSearchTreeFullData(preserve)
  expect(keys()).toBe(left)
})

test('a field without options goes, and the one after it is offered', async () => {
  const { tree, keys, pick, field, onTreeEndFn } = create({ a: 2, b: 0, c: 2 })
  await tree.populateSearchTreeFullData(true)
  await pick('a')
  // Nothing is left to resume, because `a` is stored and `c` waits with a list of its own.
  expect([keys(), tree.canChoose(field('c')), tree.getFieldToResume()]).toEqual(['ac', true, undefined])
  expect(onTreeEndFn).not.toHaveBeenCalled()
})

test('a field that went for want of options is back when another choice has some for it', async () => {
  const counts = { a: 2, b: 0, c: 2 }
  const { tree, keys, pick, field } = create(counts)
  await tree.populateSearchTreeFullData(true)
  await pick('a')
  counts.b = 2
  // Choosing again puts `b` back in its initial place. With two options it stops the tree there,
  // and `c` has lost its list until `b` is chosen.
  await pick('a')
  expect([keys(), tree.canChoose(field('b')), tree.canChoose(field('c'))]).toEqual(['abc', true, false])
})

test('an only option is shown without being stored, and the tree can go on from it', async () => {
  const { tree, record, field, onTreeEndFn } = create({ a: 2, b: 1 }, { a: 'Old', a_code: 9 })
  await tree.populateSearchTreeFullData(true)
  // 9 is not among the keys 1 and 2, yet the stored text is shown. `b` is selected for display,
  // and the record has no code for it.
  expect([field('a').getSelectedValue(), field('b').getSelectedKey(), 'b_code' in record]).toEqual(['Old', 1, false])
  // `b` is the field to resume, since its key 1 differs from the missing stored code. Following it
  // stores the code and, with no field after it, ends the tree.
  await tree.handleFieldSelected(tree.getFieldToResume()!)
  expect(record).toMatchObject({ a_code: 9, b_code: 1 })
  expect(onTreeEndFn).toHaveBeenCalledOnce()
})

test.each(['deleteFieldsFn', 'retrieveFn'] as const)(
  'after a failure of %s the later lists wait for another try',
  async (step) => {
    const made = create({ a: 2, b: 2 })
    const { tree, field, pick } = made
    await tree.populateSearchTreeFullData(true)
    // Fails once, so the retry below gets through. If deleting fails, `b` still has its old list
    // and only the pending `a` blocks it; if retrieving fails, its list is already cleared.
    made[step].mockRejectedValueOnce(new Error('No connection'))
    await expect(pick('a')).rejects.toThrow('No connection')
    expect([tree.canChoose(field('a')), tree.canChoose(field('b'))]).toEqual([true, false])
    await tree.handleFieldSelected(tree.getFieldToResume()!)
    expect(tree.canChoose(field('b'))).toBe(true)
  },
)

test('late options of an earlier choice are neither shown nor chosen', async () => {
  const { tree, field, pick, retrieveFn, onTreeEndFn } = create({ a: 2, b: 3 })
  await tree.populateSearchTreeFullData(true)
  const late = Promise.withResolvers<IdentificationOption[]>()
  retrieveFn.mockReturnValueOnce(late.promise)
  const earlier = pick('a')
  // The first choice must have taken the held-back promise before the second one asks, or the
  // second would receive it.
  await vi.waitUntil(() => field('b').isLoading())
  await pick('a')
  // A single option, were it accepted, would be selected and stored at once and end the tree.
  late.resolve(optionsOf(1))
  // An overtaken choice resolves quietly instead of rejecting.
  await earlier
  expect([field('b').getOptionsCount(), field('b').isSelected()]).toEqual([3, false])
  expect(onTreeEndFn).not.toHaveBeenCalled()
})

test('further fields that the server names come after the initial ones', async () => {
  const { tree, keys } = create({ a: 2 })
  // `a` exists already and is skipped; `x` is new, gets the default two options and becomes the
  // one volatile field.
  tree.fields.setRetrieveVolatileFieldsFn(async () => ({ content: [{ value: 'a' }, { value: 'x' }] }))
  await tree.populateSearchTreeFullData()
  expect([keys(), tree.fields.volatileFieldsCount()]).toEqual(['ax', 1])
})

test.each([
  [2, [true, true, false]],
  [9, [true, false, false]],
])('a fresh tree goes on to its second field only for a stored code that is offered: %i', async (a_code, offered) => {
  // Code 2 is among the keys 1 and 2 of `a`, so `b` is loaded as well; 9 is not, so the tree stops
  // at `a`. `c` stays empty in both cases, as no code for `b` is stored.
  const { tree } = create({ a: 2, b: 2, c: 2 }, { a_code })
  await tree.populateNextEmptyFieldFromEntityData()
  expect(tree.fields.getFields().map((field) => field.hasOptions())).toEqual(offered)
})
