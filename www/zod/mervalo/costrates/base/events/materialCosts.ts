/** The manufacturer's prices of the material hang on the lacquer type, the additions, the brand and the vehicle type. */
import { createElement, markup } from '../../../../global/markup.ts'
import { reportFailure } from '../../../../global/reportFailure.ts'
import { message } from '../../../../global/zavInstance.ts'
import { manufMaterials } from '../constants.ts'
import { fieldId, fieldOf } from '../names.ts'
import { postToPage } from '../page/setActions.ts'
import { ratePage } from '../page/types.ts'
import type { MaterialPrice, MaterialPrices } from '../records.ts'
import { labelText } from '../rows/elements.ts'
import { controlsOf } from '../rows/hierarchyControls.ts'
import type { FactorTab } from '../tab/factorTab.ts'
import { isActivityPage } from '../tab/fields.ts'
import type { Descriptor } from '../types.ts'
import { getTextValue, isNumeric } from '../values.ts'
import { restoreInherited } from './restoring.ts'

export const byManufacturerId = 'repairWageLacquerMaterialByManufacturer'
export const flatPercentId = 'repairWageLacquerMaterialFlatPercRate'

/** The field takes a price of the user's own; that of the manufacturer stands behind it. */
export const materialRow = (tab: FactorTab, id: string, price: MaterialPrice | undefined, isOpen: boolean) =>
  tab.number(id, {
    msgKey: price?.label ?? `vehicleRepair.lbl.${id}`,
    classL: 'increaseIndentGlas',
    classE: `${isOpen ? '' : 'readOnly '}virtualKeyboard float`,
    readOnly: !isOpen,
    spanText: price && `${labelText('materialManufListPrice')} ${getTextValue({ value: price.value, id })}`,
  })

interface State {
  /** Counts the removals of the rows: a reply is wanted only until the next. */
  turn: number
  /** Of the rows that come and go. */
  ids: Set<string>
  /** What a field held when its row went, by its property and the manufacturer's price behind it. */
  typed: Map<string, string>
  /** Those of the rows that stood there last. */
  prices: Partial<MaterialPrices>
}

const states = new WeakMap<FactorTab, State>()

function startState(tab: FactorTab): State {
  const listed = tab.additionalData.lacquerManufMaterial
  const prices = Object.fromEntries(manufMaterials.filter((id) => tab.row(id)).map((id) => [id, listed?.[id]]))
  return { turn: 0, ids: new Set(manufMaterials), typed: new Map(), prices }
}

function stateOf(tab: FactorTab): State {
  if (!states.has(tab)) states.set(tab, startState(tab))
  return states.get(tab)!
}

/** In place of the manufacturer's price, where the user has typed one without knowing that. */
const unlisted = ''

const listPriceOf = (field: Element): HTMLElement | null | undefined =>
  field.closest('.rateInput')?.querySelector<HTMLElement>('.inputSpanText')

const keyOf = ({ id }: Element, listPrice: string | null | undefined): string => `${id} ${listPrice}`

const priceFields = (tab: FactorTab): HTMLInputElement[] => [...stateOf(tab).ids].flatMap((id) => tab.field(id) ?? [])

/** The new rows may never come: the user may leave first, or the request fail. */
function keepInRecord(tab: FactorTab, ids: Iterable<string>): void {
  const record = ratePage().data.costRateFactors[tab.prefix] ?? {}
  const form = ratePage().fulfillFactors(true)[tab.prefix] ?? {}
  for (const id of ids) if (id in record) record[id] = isNumeric(form[id]) ? form[id] : null
}

export function removeMaterialCosts(tab: FactorTab): void {
  // The phone can't ask for new rows, and without them the prices would count unseen.
  if (ratePage().data.mobileMode) return
  const state = stateOf(tab)
  state.turn += 1
  for (const field of priceFields(tab)) state.typed.set(keyOf(field, listPriceOf(field)?.textContent), field.value)
  keepInRecord(tab, state.ids)
  const anchor = tab.row(byManufacturerId)
  anchor?.removeAttribute('hidden')
  anchor?.parentElement?.querySelector('.materialPricesMissing')?.remove()
  tab.removeRows([...state.ids])
}

/** A row that was there before keeps its lock and its place in the hierarchy. */
function emptyRow(tab: FactorTab, id: string, price: MaterialPrice | undefined): Descriptor {
  const earlier = tab.getVData().find((descriptor) => descriptor.id === id) ?? {}
  const isOpen = Boolean(tab.field(byManufacturerId)?.checked)
  const row = Object.assign(earlier, materialRow(tab, id, price, isOpen), { show: true })
  const record = ratePage().data.costRateFactors[tab.prefix] ?? {}
  // Only what the record holds is read back.
  record[id] ??= null
  tab.factor[id] = row.blocked || tab.isBlocked(id) ? record[id] : null
  return row
}

/** A price of the user's own stays for as long as that of the manufacturer does, or was typed for want of one. */
function showPrices(tab: FactorTab, anchor: HTMLElement, prices: Partial<MaterialPrices>): void {
  const state = stateOf(tab)
  const rows = Object.entries(prices).map(([id, price]) => emptyRow(tab, id, price))
  for (const { id } of rows) state.ids.add(id)
  state.prices = prices
  anchor.hidden = false
  tab.addRows(anchor, rows)
  for (const field of priceFields(tab)) {
    const held = [unlisted, listPriceOf(field)?.textContent].map((price) => state.typed.get(keyOf(field, price)))
    field.value ||= held.find((value) => value !== undefined) ?? ''
  }
  restoreInherited(rows.map(({ id }) => fieldId(tab.prefix, id)).filter((id) => controlsOf(id).inherit?.checked))
}

function showNewPrices(tab: FactorTab, anchor: HTMLElement, prices: MaterialPrices): void {
  showPrices(tab, anchor, prices)
  for (const field of priceFields(tab)) stateOf(tab).typed.delete(keyOf(field, unlisted))
}

/** Own prices count, so they must be in sight. Those of the manufacturer are for another paint. */
function showEarlierPrices(tab: FactorTab, anchor: HTMLElement): void {
  const { prices, typed } = stateOf(tab)
  showPrices(tab, anchor, prices)
  for (const field of priceFields(tab)) {
    const listPrice = listPriceOf(field)
    if (!listPrice) continue
    listPrice.hidden = true
    const forget = (): void => void (listPrice.textContent = unlisted)
    if (typed.has(keyOf(field, unlisted))) forget()
    field.addEventListener('change', forget)
  }
  const notice = createElement(markup`<li class="rateRow materialPricesMissing"><span class="rateInput" role="status">
    ${message('vehicleRepair.lbl.materialPricesMissing')}
    <button type="button" class="webButton">${message('mervalo.btn.retry')}</button></span></li>`)
  notice.querySelector('button')!.addEventListener('click', () => handleManufMaterialCosts(tab))
  anchor.after(notice)
}

/** The choice must not stay on an option that is out of sight. */
function hideOption(tab: FactorTab, anchor: HTMLElement): void {
  anchor.hidden = true
  if (tab.field(byManufacturerId)?.checked) tab.field(flatPercentId)?.click()
}

const chosenIn = (select: HTMLSelectElement | null): string[] =>
  [...(select?.selectedOptions ?? [])].map(({ value }) => value)

/** Of the metadata tab; empty unless exactly one is chosen. */
export function singleChoice(property: 'brands' | 'vehicleTypes'): string {
  const chosen = chosenIn(fieldOf<HTMLSelectElement>('MetadataFactor', property))
  return chosen.length === 1 ? chosen[0]! : ''
}

export function handleManufMaterialCosts(tab: FactorTab): void {
  const { data, calculationWithoutLacquerLogic } = ratePage()
  const [anchor, lacquerType] = [tab.row(byManufacturerId), tab.field('type')?.value]
  removeMaterialCosts(tab)
  if (!anchor || !lacquerType || lacquerType === calculationWithoutLacquerLogic || data.mobileMode) return

  const { turn } = stateOf(tab)
  const isWanted = (): boolean => turn === stateOf(tab).turn && anchor.isConnected
  const context = data.currentCRSelection?.contexts?.[0]
  postToPage<MaterialPrices | null>('onLacquerTypeChange', {
    lacquerType,
    vehicletypeInMeta: singleChoice('vehicleTypes'),
    manufacturerInMeta: singleChoice('brands'),
    addition: JSON.stringify(chosenIn(tab.field<HTMLSelectElement>('addition'))),
    currentContext: context ? JSON.stringify(context) : '',
  })
    .then((prices) => {
      if (!isWanted()) return
      if (prices && Object.keys(prices).length > 0) showNewPrices(tab, anchor, prices)
      else if (isActivityPage()) hideOption(tab, anchor)
    })
    .catch((error: unknown) => {
      if (isWanted()) showEarlierPrices(tab, anchor)
      reportFailure(error)
    })
}
