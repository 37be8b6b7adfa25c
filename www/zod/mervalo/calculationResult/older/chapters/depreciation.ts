/** The depreciation as its calculator has last saved it: the values of the method, and the result. */
import {
  descriptionIndexes,
  isDepreciationMethod,
  parseConstants,
  savedNames,
  type DepreciationData,
  type DepreciationFactor,
  type SavedDepreciation,
} from '../../../../global/depreciationFormula.ts'
import { markup, type Markup } from '../../../../global/markup.ts'
import type { NumberOptions } from '../../../../global/numbers.ts'
import type { CellRecord } from '../../../../global/templates.ts'
import { isAbsent } from '../../../../global/values.ts'
import { message } from '../../../../global/zavInstance.ts'
import { loaded, use } from '../../../../modules.ts'
import {
  fieldRow,
  fillChapter,
  halfTable,
  toDepreciationInputDisabled,
  toDepreciationInputDisabledWithLegend,
} from '../cells.ts'
import { resultData } from '../page.ts'

type Value = number | string | null | undefined
type Row = CellRecord[]

const calculator = 'calcResult.dialog.depreciationCalculationWidget'

const keyOf = (ending: string): string => `vehicleRepair.lbl.depreciationCalculation.${ending}`

/**
 * Takes numbers and numeric strings alike. An absent value becomes NaN, which is shown as no
 * digits. The caller's options come last and can switch the grouping off.
 */
const number = (value: Value, options?: NumberOptions): string =>
  zavInstance.formatNumber(Number.parseFloat(String(value)), null, { withGrouping: true, ...options })

/**
 * An absent value leaves just the space and the currency, as in ' EUR'.
 */
const amount = (value: Value): string => `${number(value)} ${resultData().currency ?? ''}`

/**
 * Absent values are caught first, since otherwise a lone percent sign would remain. 2.5 becomes
 * '2,5 %' where the comma is the decimal separator.
 */
const percent = (value: Value): string =>
  isAbsent(value) ? '' : `${number(value, { decimalPlaces: 1, withGrouping: false })} %`

/**
 * Constants that are missing or cannot be parsed give an empty list, so callers need no check of
 * their own. More than one factor may have the same id.
 */
const factorsOf = (id: string): DepreciationFactor[] =>
  parseConstants(resultData().depreciation?.jsonFaktors)?.faktors?.filter((factor) => factor.id === id) ?? []

/** The end of a message key; empty when the value has no legend. */
export function getLegend(value: Value, id: keyof typeof descriptionIndexes): string {
  // `descriptionIndexes` turns the value into a position in the list of descriptions. Without a
  // position, -1 is looked up, which finds nothing. Of several factors with this id, the first
  // that has a description there wins.
  const index = isAbsent(value) ? undefined : descriptionIndexes[id](value)
  const names = factorsOf(id).map(({ descriptions }) => descriptions?.[index ?? -1]?.description)
  return names.find(Boolean) ?? ''
}

/**
 * Gives the text of the option that was chosen, its formatted number if it has no text, or an
 * empty string if nothing matches. Callers rely on the empty string for their fallback.
 */
export function getFaktorDescription(value: Value, id: string): string {
  if (isAbsent(value)) return ''
  // Two strings must be identical, so '1.0' does not match '1'. As soon as one side is a number
  // both are compared as numbers, and '1.0' matches 1.
  const isChosen = (own: number | string): boolean =>
    typeof own === 'string' && typeof value === 'string' ? own === value : Number(own) === Number(value)
  const option = factorsOf(id)[0]?.options?.find((own) => isChosen(own.value))
  if (!option) return ''
  return option.text ? message(keyOf(`option.${option.text}`)) : number(option.value)
}

/**
 * An undefined `legend` means a plain input. An empty one still gives the cell with a legend, so a
 * row that can have a legend keeps its kind of cell when the value has none.
 */
function row(key: string, idEnding: string, value: Value, legend?: string): Row {
  const [id, text] = [`depreciation${idEnding}`, String(value ?? '')]
  const cell =
    legend === undefined
      ? toDepreciationInputDisabled(id, text)
      : toDepreciationInputDisabledWithLegend(id, text, legend)
  return fieldRow(key, id, cell)
}

/** The rows of a method whose ids end like their labels' keys. */
const rowsOf = (method: string, values: Record<string, Value>, legends: Record<string, string> = {}): Row[] =>
  Object.entries(values).map(([name, value]) => row(keyOf(name), `${method}_${name}`, value, legends[name]))

/**
 * The prefix picks the method's own members: 'hw_' reads `hw_npFaktor`, the empty one `npFaktor`.
 * The keys become both the endings of the ids and the label keys in `rowsOf`.
 */
const prices = (data: DepreciationData, prefix: '' | 'hw_' | 'rs_') => ({
  NP: amount(data[`${prefix}npFaktor`]),
  VW: amount(data[`${prefix}vwFaktor`]),
  RK: amount(data[`${prefix}rkFaktor`]),
})

/**
 * One function per method, whose order of entries is the order of the rows. `satisfies` keeps the
 * exact keys, so `contentOf` can index this with a method that has passed `isDepreciationMethod`.
 */
const methodRows = {
  MFM: (data) =>
    rowsOf(
      'MFM',
      {
        ...prices(data, ''),
        SU: number(data.suFaktor, { decimalSeparator: ',' }),
        AK: data.akFaktor,
        FM: getFaktorDescription(data.fmFaktor, 'MFM_FMFAKTOR'),
        FV: getFaktorDescription(data.fvFaktor, 'MFM_FVFAKTOR'),
      },
      { SU: getLegend(data.suFaktor, 'MFM_SUFAKTOR') },
    ),
  // These ids carry no method prefix and differ from the label keys in places, so the rows are
  // built one by one instead of by `rowsOf`. An old damage factor without a matching option is
  // shown as a number, for example 0.8 as 0,80.
  BVSK: (data) => [
    row(keyOf('Markt'), 'Markt', getFaktorDescription(data.mwertFaktor, 'BVSK_MWERT')),
    row(keyOf('oldDamage'), 'OldDamage', getFaktorDescription(data.kFaktor, 'BVSK_KFAKTOR') || number(data.kFaktor)),
    row(keyOf('PWert4'), 'PWert4', percent(data.pwertFaktor), getLegend(data.pwertFaktor, 'BVSK_SCHADEN')),
    row('mervalo.lbl.reprocurementValue', 'ReprocurementValue', amount(data.vbwFaktor)),
  ],
  HW: (data) =>
    rowsOf('HW', {
      ...prices(data, 'hw_'),
      AK: data.akFaktor,
      LK: amount(data.hw_lkFaktor),
      MK: amount(data.hw_mkFaktor),
    }),
  RS: (data) => rowsOf('RS', { ...prices(data, 'rs_'), AK: data.akFaktor }),
} satisfies Record<string, (data: DepreciationData) => Row[]>

const renderDepreciationChapterHeader = (title: string): Markup =>
  markup`<h3 id="mercantileDepreciationResult" class="resultItemTitelLevel0">${title}</h3>`

/**
 * No method means that nothing was calculated, and a note says so. A method that is not known
 * gives an empty chapter.
 */
function contentOf(data: DepreciationData): Markup {
  const { method, result, mwst, changedSince } = data
  if (isAbsent(method))
    return markup`<div id="mercantileDepreciationResult">${message(keyOf('result.notCalculated'))}</div>`
  // Has to come before the lookup in `methodRows`, which has no function for an unknown method.
  if (!isDepreciationMethod(method)) return markup``
  const table = halfTable('depreciationMethodTable', [
    ...methodRows[method](data),
    row(keyOf('label'), 'Result', amount(result)),
    row('vehicleRepair.lbl.calculationResultPageProtocolVat', 'MWST', percent(mwst)),
  ])
  return markup`${renderDepreciationChapterHeader(message(keyOf(`title.${method}`)))}${changedSince && markup`<p>${changedSince}</p>`}${table}`
}

/**
 * The depreciation record must exist when this is called; `redrawDepreciation` checks that itself.
 */
export const renderDepreciationChapter = (): void =>
  fillChapter('pnlDepreciation', contentOf(resultData().depreciation!))

/** Takes what the calculator has just saved into the page's data. */
function preloadDepreciationChapter({ selectedAlgorithm: method, result, changedSince }: SavedDepreciation): void {
  const { oMFM, oBVSK, oHW, oRS } = use(calculator)
  // The members of the four objects are laid into one; where a name occurs twice the later object
  // wins. `ak` is set last and so takes `hw_m`, whatever the spreads brought.
  const held: Record<string, Value> = { ...oMFM, ...oBVSK, ...oHW, ...oRS, ak: oHW.hw_m }
  // `savedNames` leads from the calculator's member to the name in the page's data. A member that
  // is not held gives undefined.
  const values = Object.entries(savedNames).map(([member, name]) => [name, held[member]])
  // Undefined values are assigned too, so figures of an earlier save do not linger under these
  // names. The existing object is changed in place, which keeps its other members, such as the tax
  // rate and the constants.
  Object.assign(resultData().depreciation!, Object.fromEntries(values), { method, result, changedSince })
}

/** After a save. The chapter stays open or closed; being the last one, it is brought into sight. */
export function redrawDepreciation(): void {
  // Nothing happens while the calculator is not loaded, has saved nothing, or the page has no
  // depreciation data. The data must be taken over before the chapter is drawn, because drawing
  // reads only `resultData()`.
  const saved = loaded(calculator)?.jsonResult
  if (!saved || !resultData().depreciation) return
  preloadDepreciationChapter(saved)
  renderDepreciationChapter()
  document.getElementById('pnlDepreciation')?.scrollIntoView()
}
