/*
 * Drives the hail panel as a user would, entering values, opening tabs and confirming, and checks
 * the compared amounts, the requests and the stored positions. The function answer plays the
 * server, and answeringPage collects the requests that reach it. Amounts arrive only after an
 * answer, so they are awaited or polled, while errors and stored positions can be read right after
 * confirm. The tests set shared data such as configurationData directly, mostly before they open
 * the panel that is to use it.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { answeringPage, outOfOrder, type Fields } from '../../../testing/answeringPage.ts'
import { controller } from '../../controller/calculationController/controller.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import {
  enter,
  expectCells,
  field,
  hail,
  openPageForHail,
  openTab,
  showHailPanel,
  storedHail,
} from '../../testing/hail.ts'
import { loadPositions } from '../../testing/positions.ts'

beforeEach(openPageForHail)

/** Painting takes an hour for each level and metre, and 40 of material. */
function answer({ prepressWorkPos, prepressLacquerPos = '{}' }: Fields) {
  const { lacquerLevel, length } = JSON.parse(prepressLacquerPos)
  // A request with prepressWorkPos asks for the replacement, any other for painting. The length is
  // added to the 800 so that a measure shows in the amount: a length of 2 gives 802.
  return prepressWorkPos
    ? { withoutLaquerPrepTime: 800 + (length ?? 0), withLaquerPrepTime: 900 }
    : { laquerTime: lacquerLevel * (length ?? 1), laquerMaterial: 40, laquerPrepareTime: 0.5, laquerPrepareMaterial: 5 }
}
/**
 * Requests for the replacement are left out, as only those for painting are looked at for their
 * level.
 */
const levelsAskedIn = (requests: Fields[]) =>
  requests.filter((own) => !own.prepressWorkPos).map((own) => JSON.parse(own.prepressLacquerPos!).lacquerLevel)
/**
 * A costComparision of 1 is what the press tab stores; the replace tab stores 2 and the prepress
 * tab 3.
 */
const pressed = { costComparision: 1, method: 2, dentsCount: 30, dentsSize: 20, partPosition: 'W' }

test('dents are compared in all three ways, and the open tab is stored', async () => {
  const requests = answeringPage(answer)
  const { confirm } = showHailPanel()
  enter({ pressDentsCount: '30', pressAdhesiveTechnology: true })
  // Pressing costs 200, or 120 before painting, and the adhesive technology adds 70 to both. Paint
  // of level 2 adds 200 and 40 of material: 120 + 70 + 240 = 430. The preparation adds 50 and 5,
  // which makes 485.
  await expectCells({
    Press: '270,00',
    Prepress: '430,00',
    PrepressLq: '485,00',
    Replace: '800,00',
    ReplaceLq: '900,00',
  })
  expect(field('prePressPrePressTimeTotalHours').value).toBe('4,30')

  openTab('prepress')
  enter({ prePressLacquerLevel: '3' })
  await expectCells({ Prepress: '530,00' })
  enter({ prePressLacquerLevel: '2', prePressLacquerTimeHours: '1,5' })
  await expectCells({ Prepress: '380,00', PrepressLq: '385,00' })
  // Going back to level 2 sends no third request, though the 380 still holds the 40 of material
  // from the answer.
  expect(levelsAskedIn(requests)).toEqual([2, 3])
  enter({ prePressLacquerTimeType: '2', prePressLacquerPrice: '120', prePressWorkTimeType: '2', prePressPrice: '300' })
  // The flat price of 300 stands for pressing in both ways, alone and with the 120 for paint.
  await expectCells({ Press: '300,00', Prepress: '420,00', PrepressLq: '-' })

  // Entries alone store nothing. Only confirm writes, and it returns the errors, here none.
  expect(storedHail()).toEqual([])
  expect(confirm()).toEqual([])
  expect(storedHail()).toMatchObject([
    { type: 7, repairCode: 'I', costComparision: 3, method: 2, dentsCount: 30, price: 300, prePressTime: 1.2 },
    { type: 7, repairCode: 'L', costComparision: 3, lacquerLevel: 2, manualWorkTime: 2, price: 120, time: null },
  ])
})

test('dents whose paint was chosen beside the panel open on the tab for that', async () => {
  answeringPage(answer)
  // The repair was stored for pressing alone, but a paint level of 3 beside it outweighs that.
  loadPositions(hail(1234, 'I', pressed), hail(1234, 'L', { costComparision: 1, lacquerLevel: 3 }))
  expect(showHailPanel().panel).toMatchObject({ selectedTab: 'prepress' })
  await expectCells({ Press: '200,00', Prepress: '460,00' })
})

test.each([
  ['Eurolack', 1, [1, 3, 4]],
  ['Cesvimap, which numbers them otherwise', 4, [2, 4, 1]],
])('by %s the paint after hail is that which the panel names', (_, selectedLacquerMethod, levels) => {
  activityRelatedData.CalculationFactor = { selectedLacquerMethod }
  selectablePartsData.partsByDvn = { 1234: { ...selectablePartsData.partsByDvn[1234], lacquerE: 4 } }
  // Each round starts without positions and yields the level stored for the paint: from the first
  // option, from the last one, and from a replacement.
  const stored = (['surface', 'over half', 'new part'] as const).map((wanted) => {
    loadPositions()
    const { confirm } = showHailPanel()
    openTab(wanted === 'new part' ? 'replace' : 'prepress')
    enter({ prePressDentsCount: '10' })
    if (wanted === 'surface')
      enter({ prePressLacquerLevel: field('prePressLacquerLevel').querySelector('option')!.value })
    if (wanted === 'over half')
      enter({ prePressLacquerLevel: [...field('prePressLacquerLevel').querySelectorAll('option')].at(-1)!.value })
    confirm()
    // Compares the text that the user sees, since the number behind the same paint differs between
    // the two methods.
    const chosen = () => field('prePressLacquerLevel').querySelector<HTMLOptionElement>('option:checked')!.text
    const before = chosen()
    showHailPanel()
    // The paint of a new part isn't chosen from this list, so there is nothing to compare.
    if (wanted !== 'new part') expect(chosen()).toBe(before)
    return storedHail().find(({ repairCode }) => repairCode === 'L')!.lacquerLevel
  })
  expect(stored).toEqual(levels)
})

test('a step of the rates on labour lowers pressing, alone and with paint', async () => {
  // Without its method the server can't price the repair, which then reaches no step.
  const stepFor = ({ prepressWorkPos = '{}' }: Fields) => (JSON.parse(prepressWorkPos).method ? -10 : null)
  answeringPage((fields) => ({ ...answer(fields), labourStep: stepFor(fields) }))
  activityRelatedData.DiscountRuleFactor = { discontResultFieldName: 3 }
  showHailPanel()
  enter({ pressDentsCount: '30', pressAdhesiveTechnology: true })
  // 10 percent off 270 gives 243. With paint only the 190 for pressing is lowered, to 171, and the
  // 240 for painting stays: 411.
  await expectCells({ Press: '243,00', Prepress: '411,00' })
})

// The pattern is for the text beside the count. It has to be empty where the fault lies in another
// field.
test.each([
  [{ pressDentsCount: '0' }, /Number of dents: .*1/],
  [{ pressDentsCount: '2.5' }, /Number of dents/],
  [{ pressDentsSize: '30' }, /no time/],
  [{ pressTimeHours: '-1' }, /^$/],
  [{ pressWorkTimeType: '2', pressPrice: 'x' }, /^$/],
])('after %j no amount is left standing', async (values, reason) => {
  answeringPage(answer)
  showHailPanel()
  enter({ pressDentsCount: '30' })
  // A valid amount has to be there first, or the dashes below would not show that it was taken
  // away.
  await expectCells({ Prepress: '360,00' })
  enter(values)
  await expectCells({ Press: '-', Prepress: '-', PrepressLq: '-' })
  expect(field('pressDentsCountLimit').textContent).toMatch(reason)
})

test('more dents than the method covers are priced, with a warning', async () => {
  answeringPage(answer)
  // The limit is 55 dents for size 20, and the 500 entered below go beyond it.
  configurationData.maxDentsBvatS = { 20: 55 }
  showHailPanel()
  enter({ pressDentsCount: '500' })
  await expectCells({ Press: '300,00' })
  expect(field('pressDentsCountLimit').textContent).toContain('55')
})

test('all errors of the tab come together, and nothing is written', () => {
  answeringPage(answer)
  const { confirm, map } = showHailPanel()
  openTab('prepress')
  enter({ prePressTimeHours: 'x', prePressLacquerTimeType: '2', prePressLacquerPrice: '-5' })
  // Only the name before the colon is compared, so the wording of the errors can change. The dents
  // were never entered, the time is no number and the price is negative.
  expect(confirm().map((error) => error.split(':')[0])).toEqual([
    'Number of dents',
    'Own time, before supplements',
    'Flat price of painting, net',
  ])
  expect(map).toEqual({})
})

test('what was given up goes, also over several panels, and comes back when it is chosen again', () => {
  answeringPage(answer)
  loadPositions(hail(1234, 'I', pressed), hail(1234, 'M', { costComparision: 1, lacquerLevel: 0 }))
  // Both panels get this object, so the second one starts from what the first has submitted.
  const positions = {}
  const { panel, map } = showHailPanel(1234, positions)
  for (const tab of ['replace', 'press', 'prepress'] as const) {
    openTab(tab)
    expect(panel.submitRcData()).toEqual([])
    // Going from the replacement to pressing gives up the new part and its paint.
    if (tab === 'press') expect(map.removed).toMatchObject([{ repairCode: 'E' }, { repairCode: 'L' }])
  }
  expect(map).toMatchObject({ I: { costComparision: 3, dentsCount: 30 }, M: { lacquerLevel: 2 } })
  const { confirm } = showHailPanel(1234, positions)
  openTab('replace')
  confirm()
  // An array has to match in length too, so the repair and its paint must be gone from the store.
  expect(storedHail()).toMatchObject([
    { repairCode: 'E', costComparision: 2 },
    { repairCode: 'L', costComparision: 2, lacquerLevel: 2 },
  ])
})

// The table gives 2 hours for these dents, so 2 is not taken for a typed time and the field stays
// empty. 2.5 differs from it and is shown, on both tabs.
test.each([
  [2, ''],
  [2.5, '2,50'],
])('an older position with %s hours shows "%s" as its own time', (time, shown) => {
  answeringPage(answer)
  loadPositions(hail(1234, 'I', { ...pressed, time }))
  showHailPanel()
  expect([field('pressTimeHours').value, field('prePressTimeHours').value]).toEqual([shown, shown])
})

test('another part fixes the method, and shares the set-up time', () => {
  answeringPage(answer)
  loadPositions(hail(55, 'I', pressed))
  const positions = {}
  const { map: lamp } = showHailPanel(55, positions)
  expect(field('zidAdHailMethod').type).toBe('select-one')
  const { confirm } = showHailPanel(1234, positions)
  // The first part may still choose its method, while the second one has to follow it and gets a
  // hidden field.
  expect([field('zidAdHailMethod').type, field('pressIsSetupTime').checked]).toEqual(['hidden', false])
  enter({ pressDentsCount: '3', pressIsSetupTime: true })
  confirm()
  // The tick was set in the panel of the other part, and confirming it reaches this position as
  // well.
  expect(lamp.I!.isSetupTime).toBe(true)
})

test('a default method that is not on offer is passed over; the shown one can be made the default', async () => {
  const requests = answeringPage(answer)
  // Part 55 doesn't offer 16, so its panel starts with 2, and that is what the click saves.
  configurationData.defaultPressMethod = 16
  showHailPanel(55)
  field('defaultMethod').click()
  await vi.waitFor(() => expect(document.body.textContent).toContain('now start with this method'))
  expect(requests).toMatchObject([{ action: 'saveDefaultHailPressMethod', method: '2' }])
})

test('edits during a save make one request, and OK waits for the replacement', async () => {
  const requests = answeringPage(answer)
  controller.activeBackendCall = true
  const { ok } = showHailPanel()
  // Three edits while a save seems to be running. None may send a request yet, and afterwards only
  // the last level is asked for.
  for (const level of ['1', '2', '3']) enter({ prePressDentsCount: '30', prePressLacquerLevel: level })
  await expect.poll(() => ok.disabled).toBe(true)
  expect(requests).toEqual([])
  controller.activeBackendCall = false
  await expectCells({ Prepress: '460,00', Replace: '800,00' })
  expect([levelsAskedIn(requests), ok.disabled]).toEqual([[3], false])
})

test('a late answer overwrites nothing', async () => {
  // Holds the answer back until the dents have been deleted.
  const late = Promise.withResolvers<void>()
  const requests = answeringPage((fields) => late.promise.then(() => answer(fields)))
  showHailPanel(55)
  enter({ pressDentsCount: '30' })
  // The request must be on its way before the field is emptied, or there would be no late answer
  // to test.
  await expect.poll(() => requests.length).toBe(1)
  enter({ pressDentsCount: '' })
  late.resolve()
  // Waits until the answer has been dealt with. The dash would prove nothing before that, as it
  // stands there anyway.
  await expect.poll(() => controller.activeBackendCall).toBe(false)
  await expectCells({ Prepress: '-' })
})

test('a failed comparison is told, and blocks neither OK nor the saves', async () => {
  answeringPage(outOfOrder)
  const { ok } = showHailPanel()
  await vi.waitFor(() => expect(field('comparision').textContent).toContain('could not be fetched'))
  // OK and the flag that holds back the saves must both be released after a failure.
  expect([ok.disabled, controller.activeBackendCall]).toEqual([false, false])
})

test('no hanging comparison holds up OK or the saves, and none that nobody waits for is told', async () => {
  answeringPage(answer)
  // Never settles by itself, like a server that stays silent. Only an abort ends it, with a
  // rejection as from the real fetch.
  const hang = (_: string, { signal }: RequestInit) =>
    new Promise((_resolve, reject) => signal!.addEventListener('abort', reject))
  vi.stubGlobal('fetch', hang)
  // setSystemTime replaces the date even without fake timers, so it has to be given back, also
  // when the test fails.
  onTestFinished(() => void vi.useRealTimers())
  // Moves only the date ahead by a minute. Timers go on in real time, and so the polls still work.
  const later = () => vi.setSystemTime(Date.now() + 60_000)
  const notices = vi.spyOn(zavInstance, 'showExceptions')

  showHailPanel()
  await expect.poll(() => controller.activeBackendCall).toBe(true)
  // The panel leaves the page while its request hangs, so the request has to end without a notice.
  document.querySelector('dialog')!.remove()
  await expect.poll(() => controller.activeBackendCall).toBe(false)
  expect(notices).not.toHaveBeenCalled()

  const { ok } = showHailPanel()
  await expect.poll(() => [ok.disabled, controller.activeBackendCall]).toEqual([true, true])
  // This time the panel stays open, so the user is told, and just once.
  later()
  await expect.poll(() => [ok.disabled, controller.activeBackendCall]).toEqual([false, false])
  expect(notices).toHaveBeenCalledOnce()

  // Now it is a save that hangs.
  controller.activeBackendCall = true
  const { ok: next } = showHailPanel()
  await expect.poll(() => next.disabled).toBe(true)
  later()
  await expect.poll(() => next.disabled).toBe(false)
})

test('a part that is painted by its measures is compared once they are known', async () => {
  answeringPage(answer)
  selectablePartsData.partsByDvn[1234]!.lacquerManSize = true
  const { confirm, ok } = showHailPanel()
  enter({ pressDentsCount: '30' })
  // Without measures neither painting nor the replacement can be compared.
  await expectCells({ Prepress: '⚠', Replace: '⚠' })
  openTab('replace')
  enter({ replacelength: 'x', replacewidth: '1' })
  expect(confirm()).toHaveLength(1)
  enter({ replacelength: '2' })
  openTab('prepress')
  // The length entered on the replace tab holds here too: level 2 × 2 metres are 4 hours, and 120
  // + 400 + 40 = 560.
  await expectCells({ Prepress: '560,00', Replace: '802,00' })

  controller.activeBackendCall = true
  enter({ prePresslength: '3', prePressDentsCount: '30' })
  await expect.poll(() => ok.disabled).toBe(true)
  // Without measures there is nothing left to ask, so OK is free at once although the save still
  // runs.
  enter({ prePresslength: '', prePresswidth: '', prePressDentsCount: '30' })
  expect(ok.disabled).toBe(false)
  // One choice fills both the length and the width.
  enter({ prePressmeasuresSelection: '1|0.5' })
  confirm()
  expect(storedHail()).toMatchObject([
    { length: 1, width: 0.5 },
    { length: 1, width: 0.5 },
  ])
})

// The second sum lacks the 40 of material: 120 for pressing and 200 for painting remain, and the
// sign tells that something is missing.
test.each([
  [{ wageMode: 1 }, '⚠'],
  [{ materialMode: 2 }, '320,00 ⚠'],
])('paint rates with %j show %s', async (rates, Prepress) => {
  answeringPage(answer)
  Object.assign(activityRelatedData.EuroLacquerFactor!, rates)
  showHailPanel()
  enter({ pressDentsCount: '30' })
  await expectCells({ Prepress })
})

test.each([
  ['the app', 1234, true],
  ['a manual line', '*Roof box', false],
])('%s has no comparison and asks nothing', async (_, identifier, mobileMode) => {
  const requests = answeringPage(answer)
  browserData.mobileMode = mobileMode
  const { confirm } = showHailPanel(identifier)
  enter({ pressDentsCount: '30' })
  expect(confirm()).toEqual([])
  // Lets a request that was put off to the next microtask go out before the requests are counted.
  await Promise.resolve()
  // The manual line still offers the button for the default method; the app doesn't.
  expect([field('comparision'), requests, !field('defaultMethod')]).toEqual([null, [], mobileMode])
  expect(storedHail()).toMatchObject([{ processName: mobileMode ? 'Door' : 'Roof box' }, { lacquerLevel: 0 }])
})

test('what was entered is there again after the box of the title was unticked and ticked', () => {
  answeringPage(answer)
  const positions = {}
  const host = { updateRcSelection() {}, _toggleGroupSelection() {} }
  showHailPanel(1234, positions, host)
  enter({ pressDentsCount: '30', pressTimeHours: '3,25' })
  field('zidAdHailSelected').click()
  // The entries come back through the positions object that both panels share.
  showHailPanel(1234, positions, host)
  expect([field('pressDentsCount').value, field('pressTimeHours').value]).toEqual(['30', '3,25'])
})

test('who looks at a method without pressing comes back to the tab and the entries from before', async () => {
  answeringPage(answer)
  // The key joins the count and the size: 30 dents of size 20.
  const table = { '30#20': 5 }
  Object.assign(configurationData, { hailDamageCivdRefNumbers: table, hailDamageCivdEffort: table })
  const { confirm } = showHailPanel()
  enter({ pressDentsCount: '30', pressAdhesiveTechnology: true })
  enter({ zidAdHailMethod: '15' })
  enter({ zidAdHailMethod: '2' })
  await expectCells({ Press: '270,00', Prepress: '430,00' })
  expect(confirm()).toEqual([])
  // The panel is back on the press tab, so 1 is stored, with a paint level of 0 beside it.
  expect(storedHail()).toMatchObject([{ costComparision: 1, dentsCount: 30 }, { lacquerLevel: 0 }])
})

test.each(['deselected', 'read-only'])('a %s panel takes no input and writes nothing', (state) => {
  answeringPage(answer)
  configurationData.readOnly = state === 'read-only'
  const { panel, map } = showHailPanel()
  // In the read-only case the panel stays selected, so that readOnly alone has to lock it.
  panel.setSelected(state === 'read-only')
  expect(document.querySelectorAll('dialog :is(input, select):enabled')).toHaveLength(0)
  expect([panel.submitRcData(), map]).toEqual([[], {}])
})
