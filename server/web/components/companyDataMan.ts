import type { PredefinedPosition } from '../../../www/zod/standIn/records.ts'
import { withCompanyData } from '../../offlineService/companyData.ts'
import { initialData } from '../../offlineService/contractData.ts'
import { storeManualPositions } from '../../offlineService/manualPositions.ts'
import { contractOf, jsonIn, onlyFor, type Component, type WebCall } from '../call.ts'
import { refusal } from '../refusals.ts'

/** What the part selection of the open contract starts with. */
export const startDataOf = (call: WebCall) =>
  withCompanyData(initialData(contractOf(call), call.language), call.store, call.conversation.clientId)

function isPosition(value: unknown): value is PredefinedPosition {
  const { desc, rc, time } = (value ?? {}) as Record<string, unknown>
  const isKnownWork = rc === 'A' || rc === 'I' || rc === 'L'
  return typeof desc === 'string' && desc.trim() !== '' && isKnownWork && typeof time === 'number' && time >= 0
}

const essentials = ({ desc, rc, time }: PredefinedPosition): PredefinedPosition => ({ desc, rc, time })

export const companyDataMan: Component = onlyFor('user', {
  getPositions: (call) => (startDataOf(call).configurationData.manualPositions as PredefinedPosition[]).map(essentials),

  savePositions(call) {
    const positions = jsonIn<unknown>(call, 'positions')
    if (!Array.isArray(positions) || !positions.every(isPosition)) throw refusal('unreadable', call.language)
    storeManualPositions(call.store, call.conversation.clientId, positions.map(essentials))
    return {}
  },
})
