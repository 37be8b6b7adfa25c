/*
 * Checks which dialog opens for a part and with what it is filled. The dialogs are spies, and the
 * server is played by prepared answers whose recorded calls show what was asked for. Most tests
 * compare the last arguments or the number of calls of the extended selection, so the expected
 * counts include the calls made earlier in the same test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  answerDispatcher,
  closeCoordinator,
  openCoordinator,
  spyModule,
  type Spies,
} from '../../testing/coordinator.ts'
import { graphical, loadPositions } from '../../testing/positions.ts'
import { browserData } from '../../model/browserData.ts'
import { calculationResultData } from '../../model/calculationResultData.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { GraphicEntry, SelectablePart } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { mainEventController } from '../mainEventController.ts'

let selection: Spies

/**
 * The data of the door are already loaded, while the wing with number 77 is unknown; the tests on
 * fetching rely on this difference.
 */
const door: GraphicEntry = { desc: 'Door', dvn: 1234, dvn2: 1235, rcsLeft: ['E'], rcsRight: ['E'] }
const wing: GraphicEntry = { desc: 'Wing', dvn: 77, rcsLeft: ['E'] }

beforeEach(() => {
  openCoordinator()
  selection = spyModule('zod.dialog.extendedSelectionDialog')
})
afterEach(closeCoordinator)

test('a click opens the quick selection where it can show the parts, else the extended one', () => {
  const quick = spyModule('zod.dialog.quickSelectionDialog')
  mainEventController.graphicsPartClicked(10, [door])
  // The quick dialog has not said yet that it can show the parts, so the extended one opens, with
  // no type in front of the group.
  expect(selection.showExtendedSelection!.mock.lastCall!.slice(0, 3)).toEqual([null, 10, [door]])
  quick.isQuickSelectionPossible!.mockReturnValue(true)
  mainEventController.graphicsPartClicked(10, [door])
  expect(quick.showQuickSelection).toHaveBeenCalledWith(10, [door], 'part')
  // The last argument asks for the extended selection even though the quick one is possible.
  mainEventController.graphicsPartClicked(10, [door], 0, 0, true)
  expect(selection.showExtendedSelection).toHaveBeenCalledTimes(2)

  // Neither an empty list of parts nor this product variant opens anything, so the count stays at
  // two.
  mainEventController.graphicsPartClicked(10, [], 0, 0, true)
  configurationData.productVariant = 'revudade'
  mainEventController.graphicsPartClicked(10, [door], 0, 0, true)
  expect(selection.showExtendedSelection).toHaveBeenCalledTimes(2)
})

test('what the drawing does not know of its parts is fetched first', async () => {
  const calls = answerDispatcher({ getFullPartDataForDvns: { parts: [{ dvnLeft: 77, descId: 9, desc: 'Wing' }] } })
  mainEventController.showExtendedPartSelectionWithEntries(null, 10, [door, wing], { selectedIndex: 1 })
  // The dialog must not open before the answer is there, or it would lack the data of the wing.
  expect(selection.showExtendedSelection).not.toHaveBeenCalled()
  await vi.waitFor(() => expect(selection.showExtendedSelection).toHaveBeenCalledOnce())
  // Only the unknown part is asked for, although the door is in the same list.
  expect(calls).toEqual([expect.objectContaining({ dvns: [77] })])
  expect(selectablePartsData.getFullPartInfo(77)?.desc).toBe('Wing')
})

// The wing is as unknown as in the test before, yet the dialog opens within the call and no
// request is sent.
test.each(['hail', 'phone'] as const)('for the %s nothing is fetched', (kind) => {
  const calls = answerDispatcher({})
  browserData.mobileMode = kind === 'phone'
  mainEventController.showExtendedPartSelectionWithEntries(kind === 'hail' ? 'hail' : null, 10, [wing])
  expect(selection.showExtendedSelection).toHaveBeenCalledOnce()
  expect(calls).toEqual([])
})

/**
 * Picks what the user would find chosen: the group, name and sides of the first entry, then the
 * part and repair code of the opening.
 */
const preselected = (): unknown[] => {
  const [, group, [entry], opening] = selection.showExtendedSelection!.mock.lastCall! as Parameters<
    typeof mainEventController.showExtendedPartSelection
  >
  return [group, entry!.desc, entry!.dvn, entry!.dvn2, opening?.dvn, opening?.repairCode]
}

test('a part is opened as its position was chosen in the drawing, else from its data', () => {
  const more = { processName: 'Door of old', constructionGroupKey: 20 }
  loadPositions(graphical(1235, 'I', { ...more, zodInfo: 'R|E|1234|E|' }), graphical(1235, 'E', more))
  mainEventController.showExtendedPartSelectionByDvn(null, 10, 1235)
  // Group and name come from the position, not from the call. R puts 1235 on the right and 1234 on
  // the left.
  expect(preselected()).toEqual([20, 'Door of old', 1234, 1235, 1235, 'I'])
  mainEventController.showExtendedPartSelectionByDvn(null, 10, 1235, { repairCode: 'E' })
  // The position with E has no stored choice, so the group of the call and the loaded data of the
  // part are used.
  expect(preselected()).toEqual([10, 'Door', 1234, 1235, 1235, 'E'])
})

test('an unknown part is fetched, and without an answer nothing opens', async () => {
  answerDispatcher({ getFullPartDataForDvns: { parts: [{ dvnLeft: 77, descId: 9, desc: 'Wing' }] } })
  mainEventController.showExtendedPartSelectionByDvn(null, 10, 77)
  // Until the dialog opens there is no last call and preselected() throws, which makes waitFor try
  // again.
  await vi.waitFor(() => expect(preselected()).toEqual([10, 'Wing', 77, undefined, 77, undefined]))
  const calls = answerDispatcher({ getFullPartDataForDvns: {} })
  mainEventController.showExtendedPartSelectionByDvn(null, 10, 78)
  // Lets the answer be handled first. One request went out, and the dialog still has only its call
  // from the first part.
  await new Promise((resolve) => setTimeout(resolve))
  expect([calls.length, selection.showExtendedSelection!.mock.calls.length]).toEqual([1, 1])
})

test('the Italian edition opens its insurance data where the part and the result have them', () => {
  const italian = spyModule('zod.dialog.italiaPartSelection')
  const part: SelectablePart = { ...selectablePartsData.partsByDvn[1235], etCodeItalia: 3 }
  selectablePartsData.partsByDvn[1235] = part
  const opening = { dvn: 1235, onClose: () => {} }
  const open = (type: 'zav' | 'italia' | null): void =>
    mainEventController.showExtendedPartSelection(type, 10, [door], opening)
  // Each of the first three calls lacks a condition: the product variant, then the Italian result,
  // then a type that allows the Italian dialog.
  open(null)
  configurationData.productVariant = 'solvenra'
  open(null)
  calculationResultData.defaultCalculationResult = 'italyCommon'
  open('zav')
  expect(italian.showDialog).not.toHaveBeenCalled()
  open('italia')
  expect(italian.showDialog).toHaveBeenCalledExactlyOnceWith(part, opening)
  // A position of type 7 on the other side of the door is enough to bring back the extended
  // selection.
  loadPositions(graphical(1234, 'I', { type: 7 }))
  open(null)
  expect(italian.showDialog).toHaveBeenCalledOnce()
  // Three calls came before the Italian dialog and one after it.
  expect(selection.showExtendedSelection).toHaveBeenCalledTimes(4)
})

test('a manual position is opened with the prices of its part numbers', async () => {
  const calls = answerDispatcher({ getPricesForParts: { A1: 12 } })
  const manual = spyModule('zod.dialog.positionAddManualDialog')
  // A part number of blanks counts as none: the dialog opens at once with the name alone, and no
  // prices are fetched.
  mainEventController.showAddManualDialog('Clip', ' ')
  expect([manual.showDialog!.mock.calls, calls]).toEqual([[['Clip']], []])
  mainEventController.showAddManualDialog('Clip', 'A1')
  // With a part number the dialog waits for the answer and gets the prices as its second argument.
  await vi.waitFor(() => expect(manual.showDialog).toHaveBeenLastCalledWith('Clip', { A1: 12 }))
  expect(calls).toMatchObject([{ parts: 'A1' }])
})
