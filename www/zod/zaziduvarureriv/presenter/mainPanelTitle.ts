/*
 * Builds the title bar once and afterwards only shows, hides, marks and greys what is in it,
 * according to `layoutData`. Which buttons exist, when they show and what they do comes from lists
 * in another module; the layout turns the placeholders into buttons. A resize is the full pass: it
 * updates title and buttons first and then gives the title the width that is left. An update alone
 * doesn't measure again. Before the bar is initialized, both return without doing anything.
 */
import '../css/toolbars.css'
import { markup, setMarkup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { use } from '../../modules.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData, type Tab } from '../model/layoutData.ts'
import type { PanelPresenter } from '../model/records.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { setStatus } from '../util/toolbarHelper.ts'
import {
  drawingButtons,
  isDrawingShown,
  resultSwitches,
  saveOnPhone,
  skipButtons,
  textButtons,
} from './mainPanelTitle/buttons.ts'
import { canSkipGroups, groupList, isGroupChooser, isGroupShown, offeredGroups } from './mainPanelTitle/groupList.ts'

interface MainPanelTitle extends PanelPresenter {
  element: HTMLElement | null
  addButtons(): void
  updateButtons(): void
  /** Opens the construction groups below the title. */
  showConstGrpDropdown(): void
  _onClickMobileHandler(): void
}

/**
 * Looked up at each call and not on loading, so the layout may be registered after this module has
 * been loaded.
 */
const layout = () => use('zod.view.mainLayout')
const byId = (id: string): HTMLElement | null => document.getElementById(id)

function setShown(id: string, isShown: boolean): void {
  if (isShown) layout().showPanel(byId(id))
  else layout().hidePanel(byId(id))
}

/**
 * The text for "group" appears only while no group is shown, as an invitation to choose one. A tab
 * that is missing here, other than hail, leaves the last title standing.
 */
const tabTitles: Partial<Record<Tab, string>> = {
  zone: 'vehicleRepair.lbl.zoneGraphics',
  group: 'zozavarudu.lbl.changeConstructionGroup',
  damageScope: 'zozavarudu.lbl.extentOfDamageWindowTitle',
  invalidProcesses: 'vehicleRepair.lbl.invalidProcesses',
  activityRelatedData: 'vehicleRepair.lbl.activityRelatedData',
  maintenance: 'vehicleRepair.lbl.maintenance',
  calcResult: 'vehicleRepair.lbl.mobile.calcPreview',
  repairManuals: 'vehicleRepair.lbl.repairManuals',
  manualTable: 'vehicleRepair.lbl.manualTable',
}

/** Undefined leaves the title as it is. */
function findTitle(): string | undefined {
  const { selectedTab, currentGroup, currentHailGroup } = layoutData
  const { groupNamesById } = vehicleDependentData
  if (isGroupShown()) return formattingHelper.getNameWithConstructionTime(groupNamesById[currentGroup] ?? '')
  // A hail group without a name, such as 10001 in the tests, gets the general title for hail.
  if (selectedTab === 'hail') return groupNamesById[currentHailGroup] ?? message('vehicleRepair.lbl.hail')
  const key = selectedTab && tabTitles[selectedTab]
  return key ? message(key) : undefined
}

function updateTitle(): void {
  const text = findTitle()
  // Set as text and not as markup, because names of groups may contain angle brackets, as in "Door
  // <left>".
  if (text !== undefined) byId('zidAdMainTitleText')!.textContent = text
}

/**
 * A mode without a button, such as "multiImg", matches none of these, and then all three lose
 * their mark.
 */
const modeOfButton = { btnMultiSel: 'multi', btnRectSel: 'square', btnPolySel: 'poly' }

function markSelectionMode(): void {
  for (const [id, mode] of Object.entries(modeOfButton))
    setStatus(byId(id), layoutData.selectionMode === mode ? 'selected' : null)
}

/** The arrows tell which group they lead to. */
function nameSkipTargets(): void {
  // Must come first: the lines below take it for granted that the list of groups is there. They
  // also rely on the order of `skipButtons`, the previous group first (-1) and then the next (1).
  // Without a neighbour the title is empty.
  if (!isGroupShown() || !canSkipGroups()) return
  for (const [index, { id }] of skipButtons.entries())
    byId(id)!.title = groupList()!.getSkipGroup(index === 0 ? -1 : 1)?.name ?? ''
}

function updateTextButtons(): void {
  for (const { id, isShown, isPossible } of textButtons) {
    setShown(id, isShown())
    const button = byId(id)!
    // Only a plain false greys the button; one without a condition always stays possible. The
    // `disabled` attribute is not used, so clicks still arrive at the handler.
    const isImpossible = isPossible?.() === false
    button.ariaDisabled = isImpossible ? 'true' : null
    if (isImpossible) button.dataset.disabled = '1'
    else delete button.dataset.disabled
  }
}

/** The zone drawing beside a group has a title with a button of its own. */
const isHailBeside = (): boolean => layout().sideBySide && layoutData.selectedTab === 'hail'

/**
 * The flags are cleared before the panels are laid out anew, so that the layout already finds them
 * off.
 */
function closeSideBySide(): void {
  layoutData.sideBySideEnabledHail = false
  layoutData.sideBySideEnabled = false
  layout().resizePanels()
  use('zod.controller.mainEventController').updateButtons()
}

/** In fewer pixels a title that is cut tells nothing. */
const leastTitle = 64

/**
 * An empty element that only holds the position and the id, until `initTitleButton` is called with
 * that id.
 */
const place = ({ id }: { id: string }) => markup`<span id="${id}"></span>`

/** The bar above the main area: what it shows, and the commands for that. */
export const mainPanelTitle: MainPanelTitle = {
  element: null,

  initialize(element) {
    mainPanelTitle.element = element
    mainPanelTitle.addButtons()
  },

  addButtons() {
    const element = mainPanelTitle.element!
    // The switches get a place only in this variant. An update still goes through all of them, so
    // in the others `byId` finds null and hands that to the layout.
    const switches = configurationData.isSolvenra() ? resultSwitches : []
    setMarkup(
      element,
      markup`${skipButtons.map(place)}
        <span id="zidAdMainTitleText" class="zidAdTitleText" role="heading" aria-level="1" data-title="">...</span>
        <span id="zidAdMainTitleDDArrow"></span>
        <div class="zidAdTitleButtons">
          <span id="zidAdTitleZoomButtons">${drawingButtons.map(place)}</span>
          ${switches.map(place)}
          ${textButtons.map(
            ({ id, text, isSave }) =>
              markup`<button type="button" id="${id}" class="${isSave ? 'zidAdActionSaveBtn' : 'zidAdActionBtn'}">${message(text)}</button>`,
          )}
          <span id="zidAdTitleClose"></span>
        </div>`,
    )
    // Called without its object from here on, so `initTitleButton` must not rely on `this`.
    const { initTitleButton } = layout()
    for (const { id, icon, title, click } of [...skipButtons, ...drawingButtons, ...switches])
      initTitleButton(id, icon, title, click)
    const openGroups = (): void => mainPanelTitle.showConstGrpDropdown()
    initTitleButton(
      'zidAdMainTitleDDArrow',
      'btnMenuShow',
      'zozavarudu.tt.showConstructionGroups',
      openGroups,
    )?.classList.add('zidAdTitleDropdownArrow')
    initTitleButton('zidAdTitleClose', 'btnWindowClose', 'offlineClient.eventList.dialogClose', closeSideBySide)
    // These are complete buttons in the markup already and need only their click.
    for (const { id, click } of textButtons) byId(id)!.addEventListener('click', click)
    layout().addTooltipEvents(element)
  },

  updateButtons() {
    if (!mainPanelTitle.element) return
    updateTitle()
    for (const { id, isShown } of [...skipButtons, ...drawingButtons, ...resultSwitches]) setShown(id, isShown())
    setShown('zidAdTitleZoomButtons', isDrawingShown())
    markSelectionMode()
    nameSkipTargets()
    updateTextButtons()
    setShown('zidAdTitleClose', isHailBeside())
  },

  resize() {
    const { element } = mainPanelTitle
    if (!element) return
    // The bar stands at the top, whatever side its classes named before.
    element.classList.remove('zidAdToolbarBottom', 'zidAdToolbarLeft', 'zidAdToolbarRight')
    element.classList.add('zidAdToolbarTop')
    // What is shown at the right decides how much room the title has.
    mainPanelTitle.updateButtons()
    const isChooser = isGroupChooser()
    // The arrow takes up room too, so this has to be settled before the widths are added up.
    setShown('zidAdMainTitleDDArrow', isChooser)
    const title = byId('zidAdMainTitleText')!
    title.className = isChooser ? 'zidAdTitleDropdown' : 'zidAdTitleText'
    title.dataset.title = isChooser ? message('zozavarudu.tt.showConstructionGroups') : ''
    // Assigned as a property, so that each resize replaces the handler instead of adding one more.
    // Null takes it away when there is nothing to choose.
    title.onclick = isChooser ? () => mainPanelTitle.showConstGrpDropdown() : null
    const others = [...element.children].filter((child) => child !== title)
    const taken = others.reduce((width, other) => width + (other as HTMLElement).offsetWidth, 0)
    // With a bar of 800 pixels and 300 taken by the others, 494 are left for the title. It never
    // gets below 0, even when the buttons alone are too wide.
    const room = Math.max(0, element.clientWidth - taken - 6)
    title.style.maxWidth = `${room}px`
    // Measured after the new width is set, because only then does it show whether the text is cut.
    // A short title that fits stays visible even in fewer than 64 pixels. Opacity leaves the
    // element in its place.
    title.style.opacity = room < leastTitle && title.scrollWidth > title.clientWidth ? '0' : ''
  },

  showConstGrpDropdown() {
    const title = byId('zidAdMainTitleText')!
    const { left, top, right } = layout().calcOffsetsInMainPanel(title)
    const buttonSize = layout().getToolbarButtonSize()
    // Relies on the width that resize() has set; without it the result is not a number. With 494
    // pixels and a button of 32 the list gets 520. With 100 the sum is 126, and if `right` is 150,
    // the list gets 126 - 32 + 150 - 6 = 238.
    const room = Math.trunc(Number.parseFloat(title.style.maxWidth)) + buttonSize - 6
    // Below a short title the list may go on to the right.
    const width = room < 300 ? Math.min(300, room - buttonSize + right - 6) : room
    layout().showConstGroupDropdown(left, top + title.offsetHeight, width, offeredGroups())
  },

  _onClickMobileHandler: saveOnPhone,
}

/**
 * Gives this name its type for the module lookup; it registers nothing at run time.
 */
declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.mainPanelTitle': typeof mainPanelTitle
  }
}
