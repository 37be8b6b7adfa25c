/*
 * Runs the valuation page against a test server and checks what becomes of entries: how they turn
 * into patch operations, what the record then holds and what the page shows. Most tests open a
 * page with a prepared record, act as the user would and compare `page.valuation2` with
 * `stored()`. An action that opens a dialog settles only after the answer, so it is started first
 * and awaited together with or after that answer.
 */
import { expect, test, vi } from 'vitest'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { remarkOn } from '../../../../server/valuation/entries.ts'
import { newBody } from '../../../../server/vehicleCatalogue/bodies.ts'
import type { SheetButton } from '../../components/luvanActionSheet.ts'
import { changeTaxation, shownAmount } from '../components/entered.ts'
import { storeOperations } from '../../entities/patchOperations.ts'
import type { CaseValuation } from '../caseValuation.ts'
import { equipmentOperations, store, storeChoice, storeEquipment } from '../components/storing.ts'
import { ValuationTradeMarginModalController } from '../modals/tradeMargin.ts'
import { valuationOperations } from './saving.ts'
import { leftOutBodies, unknownBodies } from './leftOutBodies.ts'
import { openValuationPage, until } from './testing/openValuationPage.ts'

/**
 * Marks the rows that expect a removal. A symbol can't be confused with a value that a field might
 * hold, such as undefined.
 */
const removed = Symbol('removed')

test.each<[string, unknown, unknown]>([
  ['gross_values', 'net', false],
  ['gross_values', 'gross', true],
  ['equipment_gross_values', false, false],
  ['condition_comment', '007', '007'],
  ['condition_comment', '', removed],
  ['repair_costs', ' 12.5 ', 12.5],
  ['repair_costs', 0, 0],
  ['repair_costs', '12,5', removed],
  ['repair_costs', '12 km', removed],
  ['repair_costs', undefined, removed],
])('%s takes %j', (name, entered, value) => {
  const path = `valuation/${name}`
  // Each entry leads to a single operation. Zero and false are values and are kept, while an empty
  // text or a number that can't be read, such as "12 km", removes the property. A comment stays
  // text, so "007" keeps its zeros.
  expect(valuationOperations(path, entered)).toEqual([
    value === removed ? { op: 'remove', path } : { op: 'replace', path, value },
  ])
})

test.each<[unknown, object[]]>([
  [0, [{ op: 'replace', path: 'x', value: 0 }]],
  ['', [{ op: 'remove', path: 'x' }]],
  [
    { code: 'L', value: 'Linear' },
    [
      { op: 'replace', path: 'x_code', value: 'L' },
      { op: 'replace', path: 'x_value', value: 'Linear' },
    ],
  ],
])('a field of equipment takes %j', (value, operations) => {
  // A choice is spread over two paths that end in `_code` and `_value`, while a plain value goes
  // to the path itself.
  expect(equipmentOperations('x', value)).toEqual(operations)
})

test.each([
  ['vehicle.first_registration', '2018-11-15'],
  ['valuation.date', '2025-02-01'],
])(
  'the extras on the page are worth less or more once the age of their vehicle is corrected: %s',
  async (path, day) => {
    const { page, services, settled } = await openValuationPage()
    await settled()
    // The item is taken before the correction and kept, so the test passes only if this very
    // object is renewed and not merely replaced by another one in a new collection.
    const [item] = page.valuationEquipment!.getValuationOptionalEquipments()
    const worth = () => item!.getProperty<number>('valuation_zav_residual_value_gross')
    const before = worth()
    await page.valuation2.storeProperty(path, day)
    // Storing the day doesn't wait for the new worth, which is read in the background. Therefore
    // the test polls for the change.
    await until(() => worth() !== before)
    // A fresh answer of the server is the measure, so the test needs no fixed amount.
    const { content } = await services.valuationService.getEquipment(page.caseId)
    expect(worth()).toBe(content!.optional![0]!.valuation_zav_residual_value_gross)
  },
)

test.each<[string, (valuation: CaseValuation) => Promise<unknown>]>([
  ['the valuation', (valuation) => valuation.storeProperty('valuation.date', '2025-02-01')],
  [
    'its registration',
    (valuation) => valuation.getAvailableBodies()[0]!.storeProperty('first_registration', '2018-01-01'),
  ],
])('and so are those of a body, by the day of %s', async (_, correct) => {
  // `openWithBody` is a constant that is declared further down. That works because this function
  // runs only after the whole module has been evaluated.
  const { page, services, settled } = await openWithBody()
  await settled()
  const [item] = page.valuation2.getAvailableBodies()[0]!.getEquipment().getValuationOptionalEquipments()
  const worth = () => item!.getProperty<number>('valuation_zav_residual_value_gross')
  const before = worth()
  await correct(page.valuation2)
  await until(() => worth() !== before)
  // The bodies are read once more from the service, to compare the renewed item with what the
  // server holds by now.
  const { data } = await services.vehicleBodyService.getBodies(page.caseId, true)
  expect(worth()).toBe(data![0]!.equipment!.optional![0]!.valuation_zav_residual_value_gross)
})

test('extras are shown and entered like all other amounts until somebody chooses otherwise', async () => {
  const { page } = await openValuationPage()
  const areWithTax = () => page.valuation2.getProperty('valuation.equipment_gross_values')
  // Begins with the state before any change, so the list has one more element than there are
  // steps.
  const told = [areWithTax()]
  for (const [name, value] of [
    ['gross_values', 'net'],
    ['equipment_gross_values', true],
    ['equipment_gross_values', false],
    ['gross_values', 'gross'],
  ] as const) {
    await page.patch(`valuation/${name}`, value)
    told.push(areWithTax())
  }
  // The extras follow the change to net amounts and turn false. They are then chosen by hand,
  // first true and then false. The last step goes back to gross, but the extras stay at false,
  // because by then the choice by hand outweighs the general one.
  expect(told).toEqual([true, false, true, false, false])
})

test('owners, repair costs, a correction and earlier damage are taken over', async () => {
  const { page, dialogs, stored } = await openValuationPage({
    prepare({ vehicle_data, valuation }) {
      Object.assign(vehicle_data, { vehicle_count_previous_owner: '2', vehicle_damage_unrepaired: 'Dent' })
      Object.assign(valuation, {
        condition_comment: 'Well kept',
        dealer_proc_price_considered: 300,
        mileage_correction: 1,
      })
    },
  })
  // Two previous owners make the present one the third, which is the count expected below.
  await page.patchNumberOfOwnersByCalculation()
  await page.setRepairCostsByStateAssessment()
  // The correction of 1 has to give way to the original amount, and its source has to become ZAV
  // again.
  await page.resetCorrection('mileage_correction')
  await page.resetCorrection('owner_correction')
  // The call stays pending until its dialog is answered, so awaiting it here would block the test.
  const copied = page.openCopyVehicleCommentModal()
  await dialogs.answer({ data: 'Dent' })
  await copied

  const expected = {
    repair_costs: 300,
    mileage_correction: page.valuation2.getProperty('valuation.original_mileage_correction'),
    condition_comment: 'Well kept\r\n\r\nDent',
  }
  // The net correction is left out of the comparison with the record, which is checked by its
  // gross amount instead. On the page the net amount is compared.
  const { mileage_correction: _net, ...asGiven } = expected
  const mileage_correction_gross = page.valuation2.getProperty('valuation.original_mileage_correction_gross')
  expect(stored()).toMatchObject({
    vehicle_data: { vehicle_count_owner: 3 },
    valuation: { ...asGiven, mileage_correction_gross, mileage_correction_sel: 'ZAV' },
  })
  expect(page.valuation2.getData()).toMatchObject({ vehicle: { count_owner: 3 }, valuation: expected })
  // Resetting a correction must not leave a made-up amount in the record.
  expect(stored().valuation.owner_correction).toBeUndefined()
  // "2+" is no exact number, so no count of owners can be calculated from it.
  page.case2.setProperty('vehicle_data.vehicle_count_previous_owner', '2+')
  expect(page.canCalculateNumberOfOwners()).toBe(false)
})

/** The choice ends what was open, and lowers the value. */
async function expectLess(
  page: Awaited<ReturnType<typeof openValuationPage>>['page'],
  open: 'isAccidentOpen' | 'isStateOpen',
  paths: Parameters<typeof storeChoice>[1],
  choice: Parameters<typeof storeChoice>[2],
): Promise<void> {
  // The page must have been valued before, since this result is the one that the new value has to
  // stay below.
  const value = page.valuation2.getResult('sales_price')!
  await storeChoice(page.valuation2, paths, choice)
  // The question is closed by the choice alone. The value follows only with the next run.
  expect(page[open]).toBe(false)
  await page.valuateVehicle()
  expect(page.valuation2.getResult('sales_price')).toBeLessThan(value)
}

test('a value is open to a question while the vehicle had damage before and nobody has said whether that lowers it', async () => {
  // Opens a page whose vehicle had a door repaired. The properties in `vehicle` are spread last,
  // so a case can replace that damage with another text.
  const openAfter = (vehicle: object, valuation: object = {}) =>
    openValuationPage({
      prepare(record) {
        Object.assign(record.vehicle_data, { vehicle_damage_previous: 'Door repaired', ...vehicle })
        Object.assign(record.valuation, valuation)
      },
    })
  const { page } = await openAfter({})
  // Nothing is open yet, since there is no value that the damage could call into question.
  expect(page.isAccidentOpen).toBe(false)
  await page.valuateVehicle()
  expect(page.isAccidentOpen).toBe(true)
  const repaired = { code: 'REPAIRED', value: 'Repaired' }
  await expectLess(page, 'isAccidentOpen', ['valuation.accident_damage_code', 'valuation.accident_damage'], repaired)

  // Here the record of the vehicle is left as it is, and only the calculation has costs of 900 for
  // earlier damage.
  const { page: deducted } = await openValuationPage({
    prepare: ({ result }) => (result.calculation.costs_previous_damage_zav = 900),
  })
  await deducted.valuateVehicle()
  expect(deducted.isAccidentOpen, 'only the calculation knows of it').toBe(true)
  // Damage that was left unrepaired is an answer as well, so it closes the question just as a
  // repaired one does.
  deducted.valuation2.setProperty('valuation.accident_damage_code', 'UNREPAIRED')
  expect(deducted.isAccidentOpen).toBe(false)

  const ownCorrection = { condition_correction: -500, condition_correction_sel: 'ASSESSOR' }
  // Two cases in which there is nothing left to ask: the assessor has corrected the condition
  // himself, or the text on earlier damage says that none is known.
  const decided: [vehicle: object, valuation: object][] = [
    [{}, ownCorrection],
    [{ vehicle_damage_previous: 'Keine bekannt' }, {}],
  ]
  for (const [vehicle, valuation] of decided) {
    const { page: other } = await openAfter(vehicle, valuation)
    await other.valuateVehicle()
    expect(other.isAccidentOpen).toBe(false)
  }
})

test('a remark on a change in value is printed unless its amount was emptied since', async () => {
  const { page, stored } = await openValuationPage()
  // Stores one property of the increase and gives the remark that the server would print for the
  // record as it is then.
  const enter = async (name: string, value: unknown) => {
    await page.valuation2.storeProperty(`valuation.increase_${name}`, value)
    return remarkOn(stored(), 'increase')
  }
  const remark = 'Tow bar'
  expect(await enter('comment', remark), 'without an amount').toBe(remark)
  expect(await enter('in_value', 400)).toBe(remark)
  // The remark is still in the record, but emptying the amount silences it. The next amount brings
  // it back unchanged.
  expect(await enter('in_value', null)).toBe('')
  expect(await enter('in_value', 300)).toBe(remark)
  await enter('in_value', null)
  // A remark that is written after the amount was emptied is printed, since it was made in the
  // knowledge that there is none.
  expect(await enter('comment', 'None, since it is broken')).toBe('None, since it is broken')
})

test('a value is open to the condition that was noted at the inspection until the valuation has one', async () => {
  const { page } = await openValuationPage({
    prepare: ({ vehicle_data }) => (vehicle_data.vehicle_state_general_code = '4'),
  })
  // As with earlier damage, the question arises only once there is a value.
  expect(page.isStateOpen).toBe(false)
  await page.valuateVehicle()
  expect(page.isStateOpen).toBe(true)
  const poor = { code: '4', value: 'Poor' }
  await expectLess(page, 'isStateOpen', ['vehicle.state_zav_code', 'vehicle.state_zav_value'], poor)

  // The same inspected state is no longer open when the assessor has entered a correction of the
  // condition.
  const { page: own } = await openValuationPage({
    prepare({ vehicle_data, valuation }) {
      vehicle_data.vehicle_state_general_code = '4'
      Object.assign(valuation, { condition_correction: -500, condition_correction_sel: 'ASSESSOR' })
    },
  })
  await own.valuateVehicle()
  expect(own.isStateOpen).toBe(false)
})

test('a condition that was chosen before the inspection found another leaves the value open, until it is chosen beside that', async () => {
  // The inspected state begins as null, so the first choice below is made without knowledge of any
  // inspection.
  const { page } = await openValuationPage({
    prepare: ({ vehicle_data }) => (vehicle_data.vehicle_state_general_code = null),
  })
  const inspect = (code: string | null) => page.case2.storeProperty('vehicle_data.vehicle_state_general_code', code)
  const choose = (code: string) =>
    storeChoice(page.valuation2, ['vehicle.state_zav_code', 'vehicle.state_zav_value'], { code, value: code })
  /** Whoever was at the inspection opens the page anew. */
  async function isOpenWith(code: string | null): Promise<boolean> {
    // The new state is stored before the run, so that the valuation is judged with it.
    await inspect(code)
    await page.valuateVehicle()
    return page.isStateOpen
  }
  // "2" is chosen while nothing was inspected. The later "4" therefore opens the question, null
  // closes it and "4" opens it again, as the choice was never made beside a "4".
  await choose('2')
  expect(await isOpenWith('4')).toBe(true)
  expect(await isOpenWith(null)).toBe(false)
  expect(await isOpenWith('4')).toBe(true)
  // This choice is made while the inspected state is "4", so it counts as an answer to it although
  // the two differ.
  await choose('3')
  expect(page.isStateOpen, 'who knew the inspected one').toBe(false)
  // Against "5" the choice of "3" is open again, but once the inspection says "4" it holds as
  // before. What counts is the state that was known when the choice was made.
  expect(await isOpenWith('5')).toBe(true)
  expect(await isOpenWith('4')).toBe(false)
})

test('repair costs are taken over as they are by now, also when they were changed elsewhere since the page was opened', async () => {
  const { page, world, stored } = await openValuationPage({
    prepare: ({ valuation }) => (valuation.dealer_proc_price_considered = 300),
  })
  // Writes straight into the store of the test server, past the page, whose own copy thus becomes
  // outdated.
  const elsewhere = (change: (record: CaseRecord) => unknown) =>
    world.store.collection<CaseRecord>('case').update(stored().id, (record) => void change(record))

  elsewhere(({ valuation }) => (valuation.dealer_proc_price_considered = 450))
  await page.setRepairCostsByStateAssessment()
  // The page was opened with 300, so 450 shows that the amount was read anew. The source is
  // recorded along with it.
  expect(stored().valuation).toMatchObject({ repair_costs: 450, repair_costs_source: 'STATE_ASSESSMENT' })

  elsewhere(({ result }) => (result.calculation.costs_repair_net_zav = 4321))
  await page.setRepairCostsByCalculation()
  expect(stored().valuation).toMatchObject({ repair_costs: 4321, repair_costs_source: 'CALCULATION' })
  // The page has to show the amount that was stored, not just send it.
  expect(page.valuation2.getProperty('valuation.repair_costs')).toBe(4321)
})

test('a trade margin in percent stays in percent when its dialog is confirmed after the tyres were changed', async () => {
  const margin = { margin_sel: 'ASSESSOR', margin_percentage: 12, margin_is_percentage: true }
  const { page, dialogs, services, world, stored } = await openValuationPage({
    prepare: ({ valuation }) => Object.assign(valuation, margin),
  })
  // Changes price and tread of the mounted tyres behind the page's back, so the dialog opens on a
  // valuation whose tyres have changed.
  world.store.collection<CaseRecord>('case').update(stored().id, ({ vehicle_data }) => {
    for (const axle of vehicle_data.vehicle_axle!.mounted!)
      Object.assign(axle, { price: 900, tread_depth_left_outer: 8 })
  })
  await Promise.all([page.openTradeMargin(), dialogs.answer(false)])
  // The controller is made and confirmed without any entry, so whatever changes in the margin
  // would come from the confirmation itself.
  await ValuationTradeMarginModalController(services.valuationService, page.valuation2).ok()
  // The margin must still be 12 percent and not an amount that was calculated from it.
  expect(stored().valuation).toMatchObject(margin)
})

test('the lines of a change in value show in both price types, and their sum is its amount', async () => {
  const { page } = await openValuationPage()
  await page.valuation2.storeProperty('valuation.increase_in_details', [
    { description: 'Clutch', net: 100, gross: null },
    { description: 'Paint', net: null, gross: 238 },
  ])
  // With a tax of 19 %, 100 net makes 119 gross, and 238 gross makes 200 net. The amount is the
  // sum of the net values, 100 + 200 = 300.
  expect(page.valuation2.getProperty('valuation')).toMatchObject({
    increase_in_details: [{ gross: 119 }, { net: 200 }],
    increase_in_value: 300,
  })
})

test('another product asks about the documents; declining or a refusal puts the choice back', async () => {
  const { page, dialogs, control, patches, settled } = await openValuationPage({
    sample: 3,
    prepare: ({ valuation }) => (valuation.documents = [{ id: 'old', state: 'READY', category: 'PROTOCOL' }]),
  })
  // Sets the product first, as the field does, and then reports the change. The answer has to come
  // before the change is awaited.
  async function choose(answer: string): Promise<void> {
    page.product = 'ZAV_BAFA'
    const change = page.storeProductAndRefreshdocTypes()
    await dialogs.answer(answer)
    await change
  }
  expect(page.shownInputs.general.product).toBe(true)
  await choose('USER_CANCEL')
  // Declining puts the product back and sends nothing to the server.
  expect([page.product, patches()]).toEqual(['ZAV', []])
  // The next request to the valuation fails with status 500, so the user agrees but the server
  // refuses.
  control.disturb('caseValuation', { kind: 'fail', status: 500 })
  await choose('USER_OK')
  // The failure is reported in a dialog of its own, which has to be closed before the product is
  // put back.
  await dialogs.answer()
  expect(page.product).toBe('ZAV')

  await choose('USER_OK')
  await settled()
  expect(page.shownInputs.general).toEqual({ product: true, value_indication: false, taxation_type: false })
  // The change has dropped the old protocol, and only the document type of the new product can be
  // chosen.
  expect([page.valuation2.hasDocuments(), page.availableDocuments]).toEqual([false, [{ key: 'BAFA' }]])
})

test('the menu leads to the manual valuation, which needs its own prices, and deleting leads back', async () => {
  const { page, dialogs, services, settled } = await openValuationPage()
  // The menu isn't really opened. The mock records the buttons that it was given, so the test can
  // read and press them.
  const setup = vi.spyOn(services.luvanActionSheet, 'setup').mockImplementation(() => {})
  // Opens the menu anew for each look, since the buttons are handed over with the state that they
  // have at that moment.
  const menu = (): SheetButton[] => (page.showValuationActionSheet(), setup.mock.lastCall![0])
  const disabled = () => menu().map(({ isDisabled }) => Boolean(isDisabled))
  expect(disabled()).toEqual([false, false, false])

  void menu()[1]!.callback!()
  await dialogs.answer('USER_OK')
  // A second dialog follows some time after the first is confirmed, so the test waits until it is
  // shown before cancelling it.
  await until(() => dialogs.shown.length)
  await dialogs.answer('USER_CANCEL')
  await settled()
  // The way to the manual valuation is closed once the valuation is manual.
  expect(disabled()).toEqual([false, true, false])
  // Only the two prices are missing, in the order in which the page lists its required entries.
  expect(page.missingEntries.map(({ key }) => key)).toEqual([
    'valuation.original_price_without_equipment',
    'valuation.base_price',
  ])

  void menu()[2]!.callback!()
  await dialogs.answer('USER_OK')
  await dialogs.answer('USER_CANCEL')
  await settled()
  expect(page.valuation2.isManual()).toBe(false)
  vi.spyOn(services.caseService, 'getCanIEditTheCase').mockReturnValue(false)
  // Without the right to edit, both the manual valuation and deleting are disabled, while the
  // first button stays usable.
  expect(disabled()).toEqual([false, true, true])
})

/**
 * Opens sample 5 with the first body of sample 17 and all optional extras of that body selected.
 * The argument is merged into the valuation, for instance to make it look valued before.
 */
const openWithBody = (valuation: object = {}) =>
  openValuationPage({
    sample: 5,
    prepare({ vehicle_data, ...record }, sampleCase) {
      Object.assign(record.valuation, valuation)
      const [body] = sampleCase(17).vehicle_data.vehicle_truck_bodies!
      for (const item of body!.equipment.optional!) item.selected = true
      vehicle_data.vehicle_truck_bodies = [body!]
    },
  })

test('the first valuation asks whether the body counts, too', async () => {
  const { page, dialogs, control } = await openWithBody()
  // The bodies are being read again when the user taps.
  const reads = () => control.received('vehicleBodies').length
  const before = reads()
  // The delay keeps the reading of the bodies under way while the valuation is started, which is
  // the overlap that this test is about.
  control.disturb('vehicleBodies', { kind: 'delay', milliseconds: 300 })
  void page.reloadEquipment()
  await until(() => reads() > before)
  const isDone = page.valuateVehicle()
  expect((await dialogs.answer('USER_OK')).text).toContain('Deep-freeze box')
  // The run has to succeed, and since the answer was yes, no body may be left out of the value.
  expect([await isDone, leftOutBodies(page.valuation2)]).toEqual([true, []])
  expect(page.valuation2.getResult('bodies_value')).toBeGreaterThan(15_000)
})

test.each<[string, (record: CaseRecord, sampleCase: (sample: number) => CaseRecord) => unknown]>([
  [
    'lorry',
    ({ vehicle_data }, sampleCase) => {
      // Puts the lorry of sample 17 in place of the van but empties its list of bodies, so that
      // there is something to ask about. Its axles are kept apart to give each a price of 400.
      const { vehicle_axle, ...lorry } = sampleCase(17).vehicle_data
      for (const axle of vehicle_axle!.mounted) axle.price = 400
      Object.assign(vehicle_data, lorry, { vehicle_axle, vehicle_count_owner: 1, vehicle_truck_bodies: [] })
    },
  ],
  ['chassis of a van', ({ vehicle_data }) => (vehicle_data.vehicle_body = 'Fahrgestell')],
])('the first valuation of a %s asks whether it has a body that nobody has recorded', async (_, prepare) => {
  const { page, dialogs, runs } = await openValuationPage({ sample: 5, prepare })
  const [isDone] = await Promise.all([page.valuateVehicle(), dialogs.answer('USER_CANCEL')])
  // Cancelling stops the valuation before a run is started.
  expect([isDone, runs()]).toEqual([false, []])
  await Promise.all([page.valuateVehicle(), dialogs.answer('USER_OK')])
  // A tractor unit has none, and nobody is asked twice.
  expect(await page.valuateVehicle()).toBe(true)
})

test('a body that came to the vehicle after its first valuation is asked for by the next one', async () => {
  // The record looks as if it had been valued without any body, while the vehicle has one by now.
  const { page, dialogs } = await openWithBody({ valuated: '2026-12-01T10:00:00.000Z', results: { bodies: [] } })
  await Promise.all([page.valuateVehicle(), dialogs.answer('USER_OK')])
  expect(page.valuation2.getResult('bodies_value')).toBeGreaterThan(15_000)
  // Nobody is asked twice.
  expect(await page.valuateVehicle()).toBe(true)
})

test('a body that the catalogue does not know is named beside the value that lacks it, and a unit of which it knows the make', async () => {
  const { page } = await openValuationPage({
    sample: 5,
    // The first body has only a name and no type code. The second has a code, but its unit has
    // just a make. The earlier result lists only the second one.
    prepare({ valuation, vehicle_data }) {
      Object.assign(valuation, {
        valuated: '2026-12-01T10:00:00.000Z',
        results: { bodies: [{ id: 'identified then' }] },
      })
      vehicle_data.vehicle_truck_bodies = [
        { ...newBody('box'), body_type: 'Deep-freeze box' },
        {
          ...newBody('identified then'),
          body_type_code: 21,
          aggregate: { manufacturer_code: 810, manufacturer: 'Frigara' },
        },
      ]
    },
  })
  // `String` takes the place of the translation, so the label of the unit appears as its key. The
  // two findings are joined by a semicolon.
  expect(unknownBodies(page.valuation2, String)).toBe('Deep-freeze box; valuation.bodies.aggregate Frigara')
})

test('who closes the question about the body without an answer has decided nothing, and nothing is valued', async () => {
  const { page, dialogs, runs } = await openWithBody()
  // An answer without a value stands for closing the dialog, which differs from cancelling.
  const [isDone] = await Promise.all([page.valuateVehicle(), dialogs.answer()])
  const choice = page.valuation2.getFirstAvailableBody()!.getProperty('valuation.valuate')
  // The choice must stay undefined and not become false, or the next run would take it for a
  // decision.
  expect([isDone, choice, runs()]).toEqual([false, undefined, []])
})

test('a body counts once it is chosen, with its state and the values of its extras', async () => {
  const { page, dialogs } = await openWithBody()
  // Values the vehicle anew and gives the part of the result that stems from the bodies, so each
  // step below can be compared with the one before.
  const bodiesValue = async () => (await page.valuateVehicle(), page.valuation2.getResult('bodies_value')!)
  const [without] = await Promise.all([bodiesValue(), dialogs.answer('USER_CANCEL')])
  // After a refusal the slide is still there, the bodies are worth nothing and one body is listed
  // as left out.
  expect([page.slideNames.includes('bodies'), without, leftOutBodies(page.valuation2).length]).toEqual([true, 0, 1])

  await page.handleBodySelectionChanged(page.valuation2.getFirstAvailableBody()!, true)
  // Choosing the body doesn't value it yet but marks the present results as outdated.
  expect(page.valuation2.getProperty('valuation.outdated')).toBe(true)
  const chosen = await bodiesValue()
  await storeChoice(page.selectedBody!, ['valuation.state_zav_code', 'valuation.state_zav_value'], {
    code: '4',
    value: 'Poor',
  })
  const worn = await bodiesValue()
  expect(worn).toBeLessThan(chosen)

  const [extra] = page.selectedBody!.getEquipment().getValuationOptionalEquipments()
  // Read after the poor state was chosen, so that this is the amount contained in `worn`.
  const byCatalogue = extra!.getProperty<number>('valuation_zav_residual_value_gross')!
  // The source has to be switched to the assessor first, and the percentage of 0 then sets the
  // extra's worth to 0.
  await storeEquipment(extra!, 'valuation_residual_value_sel', 'ASSESSOR')
  await storeEquipment(extra!, 'valuation_residual_value_percentage', 0)
  expect([byCatalogue > 0, extra!.getProperty('valuation_residual_value')]).toEqual([true, 0])
  // The value falls by just what the extra was worth. The comparison is approximate because the
  // amounts are decimals.
  expect(await bodiesValue()).toBeCloseTo(worn - byCatalogue)
})

test('what was entered of a body with tax stays what it was under another tax rate', async () => {
  const { page, services, stored } = await openWithBody()
  await page.handleBodySelectionChanged(page.valuation2.getFirstAvailableBody()!, true)
  const entered = storeOperations({ 'valuation.original_price': 20_000 })
  // The body and its unit get the same price, as each has a valuation of its own.
  for (const part of [page.selectedBody!, page.selectedBody!.getAggregate()]) await store(part, entered)
  // The rate is changed in the case, past the page, so the bodies have to be read again before
  // they show it.
  await services.caseService.patch(stored().id, [{ op: 'replace', path: 'result/vehicle/tax_percentage', value: 25 }])
  await page.reloadEquipment()
  const body = page.valuation2.getFirstAvailableBody()!
  const prices = [body, body.getAggregate()].map((part) => part.getProperty('valuation.original_price'))
  // 20,000 net at 19 % is 23,800 with tax. That amount is what stays, and at 25 % it gives 23,800
  // / 1.25 = 19,040 net.
  expect(prices).toEqual([19_040, 19_040])
})

test('selling price and margin of the assessor stay as they are shown under another taxation', async () => {
  const own = { values_source: 'ASSESSOR', sales_price_other: 15_000, margin_sel: 'ASSESSOR', margin_assessor: 1500 }
  const { page, stored } = await openValuationPage({
    prepare: ({ valuation }) => Object.assign(valuation, own, { tax_type_doc: 'regular' }),
  })
  // The new taxation is applied to the entered amounts first, and only then is the change of the
  // field handled.
  changeTaxation(page.valuation2, 'neutral')
  await page.onTaxationTypeChange({ value: 'neutral', label: 'Tax-neutral' })
  // The amounts were entered net under regular taxation: 15,000 × 1.19 = 17,850 and 1,500 × 1.19 =
  // 1,785. These gross amounts have to survive the change.
  expect(stored().valuation).toMatchObject({ sales_price_other_gross: 17_850, margin_assessor_gross: 1785 })
})

test('a selling price that was typed with tax outlives a mistaken taxation that is corrected where net amounts are shown', async () => {
  const own = { values_source: 'ASSESSOR', sales_price_other_gross: 56_000, tax_type_doc: 'differential' }
  const { page } = await openValuationPage({ prepare: ({ valuation }) => Object.assign(valuation, own) })
  const choose = async (value: string) => {
    changeTaxation(page.valuation2, value)
    await page.onTaxationTypeChange({ value, label: value })
  }
  await choose('regular')
  await page.patch('valuation/gross_values', 'net')
  // 56,000 / 1.19 = 47,058.82, the net amount under the taxation that was chosen by mistake.
  expect(shownAmount(page.valuation2, 'sales_price_other')).toBe(47_058.82)
  await choose('differential')
  // Under differential taxation the same price shows as 56,000 / 1.02 = 54,901.96. It is derived
  // from the gross amount and not from the net one shown before.
  expect(shownAmount(page.valuation2, 'sales_price_other')).toBe(54_901.96)
  await page.patch('valuation/gross_values', 'gross')
  // The round trip ends at exactly 56,000, so no rounded net amount may have replaced what was
  // typed.
  expect(shownAmount(page.valuation2, 'sales_price_other')).toBe(56_000)
})

test('a valuation that was deleted is gone with its taxation, also when the answer is lost', async () => {
  const { page, dialogs, control, settled } = await openValuationPage()
  const taxation = () => page.valuation2.getProperty('valuation.tax_type_doc')
  await page.onTaxationTypeChange({ value: 'regular', label: 'Standard taxation' })
  await page.valuateVehicle()
  // The server carries out the request, but its answer never arrives. The page therefore has to
  // find out by itself that the valuation is gone.
  control.disturb('caseValuation', { kind: 'break', after: true })
  const deleted = page.deleteValuation()
  await dialogs.answer('USER_OK')
  await deleted
  // The taxation falls back from the chosen "regular" to "differential24", although no answer has
  // told the page so.
  expect([page.valuation2.isValuated(), taxation()]).toEqual([false, 'differential24'])
  await dialogs.answer('USER_CANCEL')
  await settled()
})

test('the values of a deleted valuation are gone from the case, also when their taxation was corrected there', async () => {
  const { page, dialogs, services, stored } = await openValuationPage()
  await page.valuateVehicle()
  const value = () => stored().result.valuation.replacement_value_gross
  const taxation = { op: 'replace', path: 'result/valuation/replacement_value_tax_type', value: 'regular' } as const
  // The taxation is corrected on the case itself, so the record no longer holds just what the
  // valuation has written.
  await services.caseService.patch(stored().id, [taxation])
  // Makes sure that there is a value to delete and that the correction alone hasn't removed it.
  expect(value()).toBeGreaterThan(0)
  await Promise.all([page.deleteValuation(), dialogs.answer('USER_OK')])
  expect(value()).toBeNull()
})

test('a taxation that nobody has chosen is gone with the values, also when it has followed the owner since', async () => {
  const { page, dialogs, services, stored } = await openValuationPage({
    // Empties the values of the sample, so that whatever taxation the case has later comes from
    // this valuation.
    prepare({ admin_data, result, valuation, vehicle_data }) {
      result.valuation = {}
      // What a company sells has an invoice with the full tax, however old it is.
      Object.assign(admin_data, { claim_date: null, creation_date: '2026-01-20' })
      vehicle_data.vehicle_first_registration = '2020-11-15'
      valuation.zav_valueindication = 'ValuesDealerSalesPrice'
    },
  })
  const taxation = () => stored().result.valuation.replacement_value_tax_type
  // Records whether the owner can deduct tax, which decides the taxation as long as nobody has
  // chosen one.
  const answer = (value: unknown) =>
    services.caseService.patch(stored().id, [{ op: 'replace', path: 'result/vehicle/tax_deduction', value }])
  await answer(false)
  await page.valuateVehicle()
  expect(taxation()).toBe('differential24')
  await answer(true)
  // The taxation has followed the owner without a new run, from "differential24" to "regular".
  expect(taxation()).toBe('regular')
  await Promise.all([page.deleteValuation(), dialogs.answer('USER_OK')])
  // Although it has changed since the run, it still counts as derived and goes with the values.
  expect(taxation()).toBeNull()
})
