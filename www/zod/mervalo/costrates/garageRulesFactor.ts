/** Which of the company's sets the rates come from, and the choice of another. */
import { createElement, markup } from '../../global/markup.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { suggest } from '../../global/suggestions.ts'
import { selectMenuOf } from '../../global/widgets/selectMenu.ts'
import { message } from '../../global/zavInstance.ts'
import { askConsent } from '../askConsent.ts'
import { withoutTaken, type RepDbData } from '../repDb/repDbFormula.ts'
import type { CostRatePage, RatePageData } from './base/page/types.ts'
import type { CostRateFactors } from './base/records.ts'
import {
  factorChapter,
  plainText,
  ratePage,
  select,
  type ContractRateData,
  type CostRateData,
  type FactorTab,
} from './costratesBase.ts'
import './garageRulesFactor.css'

const isSearched = ({ additionalData }: FactorTab): boolean => additionalData.productVariante === 'pellucor'
const storedKey = (data: CostRateData): string =>
  String(data.costRateFactors.GarageRulesFactor?.selectedGarageRule ?? '')

function describe(tab: FactorTab, data: CostRateData): void {
  const { garageRules = [] } = tab.additionalData
  const current = garageRules.find(({ key }) => String(key) === storedKey(data))
  if ('searchGarageRule' in tab.factor) tab.factor.searchGarageRule = current?.value
  if ('selectedGarageRule' in tab.factor) tab.offer('selectedGarageRule', garageRules)
  tab.factor.baseGarageRule ||= message('vehicleRepair.lbl.costrates.noBaseSet')
  const choice = isSearched(tab)
    ? plainText('searchGarageRule', { msgKey: 'resetToGarageRule' })
    : select('selectedGarageRule')
  tab.tabData = [
    { id: 'baseGarageRule', type: 'title', classE: 'garageRulesinputNoBorder' },
    // The phone reaches no server that could load a set, and not every company keeps one for each country.
    { ...choice, show: !ratePage().data.mobileMode && garageRules.length > 0 },
  ]
}

const label = (name: string): string => message(`vehicleRepair.lbl.${name}`)

/** The choice of the set itself is none of the entries that its rates replace. */
const entriesIn = ({ GarageRulesFactor: _choice, ...factors }: CostRateFactors): string => JSON.stringify(factors)

/** Gives whether the page has the set now. */
async function changeGarageRule({ additionalData: { lkz, dataCurrency } }: FactorTab, key: string): Promise<boolean> {
  const page = ratePage() as CostRatePage<RatePageData & Pick<ContractRateData, 'repDbDataJSON'>> & {
    doGarageRuleChangeReady?(): void
    savedFactors?: string
  }
  function showsSet(): void {
    // The server has stored it: nothing of it is the user's unsaved entry.
    page.savedFactors = JSON.stringify(page.fulfillFactors(true))
    page.doGarageRuleChangeReady?.()
  }
  const saved = page.savedFactors && entriesIn(JSON.parse(page.savedFactors) as CostRateFactors)
  const isUnsaved = saved !== undefined && saved !== entriesIn(page.fulfillFactors(true))
  if (isUnsaved && !(await askConsent(label('unsavedRates'), label('unsavedRatesQuestion'), label('discardRates'))))
    return false
  const selection = { set: { lnr: key }, contexts: [{ lnr: page.data.contextLnr }] }
  try {
    const reply = await page.onSelectCostRate(lkz, selection, dataCurrency, showsSet)
    const { repDbDataJSON } = page.data
    if (reply && repDbDataJSON)
      page.data.repDbDataJSON = JSON.stringify(withoutTaken(JSON.parse(repDbDataJSON) as RepDbData))
    return Boolean(reply)
  } catch (error) {
    reportFailure(error)
    return false
  }
}

function wireSearch(tab: FactorTab, field: HTMLInputElement, stored: string): void {
  const { garageRules = [] } = tab.additionalData
  const button = createElement<HTMLButtonElement>(
    markup`<button type="button" id="${field.id}Btn" class="${field.id}Btn webButton">${message('vehicleRepair.lbl.costrates.loadSet')}</button>`,
  )
  Object.assign(field.parentElement!, { id: `${field.id}Container` }).append(button)
  field.placeholder = message('common.lbl.pleaseSelect')

  const chosenKey = (): string => String(garageRules.find(({ value }) => value === field.value)?.key ?? stored)
  // Only a name from the list stays in the field.
  let picked = field.value
  function pick(name: string): void {
    picked = name
    // Who goes on would calculate with the former rates.
    field.setCustomValidity(name && chosenKey() !== stored ? message('vehicleRepair.lbl.costrates.setNotLoaded') : '')
  }
  suggest(
    field,
    garageRules.map(({ value }) => String(value)),
    () => pick(field.value),
  )
  field.addEventListener('input', () => pick(''))
  field.addEventListener('blur', () => (field.value = picked))

  button.addEventListener('click', () => {
    const key = chosenKey()
    if (key === stored) {
      // Who wants the rates that the company has changed since would take those on the page for them.
      if (picked) zavInstance.showInfo('vehicleRepair.lbl.costrates.setInUse', true)
      // With nothing to load, the list of the sets opens.
      return field.focus()
    }
    button.disabled = true
    void changeGarageRule(tab, key).then(() => (button.disabled = false))
  })
}

function wire(tab: FactorTab, data: CostRateData): void {
  const stored = storedKey(data)
  const search = tab.field('searchGarageRule')
  if (search && !search.readOnly) wireSearch(tab, search, stored)
  const list = tab.field<HTMLSelectElement>('selectedGarageRule')
  list?.addEventListener('change', () => {
    void changeGarageRule(tab, list.value).then((isLoaded) => {
      if (isLoaded) return
      // Else the next save would name a set whose rates it does not carry.
      list.value = stored
      selectMenuOf(list)?.refresh()
    })
  })
}

export const garageRulesFactor = factorChapter('GarageRulesFactor', describe, wire)

declare module '../../modules.ts' {
  interface Modules {
    'vehicleRepair.costRates.garageRulesFactor': typeof garageRulesFactor
  }
}
