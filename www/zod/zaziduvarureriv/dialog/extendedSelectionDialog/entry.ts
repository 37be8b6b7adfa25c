import { setMarkup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { dialogOf } from '../../../global/dialog.ts'
import { loaded, use } from '../../../modules.ts'
import { REMOTE_HELPER } from '../../controller/calculationController/controller.ts'
import type { CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'
import { browserData } from '../../model/browserData.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { Dvn, Maybe, PositionGroup, SelectablePart } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { scrollButtonHelper } from '../../util/scrollButtonHelper.ts'
import { findPanel } from '../detailPanels.ts'
import { addInfoButtons, closeInfoPanels } from './infoPanels.ts'
import { clearDetail, copiesOf, find, isCode, partOf, showTab, toDvn } from './parts.ts'
import { bindTopArea, createTopArea } from './topArea.ts'
import { bothSides, dialog, type ExtendedSelectionDialog, type Side } from './types.ts'

const ofEntry = { Left: { dvn: 'dvn', rcs: 'rcsLeft' }, Right: { dvn: 'dvn2', rcs: 'rcsRight' } } as const

function takeSide(side: Side): void {
  const entry = dialog.entries[dialog.entryIdx]
  const dvn = toDvn(entry?.[ofEntry[side].dvn])
  const part = dvn === null ? null : (selectablePartsData.partsByDvn[dvn] ?? null)
  const codes = [...(entry?.[ofEntry[side].rcs] ?? [])]
  // Without its data a part can't be replaced.
  if (!part && codes.includes('E')) codes.splice(codes.indexOf('E'), 1)
  dialog[`dvn${side}`] = dvn
  dialog[`part${side}`] = part
  dialog[`rcs${side}`] = dvn === null ? null : selectablePartsData.getAdditionalRepairCodes(codes, part)
}

/** One record may stand for a left and a right part. */
function isPair({ partLeft, partRight }: ExtendedSelectionDialog): boolean {
  if (!partLeft || !partRight) return false
  return partLeft === partRight || ((partLeft.dvnRight ?? null) !== null && partLeft.dvnRight === partRight.dvnRight)
}

function drawColumn(side: Side): void {
  const column = find(`zidAdExtSelRcs${side}`)!
  const dvn = dialog[`dvn${side}`]
  column.replaceChildren()
  column.classList.toggle('zidAdExtSelTouched', dialog.partCount === 2 && dialog.side === side)
  dialog[`scrollHelper${side}`] = null
  if (dvn === null) return
  copiesOf(dvn)
  const label = isPair(dialog) ? message(`zozavarudu.lbl.${side === 'Left' ? 'left' : 'right'}`) : null
  setMarkup(column, dialog.createRcs(dvn, dialog[`rcs${side}`] ?? [], side, label))
  dialog.updateRcSelections(dvn)
  loaded('zod.view.mainLayout')?.addTooltipEvents(column)
  const area = find(`zidAdExtSelScrollRCs${side}`)!
  dialog[`scrollHelper${side}`] = scrollButtonHelper.getInstance(area, 'zidAdScrollExtSel', true)
}

/** Never makes a dialog narrower that the user has widened. Those of the app fill the screen anyway. */
function widen(): void {
  const widget = dialogOf(dialog.$dialog!)
  if (!widget || browserData.mobileMode) return
  const { clientWidth } = document.documentElement
  const wanted = Math.min(550 + dialog.tabWidthDef * dialog.partCount, clientWidth - 10)
  const { width, height } = widget.frame.getBoundingClientRect()
  if (width < wanted) widget.setSize(wanted, height)
}

/** The selected group of a part, if it has fields to show here. */
function ownGroup(dvn: Maybe<Dvn>): PositionGroup | null {
  const group = dvn ? copiesOf(dvn).group : 'default'
  if (group === 'hail') return findPanel('hailPosDetails')?.getHailMethods() ? group : null
  return group === 'goodwill' && !browserData.mobileMode && findPanel('opelGoodwillPosDetails') ? group : null
}

/** The side that the user means comes first. */
const sidesInOrder = (): readonly Side[] => (dialog.side === 'Right' ? bothSides.toReversed() : bothSides)

/** A group that the part doesn't offer leads to the repair that comes closest. */
const showOffered = (dvn: Dvn, name: CodeOrGroup): void =>
  showTab(dvn, isCode(name) || dialog.getTabElem(dvn, name) ? name : '/')

/** With room for both sides nobody takes the one for the other. */
const isSideOpen = (): boolean => dialog.partCount === 2 && dialog.side === null && dialog.tabWidth === 0

function showHailTab(dvns: readonly Dvn[]): void {
  const dvn =
    dvns.find((own) => own === dialog.selDvn) ??
    dvns.find((own) => ownGroup(own) === 'hail') ??
    (isSideOpen() ? undefined : dvns.find((own) => dialog.hailPossible[own]))
  if (dvn) showOffered(dvn, 'hail')
  else dialog.noTabActive()
}

/** What the caller asked for, else what the user will most likely want to see. */
function showFirstTab(): void {
  const { selDvn, selRc, firstExistingPos } = dialog
  const { namedSide } = layoutData
  const dvns = sidesInOrder()
    .map((side) => dialog[`dvn${side}`])
    .filter((dvn) => dvn !== null)
  if (dialog.type === 'hail') return showHailTab(dvns)
  if (selDvn && selRc && dvns.includes(selDvn)) {
    const group = ownGroup(selDvn)
    // The positions of a group carry "I" as well.
    return showOffered(selDvn, group && selRc === 'I' ? group : selRc)
  }
  const [first, second] = dvns
  const [ofFirst, ofSecond] = [ownGroup(first), ownGroup(second)]
  const existing = toDvn(firstExistingPos?.processNumber)
  // Who points at one side of the car doesn't ask for the work on the other.
  const isOneMeant = dialog.partCount === 2 && dialog.side !== null
  if (ofFirst) showTab(first!, ofFirst)
  else if (existing && (!isOneMeant || existing === first)) showTab(existing, firstExistingPos!.repairCode!)
  else if (ofSecond && !isOneMeant) showTab(second!, ofSecond)
  else if (isSideOpen() && namedSide && namedSide.group === dialog.group) dialog.chooseSide(namedSide.side)
  else dialog.noTabActive()
}

/** The entry whose parts are shown; another one may have been chosen whose parts are still on the way. */
let shownEntry = 0
/** Only the latest choice is still wanted when its parts arrive. */
let choices = 0
const partList = () => find<HTMLSelectElement>('zidAdExtSelPartSelection')

function goToEntry(index: number): void {
  dialog.entryIdx = index
  const list = partList()
  if (list) list.value = String(index)
  dialog.setPartDataFromEntry()
}

function drawEntry(): void {
  const top = find('zidAdExtSelRcPopup')
  if (top) setMarkup(top, createTopArea())
  bindTopArea()
  dialog.initializePart()
}

const isComplete = (): boolean => bothSides.every((side) => dialog[`dvn${side}`] === null || dialog[`part${side}`])

/** The parts of the former entry must not be touched any more, since their names and sides are gone. */
function showWaiting(): void {
  dialog.resize()
  for (const side of bothSides) find(`zidAdExtSelRcs${side}`)?.replaceChildren()
  find('zidAdExtSelRcPopup')?.replaceChildren()
  setMarkup(clearDetail(), use('zod.util.dialogHelper').createWaitHtml())
}

async function loadParts(): Promise<void> {
  const { $dialog: content, entryIdx: index } = dialog
  const choice = choices
  const dvns = bothSides
    .filter((side) => !dialog[`part${side}`])
    .map((side) => dialog[`dvn${side}`])
    .filter((dvn) => dvn !== null)
  const answer = await zavInstance
    .ajaxCall<{ parts?: Maybe<SelectablePart[]> }>(
      { componentName: REMOTE_HELPER, action: 'getFullPartDataForDvns', dvns },
      { dataType: 'json', cache: false },
    )
    // The page has told the user.
    .catch(() => null)
  if (answer?.parts) selectablePartsData.addParts(answer.parts)
  if (dialog.$dialog !== content || choices !== choice) return
  goToEntry(answer?.parts ? index : shownEntry)
  drawEntry()
}

export const entry = {
  setPartDataFromEntry() {
    for (const side of bothSides) takeSide(side)
    dialog.partCount = dialog.rcsLeft?.length && dialog.rcsRight?.length ? 2 : 1
  },

  initializePart() {
    shownEntry = dialog.entryIdx
    Object.assign(dialog, { detailPanel: null, position: null, firstExistingPos: null })
    widen()
    for (const side of sidesInOrder()) drawColumn(side)
    addInfoButtons()
    // The room decides what stands where the fields will be.
    dialog.resize()
    showFirstTab()
    const note = find('zidAdExtSelNote')
    if (note) note.textContent = String(dialog.partLeft?.note ?? '')
    if (dialog.type === 'hail') dialog.selectPartGroup()
    dialog.resize()
  },

  onChangePart() {
    const index = Number(partList()!.value)
    if (!dialog.submitDetailPanel()) {
      partList()!.value = String(dialog.entryIdx)
      return false
    }
    choices += 1
    Object.assign(dialog, { detailPanel: null, selDvn: null, selRc: null })
    closeInfoPanels()
    goToEntry(index)
    if (isComplete() || browserData.mobileMode) drawEntry()
    else {
      showWaiting()
      void loadParts()
    }
    return true
  },

  getSelectedPart: () => (dialog.selDvn ? partOf(dialog.selDvn) : null),

  selectPartGroup() {
    const groups = dialog.getSelectedPart()?.constGrps ?? []
    if (groups.length === 0 || groups.includes(layoutData.currentGroup)) return
    const group = vehicleDependentData.getFirstGroupForPart(dialog.getSelectedPart()!)
    if (group) use('zod.controller.mainEventController').constructionGroupSelected(group)
  },
} satisfies Partial<ExtendedSelectionDialog>
