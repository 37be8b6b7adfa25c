/** The print dialog of the contract and vehicle pages: what it offers, and the document of the user's choice. */
import type { CalculationPrintData, PrintDialogData } from '../../../www/zod/mervalo/printDlgComponentMvl/records.ts'
import { isItalian } from '../../calculation/calculate.ts'
import { evaluatedResultOf } from '../../results/evaluation.ts'
import { calcTypeIds } from '../../calculation/resultTypes.ts'
import { entryOf } from '../../joinTables.ts'
import { sayIn, textIn } from '../../language.ts'
import { pdfAnswer } from '../../pdf/document.ts'
import { photosPerSheet } from '../../pdf/photos.ts'
import { invoiceNotesOf } from '../../print/invoiceDay.ts'
import { hasContent, type PrintJob, type PrintProduct } from '../../print/printProduct.ts'
import { documentOf, printProducts, productOfResult } from '../../print/products.ts'
import { profileOf } from '../../samples/profiles.ts'
import type { Component, WebCall } from '../call.ts'
import { chosenLayout, layoutsOf } from '../printLayouts.ts'
import { refusal } from '../../refusals.ts'
import { filenameOf, jobOf } from './printService.ts'

/** What the dialog knows as products of their own, and this server prints alike. */
const sameAs: Record<string, keyof typeof printProducts> = {
  CalculationResultItalyReportPP: 'CalculationResultCommonReportPP',
  CalculationResultItalyGlassReportPP: 'CalculationResultGlassReportPP',
  CalculationProtocolReportCHPP: 'CalculationProtocolReportPP',
  CalculationPartListReportPP_CH: 'CalculationPartListReportPP',
  CalculationImagesReportPP: 'ImagesPP',
  FillingQuantitiesPP: 'FillingQuantitiesReportPP',
  FillingQuantitiesLLPP: 'FillingQuantitiesReportPP',
}
/**
 * Italian contracts report 5 for common and 7 for glass; a type without an entry here keeps its
 * own id.
 */
const italianTypeIds: Record<number, number> = { [calcTypeIds.common]: 5, [calcTypeIds.glass]: 7 }

function printDataOf(call: WebCall, job: PrintJob): CalculationPrintData {
  const { store, contract, language, result } = job
  const { iso } = profileOf(contract).country
  // Without a result the common type stands in, so that the flags below can still be worked out,
  // and `hasPrintResult` is what tells the dialog that nothing is calculated. An Italian contract
  // without a result therefore reports type 5.
  const type = result?.id ?? calcTypeIds.common
  return {
    hasPrintResult: result !== undefined,
    getCalcObsolet: Number(contract.isResultObsolete),
    getCalcType: isItalian(contract) ? (italianTypeIds[type] ?? type) : type,
    hasSummaryEvalBlock: result !== undefined && evaluatedResultOf(store, contract, language).evalWarnDesc !== null,
    isSwissProcess: iso === 'CH',
    isGermany: iso === 'DE',
    showInvoicePrint: type !== calcTypeIds.spo && hasContent(printProducts.CalculationInvoiceCommonReportPP, job),
    ...invoiceNotesOf(job),
    showItalyPrints: isItalian(contract),
    isBlanketCalculationAvailable: hasContent(printProducts.BlanketCalculationReportPP, job),
    hasMaintenance: hasContent(printProducts.MaintenancePlanPP, job),
    isDepreciationInfoAllowed: hasContent(printProducts.DepreciationInformation, job),
    calcEstimateLayouts: layoutsOf(call).map(({ key, name }) => ({ key, value: name })),
    getCalcEstimateLayoutForProcess: 'CALC_ESTIMATE',
  }
}

/**
 * Adds the user's choices to what `jobOf` gives. The evaluation can be asked for in two ways, by
 * `withEval` or as a name among the products. The images per sheet are matched as text against the
 * listed counts, so a missing or unlisted number gives undefined instead of reaching the layout.
 */
function chosenJob(call: WebCall): PrintJob {
  const { parameters } = call
  return {
    ...jobOf(call),
    withPartNumbers: chosenLayout(call).withPartNumbers,
    choices: {
      withEvaluation: parameters.get('withEval') === 'true' || parameters.getAll('selectedPP[]').includes('evaluation'),
      imagesPerSheet: photosPerSheet.find((count) => String(count) === parameters.get('layout_IMAGE_PER_PAGE')),
    },
  }
}

/**
 * Turns the ticked names into products, through `sameAs` where this server uses another name. The
 * result follows the order of `printProducts`, not that of the request, and holds a product once
 * however often it was named: `FillingQuantitiesPP` and `FillingQuantitiesLLPP` together give one
 * `FillingQuantitiesReportPP`.
 */
function chosenProducts(call: WebCall, job: PrintJob): PrintProduct[] {
  // The valuation is a chapter of the calculation, and brings that along.
  const wanted = call.parameters.getAll('selectedPP[]').map((name) => {
    if (name === 'evaluation') return productOfResult[job.result?.type ?? 'common']
    return entryOf<PrintProduct>(printProducts, entryOf(sameAs, name) ?? name)
  })
  // This has to come before the filter below, which would drop an unknown name without a word. A
  // single unknown name refuses the whole request.
  if (wanted.length === 0 || wanted.includes(undefined)) throw refusal('unknownItem', call.language)
  return Object.values<PrintProduct>(printProducts).filter((product) => wanted.includes(product))
}

/**
 * `checkChoices` and `print` both go through `chosenJob` and `chosenProducts`, so with the same
 * parameters they judge the same products. They differ on one without content: the first names it
 * to the user, the second leaves it out and prints the rest.
 */
export const printDlgComponentMvl: Component = {
  getDialogData(call): PrintDialogData {
    const job = jobOf(call)
    const printActName = call.parameters.get('printActName') ?? ''
    // Counts all entries of `printProducts`, whether or not this contract has content for them;
    // under another print act the size is 0.
    const printProductListSize = printActName === 'CalculationUnifiedPrintAct' ? Object.keys(printProducts).length : 0
    return {
      collectedPrintActInfo: { printProductListSize, printActName },
      calculationPrintData: printDataOf(call, job),
    }
  },

  checkChoices(call) {
    const job = chosenJob(call)
    const empty = chosenProducts(call, job).filter((product) => !hasContent(product, job))
    if (empty.length === 0) return { filename: filenameOf(job) }
    const say = sayIn(call.language)
    return {
      title: say(
        'The contract has nothing to print for these. Please untick them',
        'Dafür hat der Vorgang nichts zu drucken. Bitte abwählen',
      ),
      error: empty.map(({ title }) => textIn(call.language, title)).join(', '),
    }
  },

  async print(call) {
    const job = chosenJob(call)
    const products = chosenProducts(call, job).filter((product) => hasContent(product, job))
    // Known products of which none has content end here, so `documentOf` is called with at least
    // one.
    if (products.length === 0) throw refusal('unknownItem', call.language)
    return pdfAnswer(await documentOf(products, job), filenameOf(job))
  },
}
