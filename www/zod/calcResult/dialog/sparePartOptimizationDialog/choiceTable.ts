/** The table in which the user chooses, for each of the maker's parts, that part or one alternative. */
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import type { GridColumn } from '../../../global/widgets/gridTypes.ts'
import { message } from '../../../global/zavInstance.ts'
import { createPartChoice, type ChoiceFacts } from '../partChoice.ts'
import './dialog.css'
import { offerPartInfo, plainCode, reasonOf } from './partInfo.ts'
import type { SpoRow, SpoSelection } from './records.ts'
import { calculateSavings, selectionOf, type Sums } from './rows.ts'

/** In what the two result pages differ. */
export interface ChoiceLook {
  /**
   * Goes on the element around the table; the table itself has a fixed id, so two of these tables
   * on one page would share that one.
   */
  id: string
  formatPrice(price: number): string
  /** Those that are shown. */
  sums(all: Sums): Partial<Sums>
  /** By the reason for which an alternative is suppressed; they stand in place of its process number. */
  symbols?: Record<string, string>
  /** Pixels, of the rows. */
  maxHeight: number
}

/**
 * The type demands a label for each key of Sums, so a sum added there doesn't compile until it has
 * its text here.
 */
const sumLabels: Record<keyof Sums, string> = {
  partsSummary: 'vehicleRepair.lbl.spo.sumOeParts',
  amSummary: 'vehicleRepair.lbl.spo.sumAlternatives',
  amSavings: 'vehicleRepair.lbl.spo.savings',
}

/**
 * The flag decides, not the presence of oePart: normalizeSPOParts copies the maker's number into
 * the alternatives too, since selectionOf needs it there.
 */
const partNumberOf = (row: SpoRow): string | undefined => (row.oe ? row.oePart : row.amNumber)

/**
 * Savings and the info button stay empty for the maker's own part, which is what the alternatives
 * are compared with.
 */
function columnsFor({ formatPrice, symbols = {} }: ChoiceLook): GridColumn<SpoRow>[] {
  const column = (
    title: string,
    align: 'left' | 'center' | 'right',
    show: (row: SpoRow) => Markup | string | number | undefined,
    more = '',
  ): GridColumn<SpoRow> => ({
    title,
    className: `dt-${align} ${more}`.trim(),
    // Only undefined and null become the empty text; a 0 is still shown.
    render: (_data, _purpose, row) => show(row) ?? '',
  })
  // Own keys only: a code such as "constructor" would otherwise find a function that the object
  // inherits.
  const symbolOf = ({ suppressed = '' }: SpoRow) => (Object.hasOwn(symbols, suppressed) ? symbols[suppressed] : '')
  // A suppressed row tells its reason on hover. Its process number, if it has one, goes before the
  // symbol.
  const renderDvn = (row: SpoRow) =>
    row.suppressed ? markup`<span title="${reasonOf(row)}">${row.dvn ?? symbolOf(row)}</span>` : row.dvn
  // One piece of markup serves all rows. It carries no row data: offerPartInfo recognises the
  // button by the class spoInfo and looks up the row from its position.
  const info = markup`<button type="button" class="btnIcon16 viewEntity spoInfo" aria-label="Info"></button>`
  return [
    column(message('vehicleRepair.lbl.processNumber'), 'center', renderDvn, 'spoDvn'),
    column(message('vehicleRepair.lbl.sparePartNumber'), 'center', partNumberOf, 'spoPartNo'),
    column(message('vehicleRepair.lbl.description'), 'left', ({ description }) => description, 'spoName'),
    column(
      message('vehicleRepair.th.vehicleManufacturerName'),
      'left',
      (row) => (row.oe ? 'OEM' : row.manufacturer),
      'spoDetail',
    ),
    column(message('vehicleRepair.lbl.spo.supplierName'), 'left', ({ distributor }) => distributor, 'spoDetail'),
    column(
      message('vehicleRepair.lbl.price'),
      'right',
      (row) => formatPrice(row.price ?? row.unitPrice ?? 0),
      'spoPrice',
    ),
    column(message('vehicleRepair.lbl.spo.Quality'), 'center', ({ quality }) => quality),
    column(message('vehicleRepair.lbl.quantity'), 'right', ({ amount }) => amount, 'spoDetail'),
    column(
      message('vehicleRepair.lbl.spo.savings'),
      'right',
      (row) => (row.oe ? '' : formatPrice(row.savings!)),
      'spoSavings',
    ),
    column('Info', 'center', ({ oe }) => (oe ? '' : info)),
  ]
}

/**
 * The group is the rid, which a part shares with its alternatives. Savings of exactly 0 give
 * neither mark. For example, an alternative with savings of -2.37 and the suppression code "x-1"
 * gets the classes noSavings, suppressed and x1; the flatMap drops the marks that are false,
 * undefined or empty.
 */
function factsOf(row: SpoRow): ChoiceFacts {
  const { oe, rid, savings = 0, suppressed, changed, selected, isUsersChoice, description = '' } = row
  const marks = [oe && 'oePart', savings < 0 && 'noSavings', savings > 0 && 'hasSavings', changed && 'changed']
  return {
    group: String(rid),
    label: `${description} ${partNumberOf(row) ?? ''}`,
    isAlternative: !oe,
    isAutomatic: Boolean(selected),
    isUsersChoice,
    classes: [...marks, suppressed && 'suppressed', plainCode(suppressed)].flatMap((mark) => mark || []),
  }
}

/**
 * Builds the table at once, but the selection is read anew at each call, so the caller gets the
 * choice as it stands then.
 */
export function choiceTable(
  rows: readonly SpoRow[],
  look: ChoiceLook,
): { content: HTMLElement; selection(): SpoSelection } {
  const content = createElement(markup`<div id="${look.id}" class="spoChoiceTable"></div>`)
  // Both numbers are handed to the stylesheet as custom properties.
  content.style.setProperty('--rows', String(rows.length))
  content.style.setProperty('--tallest', `${look.maxHeight}px`)
  // The maker's total needs all rows, the savings only the chosen ones.
  const sumsOf = (chosen: readonly SpoRow[]) => look.sums(calculateSavings(rows, chosen))
  // An empty choice is calculated once just to learn which sums the page shows, and in what order.
  // The keys that look.sums returns must therefore not depend on the choice, or a text would later
  // find no number to format.
  const { grid, chosenAlternatives } = createPartChoice(content, {
    tableId: 'tblSpoParts',
    rows,
    factsOf,
    columns: columnsFor(look),
    sums: (Object.keys(sumsOf([])) as (keyof Sums)[]).map((id) => ({
      id,
      label: sumLabels[id],
      text: (chosen: SpoRow[]) => look.formatPrice(sumsOf(chosen)[id]!),
    })),
  })
  // The grid gives an index that is looked up in rows, so that array must keep its order as long
  // as the table is in use.
  offerPartInfo(content, (element) => rows[grid.indexOf(element)])
  return { content, selection: () => selectionOf(chosenAlternatives()) }
}
