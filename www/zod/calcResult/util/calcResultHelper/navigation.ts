/** What stands above the result: the choice of its type and of the blocks that are shown. */
import { createElement, markup } from '../../../global/markup.ts'
import type { ResultData, ResultTypeName } from '../../model/records.ts'
import { blockAt, currentTypeOf, isShown, treeOf } from './blocks.ts'
import { addChoice, addDropdown, clickRadio, type Option } from './choices.ts'
import { renderCalculationResultData } from './messages.ts'
import { renderer } from './state.ts'

const typeLabel = 'vehicleRepair.lbl.calcType'
/**
 * The order here is the order of the buttons. A type is offered only if the data has a result
 * under its name.
 */
const types: [ResultTypeName, string][] = [
  ['common', 'vehicleRepair.lbl.calcType.common'],
  ['optimized', 'vehicleRepair.lbl.calcType.optimization'],
  ['glass', 'vehicleRepair.lbl.calcType.glass'],
  ['extension', 'vehicleRepair.lbl.calcType.extension'],
  ['spo', 'vehicleRepair.lbl.calcType.spoCalculation'],
]

const filterLabel = 'zozavarudu.lbl.extendDamage.PositionSelectionFilter'
/**
 * The key is what renderer.currentFilter holds, and the block is the path that must be shown for
 * the filter to be offered. "risk" and "ext" share a label, which offeredFilters sorts out.
 */
const filters: [key: string, label: string, block: string][] = [
  ['spares', 'vehicleRepair.lbl.spares', 'Parts'],
  ['addCosts', 'vehicleRepair.lbl.additionalCosts', 'AdditionalCosts'],
  ['work', 'vehicleRepair.lbl.remuneration', 'Work'],
  ['lacquer', 'vehicleRepair.lbl.lacquering', 'Lacquer'],
  ['surchDisc', 'vehicleRepair.lbl.surchargeDiscountTitle', 'SurchargesAndDiscounts'],
  ['risk', 'vehicleRepair.lbl.repareCostsExtension', 'RiskExtension'],
  ['ext', 'vehicleRepair.lbl.repareCostsExtension', 'PossibleExtension'],
  ['sum', 'vehicleRepair.lbl.summary', 'Summary'],
]

/**
 * The path may lead into nested blocks, with dots between the names. Without a type the current
 * one is used.
 */
export const hasBlock = (data: ResultData, path: string, type?: string | null): boolean =>
  isShown(blockAt(treeOf(data, type ?? currentTypeOf(data)), path.split('.')))

/**
 * Keeps the floating copy in step when the choice was made in the navigation. Setting the value
 * fires no change event, so the popup does not choose again. Without a popup nothing happens.
 */
function showInPopup(prefix: string, ending: string, value: string): void {
  const dropdown = document.querySelector<HTMLSelectElement>(`#${prefix}ResultPopup #${prefix}${ending}`)
  if (dropdown) dropdown.value = value
}

export function renderTypeSelection(
  { big, small }: { big: Element; small: Element },
  element: HTMLElement,
  prefix: string,
  data: ResultData,
  rebuild: (element: HTMLElement, prefix: string, data: ResultData) => void,
): void {
  const options = types.filter(([type]) => data[type])
  // A single type leaves nothing to choose, so neither buttons nor drop-down are made.
  if (options.length < 2) return
  addChoice(big, small, {
    groupId: `${prefix}TypeSel`,
    name: `${prefix}CalcTypeSel`,
    dropdownId: `${prefix}CalcTypeDrop`,
    labelKey: typeLabel,
    options,
    current: currentTypeOf(data),
    choose(type) {
      // Taken before the rebuild, which can replace the focused control. The ids are built from
      // prefix and value, so the new control is found under the same id.
      const focused = element.contains(document.activeElement) ? document.activeElement!.id : ''
      // Must be set before the rebuild, which gets its type only through the data.
      data.currentCalculationResult = type
      showInPopup(prefix, 'CalcTypeSelDrop', type)
      rebuild(element, prefix, data)
      // The arrow keys go on from the control that has just been made anew.
      document.getElementById(focused)?.focus({ preventScroll: true })
    },
  })
}

/** Two filters of one name go by the titles of their blocks. */
function offeredFilters(data: ResultData): Option[] {
  const offered = filters.filter(([, , block]) => hasBlock(data, block))
  return offered.map(([key, label, block]) => {
    // Only filters that are offered together can clash. If "risk" stands alone it keeps the common
    // label, but beside "ext" each of them takes its block title.
    const isAmbiguous = offered.some(([otherKey, other]) => other === label && otherKey !== key)
    const title = isAmbiguous && blockAt(treeOf(data), [block])?.lblBlockTitle
    // The star goes before wording that is already finished, in place of a message key. A block
    // without a title keeps the shared label.
    return [key, title ? `*${title}` : label]
  })
}

export function renderFilter(big: Element, small: Element, scroll: Element, prefix: string, data: ResultData): void {
  const offered = offeredFilters(data)
  const hasChoice = offered.length > 1
  // Runs before the return below, because the filter is shared state and outlives the data it was
  // chosen for. If "risk" was chosen and the data now has no such block, the filter falls back to
  // "complete", even where no choice is drawn.
  if (!hasChoice || !offered.some(([key]) => key === renderer.currentFilter)) renderer.currentFilter = 'complete'
  if (!hasChoice) return
  addChoice(big, small, {
    groupId: `${prefix}Filter`,
    name: `${prefix}Filter`,
    dropdownId: `${prefix}FilterDrop`,
    labelKey: filterLabel,
    options: [['complete', 'vehicleRepair.lbl.complete'], ...offered],
    current: renderer.currentFilter,
    // Draws only the scrolled part again, so the navigation and its focus stay as they are. The
    // filter has to be set first, since the drawing reads it from the renderer.
    choose(filter) {
      renderer.currentFilter = filter
      showInPopup(prefix, 'FilterDrop', filter)
      renderCalculationResultData(scroll, prefix, data)
      scroll.scrollTop = 0
    },
  })
}

/** On a narrow screen the buttons would take several lines, however high it is. */
const hasRoomForButtons = ({ clientHeight, clientWidth }: Element): boolean => clientHeight > 600 && clientWidth >= 720

export function resizeCalcResult(element: Element, big: HTMLElement, small: HTMLElement, scroll: HTMLElement): void {
  const navigation = hasRoomForButtons(element) ? big : small
  // addChoice fills both navigations together, so an empty big one means that there is no choice
  // and both are hidden.
  const shown = big.hasChildNodes() ? navigation : null
  big.hidden = shown !== big
  small.hidden = shown !== small
  // Measured after the hidden flags are set, since a hidden element has no height. A navigation of
  // 40 pixels leaves calc(100% - 40px).
  scroll.style.height = `calc(100% - ${shown?.offsetHeight ?? 0}px)`
}

/**
 * Searched anew for each use, because a rebuild can have replaced the buttons since the popup was
 * drawn.
 */
const radiosNamed = (name: string) => [...document.querySelectorAll<HTMLInputElement>(`input[name="${name}"]`)]

/** The choices of the navigation once more, floating at the upper right of the calculation. */
export function renderPopup(element: Element, prefix: string, data: ResultData): void {
  const popup = createElement(markup`<div id="${prefix}ResultPopup" class="calcResultPopup"></div>`)
  // Takes its options from the radio buttons in the document, so the navigation has to be there
  // first. The labels are already worded and get the star. A name without buttons adds no
  // drop-down.
  function offer(name: string, id: string, labelKey: string, current: string | null): void {
    const options = radiosNamed(name).map(({ value, labels }): Option => [value, `*${labels![0]!.textContent}`])
    if (options.length > 0)
      addDropdown(popup, { id, labelKey, options, current, choose: (value) => clickRadio(radiosNamed(name), value) })
  }
  // Both dropdown ids are the ones that showInPopup looks for.
  offer(`${prefix}CalcTypeSel`, `${prefix}CalcTypeSelDrop`, typeLabel, currentTypeOf(data))
  offer(`${prefix}Filter`, `${prefix}FilterDrop`, filterLabel, renderer.currentFilter)
  if (!popup.hasChildNodes()) return
  const chapter = document.getElementById('calcResult_calculation') ?? element
  const { top, left } = chapter.getBoundingClientRect()
  // The 200 pixels are counted back from the right edge of the chapter: with left 100 and a width
  // of 900 the popup starts at 800.
  Object.assign(popup.style, { top: `${top + 1}px`, left: `${left + chapter.clientWidth - 200}px` })
  element.append(popup)
}
