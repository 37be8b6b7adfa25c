/*
 * Runs against a real server to see when an agreed amount counts as outdated. Each row saves a
 * commitment to pay through the contract page at one part price, then recalculates that same
 * contract at a near price and at a distant one. The rows share the server, but each adds its own
 * contract.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { resultsOf } from '../calculation/resultTypes.ts'
import { door } from '../calculation/testing/testContract.ts'
import { addContract, changeContract, findContract, recalculateContract } from '../offlineService/contracts.ts'
import { pageComponentDef } from '../web/contractOpening/pageData.ts'
import { Visitor } from '../web/testing/visitor.ts'
import { agreementSince } from './agreementSince.ts'

let server: RunningServer
beforeAll(async () => {
  server = await startServer()
})
afterAll(() => server.close())

test.each([
  ['euros, near its number of francs', 'EUR', 612, 618, 690],
  ['francs, rounded from a small claim', 'CHF', 358, 348, 450],
])('a Swiss agreement is named as older once the repair cost is another, and not by a trifle: %s', async (...row) => {
  const [, rdCurrencyGroup, price, nearPrice, otherPrice] = row
  const { store } = server.world
  const { id } = addContract(store, { clientId: 'nordlicht', profile: 'switzerland' })
  const visitor = await (await new Visitor(server).signIn()).open(id)
  function costs(ofPart: number): number {
    changeContract(store, id, (own) => void (own.positions = [door('E', { price: ofPart, manualWorkTime: 2 })]))
    return recalculateContract(store, id).result.gross
  }
  // The contract is read only after the new price is stored and recalculated; false skips the
  // comparison for lost vehicles.
  function since(ofPart: number): string | undefined {
    costs(ofPart)
    const contract = findContract(store, id)
    const results = resultsOf(contract)
    return agreementSince({ store, contract, results, costs: results[0]!.costs, language: 'en' }, false)
  }
  // Rounds up to a full fifty, so 1012 would become 1050. The call also puts the first price into
  // the contract before the page saves the agreement.
  const txtCommitmentToPay = String(Math.ceil(costs(price) / 50) * 50)
  await visitor.call(pageComponentDef, 'savePostData', { rdCurrencyGroup, txtCommitmentToPay })
  expect(since(nearPrice)).toBeUndefined()
  expect(since(otherPrice)).toMatch(/^Agreed when the repair cost was/)
})
