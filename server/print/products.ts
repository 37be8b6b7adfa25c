/*
 * Holds the table of what can be printed of a contract and turns a choice from it into a PDF
 * document. A print act selects the products that list it and have something to show for the job.
 * The chosen ones go through sectionsOf, which gives each section a job with the costs of the
 * result it is about, and only then is their content built. The order of the table, with what is
 * spread into it, is the order in which productsOf returns them.
 */
import { partLinesOf } from '../calculation/result/positions.ts'
import type { ResultType } from '../calculation/resultTypes.ts'
import { companyNameIn } from '../company.ts'
import type { PdfDocument } from '../pdf/document.ts'
import { calculationContent, partListContent } from './calculation.ts'
import { contractFacts } from './contractFacts.ts'
import { damageOverviewContent } from './damageOverview.ts'
import { depreciationContent } from './depreciation.ts'
import { fillingsContent } from './fillings.ts'
import { hasPlan, maintenancePlanContent } from './maintenancePlan.ts'
import { noticesOfCalculation } from './notices.ts'
import { ownPaper } from './ownPaper.ts'
import { sectionsOf } from './printedResults.ts'
import { hasContent, type PrintJob, type PrintProduct } from './printProduct.ts'
import { invoiceAndImages, otherResults, wholeResultContent } from './resultProducts.ts'
import { sideProducts } from './sideProducts.ts'
import { wizardProducts } from './wizardProducts.ts'

/**
 * Possible lines count too: a calculation with nothing but possible work is still offered.
 */
const hasLines = ({ costs }: PrintJob): boolean => costs.lines.length + costs.possibleLines.length > 0

/** The one table of what can be printed of a contract. A document shows the chosen products in this order. */
export const printProducts = {
  CalculationResultCommonReportPP: {
    lnr: 1,
    title: { en: 'Repair cost calculation', de: 'Reparaturkostenkalkulation' },
    acts: ['CalculationUnifiedPrintAct'],
    isPreset: true,
    prints: 'common',
    hasContent: hasLines,
    content: wholeResultContent,
  },
  ...otherResults,
  CalculationProtocolReportPP: {
    lnr: 2,
    title: { en: 'Calculation protocol', de: 'Kalkulationsprotokoll' },
    acts: ['CalculationUnifiedPrintAct'],
    follows: 'result',
    hasContent: hasLines,
    content: (job) => [...noticesOfCalculation(job), ...calculationContent(job, true)],
  },
  CalculationPartListReportPP: {
    lnr: 3,
    title: { en: 'Parts list', de: 'Ersatzteilliste' },
    acts: ['CalculationUnifiedPrintAct'],
    follows: 'partListResult',
    // Asked by productsOf before there are sections, so these are the costs of the job as given,
    // not yet those of a chosen partListResult.
    hasContent: ({ costs }) => partLinesOf(costs).length > 0,
    content: partListContent,
  },
  DamageOverviewReportPP: {
    lnr: 4,
    title: { en: 'Damage report for the insurer', de: 'Schadenbericht für die Versicherung' },
    acts: ['DamageOverviewPrintAct'],
    content: damageOverviewContent,
  },
  MaintenancePlanPP: {
    lnr: 21,
    title: { en: 'Maintenance plan', de: 'Wartungsplan' },
    acts: ['MaintenancePrintAct', 'CalculationUnifiedPrintAct'],
    hasContent: hasPlan,
    content: maintenancePlanContent,
  },
  FillingQuantitiesReportPP: {
    lnr: 20,
    title: { en: 'Filling quantities', de: 'Füllmengen' },
    acts: ['FillingQuantitiesPrintAct'],
    content: fillingsContent,
  },
  ...sideProducts,
  ...wizardProducts,
  ...invoiceAndImages,
  DepreciationInformation: {
    lnr: 40,
    title: { en: 'Diminution in value', de: 'Wertminderung' },
    acts: ['CalculationUnifiedPrintAct', 'CalculationOtherPrintActs'],
    hasContent: ({ contract }) => contract.depreciation !== undefined,
    content: depreciationContent,
  },
} satisfies Record<string, PrintProduct>

/** The document of each result. */
export const productOfResult: Record<ResultType, PrintProduct> = {
  common: printProducts.CalculationResultCommonReportPP,
  glass: printProducts.CalculationResultGlassReportPP,
  spo: printProducts.CalculationResultCommonReportSPO,
}

/**
 * The wider type is needed: `satisfies` keeps each entry's own shape, and some have no hasContent.
 */
const allProducts: PrintProduct[] = Object.values(printProducts)

/**
 * Does not ask for content, so a known act can still give an empty list in productsOf.
 */
export const isPrintAct = (name: string): boolean => allProducts.some(({ acts }) => acts.includes(name))

/** Those of the print act for which the contract has something to show. */
export const productsOf = (act: string, job: PrintJob): PrintProduct[] =>
  allProducts.filter((product) => product.acts.includes(act) && hasContent(product, job))

/**
 * Prints the products as handed over, without asking hasContent again. Paper, sender and reference
 * come from the outer job, the content from the job of each section.
 */
export async function documentOf(products: PrintProduct[], job: PrintJob): Promise<PdfDocument> {
  const { store, contract, language } = job
  // All sections are begun at once. Promise.all further down keeps their order, and one that fails
  // makes the whole document fail.
  const sections = sectionsOf(products, job).map(async ({ title, product, job: own }) => ({
    title,
    content: [contractFacts(own), ...(await product.content(own))],
  }))
  // The paper is spread first, so that the members named after it win.
  return {
    ...(await ownPaper(job)),
    language,
    sender: companyNameIn(store, contract.clientId),
    reference: contract.name,
    sections: await Promise.all(sections),
  }
}
