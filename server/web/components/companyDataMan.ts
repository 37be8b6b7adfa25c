/*
 * Gives and takes the company's predefined positions, and builds the data with which the part
 * selection starts. Reading goes through that same data; saving checks the whole list before any
 * of it is stored. Both reduce each position to its essentials.
 */
import type { PredefinedPosition } from '../../../www/zod/standIn/records.ts'
import { withCompanyData } from '../../offlineService/companyData.ts'
import { initialData } from '../../offlineService/contractData.ts'
import { storeManualPositions } from '../../offlineService/manualPositions.ts'
import { contractOf, jsonIn, onlyFor, type Component, type WebCall } from '../call.ts'
import { refusal } from '../../refusals.ts'

/** What the part selection of the open contract starts with. */
export const startDataOf = (call: WebCall) =>
  withCompanyData(initialData(contractOf(call), call.language), call.store, call.conversation.clientId)

function isPosition(value: unknown): value is PredefinedPosition {
  // `?? {}` lets null fail the checks instead of throwing. The default stands in for a missing
  // price only; null is refused.
  const { desc, rc, time, priceLacquer = 0 } = (value ?? {}) as Record<string, unknown>
  const isKnownWork = rc === 'A' || rc === 'I' || rc === 'L'
  const areFigures = [time, priceLacquer].every((figure) => typeof figure === 'number' && figure >= 0)
  return typeof desc === 'string' && desc.trim() !== '' && isKnownWork && areFigures
}

/**
 * A lacquer price is kept only for 'L' and only above 0: 'A' with a price of 20 loses it.
 */
const essentials = ({ desc, rc, time, priceLacquer }: PredefinedPosition): PredefinedPosition => ({
  desc,
  rc,
  time,
  ...(rc === 'L' && priceLacquer && { priceLacquer }),
})

export const companyDataMan: Component = onlyFor('user', {
  getPositions: (call) => (startDataOf(call).configurationData.manualPositions as PredefinedPosition[]).map(essentials),

  savePositions(call) {
    const positions = jsonIn<unknown>(call, 'positions')
    // An empty list passes, so the company can remove all its positions.
    if (!Array.isArray(positions) || !positions.every(isPosition)) throw refusal('unreadable', call.language)
    storeManualPositions(call.store, call.conversation.clientId, positions.map(essentials))
    return {}
  },
})
