import type { Content } from 'pdfmake'
import type { Costs } from '../calculation/costs.ts'
import type { Contract } from '../offlineService/contract.ts'
import type { Store } from '../store.ts'
import type { WrittenLanguage } from '../language.ts'

/** What is printed from. */
export interface PrintJob {
  store: Store
  contract: Contract
  costs: Costs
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
  /** Of another result than the standard one. */
  invoiceCosts?: Costs
  partListCosts?: Costs
}

/** A row of the table of print products: one section of a document. */
export interface PrintProduct {
  /** By which the pages ask for it; it never changes. */
  lnr: number
  title: Record<WrittenLanguage, string>
  /** The print acts that offer it. */
  acts: string[]
  /** Ticked when the user is asked what to print. */
  isPreset?: boolean
  /** Without it the product is always offered. */
  hasContent?(job: PrintJob): boolean
  /** What follows the title and the facts of the contract. */
  content(job: PrintJob): Content[] | Promise<Content[]>
}

export const hasContent = (product: PrintProduct, job: PrintJob): boolean => product.hasContent?.(job) ?? true
