/*
 * Follows bodies and their aggregates through identification on a test server: choosing, locking,
 * unlocking, relabelling, and what becomes of equipment and prices on the way. Each disturbance is
 * used up by the requests that meet it, in the order they were set up, so a second try in the same
 * test gets through. Checks on `storedBodies` look at what the server holds, the others at what
 * the page shows.
 */
import { expect, test } from 'vitest'
import { VehicleValuationBodiesCollection } from './collections.ts'
import { frozenBox, openBodies, openBody, pick, refusal, settled, textsOf } from './testing/openBodies.ts'

const deepFreeze = { body_type: 'Deep-freeze box', body_type_code: 21 }
/**
 * Everything but the submodel is chosen, so a single pick ends the tree.
 */
const polar = { ...deepFreeze, manufacturer: 'Hollvik', manufacturer_code: 710, model: 'Polar', model_code: 211 }

test('a body locks itself at the end of its tree, and so does its aggregate', async () => {
  const { body, tree, titles, storedBodies } = await openBodies(openBody('a'))
  // Only the first field can be chosen from at the start; the others wait for the choice before
  // them.
  expect(
    tree()
      .fields.getFields()
      .map((field) => field.hasOptions()),
  ).toEqual([true, false, false, false])
  // The entries keep the order in which they are written, which has to be that of the tree.
  for (const [key, code] of Object.entries({ vehicletypes: 21, manufacturers: 710, basemodels: 211 }))
    await pick(tree(), key, code)
  expect([titles(), body.isAggregatePossible()]).toEqual([['Unidentified body 1'], false])
  await pick(tree(), 'submodels', 2)
  // The title joins four texts with commas, and the last of them, "6.10 m, 15 pallets", has a
  // comma of its own.
  expect(titles()).toEqual(['Deep-freeze box, Hollvik, Polar, 6.10 m, 15 pallets'])

  const aggregateTree = body.getAggregate().getSearchTree()!
  await settled(aggregateTree)
  // Only the manufacturer is picked. The model is taken unasked, which ends this tree and locks
  // the aggregate.
  await pick(aggregateTree, 'manufacturers', 820)
  expect([body.isAggregateLocked(), textsOf(body.getAggregate().getSearchTree()!)]).toEqual([
    true,
    ['Isvind', 'E-Cool 60'],
  ])
  expect(storedBodies()).toMatchObject([{ locked: true, submodel_code: 2, aggregate: { locked: true, model_code: 4 } }])
})

test('only options are taken unasked, and a last field without options ends the tree', async () => {
  const { body, tree } = await openBodies(openBody('a'))
  await pick(tree(), 'vehicletypes', 12)
  // One pick is enough: manufacturer and model follow by themselves, and the submodel, for which
  // there are no options, does not show up among the fields.
  expect([body.isLocked(), textsOf(tree())]).toEqual([true, ['Three-way tipper', 'Ostrakip', 'Trio 18']])
  expect(body.getAggregate().getSearchTree()).toBeUndefined()
})

test('another manufacturer takes the later choices back', async () => {
  const { tree, control } = await openBodies(openBody('a', polar))
  expect(textsOf(tree())).toEqual(['Deep-freeze box', 'Hollvik', 'Polar', undefined])
  await pick(tree(), 'manufacturers', 720)
  // Only the first two changes matter here, the choice itself and the removal of what came after
  // it. The cut leaves out later ones, such as the new model that is taken unasked.
  expect(
    control
      .received('vehicleBodies', 'PATCH')
      .slice(0, 2)
      .map(({ body }) => body),
  ).toEqual([
    [
      { op: 'replace', path: 'manufacturer_code', value: 720 },
      { op: 'replace', path: 'manufacturer', value: 'Marnitz' },
    ],
    ['model_code', 'model', 'submodel_code', 'submodel'].map((path) => ({ op: 'remove', path })),
  ])
  expect(textsOf(tree())).toEqual(['Deep-freeze box', 'Marnitz', 'Kubus Frost', undefined])
})

test('of two quick choices only the newer goes on', async () => {
  const { tree, control, storedBodies } = await openBodies(openBody('a'))
  // Holds up the older choice, so that both are on their way at once.
  control.disturb('vehicleBodies', { kind: 'delay', milliseconds: 50 })
  await Promise.all([pick(tree(), 'vehicletypes', 12), pick(tree(), 'vehicletypes', 21)])
  // Had type 12 gone on, it would have brought a manufacturer and a model and locked the body, as
  // a tipper does. Type 21 has two manufacturers, so the tree stops there and waits.
  expect(storedBodies()).toMatchObject([{ ...deepFreeze, manufacturer_code: null }])
  expect(storedBodies()[0]!.locked).toBeFalsy()
  expect(
    tree()
      .fields.getField('manufacturers')!
      .options.map(({ value }) => value),
  ).toEqual(['Hollvik', 'Marnitz'])
})

test('a choice that is refused inside an answer does not lock the body', async () => {
  const { body, tree, control } = await openBodies(openBody('a', polar))
  // Meets the storing of the choice, so neither the submodel nor the lock gets through.
  control.disturb('vehicleBodies', refusal)
  await expect(pick(tree(), 'submodels', 1)).rejects.toThrow('The server answered')
  expect([body.isLocked(), textsOf(tree()).at(-1)]).toEqual([false, undefined])
  await pick(tree(), 'submodels', 1)
  expect(body.isLocked()).toBe(true)
})

test('a body that the server does not lock stays open, says so, and is locked by another try', async () => {
  const { body, tree, control } = await openBodies(openBody('a', polar))
  // The choice itself is stored.
  control.disturb('vehicleBodies', { kind: 'delay', milliseconds: 0 })
  // Meets the second request, the lock, because the delay of no length set up before it is used up
  // by the choice.
  control.disturb('vehicleBodies', refusal)
  await expect(pick(tree(), 'submodels', 2)).rejects.toThrow('The server answered')
  await settled(tree())
  expect([body.isLocked(), textsOf(tree()).at(-1)]).toEqual([false, '6.10 m, 15 pallets'])
  // Hands in the choice that is already there once more, since nothing else is left to pick.
  await tree().handleFieldSelected(tree().getFieldToResume()!)
  expect(body.isLocked()).toBe(true)
})

test('an unlocked aggregate keeps its choices, and can be taken again as it is', async () => {
  const { body, control } = await openBodies(frozenBox())
  control.disturb('vehicleBodyAggregate', refusal)
  // A refused unlock resolves with the answer instead of rejecting; the panel is what makes a
  // failure of it.
  await body.getAggregate().unlock()
  expect(body.isAggregateLocked()).toBe(true)

  await body.getAggregate().unlock()
  const tree = body.getAggregate().getSearchTree()!
  // Polled, because nobody waits for the options that are loaded after unlocking.
  await expect.poll(() => textsOf(tree)).toEqual(['Frigara', 'FG 850'])
  expect(body.isAggregateLocked()).toBe(false)
  await tree.handleFieldSelected(tree.getFieldToResume()!)
  expect(body.isAggregateLocked()).toBe(true)
})

test('new labels are stored under the same codes, and offered again when that fails', async () => {
  const { body, dialogs, control, storedBodies } = await openBodies(frozenBox())
  const texts = { vehicletypes: 'Box', manufacturers: 'Hollvik AB', basemodels: 'Polar II', submodels: 'long' }
  // Four refusals for four labels, so the first round fails and the second succeeds.
  control.disturb('vehicleBodies', refusal, 4)
  const failing = body.editSearchTreeFields()
  // The editing goes on only when its dialog is answered, so its promise is kept and awaited
  // afterwards.
  await dialogs.answer(texts)
  await expect(failing).rejects.toThrow('The server answered')

  const editing = body.editSearchTreeFields()
  const { parameters } = await dialogs.answer(texts)
  await editing
  // The second dialog begins with the labels typed in the first, while the defaults are still the
  // catalogue's texts.
  expect(parameters.modalData).toMatchObject({
    fields: Object.values(texts).map((value) => ({ selected: { value } })),
    settings: { defaults: { manufacturers: 'Hollvik', basemodels: 'Polar' } },
  })
  expect(storedBodies()).toMatchObject([{ model: 'Polar II', model_code: 211, model_zav: 'Polar', submodel: 'long' }])
})

test('own equipment outlasts a deletion beside it, other saves and a new identification', async () => {
  const { body, tree } = await openBodies(frozenBox())
  // Reads the list again at each call, and leaves out the row for typing, which is not stored.
  const own = () =>
    body
      .getEquipment()
      .getEquipmentMerged(['additional'])
      .filter((item) => item.isPersisted())
  const extras = () => body.getEquipment().getEquipmentMerged(['optional'])
  for (const description of ['Ladder', 'Ramp', 'Winch'])
    await body.getEquipment().createAndAppendEquipment('additional', { description })
  await extras()[0]!.storeProperty('selected', true)
  await body.unlock()
  await body.getEquipment().deleteEquipment(own()[0]!)
  await body.storeProperty('first_registration', '2020-01-31')
  expect(own().map((item) => item.getDescription())).toEqual(['Ramp', 'Winch'])

  await settled(tree())
  // A tipper is complete after this one pick, so the body is locked again as another type. The two
  // own entries must outlast that.
  await pick(tree(), 'vehicletypes', 12)
  expect(own()).toHaveLength(2)
  expect(extras().map((item) => [item.getDescription(), item.isSelected()])).toEqual([
    ['Tool box', true],
    ['LED work lights', false],
  ])
})

test('the valuation gets the identified bodies, with equipment that can only be changed', async () => {
  const { page, control } = await openBodies(openBody('a'), frozenBox())
  const bodies = new VehicleValuationBodiesCollection(page.services.vehicleBodyService, page.case2)
  // Without records the list comes from the server. The options are remembered, and the refresh
  // that follows has to apply them again.
  await bodies.init(undefined, { withCreateFn: false, withDeleteFn: false })
  await bodies.refreshBodies()
  // One entry only: body "a" is not identified, so the server leaves it out of the valuation's
  // list.
  expect(bodies.getBodies().map((body) => body.getEquipment().options)).toEqual([
    { createFn: false, updateFn: expect.any(Function), deleteFn: false },
  ])
  control.disturb('vehicleBodies', refusal)
  await bodies.refreshBodies()
  // A refusal has no data, which the refresh takes as an empty list, so the former bodies go.
  expect(bodies.hasBodies()).toBe(false)
})

test('prices that were entered for a body stay when it is identified as the same, and go when it proves to be another', async () => {
  const { body, tree, storedBodies } = await openBodies({ ...frozenBox(), valuation: { original_price_gross: 24_000 } })
  await body.getAggregate().storeProperty('valuation.original_price', 9000)
  // `length` is the code of a submodel. The unlocking and the wait come first, since a pick needs
  // the options loaded.
  async function identify(length: number): Promise<unknown[]> {
    await body.unlock()
    await settled(tree())
    await pick(tree(), 'submodels', length)
    const [stored] = storedBodies()
    return [stored, stored!.aggregate].map((part) => (part!.valuation as Record<string, unknown>).original_price_gross)
  }
  // Submodel 3 is what the body was before, so its price stays. The aggregate's 9000 was entered
  // net and is read back gross: 9000 × 1.19 = 10,710.
  expect(await identify(3)).toEqual([24_000, 10_710])
  // Submodel 2 makes it another body, which drops its price; the aggregate was not identified anew
  // and keeps its own.
  expect(await identify(2)).toEqual([undefined, 10_710])
})
