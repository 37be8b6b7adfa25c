import { expect, test } from 'vitest'
import { positionsData } from '../../zaziduvarureriv/model/positionsData.ts'
import { answeringPage } from '../../testing/answeringPage.ts'
import { graphical, loadPositions, openCalculation } from '../../zaziduvarureriv/testing/positions.ts'
import { drawPositions, takeTime } from './positionTable.ts'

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
