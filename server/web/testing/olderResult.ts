/*
 * Opens the older result page as a signed-in visitor and adds up, in cents, the rows that the page
 * lists. The visitor's conversation links the steps: once the contract is open, actions and page
 * requests concern it without naming it again. Data can be fetched with the page or taken from an
 * action's answer, and either can be summed.
 */
import type { OlderResultData } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import type { RunningServer } from '../../app.ts'
import { Visitor } from './visitor.ts'

/** Anna at the older result page of a contract. */
export async function openOlderResult(server: RunningServer, id: string) {
  // The order matters: `signIn` sets the cookie that `open` sends, and `open` then replaces the
  // `cid` for later calls.
  const visitor = await (await new Visitor(server).signIn()).open(id, { older: true })
  const ask = (action: string, fields?: Record<string, string | string[]>) =>
    visitor.call('vehicleRepair.calculationResultRemoteHelper', action, fields)
  return {
    visitor,
    ask,
    // Requests the page anew each time, whereas `updated` reads the data that an action's own
    // answer brings.
    data: async () => (await visitor.page<OlderResultData>('calculationResultPage')).data,
    updated: async (...request: Parameters<typeof ask>) =>
      ((await (await ask(...request)).json()) as { updData: OlderResultData }).updData,
  }
}

/** Of a number, or of an amount with two decimals in any notation. */
export const centsOf = (amount: unknown): number =>
  typeof amount === 'number' ? Math.round(amount * 100) : Number(String(amount ?? 0).replace(/[^\d-]/g, ''))

/** Of rows in any number of lists, some of which may be missing. */
export const sumOfRows = <Row>(lists: (Row[] | undefined)[], amountOf: (row: Row) => unknown): number =>
  lists.flatMap((rows) => rows ?? []).reduce((all, row) => all + centsOf(amountOf(row)), 0)

/** What all its rows add up to, in cents. */
export function centsListed(data: OlderResultData): number {
  // A section that is left out counts as zero, and `sumOfRows` does the same for a list missing
  // within a section.
  const { sparePart = {}, addCosts = {}, work = {}, lacquering = {}, surchargeDiscount = {} } = data
  // Spare parts and lacquering are summed by `cakpBetrGesK`, the others by `cakpBetrGes`. Optional
  // work counts only when selected, and a surcharge or discount only when `isInCalc` is set. An
  // amount of 12.5 and a text "12,50" both add 1250.
  return (
    sumOfRows(
      [sparePart.sparePartData, sparePart.maintenanceSparePartData, sparePart.hailDamageSparePartData],
      (row) => row.cakpBetrGesK,
    ) +
    sumOfRows([addCosts.additionalCostsData, addCosts.maintenanceAdditionalCostsData], (row) => row.cakpBetrGes) +
    sumOfRows(
      [
        work.workingDataJson?.filter(({ isOptional, isOptionalSel }) => !isOptional || isOptionalSel),
        work.maintenanceWorkingData,
        work.guaranteeGoodwillData,
        work.hailDamageWorkingData,
        work.hailDamageDtCommWorkingData,
        work.hailDamageDtCommSummWorkingData,
        work.hailDamageBvatWorkingData,
      ],
      (row) => row.cakpBetrGes,
    ) +
    sumOfRows(
      [
        lacquering.lacqueringData,
        lacquering.czManualLacqueringData,
        lacquering.cesvimapManualLacqueringData,
        lacquering.fullyManualLacqueringData,
        lacquering.hailDamageLacqueringData,
        lacquering.spotRepairData,
        lacquering.lacquerFlatListData,
      ],
      (row) => row.cakpBetrGesK,
    ) +
    sumOfRows([surchargeDiscount.surchargeDiscountData?.filter(({ isInCalc }) => isInCalc)], (row) => row.cakpBetrGes)
  )
}
