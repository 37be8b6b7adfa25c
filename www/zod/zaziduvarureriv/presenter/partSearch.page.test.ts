import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { load, provide } from '../../modules.ts'
import { element, openPage, startPage } from '../../testing/partSelectionPage.ts'
import type { FoundPart } from '../controller/mobileController/types.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { layoutData } from '../model/layoutData.ts'
import { localizationData } from '../model/localizationData.ts'
import { positionsData } from '../model/positionsData.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { answerDispatcher, spyModule, type Spies } from '../testing/coordinator.ts'
import { loadPositions, manual, openCalculation } from '../testing/positions.ts'
import { mainLayout } from '../view/mainLayout.ts'
import { partSearch } from './partSearch.ts'

/**
 * Listed in another order than the one expected on screen. Group 77 has no name in the setup and
 * is not shown, "@" parts the names of left and right, and "<b>" has to appear as text.
 */
const hits: FoundPart[] = [
  { desc: 'A film', group: 0 },
  { desc: 'Clip <b>', etn: 'C 3', partNos: 'C 3', group: 0 },
  { dvnRight: 9, desc: 'Catalogue part', group: 0 },
  { dvnLeft: 4010, desc: 'Moulding', group: 5, groups: [5, 6, 77], partNos: 'A 1,A 2' },
  { dvnLeft: 5010, dvnRight: 5011, desc: 'Left@Right', group: 6 },
]

/**
 * Kept because the tests replace the function on the shared object; it is put back after each one.
 */
const { ajaxCall } = zavInstance
let coordinator: Spies
/**
 * The search sees this very object as the group graphics, so a test changes the shown group by
 * assigning to it.
 */
let graphics: { currentGroup: number }
let calls: Record<string, unknown>[]

beforeEach(async () => {
  // A fixed size, since one test compares the size of the dialog in pixels.
  await page.viewport(1180, 820)
  openCalculation()
  openPage()
  await load('zod.util.dataTableHelper')
  coordinator = spyModule('zod.controller.mainEventController')
  graphics = { currentGroup: 5 }
  provide('zod.presenter.groupGraphics', graphics)
  provide('zod.view.mainLayout', mainLayout)
  startPage()
  browserData.mobileMode = false
  layoutData.selectedTab = 'group'
  // The names differ in case and in the spelling of the umlaut, yet "tür" has to find both "TUER
  // hinten" and "Tür vorn".
  vehicleDependentData.initializeData({
    constructionGroups: [
      { key: 6, name: 'TUER hinten' },
      { key: 5, name: 'Tür vorn', diversions: [1] },
      { key: -1, name: 'Others' },
    ],
  })
  // Group 5 is the shown one, so these parts are found without a request. Of the second part only
  // the right side, 51, can appear.
  selectablePartsData.partsByGroup[5] = [
    { dvnLeft: 52, desc: 'Türschloss', partNo: 'S 1' },
    { dvnLeft: 50, dvnRight: 51, desc: 'Türgriff links@Türgriff rechts', hideLeft: true },
  ]
  calls = answerDispatcher({ searchParts: hits })
  partSearch.initialize(element('zidAdSearch'))
})
afterEach(() => {
  // Closes messages that a test left open, as they would stay in the way of the next one.
  for (const box of document.querySelectorAll<HTMLElement>('#btnExtSelOK')) box.click()
  zavInstance.ajaxCall = ajaxCall
  localizationData.resetToDefaults()
  // The layout is real and may have started a timer, which would run on into later tests.
  // clearInterval accepts undefined, but its types do not accept null.
  clearInterval(mainLayout.resizeCheckTimer ?? undefined)
  vi.restoreAllMocks()
})

const isShown = (id: string): boolean => element(id).checkVisibility()
/**
 * Leaves out rows that are in the page but hidden, such as those of a result that is not shown at
 * the moment.
 */
const rows = (): HTMLElement[] =>
  [...document.querySelectorAll<HTMLElement>('#zidAdSearch tr[data-rowid]')].filter((row) => row.checkVisibility())
const texts = () => rows().map((row) => [...row.children].map(({ textContent }) => textContent).join('|'))
/**
 * The cells are joined without anything between them, so number and name run together, as in
 * "51Türgriff rechts".
 */
const selected = () => [...document.querySelectorAll('#zidAdSearch tr.selected')].map((row) => row.textContent)
/**
 * Gives the first cell of the row; a click on it bubbles up to the row.
 */
const row = (text: string): HTMLElement =>
  rows()
    .find((one) => one.textContent.includes(text))!
    .querySelector('td')!
/**
 * A button counts as offered when it is both visible and enabled.
 */
const offered = (): string[] =>
  ['Show', 'Add', 'AddManual'].filter((name) => {
    const button = element(`btnSearchPanel${name}`)
    return button.checkVisibility() && !button.matches(':disabled')
  })

async function search(text: string): Promise<void> {
  partSearch.open('input')
  await userEvent.fill(partSearch.field, text)
  await userEvent.keyboard('{Enter}')
}

test('too short a text is refused, once', async () => {
  // Four spaces and letters too many would pass a plain length check; without the blanks two
  // characters remain.
  await search('  ab ')
  expect(document.querySelector('.zidAdMsgDlg')?.textContent).toBe('Please enter at least 3 characters.')
  // The same key closes the message and starts a search. It must not do both, or the message would
  // come up again.
  await userEvent.keyboard('{Enter}')
  expect([document.querySelector('.zidAdMsgDlg'), isShown('zidAdSearchResult'), calls]).toEqual([null, false, []])
  // For this language two characters are enough.
  localizationData.languageZav = 'CN'
  await search('ab')
  expect(calls).toHaveLength(1)
})

test('hits in the shown group need no request; all groups and the extended searches do', async () => {
  await search('tür')
  // Sorted here because this test is about what is found, not about the order on screen.
  expect(texts().toSorted()).toEqual(['51|Türgriff rechts|', '52|Türschloss|S 1', 'TUER hinten', 'Tür vorn'])
  expect([calls, offered(), document.querySelectorAll('.zidAdHitWarning').length]).toEqual([[], ['Show'], 1])
  row('Türschloss').click()
  await userEvent.click(element('zidAdSearchAllGrpsBtn'))
  expect(selected().join()).not.toContain('Türschloss')
  await userEvent.click(element('zidAdSearchExt0'))
  // The button for all groups sends type -1 and asks for parts in the graphics alone; the extended
  // search by name sends type 0 without that limit.
  expect(calls).toMatchObject([
    { searchType: -1, searchText: 'tür', onlyGraphics: true },
    { searchType: 0, onlyGraphics: false },
  ])
  expect([element('zidAdSearchAllGrpsTitle').textContent, isShown('zidAdSearchExt')]).toEqual([
    'Extended search: Name',
    false,
  ])
})

test('hits of all groups stand by their rank, and offer what is possible with them', async () => {
  // No part of group 5 matches this text, so the search goes on to all groups by itself.
  await search('part')
  // By name "A film" would be first. It comes last, having neither a process number nor a part
  // number, while parts that belong to a group lead the list.
  expect(texts()).toEqual([
    '5010 / 5011|Left / Right|TUER hinten|',
    '4010|Moulding|Tür vornTUER hinten|A 1A 2',
    '9|Catalogue part|-|',
    '-|Clip <b>|-|C 3',
    '-|A film|-|',
  ])
  // The first hit is selected by itself and can do everything. Without a group there is nothing to
  // show, and without a process number a manual position is all that remains.
  expect(offered()).toEqual(['Show', 'Add', 'AddManual'])
  row('Catalogue').click()
  expect(offered()).toEqual(['Add', 'AddManual'])
  row('Clip').click()
  expect(offered()).toEqual(['AddManual'])
})

test('umlauts are sorted with their letters, and process numbers by their value', async () => {
  // Compared by character code "Ö" would come after "Z", and compared as text 12090 would come
  // before 950. Both expected orders fail with such a comparison.
  const names = { 12090: 'Ölfilter', 950: 'Zierleiste', 4010: 'Achse' }
  answerDispatcher({ searchParts: Object.entries(names).map(([dvn, desc]) => ({ dvnLeft: Number(dvn), desc })) })
  await search('part')
  const numbers = () => texts().map((text) => Number.parseInt(text))
  expect(numbers()).toEqual([4010, 12090, 950])
  element('zidAdSearchAllGrpsTable').querySelector('th')!.click()
  // The table is sorted again after the click with some delay, hence the polling.
  await expect.poll(numbers).toEqual([950, 4010, 12090])
})

// Besides digits alone, the number has to be small enough: 100000 is not offered. The search by
// name is there in all three cases.
test.each([
  ['4711', true],
  ['100000', false],
  ['47a', false],
])('the search by process number for %s', async (text, isOffered) => {
  await search(text)
  expect([isShown('zidAdSearchExt0'), isShown('zidAdSearchExt1')]).toEqual([true, isOffered])
})

test('opened again it keeps its hits, unless they are those of another group or the text is cleared', async () => {
  await search('griff')
  await userEvent.keyboard('{Escape}')
  expect([isShown('zidAdSearch'), isShown('zidAdLock')]).toEqual([false, false])
  partSearch.open('search')
  // No request and the same selection: the hits found before are still there.
  expect([calls.length, selected()]).toEqual([0, ['51Türgriff rechts']])
  element('zidAdLock').click()
  // For group 6 no parts are loaded, so opening the search now has to send a request. Opening it
  // once more for the same group sends no second one.
  graphics.currentGroup = 6
  partSearch.open()
  await vi.waitFor(() => expect(rows()).toHaveLength(hits.length))
  partSearch.close()
  partSearch.open('search')
  expect(calls).toHaveLength(1)
  partSearch.close()
  partSearch.searchText = ''
  partSearch.open()
  expect([partSearch.field.value, isShown('zidAdSearchResult')]).toEqual(['', false])
})

test('what is typed next replaces the text of the last search', async () => {
  await search('griff')
  await userEvent.click(partSearch.field)
  // Typed by keyboard on purpose: fill would replace the old text in any case and prove nothing.
  await userEvent.keyboard('tür')
  expect(partSearch.field.value).toBe('tür')
  partSearch.close()
  partSearch.open('input')
  await userEvent.keyboard('haube')
  expect(partSearch.field.value).toBe('haube')
})

test('the answer to an older text is dropped, and a failure offers another try', async () => {
  const answers: PromiseWithResolvers<FoundPart[]>[] = []
  // push returns the new length, so the index less one is the entry just added. Each request thus
  // gets a promise of its own, which the test settles when it likes.
  zavInstance.ajaxCall = (() => answers[answers.push(Promise.withResolvers()) - 1]!.promise) as never
  const alert = vi.spyOn(window, 'alert').mockReturnValue()
  await search('older')
  await search('newer')
  // This answer arrives while the newer request is still open, and its hits must not be drawn.
  answers[0]!.resolve(hits)
  answers[1]!.reject({ statusText: 'Broken' })
  await vi.waitFor(() => expect(alert).toHaveBeenCalledWith('error retrieving part search data Broken'))
  // After the failure the sign for waiting is gone and the button for all groups is back, which is
  // the other try.
  expect([texts(), isShown('zidAdSearchWaiting'), isShown('zidAdSearchAllGrpsBtn')]).toEqual([[], false, true])
})

test('the keys walk through groups and parts, and Enter opens a part once its group is shown', async () => {
  await search('tür')
  // The groups stand above the parts, so the second row is the last group and the next one the
  // first part.
  const lastGroup = texts()[1]
  await userEvent.keyboard('{ArrowUp}{ArrowDown}{ArrowDown}')
  expect(selected()).toEqual(['51Türgriff rechts'])
  await userEvent.keyboard('{ArrowUp}')
  expect(selected()).toEqual([lastGroup])
  await userEvent.keyboard('{ArrowDown}{Enter}')
  expect(coordinator.constructionGroupSelected).toHaveBeenCalledExactlyOnceWith(5, 51, null, expect.any(Function))
  expect(isShown('zidAdSearch')).toBe(true)
  // Plays the part of the graphics reporting that the group is shown. Up to then the search stays
  // open and the part is not opened.
  coordinator.constructionGroupSelected!.mock.calls[0]![3]()
  expect(coordinator.showExtendedPartSelectionByDvn).toHaveBeenCalledWith(null, 5, 51)
  expect(isShown('zidAdSearch')).toBe(false)
})

test('of very many hits the first are drawn, and the others as the user gets to them', async () => {
  // Numbers from 1000 to 1069 have the same length, so sorting by name keeps them in order and
  // P1069 is the last.
  answerDispatcher({ searchParts: Array.from({ length: 70 }, (_, index) => ({ desc: `P${1000 + index}`, group: 0 })) })
  await search('many')
  const { width, height } = element('zidAdSearch').getBoundingClientRect()
  expect([width, height, rows().length]).toEqual([800, 494, 20])
  const result = element('zidAdSearchResult')
  result.scrollTop = result.scrollHeight
  await vi.waitFor(() => expect(rows().length).toBeGreaterThan(20))
  // Enough pages to get to the end, through rows that are not drawn yet when the keys are pressed.
  await userEvent.keyboard('{PageDown}'.repeat(14))
  expect(selected().join()).toContain('P1069')
  // The selected row has to be scrolled into view, not merely selected.
  expect(row('P1069').getBoundingClientRect().bottom).toBeLessThanOrEqual(result.getBoundingClientRect().bottom)
})

test('a part in several groups asks for one, and a part in none opens at once', async () => {
  await search('part')
  await userEvent.dblClick(row('Moulding'))
  // The fifth argument is the function to call once a group is chosen and shown.
  const [dvn, groups, , , onShown] = coordinator.constructionGroupSelection!.mock.calls[0]!
  expect([dvn, groups, isShown('zidAdSearch')]).toEqual([4010, [5, 6, 77], true])
  // Stands for the user's choice of group 6. The part is then opened in the group shown at that
  // time, not in group 5, which the hit names first.
  layoutData.currentGroup = 6
  onShown()
  partSearch.open()
  await userEvent.dblClick(row('Catalogue'))
  expect(coordinator.showExtendedPartSelectionByDvn!.mock.calls).toEqual([
    [null, 6, 4010],
    [null, 0, 9],
  ])
  expect(coordinator.constructionGroupSelected).not.toHaveBeenCalled()
})

test('Enter on the group without data loads nothing', async () => {
  await search('others')
  await userEvent.keyboard('{Enter}')
  // The group is taken over as the current one, but the coordinator is not asked to load it.
  expect(layoutData.currentGroup).toBe(-1)
  expect(coordinator.constructionGroupSelected).not.toHaveBeenCalled()
})

test('of a manual position that exists another one is added, or its own data are edited', async () => {
  // The name differs from the hit in case, and still counts as the same position.
  loadPositions(manual('CLIP <B>', 'E'))
  await search('part')
  for (const name of ['Add another one', 'Edit the existing one']) {
    partSearch.open()
    row('Clip').click()
    element('btnSearchPanelAddManual').click()
    await page.getByRole('button', { name }).click()
  }
  // The number in brackets keeps the name apart from the one that exists.
  expect(coordinator.showAddManualDialog).toHaveBeenCalledExactlyOnceWith('Clip <b> (2)', 'C 3')
  expect(coordinator.showEditDialog).toHaveBeenCalledExactlyOnceWith(positionsData.currentPositions[0])
})

test('a read-only calculation gets no manual position', async () => {
  configurationData.readOnly = true
  await search('part')
  // A double click would normally choose the hit, so it is tried besides the buttons.
  await userEvent.dblClick(row('Clip'))
  expect(offered()).toEqual([])
  expect(coordinator.showAddManualDialog).not.toHaveBeenCalled()
})
