/*
 * Checks that the light metal supplement starts out ticked for new dents in an aluminium part,
 * whichever form the country and method bring up, and that a stored choice wins over it. Each test
 * sets the part's material first and then draws the panel.
 */
import { beforeEach, expect, test } from 'vitest'
import { answeringPage } from '../../../../testing/answeringPage.ts'
import { configurationData } from '../../../model/configurationData.ts'
import { selectablePartsData } from '../../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import { enter, field, hail, openPageForHail, showHailPanel } from '../../../testing/hail.ts'
import { loadPositions } from '../../../testing/positions.ts'

beforeEach(async () => {
  await openPageForHail()
  answeringPage(() => ({}))
  Object.assign(configurationData, {
    isHailHUKAvailable: true,
    hailHUKWages: { 20: { 10: 100 } },
    pressMethodsSwitzerland: { 11: 'VFFS', 12: 'Own' },
    dentDataSwitzerland: { 11: '0;0;0;0;10', 12: '0;0;0;0;10' },
  })
})

/**
 * Changes the shared part in place, so only a panel drawn afterwards starts from the new material.
 */
const madeOf = (materialAttr: string) => Object.assign(selectablePartsData.partsByDvn[1234]!, { materialAttr })

test.each([
  ['BVAT', 'D', {}, 'pressIsAdditionLM'],
  ['BVAT with paint', 'D', {}, 'prePressIsAdditionLM'],
  ['HUK', 'D', { zidAdHailMethod: '16' }, 'presshasAluminium'],
  ['the Austrian method', 'A', {}, 'presshasAluminium'],
  ['VFFS', 'CH', { method: '11' }, 'alloyLM'],
  ['another Swiss method', 'CH', { method: '12' }, 'additionLM'],
])('by %s dents in an aluminium part begin with the supplement for it', (_, country, method, box) => {
  vehicleDependentData.dataCountry = country
  const isTicked = () => {
    showHailPanel()
    enter(method)
    return field(box).checked
  }
  // 8005 is not among the codes of `supplementOf`, 8007 is, so the same form goes from unticked to
  // ticked.
  madeOf('8005')
  expect(isTicked()).toBe(false)
  madeOf('8007')
  expect(isTicked()).toBe(true)
})

test('who has taken the supplement out finds it so', () => {
  madeOf('8007')
  // The material alone would tick the box; the loaded repair holds false, and that has to stay.
  loadPositions(hail(1234, 'I', { costComparision: 1, method: 2, dentsCount: 3, isAdditionLM: false }))
  showHailPanel()
  expect(field('pressIsAdditionLM').checked).toBe(false)
})
