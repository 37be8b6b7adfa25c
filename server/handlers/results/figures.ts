import { partOf, resultBlocks } from '../../../www/app/results/resultsFormula.ts'
import { ok, Refusal, type Call, type Handlers } from '../../handler.ts'
import { completedBlock } from '../../results/amounts.ts'
import { renewClaim } from '../../results/claimByHand.ts'
import { followResults } from '../../results/follow.ts'
import { forgetFigures, keepFigures } from '../../results/lookedUp.ts'
import { workedOut } from '../../results/workedOut.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { estimate, isRunOutdated, lastResultsOf, writeCaseResults } from '../../valuation/caseResults.ts'
import { requirementsOf } from '../../valuation/requirements.ts'
import { changeResults, lacking } from './access.ts'

function completeBlock(call: Call, record: CaseRecord) {
  const block = Object.values(resultBlocks).find((known) => known === call.parameters.resultBlock)
  const wanted = (['net', 'tax', 'gross'] as const).find((known) => known === call.parameters.taxType)
  if (!block || !wanted) throw new Refusal(400, { message: 'No such amount' })
  const claim = block === 'claims_amount' ? renewClaim(call.world.store, record, true) : undefined
  if (claim) return claim
  const amounts = completedBlock(record, block, wanted)
  if (!amounts)
    throw lacking(
      call,
      'Enter the tax rate and an amount first.',
      'Geben Sie zuerst den MwSt.-Satz und einen Betrag ein.',
    )
  const before = structuredClone(record)
  const part = partOf(block)
  Object.assign(record.result[part], amounts)
  const { [part]: others } = followResults(call.world.store, record, before)
  // What was worked out just now has not been entered.
  record.entered_amounts = before.entered_amounts
  return { ...amounts, ...others }
}

function workingDays(call: Call, record: CaseRecord) {
  forgetFigures(record, ['added_days'])
  const found = workedOut.repairDuration.now(record, call.world.store)
  if (!found)
    throw lacking(
      call,
      'The duration follows from the working hours. Calculate the repair first.',
      'Die Dauer ergibt sich aus den Arbeitszeiten. Kalkulieren Sie zuerst die Reparatur.',
    )
  keepFigures(record, found)
  return found
}

/** Those of the valuation; without one, what a valuation would give by all that is known. */
function valuationResults(call: Call, record: CaseRecord) {
  if (isRunOutdated(record))
    throw lacking(
      call,
      'The data have changed. Value the vehicle again.',
      'Die Angaben wurden geändert. Bewerten Sie erneut.',
    )
  const run = lastResultsOf(record)
  const gaps = run ? [] : requirementsOf(record, 'ESTIMATE')
  // What only an assessor can say is entered in the valuation.
  if (gaps.some(({ field, message }) => message === 'NO_MARKET' || field?.includes('price')))
    throw lacking(call, 'Value the vehicle first.', 'Bewerten Sie zuerst das Fahrzeug.')
  if (gaps.length > 0)
    throw lacking(
      call,
      'Identify the vehicle and enter its first registration and mileage on the vehicle page.',
      'Identifizieren Sie das Fahrzeug und erfassen Sie Erstzulassung und Laufleistung auf der Fahrzeugseite.',
    )
  writeCaseResults(record, run ?? estimate(record))
  const { valuation, vehicle } = record.result
  return { valuation, vehicle }
}

const answerWith = (work: (call: Call, record: CaseRecord) => object) => (call: Call) =>
  ok({ content: changeResults(call, (record) => work(call, record)) })

export const resultFigureHandlers: Handlers = {
  resultVatCalculation: { POST: answerWith(completeBlock) },
  caseResultWorkingDaysCalc: { POST: answerWith(workingDays) },
  getValuationResults: {
    POST: (call) => answerWith(valuationResults)({ ...call, parameters: { caseId: call.parameters.caseID! } }),
  },
}
