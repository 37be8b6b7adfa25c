/*
 * Sets how a column looks wherever its field appears, so the block layouts need to list only field
 * names. Texts stand on the left and numbers on the right, each through a class, and the widths
 * are fixed in pixels except for a few texts.
 */
import type { FieldDefault } from '../records.ts'

/**
 * Without a width the property is left out altogether: text(56) gives "56px", text() only the
 * class.
 */
const text = (width?: number): FieldDefault => ({ class: 'calcResultLeft', ...(width && { width: `${width}px` }) })
/**
 * A number must have a width; only texts may stretch.
 */
const number = (width: number): FieldDefault => ({ class: 'calcResultRight', width: `${width}px` })

/** The columns of all tables. One without a width takes the room that the others leave. */
export const fieldDefaults: Record<string, FieldDefault> = {
  repairCode: text(56),
  processNo: text(72),
  processNoProtocol: text(72),
  processNoRemoved: text(72),
  processNoContaining: text(120),
  partNo: text(148),
  description: text(),
  workType: text(104),
  workLevel: number(60),
  lacquerLevelDesc: text(156),
  amount: number(84),
  dentsCount: number(72),
  pricePerUnit: number(104),
  timeHours: number(80),
  timeUnits: number(80),
  wagePerHour: number(96),
  wageCosts: number(96),
  wageLacquerAndMaterialHours: number(136),
  materialCosts: number(96),
  percent: number(80),
  wearPercent: number(80),
  wearApplied: number(104),
  discountType: text(80),
  total: number(104),
  totalCorrected: number(104),
  totalNet: number(104),
  totalVat: number(104),
  totalGross: number(104),
  label: text(200),
  value: text(),
  protocolTips: text(),
}
