/*
 * Runs the tab of the condition report through whole user journeys: starting and resetting, cover
 * sheets, losses of value, repair costs, languages, photos and mandatory positions. A test gets
 * its tab, page, dialogs and a view of the stored data from openReport, acts through the tab or
 * the services, and compares what the page shows with what was stored or sent. Methods that ask a
 * question wait for its answer, so such a call runs in one Promise.all with dialogs.answer;
 * awaited alone it would hang. Server trouble is arranged through control.disturb before the step
 * that has to meet it.
 */
import dayjs from 'dayjs'
import { expect, test, vi } from 'vitest'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { readyToValue } from '../../../../server/valuation/testing/readyToValue.ts'
import type { LocalesCollection } from '../../entities/locales.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import type { EditorParameters } from '../editor/parameters.ts'
import { SelectAvailableLanguagesModalController } from '../languages/selectAvailableLanguagesModalController.ts'
import { openReport } from '../testing/openReport.ts'
import { definitionsOf, positionsOf } from './reportPage.ts'
import { costsToRenew } from './totals.ts'

/**
 * Vitest gives up such waits after one second by default, which is short for opening a dialog or
 * rereading a report.
 */
const patiently = { timeout: 15_000 }
/**
 * This is the title, not the id: startAssessment looks the scheme up by its title, while
 * openReport and the service take 'lease-return'.
 */
const leaseReturn = 'Return of a leased vehicle'

test('a start leads to the rates, also when its answer is lost; a reset keeps only the choice of scheme', async () => {
  const { tab, page, control, dialogs, stored } = await openReport({ scheme: null })
  // A finished read without a report still offers the schemes, since the buttons depend on the
  // loading state and not on whether a report exists.
  expect([page.slider.hasData, tab.showSchemesAndStartResetButtons()]).toEqual([false, true])
  page.masterData.scheme = leaseReturn
  // The connection breaks after the server has done its work. requestStart then finds that just
  // the answer was lost, and takes the report that it reads afterwards as the result of the start.
  control.disturb('caseStateAssessment', { kind: 'break', after: true })
  await tab.startAssessment()
  expect(page.slider).toMatchObject({ hasData: true, slideIndex: 1 })
  expect(page.masterData.relative_vehicle_value).toBeGreaterThan(30)

  // Cancelling must leave the stored report alone; the same question is answered with OK further
  // down.
  await Promise.all([tab.resetScheme(), dialogs.answer({ answer: 'USER_CANCEL' })])
  expect(stored()).toBeDefined()
  // Gives the reset something to clear, otherwise the null expected below would prove nothing.
  page.documentURL = '/old.pdf'
  await Promise.all([tab.resetScheme(), dialogs.answer({ answer: 'USER_OK' })])
  expect([stored(), page.slider.hasData, page.documentURL, page.masterData.scheme]).toEqual([
    undefined,
    false,
    null,
    leaseReturn,
  ])
})

test('a case that cannot be valued is told what to check', async () => {
  // Without the first registration the server refuses the start with a missing mandatory field,
  // which is an answer and not an exception.
  const { tab, page, dialogs, stored } = await openReport({
    scheme: null,
    prepare: (record) => delete record.vehicle_data.vehicle_first_registration,
  })
  page.masterData.scheme = leaseReturn
  await tab.startAssessment()
  const dialog = await dialogs.answer()
  expect(dialog.title).toBe('Data for the valuation are missing')
  // The message lists everything that a start needs, not just what is lacking. So the mileage is
  // named too, and the pattern relies on its coming before the first registration in that list.
  expect(JSON.stringify(dialog.parameters)).toMatch(/Mileage.*First registration/)
  // startAssessment ends without a record here, so neither the page nor the store may have
  // changed.
  expect([stored(), page.slider.hasData]).toEqual([undefined, false])
})

test('a failed read does not look like a case without a report, and no start replaces one', async () => {
  const { visit, control, service, caseId, stored } = await openReport()
  // The HTTP status is 200 and the error stands in the body alone, so a check of the status would
  // take this for a case without a report.
  control.disturb('caseStateAssessment', { kind: 'fail', status: 200, body: { status: 'ERROR' } }, 2)
  const tab = await visit()
  // Offering the schemes after a failed read would invite the user to start a second report over
  // the one that exists.
  expect([tab.page.loading, tab.showSchemesAndStartResetButtons()]).toEqual(['failed', false])
  // Calling init again is the way to retry; it reads from the server because the record handed
  // over at the opening is used for the first call alone.
  await tab.init()
  expect(tab.page.slider.hasData).toBe(true)
  // Goes past the page straight to the service, to show that the refusal does not depend on hidden
  // buttons.
  await expect(service.startCaseStateAssessment(caseId, { schema_id: 'lease-return' })).rejects.toThrow('422')
  expect(stored()!.schemeId).toBe('trade-in')
})

test('a cover sheet brings its print flags, and only those that differ are sent', async () => {
  const { tab, page, patches, control } = await openReport({ scheme: 'lease-return' })
  // No cover sheet was set before, so this brings no flags along.
  await tab.patch('cover_sheet', 'NONE')
  await tab.patch('cover_sheet', 'REPAIR_COST_REPORT')
  // The repair cost flag was on already and is therefore not sent. The flag for the losses has to
  // go off, and that is sent as null.
  expect(
    patches()
      .flat()
      .map(({ path, value }) => [path, value]),
  ).toEqual([
    ['cover_sheet', 'NONE'],
    ['cover_sheet', 'REPAIR_COST_REPORT'],
    ['print_red_there_of_above_average', null],
  ])
  // The null that was sent reads as false on the page.
  expect(page.assessmentData).toMatchObject({ print_repair_cost_total: true, print_red_there_of_above_average: false })

  // Again a failure inside a 200 answer; the patch has to reject with the body so that the caller
  // can tell what happened.
  control.disturb('caseStateAssessment', { kind: 'fail', status: 200, body: { status: 'FAIL' } })
  await expect(tab.patch('contract_number', 'L-17')).rejects.toMatchObject({ data: { status: 'FAIL' } })
})

test('without a cover sheet the report has its amounts again, but for what was changed meanwhile', async () => {
  const { tab, page, patches, stored } = await openReport()
  // Reads both flags from the page and checks on the way that the stored settings agree. Boolean
  // levels null, a missing value and false, which all mean that nothing is printed.
  const flags = () => {
    const { print_repair_cost_total: cost, print_red_there_of_above_average: loss } = page.assessmentData
    const { settings } = stored()!
    expect([settings.print_repair_cost_total, settings.print_red_there_of_above_average].map(Boolean)).toEqual([
      cost,
      loss,
    ])
    return [cost, loss]
  }
  // The assignment in the argument sets the page first, as an input bound to it would, and passes
  // the same value on to be saved.
  await tab.patch('print_repair_cost_total', (page.assessmentData.print_repair_cost_total = false))
  // Two cover sheets in a row: what is to be restored later is the state before the first of them,
  // not the one that the first has set.
  await tab.patch('cover_sheet', 'ABOVE_AVERAGE_COSTS')
  await tab.patch('cover_sheet', 'DAMAGE_INSPECTION')
  expect(flags()).toEqual([false, false])
  const sent = patches().length
  await tab.patch('cover_sheet', 'NONE')
  // The costs stay off because the user had switched them off before any cover sheet, while the
  // losses come back. One more entry in patches shows that sheet and flags travel in a single
  // request.
  expect([flags(), patches().length]).toEqual([[false, true], sent + 1])

  await tab.patch('cover_sheet', 'DAMAGE_INSPECTION')
  // Changed while a cover sheet is set, so this choice must outlive its removal instead of giving
  // way to the remembered false.
  await tab.patch('print_repair_cost_total', (page.assessmentData.print_repair_cost_total = true))
  await tab.patch('cover_sheet', 'NONE')
  expect(flags()).toEqual([true, true])
})

test.each([
  [40, 200],
  [0, 0],
])(
  'recalculating with %i percent makes 500 a loss of %i; an amount of his own in the price stays',
  async (share, loss) => {
    // At 60 percent a cost of 500 proposes a loss of 300, so both losses entered below count as
    // proposals and may be recalculated.
    const { tab, page, dialogs, edit, stored, storedCase } = await openReport()
    await tab.patch('relative_vehicle_value', 60)
    const amounts = { repair_cost_total: 500, value_red_there_of_above_average: 300 }
    // The price of the seats equals their loss and follows it. The 50 on the left side is an
    // amount of its own and stays, so 40 percent gives 200 + 50 = 250 and 0 percent gives 0 + 50 =
    // 50.
    await edit('Seats', { ...amounts, dealer_proc_price_considered: 300 })
    await edit('Left side', { ...amounts, dealer_proc_price_considered: 50 })
    // An empty field disables the button, but 0 must not: the second row of the table would fail
    // if the check were for a truthy value.
    page.masterData.relative_vehicle_value = undefined
    expect(tab.enableRecalculateWithRelativeVehicleValueBtn()).toBe(false)
    page.masterData.relative_vehicle_value = share
    expect(tab.enableRecalculateWithRelativeVehicleValueBtn()).toBe(true)
    await tab.patch('relative_vehicle_value', share)
    expect(stored()!.settings.relative_vehicle_value).toBe(share)
    await Promise.all([tab.recalculateWithRelativeVehicleValue(), dialogs.answer('USER_OK')])
    expect(page.assessmentData).toMatchObject({
      result_repair_cost_total: 1000,
      result_value_red_there_of_above_average: 2 * loss,
      result_dealer_proc_price_considered: loss + 50,
    })
    // The sum of the report has to reach the valuation of the case as well, not just the totals on
    // the page.
    expect(storedCase().valuation.dealer_proc_price_considered).toBe(loss + 50)
  },
)

test('another relative vehicle value makes the losses that were proposed by it old until these are recalculated; those that were entered stay, and are named', async () => {
  const { tab, dialogs, edit, position, page, textOf } = await openReport()
  // Rereads the report first, because the doubts are expected to come with its data, then lists
  // their kinds in the order seats, right side, left side.
  const told = async () => {
    await tab.getStateAssessmentData()
    return ['Seats', 'Right side', 'Left side'].map((title) => position(title).data.doubts!.map(({ kind }) => kind))
  }
  await tab.patch('relative_vehicle_value', 60)
  // 500 at 60 percent is exactly 300, so this loss counts as proposed.
  await edit('Seats', { repair_cost_total: 500, value_red_there_of_above_average: 300 })
  // 646.35 at 60 percent is 387.81, so 390 counts as entered by the user, however close it is.
  await edit('Right side', { repair_cost_total: 646.35, value_red_there_of_above_average: 390 })
  // A loss of 0 is a decision not to charge the defect, and no later share puts it in doubt.
  await edit('Left side', { repair_cost_total: 500, value_red_there_of_above_average: 0 })
  expect(await told()).toEqual([[], [], []])
  await tab.patch('relative_vehicle_value', 40)
  // The proposed loss is old and can be renewed by calculation; the entered one is merely flagged,
  // since only the user can judge it.
  expect(await told()).toEqual([['oldLoss'], ['changedSince'], []])
  await Promise.all([tab.startDocumentGeneration(), dialogs.answer('USER_OK')])
  // The document is generated in spite of the old loss, once the question is confirmed, and names
  // the position concerned.
  expect(await textOf(page.documentURL)).toContain('Losses of value out of date: Seats Repair')
  await Promise.all([tab.recalculateWithRelativeVehicleValue(), dialogs.answer('USER_OK')])
  // Recalculating clears the doubt about the seats but leaves the 390 and its doubt in place.
  expect(await told()).toEqual([[], ['changedSince'], []])
  expect(position('Right side').data.value_red_there_of_above_average).toBe(390)
  // The user confirms the amount instead of changing it, which settles the last doubt.
  await edit('Right side', { still_right: 'value_red_there_of_above_average' })
  expect(await told()).toEqual([[], [], []])
})

test('a question that was open when a colleague took the case over changes nothing, and brings no failure', async () => {
  const { tab, dialogs, service, services, stored } = await openReport()
  // The spy lets calls through and just records them, so the last expectation can prove that no
  // request went out.
  const recalculate = vi.spyOn(service, 'recalculateCaseStateAssessmentWithRelativeVehicleValue')
  // Both methods look at the right to edit after the answer has come, so an OK finds the case
  // already lost. Promise.all would reject if either of them failed on that.
  services.caseService.canIEditTheCase = false
  await Promise.all([tab.recalculateWithRelativeVehicleValue(), dialogs.answer('USER_OK')])
  await Promise.all([tab.resetScheme(), dialogs.answer({ answer: 'USER_OK' })])
  expect(stored()).toBeDefined()
  expect(recalculate).not.toHaveBeenCalled()
})

test('a defect whose cost was corrected is named as missing in the purchase price until that has another amount, or 0', async () => {
  const { tab, dialogs, edit, page, textOf } = await openReport()
  const considered = 'dealer_proc_price_considered'
  /** As the page does it: the amounts for another cost go. */
  async function correct(title: string, cost: number) {
    // The new cost goes first and the dependent amounts are emptied one by one, so the server sees
    // the same sequence of changes as from the page.
    await edit(title, { repair_cost_total: cost })
    for (const name of ['value_red_there_of_above_average', considered]) await edit(title, { [name]: null })
  }
  // costsToRenew gives a row per kind of problem; without a row for missing prices the list is
  // empty.
  async function missing() {
    await tab.getStateAssessmentData()
    const found = costsToRenew(positionsOf(page)).find(({ label }) => label === 'assessment.positions.priceMissing')
    return found?.positions.map(({ data }) => data.title) ?? []
  }
  await tab.patch('print_proc_price_considered', true)
  // The seats never get a price of their own here, so correcting their cost later leaves nothing
  // missing.
  await edit('Seats', { repair_cost_total: 150 })
  for (const title of ['Left side', 'Right side']) {
    await edit(title, { repair_cost_total: 835 })
    await edit(title, { [considered]: 800 })
  }
  expect(await missing()).toEqual([])
  // All three costs are corrected, but just the two positions that had 800 in the purchase price
  // lose an amount there.
  for (const title of ['Seats', 'Left side', 'Right side']) await correct(title, 690)
  expect(await missing()).toEqual(['Left side', 'Right side'])
  // 0 is an amount and settles the matter; null is what counts as missing.
  await edit('Left side', { [considered]: 0 })
  expect(await missing()).toEqual(['Right side'])
  await Promise.all([tab.startDocumentGeneration(), dialogs.answer('USER_OK')])
  expect(await textOf(page.documentURL)).toContain('Missing in the purchase price: Right side Repair')
  await edit('Right side', { [considered]: 650 })
  expect(await missing()).toEqual([])
})

test('whatever the vehicle is worth, usual wear is not charged and a missing key in full, until the user decides anew for another cost', async () => {
  const { tab, dialogs, edit, stored, visit } = await openReport()
  const loss = 'value_red_there_of_above_average'
  // For a cost of 280 at 60 percent: 0 charges nothing, 280 charges in full, 250 is an amount of
  // the user's own, and 168 is exactly the proposal.
  const losses = { 'Left side': 0, 'Right side': 280, Seats: 250, 'Front bumper and grille': 168 }
  // Changes the share, recalculates, and returns the stored losses by position key, so that a test
  // can compare them in one go.
  async function lossesAt(share: number) {
    await tab.patch('relative_vehicle_value', share)
    await Promise.all([tab.recalculateWithRelativeVehicleValue(), dialogs.answer('USER_OK')])
    return Object.fromEntries(stored()!.positions.map((position) => [position.key, position[loss]]))
  }
  await tab.patch('relative_vehicle_value', 60)
  for (const [title, entered] of Object.entries(losses)) await edit(title, { repair_cost_total: 280, [loss]: entered })
  // The cost of 289.50 is entered as the round 290, which still counts as charged in full.
  await edit('Tyres and rims', { repair_cost_total: 289.5, [loss]: 290 })
  // Only the proposal moves, to 280 × 0.5 = 140. Half of the tyres would be 144.75, but a loss in
  // full stays at 290.
  expect(await lossesAt(50)).toMatchObject({ left: 0, right: 280, seats: 250, front: 140, wheels: 290 })

  // A new cost with an emptied loss: the decisions were made for 280 and may not be carried over
  // to 300 unseen.
  for (const title of Object.keys(losses)) {
    await edit(title, { repair_cost_total: 300 })
    await edit(title, { [loss]: null })
  }
  // The bumper had followed the proposal and gets 300 × 0.4 = 120. The other three stay empty
  // until the user decides.
  expect(await lossesAt(40)).toMatchObject({ left: null, right: null, seats: null, front: 120 })
  // Read through a new visit, so the open decisions are known from the stored report and not just
  // from this page.
  const toEnter = positionsOf((await visit()).page).filter(({ data }) =>
    data.doubts?.some(({ kind }) => kind === 'noLoss'),
  )
  expect(toEnter.map(({ data }) => data.title)).toEqual(['Left side', 'Right side', 'Seats'])
  await edit('Right side', { [loss]: 300 })
  // Typing 90 and removing it again is a new decision for the new cost: the position returns to
  // the proposal, 300 × 0.5 = 150. The right side, now entered in full at 300, stays there.
  for (const entered of [90, null]) await edit('Left side', { [loss]: entered })
  expect(await lossesAt(50)).toMatchObject({ left: 150, right: 300 })
})

test('repair costs that the valuation has taken over follow the report, also over gaps and a new report, until others are typed', async () => {
  const { caseId, edit, service, services, visit } = await openReport()
  // Entering the same 300 that the report gives is what ties the deduction to the report.
  const enter = (repair_costs: number) =>
    services.valuationService.patch(caseId, [replaceOperation('valuation/repair_costs', repair_costs)])
  const deducted = async () => (await services.valuationService.getValuation(caseId)).content!.valuation.repair_costs
  await edit('Seats', { dealer_proc_price_considered: 300 })
  await enter(300)
  // The null in the middle is the gap: the tie has to survive an empty amount, so that 400 is
  // followed again.
  for (const considered of [250, null, 400]) {
    await edit('Seats', { dealer_proc_price_considered: considered })
    expect((await deducted()) ?? null).toBe(considered)
  }
  await service.deleteCaseStateAssessment(caseId)
  // With the report gone, the amount that came from it goes too.
  expect(await deducted()).toBeUndefined()

  await service.startCaseStateAssessment(caseId, { schema_id: 'trade-in' })
  const { page } = await visit()
  // The ids belong to the new report, so the seats are looked up on a newly opened page.
  const seats = positionsOf(page).find(({ data }) => data.title === 'Seats')!
  await service.patchCaseStateAssessmentItem(caseId, seats.data.id, [
    replaceOperation('dealer_proc_price_considered', 90),
  ])
  // The tie has outlived the deletion, as nobody had typed another amount.
  expect(await deducted()).toBe(90)
  // 80 differs from the 90 of the report and cuts the tie, so the next deletion leaves it
  // standing.
  await enter(80)
  await service.deleteCaseStateAssessment(caseId)
  expect(await deducted()).toBe(80)
})

test('the relative vehicle value follows the vehicle until the user types another, and again once he has put that back', async () => {
  const { tab, services, caseId, stored } = await openReport()
  const drive = (mileage: number) =>
    services.caseService.patch(caseId, [replaceOperation('vehicle_data.vehicle_mileage_read', mileage)])
  const share = () => stored()!.settings.relative_vehicle_value!
  const first = share()
  // A change to the vehicle that has no bearing on the share must not move it.
  await services.caseService.patch(caseId, [replaceOperation('vehicle_data.vehicle_count_owner', 2)])
  expect(share()).toBe(first)
  await drive(240_000)
  const proposed = share()
  expect(proposed).toBeLessThan(first)
  // 60 is the user's own value, so the change of mileage that follows may not replace it.
  await tab.patch('relative_vehicle_value', 60)
  await drive(1000)
  expect(share()).toBe(60)
  // The mileage has to go back first: the remembered proposal belongs to 240,000 km, and typing it
  // counts as putting the proposal back only there.
  await drive(240_000)
  await tab.patch('relative_vehicle_value', proposed)
  await drive(1000)
  expect(share()).toBeGreaterThan(first)
})

test('the relative vehicle value of a vehicle that the catalogue lacks follows the prices that are typed for it', async () => {
  const { services, caseId, stored } = await openReport({
    // The share has to come from the typed prices here: raising the base price from 1,000 to
    // 10,000, against an original price of 20,000, must raise it.
    prepare: ({ valuation }) =>
      Object.assign(valuation, { service: 'ZAV_MANUAL', original_price_without_equipment: 20_000, base_price: 1000 }),
  })
  const first = stored()!.settings.relative_vehicle_value!
  await services.valuationService.patch(caseId, [replaceOperation('valuation/base_price', 10_000)])
  expect(stored()!.settings.relative_vehicle_value).toBeGreaterThan(first)
})

test('the relative vehicle value goes by condition and by the price that the assessor sets until that of the catalogue counts again, but not by the decrease in value that the defects bring', async () => {
  const { services, caseId, stored } = await openReport()
  const share = () => stored()!.settings.relative_vehicle_value!
  const byCatalogue = share()
  // Patches one field of the valuation and returns the share that is stored afterwards, so each
  // expectation below shows the effect of a single change on top of the earlier ones.
  async function enter(name: string, value: unknown): Promise<number> {
    await services.valuationService.patch(caseId, [replaceOperation(`valuation/${name}`, value)])
    return share()
  }
  // Choosing the assessor as the source changes nothing as long as no price of his is entered.
  expect(await enter('values_source', 'ASSESSOR')).toBe(byCatalogue)
  const byOwnPrice = await enter('sales_price_other', 10_000)
  expect(byOwnPrice).toBeLessThan(byCatalogue - 10)
  // The decrease in value results from the defects; if it lowered the share, the defects would
  // count twice.
  expect(await enter('decrease_in_value', 4000)).toBe(byOwnPrice)
  // The assessor's price is still stored, but no longer counts once the source is the catalogue.
  expect(await enter('values_source', 'ZAV')).toBe(byCatalogue)
  expect(await enter('decrease_in_value', 5000)).toBe(byCatalogue)
  expect(await enter('accident_damage_code', 'UNREPAIRED')).toBeLessThan(byCatalogue)
})

test('no loss has to be renewed because the valuation gets its tyre prices and the day of the inspection', async () => {
  const { services, caseId, stored, world } = await openReport()
  const share = stored()!.settings.relative_vehicle_value
  // Written straight to the store, past the services, so the share is not worked out until the
  // patch of the date below.
  world.store.collection<CaseRecord>('case').update(caseId, (record) => void readyToValue(record))
  await services.valuationService.patch(caseId, [
    replaceOperation('valuation/date', dayjs().subtract(3, 'day').format('YYYY-MM-DD')),
  ])
  // Exact equality matters: any shift in the share would make the proposed losses old.
  expect(stored()!.settings.relative_vehicle_value).toBe(share)
})

test('an unticked language passes the default on, is not sent, and is offered again', async () => {
  const { tab, page, services, dialogs, patches, position, visit, control } = await openReport()
  async function chooseGermanOnly(): Promise<void> {
    // Not awaited yet, because it ends when the dialog closes, which happens further down.
    const choosing = tab.selectSchemeLanguageTemplates()
    const dialog = await vi.waitUntil(() => dialogs.shown.find(({ parameters }) => parameters.locales), patiently)
    // Operates the dialog's own controller on the languages it was given, in place of clicks.
    const { view, select, isComplete } = SelectAvailableLanguagesModalController(
      services,
      dialog.parameters.locales as LocalesCollection,
    )
    // English is the default; unticking it leaves no language, and the dialog is incomplete until
    // German is chosen and takes over as default.
    select(view.locales.getLocaleByKey('en_GB')!, false)
    expect(isComplete()).toBe(false)
    select(view.locales.getLocaleByKey('de_DE')!, true)
    dialog.close(view.locales)
    await choosing
  }
  // The first try fails on the server, and the page must keep English as its default.
  control.disturb('caseStateAssessment', { kind: 'fail', status: 500 })
  await chooseGermanOnly()
  expect((await dialogs.answer()).title).toBe('The change was not saved')
  expect(page.caseStateAssessment.getAvailableLanguages().getDefault()!.getKey()).toBe('en_GB')

  await chooseGermanOnly()
  // The list sent holds German alone, marked as default.
  expect(patches().at(-1)).toMatchObject([{ path: 'locales', value: [{ key: 'de_DE', locale_default: true }] }])
  expect(position('Seats').getProperty('title')).toBe('Sitze')
  // Checked on this page and on a new visit: German is the default, yet both languages are still
  // on offer.
  for (const { caseStateAssessment: report } of [page, (await visit()).page])
    expect([report.getDefaultLanguage(), report.getAvailableLanguages().getCount()]).toEqual(['de_DE', 2])
})

test('back from the photo page the editor opens where it was; its end brings the new totals', async () => {
  const { page, services, visit, dialogs, edit } = await openReport()
  const processDefinitionId = definitionsOf(page)[1]!.data.id
  // This mark is what a trip to the photo page leaves behind; the next visit finds it.
  services.conditionReportMarks.lastOpenedCheckPosition = { processDefinitionId, positionIndex: 0, slideIndex: 4 }
  const again = (await visit()).page
  const editor = await vi.waitUntil(() => dialogs.shown[0], patiently)
  expect(editor.parameters.parameters as EditorParameters).toMatchObject({
    activeTab: 'tab2',
    slideIndex: 4,
    position: { title: 'Seats' },
  })
  // The mark is used up by reopening, otherwise later visits would open the editor again.
  expect(services.conditionReportMarks.lastOpenedCheckPosition).toBeNull()

  // The editor closes while the save is still running, and the totals must include the 80 all the
  // same.
  const saving = edit('Seats', { repair_cost_total: 80 })
  editor.close()
  await saving
  // Typed while the report is being read.
  again.masterData.contract_number = 'L-17'
  await expect.poll(() => again.assessmentData.result_repair_cost_total, patiently).toBe(80)
  // The reread brings new totals but may not overwrite what was typed during it.
  expect(again.masterData.contract_number).toBe('L-17')
})

test('the way to the first open mandatory position', async () => {
  const { tab, page, position } = await openReport({ scheme: 'lease-return' })
  // Set on the page data alone, without saving, since the search for open positions looks at the
  // page.
  Object.assign(position('Tyres and rims').data, { edited: true, state: 'YELLOW' })
  tab.switchToSlideWithRequiredCheckPosition()
  expect(page.slider.slideIndex).toBe(6)
  for (const title of ['Keys', 'Papers and service record'])
    Object.assign(position(title).data, { edited: true, comment: 'complete' })
  // Moves the slider away from 6, so the second search does not start where the first one ended.
  page.slider.next()
  page.slider.next()
  tab.switchToSlideWithRequiredCheckPosition()
  expect(page.slider.slideIndex).toBe(7)
})
