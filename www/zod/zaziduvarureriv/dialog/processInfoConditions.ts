/*
 * Shows in a dialog the conditions that the server knows for a part number. `entryDialog` sends
 * the request and hands the answer to `showResult`, which picks the columns worth showing;
 * `columnOf` turns each into a table column and passes the equipment names on to its drawing.
 */
import { markup, setMarkup, type Markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import type { Dvn, Maybe } from '../model/records.ts'
import { showListTable, type ListColumn } from '../util/dataTableHelper/listTable.ts'
import {
  renderAvs,
  renderConstTime,
  renderManufCodes,
  renderMinusAvs,
  type Condition,
  type EquipmentNames,
} from './processInfo/conditionCells.ts'
import { entryDialog } from './processInfo/entryDialog.ts'
import type { SparePartEntry } from './processInfo/types.ts'

export interface ConditionsAnswer {
  huas?: Maybe<Condition[]>
  equipment?: EquipmentNames
}

interface Column {
  titleKey: string
  /** What is searched. A column in which no row has any is left out, unless it is always shown. */
  text(row: Condition): Maybe<string>
  draw?(row: Condition, names: EquipmentNames): Markup
  isAlwaysShown?: boolean
}

const columns: Column[] = [
  { titleKey: 'mervalo.lbl.sparepartPriceInfoConstTime', text: renderConstTime },
  {
    titleKey: 'mervalo.lbl.sparepartPriceInfoAv',
    // Several values are joined by blanks into one text for the search. Without `avs` it is
    // undefined.
    text: ({ avs }) => avs?.join(' '),
    draw: renderAvs,
    isAlwaysShown: true,
  },
  { titleKey: 'mervalo.lbl.sparepartPriceInfoMinusAv', text: ({ minusAvs }) => minusAvs, draw: renderMinusAvs },
  { titleKey: 'mervalo.lbl.sparepartPriceInfoManuCodes', text: ({ codes }) => codes, draw: renderManufCodes },
  { titleKey: 'mervalo.lbl.sparepartPriceInfoVIN', text: ({ vin }) => vin },
]

const columnOf = ({ titleKey, text, draw }: Column, names: EquipmentNames): ListColumn<Condition> => ({
  title: message(titleKey),
  data: null,
  className: 'zidAdLeft',
  // On display a column without `draw` falls back to its text. Other purposes, such as searching,
  // get the text without the wrapping element.
  render: (_data, purpose, row) =>
    purpose === 'display'
      ? markup`<div class="zidAdTableTextMultiLine">${draw?.(row, names) ?? text(row)}</div>`
      : String(markup`${text(row)}`),
})

const { open, closeDialog } = entryDialog<ConditionsAnswer>({
  action: 'getProcessInfoConditions',
  className: 'processInfoConditionsDialog',
  titleKey: 'zozavarudu.lbl.detailInfo',
  buttonId: 'btnProcInfoConditionsOK',
  size: [1000, 550],
  showResult(content, answer) {
    const rows = answer?.huas
    if (!rows?.length) return setMarkup(content, markup`<p>${message('printSrv.lbl.layouts.cond.none')}</p>`)
    // Null and an empty text both count as nothing: if no row has a `vin`, that column is missing.
    const shown = columns.filter(({ text, isAlwaysShown }) => isAlwaysShown || rows.some(text))
    showListTable(content, 'zidAdProcessPartConditions', rows, {
      ordering: false,
      columns: shown.map((column) => columnOf(column, answer?.equipment)),
    })
  },
})

/** For which vehicles a part number is valid, with marks for what this vehicle has. */
export const processInfoConditions = {
  // `specific` travels as additional request data; `parts.ts` passes the same `rcsSpecific.E` with
  // which it asks for the list.
  showProcessInfoConditions: (dvn: Dvn, part: SparePartEntry, specific: Maybe<boolean>): void =>
    open(dvn, part, { specific }),
  closeDialog,
}

/**
 * Types only: it tells `withModule` what stands behind the name and registers nothing at run time.
 */
declare module '../../modules.ts' {
  interface Modules {
    'zod.dialog.processInfoConditions': typeof processInfoConditions
  }
}
