import type { OlderResultData } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import type { RunningServer } from '../../app.ts'
import { Visitor } from './visitor.ts'

/** Anna at the older result page of a contract. */
export async function openOlderResult(server: RunningServer, id: string) {
  const visitor = await (await new Visitor(server).signIn()).open(id, { older: true })
  const ask = (action: string, fields?: Record<string, string | string[]>) =>
    visitor.call('vehicleRepair.calculationResultRemoteHelper', action, fields)
  return {
    visitor,
    ask,
    data: async () => (await visitor.page<OlderResultData>('calculationResultPage')).data,
    updated: async (...request: Parameters<typeof ask>) =>
      ((await (await ask(...request)).json()) as { updData: OlderResultData }).updData,
  }
}

/** Of a number, or of an amount with two decimals in any notation. */
export const centsOf = (amount: unknown): number =>
  typeof amount === 'number' ? Math.round(amount * 100) : Number(String(amount ?? 0).replace(/[^\d-]/g, ''))
