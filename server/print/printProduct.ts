import type { Content } from 'pdfmake'
import type { Costs } from '../calculation/costs.ts'
import type { ResultType, TypedResult } from '../calculation/resultTypes.ts'
import type { Contract } from '../contracts/contract.ts'
import type { Store } from '../store.ts'
import type { WrittenLanguage } from '../language.ts'

/** What is printed from. */
export interface PrintJob {
  store: Store
  contract: Contract
  /** Of the whole repair; in a section that is about another result, those of that one. */
  costs: Costs
  /** All that the contract has beside each other. Absent for a print of what was stored. */
  results?: TypedResult[]
  /** The one that the user has chosen; in a section about a result, that one. */
  result?: TypedResult
  language: WrittenLanguage
  /** A case's calculation can ask for them. */
  withPartNumbers?: boolean
  choices?: PrintChoices
}

/** What a print dialog adds. */
interface PrintChoices {
  withEvaluation?: boolean
  withEquipment?: boolean
  withoutExtension?: boolean
  imagesPerRow?: 1 | 2 | 3
  /** Holds over `imagesPerRow`. */
  imagesPerSheet?: 1 | 2 | 3 | 4 | 6
  /** On which the user has based them, whatever is printed beside them. */
  invoiceResult?: TypedResult
  partListResult?: TypedResult
}

/** A row of the table of print products: one section of a document. */
export interface PrintProduct {
  /** By which the pages ask for it; it never changes. */
  lnr: number
  title: Record<WrittenLanguage, string>
  /** The print acts that offer it. */
  acts: string[]
  /** It prints this result, whichever was chosen. */
  prints?: ResultType
  /** It is about the result that is printed beside it, and names it. */
  follows?: 'result' | 'invoiceResult' | 'partListResult'
  /** Ticked when the user is asked what to print. */
  isPreset?: boolean
  /** Without it the product is always offered. */
  hasContent?(job: PrintJob): boolean
  /** What follows the title and the facts of the contract. */
  content(job: PrintJob): Content[] | Promise<Content[]>
}

export const hasContent = (product: PrintProduct, job: PrintJob): boolean => product.hasContent?.(job) ?? true
