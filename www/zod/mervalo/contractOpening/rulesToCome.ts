/**
 * The rules of the contract page that are not built yet, as its start and its chapters call them. Until then they do nothing: every
 * row is shown and can be edited. Who builds one takes it out here; the file goes with the last.
 */
import type { ContactPanelHost } from '../templates/records.ts'
import { all } from './elements.ts'
import type { ContractOpeningData } from './records.ts'

export interface RulesToCome extends Omit<ContactPanelHost, 'cbOnChangeDispatcher'> {
  // Insured event, insurance and deductible
  initInsuredEventPanel(): void
  /** Stored values may be emptied only when the user has switched, never when the page opens. */
  switchInsuredEvent(isUsersChoice?: boolean): void
  onChangeInsuranceCoverType(radio: HTMLInputElement | undefined, onLoad?: boolean): void
  onChangeFranchise(): void
  onChangeInsuranceSelf(): void
  disableFranchise(): void
  onChangeWearCalculation(): void
  setupFranchiseType(country: string): void
  setupWearCalculation(country: string): void
  setupETPrices(country: string): void
  setupInsuranceCombobox(selector: string): void

  // Data country and currency
  onChangeCountry(select: HTMLSelectElement): void
  onChangeOwnerCountry(): void
  reloadInsurances(): void
  showHideInsuranceAddressPanel(country: string): void
  toggleAddressChapters(country: string): void
  toggleCountryDependantFields(country: string): void
  toggleSwissFields(country: string): void
  setupCommitmentToPayCountry(country: string): void
  setOtherCountryComboBoxes(isChange?: boolean): void
  getActiveContextCurrency(): string | undefined
  replacePlaceholder(placeholder: string, replacement: string | undefined): void
  toggleCurrencyFields(): void

  // Address panels
  initNameLabels(): void
  initAddressCountries(data: ContractOpeningData): void
  initCountriesIsoMap(map: ContractOpeningData['countriesIsoMap']): void
}

const notBuilt = (): undefined => undefined

export const rulesToCome: RulesToCome = {
  initInsuredEventPanel: notBuilt,
  switchInsuredEvent: notBuilt,
  onChangeInsuranceCoverType: notBuilt,
  onChangeFranchise: notBuilt,
  onChangeInsuranceSelf: notBuilt,
  disableFranchise: notBuilt,
  onChangeWearCalculation: notBuilt,
  setupFranchiseType: notBuilt,
  setupWearCalculation: notBuilt,
  setupETPrices: notBuilt,
  /** Only this much of it: without, a save would drop the contract's insurer. */
  setupInsuranceCombobox(selector) {
    for (const select of all<HTMLSelectElement>(selector)) select.value = select.getAttribute('defval') ?? ''
  },

  onChangeCountry: notBuilt,
  onChangeOwnerCountry: notBuilt,
  reloadInsurances: notBuilt,
  showHideInsuranceAddressPanel: notBuilt,
  toggleAddressChapters: notBuilt,
  toggleCountryDependantFields: notBuilt,
  toggleSwissFields: notBuilt,
  setupCommitmentToPayCountry: notBuilt,
  setOtherCountryComboBoxes: notBuilt,
  getActiveContextCurrency: notBuilt,
  replacePlaceholder: notBuilt,
  toggleCurrencyFields: notBuilt,

  titlesCompany: {},
  titlesPersonMr: {},
  titlesPersonMrs: {},
  initNameLabels: notBuilt,
  initAddressCountries: notBuilt,
  initCountriesIsoMap: notBuilt,
  onChangeTitle: notBuilt,
  onClickPOBox: notBuilt,
  onChangeAddressCountry: notBuilt,
  doSearchAddress: notBuilt,
}
