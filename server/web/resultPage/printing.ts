/** The print dialog of the result page: what it offers, and the document of its form. */
import type { PrintChoice, PrintData, PrintOffer } from '../../../www/zod/calcResult/dialog/printDialog/records.ts'
import { isItalian } from '../../calculation/calculate.ts'
import { evaluatedResultOf } from '../../results/evaluation.ts'
import { entryOf } from '../../joinTables.ts'
import { textIn } from '../../language.ts'
import { pdfAnswer } from '../../pdf/document.ts'
import { invoiceNotesOf } from '../../print/invoiceDay.ts'
import { hasContent, type PrintJob, type PrintProduct } from '../../print/printProduct.ts'
import { documentOf, printProducts } from '../../print/products.ts'
import { contractOf, type Component, type WebCall } from '../call.ts'
import { filenameOf, jobOf } from '../components/printService.ts'
import { chosenLayout, layoutsOf } from '../printLayouts.ts'
import { refusal } from '../../refusals.ts'
import { chosenTypeOf } from './shownResult.ts'
import { changeSettings, settingsOf } from '../../offlineService/userSettings.ts'

/**
 * The second entry must be a key of printProducts, so a mistyped product fails when the types are
 * checked and not when somebody prints.
 */
type Offer = [labelKey: string, printAct: keyof typeof printProducts]

/** "Standard" is another calculation there, by the maker's times. */
const resultOffers = (isInItaly: boolean): Offer[] => [
  [isInItaly ? 'solvenra.lbl.print.result' : 'vehicleRepair.lbl.print.commonResult', 'CalculationResultCommonReportPP'],
  ['vehicleRepair.lbl.print.glassResult', 'CalculationResultGlassReportPP'],
  ['vehicleRepair.lbl.print.spoResult', 'CalculationResultCommonReportSPO'],
]
const furtherOffers: Offer[] = [
  ['vehicleRepair.lbl.protocol', 'CalculationProtocolReportPP'],
  ['vehicleRepair.lbl.blanketCalculation', 'BlanketCalculationReportPP'],
]
/** The Italian block brings its own box for it. */
const partList: Offer = ['solvenra.lbl.print.partList', 'CalculationPartListReportPP']
/**
 * Offered whenever the contract has a damage report, without the question for content that the
 * other offers go through.
 */
const damageReport: Offer = ['vehicleRepair.lbl.print.damageOverview', 'DamageOverviewReportPP']

/**
 * The chapters that a user may hide for good. saveSettings keeps no other names than these.
 */
const hideable = ['equipment', 'extension']
const imagesPerRow = { large: 1, middle: 2, small: 3 } as const

/** `isEvaluated` spares a caller who has the result another calculation. */
export function printDataOf(call: WebCall, isEvaluated: boolean): PrintData {
  const job = jobOf(call)
  const { contract } = job
  // Compared with ids that are strings as well. A job without a result gives the text "undefined",
  // which equals none of them, so the order of the results stays as it is.
  const shownId = String(job.result?.id)
  // A product without content for this job is not offered, by the same test that the print applies
  // later.
  const offered = (...offers: Offer[]): PrintOffer[] => offers.filter(([, act]) => hasContent(printProducts[act], job))
  // The form sends ids back as text, so they become strings here. The list for the invoice is a
  // sorted copy with the shown result in front: ids 1, 3 and 10 with 10 shown become 10, 1, 3,
  // while this list keeps its order.
  const results = job.results!.map(({ id, name }): PrintChoice => [String(id), textIn(call.language, name)])
  // The first one is chosen when the dialog opens from another chapter than the result.
  const forInvoice = results.toSorted(([one], [other]) => Number(other === shownId) - Number(one === shownId))
  const isInItaly = isItalian(contract)
  const hasResult = results.length > 0
  const resultPrints = offered(...resultOffers(isInItaly))
  // The Italian block and the common one exclude each other: each result print goes into one of
  // the two lists, and the other stays empty.
  return {
    hasCalcResult: hasResult && !isInItaly,
    hasItaliaCalcResult: hasResult && isInItaly,
    hasProtocol: hasResult,
    hasEvaluation: isEvaluated,
    hasImages: hasContent(printProducts.ImagesPP, job),
    calcResultPrints: isInItaly ? [] : resultPrints,
    italiaCalcResultPrints: isInItaly ? resultPrints : [],
    italiaCalcResultSelection: isInItaly ? results : [],
    otherCalcResultPrints: offered(...furtherOffers, ...(isInItaly ? [] : [partList])),
    otherPrints: contract.damageReport ? [damageReport] : [],
    calcLayouts: layoutsOf(call).map(({ key, name }) => [key, name]),
    invoiceLayouts: null,
    calcResultsForInvoice: hasContent(printProducts.CalculationInvoiceCommonReportPP, job) ? forInvoice : [],
    ...invoiceNotesOf(job),
    ppFormat: {},
    hiddenChapters: settingsOf(call).hiddenChapters,
  }
}

function chosenJob(call: WebCall): PrintJob {
  const { parameters } = call
  const job = jobOf(call)
  function resultNamedBy(field: string) {
    // A field that was not sent means no choice and is no error. One that names an unknown result
    // is refused below.
    if (!parameters.has(field)) return undefined
    const result = job.results!.find(({ id }) => String(id) === parameters.get(field))
    // The result has gone since the dialog opened; another one must not be printed in its place.
    if (!result) throw refusal('unknownItem', call.language)
    return result
  }
  const invoiceResult = resultNamedBy('invoiceCalcType')
  // The tick boxes count by being sent, whatever their value. Once a type has been chosen on the
  // page, the invoice field no longer changes the result of the job and goes into the choices
  // alone: with alternatives chosen and invoiceCalcType 1, a protocol still tells of the
  // alternatives.
  return {
    ...job,
    // The page of a contract that is read-only doesn't tell what it shows. Its dialog begins with that.
    result: (!chosenTypeOf(call) && invoiceResult) || job.result,
    withPartNumbers: chosenLayout(call).withPartNumbers,
    choices: {
      withEvaluation: parameters.has('evaluation'),
      withEquipment: !parameters.has('hideEquipment'),
      withoutExtension: parameters.has('hideExtension'),
      imagesPerRow: entryOf(imagesPerRow, parameters.get('layout_IMAGE_SIZE') ?? 'small'),
      invoiceResult,
      partListResult: resultNamedBy('partListType'),
    },
  }
}

export const calculationPrintDlgHelper: Component = {
  getPrintData: (call) =>
    printDataOf(call, evaluatedResultOf(call.store, contractOf(call), call.language).evalWarnDesc !== null),

  saveSettings(call) {
    const names = call.parameters.get('hiddenChapters')?.split(',') ?? []
    // Filtering the known names, not the sent ones, drops strangers and repetitions and fixes the
    // order: "equipment,other" is stored as "equipment". Without the parameter the setting becomes
    // empty, and every chapter is shown.
    changeSettings(call, { hiddenChapters: hideable.filter((name) => names.includes(name)).join(',') })
    return {}
  },

  async print(call) {
    const job = chosenJob(call)
    // The field comes once for each ticked product, hence getAll. The images go by another name in
    // the form than in printProducts.
    const wanted = call.parameters
      .getAll('selectedPP')
      .map((act) => (act === 'CalculationImagesReportPP' ? 'ImagesPP' : act))
    // Walks through printProducts instead of the wishes, so the papers come in the order of that
    // table, each one once, and unknown names fall away. A product that has lost its content since
    // the dialog opened is left out as well.
    const products = Object.entries<PrintProduct>(printProducts).flatMap(([act, product]) =>
      wanted.includes(act) && hasContent(product, job) ? product : [],
    )
    // Nothing left to print is answered with a refusal instead of an empty document.
    if (products.length === 0) throw refusal('unknownItem', call.language)
    return pdfAnswer(await documentOf(products, job), filenameOf(job))
  },
}
