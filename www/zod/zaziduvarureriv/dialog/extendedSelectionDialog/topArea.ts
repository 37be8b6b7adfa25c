/*
 * Builds the code list and the side button, by which part and code are chosen without tabs, and
 * keeps them in line with the panel shown. A change in either ends in selectTabByTopSelection,
 * which first has the open panel take over its input. If that fails, both controls return to the
 * part and code still shown; otherwise the chosen tab or the list of works appears. The markup of
 * createTopArea must be in the document before bindTopArea runs.
 */
import { createElement, markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import type { CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { Dvn, Maybe } from '../../model/records.ts'
import { ignoreChoice } from '../../util/dialogHelper/questions.ts'
import { addInfoButtons } from './infoPanels.ts'
import { nameOf, noLacquerBadge } from './names.ts'
import { offeredCodes } from './offer.ts'
import { find, showTab, shownSides, sideOf } from './parts.ts'
import { statesOf } from './states.ts'
import { bothSides, dialog, type ExtendedSelectionDialog } from './types.ts'

/**
 * Looked up on each use, since fillCodeList replaces the element.
 */
const codeList = () => find<HTMLSelectElement>('zidAdExtSelRcDropdown')
const sideButton = () => find<HTMLButtonElement>('zidAdExtSelSide')

/**
 * Without a part, or for a side without codes, the list is empty.
 */
const codesOf = (dvn: Dvn | null): CodeOrGroup[] =>
  dvn === null ? [] : offeredCodes(dvn, dialog[`rcs${sideOf(dvn)}`] ?? [])

const createCodeList = (dvn: Dvn | null, chosen: string): Markup =>
  use('zod.util.inputHelper').createRepairCodeSelection('zidAdExtSelRcDropdown', null, {
    value: chosen,
    mandatory: true,
    rcs: codesOf(dvn),
    defaultValue: '',
  })

function describe(dvn: Maybe<Dvn>): Markup {
  const side = sideOf(dvn)
  const name = dialog.partCount === 2 && ` ${message(`zozavarudu.lbl.${side === 'Left' ? 'left' : 'right'}`)}`
  return markup`${dvn}${name}${noLacquerBadge(dialog[`rcs${side}`])}`
}

/** How the side button names the side; it names none until the user has said which one is meant. */
const marks = { Left: '0', Right: '1' } as const

/** The controls for the entry that is shown. */
export function createTopArea(): Markup {
  const { startInputRow, endInputRow } = use('zod.util.inputHelper')
  const { dvnLeft, dvnRight, partCount } = dialog
  const isPair = partCount === 2
  // For a pair whose side is open, the codes of the left part fill the list if shownSides reports
  // it, but the description beside the button stays empty.
  const first = isPair && dialog.side ? dialog[`dvn${dialog.side}`] : shownSides().left ? dvnLeft : dvnRight
  const [left, right] = [message('zozavarudu.lbl.left'), message('zozavarudu.lbl.right')]
  const button =
    isPair &&
    markup`<button type="button" id="zidAdExtSelSide" class="zidAdExtSelSideCheckbox" data-checked="${dialog.side ? marks[dialog.side] : ''}"><span>${left}</span><span>${right}</span></button>`
  // updateRcSelections fills these lines later and finds them by this id.
  const chosen = (dvn: Maybe<Dvn>) => dvn && markup`<span id="zidAdExtSelectedRcs${dvn}"></span>`
  const separator = dvnLeft && dvnRight && markup`<span class="zidAdExtSelectedRcsSeparator"> / </span>`
  return markup`${startInputRow('zidAdExtSelRc', 'vehicleRepair.lbl.repairCode', { inputId: 'zidAdExtSelRcDropdown' })}${createCodeList(first, '')}${endInputRow()}
    ${startInputRow('zidAdExtSelSide', isPair ? 'zozavarudu.lbl.side' : 'zozavarudu.lbl.extentOfDamage.dataGrid.header.number')}${button}<span id="zidAdExtSelSideDesc" class="zidAdExtTopSelInfo">${(!isPair || dialog.side !== null) && describe(first)}</span>${endInputRow()}
    ${startInputRow('zidAdExtSelectedRcs', separator ? 'zozavarudu.lbl.selectedRcs.sides' : 'zozavarudu.lbl.selectedRcs')}${chosen(dvnLeft)}${separator}${chosen(
      dvnRight,
    )}${endInputRow()}
    <div id="zidAdExtSelBtnsPopup" class="zidAdExtSelBtnsPopup"></div>`
}

/** For the next part of the same drawing. */
export function rememberSide(): void {
  if (dialog.side && dialog.group) layoutData.namedSide = { group: dialog.group, side: dialog.side }
}

const codeRow = () => find('zidAdExtSelRcRow')

/**
 * The row must exist already; only the side button may be missing, as it is for a single part.
 */
export function bindTopArea(): void {
  // The list is drawn anew for each side.
  codeRow()?.addEventListener('change', () => dialog.onChangeRc())
  ignoreChoice(codeRow())
  // While the side is open this stores "null", which equals no part number, so the first
  // fillCodeList draws the list anew.
  codeRow()!.dataset.dvn = String(dialog.getPopupDvn())
  // A click on the button itself gives index -1 and thus undefined, so onChangeSide falls back to
  // its default and flips the side. With Right chosen, a click on the first name gives 'Left'; a
  // click on the second does nothing.
  sideButton()?.addEventListener('click', ({ target }) => {
    // Its names stand in this order. A key means neither of them.
    const touched = bothSides[[...sideButton()!.children].indexOf(target as Element)]
    // Whoever touches the side that is chosen wants to be sure of it.
    if (!touched || touched !== dialog.side) dialog.onChangeSide(touched)
  })
}

/**
 * Without a side button this does nothing, so dialog.side stays as it is for a single part.
 */
function switchSide(dvn: Dvn): void {
  const button = sideButton()
  if (!button) return
  const wasKnown = dialog.side !== null
  dialog.side = sideOf(dvn)
  button.dataset.checked = marks[dialog.side]
  // The comment beside it belongs to one part.
  if (!wasKnown) addInfoButtons()
}

/** Offers the codes of a part, and shows the chosen one if the part has it. */
function fillCodeList(dvn: Dvn, chosen: string): void {
  // The row remembers for which part the list was drawn, and only another part causes a new one.
  const row = codeRow()
  if (!row) return
  // A list that stays keeps the cursor.
  if (row.dataset.dvn !== String(dvn)) codeList()?.replaceWith(createElement(createCodeList(dvn, '')))
  row.dataset.dvn = String(dvn)
  // A code that the other part does not offer falls back to the empty entry: 'hail' stays chosen
  // only if the new list has it.
  codeList()!.value = codesOf(dvn).includes(chosen) ? chosen : ''
  tickCodeList()
}

/** The list tells what is selected, too, since there are no tabs beside it. */
export function tickCodeList(): void {
  const dvn = dialog.getPopupDvn()
  if (!codeList() || dvn === null) return
  const states = statesOf(dvn)
  for (const option of codeList()!.options) {
    const name = option.value ? nameOf(option.value) : message('zozavarudu.lbl.repairCodes.all')
    // '1' and '+' both get a tick; an entry without a state counts as '0'.
    const isTicked = (states.get(option.value)?.checked ?? '0') !== '0'
    option.text = isTicked ? `✓ ${name}` : name
  }
}

export const topArea = {
  getPopupDvn() {
    // Null for a pair until a side is named; callers take that as "not decided yet".
    if (dialog.partCount === 2) return dialog.side && dialog[`dvn${dialog.side}`]
    return shownSides().left ? dialog.dvnLeft : dialog.dvnRight
  },

  onChangeRc: () => dialog.selectTabByTopSelection(),

  // Without an argument it goes to the other side, and from an open choice to Left. The part on
  // that side must exist.
  onChangeSide(side = dialog.side === 'Left' ? 'Right' : 'Left') {
    const other = dialog[`dvn${side}`]
    // Read before the list may be replaced below.
    const chosen = codeList()?.value ?? ''
    switchSide(other!)
    fillCodeList(other!, chosen)
    dialog.selectTabByTopSelection()
    // Comes last because a refused panel sets the side back; what is remembered is the side that
    // stands in the end.
    rememberSide()
  },

  selectTabByTopSelection() {
    const dvn = dialog.getPopupDvn()
    const chosen = codeList()?.value ?? ''
    const { selDvn, selRc } = dialog
    // An empty choice differs from a null selRc, so choosing no code for the shown part still goes
    // on.
    if (dvn === null || (dvn === selDvn && chosen === selRc)) return
    if (!dialog.submitDetailPanel()) {
      switchSide(selDvn!)
      fillCodeList(selDvn!, selRc!)
      return
    }
    if (chosen) showTab(dvn, chosen)
    else {
      // Has to come before _updatePartInfo, which takes the list's value from selRc, now null.
      dialog.noTabActive()
      dialog._updatePartInfo(dvn)
    }
    dialog.checkInfoPanelSide()
  },

  _updatePartInfo(dvn) {
    // Parts that belong to neither side of the dialog are ignored.
    if (!dvn || (dvn !== dialog.dvnLeft && dvn !== dialog.dvnRight)) return
    switchSide(dvn)
    fillCodeList(dvn, dialog.selRc ?? '')
    const text = find('zidAdExtSelSideDesc')
    if (text) setMarkup(text, describe(dvn))
  },
} satisfies Partial<ExtendedSelectionDialog>
