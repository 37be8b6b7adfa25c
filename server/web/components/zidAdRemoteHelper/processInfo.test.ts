import { afterAll, expect, test } from 'vitest'
import type { ProcessInfoAnswer } from '../../../../www/zod/zaziduvarureriv/dialog/processInfo/types.ts'
import { startServer } from '../../../app.ts'
import { calculate } from '../../../calculation/calculate.ts'
import { createContract, findContract } from '../../../offlineService/contracts.ts'
import { Visitor } from '../../testing/visitor.ts'

const helper = 'zaziduvarureriv.ZidAdRemoteHelper'
const server = await startServer()
const { store } = server.world
afterAll(() => server.close())

test.each([
  ['nothing', [], 389, '544 191 00'],
  ['a van’s auxiliary heater and seat', [240, 241], 389, '544 191 00'],
  ['heating', [250], 512, '544 191 00 H'],
  ['reflecting glass', [251], 447, '544 191 00 W'],
  ['both, of which the heating stays', [251, 250], 512, '544 191 00 H'],
])('calculation and part information agree on the windscreen of a car with %s', async (_, selected, price, no) => {
  const positions = [{ lnr: 1, type: 1, processNumber: 44_910, repairCode: 'E', partNumber: '544 191 00' } as const]
  const { id } = createContract(store, 'nordlicht', { positions, lastNumber: 1 })
  const anna = await (await new Visitor(server).signIn()).open(id)
  await anna.call(helper, 'updateEquipment', { equipment: JSON.stringify({ selected, deselected: [] }) })

  const answer = await anna.call(helper, 'getProcessInfo', { dvn: '44910', rcsSpecific: '{"E":true}' })
  expect(((await answer.json()) as ProcessInfoAnswer).parts![0]).toMatchObject({ no, price })
  expect(calculate(findContract(store, id)).lines[0]).toMatchObject({ partNumber: no, parts: price })
})
