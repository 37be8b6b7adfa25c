/** What a settlement says of the whole claim, whichever of the case's calculations it is printed for. */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { startServer, type RunningServer } from '../app.ts'
import { resultsOf } from '../calculation/resultTypes.ts'
import type { Call, Method, Operation } from '../handler.ts'
import { handlers } from '../handlers.ts'
import { changeContract, recalculateContract, type Contract } from '../offlineService/contracts.ts'
import { selectedContract } from '../results/amounts.ts'
import { sampleCaseId } from '../sampleCases/buildCase.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'
import { editCase } from '../testing/editCase.ts'
import { CompromiseDeclarationPP } from './compromiseDeclaration.ts'

const id = sampleCaseId(1)
let server: RunningServer
let untouched: CaseRecord
// The amount agreed on belongs to the contract of the first calculation, the diminution in value
// to the case. The tests depend on this difference.
beforeAll(async () => {
  server = await startServer()
  untouched = cases().get(id)!
  untouched.result.calculation.reduced_market_value = 650
  untouched.entered = { reduced_market_value: {} }
  changeContract(server.world.store, contract().id, (own) => {
    own.insurance = { coverType: '0', commitmentToPay: 3000 }
  })
})
// Puts back the case record alone. Contracts that an earlier test has added or changed stay in the
// store.
beforeEach(() => cases().set(id, untouched))
afterAll(() => server.close())

const cases = () => server.world.store.collection<CaseRecord>('case')
const contract = (): Contract => selectedContract(server.world.store, cases().get(id)!)!

/**
 * Calls the handler directly with a signed-in session, without a request over the network. The id
 * of a calculation is only among the parameters if one is given.
 */
function ask(operation: Operation, method: Method, calculationId?: string): { content: Calculation } {
  const parameters: Record<string, string> = { id, ...(calculationId && { calculationId }) }
  const session = { token: 'anna', userId: 'user-anna', clientId: 'nordlicht' }
  const call: Call = { world: server.world, query: {}, body: {}, headers: {}, session, parameters }
  return handlers[operation]![method]!(call) as { content: Calculation }
}

/** With the same damage, or a part of it. */
function calculateAnew(parts?: number): void {
  const { store } = server.world
  // Read from the contract of the first calculation, which must still be in the store after that
  // calculation was deleted. Without a number of parts, slice takes all positions.
  const positions = store.collection<Contract>('contract').get(untouchedNumber())!.positions.slice(0, parts)
  const { content } = ask('caseCalculations', 'POST')
  ask('caseCalculationContract', 'POST', content.id)
  // From here on contract() finds the new calculation, so the selection has to come before the
  // positions are changed and the costs recalculated.
  cases().update(id, ({ calculations }) => void (calculations.selected = content.id))
  changeContract(store, contract().id, (own) => void (own.positions = positions))
  recalculateContract(store, contract().id)
}
const untouchedNumber = () => String(untouched.calculations.calculations[0]!.zav_contract_number)

function settlement(): string {
  const { store } = server.world
  const results = resultsOf(contract())
  const job = { store, contract: contract(), costs: results[0]!.costs, results, language: 'en' as const }
  const texts = JSON.stringify(CompromiseDeclarationPP.content(job)).match(/(?<="text":")[^"]+/g)!
  // Joined by blanks, a name and its amount become one phrase, so a test can ask for both at once.
  return texts.join(' ')
}

const diminution = 'Diminution in value 650,00 EUR'

// The earlier calculation remains in the case here, and its 3,000 must not pass to the new one,
// which covers two positions only.
test('a further calculation is settled with the diminution in value of the case, and without what was agreed on for the one before', () => {
  calculateAnew(2)
  expect(settlement()).toContain(diminution)
  expect(settlement()).not.toContain('Commitment to pay')
  editCase(server.world.store, id, ({ result }) => void (result.calculation.reduced_market_value = null))
  // The shorter word also catches a row that would still stand there with another amount.
  expect(settlement(), 'taken out of the case').not.toContain('Diminution')
})

// Unlike above, no calculation is left when the new one is made, so it takes the place of the old
// one and the 3,000 has to come along.
test('whoever deletes the only calculation and makes it anew keeps its diminution in value and what was agreed on', () => {
  for (const { id: calculationId } of untouched.calculations.calculations)
    ask('caseCalculations', 'DELETE', calculationId)
  calculateAnew()
  expect(settlement()).toContain(diminution)
  expect(settlement()).toContain('Commitment to pay 3.000,00 EUR')
})
