/*
 * Checks how a damage that is marked on the sketch becomes positions of a contract, and how it is
 * read back as one damage. The tests change the contract in place with storeDamage and
 * removeDamage and then calculate it. The price is often compared with that of a contract in which
 * the same work was entered by hand, so that few amounts are written down. Storing another damage
 * for the same part takes the place of the one before, on which the loops over the damage types
 * rely.
 */
import { expect, test } from 'vitest'
import { calculate } from '../../calculation/calculate.ts'
import { chargedVersionsOf } from '../../calculation/versions.ts'
import { paidBesideWhole } from '../../calculation/typedPrices.ts'
import { contractWith } from '../../calculation/testing/testContract.ts'
import type { Contract } from '../../contracts/contract.ts'
import { followRoof } from '../../offlineService/followRoof.ts'
import { initialData } from '../../offlineService/contractData.ts'
import { addContract, changeContract, findContract } from '../../offlineService/contracts.ts'
import { panoramicRoof, plainRoof, roofOf } from '../../sampleCar/fittedParts.ts'
import { drawn } from '../../samples/repairs.ts'
import { Store } from '../../store.ts'
import { damagesOf, damageTypesOf, removeDamage, storeDamage } from './damages.ts'

const door = 5011

test('what was typed over the work of a damage in the Italian result does not count for the next damage of the part', () => {
  const contract = contractWith([], {}, { profile: 'italy' })
  // Makes the change first and calculates afterwards. The calls in the list below run from left to
  // right on the same contract, so their order matters.
  const labourAfter = (change: () => void): number => {
    change()
    return calculate(contract).labor
  }
  const typeTime = () => void contract.italiaOverwrites.push({ lnr: 99, processNumber: door, timeLA: 3 })
  const dent = () => storeDamage(contract, door, 'LARGE_DENT', '')
  // The typed time lowers the work from 496 to 372, and storing the same dent again keeps it.
  // Another damage drops it, and so does removing the damage: at the end the dent is back at 496.
  expect([labourAfter(dent), labourAfter(typeTime), labourAfter(dent)]).toEqual([496, 372, 372])
  expect(labourAfter(() => storeDamage(contract, door, 'DESTROYED', ''))).toBe(322.4)
  typeTime()
  removeDamage(contract, door)
  expect(labourAfter(dent)).toBe(496)
})

/**
 * The price of replacing these parts in a contract of their own, for comparison.
 */
const costOf = (...parts: number[]): number => calculate(contractWith(parts.map((dvn) => drawn([dvn, 'E'])))).net

test('steel wheels can be marked on the sketch, too, and nobody is asked for the size of their rims', () => {
  const contract = contractWith([])
  // The four types are one alloy wheel, two of them, one steel wheel and two of those. The second
  // value counts the open questions, of which the steel wheels have none.
  const marked = damageTypesOf(12010).map((type) => {
    storeDamage(contract, 12010, type, '')
    return [calculate(contract).net, contract.unaskedRepairs?.length]
  })
  const [alloy, steel] = [costOf(12010), costOf(12020)]
  expect(marked).toEqual([
    [alloy, 1],
    [2 * alloy, 1],
    [steel, 0],
    [2 * steel, 0],
  ])
})

/** The drawing offers both. */
test('a headlamp that is marked on the sketch costs what the chosen one costs, and takes the place of the other', () => {
  const [left, right] = [2010, 2011]
  const contract = contractWith([])
  const marked = damageTypesOf(right).map((type) => {
    storeDamage(contract, right, type, 'Stone')
    expect(damagesOf(contract)).toEqual([{ dvn: right, type, comment: 'Stone' }])
    return calculate(contract).net
  })
  // The two types stand for two parts, 2011 and 2021. Each price is that of one headlamp alone, so
  // the second has replaced the first.
  expect(marked).toEqual([costOf(2011), costOf(2021)])
  // The left side gets the first type while the right one still has its last, so the sides do not
  // follow each other. Removing the right one takes its comment away as well.
  storeDamage(contract, left, damageTypesOf(left)[0]!, '')
  expect(calculate(contract).net).toBe(costOf(2010, 2021))
  removeDamage(contract, right)
  expect([calculate(contract).net, contract.comments]).toEqual([costOf(2010), {}])
})

test('the cap of a broken mirror can be painted, which is one damage with it', () => {
  const contract = contractWith([])
  const cost = (...works: Parameters<typeof drawn>[0][]) => calculate(contractWith(works.map(drawn))).net
  // The second type adds paint on part 5201, but is read back as one damage of 5191. Removing it
  // has to clear the positions of both parts.
  const marked = damageTypesOf(5191).map((type) => {
    storeDamage(contract, 5191, type, 'Stone')
    expect(damagesOf(contract)).toEqual([{ dvn: 5191, type, comment: 'Stone' }])
    expect(paidBesideWhole(calculate(contract), contract, 'en')).toEqual([])
    return calculate(contract).net
  })
  expect(marked).toEqual([cost([5191, 'E']), cost([5191, 'E'], [5201, 'L', 4])])
  removeDamage(contract, 5191)
  expect([contract.positions, contract.comments]).toEqual([[], {}])
})

test('of a quarter panel that is beyond repair the arch alone can be replaced, as on the drawing', () => {
  const contract = contractWith([])
  // The last two types replace the whole panel, 7010, or the arch alone, 7020. Both are read back
  // under 7010, the part that was marked.
  const marked = damageTypesOf(7010)
    .slice(-2)
    .map((type) => {
      storeDamage(contract, 7010, type, '')
      expect(damagesOf(contract)).toEqual([{ dvn: 7010, type, comment: '' }])
      return calculate(contract).net
    })
  const ofDrawing = (dvn: number) => calculate(contractWith([drawn([dvn, 'E']), drawn([dvn, 'L', 4])])).net
  expect(marked).toEqual([ofDrawing(7010), ofDrawing(7020)])
})

test('a headlamp that was marked before the sketch knew two of them is the LED one', () => {
  const contract = contractWith([{ ...drawn([2010, 'E']), fastTrack: 'BROKEN' }])
  // It was made a line of its own in the part selection.
  contract.positions.push({ type: 2, processName: 'Door', repairCode: 'E', fastTrack: 'BROKEN' })
  // The marked position is read as the first of the types on offer today. The line without a part
  // number is left out, although it has a mark, too.
  expect(damagesOf(contract)).toEqual([{ dvn: 2010, type: damageTypesOf(2010)[0], comment: '' }])
})

/** It is dearer, and takes less paint. */
test('a roof that is marked on the sketch is the one with a sunroof where the equipment names that, now or later', () => {
  const store = new Store(':memory:')
  const contract = addContract(store, { clientId: 'nordlicht', costRateFactors: contractWith([]).costRateFactors })
  const change = (edit: (own: Contract) => void): number => calculate(changeContract(store, contract.id, edit)).net
  const costs = damageTypesOf(plainRoof).map((type) => {
    // Goes both ways to the same price: the equipment is named after the damage was marked, or the
    // damage is marked again with the equipment in place. Emptying the equipment brings back the
    // first price and leaves the contract ready for the next type.
    const marked = change((own) => storeDamage(own, plainRoof, type, 'Branch'))
    const equipped = change(({ equipment }) => equipment.push(panoramicRoof))
    expect(damagesOf(findContract(store, contract.id))).toEqual([{ dvn: plainRoof, type, comment: 'Branch' }])
    const markedThen = change((own) => {
      removeDamage(own, plainRoof)
      storeDamage(own, plainRoof, type, 'Branch')
    })
    const corrected = change((own) => void (own.equipment = []))
    expect([markedThen, corrected]).toEqual([equipped, marked])
    return Math.round(equipped - marked)
  })
  expect(costs).toEqual([-99, -138, -174, 203])
  store.close()
})

test('a marked roof does not join the other one that was replaced in the part selection, or nobody would notice both', () => {
  const positions = [{ ...drawn([plainRoof, 'E']), fastTrack: 'DESTROYED' }, drawn([roofOf([panoramicRoof]), 'E'])]
  const before = contractWith(positions)
  // A deep copy, so that the two states differ in nothing but the equipment when followRoof
  // compares them.
  const after = { ...structuredClone(before), equipment: [panoramicRoof] }
  followRoof(before, after)
  // The marked roof stays what it was, so the calculation still has two versions of the part to
  // point out.
  expect(chargedVersionsOf(calculate(after), 'en')).toHaveLength(1)
})

test('a comment on a roof that was marked before the sketch went by the equipment is kept', () => {
  const contract = contractWith([{ ...drawn([plainRoof, 'L', 1]), fastTrack: 'SCRATCH' }])
  contract.equipment = [panoramicRoof]
  // The position is that of the plain roof, although the equipment names the other. Storing the
  // same damage again must still find it, or the comment would be lost.
  storeDamage(contract, plainRoof, 'SCRATCH', 'By a branch')
  expect(damagesOf(contract)).toEqual([{ dvn: plainRoof, type: 'SCRATCH', comment: 'By a branch' }])
})

test('the web asks which windscreen a car has only while a new one is marked', () => {
  const contract = contractWith([])
  storeDamage(contract, 44910, 'BROKEN', '')
  const asked = () => initialData(contract, 'en').unaskedRepairs
  expect(asked()).toEqual(['44910E'])
  // Somebody has taken it out in the part selection.
  contract.positions = []
  // The position is taken out directly and not with removeDamage, so the question has to go
  // because its repair is no longer there.
  expect(asked()).toEqual([])
})
