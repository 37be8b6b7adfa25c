/*
 * Tests the search for alternative parts from outside: a contract is put into the store of a
 * started server, and a signed-in visitor then calls vehicleRepair.SPO on it. Each test starts its
 * own server and has onTestFinished close it, which happens after a failed expectation, too. One
 * test also compares the dialog's prices with what calculate makes of the stored contract.
 */
import { expect, onTestFinished, test } from 'vitest'
import type { SpoParts } from '../../../www/zod/calcResult/dialog/sparePartOptimizationDialog/records.ts'
import { startServer } from '../../app.ts'
import { calculate } from '../../calculation/calculate.ts'
import { door } from '../../calculation/testing/testContract.ts'
import { withRates } from '../../costRates/rates.ts'
import { addContract, changeContract, findContract } from '../../offlineService/contracts.ts'
import { Visitor } from '../testing/visitor.ts'

test('alternatives are dated by the price list that the calculation follows', async () => {
  const server = await startServer()
  onTestFinished(() => server.close())
  const { store } = server.world
  const { id } = addContract(store, { clientId: 'nordlicht', positions: [door('E', { lnr: 1 })], lastNumber: 1 })
  changeContract(store, id, (contract) => {
    contract.costRateFactors = withRates(contract.costRateFactors, { SparePartFactor: { priceDate: '2026-01-01' } })
  })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const ask = async (action: string) => (await visitor.call('vehicleRepair.SPO', action, { profileId: '1' })).json()
  // The stored 2026-01-01 has to come back as 01.01.2026, both here and in the spDate of an
  // alternative.
  expect(await ask('getDatabases')).toEqual(['01.01.2026'])
  const { parts } = (await ask('findAlternatives')) as SpoParts
  expect(parts![0]!.amParts![0]).toMatchObject({ spDate: '01.01.2026' })
})

test('in an Italian calculation, too, an alternative costs what its dialog says, and the maker’s part has its discount again', async () => {
  const server = await startServer()
  onTestFinished(() => server.close())
  const { store } = server.world
  const positions = [door('E', { lnr: 1, discountPercentage: 10, discountType: 'S' })]
  const { id } = addContract(store, { clientId: 'nordlicht', profile: 'italy', positions, lastNumber: 1 })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  // Saves first and asks afterwards, so the offered prices are read with the choice already in
  // force. That they stay equal after both choices shows that choosing does not change what the
  // dialog quotes.
  async function choose(selection: object) {
    await visitor.call('vehicleRepair.SPO', 'saveSpoSelection', {
      spoFile: JSON.stringify(selection),
      spoProfileId: '1',
    })
    const answer = await visitor.call('vehicleRepair.SPO', 'findAlternatives', { profileId: '1' })
    const [own] = ((await answer.json()) as SpoParts).parts!
    return { offered: [own!.price, own!.amParts![0]!.unitPrice], paid: calculate(findContract(store, id)).parts }
  }
  // The maker's 612 less 10 percent is 550.8. The alternative's 477.36 is paid as it stands,
  // without that discount.
  const offered = [550.8, 477.36]
  expect(await choose({ '505 101 00': 'TW-50510100' })).toEqual({ offered, paid: 477.36 })
  // An empty selection replaces the earlier one, so the maker's part is paid again.
  expect(await choose({})).toEqual({ offered, paid: 550.8 })
})

test('a part of another supplier that was taken over is not offered as the maker’s', async () => {
  const server = await startServer()
  onTestFinished(() => server.close())
  // Here the position itself carries the other supplier's number; no choice is stored in the
  // contract.
  const ordered = door('E', { lnr: 1, partNumber: 'TW-50510100', price: 439.17 })
  const positions = [ordered, door('E', { lnr: 2, processNumber: 5011 })]
  const { id } = addContract(server.world.store, { clientId: 'nordlicht', positions, lastNumber: 2 })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  const answer = await visitor.call('vehicleRepair.SPO', 'findAlternatives', { profileId: '1' })
  const { parts } = (await answer.json()) as SpoParts
  // Only the second door is listed, since isOfOtherSupplier sorts out the first.
  expect(parts!.map(({ oePart, price }) => [oePart, price])).toEqual([['505 101 01', 612]])
})
