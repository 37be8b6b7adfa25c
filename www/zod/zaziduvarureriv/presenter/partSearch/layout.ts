/** Which blocks of the panel show, and where it stands. Its height follows from the blocks. */
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { typeNames } from '../../dialog/partSearchDialog/requests.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { lock } from '../../view/mainLayout/popups.ts'
import { find, isOpen, partSearch } from './types.ts'

/**
 * Keyed by the values of `partSearch.state`, which place() uses as the index, so a further state
 * needs a width here too.
 */
const widths = { input: 340, result: 800 }
const greatestHeight = 500
/** Up to this width the hits are cards, which need all the height that there is. */
const phoneWidth = 600
const margin = 3
/** What is left beside the panel would show only pieces of the buttons there. */
const narrowestRest = 48

/**
 * The keys are element ids, and resize() hides each one whose value is false. The search over all
 * groups is in exactly one of three phases: waiting, answered or not asked. The blocks below the
 * groups follow from that phase, so hits, waiting sign and the button to start never stand side by
 * side.
 */
function shownBlocks(): Record<string, boolean> {
  const { state, tables, searchText, currentGroup, extSearch } = partSearch
  const { allGrpsSearching: isWaiting, allGrpsSearchExecuted } = partSearch
  // The flag of an earlier answer can still be set while a further request runs, so waiting has to
  // win over it.
  const isAnswered = allGrpsSearchExecuted && !isWaiting
  const isUnasked = !isWaiting && !isAnswered
  const isInGroup = currentGroup !== null && isUnasked
  return {
    zidAdSearchPanelClear: searchText !== '' && !partSearch.element.querySelector('.zidAdBtnVirtualKeyboard'),
    zidAdSearchResult: state === 'result',
    zidAdSearchButtons: state === 'result',
    zidAdSearchConstGrps: tables.constGroups.count > 0,
    zidAdSearchNoConstGrps: tables.constGroups.count === 0,
    zidAdSearchInGrp: isInGroup && tables.inGroup.count > 0,
    zidAdSearchNoPartInGrp: isInGroup && tables.inGroup.count === 0,
    zidAdSearchAllGrpsTitle: isWaiting || (isAnswered && tables.allGroups.count > 0),
    zidAdSearchWaiting: isWaiting,
    zidAdSearchAllGrps: isAnswered && tables.allGroups.count > 0,
    zidAdSearchNoPartAllGrps: isAnswered && tables.allGroups.count === 0,
    zidAdSearchAllGrpsBtn: isUnasked,
    zidAdSearchExt: !isWaiting && extSearch === null,
    zidAdSearchExt1: /^\d{1,5}$/.test(searchText),
  }
}

/**
 * While `extSearch` is a number it must have an entry in `typeNames`, whose text is put into the
 * title.
 */
function allGroupsTitle(): string {
  const { extSearch } = partSearch
  if (extSearch === null) return message('zozavarudu.lbl.partSearch.allGrps')
  return formattingHelper.formatMessage('zozavarudu.lbl.partSearch.extSearchDesc', [message(typeNames[extSearch]!)])!
}

/** Over the field of the toolbar, as far as the main panel has room for that. */
function place(): void {
  const layout = use('zod.view.mainLayout')
  const { windowWidth, windowHeight } = layout
  const box = layout.calcOffsetsInMainPanel(document.querySelector<HTMLElement>('.zidAdMainSearch'))
  const whole = windowWidth - 2 * margin
  const wanted = widths[partSearch.state]
  // With the 340 of the input state, a window of 390 has 384 between the margins. The 44 left over
  // are too few, so the panel takes all 384. At 400 there are 54 left, and it stays at 340.
  const width = whole - wanted < narrowestRest ? whole : wanted
  const top = Math.max(0, box.top - 4)
  // The upper bound keeps the left edge in the window: with 1000 and a panel of 800, `right` is at
  // most 197, which leaves 3 on the left.
  const right = Math.max(margin, Math.min(box.right - 4, windowWidth - width - margin))
  const room = windowHeight - top - 10
  // A window 1000 wide and 700 high with the panel at 40 has room for 650, so the limit is 500
  // less both margins, 494. At a width of 600 it would be 644.
  const height = (windowWidth > phoneWidth ? Math.min(greatestHeight, room) : room) - 2 * margin
  Object.assign(partSearch.element.style, {
    top: `${top}px`,
    right: `${right}px`,
    width: `${width}px`,
    maxHeight: `${height}px`,
  })
  layout.showPanel(lock(partSearch.close))
}

export function resize(): void {
  if (!isOpen()) return
  for (const [id, isShown] of Object.entries(shownBlocks())) find(id).hidden = !isShown
  find<HTMLButtonElement>('zidAdSearchPanelBtn').disabled = partSearch.searchText === ''
  find('zidAdSearchAllGrpsTitle').textContent = allGroupsTitle()
  place()
  // Read last, because a hidden element measures 0 and the width set by place() can change how its
  // text wraps. The padding keeps a row that is scrolled into view that far above the lower edge.
  find('zidAdSearchResult').style.scrollPaddingBottom = `${find('zidAdSearchMore').offsetHeight}px`
}
