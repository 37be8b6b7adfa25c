/** What can be done with the selected hit. */
import '../../css/queries.css'
import { openDialog } from '../../../global/dialog.ts'
import { createElement, markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { isMissingOnDevice } from '../../dialog/partSearchDialog/hits.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import { layoutData } from '../../model/layoutData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, GroupKey, RepairPosition } from '../../model/records.ts'
import { dialogHelper } from '../../util/dialogHelper.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { hitButtons } from './selection.ts'
import { find, partSearch, type PartSearch } from './types.ts'

const coordinator = () => use('zod.controller.mainEventController')

/** It has no drawing to load. */
const groupWithoutData = -1

interface Point {
  x: number
  y: number
}

function centreOf({ id }: { id: string }): Point {
  // Measured in the window, like clientX and clientY of a mouse event, so either can place the
  // menu. A button at left 100 and 48 wide gives x = 124.
  const { left, top, width, height } = find(id).getBoundingClientRect()
  return { x: left + width / 2, y: top + height / 2 }
}

/** Lets the user choose when several groups show the part, and says whether they do. */
function offerGroups({ x, y }: Point, onShown: () => void): boolean {
  const { selDvn, selGroups, element } = partSearch
  // False tells the caller to go on with the single group. After true it has to stop, as onShown
  // does the rest.
  if (!selGroups || selGroups.length < 2) return false
  coordinator().constructionGroupSelection(selDvn, selGroups, element, { x, y }, onShown)
  return true
}

/**
 * Tries three ways in turn: a choice among several groups, the one selected group, and no group at
 * all. In the last case a part missing on the device brings a message, and the panel stays open.
 */
function openPart(dvn: Dvn, menuPlace: Point): void {
  const { selGroup } = partSearch
  // Runs as a callback once a group is there, so the panel stays open until then.
  const open = (group: GroupKey): void => {
    partSearch.close()
    coordinator().showExtendedPartSelectionByDvn(null, group, dvn)
  }
  // The current group is read inside the callback, because the user's choice decides it.
  if (offerGroups(menuPlace, () => open(layoutData.currentGroup))) return
  if (selGroup) coordinator().constructionGroupSelected(selGroup, dvn, null, () => open(selGroup))
  else if (isMissingOnDevice(dvn)) dialogHelper.showMessage('zozavarudu.lbl.partSearch.notInDrawings', null)
  else open(0)
}

/** A pair has both names in one text. */
const description = (): string | undefined => partSearch.selDesc?.replace('@', ' / ')

function storedManual(name: string): RepairPosition | undefined {
  // A position marked as removed is still found, but counts as absent.
  const position = positionsData.findPosition(inputTypes.MANUAL, null, name, 'E')
  return position && position.internalState !== positionsData.STATE_REMOVED ? position : undefined
}

function askAboutExisting(position: string, add: () => void, edit: () => void): void {
  const text = 'vehicleRepair.lbl.addManPosExists'
  // The key serves for the question, and with .add or .edit behind it for the labels of the
  // buttons.
  const title = formattingHelper.formatMessage(text, [position])
  const content = createElement(markup`<div class="saveConfDialog"><p>${title}</p></div>`)
  for (const [name, choose] of Object.entries({ add, edit })) {
    const line = createElement(
      markup`<p><button type="button" class="zidAdButton zidAdSubDlgBtn">${message(`${text}.${name}`)}</button></p>`,
    )
    // The handler may use prompt although it is assigned further down, since no click can come
    // before the dialog is open.
    line.firstElementChild!.addEventListener('click', () => {
      prompt.close()
      choose()
    })
    content.append(line)
  }
  const prompt = openDialog({ content, title, resizable: false })
}

export const jumps = {
  doubleclick(event) {
    // The kind of hit follows from what is set: first a part with a number, then a name alone,
    // then a group. The Enter key passes no event, so the menu opens at the add button instead.
    const { selDvn, selGroup, selPartNos } = partSearch
    const name = description()
    if (selDvn) openPart(selDvn, event ? { x: event.clientX, y: event.clientY } : centreOf(hitButtons.add))
    else if (name) {
      // Adding would change data, so nothing happens here and the panel stays open.
      if (configurationData.readOnly) return
      partSearch.close()
      coordinator().showAddManualDialog(name, selPartNos)
    } else if (selGroup === groupWithoutData) {
      // This group is set directly and the panels are laid out again, without going through the
      // coordinator.
      partSearch.close()
      layoutData.currentGroup = selGroup
      use('zod.view.mainLayout').resizePanels()
    } else partSearch.showPartGroup()
  },

  showPartGroup() {
    const { selGroup, selDvn } = partSearch
    // With several groups, close is handed over to run once one is shown. The type test lets group
    // 0 through, which a test for truth would turn away.
    if (offerGroups(centreOf(hitButtons.show), partSearch.close) || typeof selGroup !== 'number') return
    partSearch.close()
    coordinator().constructionGroupSelected(selGroup, selDvn)
  },

  openExtendedSelection() {
    if (partSearch.selDvn) openPart(partSearch.selDvn, centreOf(hitButtons.add))
  },

  openManualInput() {
    // Taken before the question is asked, so a later selection does not change what the answer
    // adds.
    const { selPartNos } = partSearch
    const name = description()
    if (!name) return
    partSearch.close()
    const open = (chosen: string): void => coordinator().showAddManualDialog(chosen, selPartNos)
    // Without a stored position of that name there is nothing to ask. Otherwise the user chooses
    // between a further one, whose name comes from checkManualDescription, and editing the stored
    // one.
    if (!storedManual(name)) return open(name)
    askAboutExisting(
      name,
      () => open(positionsData.checkManualDescription(name, 'E', false)),
      () => {
        // A save may have replaced or removed it since the question.
        const stored = storedManual(name)
        if (stored) coordinator().showEditDialog(stored)
        else open(name)
      },
    )
  },
} satisfies Partial<PartSearch>
