/*
 * Drives the Swiss hail panel through its fields and checks the amounts shown, the errors and what
 * is stored. Each test starts from a fresh page whose settings and server answer are set in
 * beforeEach. It then opens a panel, enters values and, where storing matters, confirms. An hour
 * comes to 105.00 in the amounts, which is how the expected values can be followed.
 */
import { beforeEach, expect, test } from 'vitest'
import { answeringPage } from '../../../testing/answeringPage.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { PartPositions } from '../../model/records.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { enter, expectCells, field, hail, openPageForHail, showHailPanel, storedHail } from '../../testing/hail.ts'
import { loadPositions } from '../../testing/positions.ts'

beforeEach(async () => {
  await openPageForHail()
  // The same answer for every request, which the Replace column shows as 800,00.
  answeringPage(() => ({ withoutLaquerPrepTime: 800 }))
  vehicleDependentData.dataCountry = 'CH'
  // The tables are kept small, so entries in the tests must fit them: method 12 has times for size
  // 20 only, and method 13 for size 40 only.
  Object.assign(configurationData, {
    pressMethodsSwitzerland: { 11: 'VFFS', 12: '<b>Own</b>', 13: 'FCR' },
    dentDataSwitzerland: { 11: '0.25;0.5;0.75;1;10;0;0;15', 12: '0.1;0.2;0.3;0.4;10;0.3' },
    hailDamageWorkTimes: { B: { 25: { 10: 1.3 }, 50: { 10: 1 } }, 12: { 20: { 10: 1.5 } }, 13: { 40: { 10: 3 } } },
  })
})

/**
 * Keeps what stands before the first colon of each error, the name of the field, so the tests
 * don't depend on the wording of the reason.
 */
const fieldsOf = (errors: string[]) => errors.map((error) => error.split(':')[0])

test('VFFS takes its time from both sizes, and is stored without paint', async () => {
  const { confirm } = showHailPanel()
  enter({ dentNumberLess: '10', dentNumberMore: '4', setupTime: '2', alloyLM: true })
  await expectCells({ Press: '283,50', Replace: '800,00' })
  expect(field('adhesiveTechnologyScaleinfo').textContent).toBe(' +0,30 h')
  enter({ blockWageFlatPrice: '100' })
  await expectCells({ Press: '105,00' })
  expect(confirm()).toEqual([])
  expect(storedHail()).toMatchObject([
    {
      method: 11,
      dentNumberLess: 10,
      dentNumberMore: 4,
      setupTime: 2,
      alloyLM: true,
      worktime: 2,
      blockWageFlatPrice: 100,
    },
  ])
})

// Zeros count as no dents, one of the two counts is enough, and a flat price makes dents
// unnecessary. Any error keeps the repair out of the store.
test.each<[Record<string, string>, string[]]>([
  [{}, ['Dents up to 25 mm', 'Dents over 25 mm']],
  [{ dentNumberLess: '0', dentNumberMore: '0' }, ['Dents up to 25 mm', 'Dents over 25 mm']],
  [{ dentNumberMore: '3' }, []],
  [{ blockWageFlatPrice: '150,50' }, []],
  [{ dentNumberLess: '3', worktimeHours: 'x', blockWageFlatPrice: '-5' }, ['Working time', 'Flat price instead, net']],
  [{ method: '13' }, ['Number of dents', 'Size of dents (mm)']],
  [{ method: '12', worktimeHours: '1' }, []],
  [{ method: '0' }, []],
])('after %j the errors are those of %j', (entries, fields) => {
  const { confirm } = showHailPanel()
  enter(entries)
  expect(fieldsOf(confirm())).toEqual(fields)
  expect(storedHail()).toHaveLength(fields.length > 0 ? 0 : 1)
})

// Finishing adds 0.3 hours: the 1.5 of the table become 1.8, or 189.00, and the typed 1.6 become
// 1.9, or 199.50. What was entered for the first method isn't stored with the second.
test.each([
  [{}, 0, '189,00'],
  [{ worktimeHours: '1,6' }, 1, '199,50'],
])('another method with %j has the mark %i of a typed time', async (entries, manualWorkTime, amount) => {
  const { confirm } = showHailPanel()
  enter({ dentNumberLess: '10', alloyLM: true, method: '12' })
  enter({ dentsCount: '8', finishing: true, ...entries })
  await expectCells({ Press: amount })
  confirm()
  expect(storedHail()).toMatchObject([
    { method: 12, dentsCount: 8, finishing: true, manualWorkTime, dentNumberLess: null, alloyLM: false },
  ])
})

// Back at method 11, the 1.3 hours and the tenth for light metal are there again: 1.43 hours, or
// 150.15.
test('the entries for a method are there again after a look at another', async () => {
  showHailPanel()
  enter({ dentNumberLess: '10', alloyLM: true, method: '12' })
  expect(field('dentsCount').value).toBe('')
  enter({ method: '11' })
  await expectCells({ Press: '150,15' })
  enter({ dentNumberMore: '10' })
  await expectCells({ Press: '220,50' })
})

// Three typed hours are 315.00. With a tenth for light metal and one hour for set-up they are 4.3,
// or 451.50. Micro dents change the dents themselves, so the time of the table comes back.
test('a typed time stays when a supplement is chosen, and goes when the dents change', async () => {
  showHailPanel()
  enter({ dentNumberLess: '10', worktimeHours: '3' })
  await expectCells({ Press: '315,00' })
  enter({ setupTime: '4', alloyLM: true })
  await expectCells({ Press: '451,50' })
  enter({ containMicroDents: true })
  expect(field('worktimeHours').value).toBe('1,30')
})

test('a count that is none takes the amount away, and says why', async () => {
  // Set before the panel is shown, so that it opens with this method.
  configurationData.defaultPressMethod = 12
  showHailPanel()
  enter({ dentsCount: '8' })
  await expectCells({ Press: '157,50' })
  enter({ dentsCount: '8.5' })
  await expectCells({ Press: '-' })
  expect(field('pressDentsWarning').textContent).toContain('Number of dents')
})

test('a stored repair opens with its own time, and gives the next part its method and set-up class', async () => {
  loadPositions(
    hail(1234, 'I', { costComparision: 1, method: 12, dentsCount: 8, dentsSize: 20, worktime: 2, setupTime: 3 }),
  )
  showHailPanel()
  await expectCells({ Press: '241,50' })
  showHailPanel('*Roof box')
  expect([field('method').value, field('method').disabled, field('setupTime').value]).toEqual(['12', true, '3'])
  expect(field('methodLocked').textContent).toContain('stays fixed')
})

test('a part of the same dialog fixes the method before it is stored', () => {
  // Handed to both panels, so the second finds the repair of the first here without any confirm.
  const positions: PartPositions = {}
  const { panel } = showHailPanel(1234, positions)
  enter({ method: '13', dentsSize: '40', dentsCount: '2' })
  panel.submitRcData()
  showHailPanel('*Roof box', positions)
  expect([field('method').value, field('method').disabled]).toEqual(['13', true])
})
