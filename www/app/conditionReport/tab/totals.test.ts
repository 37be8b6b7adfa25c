/*
 * Checks which totals of the report count as unknown and which positions are named because their
 * losses or repair costs would make a total wrong. The tests build positions from bare records,
 * call the functions of totals.ts directly and compare the titles or the number of positions that
 * come back. No page, server or stored report is involved, so a failure here points to the rules
 * in totals.ts, in the findings formula or in the texts of the doubts.
 */
import { expect, test } from 'vitest'
import { CheckPosition } from '../entities/checkPosition.ts'
import { amounts } from '../findingsFormula.ts'
import { costsToRenew, isUnknown, lossesToRenew } from './totals.ts'

/**
 * Used as a computed key, so that the records below stay short and still carry the real member
 * name.
 */
const loss = 'value_red_there_of_above_average'

// Rows hold the test's name, the records and the amounts expected to be unknown. The slices rest
// on the order of amounts: repair cost first, loss second. With a repair cost of 900 alone,
// slice(1) leaves the loss and the purchase price; once a loss of 0 is entered as well, slice(2)
// leaves the purchase price.
test.each([
  ['without defects all totals are 0', [{}], []],
  ['a defect without loss of value leaves the others unknown', [{ repair_cost_total: 900 }, {}], amounts.slice(1)],
  ['a loss of 0 is known', [{ repair_cost_total: 900 }, { [loss]: 0 }], amounts.slice(2)],
])('%s', (_, records, unknown) => {
  const positions = records.map((record) => new CheckPosition(record))
  // Filtering keeps the order of amounts, so the result can be compared with a slice of the same
  // list.
  expect(amounts.filter((amount) => isUnknown(positions, amount))).toEqual(unknown)
})

// Door has a cost and no loss, Roof has a loss marked as old. Seats shows that a loss of 0 counts
// as entered, Bonnet that a repair cost of 0 calls for no loss.
test('a repair without loss of value and a loss of an earlier vehicle value are named', () => {
  const positions = [
    { title: 'Door', repair_cost_total: 900 },
    { title: 'Seats', repair_cost_total: 900, [loss]: 0 },
    { title: 'Bonnet', repair_cost_total: 0 },
    { title: 'Roof', repair_cost_total: 900, [loss]: 450, doubts: [{ kind: 'oldLoss' as const }] },
  ].map((record) => new CheckPosition(record))
  const named = lossesToRenew(positions, true).map((group) => group.positions.map(({ data }) => data.title))
  // Two groups, not three: nobody has to enter a loss by hand here, and empty groups are dropped.
  expect(named).toEqual([['Door'], ['Roof']])
  // Seats and Bonnet alone give an empty list rather than groups without positions.
  expect(lossesToRenew(positions.slice(1, 3), true)).toEqual([])
  // Seats and Roof have losses, so the total of the losses is known, and the shortcut for losses
  // that are not printed does not apply.
  expect(lossesToRenew(positions, false), 'not printed, but their total is shown').toHaveLength(2)
  // Door alone has a cost of 900 and no loss. That makes the loss unknown, and as it is not
  // printed, nothing is asked for.
  expect(lossesToRenew(positions.slice(0, 1), false), 'nobody has entered a loss').toEqual([])
})

// Both positions lack a loss, but the doubt noLoss moves Key out of the first group into the last
// one, whose isCalculated is false. A position must not turn up in both.
test('a loss that no vehicle value gives anew has to be entered, without the way to calculate it', () => {
  const record = { title: 'Key', repair_cost_total: 900, doubts: [{ kind: 'noLoss' as const }] }
  const own = new CheckPosition(record)
  const [other] = [{ title: 'Door', repair_cost_total: 900 }].map((door) => new CheckPosition(door))
  const named = lossesToRenew([own, other!], true).map((group) => [group.positions[0]!.data.title, group.isCalculated])
  // Key is passed in first and still comes last, because the order of the groups is fixed and does
  // not follow that of the positions.
  expect(named).toEqual([
    ['Door', true],
    ['Key', false],
  ])
})

test('who only says what counts in the purchase price is not asked for losses of value', () => {
  const price = 'dealer_proc_price_considered'
  // Counts the named positions over all groups, with the losses printed. A record gets a repair
  // cost of 900 unless it brings its own, so it needs a loss unless one is given.
  const lacking = (records: object[]): number =>
    lossesToRenew(
      records.map((record) => new CheckPosition({ repair_cost_total: 900, ...record })),
      true,
    ).flatMap((group) => group.positions).length
  // A purchase price of 0 is an entry like 900. As no loss is entered and both positions have
  // their price, nothing is asked for.
  expect(lacking([{ [price]: 900 }, { [price]: 0 }])).toBe(0)
  // The doubt noPrice stands in for the price, so a price that is missing for that reason does not
  // bring back the question for losses.
  expect(lacking([{ [price]: 900 }, { doubts: [{ kind: 'noPrice' }] }]), 'a price to be renewed').toBe(0)
  // One position without a price ends the exemption for both: the first is named too, although its
  // own price is there.
  expect(lacking([{ [price]: 900 }, {}]), 'a defect without either').toBe(2)
  // The second position's loss of 450 makes the total of the losses known. The exemption needs an
  // unknown total, so the first position is now named, and the second is not.
  expect(lacking([{ [price]: 900 }, { [price]: 450, [loss]: 450 }]), 'a total that lacks a loss').toBe(1)
})

// Groups are formed by the text of a doubt, not by its kind. outdated and otherModel share a text
// and so share a group; oldLoss has none among the repair costs and is left to lossesToRenew.
test('repair costs that are out of date are named once, with their positions', () => {
  // The const assertion keeps the kinds as literal types; as plain strings they would not fit the
  // doubts of a position.
  const positions = (['outdated', 'oldLoss', 'otherModel'] as const).map(
    (kind) => new CheckPosition({ title: kind, repair_cost_total: 900, doubts: [{ kind }] }),
  )
  const named = costsToRenew(positions).map(({ positions: own }) => own.map(({ data }) => data.title))
  expect(named).toEqual([['outdated', 'otherModel']])
})
