/*
 * Checks how a new position is filled from its part, from the positions already on that part and
 * from predefined values, and how side information and marks are worked out. The tests go through
 * the controller and compare members of the position, the zodInfo string or the markup. Part 1234
 * is the left one of a pair with 1235, which lets them tell the two sides apart.
 */
import { beforeEach, expect, test } from 'vitest'
import { provide } from '../../../modules.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import { graphical, loadPositions, openCalculation } from '../../testing/positions.ts'
import { positionsData } from '../../model/positionsData.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { positionsController } from '../positionsController.ts'

const { createNewDefaultPosition, createSelInfo, updatePartNameAndZodInfo } = positionsController
beforeEach(() => void openCalculation())
/**
 * Looked up at each call, since the calculation is opened anew before every test.
 */
const door = () => selectablePartsData.partsByDvn[1234]

test('a new position takes name, lacquering and measures of its part', () => {
  loadPositions(graphical(1234, 'I', { length: 5, width: 6, amount: 2 }))
  // The part number comes as text and must end as a number; the measures come from the "I" that
  // the part already has.
  expect(createNewDefaultPosition(door(), '1234', 'E')).toMatchObject({
    type: inputTypes.GRAPHICAL,
    processNumber: 1234,
    processName: 'Door',
    paintCapable: true,
    length: 5,
    width: 6,
    amount: 2,
  })
  // 1235 is the right side, whose codes are only "E", so it cannot be painted although the left
  // side can.
  expect(createNewDefaultPosition(door(), 1235, 'E').paintCapable).toBe(false)
  // The copy names "hail" as its group, so the nested length 9 counts and not the 1 beside it.
  const copy = { group: 'hail', I: { length: 1 }, hail: { I: { length: 9 } } }
  expect(createNewDefaultPosition(door(), 1234, 'E', copy).length).toBe(9)
  expect(createNewDefaultPosition(null, 0, 'N')).toMatchObject({ type: inputTypes.MANUAL, processNumber: 0 })
})

// Paint alone does not speak against a new part, but a repair "I" does.
test.each([
  ['', true],
  ['I', false],
  ['L', true],
])('new risk work on a part with "%s" includes a new one: %s', (code, withPart) => {
  if (code) loadPositions(graphical(1234, code))
  expect(createNewDefaultPosition(door(), 1234, 'R').withPart).toBe(withPart)
})

test('a predefined position gives its values, but not those that are empty', () => {
  // The amount 0 and the empty dimension count as not given, so neither is taken over and
  // manualAmount is not set.
  positionsData.predefinedPositions = { 55: { processName: 'Tyre', price: 80, amount: 0, dimension: '' } }
  const position = createNewDefaultPosition(selectablePartsData.partsByDvn[55], 55, 'E')
  expect(position).toMatchObject({ processName: 'Tyre', price: 80, predefined: true, processNameTextNumber: null })
  expect(position).not.toHaveProperty('manualAmount')
  expect(position).not.toHaveProperty('dimension')
})

/**
 * The left codes lack the "L" that the part itself has, so the expected strings show whether the
 * spot ("EI") or the part ("EIL") was read.
 */
const entry = {
  dvn: 1234,
  rcsLeft: ['E', 'I'],
  dvn2: 1235,
  rcsRight: ['E'],
  desc: 'Door@left',
  descId: 9,
  polygon: 'p1',
}

// The string holds side, own codes, other part and other codes, each closed by a bar. For 1235
// that is R, E, 1234, EI; a part found on neither side leaves all four empty.
test.each([
  ['the left part', 1234, [entry], 'L|EI|1235|E|'],
  ['the right part', 1235, [entry], 'R|E|1234|EI|'],
  ['a part without other side', 1234, [{ ...entry, dvn2: 0 }], 'L|EI|||'],
  ['a part that is not there', 55, [entry], '||||'],
  ['a part row instead of a spot', 1234, [], 'L|EIL|1235|E|'],
])('side information of %s', (_, dvn, entries, info) => {
  const position = graphical(dvn, 'E')
  updatePartNameAndZodInfo(position, 20, entries, 0, door())
  expect(position.zodInfo).toBe(info)
})

test('the spot in the drawing gives name and group; a typed name and hail groups are left alone', () => {
  const position = graphical(1234, 'E')
  updatePartNameAndZodInfo(position, 20, [entry], 0, door())
  expect(position).toMatchObject({ processName: 'Door@left', constructionGroupKey: 20, polygon: 'p1' })
  const typed = graphical(1234, 'E', { processName: 'My door', isManualName: true })
  // 10001 is a hail group, so the position gets the first group of its part, 10, and no polygon.
  updatePartNameAndZodInfo(typed, 10001, [entry], 0, door())
  expect(typed).toMatchObject({ processName: 'My door', constructionGroupKey: 10 })
  expect(typed.polygon).toBeUndefined()
})

test('a new position has the amount of its part, not that of additional costs beside it', () => {
  // "N" neither gives its measures nor takes any: the new "E" gets 2 from the paint, not 4, and a
  // new "N" gets null.
  loadPositions(graphical(1234, 'N', { amount: 4 }), graphical(1234, 'L', { amount: 2 }))
  expect(createNewDefaultPosition(door(), 1234, 'E').amount).toBe(2)
  expect(createNewDefaultPosition(door(), 1234, 'N').amount).toBeNull()
})

test('marks name the codes of a pair of parts by side, in display order', () => {
  provide('zod.util.inputHelper', { rcOrder: ['E', 'I', '-', 'L', 'hail', 'goodwill'] })
  loadPositions(
    graphical(1234, 'L'),
    graphical(1234, 'E'),
    graphical(1235, 'E'),
    graphical(1235, 'I', { type: inputTypes.HAIL_DAMAGE }),
    graphical(55, 'E', { type: inputTypes.EXTERNAL }),
  )
  // Reduces each mark to its second class, which only group marks have, and its side.
  const marks = (markup: unknown) =>
    [...String(markup).matchAll(/class="([^"]*)" data-sel="(.)"/g)].map(
      ([, css, side]) => `${css!.split(' ')[1] ?? ''}${side}`,
    )
  // "E" is on both parts and "L" only on the left. The "I" of 1235 is hail damage, so it shows as
  // hail on the right and not as "I".
  expect(marks(createSelInfo('tooltip', 1234, null, 1235, null))).toEqual(['B', 'L', 'zidAdTooltipRcHailR'])
  expect(marks(createSelInfo('tooltip', 1234, null, null, null))).toEqual(['S', 'S'])
  expect(createSelInfo('tooltip', 55, null, 0, null).isEmpty).toBe(true)
  expect(String(createSelInfo('tooltip', 1234, null, null, null))).not.toContain('data-action')
  expect(String(createSelInfo('quickSelection', 1234, null, null, null))).toContain('data-args="[&quot;E&quot;]"')
})
