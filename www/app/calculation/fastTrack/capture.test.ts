/*
 * Runs the damage sketch against a test office with its own server, from a click on a part to the
 * positions and amounts in the contract. Each test sets up a new calculation, loads the sketch
 * with init, answers the dialogs as a user would, and then compares what the capture shows with
 * what the server stored. Faults, delays, a colleague's lock and positions from elsewhere are
 * brought in between these steps.
 */
import { expect, test, vi } from 'vitest'
import { findContract, changeContract } from '../../../../server/offlineService/contracts.ts'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import { openOffice } from '../../testing/office.ts'
import { partDraft } from './partDraft.ts'
import { damageTypeKey, imageNameKey, partNameKey } from './records.ts'
import texts from './texts.ts'
import { useCapture } from './useCapture.ts'

const caseId = sampleCaseId(1)
const [door, bonnet] = ['ZAVID_5011', 'ZAVID_3010']
const positions = 'fastTrackDamagePositions'

/** The sketch of a new calculation; it is not loaded yet. */
async function setUp({ multipleImages = true } = {}) {
  const office = await openOffice()
  const { services, dialogs, run } = await office.signIn()
  const { caseCalculationsService: calculations, server } = services
  const { id } = (await server.post<{ content: { id: string } }>('caseCalculations', { id: caseId })).content
  const counts: unknown[] = []
  // Listening starts before any sketch is loaded, so the count sent by init is the first entry.
  services.events.on('fast-track.damage-position-count-update', (count) => counts.push(count))
  // Each call makes a separate capture of the same calculation, which knows only what it loads
  // from the server.
  const open = () => run(() => useCapture(services, caseId, id, multipleImages))
  const capture = open()
  const calculation = async () => (await calculations.getCalculation(caseId, id)).content!
  return {
    ...office,
    services,
    dialogs,
    capture,
    counts,
    open,
    calculation,
    noteTool: () =>
      calculations.patchCalculation(caseId, id, [{ op: 'replace', path: 'capture_tool', value: 'FAST_TRACK' }], false),
    draftOf: (part: string) => partDraft(services, id, part).read(),
    contract: async () => findContract(office.world.store, (await calculation()).zav_contract_number),
    // Calculates anew on each call, so the amount belongs to the positions stored by then.
    amount: async () =>
      (await calculations.calculationCalculate(caseId, id, 'false')).content!.result_costs_repair_net as number,
    // The click is not awaited before the answer: its promise settles only once the dialog has
    // been answered, so waiting first would hang. False as the damage type means that the part has
    // none.
    async enter(part: string, selectedDamageType: string | false, comment = '') {
      const done = capture.positionClickHandler(part)
      await dialogs.answer({ selectedDamageType, comment })
      await done
    },
  }
}

test('damage becomes positions and an amount; another kind replaces it, and none takes it away', async () => {
  const { capture, counts, enter, amount, contract, open, draftOf } = await setUp()
  await capture.init()
  await enter(door, 'DENT', 'At the handle')
  await enter(bonnet, 'SCRATCH')
  const dented = await amount()
  expect(dented).toBeGreaterThan(0)
  expect((await contract()).comments).toEqual({ 5011: 'At the handle' })

  await enter(door, 'DESTROYED', 'Torn')
  // A replaced damage is taken out and added at the end, so the door now comes after the bonnet
  // although it was entered first.
  expect(capture.damagedIds.value).toEqual([bonnet, door])
  const { positions: stored } = await contract()
  // The contract has the door's new positions only: had the dent stayed, 5011I would be among
  // them.
  expect(stored.map((one) => `${one.processNumber}${one.repairCode}`)).toEqual(['3010L', '5011E', '5011L'])
  expect(await amount()).toBeGreaterThan(dented)
  expect(draftOf(door)).toBeUndefined()

  // A second capture proves that the comment came from the server and not from the memory of the
  // first.
  const again = open()
  await again.init()
  expect(again.fastTrack.getPartDamage(again.markablePart(door)!)?.getComment()).toBe('Torn')

  // The comment is still filled in, but without a damage type the part loses its damage and the
  // contract its comment.
  await enter(door, false, 'Torn')
  await enter(bonnet, false)
  expect(await contract()).toMatchObject({ positions: [], comments: {} })
  // In order: 0 on loading, 1 and 2 for door and bonnet, 2 when the door's damage is replaced, 2
  // when the second capture loads, then 1 and 0 as both are taken away.
  expect(counts).toEqual([0, 1, 2, 2, 2, 1, 0])
})

test('every view, part and damage of the server has a name, and every damage costs something', async () => {
  const { capture, amount } = await setUp()
  await capture.init()
  const { fastTrack } = capture
  const keys = fastTrack.getAvailableImages().map(imageNameKey)
  for (const part of fastTrack.parts.getList()) {
    keys.push(partNameKey(part.id), ...part.getDamageTypes().map(damageTypeKey))
    // Starting with 0 makes a damage that costs nothing a duplicate, just like two damages of one
    // part that cost the same. Either makes the set below smaller than the list.
    const amounts = [0]
    for (const type of part.getDamageTypes()) {
      await fastTrack.storePartAsDamagePosition(part, type, '')
      amounts.push(await amount())
    }
    expect(new Set(amounts).size, part.id).toBe(amounts.length)
    // The next part must start from a contract without damage, or its amounts would include this
    // one's.
    await fastTrack.removePartAsDamagePosition(part)
  }
  expect(keys.filter((key) => !(key in texts))).toEqual([])
})

test('two rims cost twice the parts and twice the work, until the part selection says that it is one after all', async () => {
  const { world, capture, calculation, contract, amount, enter } = await setUp()
  await capture.init()
  async function costs(): Promise<number[]> {
    // The costs are read from the calculation, so it has to be calculated first.
    await amount()
    const { result_costs_parts, result_costs_labor } = await calculation()
    return [Number(result_costs_parts), Number(result_costs_labor)]
  }
  await enter('ZAVID_12010', 'ONE_RIM')
  const ofOne = await costs()
  expect(ofOne.every((cost) => cost > 0)).toBe(true)
  await enter('ZAVID_12010', 'BOTH_RIMS')
  expect(await costs()).toEqual(ofOne.map((cost) => 2 * cost))
  // Sets the amount of the first position to 1 directly in the contract, past the sketch, which
  // still has both rims. The costs have to follow the contract.
  changeContract(world.store, (await contract()).id, (stored) => (stored.positions[0]!.amount = 1))
  expect(await costs()).toEqual(ofOne)
})

test('the sketch tells of new parts whose price depends on equipment, once for each damage', async () => {
  const { services, capture, enter } = await setUp()
  const told: string[] = []
  services.events.on('fast-track.equipment-unasked', (process) => told.push(process))
  await capture.init()
  await enter(bonnet, 'SCRATCH')
  await enter('ZAVID_44910', 'BROKEN')
  await enter('ZAVID_44910', 'BROKEN', 'By a stone')
  await enter('ZAVID_44910', false)
  // One entry from four steps: the bonnet's scratch tells nothing, the second BROKEN changes only
  // the comment, and taking the damage away is no new part.
  expect(told).toEqual(['44910E'])
})

test('Cancel, OK without a damage on a whole part, and a shape without a part send nothing', async () => {
  const { capture, control, dialogs, enter, counts } = await setUp({ multipleImages: false })
  await capture.init()
  expect(capture.fastTrack.getAvailableImageKeys()).toEqual(['top'])
  // Forgets the requests made while loading, so that whatever is received for the positions
  // afterwards comes from the clicks below.
  control.requests.length = 0
  // An answer without a value stands for Cancel. Click and answer run together because the click
  // waits for the dialog.
  await Promise.all([capture.positionClickHandler(door), dialogs.answer()])
  await enter(door, false, 'Nothing after all')
  // Without damage types the bonnet has nothing to choose from, so a click on it must do as little
  // as one on no part or an unknown one.
  delete capture.markablePart(bonnet)!.data!.damage_types
  for (const id of [undefined, 'ZAVID_1', bonnet]) await capture.positionClickHandler(id)
  expect([control.received(positions), capture.unsavedParts.value, counts]).toEqual([[], [], [0]])
})

const refusal = { kind: 'fail', status: 200, body: { status: 'FAIL' } } as const

test.each(['fastTrackInit', 'fastTrackConfiguration', positions])(
  'the sketch fails as a whole when %s is refused, and loads on another try',
  async (operation) => {
    const { capture, control, counts } = await setUp()
    control.disturb(operation, refusal)
    await capture.init()
    // A sketch that failed to load sends no count; a 0 would look like a calculation without
    // damage.
    expect([capture.error.value, capture.selectedImage.value, counts]).toEqual([true, undefined, []])
    await capture.init()
    expect([capture.error.value, capture.selectedImage.value?.getDescriptionKey()]).toEqual([false, 'top'])
  },
)

// The last value of each row is what the sketch marks afterwards. A refused damage is not marked,
// while one that the server stored is, even though its answer never arrived.
test.each([
  ['refused', refusal, []],
  ['stored, but whose answer is lost,', { kind: 'break', after: true } as const, [door]],
])('a damage that is %s is told, and what was typed stays', async (_name, fault, marked) => {
  const { capture, control, dialogs, enter, draftOf, contract } = await setUp()
  await capture.init()
  control.disturb(positions, fault)
  await enter(door, 'DENT', 'A long story')
  // The failure opens a message of its own after the part's dialog, and it has to be answered too.
  expect((await dialogs.answer()).title).not.toBe('')
  expect(capture.damagedIds.value).toEqual(marked)
  expect(capture.unsavedParts.value.map(({ id }) => id)).toEqual([door])
  expect(draftOf(door)).toEqual({ selectedDamageType: 'DENT', comment: 'A long story' })

  await enter(door, 'DENT', 'A long story')
  expect(capture.unsavedParts.value).toEqual([])
  // A dent on the door makes two positions. Two after the second try show that the repeat replaced
  // what a lost answer had left behind, and did not add to it.
  expect((await contract()).positions).toHaveLength(2)
})

test('a damage that is taken back while it is on its way ends up removed', async () => {
  const { capture, control, enter, contract } = await setUp()
  await capture.init()
  control.disturb(positions, { kind: 'delay', milliseconds: 300 })
  const first = enter(door, 'DENT')
  // The second entry must come while the first is still being stored; without this wait the two
  // might not overlap.
  await vi.waitUntil(() => capture.isSaving.value, { timeout: 15_000, interval: 5 })
  await Promise.all([first, enter(door, false)])
  expect([capture.damagedIds.value, (await contract()).positions]).toEqual([[], []])
})

test('positions from the part selection close the sketch', async () => {
  const { capture, enter, contract, calculation, noteTool, world, dialogs } = await setUp()
  await capture.init()
  await enter(door, 'DENT')
  expect((await calculation()).capture_tool).toBeUndefined()
  // A position with repair code E for the bonnet, which the sketch did not enter, is put straight
  // into the contract.
  changeContract(world.store, (await contract()).id, ({ positions: stored }) => {
    stored.push({ type: 1, processNumber: 3010, repairCode: 'E', lnr: 9 })
  })
  expect((await calculation()).capture_tool).toBe('ZIDAD')
  await enter(bonnet, 'SCRATCH')
  await dialogs.answer()
  expect((await contract()).positions.map(({ repairCode }) => repairCode)).toEqual(['I', 'L', 'E'])

  // Without any damage nobody needs to be asked whether the sketch is to be kept.
  await noteTool()
  // The tool was noted as FAST_TRACK just before, yet with no positions left the calculation names
  // none.
  changeContract(world.store, (await contract()).id, (own) => void (own.positions = []))
  expect((await calculation()).capture_tool).toBeUndefined()
})

test('nobody changes the damage of a case that a colleague holds', async () => {
  const { capture, enter, signIn, counts } = await setUp()
  await capture.init()
  await (await signIn('ben@example.org')).services.caseService.lockCase(caseId)
  await enter(door, 'DENT')
  // The only count is the 0 from loading, as the refused entry changes nothing.
  expect([capture.damagedIds.value, counts]).toEqual([[], [0]])
})
