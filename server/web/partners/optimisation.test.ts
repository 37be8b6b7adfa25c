import { expect, onTestFinished, test } from 'vitest'
import type { SpoParts } from '../../../www/zod/calcResult/dialog/sparePartOptimizationDialog/records.ts'
import { startServer } from '../../app.ts'
import { door } from '../../calculation/testing/testContract.ts'
import { withRates } from '../../costRates/rates.ts'
import { addContract, changeContract } from '../../offlineService/contracts.ts'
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
  expect(await ask('getDatabases')).toEqual(['01.01.2026'])
  const { parts } = (await ask('findAlternatives')) as SpoParts
  expect(parts![0]!.amParts![0]).toMatchObject({ spDate: '01.01.2026' })
})
