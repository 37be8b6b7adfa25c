/** Which totals the floating result shows is one text: "all", or their ids between bars, such as "|parts|totalNet|". */
export const stickyLabels = {
  parts: 'vehicleRepair.lbl.calculationResultPageSummaryBlockTotalPartsSum',
  addCosts: 'vehicleRepair.lbl.calculationResultPageSummaryBlockTotalAddCostsSum',
  work: 'vehicleRepair.lbl.calculationResultPageSummaryBlockTotalWorkingPrice',
  lacquerWork: 'vehicleRepair.lbl.calculationResultPageSummaryBlockTotalLacquerPrice',
  lacquerMaterial: 'mervalo.lbl.repairWageLacquerMaterialTitle',
  lacquerWorkInclMat: 'vehicleRepair.lbl.calculationResultPageRiskLacquerWageMaterialSum',
  totalNet: 'vehicleRepair.lbl.calculationResultPageSummaryTotalNet',
  totalGross: 'vehicleRepair.lbl.calculationResultPageSummaryTotalGross',
  totalNetDisc: 'vehicleRepair.lbl.calculationResultPageProtocolTotalNetAfterDiscounts',
  totalGrossDisc: 'vehicleRepair.lbl.calculationResultPageProtocolTotalGrossAfterDiscounts',
  evalValueNet: 'vehicleRepair.lbl.calculationResultPageEvalValueNet',
  evalValueGross: 'vehicleRepair.lbl.calculationResultPageEvalValueGross',
}

export type StickyRowId = keyof typeof stickyLabels

/**
 * No choice at all counts as "all", whereas an empty text shows no row. The bars on both sides
 * make the match exact: "|totalNetDisc|" does not contain "|totalNet|".
 */
export const isRowChosen = (choice: string | null | undefined, id: StickyRowId): boolean =>
  (choice ?? 'all') === 'all' || choice!.includes(`|${id}|`)

/**
 * Each id ends with a bar and one more stands in front, so ['work'] gives "|work|" and an empty
 * list gives "|", which isRowChosen finds in no row. Listing all ids does not turn into "all".
 */
export const choiceOfRows = (ids: readonly StickyRowId[]): string => `|${ids.map((id) => `${id}|`).join('')}`
