/*
 * Checks that edits made while a save is on its way survive the server's answer, however the call
 * ends. The first test plays 150 seeded sessions of 25 random steps, mixed with answers, failures,
 * refusals and lost answers, and compares the positions before and after each of these. The second
 * builds one hard case by hand, two positions that share number and repair code. Both end with an
 * explicit save and look at what the server then holds.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { graphical, manual } from '../../testing/positions.ts'
import { closeSavingPage, openSavingPage, settleAll, summary } from '../../testing/savingPage.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { PartPositions, RepairPosition } from '../../model/records.ts'
import { calculationController } from '../calculationController.ts'
import { positionsController } from '../positionsController.ts'

afterEach(closeSavingPage)

/** The same numbers for the same seed, so that a failure can be repeated. */
function dice(seed: number): (sides: number) => number {
  let state = seed
  return (sides) => {
    // The product stays below 2^53, so the remainder is exact, and a seed from 1 to 2147483646
    // never leads to 0, where the row would get stuck. Seed 1 gives 48271 first, so `roll(3)` is
    // 1; the next state is 182605794, so `roll(2)` is 0.
    state = (state * 48271) % 2147483647
    return state % sides
  }
}

/** A user at work, in steps that each may do nothing. */
function userAtWork(roll: (sides: number) => number): () => void {
  let dialog: PartPositions | null = null
  // An empty list makes the index NaN and the result undefined in spite of the type, which is why
  // changing and removing below put up with a missing position.
  const pick = <Item>(items: readonly Item[]): Item => items[roll(items.length)]!
  const change = (position: RepairPosition | undefined, values: Partial<RepairPosition>): void => {
    const copy = position && positionsController.getPositionForModification(position.internalId!)
    if (copy) positionsController.modifyPosition(Object.assign(copy, values))
  }
  const addOnce = (position: RepairPosition): void => {
    if (!positionsData.getExistingPosition(position)) positionsController.addPosition(position)
  }
  const dvns = [55, 1234, 1235, 7]
  const codes = ['E', 'I', 'L', 'M', 'N']
  const steps = [
    () => addOnce(graphical(pick(dvns), pick(codes))),
    () => addOnce(manual(`Line ${roll(4)}`, 'N')),
    () => change(pick(positionsData.currentPositions), { price: roll(100) }),
    () => positionsController.removePosition(pick(positionsData.currentPositions)?.internalId),
    () => {
      const name = `Other ${roll(5)}`
      const line = positionsData.currentPositions.find(({ processNumber }) => !processNumber)
      if (!positionsData.getManPositionsByDesc(name)) change(line, { processName: name })
    },
    () => {
      // Opening and confirming take two separate turns, so other edits and server answers can fall
      // in between while the dialog is still open.
      if (dialog) {
        positionsController.activateTemporaryPosition(dialog, Object.keys(dialog)[0]!, pick(codes))
        if (positionsController.handleTemporaryPartPositions(dialog)) calculationController.flagModified()
        dialog = null
      } else {
        dialog = {}
        positionsController.createTemporaryPartPosition(dialog, pick(dvns))
      }
    },
  ]
  return () => pick(steps)()
}

test('whatever the user does while the server answers, fails or refuses: nothing is lost or doubled', async () => {
  for (let seed = 1; seed <= 150; seed += 1) {
    const { server } = openSavingPage(graphical(55, 'E'), graphical(1234, 'I'), manual('Clean', 'N'))
    vi.spyOn(console, 'error').mockImplementation(() => {})
    const roll = dice(seed)
    configurationData.supressEquipmentSelection = true
    configurationData.saveImmediately = roll(3) > 0
    configurationData.calculateImmediately = roll(2) > 0
    const work = userAtWork(roll)
    let seen: string[] = []
    for (let step = 0; step < 25; step += 1) {
      work()
      seen = summary(positionsData.currentPositions)
      const operations = positionsData.currentPositions.map(
        ({ processNumber, processName, repairCode }) => `${processNumber || processName} ${repairCode}`,
      )
      if (!server.isIdle && roll(3) === 0) {
        // Of the six values, 0 fails, 1 refuses if the call is to store something, and 2 loses the
        // answer. The others answer normally, as does a 1 when nothing is to be stored.
        const end = roll(6)
        if (end === 0) await server.fail()
        else if (end === 1 && server.isAskedToStore) await server.refuse()
        else if (end === 2) await server.loseAnswer()
        else await server.answer()
        expect(summary(positionsData.currentPositions), `seed ${seed}, step ${step}`).toEqual(seen)
      }
      expect(new Set(operations).size, `seed ${seed}, step ${step}`).toBe(operations.length)
    }
    await settleAll(server)
    // In sessions where `saveImmediately` came out false, edits may still be unsent at this point,
    // so they need the explicit save.
    void calculationController.save()
    await settleAll(server)
    expect(summary(server.positions), `seed ${seed}`).toEqual(seen)
    expect(calculationController.unsavedModifications).toBe(false)
    closeSavingPage()
  }
})

test.each(['fail', 'refuse', 'loseAnswer', 'answer'] as const)(
  'material and work of a maintenance plan with the same number stay two positions: %s',
  async (end) => {
    const { server } = openSavingPage()
    vi.spyOn(console, 'error').mockImplementation(() => {})
    configurationData.supressEquipmentSelection = true
    // Type, number and repair code are equal, so only location and price tell the two apart, and
    // after the answer each has to find its own stored record.
    const pads = { type: 6, processNumber: 55, repairCode: 'E' } as const
    positionsController.addPosition({ ...pads, location: 2, price: 79 }, true)
    positionsController.addPosition({ ...pads, location: 3 })
    // The next position must be added after the call has started, or the call would simply take it
    // along.
    await vi.waitUntil(() => !server.isIdle)
    positionsController.addPosition(manual('Meanwhile', 'N'))
    await server[end]()
    await settleAll(server)
    void calculationController.save()
    await settleAll(server)
    expect(summary(server.positions)).toEqual(['55 E', '55 E 79', 'Meanwhile N'])
  },
)
