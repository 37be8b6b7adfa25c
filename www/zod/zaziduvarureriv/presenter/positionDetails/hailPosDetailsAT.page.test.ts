import { beforeEach, expect, test, vi } from 'vitest'
import { message } from '../../../global/zavInstance.ts'
import { answeringPage, type Fields } from '../../../testing/answeringPage.ts'
import { controller } from '../../controller/calculationController/controller.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { browserData } from '../../model/browserData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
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

beforeEach(async () => {
  await openPageForHail()
  // The amounts for pressing below rest on these constants, given as texts. Example: 12 small
  // dents take 2 hours, and 0.2 for setting up makes 2.2. At 100 an hour that is 220, with 2
  // percent for small parts 224.40, and with the flat 10 it is 234.40.
  Object.assign(vehicleDependentData, {
    dataCountry: 'A',
    timeUnitsPerHour: 10,
    timeUnitsDecimals: 1,
    timeUnitsPerHourInCalculationLacquer: 10,
    xlkoConstants: { hailSupplementLA: '0.3', setupTime: '0.2', smallParts: '0.02', costsFlatAmount: '10' },
  })
})

/** Pre-pressing costs 100 an hour; painting takes half an hour and 1 for each level. */
function answer({ prepressWorkPos = '{}', prepressLacquerPos }: Fields) {
  // A request without a paint position is the one for the replacement, so its 800 appears in the
  // Replace cell.
  if (!prepressLacquerPos) return { withoutLaquerPrepTime: 800, withLaquerPrepTime: 900 }
  const { lacquerLevel } = JSON.parse(prepressLacquerPos)
  const amount = JSON.parse(prepressWorkPos).time * 100 + lacquerLevel
  // Painting time is in units, ten to the hour: level 4 gives 20 units, shown as 2,00 hours.
  return { laquerTime: lacquerLevel * 5, laquerPrepareTime: 3, withoutLaquerPrepTime: amount, withLaquerPrepTime: 500 }
}
const values = (...ids: string[]) => ids.map((id) => field(id).value)
const dents = { numDents20: 12, dentsCount: 12, dentsSize: 20 }

test('the two tabs follow each other, and pressing is stored with its supplements', async () => {
  answeringPage(answer)
  const { confirm } = showHailPanel()
  enter({ pressnumDents20: '12', pressnumDents45: '3', presshasAluminium: true, presslocation: '5' })
  // Aluminium adds 30 percent to the 2 hours, and setting up 0.2, so 2.8 hours. 280 with 2 percent
  // is 285.60, and the flat 10 makes 295.60. Pre-pressing takes half of the 2 hours, so 100, plus
  // 3 for the paint level.
  await expectCells({ Press: '295,60', Prepress: '103,00', PrepressLq: '500,00', Replace: '800,00' })
  expect(values('prePressnumDents45', 'prePressworkTimeUnits', 'totalTimeHours')).toEqual(['3', '10,0', '2,80'])

  enter({ prePressnumDents20: '3', prePressnumDents45: '' })
  expect(values('prePressworkTimeHours', 'pressworkTimeHours')).toEqual(['0,75', '1,50'])
  // 8 units are 0.8 hours of pre-pressing, so 80 and 3 for the level. The other tab follows with
  // twice that, which is the 1.6 stored below.
  enter({ prePressworkTimeUnits: '8' })
  await expectCells({ Prepress: '83,00' })

  expect(confirm()).toEqual([])
  expect(storedHail()).toMatchObject([
    {
      repairCode: 'I',
      method: 2,
      numDents45: null,
      dentsCount: 3,
      dentsSize: 20,
      time: 1.6,
      location: 5,
      hasAluminium: 1,
    },
    { repairCode: 'L', costComparision: 1, lacquerLevel: 0 },
  ])
})

test('the discount on labour comes off the wage of pressing, the step that the whole calculation reaches off its price', async () => {
  // Just the request with 2 hours gets a step, so the two amounts below show the price with and
  // without it.
  answeringPage((fields) => ({
    ...answer(fields),
    labourStep: JSON.parse(fields.prepressWorkPos!).time === 2 ? -10 : null,
  }))
  activityRelatedData.LabourCostFactor!.discount = { value: 50, mode: 1 }
  activityRelatedData.DiscountRuleFactor = { discontResultFieldName: 3 }
  showHailPanel()
  enter({ pressnumDents20: '12', pressworkTimeHours: '2' })
  // Half of 224.40 is 112.20, since the discount also covers the small parts but not the flat 10.
  // With that 10 it is 122.20, and the step of 10 percent leaves 109.98.
  await expectCells({ Press: '109,98' })
  enter({ pressworkTimeHours: '1' })
  // 1.2 hours come to 122.40 with small parts, half of it is 61.20, and the flat 10 makes 71.20.
  await expectCells({ Press: '71,20' })
  // The time is emptied without waiting for the answer to 2 hours, and no amount may remain.
  enter({ pressworkTimeHours: '2' })
  enter({ pressworkTimeHours: '' })
  await expectCells({ Press: '-' })
})

test('a stored time stays as it is, also when the cursor passes the other tab', () => {
  answeringPage(answer)
  loadPositions(hail(1234, 'I', { ...dents, costComparision: 1, method: 1, time: 1.25 }))
  const { confirm } = showHailPanel()
  // Half of 1.25 is shown rounded as 0,63. Doubling that would give 1.26, so a key that changes no
  // value must not carry the time back to the pressing tab.
  field('prePressworkTimeUnits').dispatchEvent(new Event('keyup', { bubbles: true }))
  expect(field('prePressworkTimeHours').value).toBe('0,63')
  confirm()
  expect(storedHail()[0]).toMatchObject({ method: 2, time: 1.25 })
})

test('a stored time of painting holds until the level changes', async () => {
  answeringPage(answer)
  loadPositions(
    hail(1234, 'I', { ...dents, costComparision: 3, method: 3, time: 1 }),
    hail(1234, 'M', { costComparision: 3, lacquerLevel: 2, time: 1.5, manualWorkTime: 1 }),
  )
  const { confirm } = showHailPanel()
  await expectCells({ Press: '234,40', Prepress: '102,00' })
  // The server would give 10 units for level 2, which is 1,00, so 1,50 can come only from the
  // stored position.
  expect(field('lacquerTimeHours').value).toBe('1,50')
  enter({ lacquerLevel: '4' })
  // The old time goes at once, and the field stays empty until the answer for the new level fills
  // it.
  expect(field('lacquerTimeHours').value).toBe('')
  await expectCells({ Prepress: '104,00' })
  expect(field('lacquerTimeHours').value).toBe('2,00')
  confirm()
  expect(storedHail()).toMatchObject([
    { costComparision: 3, time: 1 },
    { repairCode: 'M', lacquerLevel: 4, manualWorkTime: 0 },
  ])
  // The time from the server is shown but not stored; only one set by hand would be.
  expect(storedHail()[1]!.time ?? null).toBeNull()
})

test.each([
  ['Eurolack', 1, 3],
  ['AZT', 5, 2],
])('with %s the level of a small repair is stored as the method counts it', (_, selectedLacquerMethod, level) => {
  answeringPage(answer)
  activityRelatedData.CalculationFactor = { selectedLacquerMethod }
  const { confirm } = showHailPanel()
  openTab('prepress')
  enter({ prePressnumDents20: '12' })
  // The user sees the same choice under both methods, though the stored number differs.
  expect(field('lacquerLevel').querySelector(':checked')!.textContent).toBe('Repair up to 50 %')
  confirm()
  expect(storedHail()[1]).toMatchObject({ lacquerLevel: level })
})

test('an answer without amounts for pre-pressing says that the paint wage is missing', async () => {
  answeringPage(() => ({}))
  showHailPanel()
  enter({ pressnumDents20: '12' })
  // A star stands for an amount that the answer lacks, unlike the dash for one that has nothing to
  // be worked out from.
  await expectCells({ Prepress: '*', PrepressLq: '*' })
  expect(field('comparision').textContent).toContain(message('mervalo.lbl.repairWageLacquerWageTitle'))
})

// An empty pattern demands that no warning about dents appears: having no dents is no mistake, and
// a bad working time is not about dents.
test.each([
  [{ pressnumDents20: '2.5' }, /up to 20 mm/],
  [{ pressnumDents30: '-1' }, /21–30 mm/],
  [{ pressnumDents45: '40' }, /no time/],
  [{ pressnumDents20: '' }, /^$/],
  [{ pressworkTimeHours: 'x' }, /^$/],
])('after %j pressing has no amount', async (entries, reason) => {
  answeringPage(answer)
  showHailPanel()
  enter({ pressnumDents20: '12' })
  // Waiting for a real amount first proves that the dash afterwards comes from the entry.
  await expectCells({ Press: '234,40' })
  enter(entries)
  await expectCells({ Press: '-' })
  expect(field('pressDentsWarning').textContent).toMatch(reason)
})

test('OK waits for the comparison, and an answer to dents that are gone is not shown', async () => {
  const gate = Promise.withResolvers<void>()
  const requests = answeringPage(async (fields) => {
    // Only answers to requests with paint are held back, so the one for the replacement can come
    // through.
    if (fields.prepressLacquerPos) await gate.promise
    return answer(fields)
  })
  const { ok } = showHailPanel()
  enter({ prePressnumDents20: '12' })
  // Both requests must be out before OK is checked, or the check could run before the comparison
  // has begun.
  await vi.waitUntil(() => requests.length === 2)
  expect(ok.disabled).toBe(true)
  enter({ prePressnumDents20: '' })
  gate.resolve()
  // The late answer has to be dealt with before the cells are read, otherwise the dashes would
  // prove nothing.
  await vi.waitUntil(() => !controller.activeBackendCall)
  await expectCells({ Prepress: '-', PrepressLq: '-' })
  expect(ok.disabled).toBe(false)
})

test('without a wage no amount is shown, and the comparison says why', async () => {
  answeringPage(answer)
  activityRelatedData.LabourCostFactor = {}
  showHailPanel()
  enter({ pressnumDents20: '12' })
  await expectCells({ Press: '-', Prepress: '-' })
  expect(field('comparision').textContent).toContain(message('zozavarudu.lbl.hailDamageNoWage'))
})

test('all errors come together, and nothing is written', () => {
  answeringPage(answer)
  const { confirm, map } = showHailPanel()
  enter({ pressnumDents20: '2.5', pressworkTimeHours: '-1' })
  // Each error begins with the label of its field and a colon, so the part before it tells which
  // fields were refused.
  const fields = confirm().map((error) => error.split(':')[0])
  expect(fields).toEqual(['Number of dents (up to 20 mm)', 'Working time', 'Number of dents'])
  expect(map).toEqual({})
})

test('replacing leaves nothing of the repair, and says that it has no paint', () => {
  answeringPage(answer)
  loadPositions(hail(1234, 'I', { ...dents, costComparision: 1, time: 2 }), hail(1234, 'L', { lacquerLevel: 0 }))
  const { confirm } = showHailPanel()
  openTab('replace')
  expect(field('zidAdHailReplaceTitle').textContent).toContain('unpainted')
  expect(field('hailTab-replace').textContent).toContain('Painting the new part is not included')
  confirm()
  // The match covers the whole list, so a repair or paint position left behind would fail it.
  expect(storedHail()).toMatchObject([{ repairCode: 'E', costComparision: 2 }])
})

test('a phone asks the server nothing', async () => {
  const requests = answeringPage(answer)
  // Set before the panel is shown, since the comparison is then left out altogether.
  browserData.mobileMode = true
  const { confirm } = showHailPanel()
  openTab('prepress')
  enter({ prePressnumDents20: '12' })
  await Promise.resolve()
  expect([requests, field('comparision'), confirm()]).toEqual([[], null, []])
  // The hour comes from the table of work times, so storing needs no answer from the server.
  expect(storedHail()).toMatchObject([{ costComparision: 3, method: 3, time: 1 }, { lacquerLevel: 3 }])
})
