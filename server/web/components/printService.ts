/** The steps of a print: what there is, what the user chooses of it, and the document. */
import { calculate } from '../../calculation/calculate.ts'
import { resultsOf } from '../../calculation/resultTypes.ts'
import { escape } from '../../escape.ts'
import { FileAnswer, type Language } from '../../handler.ts'
import { pdfAnswer, writePdf } from '../../pdf/document.ts'
import type { PrintJob, PrintProduct } from '../../print/printProduct.ts'
import { documentOf, isPrintAct, productsOf } from '../../print/products.ts'
import { withAttachedPdfs } from '../../print/wizardProducts.ts'
import { contractOf, type Component, type WebCall } from '../call.ts'
import { isPreset } from '../printLayouts.ts'
import { refusal } from '../../refusals.ts'
import { shownIn } from '../resultPage/shownResult.ts'
import { type WrittenLanguage, sayIn, textIn, writtenIn } from '../../language.ts'

interface PrintChoice {
  products: number[]
  language: Language
}

const choicesIn = ({ store }: WebCall) => store.collection<PrintChoice>('printChoice')

/** The requests of one print carry the same random number. */
const printIdOf = ({ conversation, parameters }: WebCall): string => `${conversation.cid} ${parameters.get('r')}`

/** The contract as it is now, so that the paper shows the total that the page shows. */
export function jobOf(call: WebCall, language = call.language): PrintJob {
  const contract = contractOf(call)
  const results = resultsOf(contract)
  return {
    store: call.store,
    contract,
    costs: results[0]?.costs ?? calculate(contract),
    results,
    result: shownIn(results, call),
    language: writtenIn(language),
  }
}

function offered({ parameters, language }: WebCall, job: PrintJob): PrintProduct[] {
  const act = parameters.get('printActName') ?? ''
  if (!isPrintAct(act)) throw refusal('unknownItem', language)
  return productsOf(act, job)
}

export const filenameOf = ({ contract }: PrintJob): string =>
  `${contract.name.replaceAll(/[^\p{L}\p{M}\p{N}_-]+/gu, '-') || contract.id}.pdf`

const languageNames: Record<WrittenLanguage, string> = { de: 'Deutsch', en: 'English' }

/** Where a calculation is ticked, it is the one that the user has chosen on the result page, as for who sends it. */
function tickedOf(call: WebCall, products: PrintProduct[], { result }: PrintJob): PrintProduct[] {
  const preset = products.filter((product) => isPreset(call, product))
  const shown = products.find(({ prints }) => prints !== undefined && prints === result?.type)
  if (!shown || preset.includes(shown) || preset.every(({ prints }) => !prints)) return preset
  return [shown, ...preset.filter(({ prints }) => !prints)]
}

function printManager(call: WebCall, job: PrintJob): string {
  const { language } = call
  const say = sayIn(language)
  const products = offered(call, job)
  const ticked = tickedOf(call, products, job)
  const box = (product: PrintProduct): string =>
    `<label><input type="checkbox" name="selectedPP" value="${product.lnr}" printProduct${ticked.includes(product) ? ' checked' : ''}>${escape(textIn(language, product.title))}</label>`
  const options = Object.entries(languageNames).map(
    ([code, name]) => `<option value="${code}"${code === writtenIn(language) ? ' selected' : ''}>${name}</option>`,
  )
  return `<div class="printSrvDialog webFields">
    <fieldset><legend>${say('What to print', 'Was gedruckt wird')}</legend>${products.map(box).join('')}</fieldset>
    <label>${say('Language', 'Sprache')}<select name="printOutLanguage">${options.join('')}</select></label>
  </div>`
}

export const printService: Component = {
  collectReportInformation(call) {
    const job = jobOf(call)
    const products = offered(call, job).map(({ lnr, title }) => ({ lnr, name: textIn(call.language, title) }))
    // An earlier print may have drawn the same number.
    choicesIn(call).delete(printIdOf(call))
    return { cid: call.conversation.cid, filename: filenameOf(job), printProductsJsonString: JSON.stringify(products) }
  },

  renderDlgPrintManager: (call) => printManager(call, jobOf(call)),

  dlgPrintManagerSubmit(call) {
    const asked = call.parameters.get('printOutLanguage')
    const language = asked === 'de' || asked === 'en' ? asked : call.language
    choicesIn(call).set(printIdOf(call), { products: call.parameters.getAll('selectedPP').map(Number), language })
  },

  // No product has warnings: one that has nothing to show is not offered.
  printFeedback: () => [],

  async print(call) {
    const choice = choicesIn(call).get(printIdOf(call))
    const job = jobOf(call, choice?.language)
    const wanted = call.parameters.get('printProductLnrArr')?.split('_').map(Number) ?? choice?.products
    const products = offered(call, job).filter(({ lnr }) => wanted?.includes(lnr) ?? true)
    if (products.length === 0) throw refusal('unknownItem', call.language)
    return pdfAnswer(await documentOf(products, job), filenameOf(job))
  },

  /** All products of several acts and the attached PDFs, as one document. */
  async printWithAttachments(call) {
    const job = jobOf(call)
    const products = (call.parameters.get('printActNames') ?? '').split(',').flatMap((act) => productsOf(act, job))
    if (products.length === 0) throw refusal('unknownItem', call.language)
    const bytes = await withAttachedPdfs(job, await writePdf(await documentOf(products, job)))
    return new FileAnswer(bytes, 'application/pdf', filenameOf(job))
  },
}
