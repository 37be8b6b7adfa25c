/*
 * Draws the table from positions put into the store, types into its fields as a user would, and
 * compares the store and the notice about missing hours with what is expected. `takeTime` is
 * called directly, so no listeners are needed. The search field comes first in the page, which is
 * why the tests pass over the first input.
 */
import { expect, test } from 'vitest'
import { positionsData } from '../../zaziduvarureriv/model/positionsData.ts'
import { answeringPage } from '../../testing/answeringPage.ts'
import { graphical, loadPositions, openCalculation } from '../../zaziduvarureriv/testing/positions.ts'
import { checkTimes, drawPositions, takeTime } from './positionTable.ts'

function openTable(): void {
  answeringPage(() => ({}))
  document.body.innerHTML = `<input id="componentSearch"><table><tbody id="componentRows"></tbody></table><p id="componentEmpty"></p>`
}

test('a repair shows the time that counts: in Italy that of the insurers, whatever was typed before', () => {
  openTable()
  const repair = { type: 1, repairCode: 'I', manualWorkTime: 1, time: 3.5 } as const
  positionsData.currentPositions = [
    { ...repair, internalId: 1, processNumber: 6010 },
    { ...repair, internalId: 2, processNumber: 6011, italiaTime: 2.1 },
  ]
  drawPositions()
  // The first repair has no time of the insurers, so its typed 3.5 shows; the second has 2.1,
  // which wins over the same 3.5.
  expect(
    [...document.querySelectorAll('input')].slice(1).map(({ value }) => Number.parseFloat(value.replace(',', '.'))),
  ).toEqual([3.5, 2.1])
})

test('a time that is typed counts in place of that of the insurers, also when it was typed before that', () => {
  openTable()
  openCalculation()
  loadPositions(graphical(6011, 'I', { manualWorkTime: 1, time: 3.5, italiaTime: 2.1 }))
  drawPositions()
  const [, field] = document.querySelectorAll('input')
  // The stored time is 3.5 already, yet typing 3,5 must count as a change, because 2.1 was the
  // time in force. Emptying the field then leaves neither time.
  for (const [typed, counts] of [
    ['3,5', 3.5],
    ['', null],
  ] as const) {
    field!.value = typed
    takeTime(field!)
    const { time, italiaTime } = positionsData.currentPositions[0]!
    expect([time ?? null, italiaTime ?? null]).toEqual([counts, null])
  }
})

test('who enters the missing hours of a repair is no longer asked for them', () => {
  openTable()
  openCalculation()
  loadPositions(graphical(10010, 'I', {}), graphical(6010, 'I', {}))
  drawPositions()
  const asked = () => document.querySelectorAll('#summaryValidation:not([hidden]) li').length
  expect([checkTimes(), asked()]).toEqual([false, 2])
  // The notice keeps both entries after the first field is filled and goes only with the second.
  for (const [index, left] of [2, 0].entries()) {
    const field = document.querySelectorAll<HTMLInputElement>('.componentTime')[index]!
    field.value = '1,8'
    takeTime(field)
    expect(asked()).toBe(left)
  }
  // A notice from elsewhere must survive a check that finds nothing wrong.
  zavInstance.showInfo('common.lbl.statusBarHeaderPostSave', true)
  expect([checkTimes(), document.querySelector<HTMLElement>('#summaryValidation')!.hidden]).toEqual([true, false])
})

test('who removes a repair that lacks its hours is no longer asked for them', () => {
  openTable()
  openCalculation()
  loadPositions(graphical(10010, 'I', {}))
  drawPositions()
  checkTimes()
  loadPositions()
  drawPositions()
  expect(document.querySelector<HTMLElement>('#summaryValidation')!.hidden).toBe(true)
})
