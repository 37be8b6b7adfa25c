/*
 * Turns the block names that a repair code calls for into markup, starts the events of each block
 * once it is on the page, and stores its values on submit. A name that has a descriptor goes to
 * the input helper; other names are looked up in `ownBlocks`, whose entries mostly hand on to
 * methods of the panel. `getDataPerRc` supplies the list of names for drawing and starting as well
 * as for submitting. Chapters share the `chapterOpen` flag of the panel: opening one closes the
 * former, and the code that draws the list closes the last.
 */
import { markup, noMarkup, type Markup } from '../../../../global/markup.ts'
import { use } from '../../../../modules.ts'
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import type { MessageString } from '../../../model/fields.ts'
import { layoutData } from '../../../model/layoutData.ts'
import { descriptorOf } from '../../../util/inputHelper/descriptors.ts'
import { blocksOf, lacquerBlocksWithoutPart, lacquerBlocksWithPart } from './blockLists.ts'
import { createCavityUndercoat, startCavityUndercoat } from './cavityUndercoat.ts'
import { startDamageSelection } from './damageSelection.ts'
import { startDentRemoval, startParkingDents } from './dents.ts'
import { startTitle } from './title.ts'
import type { Members, PositionDetailPanel } from './types.ts'

/**
 * Keyed by block name. The ids carry no input prefix, which is why `checkChapter` searches inside
 * the panel's own element.
 */
const chapters: Record<string, [id: string, title: MessageString]> = {
  titleMeasures: ['zidAdExtSelMeasures', 'zozavarudu.lbl.measuresTitle'],
  titleWork: ['zidAdExtSelWork', 'vehicleRepair.lbl.detail.work'],
  titlePart: ['zidAdExtSelPart', 'vehicleRepair.lbl.detail.part'],
  titleAdditionalCosts: ['zidAdExtSelAdditionalCots', 'vehicleRepair.lbl.protocol.additionalCosts'],
  titleMaterial: ['zidAdExtSelMaterial', 'zozavarudu.lbl.maintenanceMaterialsLabel'],
  titleLacquer: ['zidAdExtSelLacquer', 'vehicleRepair.lbl.detail.lacquer'],
  titleOther: ['zidAdExtSelOther', 'vehicleRepair.lbl.detail.other'],
  blankTitle: ['zidAdBlankLabel', ''],
}

interface Block {
  draw(panel: PositionDetailPanel, mandatory: boolean): Markup
  /** Once all blocks are on the page. */
  start?(panel: PositionDetailPanel): void
  submit?(panel: PositionDetailPanel): void
}

const titleBlock = (name: string): Block => ({ draw: (panel) => panel.createTitleBlock(name), start: startTitle })

/**
 * The blank chapter gets no check, so it stays visible even when it holds no fields.
 */
const chapterBlock = (name: string, id: string, chapterTitle: MessageString): Block => ({
  draw: (panel) => panel.openChapter(id, chapterTitle),
  start: name === 'blankTitle' ? undefined : (panel) => panel.checkChapter(id),
})

/** Everything that the panel draws by itself; all other names are fields. */
const ownBlocks: Record<string, Block> = {
  title: titleBlock('title'),
  titleWithPriceInfo: titleBlock('titleWithPriceInfo'),
  ...Object.fromEntries(
    Object.entries(chapters).map(([name, [id, chapterTitle]]) => [name, chapterBlock(name, id, chapterTitle)]),
  ),
  dentRemoval: { draw: (panel) => panel.createDentRemoval(), start: startDentRemoval },
  parkingDents: { draw: (panel) => panel.createParkingDents(), start: startParkingDents },
  cavityUndercoat: { draw: createCavityUndercoat, start: startCavityUndercoat },
  damageSelection: {
    draw: (panel, mandatory) => panel.createDamageSelection(mandatory),
    start: startDamageSelection,
    submit: (panel) => panel.submitDamageSelection(),
  },
  wear: {
    draw: (panel) => panel.createWear(panel.position.wearGroup),
    submit: (panel) => panel.submitWear(),
  },
}

/**
 * A trailing `*` marks a mandatory input: `price*` gives `['price', true]`, and `price` gives
 * `['price', false]`.
 */
const parse = (block: string): [name: string, mandatory: boolean] =>
  block.endsWith('*') ? [block.slice(0, -1), true] : [block, false]

/** The app has no server to ask. */
function startLookUp(panel: PositionDetailPanel, fieldName: string): void {
  if (!panel.part || layoutData.isMobile) return
  // Needs an explicit `false`; a part whose `noDefPrice` is undefined starts no comparison.
  if (fieldName === 'workTimeWarning' && panel.part.noDefPrice === false) panel.requestCostComparision()
  // The cavity button needs the answer too, as it marks protection that the work already includes.
  if (fieldName === 'defaultWorkTime' || fieldName === 'cavityUndercoat') panel.requestWorkInformation()
}

export const blocks: Members<
  | 'getDataPerRc'
  | 'getDataPerRcLacquerManual'
  | 'getDataPerRcLacquerWithPart'
  | 'createBlock'
  | 'addEventsForBlock'
  | 'submitRcDataBlock'
  | 'openChapter'
  | 'closeChapter'
  | 'checkChapter'
> = {
  getDataPerRc(repairCode) {
    if (repairCode !== 'L' && repairCode !== 'M') return blocksOf(repairCode, this.isAustriaWindshield)
    // A process number of 0 counts as missing here, so such a position gets the blocks without
    // part.
    return this.position.processNumber ? this.getDataPerRcLacquerWithPart() : this.getDataPerRcLacquerManual()
  },
  getDataPerRcLacquerManual() {
    const method = activityRelatedData.getLacquerMethod()
    const names = lacquerBlocksWithoutPart(method)
    if (names) return names
    use('zod.util.dialogHelper').showMessage(
      `*Unsupported lacquer method ${method}`,
      'vehicleRepair.message.errorTitle',
    )
    // Callers loop over the list, so an unknown method leaves an empty panel after the message
    // instead of an exception.
    return []
  },
  getDataPerRcLacquerWithPart: () => lacquerBlocksWithPart(activityRelatedData.getLacquerMethod()),

  createBlock(block) {
    const [name, mandatory] = parse(block)
    // Runs while the markup is still being built, so the element of this block isn't on the page
    // yet.
    startLookUp(this, name)
    // Descriptors win over `ownBlocks`. `addEventsForBlock` and `submitRcDataBlock` decide in the
    // same order, and all three must agree, or a block would be drawn in one way and stored in
    // another.
    if (descriptorOf(name)) {
      const { inputPrefix, position, part, positionsByRc } = this
      return use('zod.util.inputHelper').createFieldHtml(name, inputPrefix, position, {
        part,
        relatedPositions: positionsByRc,
        mandatory,
      })
    }
    const own = ownBlocks[name]
    if (own) return own.draw(this, mandatory)
    // Names that start with `validate` draw nothing. Any other unknown name shows up as text in
    // the panel.
    return name.startsWith('validate') ? noMarkup : markup`${name} not implemented!`
  },

  addEventsForBlock(block) {
    const [name, mandatory] = parse(block)
    if (!descriptorOf(name)) {
      // Blocks without `start`, and names that are unknown, are passed over silently.
      ownBlocks[name]?.start?.(this)
      return
    }
    const { inputPrefix, position, part, positionsByRc: relatedPositions, dialogInstance: dialog } = this
    use('zod.util.inputHelper').initField(name, inputPrefix, position, { part, relatedPositions, mandatory, dialog })
  },

  submitRcDataBlock(block) {
    // The star has to be cut off here as well, or no descriptor would be found. The mandatory mark
    // itself isn't handed on.
    const [name] = parse(block)
    const { inputPrefix, position, part, positionsByRc } = this
    if (descriptorOf(name))
      use('zod.util.inputHelper').submitField(name, inputPrefix, position, { part, relatedPositions: positionsByRc })
    else ownBlocks[name]?.submit?.(this)
  },

  openChapter(chapterId, chapterTitle) {
    // Must come before the flag is set, because `closeChapter` resets it to false. The first
    // chapter has nothing to close.
    const former = this.chapterOpen && this.closeChapter()
    this.chapterOpen = true
    const text = use('zod.util.formattingHelper').formatMessageEscaped(chapterTitle)
    return markup`${former}<div id="${chapterId}" class="zidAdExtSelChapter"><div class="zidAdExtSelTitle">${text}</div>`
  },
  // `initContents` also calls this after the last block, so the flag is false again when the panel
  // is next drawn.
  closeChapter() {
    this.chapterOpen = false
    return markup`</div>`
  },
  /** A chapter without fields is hidden; fields that are only hidden for now keep it. */
  checkChapter(chapterId) {
    // `^=` compares the start of the whole class attribute, so the row class has to stand first in
    // it; suffixes of it match too.
    const chapter = this.element.querySelector<HTMLElement>(`#${chapterId}`)
    if (chapter && !chapter.querySelector('[class^="zidAdExtSelInputRow"]')) chapter.hidden = true
  },
}
