/** The page object and the data of the contract page, as its files see them. They call each other through `page()`. */
import { pageData } from '../../global/pageFrame.ts'
import type { PageData } from '../../global/pageRecord.ts'
import type { ZavInstance } from '../../global/zavInstance.ts'
import type { ExternalMembers } from '../zavClassForExternal.ts'
import type { checks } from './checks.ts'
import type { datePickers } from './datePickers.ts'
import type { formState } from './formState.ts'
import type { navigationMenu } from './navigationMenu.ts'
import type { ContractOpeningData, InsuranceRecord } from './records.ts'
import type { requiredMarkers } from './requiredMarkers.ts'
import type { rules } from './rules.ts'
import type { saving } from './saving.ts'

/** What the page takes from its data when it starts. An answer of the server may replace it later. */
interface PageState {
  pageComponentDef: string
  damageTypesJSON: InsuranceRecord['damageTypesJSON']
  countryCurrencies: ContractOpeningData['countryCurrencies']
  activeCountry?: string
  isVinRequired?: boolean
  isVvdEvent?: boolean
  vehicleFilesUrl?: string
  /** The insurer has answered a query, and takes no second one. */
  uconExecuted?: boolean
  /** The contract's price currencies. */
  currencyRO?: string | null
  currencyCH?: string | null
}

/** A file that brings members adds their type here, and the members to the class in `contractOpeningPage.ts`. */
export type ContractPageMembers = typeof checks &
  typeof datePickers &
  typeof formState &
  typeof navigationMenu &
  typeof requiredMarkers &
  typeof saving &
  typeof rules & {
    render(): void
    /** For a page that builds on this one: draws more chapters. */
    renderChapters(): void
    onReady(): void
    renderContactTemplate: typeof import('../templates.ts').templates.renderContactTemplate
  }

export const formId = 'contractOpeningForm'

export const page = () =>
  zavInstance as ZavInstance & ContractPageMembers & PageState & Pick<ExternalMembers, 'handleRealReadyHandler'>

export const contractData = (): PageData & ContractOpeningData => pageData()
