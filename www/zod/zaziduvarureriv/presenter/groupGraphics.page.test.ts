/*
 * Runs the presenter of the group drawing against a real panel element, with the event coordinator
 * and the dialogs replaced by mocks. The presenter is one shared object, so the setup before a
 * test puts its state back, gives it a new panel and registers one group with a drawing. The tests
 * then go two ways: they call the presenter and look at the SVG it leaves in the panel, or they
 * act as the user and read the arguments that reach the coordinator mocks. Context menu, tooltip
 * and price text are compared as strings, so the escaping of part names is checked along with the
 * content.
 */
import { beforeEach, expect, test, vi, type Mock } from 'vitest'
import { markup } from '../../global/markup.ts'
import { at, createPanel, drawing, group, prepareGroup, standIn } from '../../testing/vehicleDrawing.ts'
import '../css/graphics.css'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { graphicsData } from '../model/graphicsData.ts'
import { layoutData } from '../model/layoutData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { GraphicEntry } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { formattingHelper } from '../util/formattingHelper.ts'
import type { MainEventController } from '../controller/mainEventController.ts'
import type { ContextMenuEntry } from '../util/contextMenuHelper.ts'
import { groupGraphics } from './groupGraphics.ts'

let coordinator: Record<string, Mock>
beforeEach(() => {
  coordinator = prepareGroup()
  standIn('zod.util.formattingHelper', formattingHelper)
  standIn('zod.controller.positionsController', { createSelInfo: () => markup`<i>E</i>` })
  standIn('zod.dialog.quickSelectionDialog', {})
  standIn('zod.dialog.processInfo', {})
  configurationData.resetToDefaults()
  browserData.mobileMode = false
  vi.spyOn(activityRelatedData, 'getLacquerMethod').mockReturnValue('euro')
  // The method 'euro' needs the letter 'e', which 'eh' holds, so no part is ruled out until a test
  // takes the letter away.
  for (const part of Object.values(selectablePartsData.partsByDvn)) part!.lacquerMethods = 'eh'
  // The two keys match the material codes 80011 and 8011. Other message keys have no text here,
  // which shows in the menu test as an empty name before the bracket.
  globalThis.zavInstance = {
    messages: { 'mervalo.lbl.werkStoff80011': 'Glass', 'mervalo.lbl.werkStoff8011': 'High voltage' },
  } as unknown as typeof zavInstance
  // initialize sets only the element and the viewer. Were displayed and currentGroup left from an
  // earlier test, display would take the group for already drawn and return before drawing into
  // the new panel.
  Object.assign(groupGraphics, { currentGroup: null, displayed: false, loading: false })
  groupGraphics.initialize(createPanel())
  graphicsData.addGroup(group, drawing)
})

/**
 * Sends the press and the release to the panel element itself, with the client coordinates that
 * belong to a point of the drawing.
 */
const click = (x: number, y: number) => {
  const place = at(x, y)
  for (const type of ['mousedown', 'mouseup'])
    groupGraphics.element!.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, ...place }))
}

test('a group is drawn once; asked for again, only its part blinks', () => {
  groupGraphics.display(group)
  const shown = groupGraphics.svgHelper!.$svgElement
  const spotlight = vi.spyOn(groupGraphics.svgHelper!, 'spotlightPart')
  // Same group, displayed and not loading: display takes its early return, so the SVG element
  // stays the same object and only the spotlight is called.
  groupGraphics.display(group, 21)
  expect(groupGraphics.svgHelper!.$svgElement).toBe(shown)
  expect(spotlight).toHaveBeenCalledWith(21)
  expect(layoutData.currentGroup).toBe(group)

  // The wait screen sets loading but leaves displayed true. It is loading that makes the next
  // display of the same group draw again instead of returning early.
  groupGraphics.showWaitScreen(group)
  expect(groupGraphics.element!.querySelector('#zidAdWaitGroupGraphic .zidAdThrobber')).not.toBeNull()
  groupGraphics.display(group)
  expect(groupGraphics.element!.querySelector('#ZAVID_001101')).not.toBeNull()

  groupGraphics.hide()
  expect(groupGraphics.element!.querySelector('#ZAVID_001101')).toBeNull()
  // hide clears displayed but keeps currentGroup, and from that resize knows which group to draw
  // again.
  groupGraphics.resize()
  expect(groupGraphics.element!.querySelector('#ZAVID_001101')).not.toBeNull()
})

test('a position that comes while its drawing is open is marked in it, and the toolbar works on that drawing', () => {
  groupGraphics.display(group)
  const marks = () => [...groupGraphics.element!.querySelectorAll('[data-selection="S"]')].map(({ id }) => id)
  expect(marks()).toEqual([])
  positionsData.initializeData({ allPositions: [{ type: 1, processNumber: 21, repairCode: 'E' }] })
  // The position arrives after the drawing was made, so the mark appears only once the highlights
  // are updated.
  groupGraphics.updateHighlights()
  expect(marks()).toEqual(['ZAVID_001102_selection'])

  const width = () => groupGraphics.element!.querySelector('#ZAVID_001102')!.getBoundingClientRect().width
  const fitted = width()
  groupGraphics.zoomIn()
  expect(width()).toBeGreaterThan(fitted)
  groupGraphics.fitToScreen()
  expect(width()).toBeCloseTo(fitted)
  groupGraphics.startPolygonSelection()
  expect(groupGraphics.getCurrentSelectionMode()).toBe('poly')
  groupGraphics.startSquareSelection()
  expect(groupGraphics.getCurrentSelectionMode()).toBe('square')
  groupGraphics.closeSelection()
})

test('a click counts for the drawing that was clicked, not for a group without one', () => {
  groupGraphics.display(group)
  // Group 99 has no drawing: display stores it as currentGroup and returns before touching the
  // viewer. The old drawing stays on the screen, and the click must report that drawing's group,
  // not 99.
  groupGraphics.display(99)
  expect(groupGraphics.currentGroup).toBe(99)
  click(350, 150)
  const { clientX, clientY } = at(350, 150)
  expect(coordinator.graphicsPartClicked).toHaveBeenCalledWith(
    group,
    selectablePartsData.entriesByGroup[group]![102],
    clientX,
    clientY,
    false,
  )
})

/**
 * A pair: '@' parts the left name from the right one, and 'E' on both sides makes both orderable.
 * The angle brackets in the name show whether it is escaped.
 */
const wing: GraphicEntry = { dvn: 11, dvn2: 12, desc: 'Left <a> @ Right', rcsLeft: ['E'], rcsRight: ['E'] }
/**
 * Without 'E' this part gets no price entry, though it can still be selected.
 */
const bumper: GraphicEntry = { dvn: 21, desc: 'Bumper', rcsLeft: ['I'] }

/** The menu as lines, sub menus in brackets. */
const linesOf = (menu: ContextMenuEntry[]): string =>
  menu
    .map(({ message, label, submenu }) => {
      // An entry carries either a message key, of which the last segment is kept, or a finished
      // label, which is taken as it is.
      const name = message?.split('.').at(-1) ?? String(label)
      return submenu ? `${name}[${linesOf(submenu)}]` : name
    })
    .join(', ')
function menuOf(entries: GraphicEntry[]): ContextMenuEntry[] {
  // The group must be displayed first, because the menu is built with the group that the viewer
  // holds.
  groupGraphics.display(group)
  groupGraphics.showContextMenu(1, 2, [], entries)
  // The coordinator receives x, y and then the menu, hence index 2.
  return coordinator.showContextMenu!.mock.lastCall![2]
}
const view = 'view[zoomIn, zoomOut, suitToScreen]'
const extended = 'extentOfDamageGraphicalSelection'

// Two selectable parts make a sub menu, while a single one stands in the menu itself as '
// (Bumper)'; the double space in the expected lines comes from the empty message text before it.
// In the first case the price menu lists Left and Right of the wing only, as the bumper has no
// 'E'.
test.each([
  {
    name: 'several parts, both sides with a price',
    entries: [wing, bumper],
    lines: `fastPartSelectionTitle, ${extended}[Left &lt;a&gt; / Right, Bumper], determinePriceItem[Left &lt;a&gt;, Right], ${view}`,
  },
  { name: 'one part', entries: [bumper], lines: `fastPartSelectionTitle,  (Bumper), ${view}` },
  {
    name: 'in the app there is no part information',
    prepare: () => (browserData.mobileMode = true),
    entries: [wing],
    lines: `fastPartSelectionTitle,  (Left &lt;a&gt; / Right), ${view}`,
  },
  {
    name: 'in the basic edition without quick selection',
    // Both switches are needed for the bare view menu: the edition drops the selection and price
    // entries, and quickSelection false drops the first line.
    prepare: () => Object.assign(configurationData, { productVariant: 'brisklane', quickSelection: false }),
    entries: [wing],
    lines: view,
  },
])('context menu: $name', ({ prepare, entries, lines }) => {
  // Runs after the common setup, which would otherwise reset these settings, and before the menu
  // is built from them.
  prepare?.()
  expect(linesOf(menuOf(entries))).toBe(lines)
})

test('a part that the lacquer method rules out is not offered, but stays in the list that is opened', () => {
  // Only the left side loses the letter 'e', yet that rules out the whole entry 11/12.
  selectablePartsData.partsByDvn[11]!.lacquerMethods = 'h'
  const entries = [wing, bumper]
  // Index 0 is the quick selection. With the wing gone one choice is left, so it stands at index 1
  // without a sub menu.
  const choice = menuOf(entries)[1]!
  expect(String(choice.label)).toContain('Bumper')
  choice.function!(coordinator as unknown as MainEventController, choice)
  // The index counts in the full list: the bumper is at 1 there, although it is the only entry on
  // offer.
  expect(coordinator.showExtendedPartSelectionWithEntries).toHaveBeenCalledWith(null, group, entries, {
    selectedIndex: 1,
  })
})

/**
 * A tooltip with nothing to tell is null, which String turns into 'null'.
 */
const tooltip = (...entries: GraphicEntry[]) => String(groupGraphics.getMouseOverHtml([], entries))

test('the tooltip names each part once, with its positions and material', () => {
  selectablePartsData.partsByDvn[21]!.glasAttr = 'J'
  selectablePartsData.partsByDvn[41]!.materialAttr = '8011'
  // Both entries yield the key '11/12', so the second is dropped. The doubled spaces around the
  // slash arise because '@' becomes ' / ' between spaces that are already there.
  expect(tooltip(wing, wing)).toBe('<p><b>11/12</b> <i>E</i>Left &lt;a&gt;  /  Right<br></p>')
  expect(tooltip(bumper, { ...bumper, dvn: 41 })).toBe(
    '<p><b>21</b> <i>E</i>Bumper (Glass)<br></p><p><b>41</b> <i>E</i>Bumper (High voltage)<br></p>',
  )
  const manual = { dvn: 5, desc: 'Other parts', rcsLeft: ['E'] }
  // Hail parts entered by hand all share the number 5, so they are not merged.
  expect(tooltip(manual, manual)).toBe('<p>Other parts</p><p>Other parts</p>')
  expect(tooltip({ dvn: 21, desc: 'Without codes' })).toBe('null')
  // In this edition ordinary parts get no line, even the wing with its 'E'; only the manual entry
  // is left.
  configurationData.productVariant = 'brisklane'
  expect(tooltip(wing, bumper, manual)).toBe('<p>Other parts</p>')
})

test('number and price are told for a part with a position', () => {
  const part = { dvnLeft: 21, partNo: 'A<1', price: null }
  // A part number alone is not enough: with no position for part 21 the result is empty.
  expect(groupGraphics.createOemInfo(part).isEmpty).toBe(true)
  positionsData.initializeData({ allPositions: [{ type: 1, processNumber: 21, repairCode: 'E' }] })
  // The missing price shows as '-', and the '<' of the part number is escaped.
  expect(String(groupGraphics.createOemInfo(part))).toBe(`<br>${'\u00a0'.repeat(7)}A&lt;1 / -`)
})
