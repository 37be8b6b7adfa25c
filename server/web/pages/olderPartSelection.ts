/** The older page of the part selection: which buttons it has, and what its component starts with. */
import type { OlderPageConditions } from '../../../www/zod/zaziduvarureriv/older/panel/records.ts'
import { isItalian } from '../../calculation/calculate.ts'
import { hasDrawings } from '../../contracts/otherModel.ts'
import { profileOf } from '../../samples/profiles.ts'
import { serverBasePath } from '../../webAddresses.ts'
import { contractOf, readOnlyReason, type Action, type WebCall } from '../call.ts'
import { conversationsIn } from '../conversations.ts'
import { refusal } from '../../refusals.ts'
import type { WebPage } from '../webPage.ts'

/**
 * Exported because it is the one type that contracts of every country may choose; the other is
 * offered for Italian contracts only.
 */
export const makerCalcType = 1
const italianCalcType = 5

/**
 * The choice kept in the conversation counts only for an Italian contract, which starts with
 * `italianCalcType` until something is chosen. All others get `makerCalcType`, whatever the
 * conversation holds.
 */
export const selectionCalcTypeOf = (call: WebCall): number =>
  isItalian(contractOf(call)) ? (call.conversation.selectionCalcType ?? italianCalcType) : makerCalcType

/** Changes only what this conversation looks at. */
export const changeSelectionCalcType: Action = (call) => {
  // A missing parameter becomes 0 and a text that is no number becomes NaN. Neither is among the
  // offered types, so both are refused below.
  const calcType = Number(call.parameters.get('calcType'))
  const offered = isItalian(contractOf(call)) ? [makerCalcType, italianCalcType] : [makerCalcType]
  if (!offered.includes(calcType)) throw refusal('unknownItem', call.language)
  // The store is written only after the check, so a refused type leaves the earlier choice in
  // place.
  conversationsIn(call.store).update(call.conversation.cid, (stored) => (stored.selectionCalcType = calcType))
  return {}
}

/**
 * Gives the component its start values as one encoded query text. Values must be texts, hence
 * `String` around the flag and an empty `loadDVN` when the address names no `dvn`.
 */
const componentParametersOf = (call: WebCall): string =>
  new URLSearchParams({
    cid: call.conversation.cid,
    external: String(call.conversation.outside !== undefined),
    appRoot: serverBasePath,
    zodType: 'standard',
    quentaComponent: 'global.zidadQuentaFlashExchange',
    loadDVN: call.parameters.get('dvn') ?? '',
    productVariant: profileOf(contractOf(call)).productVariant,
  }).toString()

function conditionsOf(call: WebCall): OlderPageConditions {
  const contract = contractOf(call)
  const { productVariant, country } = profileOf(contract)
  const hasComponent = hasDrawings(contract)
  // Without drawings there is nothing to edit, whether or not the contract is locked.
  const isEditable = hasComponent && !readOnlyReason(call, contract)
  // An Italian contract with drawings that is locked keeps its Italian buttons but loses tyre
  // selection, recalculation and adding by hand. Without drawings `componentParameters` is missing
  // altogether.
  return {
    isBrisklane: productVariant === 'brisklane',
    hasFillQuantintyPermission: hasComponent,
    hasTireSelection: isEditable,
    isCountryGermany: country.iso === 'DE',
    withRecalculateBtn: isEditable,
    displayRecalculateBtn: productVariant !== 'brisklane',
    showItalyButtons: hasComponent && isItalian(contract),
    showAddManual: isEditable,
    calcType: selectionCalcTypeOf(call),
    ...(hasComponent && { componentParameters: componentParametersOf(call) }),
  }
}

/**
 * The data has the same `isHtml5` key as the newer page, here with false, plus the conditions for
 * the buttons.
 */
export const olderPartSelection: WebPage['older'] = {
  chapters: () => [{ id: 'pnlGraphicalPartSelection', title: 'vehicleRepair.lbl.graphicPartSelection' }],
  data: (call) => ({ isHtml5: false, ...conditionsOf(call) }),
}
