/*
 * Builds the view toolbar and builds it again when the layout changes. Its methods live on one
 * shared object, put together at load from the parts here and those under `viewToolbar/`, which
 * call each other through that object. `initialize` settles the switches and calls `showButtons`,
 * which empties the element, fills the scrolling area and the right group, and ends with
 * `updateButtons`. `resize` compares the layout flags remembered at the last build with the
 * current ones and either rebuilds or just sets sizes.
 */
import { createElement, markup } from '../../global/markup.ts'
import { loaded, use } from '../../modules.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import { scrollButtonHelper } from '../util/scrollButtonHelper.ts'
import { toolbarHelper } from '../util/toolbarHelper.ts'
import { addFullscreenButton, addMenuButton, addMoreButton, hasMainMenu } from './mainButtons.ts'
import { mobileToolbar } from './mobileToolbar.ts'
import { actions } from './viewToolbar/actionButtons.ts'
import { buttonStates } from './viewToolbar/buttonStates.ts'
import { calculationTotal } from './viewToolbar/calculationTotal.ts'
import { panelSwitches } from './viewToolbar/panelSwitches.ts'
import { addSearch } from './viewToolbar/searchBox.ts'
import { addTabButtons } from './viewToolbar/tabButtons.ts'
import { viewToolbar, type ViewToolbar } from './viewToolbar/types.ts'

/**
 * Looked up at each call, so the layout may be registered after this module is loaded.
 */
const layout = () => use('zod.view.mainLayout')

const menuButtonId = 'btnZidadMainMenu'

/** The menu button stays in place while the rest scrolls. */
function addStart(element: HTMLElement, scrollArea: HTMLElement): void {
  const isRevudade = configurationData.isRevudade()
  if (layoutData.hideTitleBar && !isRevudade && hasMainMenu()) {
    toolbarHelper.addSpacerLeft(element)
    addMenuButton(element, menuButtonId)
    toolbarHelper.addSpacer(element)
  } else if (!isRevudade) toolbarHelper.addSpacerLeft(scrollArea)
}

function addPositionButtons(scrollArea: HTMLElement): void {
  // The app saves by its own buttons, and a phone has no room for one more.
  if (configurationData.isSolvenra() && !browserData.mobileMode) {
    viewToolbar.addSaveButton()
    toolbarHelper.addSpacer(scrollArea)
  }
  if (configurationData.isRevudade()) return
  viewToolbar.addAddPosButton()
  toolbarHelper.addSpacer(scrollArea)
}

/**
 * Without a title bar, the total is added first on the desktop. On the phone it comes last,
 * through `refreshTbCalcResult`, because it has to stand before close buttons that must already be
 * there.
 */
function fillRightGroup(): void {
  const group = viewToolbar.rightElements!
  const { hideTitleBar } = layoutData
  if (hideTitleBar && !browserData.mobileMode) viewToolbar.addCalcResult(viewToolbar)
  if (!configurationData.isBrisklane() && !configurationData.isRevudade() && !configurationData.isSolvenra())
    viewToolbar.addLacquerSystem()
  if (!configurationData.manualMode) addSearch()
  if (browserData.mobileMode && !layoutData.customForQM3) {
    if (hideTitleBar) mobileToolbar.addCloseButtons(group)
    viewToolbar.refreshTbCalcResult()
  }
  if (hideTitleBar) addFullscreenButton(group)
}

const state = {
  element: null,
  rightElements: null,
  scrollArea: null,
  scrollButtonHelper: null,
  $calcResult: null,
  $invalidProcesses: null,
  hideTitleBar: null,
  calcResultDisplayed: false,
  selectionButtons: [],
  selectedButton: '',
  enableBtnFunctions: {},
} satisfies Partial<ViewToolbar>

const building = {
  initialize(element): void {
    viewToolbar.element = element
    // The phone uses the default object itself and ignores a saved choice. Elsewhere the choice is
    // laid over a copy of the defaults, so `{ tires: false }` changes one switch and leaves the
    // others at their defaults.
    layoutData.toolbar = browserData.mobileMode
      ? layoutData.toolbarDefaultsMobile
      : { ...layoutData.toolbarDefaults, ...layoutData.toolbar }
    viewToolbar.showButtons()
  },

  showButtons(): void {
    const element = viewToolbar.element!
    const scrollArea = createElement(markup`<div class="zidAdScrollPanel"></div>`)
    // Must come before any button is added: the add methods read the two containers from here, and
    // references into the old content have to go. The two layout flags are kept for the comparison
    // in `resize`.
    Object.assign(viewToolbar, {
      scrollArea,
      rightElements: createElement(markup`<div class="zidAdToolbarRightGroup"></div>`),
      $calcResult: null,
      $invalidProcesses: null,
      hideTitleBar: layoutData.hideTitleBar,
      calcResultDisplayed: layoutData.calcResultDisplayed,
      selectionButtons: [],
    })
    element.replaceChildren()
    element.classList.add(`zidAdToolbar${formattingHelper.capitalizeFirstLetter(layoutData.viewToolbarPos)}`)

    addStart(element, scrollArea)
    element.append(scrollArea)
    viewToolbar.scrollButtonHelper = scrollButtonHelper.getInstance(scrollArea, 'zidAdScrollToolbar', true)
    addPositionButtons(scrollArea)
    addTabButtons()
    viewToolbar.addActionButtons()
    addMoreButton(scrollArea)
    // Needs its id because `updateButtons` hides it when none of the display buttons after it is
    // shown.
    toolbarHelper.addSpacer(scrollArea, 'zidAdShowBtnSpacer')
    viewToolbar.addDisplayToggleButtons()
    element.append(viewToolbar.rightElements!)
    fillRightGroup()
    layout().addTooltipEvents(element)
    // Comes last because it finds the buttons by id in the document, and so misses those not yet
    // attached.
    viewToolbar.updateButtons()
  },

  resize(): void {
    const { element, scrollArea, rightElements, scrollButtonHelper: scrolling } = viewToolbar
    if (!element) return
    const { hideTitleBar, calcResultDisplayed } = layoutData
    // What moves between the toolbars, and the total that stands in for the result's own panel
    if (viewToolbar.hideTitleBar !== hideTitleBar || viewToolbar.calcResultDisplayed !== calcResultDisplayed) {
      viewToolbar.showButtons()
      // `showButtons` has just stored the current flags, so the second call finds them equal and
      // goes on to the measuring.
      return viewToolbar.resize()
    }
    element.classList.remove('zidAdToolbarBottom', 'zidAdToolbarLeft', 'zidAdToolbarRight')
    element.classList.add('zidAdToolbarTop')
    scrolling?.setDirection(true)
    const size = layout().getToolbarButtonSize()
    // Room for the fixed menu button, if there is one. With a size of 40 the scrolling area starts
    // at 55; in a toolbar 900 wide with a right group of 300 it is then 545 wide. A negative width
    // would be invalid and leave the old one in force, hence the lower limit of 0.
    const left = element.querySelector(`#${menuButtonId}`) ? size + 15 : 0
    Object.assign(scrollArea!.style, {
      whiteSpace: 'nowrap',
      left: `${left}px`,
      top: '0',
      width: `${Math.max(0, element.clientWidth - rightElements!.offsetWidth - left)}px`,
      height: `${size}px`,
    })
    scrolling?.updateScrollButtons()
    // The search is resized only if it is already loaded; resizing must not be what loads it.
    loaded('zod.presenter.partSearch')?.resize()
  },

  toggleFullscreen: (): void => layout().toggleFullscreen(),
} satisfies Partial<ViewToolbar>

// Fills the object that the parts import from `types.ts`, so they need not import this module.
// Where two parts share a name the later one wins, and `satisfies` checks that together they are
// complete.
Object.assign(viewToolbar, {
  ...state,
  ...building,
  ...actions,
  ...panelSwitches,
  ...buttonStates,
  ...calculationTotal,
} satisfies ViewToolbar)

export { viewToolbar }

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.viewToolbar': ViewToolbar
  }
}
