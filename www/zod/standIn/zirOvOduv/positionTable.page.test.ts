import { expect, test } from 'vitest'
import { positionsData } from '../../zaziduvarureriv/model/positionsData.ts'
import { answeringPage } from '../../testing/answeringPage.ts'
import { drawPositions } from './positionTable.ts'

test('a repair shows the time that counts: in Italy that of the insurers, whatever was typed before', () => {
  answeringPage(() => ({}))
  document.body.innerHTML = `<input id="componentSearch"><table><tbody id="componentRows"></tbody></table><p id="componentEmpty"></p>`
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
