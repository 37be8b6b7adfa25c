/*
 * Compares two ways to the same stored repair: confirming the tab for it, and changing the paint
 * afterwards. Confirming each tab gives the expected members, then the paint position is changed
 * or removed and fitStoredDents adapts the repair. Both ways must agree for each method in the
 * table.
 */
import { beforeEach, expect, test } from 'vitest'
import { answeringPage } from '../../../../testing/answeringPage.ts'
import { fitStoredDents } from '../../../controller/positionsController/dentsUnderPaint.ts'
import { changePosition, removePosition } from '../../../controller/positionsController/store.ts'
import { configurationData } from '../../../model/configurationData.ts'
import { selectablePartsData } from '../../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import { enter, openPageForHail, openTab, showHailPanel, storedHail } from '../../../testing/hail.ts'
import { loadPositions } from '../../../testing/positions.ts'

beforeEach(async () => {
  await openPageForHail()
  answeringPage(() => ({}))
  Object.assign(configurationData, { isHailHUKAvailable: true, hailHUKWages: { 20: { 50: 300 } } })
  const times = { 10: 1.5, 50: 2.4 }
  // The 30 dents entered below lie between the rows of 10 and 50, so by the rule of findByCount
  // the row of 50 covers them.
  Object.assign(configurationData.hailDamageWorkTimes, { A: { 0: times }, V: { 999: { 50: 1.1 } } })
})

test.each([
  ['BVAT', 'D', { zidAdHailMethod: '2' }, 'DentsCount', ['finishing', 'prePressTime']],
  ['the Commission', 'D', { zidAdHailMethod: '1' }, 'DentsCount', ['prePressTime']],
  ['HUK', 'D', { zidAdHailMethod: '16' }, 'DentsCount', ['finishing', 'prePressTime', 'hasAluminium']],
  ['the Austrian method', 'A', {}, 'numDents20', ['time', 'workTime', 'hasAluminium']],
])('by %s, paint that comes or goes later makes the repair of the tab for it', (_, country, method, count, members) => {
  vehicleDependentData.dataCountry = country
  const part = { ...selectablePartsData.partsByDvn[1234], materialAttr: '8007' }
  selectablePartsData.partsByDvn = { 1234: part }
  // A member that one way leaves out and the other writes as 0 or false counts as equal, because
  // both become null here.
  const repair = () =>
    ['costComparision', 'method', 'dentsCount', ...members].map((name) => [name, storedHail()[0]![name] || null])
  const store = (variant: 'press' | 'prepress') => {
    loadPositions()
    const { confirm } = showHailPanel()
    enter(method)
    openTab(variant)
    const prefix = variant === 'press' ? 'press' : 'prePress'
    enter({ [prefix + count]: '30' })
    expect(confirm()).toEqual([])
    return repair()
  }
  const paint = (lacquerLevel: number) => {
    changePosition(storedHail()[1]!, { lacquerLevel })
    fitStoredDents()
    return repair()
  }
  // Pressing is stored last, so the paint changes below start from a pressed repair.
  const prePressed = store('prepress')
  const pressed = store('press')
  expect(paint(2)).toEqual(prePressed)
  expect(paint(3)).toEqual(prePressed)
  expect(paint(0)).toEqual(pressed)
  // Painted once more, so that the removal has a pre-pressed repair to turn back. A missing paint
  // position must act like level 0.
  paint(2)
  removePosition(storedHail()[1]!.internalId, true)
  fitStoredDents()
  expect(repair()).toEqual(pressed)
})
