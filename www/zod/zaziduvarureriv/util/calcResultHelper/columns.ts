/*
 * Turns names of fields into the columns of a preview table: heading, alignment, width and a
 * function that draws the cells. createColumnsForFields hands each name to columnOf, which takes
 * the heading from the block, looks up alignment and width, and lets an entry of specials override
 * the result. The tables in blocks.ts draw their heads and cells from these columns. The slots are
 * the same object as calcResultHelper, so a renderer set there is used for columns made
 * afterwards.
 */
import type { ResultBlock, ResultRow } from '../../../calcResult/model/records.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { browserData } from '../../model/browserData.ts'
import type { Maybe } from '../../model/records.ts'
import { renderers } from '../dataTableHelper/renderers.ts'
import { formattingHelper } from '../formattingHelper.ts'

export type CellValue = Maybe<string | number>
/** "display" asks for the cell's markup. */
export type CellRenderer = (data: CellValue, type: string, row: ResultRow, meta?: unknown) => Markup | CellValue

/**
 * Without a renderer the cell shows the raw value. Where the outcome is null or undefined,
 * defaultContent takes its place.
 */
export interface Column {
  title: string
  data: string
  className: 'dataTableCentered' | 'dataTableLeft' | 'dataTableRight'
  render: CellRenderer | null
  defaultContent: ''
  /** Pixels. */
  width?: number
}

/** What a caller may set. */
export const slots = {
  /** Draws the cells of the column `deselect`. */
  renderCheckBox: null as CellRenderer | null,
}

/** The widths of the fields, by alignment. */
const widths: Record<Column['className'], Record<string, number | undefined>> = {
  dataTableCentered: {
    repairCode: 25,
    lacquerLevel: 25,
    processNo: 25,
    deselect: 25,
    jobNo: 65,
    partNo: 65,
    workType: 60,
    workLevel: 60,
    discountType: 40,
  },
  dataTableLeft: { description: 70, protocolTips: 70, lacquerLevelDesc: 60 },
  dataTableRight: {
    timeUnits: 40,
    timeHours: 40,
    wagePerUnit: 60,
    wagePerHour: 60,
    materialCosts: 50,
    wageCosts: 50,
    wageLacquerAndMaterialHours: 50,
    amount: 40,
    materialAmount: 40,
    pricePerUnit: 85,
    finish: 50,
    area: 50,
    scratches: 50,
    percent: 50,
    vat: 50,
    totalVat: 50,
    total: 70,
    totalCorrected: 70,
    totalNet: 70,
    totalGross: 70,
  },
}

export const renderCalcResultText: CellRenderer = (data, type, row) => {
  if (type !== 'display') return data
  const text = renderers.renderString(data, type)
  return row.row_bold ? markup`<b>${text}</b>` : text
}

/** Work that the user has not taken would else pass for part of the total. */
const renderDescription: CellRenderer = (data, type, row) => {
  // Accepts 1 as a number or as text. A missing flag becomes NaN and leaves the description as it
  // is.
  const isOptional = type === 'display' && Number(row.optional) === 1
  return renderCalcResultText(
    isOptional ? `${data} (${message('vehicleRepair.lbl.optionalNotIncluded')})` : data,
    type,
    row,
  )
}

const renderDvn: CellRenderer = (data, type) => renderers.renderDvnLinkable(Number(data ?? 0), type)

/**
 * A missing member stays undefined, so that a fallback can follow, while an empty heading is kept.
 */
const textOf = (block: ResultBlock, member: string): string | undefined => block[member]?.toString()

/**
 * An entry returns only what differs from the defaults of columnOf. It runs for each new column,
 * so the renderer in the slots is read late.
 */
const specials: Record<string, ((block: ResultBlock, heading?: string) => Partial<Column>) | undefined> = {
  processNo: () => (browserData.mobileMode ? { render: renderDvn } : {}),
  description: () => ({ render: renderDescription }),
  deselect: () => ({ render: slots.renderCheckBox }),
  timeHours: (block, heading) => ({ title: heading ?? textOf(block, 'lblHours') ?? '' }),
  timeUnits: (block, heading) => ({ title: heading ?? textOf(block, 'lblWageUnit') ?? '' }),
  materialCosts(block, heading = '') {
    // A heading "Material" with the percentage 40 becomes "Material (40)", and the column grows
    // from 50 to 60 pixels. An empty or missing percentage changes nothing; the number 0 counts,
    // as it is text by then.
    const percentage = textOf(block, 'materialCostPerc')
    return percentage ? { title: `${heading} (${percentage})`, width: 60 } : {}
  },
}

const alignments = Object.keys(widths) as Column['className'][]

function columnOf(block: ResultBlock, field: string): Column {
  const heading = textOf(block, `lbl${formattingHelper.capitalizeFirstLetter(field)}`)
  // For timeUnits this finds dataTableRight, with 40 pixels. A field that has no width under any
  // alignment is logged, centred and left without a width.
  const className = alignments.find((name) => widths[name][field])
  if (!className) console.log(`no column data for ${field}`)
  return {
    title: heading ?? '',
    data: field,
    className: className ?? 'dataTableCentered',
    render: renderCalcResultText,
    defaultContent: '',
    width: className && widths[className][field],
    ...specials[field]?.(block, heading),
  }
}

export const createColumnsForFields = (block: ResultBlock, fields: readonly string[]): Column[] =>
  fields.map((field) => columnOf(block, field))
