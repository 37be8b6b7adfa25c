/** Tables of labels and values that are only read. */
import { cleanOnDemand } from '../../global/cleanOnDemand.ts'
import { Markup, markup } from '../../global/markup.ts'
import { chapterTable, type CellRecord } from '../../global/templates.ts'
import './panels.css'
import type { ContactOutput, MessageFunction } from './records.ts'

export type FactValue = string | number | Markup | null | undefined
export type Fact = readonly [label: FactValue, value: FactValue, colspan?: number]

/** The page data and the message functions give their texts as markup, of which only the layout is taken. */
export const displayed = (value: FactValue): Markup =>
  value instanceof Markup ? value : cleanOnDemand(String(value ?? ''))

const cellsOf = ([label, value, colspan]: Fact): CellRecord[] => [
  { class: 'iceDatTblColHdr colLabelDef', html: displayed(label) },
  { class: 'iceDatTblCol1 colValue', html: displayed(value), colspan },
]

export const factTable = (rows: readonly (readonly Fact[])[]): Markup =>
  chapterTable({
    border: '0',
    class: 'iceDatTbl',
    cellpadding: '0',
    cellspacing: '0',
    width: '100%',
    trs: rows.map((facts) => ({ tds: facts.flatMap(cellsOf) })),
  })

const numberLabels = [
  ['phone', 'cpkkTelPrivat'],
  ['phoneCompany', 'cpkkTelGesch'],
  ['phoneMobile', 'cpkkTelMobil'],
  ['fax', 'cpkkTelFax'],
  ['email', 'cpkkEMail'],
] as const

/** The address on the left, the numbers on the right, in cells whose ids are `id` with "Left" and "Right". */
export function contactTables(
  id: string,
  contact: ContactOutput | null | undefined,
  msg: MessageFunction,
  isShown: (value: FactValue) => boolean = () => true,
): Markup {
  const row = (label: string, value: FactValue): Fact[] =>
    isShown(value) ? [[msg(`vehicleRepair.lbl.${label}`), value]] : []
  return markup`<table class="factColumns" role="presentation"><tbody><tr>
    <td id="${id}Left">${factTable([row('address', contact?.format)])}</td>
    <td id="${id}Right">${factTable(numberLabels.map(([label, member]) => row(label, contact?.[member])))}</td>
  </tr></tbody></table>`
}
