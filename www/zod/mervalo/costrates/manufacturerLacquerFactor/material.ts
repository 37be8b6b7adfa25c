/** How the material is charged: by the manufacturer's prices, by a goodwill rate, or flat. */
import { isBlocked, setEditable } from '../base/events/fieldState.ts'
import {
  byManufacturerId,
  flatPercentId,
  materialRow,
  removeMaterialCosts,
  singleChoice,
} from '../base/events/materialCosts.ts'
import {
  eventManager,
  fieldId,
  isActivityPage,
  lacquerMethods,
  manufMaterials,
  mode,
  ratePage,
  type Descriptor,
  type FactorTab,
  type LacquerModel,
} from '../costratesBase.ts'
import { flatMaterialRows, isChosen, materialHeading, modeOption, type Option } from '../lacquerCommon.ts'
import { getGuaranteeGoodwillSystemProperty } from './goodwill.ts'

const byManufacturer: Option = ['materialMode', mode.mode0]

/** A mode that is not offered here gives way to one that is. */
function offeredMode(stored: number, model: LacquerModel): number {
  // Flat modes stay as they are, because materialRows describes their rows for each model.
  const isFlat = stored === mode.flatRatePercent.val || stored === mode.flatRateAbsolute.val
  if (isFlat || (stored === mode.mode4.val && ratePage().canUseGoodwillSystemRuleset)) return stored
  // So a stored mode4 on a page without the goodwill system becomes flat percent on an activity
  // page whose model has no manufacturer prices, and mode0 elsewhere. A missing mode turns into
  // NaN or 0 and takes the same way.
  return isActivityPage() && !model.hasLacquerMaterialByManufucturer ? mode.flatRatePercent.val : mode.mode0.val
}

/**
 * Settles the mode first and then builds the rows, which ask which option is chosen. The order of
 * the result is that on the page: manufacturer prices, goodwill, flat rates.
 */
export function materialRows(tab: FactorTab, model: LacquerModel): Descriptor[] {
  // The server would refuse another mode than the locked one.
  if (!tab.isBlocked('materialMode')) tab.factor.materialMode = offeredMode(Number(tab.factor.materialMode), model)
  // Without manufacturer prices these rows are still described, with show set to false.
  const prices = manufMaterials.map((id) => ({
    ...materialRow(tab, id, model.lacquerManufMaterial?.[id], isChosen(tab, byManufacturer)),
    show: Boolean(model.hasLacquerMaterialByManufucturer),
  }))
  const includeChanges = manufMaterials.map((id) => ({ id, noMandatory: true }))
  return [
    materialHeading(),
    modeOption(tab, byManufacturerId, byManufacturer, { includeChanges }),
    ...prices,
    ...getGuaranteeGoodwillSystemProperty(tab, model),
    ...flatMaterialRows(tab, flatPercentId, 'repairWageLacquerMaterialFlatAmount'),
  ]
}

/**
 * With no prices to charge by, the manufacturer's option disappears and the percentage has to be
 * open for typing, unless the field is blocked.
 */
function doWithoutPrices(tab: FactorTab): void {
  tab.row(byManufacturerId)?.setAttribute('hidden', '')
  const percent = tab.field('materialFlatRatePercent')
  if (percent && !isBlocked(percent)) setEditable(percent, true)
}

/** The phone can't ask for other list prices, so it shows those it has only with the paint that they are for. */
function hideStalePrices(tab: FactorTab): void {
  // Either select may be missing; the empty array makes flatMap drop it.
  const choices = ['type', 'addition'].flatMap((id) => tab.field<HTMLSelectElement>(id) ?? [])
  // One text for the whole choice: type 2 with the additions 1 and 3 gives '2,1,3', so two choices
  // can be compared as strings.
  const paint = () => choices.flatMap(({ selectedOptions }) => [...selectedOptions].map(({ value }) => value)).join()
  // Taken once, while the page still shows the paint its prices belong to. Returning to that
  // choice makes the prices visible again.
  const priced = paint()
  const follow = (): void => {
    for (const id of manufMaterials)
      tab
        .row(id)
        ?.querySelector('.rateInput > .inputSpanText')
        ?.toggleAttribute('hidden', paint() !== priced)
  }
  for (const choice of choices) choice.addEventListener('change', follow)
}

const criteria = ['vehicleTypes', 'brands'] as const
/**
 * Shared by all drawings of the tab: a new one aborts the listener of the last, so the document
 * does not collect them.
 */
let wiring: AbortController | undefined

/** That tab may be drawn later than this one, so the document listens. */
function followMetadata(tab: FactorTab): void {
  wiring?.abort()
  wiring = new AbortController()
  // The row also tells whether this drawing is still on the page. Once it is removed, or if it was
  // never found, the listener does nothing.
  const anchor = tab.row(byManufacturerId)
  const ids = criteria.map((property) => fieldId('MetadataFactor', property))
  const follow = ({ target }: Event): void => {
    if (!anchor?.isConnected || !ids.includes((target as Element).id)) return
    // Looked up at each change, since the user may have chosen another method since the wiring.
    // Number lets '2' and 2 count as equal, and a missing method becomes NaN, which equals
    // nothing.
    const method = ratePage().data.costRateFactors.CalculationFactor?.selectedLacquerMethod
    if (Number(method) !== lacquerMethods.MANUFACTURER_SPECIFIC.intKey) return
    // Both criteria must pass singleChoice for prices to be asked for; if one fails, the costs
    // shown are removed.
    if (criteria.every(singleChoice)) eventManager.handleManufMaterialCosts(tab)
    else removeMaterialCosts(tab)
  }
  // The capture phase passes the document even for change events that do not bubble, and comes
  // before the listeners on the field itself.
  document.addEventListener('change', follow, { capture: true, signal: wiring.signal })
}

export function wireMaterial(tab: FactorTab, { hasLacquerMaterialByManufucturer: hasPrices }: LacquerModel): void {
  if (!hasPrices) doWithoutPrices(tab)
  // The prices are handled first and the row is hidden after that, so a change of type does not
  // leave the option visible where there are no prices.
  tab.field('type')?.addEventListener('change', () => {
    eventManager.handleManufMaterialCosts(tab)
    if (!hasPrices) doWithoutPrices(tab)
  })
  if (ratePage().data.mobileMode) hideStalePrices(tab)
  followMetadata(tab)
}
