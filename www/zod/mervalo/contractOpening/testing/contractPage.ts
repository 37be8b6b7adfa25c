/*
 * Draws the contract page for tests from made-up data and lets them act on it as a user would. A
 * test names only the data that matter to it; dataWith lays them over usual ones, and showContract
 * starts the page with the result, draws frame and form, and returns the list of requests. The
 * other helpers work on the global document, so they need a page that showContract has drawn
 * before.
 */
import { capitalize } from '../../../global/format.ts'
import { drawFrame } from '../../../global/pageFrame.ts'
import type { PageData } from '../../../global/pageRecord.ts'
import { startPage } from '../../../global/zavClass.ts'
import { answeringPage, type Fields } from '../../../testing/answeringPage.ts'
import { ContractOpeningPageClass } from '../contractOpeningPage.ts'
import { contractData, page } from '../page.ts'
import type { AddressRecord, ContractOpeningData } from '../records.ts'

type Data = PageData & ContractOpeningData
type Chapters = 'contract' | 'vehicle' | 'insurance'
/** The records of the three chapters are laid over the usual ones member by member. */
export type OwnData = Partial<Omit<Data, Chapters>> & { [Name in Chapters]?: Partial<Data[Name]> }

/**
 * Without a chosen key no option is marked as selected.
 */
const options = (keys: string[], chosen?: string) => keys.map((key) => ({ key, value: key, selected: key === chosen }))

export const addressOf = (idPrefix: string, more?: Partial<AddressRecord>): AddressRecord => ({
  idPrefix,
  zavrcpkk: { cpkkAnrede: options(['', 'titleMr', 'titleMrs', 'titleCompany']) },
  titlesPrint: {},
  countryItems: options(['D', 'CH', 'E', 'PL', 'RO', 'RU']),
  ...more,
})

const dataCountries = ['DE', 'CH', 'ES', 'PL', 'RO', 'RU']

/**
 * The country is taken out of the own data because it is used twice: CH selects CH among the data
 * countries and becomes isoDataLkz as well. What is left in own comes last and replaces a usual
 * member as a whole, while the three chapters are merged, so a contract with only cafiKzVersFa
 * keeps its list of countries.
 */
function dataWith({ contract, vehicle = {}, insurance, isoDataLkz = 'DE', ...own }: OwnData): Record<string, unknown> {
  // The driver has a chapter in the fixed list already. From driver and witness only pnlWitness is
  // added.
  const more = (own.allContacts ?? []).filter((name) => name !== 'driver').map(capitalize)
  return {
    title: 'Contract',
    chapters: ['Contract', 'Holder', 'Vehicle', 'Insurance', 'Comment', 'Driver', 'Opponent', ...more].map((title) => ({
      id: `pnl${title}`,
      title,
    })),
    pageComponentDef: 'test.contractPage',
    contract: { dataCountry: options(dataCountries, isoDataLkz), cafiKzVersFa: 0, ...contract },
    holder: addressOf('owner'),
    vehicle,
    comment: {},
    insurance: { insuranceItems: [], damageTypesJSON: {}, opponent: addressOf('opponent'), ...insurance },
    contacts: ['owner', 'opponent'],
    allContacts: [],
    isoDataLkz,
    countryDependantConfig: {},
    countryCurrencies: { DE: 'EUR', CH: 'CHF' },
    countryVat: { DE: 19 },
    countriesIsoMap: { DE: 'D', ES: 'E' },
    validationRules: {},
    validationMessages: {},
    dateMaskF: 'dd.MM.yyyy',
    dateMaskT: 'DD.MM.YYYY',
    dateMaskOnlyMonthYearF: 'MM/yyyy',
    dateMaskOnlyMonthYearT: 'MM/YYYY',
    ...own,
  } satisfies Partial<Data>
}

/** Draws the page in its frame. Gives the fields of its requests, which `answer` answers. */
export function showContract(own: OwnData = {}, answer: (fields: Fields) => unknown = () => ({})): Fields[] {
  // Stands before the start of the page, so that requests made while it starts are answered too.
  const requests = answeringPage(answer)
  const notation = { decimalSeparator: ',', thousandsSeparator: '.' }
  const settings = { messages: zavInstance.messages, cid: 7, pageComponentName: 'test.contractPage', ...notation }
  startPage(ContractOpeningPageClass, { ...settings, data: dataWith(own) })
  // Replaces the whole body, so that no element of a page drawn earlier in it can be found by its
  // id.
  document.body.innerHTML =
    '<header id="header"></header><main id="main"><article></article></main><div id="footer"></div>'
  drawFrame(contractData())
  page().render()
  return requests
}

/**
 * The cast hides a missing element: the result is then null, and reading a member of it throws.
 */
export const field = (id: string) => document.getElementById(id) as HTMLInputElement

/** As a user who types or chooses, and leaves the field. */
export function enter(id: string, value: string): void {
  field(id).value = value
  // Both events bubble, so that listeners further up the document hear them as well, in the order
  // in which a browser sends them.
  for (const type of ['input', 'change']) field(id).dispatchEvent(new Event(type, { bubbles: true }))
}

/**
 * An element that does not exist counts as not shown.
 */
export const isShown = (selector: string): boolean => document.querySelector(selector)?.checkVisibility() ?? false

export const statusLines = (): string[] =>
  [...document.querySelectorAll('#summaryValidation li')].map(({ textContent }) => textContent)
