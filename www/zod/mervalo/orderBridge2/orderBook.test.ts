/*
 * Checks which obstacle is named first, and which are passed over because the user could not
 * change the value.
 */
import { expect, test } from 'vitest'
import { obstacleToSending } from './orderBook.ts'
import type { ZavOrderData } from './orderFormula.ts'

const ready = {
  id: 1,
  partner: { value: 1, desc: 'A' },
  vin: 'WNVAL15C0N2090101',
  orderItems: [{ partNumber: 'P', isSelected: true }],
}

// Each row spoils an order that is ready. Partner goes before parts, parts before the number; a
// received status or number lifts its check. The bad numbers have small letters, an O for a zero,
// and 16 characters.
test.each<[received: Partial<ZavOrderData>, entered: Partial<ZavOrderData>, obstacle: string | undefined]>([
  [{}, {}, undefined],
  [{}, { partner: null, orderItems: [], vin: '' }, 'selectPartner'],
  [{}, { orderItems: [{ partNumber: 'P' }], vin: '' }, 'selectPart'],
  [{ status: { value: 0, desc: '' } }, { orderItems: [{ partNumber: 'P' }] }, undefined],
  [{}, { vin: 'wnval15c0n2090101' }, 'invalidVin'],
  [{}, { vin: 'WNVAL15CON2090101' }, 'invalidVin'],
  [{}, { vin: 'WNVAL15C0N209010' }, 'invalidVin'],
  [{ vin: 'old' }, { vin: 'old' }, undefined],
])('received with %j and entered with %j: %s', (received, entered, obstacle) => {
  expect(
    obstacleToSending({ id: 1, ...received }, { ...ready, ...entered })
      ?.split('.')
      .at(-1),
  ).toBe(obstacle)
})
