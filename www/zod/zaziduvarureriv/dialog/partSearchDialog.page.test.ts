/*
 * Drives the part search dialog in a real browser page, from typing a search to what a chosen hit
 * opens. Searches are answered by a fake dispatcher, by promises that a test settles itself, or by
 * a fake device controller, while spies in place of the main event controller record where a hit
 * leads. The dialog, the browser data and the configuration are objects shared by the tests, so
 * the hooks close the dialog and put back what would reach the next test.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import '../../../styles/theme.css'
import { RequestFailure } from '../../global/requests.ts'
import { statusPanel } from '../../global/statusPanel.ts'
import { provide } from '../../modules.ts'
import type { FoundPart } from '../controller/mobileController/types.ts'
import { answerDispatcher, spyModule, type Spies } from '../testing/coordinator.ts'
import { find, openPageForDialogs } from '../testing/dialogs.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { localizationData } from '../model/localizationData.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { partSearchDialog as dialog } from './partSearchDialog.ts'

/**
 * Kept from before the tests, so that afterEach can put it back once a test has replaced it.
 */
const { ajaxCall } = zavInstance
let coordinator: Spies
beforeEach(async () => {
  await openPageForDialogs()
  coordinator = spyModule('zod.controller.mainEventController')
  // One name contains a tag on purpose: the tests expect to read it as plain text in the table and
  // in the menu.
  vehicleDependentData.groupNamesById = { 4: 'Wing', 5: 'Door <b>', 6: 'Rear door' }
})
afterEach(() => {
  dialog.closeDialog()
  zavInstance.ajaxCall = ajaxCall
  Object.assign(browserData, { mobileMode: false })
  localizationData.resetToDefaults()
  vi.restoreAllMocks()
})

/**
 * Takes only rows with a row id, so a notice in the table body that has none is not counted as a
 * hit.
 */
const rows = (): HTMLElement[] => [...document.querySelectorAll<HTMLElement>('#extSearchTable tbody tr[data-rowid]')]
const texts = () => rows().map((row) => [...row.children].map(({ textContent }) => textContent))
const select = (index = 0): void => rows()[index]!.querySelector('td')!.click()
const isTableShown = (): boolean => find('extSearchTable').checkVisibility()
/**
 * The order is show in the drawing, add manually, add. For example, [false, true, false] means
 * that only a manual line is possible.
 */
const enabled = (): boolean[] =>
  ['ChangeSelection', 'AddMan', 'Add'].map((name) => !find<HTMLButtonElement>(`btnPartSearch${name}`).disabled)
const messages = () =>
  [...document.querySelectorAll('.zidAdMsgDlg, .messageDialogLayout')].map((box) => box.textContent)

/**
 * The choice of type is set directly, without a change event. Filling the text focuses the field,
 * so Enter is pressed and released there, and it is the release that starts the search.
 */
async function search(text: string, type = 0): Promise<void> {
  find<HTMLSelectElement>('zidAdSearchType').value = String(type)
  await userEvent.fill(find('zidAdSearchText'), text)
  await userEvent.keyboard('{Enter}')
}

const door: FoundPart = { dvnLeft: 5010, dvnRight: 5011, desc: 'Door left@Door right', group: 5, partNos: 'A 1, A 2' }
/**
 * Listed against the order expected on screen, so that a table which does not sort fails. Tests
 * pick from it by index: 1 is in no group, and 3 is in several.
 */
const hits: FoundPart[] = [
  { desc: 'Clip', etn: 'C 3', group: 0 },
  { dvnRight: 9, desc: 'A catalogue part', group: 0 },
  door,
  { dvnLeft: 4010, desc: 'Moulding', group: 4, groups: [4, 5, 6] },
]

/** Opens the dialog with some hits. */
async function openWith(found: FoundPart[]): Promise<void> {
  answerDispatcher({ searchParts: found })
  dialog.openSearchDialog()
  await search('part')
  await vi.waitFor(() => expect(rows()).toHaveLength(found.length))
}

// Each row gives the type, the text, the expected message or null for a search that is sent, and
// the language if it is not D. "do" is too short with three characters as the minimum but passes
// in CN, where two are enough. Numbers pass from 1 to 99999.
test.each<[number, string, string | null, string?]>([
  [0, '  ', 'Please enter a value.'],
  [0, 'do', 'Please enter at least 3 characters.'],
  [0, 'do', null, 'CN'],
  [0, ' doo ', null],
  [2, 'A1', 'Please enter at least 3 characters.'],
  [1, '12a', 'Please enter a number, digits only.'],
  [1, '1.234', 'Please enter a number, digits only.'],
  [1, '0', 'The value must be at least 1.'],
  [1, '100000', 'The value must be at most 99999.'],
  [1, '99999', null],
])('by %s for "%s": %s', async (type, text, problem, languageZav = 'D') => {
  localizationData.languageZav = languageZav
  const calls = answerDispatcher({ searchParts: [] })
  dialog.openSearchDialog()
  await search(text, type)
  expect(messages()).toEqual(problem ? [problem] : [])
  // The text is expected exactly as typed: " doo " is sent with its spaces.
  const request = { action: 'searchParts', searchType: type, searchText: text }
  expect(calls).toEqual(problem ? [] : [expect.objectContaining(request)])
  if (!problem) return
  // The key that closes the message is released over the field, and must not search again.
  await userEvent.keyboard('{Enter}')
  expect([messages(), find('zidAdSearchText').value]).toEqual([[], text])
})

// Both parts with a group come first, then the one with only a number, then the one with only an
// etn. Within the first rank 4010 stands below 5010, so the number does not decide there.
test('hits are shown as the text that they are, those of the drawings first', async () => {
  await openWith(hits)
  expect(texts()).toEqual([
    ['5010 / 5011', 'Door left / right', 'Door <b>', 'A 1, A 2'],
    ['4010', 'Moulding', 'Wing', ''],
    ['9', 'A catalogue part', '-', ''],
    ['-', 'Clip', '-', ''],
  ])
  expect(enabled()).toEqual([false, true, false])
  // The rows are selected in turn, and the buttons are read after each. A group allows showing and
  // a number allows adding, so the catalogue part with number 9 and group 0 can be added but not
  // shown, and the clip allows only a manual line.
  const states = rows().map((_row, index) => {
    select(index)
    return enabled()
  })
  expect(states).toEqual([
    [true, true, true],
    [true, true, true],
    [false, true, true],
    [false, true, false],
  ])
})

test('a hit is selected by key', async () => {
  await openWith(hits)
  rows()[0]!.focus()
  // Two steps down from the first row lead to the catalogue part, whose button states differ from
  // those of the rows above and below it.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{Enter}')
  expect(enabled()).toEqual([false, true, true])
})

test('a new search forgets the selected hit, and what was typed can become a line of its own', async () => {
  await openWith([door])
  select()
  answerDispatcher({ searchParts: [] })
  await search(' Tow bar ')
  await vi.waitFor(() => expect(find('extSearchTable').textContent).toContain('No part found'))
  expect(enabled()).toEqual([false, true, false])
  find('btnPartSearchAddMan').click()
  // The typed text arrives without its outer spaces. The null shows that the part numbers of the
  // door selected before are gone.
  expect(coordinator.showAddManualDialog).toHaveBeenCalledWith('Tow bar', null)
  expect(dialog.$dialog).toBeNull()
})

test('only the answer to the last search is shown, and none after the dialog was closed', async () => {
  // Holds the resolve function of each request, so the test decides in which order the answers
  // arrive.
  const answers: ((found: FoundPart[]) => void)[] = []
  zavInstance.ajaxCall = (() => new Promise((resolve) => answers.push(resolve))) as never
  dialog.openSearchDialog()
  await search('first')
  await search('second')
  answers[1]!([door])
  await vi.waitFor(isTableShown)
  // The first search is answered after the second. Its four hits must not replace the single door.
  answers[0]!(hits)
  await Promise.resolve()
  expect(rows()).toHaveLength(1)
  // A new search hides the old result at once, before it has an answer.
  await search('third')
  expect(isTableShown()).toBe(false)
  dialog.closeDialog()
  dialog.openSearchDialog()
  // This answer belongs to the dialog that was closed. The one opened since must stay empty.
  answers[2]!(hits)
  await Promise.resolve()
  expect([dialog.extSearchData, isTableShown()]).toEqual([[], false])
})

test('a failed search keeps the input, and the next one takes its notice away', async () => {
  // A real alert would block the page until someone closes it.
  const alert = vi.spyOn(window, 'alert').mockReturnValue()
  Object.assign(zavInstance, statusPanel)
  // Without an entry for searchParts the search fails.
  answerDispatcher({})
  dialog.openSearchDialog()
  // Puts up a notice beforehand; the last line of the test checks that it is hidden again.
  zavInstance.showExceptions('Internal Server Error. (500)')
  await search('door')
  await vi.waitFor(() =>
    expect(alert).toHaveBeenCalledWith(expect.stringMatching(/^error retrieving part search data /)),
  )
  expect([find('zidAdSearchText').value, isTableShown()]).toEqual(['door', false])
  answerDispatcher({ searchParts: [door] })
  await search('door')
  expect(document.getElementById('summaryValidation')!.hidden).toBe(true)
})

describe('a hit leads', () => {
  // Functions, because the coordinator is replaced before each test and its calls have to be read
  // when they are checked.
  const opened = () => coordinator.showExtendedPartSelectionByDvn!.mock.calls
  const selected = () => coordinator.constructionGroupSelected!.mock.calls

  test('to the part by a double click, once, however often the dialog was opened', async () => {
    // Opened once more than needed: a handler left over from the first time would show as a second
    // call.
    dialog.openSearchDialog()
    await openWith([door])
    await userEvent.dblClick(rows()[0]!)
    expect([selected(), opened()]).toEqual([[[5, 5010]], [[null, 5, 5010]]])
    expect(dialog.$dialog).toBeNull()
  })

  test('to the group that the user chooses of several', async () => {
    // The hit itself names group 4. Choosing the second of its groups must lead to 5 in both
    // calls.
    await openWith([hits[3]!])
    await userEvent.dblClick(rows()[0]!)
    const groups = [...document.querySelectorAll<HTMLElement>('.zidAdContextMenuItem')]
    expect(groups.map(({ textContent }) => textContent)).toEqual(['Wing', 'Door <b>', 'Rear door'])
    groups[1]!.click()
    await vi.waitFor(() => expect(opened()).toEqual([[null, 5, 4010]]))
    expect([selected(), dialog.$dialog]).toEqual([[[5, 4010]], null])
  })

  test('to its place in the drawing', async () => {
    await openWith([door])
    select()
    find('btnPartSearchChangeSelection').click()
    expect([selected(), opened(), dialog.$dialog]).toEqual([[[5, 5010]], [], null])
  })

  test('to a manual position when it has no number of its own', async () => {
    // With group 0 and no number there is neither a drawing nor a part to open, so name and part
    // number go to the manual input.
    await openWith([{ desc: 'Clip', group: 0, partNos: 'C 3' }])
    await userEvent.dblClick(rows()[0]!)
    expect(coordinator.showAddManualDialog).toHaveBeenCalledWith('Clip', 'C 3')
  })

  test('to no manual position that a read-only calculation would not take', async () => {
    configurationData.readOnly = true
    await openWith([{ desc: 'Clip', group: 0 }])
    await userEvent.dblClick(rows()[0]!)
    expect([enabled(), coordinator.showAddManualDialog!.mock.calls]).toEqual([[false, false, false], []])
    expect(dialog.$dialog).not.toBeNull()
  })
})

describe('in the app', () => {
  const searchParts = vi.fn()
  const showMessageDialog = vi.fn()
  beforeEach(() => {
    Object.assign(browserData, { mobileMode: true })
    provide('zod.controller.mobileController', { searchParts, showMessageDialog })
    // The two mocks are made once for all tests here, so calls and answers would otherwise carry
    // over.
    for (const spy of [searchParts, showMessageDialog]) spy.mockReset()
  })

  test('the device searches, and the part opens once its group is there', async () => {
    // The same part comes twice, and one row is expected.
    searchParts.mockResolvedValue([door, { ...door }])
    dialog.openSearchDialog()
    await search('door')
    await vi.waitFor(() => expect(rows()).toHaveLength(1))
    expect(searchParts).toHaveBeenCalledWith(0, 'door', undefined)
    select()
    find('btnPartSearchAdd').click()
    // The fourth argument is the callback for when the group has been shown. The spy does not call
    // it, so the part must still be unopened until the test does.
    const [group, , , whenShown] = coordinator.constructionGroupSelected!.mock.calls[0]!
    expect([group, coordinator.showExtendedPartSelectionByDvn!.mock.calls]).toEqual([5, []])
    whenShown()
    expect(coordinator.showExtendedPartSelectionByDvn).toHaveBeenCalledWith(null, 5, 5010)
  })

  test('a part that is in no drawing says so and leaves the search open', async () => {
    // Leaves the device without the part numbered 9, which has no group to show either.
    selectablePartsData.resetToDefaults()
    searchParts.mockResolvedValue([hits[1]])
    dialog.openSearchDialog()
    await search('part')
    await vi.waitFor(() => expect(rows()).toHaveLength(1))
    select()
    find('btnPartSearchAdd').click()
    expect(messages()).toEqual([expect.stringContaining('none of the drawings')])
    expect(dialog.$dialog?.isConnected).toBe(true)
  })

  test.each([
    ['tamberil.noConnection', /^ETN search cannot be invoked in offline mode\.$/],
    [new RequestFailure(0, 'error'), /^ETN search/],
    ['Error invoking service getSparePartByEtn\nStatus:500', /failed.*getSparePartByEtn<br>Status:500/],
  ])('a failure is told: %s', async (failure, told) => {
    searchParts.mockRejectedValue(failure)
    // Makes the dialog draw its checkbox, which starts checked; hence the true in the expected
    // call.
    configurationData.isExtendedPartDataAvailable = true
    dialog.openSearchDialog()
    await search('505 1', 2)
    await vi.waitFor(() => expect(showMessageDialog).toHaveBeenCalled())
    expect(searchParts).toHaveBeenCalledWith(2, '505 1', true)
    expect(String(showMessageDialog.mock.calls[0]![0])).toMatch(told)
    expect([find('zidAdSearchText').value, isTableShown()]).toEqual(['505 1', false])
    configurationData.isExtendedPartDataAvailable = false
  })
})
