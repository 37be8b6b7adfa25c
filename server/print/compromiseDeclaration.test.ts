import { expect, test } from 'vitest'
import { calculatedAmounts } from '../../www/app/results/resultsFormula.ts'
import { resultsOf } from '../calculation/resultTypes.ts'
import { changeContract, findContract, recalculateContract } from '../offlineService/contracts.ts'
import { startServer } from '../app.ts'
import { selectedContract } from '../results/amounts.ts'
import { followResults } from '../results/follow.ts'
import { sampleCaseId } from '../samples/buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { CompromiseDeclarationPP } from './compromiseDeclaration.ts'

test('whoever signs a settlement reads that its repair cost lacks the price of a part', async () => {
  const server = await startServer()
  const { store } = server.world
  const { id } = selectedContract(store, store.collection<CaseRecord>('case').get(sampleCaseId(1))!)!
  const told = (): string => {
    const contract = findContract(store, id)!
    const results = resultsOf(contract)
    const content = CompromiseDeclarationPP.content({
      store,
      contract,
      costs: results[0]!.costs,
      results,
      language: 'en',
    })
    return JSON.stringify(content)
  }
  const replaceDoorSkin = (more: object) => {
    changeContract(store, id, ({ positions }) => {
      const others = positions.filter(({ processNumber }) => processNumber !== 5230)
      positions.splice(0, Infinity, ...others, { type: 1, processNumber: 5230, repairCode: 'E', ...more })
    })
    recalculateContract(store, id)
  }
  const notice = 'lack the price or the time of at least one part'
  expect(told()).not.toContain(notice)
  // The maker lists it for another model series only.
  replaceDoorSkin({})
  expect(told()).toContain(notice)
  const cases = store.collection<CaseRecord>('case')
  const record = structuredClone(cases.get(sampleCaseId(1))!)
  cases.update(record.id, (own) => {
    own.calculation_values_source = 'MANUAL'
    Object.assign(own.result.calculation, calculatedAmounts(own.result.calculation), { claims_amount_gross: 900 })
    followResults(store, own, record)
  })
  expect(told().split(notice), 'once beside a claim by hand').toHaveLength(2)
  cases.set(record.id, record)
  replaceDoorSkin({ crossSeries: true })
  expect(told()).not.toContain(notice)
  await server.close()
})
