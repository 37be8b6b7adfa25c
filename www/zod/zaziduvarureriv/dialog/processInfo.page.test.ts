import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import '../../../styles/theme.css'
import { dialogOf } from '../../global/dialog.ts'
import { provide } from '../../modules.ts'
import { equipmentController } from '../controller/equipmentController.ts'
import { activityRelatedData } from '../model/activityRelatedData.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { positionsData } from '../model/positionsData.ts'
import type { RepairPosition } from '../model/records.ts'
import { selectablePartsData } from '../model/selectablePartsData.ts'
import { vehicleDependentData } from '../model/vehicleDependentData.ts'
import { answerDispatcher } from '../testing/coordinator.ts'
import { agreeToLoss, openPageForDialogs } from '../testing/dialogs.ts'
import { graphical, standIn } from '../testing/positions.ts'
import { equipmentSelection } from './equipmentSelection.ts'
import { processInfo } from './processInfo.ts'
import type { ProcessInfoAnswer } from './processInfo/types.ts'
import { processInfoConditions } from './processInfoConditions.ts'

const all = <E extends HTMLElement>(selector: string): E[] => [...document.querySelectorAll<E>(selector)]
const find = (id: string) => document.getElementById(id) as HTMLInputElement
const texts = (selector: string) => all(selector).map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim())
/**
 * vi.waitUntil hands on the first truthy value, so this resolves to the element itself.
 */
const appears = (selector: string) => vi.waitUntil(() => all(selector)[0])
/**
 * Setting a value by script fires no event, so both that typing would cause are sent by hand.
 */
function enter(input: HTMLInputElement, text: string): void {
  input.value = text
  for (const type of ['input', 'change']) input.dispatchEvent(new Event(type, { bubbles: true }))
}

/**
 * The table lists B 2 before A 1, but the ids of its buttons keep the index in this array:
 * procInfoUsePart0 takes A 1.
 */
const parts = [
  { no: 'A 1', noInt: 'A1', desc: 'Old', price: 90, huas: [2] },
  { no: 'B 2', noInt: 'B2', desc: 'New', price: 100, huas: [1], history: true },
]
/**
 * The three kinds of work differ on purpose: E is of the own series, '/' does not say so, and A
 * has only an error.
 */
const answer: ProcessInfoAnswer = {
  parts,
  partHua2: 1,
  partSpecific: true,
  work: { E: { posNo: 'W 1', workTime: 1.5, specific: true }, '/': { posNo: 'W 2', workTime: 2 }, A: { error: 'x' } },
  lacquerHua: 1,
  lacquerSpecific: true,
}
const confirmed = vi.fn()
let calculation: ReturnType<typeof standIn<'handleModificationsAfterEquipment'>>

/**
 * `changes` replaces single fields of the usual answer, while `more` adds answers to other
 * actions. The map is keyed by repair code, so a list may hold each code once. Waiting for
 * #procInfoParts ensures that the answer has been drawn, since it does not exist before.
 */
async function open(list: RepairPosition[], changes: ProcessInfoAnswer = {}, more = {}) {
  const calls = answerDispatcher({ getProcessInfo: { ...answer, ...changes }, getProcessInfoParts: parts, ...more })
  const positions: Record<string, RepairPosition> = Object.fromEntries(list.map((one) => [one.repairCode, one]))
  processInfo.showCurrentProcessInfo(10, confirmed, positions)
  await appears('#procInfoParts')
  return { positions, calls }
}

beforeEach(async () => {
  await openPageForDialogs()
  confirmed.mockClear()
  equipmentController.reset()
  provide('zod.controller.equipmentController', equipmentController)
  calculation = standIn('zod.controller.calculationController', 'handleModificationsAfterEquipment')
  // The description names both sides around the @, and side R selects the second: the title ends
  // in "10 - Door right".
  selectablePartsData.partsByDvn[10] = {
    dvnLeft: 10,
    desc: 'Door left @ Door right',
    side: 'R',
    lacquerE: 1,
    lacquerPartType: '1',
  }
  vi.spyOn(activityRelatedData, 'getLacquerMethod').mockReturnValue('euro')
})
afterEach(() => {
  // Closing runs the dialogs' own handlers, so it comes before the mocks are restored.
  for (const frame of all('dialog')) dialogOf(frame)?.close()
  vi.restoreAllMocks()
})

describe('the information on a part', () => {
  test('a part number is taken from the table into the position, and no paint position comes unasked', async () => {
    const { positions } = await open([graphical(10, 'E', { manualWorkTime: 3, time: 0.5 })])
    expect(texts('dialog h2')).toEqual([expect.stringMatching(/ 10 - Door right$/)])
    expect(texts('#procInfoPartsTable tbody td:nth-child(3)')).toEqual(['B 2', 'A 1'])
    // The placeholders show the server's values: the price 100 of B 2, and a work time of 1.5 as
    // 1,50.
    expect([find('procInfoEprice').placeholder, find('procInfoEworkTimeHours').placeholder]).toEqual(['100,00', '1,50'])
    find('procInfoUsePart0').click()
    find('btnProcInfoOK').click()
    // toEqual on the whole map also proves that no L was added, although the answer has paint
    // data. The manual work time has to survive the new part number.
    expect(positions).toEqual({
      E: expect.objectContaining({ partNumber: 'A 1', price: 90, partNumberOrigin: 4, manualWorkTime: 3, time: 0.5 }),
    })
    expect([confirmed.mock.calls.length, all('dialog')]).toEqual([1, []])
  })

  test.each([
    [
      'its own number is taken from the table',
      () => find('procInfoUsePart0').click(),
      { partNumber: 'A 1', price: 90 },
    ],
    ['its number is emptied', () => enter(find('procInfoEpartNumber'), ''), { partNumberOrigin: 0, price: null }],
  ])('the maker’s part has its discount again when %s', async (_how, choose, expected) => {
    // The position holds a part with another number, and its earlier discount of 40 is parked
    // here. Both ways of giving up that part must bring the 40 back and empty the parking place.
    const formerDiscount = { discountPercentage: 40, discountType: null }
    const chosen = { partNumber: 'TW-1', partNumberOrigin: 4, price: 8, formerDiscount }
    const { positions } = await open([graphical(10, 'E', chosen)])
    choose()
    find('btnProcInfoOK').click()
    expect(positions).toMatchObject({ E: { ...expected, discountPercentage: 40, formerDiscount: null } })
  })

  test('the mark follows clicks and typing', async () => {
    await open([graphical(10, 'E', { partNumber: 'A 1', price: 90 })])
    // Gives the last characters of the marked rows' ids, which are their indexes as long as there
    // are fewer than ten parts, and the text of the number field.
    const state = () => [all('.zidAdPartInfoGreenSvg').map(({ id }) => id.at(-1)), find('procInfoEpartNumber').value]
    expect(state()).toEqual([['0'], 'A 1'])
    // A click on the part that is already marked takes it back and empties the field.
    find('procInfoUsePart0').click()
    expect(state()).toEqual([[], ''])
    enter(find('procInfoEpartNumber'), ' B 2')
    enter(find('procInfoEprice'), '100')
    find('procInfoUsePart1').click()
    // The mark ignores the leading space, which stays in the field as it was typed.
    expect(state()).toEqual([['1'], ' B 2'])
    // The price belongs to the match: with 101 instead of 100 the number alone no longer marks B
    // 2.
    enter(find('procInfoEprice'), '101')
    expect(state()[0]).toEqual([])
  })

  test('with a wrong input nothing is taken over and the dialog stays', async () => {
    const { positions } = await open([graphical(10, 'E')])
    // A copy is needed, because confirming would change the same objects and a plain reference
    // would then equal itself.
    const before = structuredClone(positions)
    // This entry is valid. It must still not reach the position, since the hours below are wrong
    // and the input is taken over as a whole or not at all.
    enter(find('procInfoEpartNumber'), 'fine')
    enter(find('procInfoEworkTimeHours'), 'x')
    find('btnProcInfoOK').click()
    expect([positions, confirmed.mock.calls, find('procInfoEpartNumber').value]).toEqual([before, [], 'fine'])
    expect(all('.zidAdValidationErrorDlg li')).toHaveLength(1)
  })

  // A removed paint position that has an internalId comes back as modified, while paint that did
  // not exist starts as new.
  test.each([
    ['a new one', [], positionsData.STATE_NEW],
    [
      'the removed one',
      [graphical(10, 'L', { internalId: 7, internalState: positionsData.STATE_REMOVED })],
      positionsData.STATE_MODIFIED,
    ],
  ])('the paint that the catalogue proposes can be taken, and makes %s', async (_, others, internalState) => {
    const { positions } = await open([graphical(10, 'E'), ...others])
    const level = find('procInfoLlacquerLevel')
    // The level stays at 0 although 1 is proposed, because the user has to choose paint of the own
    // series.
    expect([level.value, level.closest('fieldset')!.textContent]).toEqual(['0', expect.stringMatching(/Proposal: 1 /)])
    enter(level, '1')
    find('btnProcInfoOK').click()
    expect(positions.L).toMatchObject({ lacquerLevel: 1, internalState })
  })

  // Confirming with the paint still given up must not overwrite level 3 with 0.
  test('paint that was given up keeps its level for another time', async () => {
    const removed = graphical(10, 'L', { lacquerLevel: 3, internalState: positionsData.STATE_REMOVED })
    const { positions } = await open([graphical(10, 'E'), removed])
    find('btnProcInfoOK').click()
    expect(positions.L).toMatchObject({ lacquerLevel: 3, internalState: positionsData.STATE_REMOVED })
  })

  test('who accepts the paint data of another series gets the proposed paint', async () => {
    const { positions } = await open([graphical(10, 'E')], { lacquerSpecific: false })
    // Each click toggles the acceptance: the first sets the proposed level 1, the second goes back
    // to 0, and the third sets 1 again, which is then confirmed.
    const shown = [0, 1, 2].map(() => {
      find('procInfoLcrossSeries').click()
      return find('procInfoLlacquerLevel').value
    })
    expect(shown).toEqual(['1', '0', '1'])
    find('btnProcInfoOK').click()
    expect(positions.L).toMatchObject({ lacquerLevel: 1, crossSeries: true })
  })

  test('without paint data no paint position is made', async () => {
    // Without lacquerHua even confirming leaves the map with E alone.
    const { positions } = await open([graphical(10, 'E')], { lacquerHua: null })
    find('btnProcInfoOK').click()
    expect(Object.keys(positions)).toEqual(['E'])
  })

  test('data of another series count only for the work for which they were accepted', async () => {
    const { positions, calls } = await open([graphical(10, 'E'), graphical(10, '/'), graphical(10, 'A')], {
      partSpecific: false,
    })
    const warnings = () => all('.zidAdWarning:not([hidden])').map(({ id }) => id.replace('procInfoInvalid', ''))
    // As long as the other series is not accepted, there is no button for taking a part.
    expect([warnings(), find('procInfoUsePart0'), find('procInfoAcrossSeries')]).toEqual([
      ['Part', 'RE', 'A'],
      null,
      null,
    ])
    // Accepting it for E asks the server again, now with specific false, so the buttons appear
    // only after that answer. The warning on the part goes, but the other two stay.
    find('procInfoEcrossSeries').click()
    await appears('#procInfoUsePart0')
    expect([warnings(), calls.at(-1)]).toEqual([['RE', 'A'], expect.objectContaining({ specific: false })])
    find('btnProcInfoOK').click()
    expect([positions.E!.crossSeries, positions['/']!.crossSeries]).toEqual([true, false])
  })

  test('a read-only calculation shows the server’s values and stays as it is', async () => {
    configurationData.readOnly = true
    const { positions } = await open([graphical(10, 'E', { price: 5 })])
    // The field shows 100,00 from the server and not the position's own 5, since a read-only
    // calculation opens the dialog without positions. For the same reason OK closes it without
    // calling back.
    expect([find('procInfoEprice').value, all('.zidAdProcessInfo fieldset :is(input, select):enabled')]).toEqual([
      '100,00',
      [],
    ])
    find('btnProcInfoOK').click()
    expect([positions.E!.price, confirmed.mock.calls]).toEqual([5, []])
  })

  test('a failed request can be tried again, also for a part that is not in memory', async () => {
    // With no answer prepared the request fails, which brings up the button for another try. The
    // second dispatcher has to be in place before that button is clicked.
    answerDispatcher({})
    processInfo.showPartProcessInfo(99)
    const retry = await appears('.zidAdProcessInfo > button')
    answerDispatcher({ getProcessInfo: answer })
    retry.click()
    await appears('#procInfoPartsTable')
    // Part 99 is not in the store, so the title has its number but no name.
    expect(texts('dialog h2')).toEqual(['Part information 99'])
  })

  test('a change of equipment loads anew, keeps the accepted series and what was typed, and closing saves', async () => {
    const more = {
      checkEquipmentForProcesses: { equipmentSelection: [{ av: 1, name: 'Heating' }] },
      updateEquipment: {},
    }
    const { calls, positions } = await open([graphical(10, 'E')], { partSpecific: false }, more)
    const box = find('procInfoEcrossSeries')
    box.click()
    enter(find('procInfoEworkTimeHours'), '2,5')
    find('procInfoEquipment').click()
    ;(await appears('#av1')).click()
    // The paint of the part is asked about as well, although the map has only a position for E.
    expect(calls.at(-1)).toMatchObject({ processes: ['10E', '10L'], ignoreShownEquipment: true })
    find('btnEqOK').click()
    // The new answer replaces the whole content. Waiting until the former box has left the page
    // keeps the checks below from looking at the old one.
    await vi.waitUntil(() => !box.isConnected && find('procInfoEcrossSeries'))
    // The recalculation must not have run yet: it waits for the dialog to close, as the last check
    // shows.
    expect([find('procInfoEcrossSeries').checked, calculation.handleModificationsAfterEquipment.mock.calls]).toEqual([
      true,
      [],
    ])
    find('btnProcInfoOK').click()
    expect(positions.E!.time).toBe(2.5)
    expect(calculation.handleModificationsAfterEquipment).toHaveBeenCalledOnce()
  })
})

test('the conditions have only the columns that say something, and mark what the vehicle has', async () => {
  vehicleDependentData.equipment = [1]
  // 4921 loses its last digit and gives 492 months from January 1970, which is 01/2011. 5000 gives
  // 500 months, 41 years and 8 months, so 09/2011. The limits 9990 and 10 leave the end of the
  // first row and the start of the second open.
  const huas = [
    { ctFrom: 4921, ctTo: 9990, avs: [1, 2] },
    { ctFrom: 10, ctTo: 5000, minusAvs: '(1, 2)&<X' },
  ]
  answerDispatcher({ getProcessInfoConditions: { huas, equipment: { 1: '<b>Roof' } } })
  processInfoConditions.showProcessInfoConditions(10, parts[0]!, true)
  await appears('#zidAdProcessPartConditions td')
  // Three cells make a row: no entry has codes or a vin, so there are no columns for them. The tag
  // in the name has to appear as text, and number 2, which has no name, gets the general one.
  expect(texts('#zidAdProcessPartConditions td')).toEqual([
    'from 01/2011',
    '1 <b>Roof2 Internal equipment',
    '',
    'until 09/2011',
    'No condition',
    '( 1 <b>Roof or 2 Internal equipment ) and <[X]',
  ])
  // Only number 1 is in the vehicle, and it is marked in both rows.
  expect(texts('.zidAdEquipmentSelected')).toEqual(['1 <b>Roof', '1 <b>Roof'])

  answerDispatcher({ getProcessInfoConditions: { huas: [] } })
  processInfoConditions.showProcessInfoConditions(10, parts[0]!, true)
  expect((await appears('.processInfoConditionsDialog > p')).textContent).toBe('No condition')
})

describe('the question on equipment', () => {
  const entries = [
    { av: 1, name: 'Heating', selected: true },
    { av: 2, name: 'Camera', selected: false },
  ]
  // OK may first have to wait for the server, so the dialog need not be gone right after the
  // click.
  const closed = () => vi.waitUntil(() => all('.equipmentSelectionDialog').length === 0)

  test('a tick counts also when a search hides it, and what the server took away is told', async () => {
    const denials = [
      { deniedAv: 1, deniedDesc: '<Heating>', reasonType: 'Not with', reasonAv: 2, reasonDesc: 'Camera' },
    ]
    const calls = answerDispatcher({ updateEquipment: { equipmentResult: { denials, equipment: [2] } } })
    equipmentSelection.showEquipmentSelection(entries, confirmed)
    find('av2').click()
    enter(all<HTMLInputElement>('.zidAdSearchInput')[0]!, 'Heat')
    // The search takes the row out of the page altogether, so the tick on 2 can only be sent if it
    // is kept apart from the checkboxes.
    await vi.waitUntil(() => !find('av2'))
    find('btnEqOK').click()
    await closed()
    expect(JSON.parse(calls[0]!.equipment as string)).toEqual({ selected: [1, 2], deselected: [] })
    expect(texts('.equipmentResultDialog td')).toEqual(['1 <Heating>', 'Not with:2 Camera'])
    // The vehicle ends up with what the server answered, [2], and not with the [1, 2] that was
    // sent.
    expect([confirmed.mock.calls, vehicleDependentData.equipment, equipmentController.wasModified]).toEqual([
      [[true]],
      [2],
      true,
    ])
  })

  // The web version sends a request and calls back with false. In mobile mode there is neither,
  // and the calculation continues directly.
  test.each([
    ['the web tells what it has shown', false, ['submitShownEquipment'], [[false]], 0],
    ['the app goes on with what was waiting', true, [], [], 1],
  ])('without a change %s', async (_, mobileMode, actions, heard, continued) => {
    browserData.mobileMode = mobileMode
    const calls = answerDispatcher({ submitShownEquipment: {} })
    equipmentSelection.showEquipmentSelection(entries, confirmed)
    find('btnEqOK').click()
    await closed()
    expect([calls.map(({ action }) => action), confirmed.mock.calls]).toEqual([actions, heard])
    expect(calculation.handleModificationsAfterEquipment).toHaveBeenCalledTimes(continued)
  })

  // After the failure it is unknown whether 2 reached the server. Compared with the entries
  // nothing has changed, yet 2 must be sent as deselected, and submitShownEquipment alone would
  // not do.
  test('a tick that is taken back after an unanswered change is sent, since the server may have it', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    answerDispatcher({})
    equipmentSelection.showEquipmentSelection(entries, confirmed)
    find('av2').click()
    find('btnEqOK').click()
    dialogOf(await appears('.zidAdMsgDlg'))!.close()
    const calls = answerDispatcher({ updateEquipment: {}, submitShownEquipment: {} })
    find('av2').click()
    find('btnEqOK').click()
    await closed()
    expect(calls).toMatchObject([{ action: 'updateEquipment', equipment: '{"selected":[1],"deselected":[2]}' }])
  })

  test('after a failure the ticks are still there, and giving up leaves nothing to be sent', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    answerDispatcher({})
    equipmentSelection.showEquipmentSelection(entries, confirmed)
    find('av2').click()
    find('btnEqOK').click()
    dialogOf(await appears('.zidAdMsgDlg'))!.close()
    // checkVisibility makes sure that the dialog itself is still shown, and not merely that the
    // box kept its state.
    expect(find('av2').checked && find('av2').checkVisibility()).toBe(true)
    find('btnEqCancel').click()
    agreeToLoss()
    // Giving up calls back with false, and the controller must have forgotten the tick, or it
    // would count as a pending modification.
    expect([confirmed.mock.calls, equipmentController.hasModifications()]).toEqual([[[false]], false])
  })
})
