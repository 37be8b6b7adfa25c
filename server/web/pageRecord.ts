/*
 * Builds the record from which a web page starts. `pageRecord` lets the flow pick the page, stores
 * its name in the conversation and merges four layers of data: what pages have in common, the
 * keyboard settings, the tools and the page's own. `commonData` adds the details of the contract
 * and the reason for a lock where there is a contract. Some values, such as `productVariant` and
 * `lastPage`, are then repeated outside `data`, taken from the merged result so that both places
 * agree.
 */
import type { PageData, PageRecord } from '../../www/zod/global/pageRecord.ts'
import { nameOf } from '../handlers/cases/access.ts'
import { formats } from '../offlineService/contractData.ts'
import type { Contract } from '../offlineService/contracts.ts'
import { countries, profileOf } from '../samples/profiles.ts'
import type { ServerClient } from '../samples/users.ts'
import { serverBasePath } from '../webAddresses.ts'
import { findOwnContract, readOnlyReason, type WebCall } from './call.ts'
import { arrangeChapters } from './chapters.ts'
import { equipmentNames } from './components/vehicleWidgets.ts'
import { conversationsIn } from './conversations.ts'
import { Flow, type NamedPage } from './flow.ts'
import { buttonsOf, menusOf } from './menus.ts'
import { vehicleName } from './pages/contractListPage.ts'
import { separatorsOf } from './separators.ts'
import { sessionLengths } from './sessions.ts'
import { toolsDataOf } from './tools.ts'
import { settingsOf } from '../offlineService/userSettings.ts'
import { sayIn } from '../language.ts'

/**
 * The result is spread into the common data only when the call has a contract of its own;
 * otherwise these keys are missing altogether.
 */
function aboutContract({ language }: WebCall, contract: Contract): Partial<PageData> {
  const { id, name, vehicle, eCode } = contract
  const fza = sayIn(language)('Passenger car', 'Pkw')
  return {
    openContract: { id, name, vehicle: vehicleName(contract) },
    zavEurocodeValue: eCode,
    tooltips: {
      typeNames: { fza, hst: vehicle.manufacturer, ht: vehicle.mainType, ut: vehicle.subType },
      equipments: equipmentNames(contract, language),
    },
  }
}

/**
 * Works with or without a contract: without one, nothing is read-only and the variant is
 * 'pellucor'. `lastPage` is filled only in a conversation from outside, and only on the last page
 * that the flow offers; elsewhere it is an empty text.
 */
function commonData(call: WebCall, flow: Flow, page: NamedPage): PageData {
  const { conversation, store, user } = call
  const { cid, clientId, outside } = conversation
  const contract = findOwnContract(call)
  // Settings and lists have nothing to do with the lock of a case.
  const reason = contract && (page.menu === 'flow' || page.needsContract) ? readOnlyReason(call, contract) : undefined
  return {
    cid,
    title: page.title,
    chapters: arrangeChapters(call, page.name, page.chapters?.(call) ?? []),
    isBare: page.isBare ?? false,
    ...menusOf(call, flow, page),
    ...buttonsOf(call, flow, page),
    infos: user && {
      customerNumber: store.collection<ServerClient>('client').get(clientId)?.companyname,
      login: nameOf(call, user.id),
    },
    ...(contract && aboutContract(call, contract)),
    productVariant: contract ? profileOf(contract).productVariant : 'pellucor',
    isReadOnly: reason !== undefined,
    isReadonly: reason !== undefined,
    readOnlyReason: reason,
    lastPage: outside && flow.offered('flow').at(-1)?.name === page.name ? page.name : '',
    external: outside !== undefined,
  }
}

/** All that the page of the parameter `pageName` starts with. */
export function pageRecord(call: WebCall): PageRecord {
  const { conversation, language, parameters, store } = call
  const flow = new Flow(call)
  // From here on the page that `enter` returns counts, not the name in the parameter.
  const page = flow.enter(flow.find(parameters.get('pageName')))
  // A bare page is not noted, so the conversation keeps the last page that was not bare.
  if (!page.isBare) conversationsIn(store).update(conversation.cid, (stored) => (stored.page = page.name))
  const { chkShowCalculators: isHasVirtualKeyboard, chkHideCalculatorIcons: isHideVirtualKeyboardIcons } =
    settingsOf(call)
  const keyboards = { isHasVirtualKeyboard, isHideVirtualKeyboardIcons }
  // Later spreads win, so a page can replace a common value by returning the same key. A page must
  // therefore leave out keys it does not mean to replace: the page of the cost rates strips
  // `chapters` and `isReadOnly` from its data for this reason.
  const data = { ...commonData(call, flow, page), ...keyboards, ...toolsDataOf(call), ...page.data?.(call) }
  const { languageIso, dateFormat } = formats[language]
  const { decimalSeparator, thousandsSeparator } = separatorsOf(call)
  // Turns the ISO code of a country into its name in the user's language.
  const countryNames = new Intl.DisplayNames(language, { type: 'region' })
  // The replacements in `dateFormat` touch the first match only: "dd.mm.yy" becomes "dd.MM.yyyy".
  // `lastCallData` exists only for a conversation from outside, which is expected to have its
  // contract set by then.
  return {
    serverBasePath,
    cid: conversation.cid,
    pageComponentName: page.component,
    callerViewId: page.name,
    langID: language,
    localeLanguage: language,
    languageIso,
    decimalSeparator,
    thousandsSeparator,
    // The part selection writes the same format with "mm" and "yy".
    dateFormat: dateFormat.replace('mm', 'MM').replace('yy', 'yyyy'),
    ...sessionLengths,
    productVariant: data.productVariant,
    licensedCountries: Object.fromEntries(
      Object.values(countries).map(({ code, iso }) => [code, countryNames.of(iso)!]),
    ),
    isHasVirtualKeyboard: String(isHasVirtualKeyboard),
    isOlder: conversation.isOlder ?? false,
    lastPage: data.lastPage,
    external: data.external,
    isZelkora: conversation.outside?.isZelkora ?? false,
    lastCallData: conversation.outside && {
      clientLocation: conversation.outside.clientLocation,
      caktAz: conversation.contractId!,
      cid: conversation.cid,
    },
    data,
  }
}
