/*
 * Builds the dialog's HTML and gives its regions their places. createHtml writes the regions once,
 * those for images and comment hidden; resize then measures the content, lets layOut work out the
 * boxes and transfers them to the elements. It runs on a change of size and also when a panel is
 * toggled, as visibility follows from the boxes. The measured tab width is left on the dialog.
 */
import { markup } from '../../../global/markup.ts'
import { use } from '../../../modules.ts'
import { browserData } from '../../model/browserData.ts'
import type { GraphicEntry } from '../../model/records.ts'
import { layOut, type Box, type Region } from './layout.ts'
import { find, shownSides } from './parts.ts'
import { createTopArea } from './topArea.ts'
import { dialog, type ExtendedSelectionDialog } from './types.ts'

/**
 * An "@" in the description separates two names: "A@B" becomes "A / B". The warning sign marks an
 * entry that the current paint method doesn't allow.
 */
const nameOf = (entry: GraphicEntry): string =>
  `${dialog.isInvalidLacquerMethod(entry) ? '\u26A0 ' : ''}${(entry.desc ?? '').replace('@', ' / ')}`

const ids: Record<Region, string> = {
  parts: 'zidAdExtSelPartsPanel',
  top: 'zidAdExtSelRcPopup',
  left: 'zidAdExtSelRcsLeft',
  right: 'zidAdExtSelRcsRight',
  detail: 'zidAdExtSelDetail',
  info: '',
  note: 'zidAdExtSelNote',
}

/**
 * The keys of a box are CSS properties, so `top: 38` becomes "38px". Without a box the region is
 * hidden and keeps its former style. An element that doesn't exist, such as the part list for a
 * single entry, is passed over.
 */
function place(id: string, box: Box | undefined): void {
  const region = find(id)
  if (!region) return
  region.hidden = !box
  if (box) for (const [side, pixels] of Object.entries(box)) region.style.setProperty(side, `${pixels}px`)
}

export const regions = {
  createHtml() {
    const { entries, entryIdx } = dialog
    const { startInputRow, createDropdown, endInputRow } = use('zod.util.inputHelper')
    const list = 'zidAdExtSelPartSelection'
    const parts =
      entries.length > 1 &&
      markup`<div id="zidAdExtSelPartsPanel" class="zidAdExtSelParts">${startInputRow('zidAdExtSelEntries', 'zozavarudu.lbl.partselection', { inputId: list })}${createDropdown(list, { value: entryIdx, entries: entries.map((entry, index) => [index, nameOf(entry)]) })}${endInputRow()}</div>`
    return markup`${parts}
      <div id="zidAdExtSelRcPopup" class="zidAdExtSelRcPopup">${createTopArea()}</div>
      <div id="zidAdExtSelRcsLeft" class="zidAdExtSelRcsLeft"></div>
      <div id="zidAdExtSelDetail" class="zidAdExtSelDetail zidAdForm"></div>
      <div id="zidAdExtSelRcsRight" class="zidAdExtSelRcsRight"></div>
      <div id="zidAdExtSelGallery" class="zidAdExtSelGallery" hidden></div>
      <div id="zidAdExtSelComment" class="zidAdExtSelComment" hidden><label
        id="zidAdExtSelCommentLabel" for="zidAdExtSelCommentText"></label><textarea
        id="zidAdExtSelCommentText" class="zidAdExtSelCommentText" maxlength="3900"></textarea></div>
      <div id="zidAdExtSelNote" class="zidAdExtSelNote"></div>`
  },

  resize() {
    const { $dialog: content, partLeft, showGallery, showComment, tabWidthDef, tabWidthSmall } = dialog
    // While the dialog waits there is nothing to place.
    if (!content || !find('zidAdExtSelDetail')) return
    const sides = shownSides()
    const { tabWidth, boxes } = layOut({
      ...sides,
      width: content.clientWidth,
      height: content.clientHeight,
      tabWidthDef,
      tabWidthSmall,
      touch: browserData.touch,
      hasParts: dialog.entries.length > 1,
      hasNote: Boolean(partLeft?.note),
      hasInfo: showGallery !== null || showComment !== null,
    })
    dialog.tabWidth = tabWidth
    // 'info' is missing here because two elements share its box; the next two lines give it to the
    // one that is open.
    for (const region of ['parts', 'top', 'left', 'right', 'detail', 'note'] as const) place(ids[region], boxes[region])
    place('zidAdExtSelGallery', showGallery ? boxes.info : undefined)
    place('zidAdExtSelComment', showComment ? boxes.info : undefined)

    const isSmall = tabWidth === tabWidthSmall
    for (const id of [ids.left, ids.right]) find(id)?.classList.toggle('zidAdExtSelRcsSmall', isSmall)
    const marks = ['zidAdExtSelDetailLeftRight', 'zidAdExtSelDetailLeft', 'zidAdExtSelDetailRight']
    // Both sides give the first mark, the left alone the second, the right alone the third.
    // Without tabs `mark` is false, which equals none of the names, so the loop removes all three.
    const mark = tabWidth > 0 && marks[sides.left && sides.right ? 0 : sides.left ? 1 : 2]
    for (const id of [ids.detail, 'zidAdExtSelGallery', 'zidAdExtSelComment'])
      for (const name of marks) find(id)?.classList.toggle(name, name === mark)

    // These measure or fill their regions, so they follow once the new sizes are set.
    dialog.detailPanel?.resize()
    dialog.galleryHelper?.showGallery()
    dialog.scrollHelperLeft?.updateScrollButtons()
    dialog.scrollHelperRight?.updateScrollButtons()
  },
} satisfies Partial<ExtendedSelectionDialog>
