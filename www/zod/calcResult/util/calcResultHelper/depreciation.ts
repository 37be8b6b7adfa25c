/** The saved depreciation: the values of its method, and its result. */
import {
  descriptionIndexes,
  isDepreciationMethod,
  parseConstants,
  type DepreciationConstants,
  type DepreciationData,
  type DepreciationFactor,
  type DepreciationMethod,
} from '../../../global/depreciationFormula.ts'
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import { isAbsent } from '../../../global/values.ts'
import { message } from '../../../global/zavInstance.ts'
import type { ResultData } from '../../model/records.ts'
import { inputHelper } from '../inputHelper.ts'
import { createInfoTable } from './blanket.ts'

type Value = number | string | null | undefined
/** By the id of their factor: the text of each option's value, and the descriptions. */
type Options = Record<string, Record<string, string | null | undefined> | undefined>
type Legends = Record<string, DepreciationFactor['descriptions']>
/**
 * The label ending is completed by keyOf, and the hint is the legend that goes with the value.
 */
type Line = readonly [labelEnding: string, value: string, hint?: string]

const keyOf = (ending: string): string => `vehicleRepair.lbl.depreciationCalculation.${ending}`
/**
 * An option without a name gives an empty text instead of a lookup of an incomplete key.
 */
const optionText = (name: string | null | undefined): string => (name ? message(keyOf(`option.${name}`)) : '')

/**
 * Turns the list into a lookup by factor and value: a factor "F" with the option value "1" and
 * text "x" becomes { F: { 1: "x" } }. Factors without options are left out, and null constants
 * give an empty record.
 */
export const getFactorOptions = (constants: DepreciationConstants | null): Options =>
  Object.fromEntries(
    (constants?.faktors ?? []).flatMap(({ id, options }) =>
      options ? [[id, Object.fromEntries(options.map(({ value, text }) => [value, text]))]] : [],
    ),
  )

export const getFactorLegends = (constants: DepreciationConstants | null): Legends =>
  Object.fromEntries(
    (constants?.faktors ?? []).flatMap(({ id, descriptions }) => (descriptions ? [[id, descriptions]] : [])),
  )

/**
 * The record is keyed by text, so the number 1 has to become "1" to be found. An unknown factor or
 * value gives an empty text, on which renderTableBVSK relies.
 */
export const getFactorOption = (options: Options | null | undefined, id: string, value: Value): string =>
  optionText(options?.[id]?.[String(value)])

/**
 * The position of a description follows from the value by the rule of its factor in
 * descriptionIndexes. An absent value, a value without a position and a position without a
 * description all give an empty text.
 */
export function getFactorLegend(legends: Legends, id: keyof typeof descriptionIndexes, value: Value): string {
  const index = isAbsent(value) ? undefined : descriptionIndexes[id](value)
  return index === undefined ? '' : optionText(legends[id]?.[index]?.description)
}

/**
 * The unit stays even where the value is missing, so such a cell still shows the currency.
 */
const amount = (value: Value): string => `${inputHelper.formatCurrency(value)} ${inputHelper.currency ?? ''}`
const percent = (value: Value): string =>
  inputHelper.formatMessage('vehicleRepair.lbl.vatRateSpecifiedByZavPercent', [inputHelper.formatFloat(value, 1)]) ?? ''
const ageLine = ({ akFaktor }: DepreciationData): Line => ['AK', inputHelper.formatInteger(akFaktor)]

/**
 * The prefix chooses the fields but not the labels: "hw_" reads hw_npFaktor, yet its line is
 * labelled NP as in the other methods.
 */
const priceLines = (data: DepreciationData, prefix: '' | 'hw_' | 'rs_'): Line[] => [
  ['NP', amount(data[`${prefix}npFaktor`])],
  ['VW', amount(data[`${prefix}vwFaktor`])],
  ['RK', amount(data[`${prefix}rkFaktor`])],
]

/**
 * Makes the renderer of one method. The method itself gives only the title, and linesOf gives the
 * rows that differ. Each table then closes with the result and the VAT rate, and a changedSince
 * text stands as a warning between title and rows.
 */
const tableOf =
  (method: DepreciationMethod, linesOf: (data: DepreciationData, options: Options, legends: Legends) => Line[]) =>
  (data: DepreciationData, options: Options, legends: Legends): Markup =>
    markup`<div class="calcResultDepreciation"><h3 class="calcResultSubTitle">${message(keyOf(`title.${method}`))}</h3>${data.changedSince && warning(data.changedSince)}${createInfoTable(
      [
        ...linesOf(data, options, legends).map(([label, value, hint]) => [keyOf(label), value, hint] as const),
        [keyOf('label'), amount(data.result)],
        ['vehicleRepair.lbl.calculationResultPageProtocolVat', percent(data.mwst)],
      ],
    )}</div>`

/**
 * The rows appear in the order of this list. Constants that could not be found only empty the
 * option texts and the legend, while the numbers still show.
 */
export const renderTableMFM = tableOf('MFM', (data, options, legends) => [
  ...priceLines(data, ''),
  ['SU', inputHelper.formatFloat(data.suFaktor, 2), getFactorLegend(legends, 'MFM_SUFAKTOR', data.suFaktor)],
  ageLine(data),
  ['FM', getFactorOption(options, 'MFM_FMFAKTOR', data.fmFaktor)],
  ['FV', getFactorOption(options, 'MFM_FVFAKTOR', data.fvFaktor)],
])

export const renderTableBVSK = tableOf('BVSK', (data, options, legends) => [
  ['Markt', getFactorOption(options, 'BVSK_MWERT', data.mwertFaktor)],
  ['oldDamage', getFactorOption(options, 'BVSK_KFAKTOR', data.kFaktor) || inputHelper.formatFloat(data.kFaktor, 2)],
  ['PWert4', percent(data.pwertFaktor), getFactorLegend(legends, 'BVSK_SCHADEN', data.pwertFaktor)],
  ['reprocurementValue', amount(data.vbwFaktor)],
])

export const renderTableHW = tableOf('HW', (data) => [
  ...priceLines(data, 'hw_'),
  ageLine(data),
  ['LK', amount(data.hw_lkFaktor)],
  ['MK', amount(data.hw_mkFaktor)],
])

export const renderTableRS = tableOf('RS', (data) => [...priceLines(data, 'rs_'), ageLine(data)])

/**
 * Indexed with the method in viewOf, so a new DepreciationMethod needs an entry here.
 */
const tables = { MFM: renderTableMFM, BVSK: renderTableBVSK, HW: renderTableHW, RS: renderTableRS }

const warning = (text: string): Markup =>
  markup`<div id="mercantileDepreciationResult" class="calcResultWarning">${text}</div>`

/**
 * The checks go from no method to an unknown one, and only a known method reaches the tables. The
 * text "undefined" counts as no method.
 */
function viewOf(data: DepreciationData): Markup {
  const { method } = data
  if (isAbsent(method) || method === 'undefined') return warning(message(keyOf('result.notCalculated')))
  if (!isDepreciationMethod(method)) return warning(`unsupported method ${method}`)
  // Read once and split into two lookups, one for the option texts and one for the legends.
  const constants = parseConstants(data.jsonFaktors)
  return tables[method](data, getFactorOptions(constants), getFactorLegends(constants))
}

/** Only appends: who draws again empties the element first. */
export function renderDepreciationResult(element: Element, _prefix: string, { depreciationData }: ResultData): void {
  // Without depreciation data nothing is added, not even the warning.
  if (depreciationData) element.append(createElement(viewOf(depreciationData)))
}
