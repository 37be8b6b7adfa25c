/*
 * Lists the contracts of the conversation's client, the latest change first. `contractListPage` is
 * a function rather than a plain page because the table of pages hands in a question about itself.
 * Each contract becomes one row through `rowOf`, which joins it with its profile, its case and its
 * billed costs.
 */
import type { ContractListData, ContractRow } from '../../../www/zod/standIn/records.ts'
import { listContracts, type Contract } from '../../offlineService/contracts.ts'
import { calculationIn, caseOfContract } from '../../contracts/toCase.ts'
import { profileOf } from '../../samples/profiles.ts'
import { readOnlyReason, type WebCall } from '../call.ts'
import { asOpened } from '../ratesOfCase.ts'
import { billedCostsOf } from '../resultPage/shownResult.ts'
import { settingsOf } from '../../offlineService/userSettings.ts'
import type { WebPage } from '../webPage.ts'
import { textIn } from '../../language.ts'

/**
 * Missing or empty parts are left out before joining, so a vehicle without a main type gets no
 * double blank.
 */
export const vehicleName = ({ vehicle }: Contract): string =>
  [vehicle.manufacturer, vehicle.mainType, vehicle.subType].filter(Boolean).join(' ')

/**
 * The total is worked out from the contract as `asOpened` returns it, not from the stored one.
 * `calculationNumber` stays undefined when the case has no calculation for the contract.
 */
function rowOf(call: WebCall, contract: Contract): ContractRow {
  const { id, name, modified, positions, vehicleDetails } = contract
  const { label, country } = profileOf(contract)
  return {
    id,
    name,
    calculationNumber: calculationIn(caseOfContract(call.store, contract), contract)?.sort_order,
    kind: textIn(call.language, label),
    vehicle: vehicleName(contract),
    plate: vehicleDetails.plate ?? '',
    positions: positions.length,
    total: billedCostsOf(call.store, asOpened(call, contract)).gross,
    currency: country.currency,
    separators: country.separators,
    modified,
    readOnlyReason: readOnlyReason(call, contract),
  }
}

/** `hasOlderPages` is asked late, since this page is a row of the table that knows. */
export const contractListPage = (hasOlderPages: () => boolean): WebPage => ({
  title: 'mervalo.lbl.menu.contracts',
  component: 'standIn.contractListPage',
  menu: 'right',
  audience: 'user',
  // The order compares `modified` as text, so its format must sort like time. `hasOlderPages` runs
  // with each request, when the table of pages is complete.
  data: (call): ContractListData => ({
    contracts: listContracts(call.store, call.conversation.clientId)
      .toSorted((a, b) => b.modified.localeCompare(a.modified))
      .map((contract) => rowOf(call, contract)),
    hasOlderPages: hasOlderPages(),
    favoriteFilters: settingsOf(call).favoriteFilters,
  }),
})
