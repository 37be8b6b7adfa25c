/*
 * Works out figures for the results of a case: the missing side of a taxed amount, the repair
 * duration in working days, and the values of the vehicle. Each piece of work runs inside
 * changeResults, so the lock is checked first and the record is stored only if the work did not
 * throw. The work changes the record in place and returns just the members that the caller is to
 * show.
 */
import { partOf, resultBlocks } from '../../../www/app/results/resultsFormula.ts'
import {
  memberNamesOf,
  membersOf,
  noteTyped,
  sidesIn,
  taxRateOf,
  typedSides,
} from '../../../www/app/results/taxationFormula.ts'
import { taxedFrom } from '../../../www/shared/taxFormula.ts'
import { ok, Refusal, type Call, type Handlers } from '../../handler.ts'
import { noteValued } from '../../results/changedSince.ts'
import { forgetEntry } from '../../results/entries.ts'
import { changesIn } from '../../results/follow.ts'
import { workingDaysIn } from '../../results/vehicleFigures.ts'
import { lookUp, workOut } from '../../results/workedOut.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { estimate, isRunOutdated, lastResultsOf, writeCaseResults } from '../../valuation/caseResults.ts'
import { requirementsOf } from '../../valuation/requirements.ts'
import { changeResults, lacking } from './access.ts'

function completeBlock(call: Call, record: CaseRecord) {
  // Finding the parameters among the known values both refuses strange ones and narrows their
  // types for the lookups below.
  const block = Object.values(resultBlocks).find((known) => known === call.parameters.resultBlock)
  const wanted = (['net', 'tax', 'gross'] as const).find((known) => known === call.parameters.taxType)
  if (!block || !wanted) throw new Refusal(400, { message: 'No such amount' })
  const part = partOf(block)
  // Net is derived from gross; tax and gross are both derived from net.
  const from = wanted === 'net' ? 'gross' : 'net'
  // The comparison is with undefined, so an amount or a tax rate of 0 counts as known.
  const isKnown = sidesIn(record.result, block)[from] !== undefined && taxRateOf(record, block) !== undefined
  if (!isKnown)
    throw lacking(
      call,
      'Enter the tax rate and an amount first.',
      'Geben Sie zuerst den MwSt.-Satz und einen Betrag ein.',
    )
  // The steps below change the record in place, so changesIn needs this copy to tell what became
  // different.
  const before = structuredClone(record)
  // An own amount is from now on the side from which the others shall be worked out. A tax alone is taken back.
  const isOwn = typedSides(record, block).some((side) => side !== 'tax')
  noteTyped(record, block, isOwn ? [from] : [])
  // Amounts of the calculation depend on each other, so workOut goes over the whole record. In the
  // other parts only the members of this block are written.
  if (part === 'calculation') {
    if (!isOwn) forgetEntry(record, block)
    workOut(call.world.store, record)
  } else
    Object.assign(
      record.result[part],
      membersOf(block, taxedFrom(from, sidesIn(record.result, block)[from]!, taxRateOf(record, block)!)),
    )
  // The members of the block are told even if they stayed the same; changes elsewhere in the same
  // part are added to them.
  const told = Object.fromEntries(memberNamesOf(block).map((name) => [name, record.result[part][name]]))
  return { ...told, ...changesIn(record, before)[part] }
}

function workingDays(call: Call, record: CaseRecord) {
  // A duration of 0 is refused just like a missing one.
  const duration_repair = workingDaysIn(call.world.store, record)
  if (!duration_repair)
    throw lacking(
      call,
      'The duration follows from the working hours. Calculate the repair first.',
      'Die Dauer ergibt sich aus den Arbeitszeiten. Kalkulieren Sie zuerst die Reparatur.',
    )
  lookUp(record, { duration_repair })
  return { duration_repair }
}

/** Those of the valuation; without one, what a valuation would give by all that is known. */
function valuationResults(call: Call, record: CaseRecord) {
  // Checked first, so that outdated values are neither written again nor replaced by an estimate.
  if (isRunOutdated(record))
    throw lacking(
      call,
      'The data have changed. Value the vehicle again.',
      'Die Angaben wurden geändert. Bewerten Sie erneut.',
    )
  const run = lastResultsOf(record)
  // Requirements matter only for an estimate. With an earlier run the list is empty, and both
  // refusals below are passed over.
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
  // Only a fresh estimate is noted as a valuation; writing an earlier run again is not.
  if (!run) noteValued(call.world.store, record)
  // Read after writeCaseResults, which puts the figures into the record.
  const { valuation, vehicle } = record.result
  return { valuation, vehicle }
}

const answerWith = (work: (call: Call, record: CaseRecord) => object) => (call: Call) =>
  ok({ content: changeResults(call, (record) => work(call, record)) })

export const resultFigureHandlers: Handlers = {
  resultVatCalculation: { POST: answerWith(completeBlock) },
  caseResultWorkingDaysCalc: { POST: answerWith(workingDays) },
  getValuationResults: {
    // This route spells its parameter caseID, so the work gets a copy of the call that carries the
    // value as caseId.
    POST: (call) => answerWith(valuationResults)({ ...call, parameters: { caseId: call.parameters.caseID! } }),
  },
}
