import { markup, setMarkup } from '../../../global/markup.ts'
import { startPage } from '../../../global/zavClass.ts'
import { answeringPage, type Fields } from '../../../testing/answeringPage.ts'
import { pageClass } from '../../mvlActivityRelatedData.ts'
import { unCapitalize } from '../base/names.ts'
import { ratePage, type RatePageData } from '../base/page/types.ts'
import type { AdditionalData, CostRateData, CostRateFactors } from '../base/records.ts'

const german: AdditionalData = {
  lkz: 'D',
  dataCurrency: 'EUR',
  dataTimeUnitName: 'h',
  workTimeUnitName: 'WU',
  decimalPlaces: 2,
  decimalSeparator: ',',
  groupingSeparator: '.',
}

/** A set in German numbers, with a chapter for each of its factors. */
export function setOf(costRateFactors: CostRateFactors, more?: AdditionalData): Required<CostRateData> {
  const names = Object.keys(costRateFactors).map((name) => name.replace(/.+LacquerFactor/, 'LacquerCostFactor'))
  const chapters = [...new Set(names)].map((name) => ({ id: `${name}Chapter`, jsFactor: unCapitalize(name) }))
  return { costRateFactors, chapters, additionalData: { ...german, ...more } }
}

export interface RatesPage {
  additionalData?: AdditionalData
  data?: Partial<RatePageData>
  /** In place of those of a contract's page. */
  members?: object
  answer?(fields: Fields): unknown
}

/** The page object of a contract's cost-rate page, with nothing drawn. Gives the list of its requests. */
export function startRates(factors: CostRateFactors, { additionalData, data, members = {}, answer }: RatesPage = {}) {
  const requests = answeringPage(answer ?? (() => ({})))
  const settings = { messages: zavInstance.messages, data: { ...setOf(factors, additionalData), ...data } }
  startPage(pageClass.extend(members), { ...settings, pageComponentName: 'rates' })
  ratePage().updateAddtionalData(ratePage().data)
  return requests
}

/** The same with its chapters drawn. */
export async function showRates(factors: CostRateFactors, options?: RatesPage): Promise<Fields[]> {
  const requests = startRates(factors, options)
  const { data, renderChapterWithContent } = ratePage()
  setMarkup(document.body, markup`<ul id="chapters"></ul>`)
  await renderChapterWithContent(data.chapters, data)
  return requests
}

export const field = <Field extends HTMLElement = HTMLInputElement>(id: string): Field =>
  document.getElementById(id) as Field

/** Types into a field or chooses in a select, and leaves it. */
export function enter(id: string, value: string): void {
  field(id).value = value
  field(id).dispatchEvent(new Event('change', { bubbles: true }))
}
