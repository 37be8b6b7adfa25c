/** What speaks against the amounts of a calculation, wherever it is printed. */
import type { Content } from 'pdfmake'
import { blanketOf } from '../calculation/blanket.ts'
import { isSettledAsGlass } from '../calculation/glass.ts'
import { formatted } from '../calculation/reportTables.ts'
import { typedCostBeside } from '../conditionReport/repair.ts'
import { claimNotice, noticesOf, repairNotice } from '../documents/outdatedNotice.ts'
import type { Text } from '../language.ts'
import { caseOfContract } from '../contracts/toCase.ts'
import { isTotalLoss, numberIn, resultsIn } from '../results/amounts.ts'
import { asTyped } from '../sayings.ts'
import { hasEnteredAmounts } from './caseResults.ts'
import type { PrintJob } from './printProduct.ts'

const texts = {
  taxedCost: {
    en: 'The case goes by another repair cost: {0} with tax.',
    de: 'Für den Fall gelten andere Reparaturkosten: {0} mit MwSt.',
  },
  untaxedCost: {
    en: 'The case goes by another repair cost: {0} without tax.',
    de: 'Für den Fall gelten andere Reparaturkosten: {0} ohne MwSt.',
  },
  costOfDefect: {
    en: 'The condition report goes by another repair cost: {0} without tax.',
    de: 'Im Zustandsbericht gelten andere Reparaturkosten: {0} ohne MwSt.',
  },
  claim: {
    en: 'The case goes by another claim amount: {0}.',
    de: 'Für den Fall gilt ein anderer Schadenbetrag: {0}.',
  },
  flatPrice: {
    en: 'The flat amounts come to another total: {0} with tax.',
    de: 'Die Pauschalkalkulation kommt auf eine andere Summe: {0} mit MwSt.',
  },
  diminution: {
    en: 'The case goes by another diminution in value: {0}.',
    de: 'Für den Fall gilt eine andere Wertminderung: {0}.',
  },
  noDiminution: {
    en: 'The results of the case name no diminution in value.',
    de: 'In den Ergebnissen des Falls steht keine Wertminderung.',
  },
} satisfies Record<string, Text>

/** Says what holds elsewhere, if it is another amount than the printed one. */
function otherAmount({ costs, language }: PrintJob, text: Text, held: unknown, printed: number): Content[] {
  const amount = numberIn(held)
  if (amount === undefined || amount === printed) return []
  return noticesOf(
    [{ text, lists: [[asTyped(`${formatted(amount, language, costs.currency)} ${costs.currency}`)]] }],
    language,
  )
}

/** The case can go by another calculation, or by what somebody has entered. */
export function otherCostIn(job: PrintJob): Content[] {
  const record = caseOfContract(job.store, job.contract)
  if (!record) return []
  const { costs_repair_gross: cost, costs_repair_tax: tax } = resultsIn(record, 'calculation')
  const isUntaxed = tax === 0 && job.costs.tax !== 0
  return isUntaxed
    ? otherAmount(job, texts.untaxedCost, cost, job.costs.net)
    : otherAmount(job, texts.taxedCost, cost, job.costs.gross)
}

/** Who prints or invoices a calculation must know what was agreed on in its place. */
export const noticesOfRepair = (job: PrintJob): Content[] => [
  ...repairNotice(caseOfContract(job.store, job.contract), job.contract, job.costs, job.language),
  ...(hasEnteredAmounts(job)
    ? otherCostIn(job)
    : otherAmount(job, texts.costOfDefect, typedCostBeside(job.store, job.contract), job.costs.net)),
]

/** The rates for glass can name an excess of their own, which holds for another pane in place of the maker's, too. */
const hasExcessOfGlass = ({ contract, result }: PrintJob): boolean =>
  result?.type === 'glass' || (result?.type === 'spo' && isSettledAsGlass(contract))

export const noticesOfExcess = (job: PrintJob): Content[] =>
  hasExcessOfGlass(job) ? [] : claimNotice(caseOfContract(job.store, job.contract), job.contract, job.language)

function otherClaimIn(job: PrintJob): Content[] {
  const record = caseOfContract(job.store, job.contract)
  return record && hasEnteredAmounts(job) && !isTotalLoss(record)
    ? otherAmount(job, texts.claim, record.result.calculation.claims_amount_gross, job.costs.claim.gross)
    : []
}

/** Where it is told what an insurer pays of the repair cost. */
export const noticesOfClaim = (job: PrintJob): Content[] => [...otherClaimIn(job), ...noticesOfExcess(job)]

export const noticesOfCalculation = (job: PrintJob): Content[] => [...noticesOfRepair(job), ...noticesOfClaim(job)]

export const otherFlatPriceIn = (job: PrintJob): Content[] =>
  otherAmount(job, texts.flatPrice, blanketOf(job.contract, job.costs).totalGross || undefined, job.costs.gross)

export function otherDiminutionIn(job: PrintJob, printed: number): Content[] {
  const record = caseOfContract(job.store, job.contract)
  if (!record) return []
  const held = record.result.calculation.reduced_market_value
  return numberIn(held) === undefined
    ? noticesOf([{ text: texts.noDiminution }], job.language)
    : otherAmount(job, texts.diminution, held, printed)
}
