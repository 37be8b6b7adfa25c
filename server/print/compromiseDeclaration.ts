/** What owner and insurer settle, for both to sign. */
import type { Content } from 'pdfmake'
import { figuresSince } from '../results/depreciationData.ts'
import { judgementOf } from '../results/evaluation.ts'
import { writerFor } from '../calculation/result/writer.ts'
import { sayIn } from '../language.ts'
import { caseOfContract } from '../contracts/toCase.ts'
import { paragraph, sums } from '../pdf/blocks.ts'
import { repairOfThisDamage } from '../results/amounts.ts'
import { noticesOfExcess, noticesOfRepair, otherCostIn, otherFlatPriceIn } from './notices.ts'
import { hasEnteredAmounts, isSelected, toldResults } from './caseResults.ts'
import type { PrintJob, PrintProduct } from './printProduct.ts'
import { calculatedIn, lostIn, rowsOf, settlementTerms, type Term } from './settlementTerms.ts'

/** No insurer pays for such a repair unseen. */
function dearerThanVehicle(job: PrintJob): string | undefined {
  const { store, contract, language } = job
  const record = caseOfContract(store, contract)
  // Without a case, or without an entered amount on that side, this is 0.
  const enteredOn = (side: 'net' | 'gross'): number => (record && repairOfThisDamage(record, side)) ?? 0
  // Entered amounts replace the calculated ones on both sides, so that the vehicle is compared
  // with the cost that the declaration names.
  const repair = hasEnteredAmounts(job) ? { net: enteredOn('net'), gross: enteredOn('gross') } : calculatedIn(job).costs
  const judgement = judgementOf(store, writerFor(contract, language), repair)
  // There may be no judgement, or one without a level; only level 2 puts its sentence on the
  // paper.
  return judgement && 'level' in judgement && judgement.level === 2 ? judgement.desc : undefined
}

function noticesOf(job: PrintJob, terms: Term[]): Content[] {
  // Terms that are strings name results of the case; only those can be looked up in toldResults.
  const ofCase = terms.filter((term) => typeof term === 'string')
  // What calculatedIn returns overrides the members of the job, so the notices judge the same
  // costs.
  const calculated = { ...job, ...calculatedIn(job) }
  // For a lost vehicle or with entered amounts, notices on the calculated repair would speak of
  // figures that do not count here.
  const isCalculated = !lostIn(job) && !hasEnteredAmounts(job)
  // The claim of a case brings its own.
  const hasClaim = ofCase.some((name) => name.startsWith('claims_amount'))
  // Total loss and repair approval are asked for in any event, because their notices matter even
  // where neither is a term. The rows of this result are not used.
  return [
    ...toldResults(job, ['total_loss', 'repair_approval', ...ofCase]).notices,
    ...(isCalculated ? [...noticesOfRepair(calculated), ...otherFlatPriceIn(calculated)] : []),
    ...(isCalculated && !isSelected(job) ? otherCostIn(calculated) : []),
    ...(hasClaim ? [] : noticesOfExcess(calculated)),
  ]
}

const signature = (name: string): Content => ({ text: `${'_'.repeat(36)}\n${name}`, lineHeight: 1.3 })

function content(job: PrintJob): Content[] {
  const { store, contract, language } = job
  const say = sayIn(language)
  // Worked out once, so that rows and notices go by the same terms.
  const terms = settlementTerms(job)
  const rows = rowsOf(job, terms)
  // The comparison with the value of the vehicle is left out once the vehicle counts as lost.
  const notes = [
    lostIn(job) ? undefined : dearerThanVehicle(job),
    caseOfContract(store, contract) ? undefined : figuresSince(store, contract, language),
  ]
  return [
    ...noticesOf(job, terms),
    paragraph(
      say(
        'Owner and insurer agree to settle the damage to this vehicle on the following terms.',
        'Halter und Versicherung vereinbaren, den Schaden an diesem Fahrzeug zu den folgenden Bedingungen zu regulieren.',
      ),
    ),
    ...(rows.length > 0 ? [sums(rows)] : []),
    ...notes.flatMap((note) => (note ? [paragraph(note)] : [])),
    {
      columns: [signature(say('Date, owner', 'Datum, Halter')), signature(say('Date, insurer', 'Datum, Versicherung'))],
      marginTop: 48,
    },
  ]
}

export const CompromiseDeclarationPP: PrintProduct = {
  lnr: 56,
  title: { en: 'Settlement declaration', de: 'Vergleichserklärung' },
  acts: ['CompromiseDeclarationPrintAct'],
  content,
}
