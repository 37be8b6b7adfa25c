/** Which result each section of a document is about, so that one print tells one total, or names those that it tells. */
import type { TypedResult } from '../calculation/resultTypes.ts'
import type { PrintJob, PrintProduct } from './printProduct.ts'

function resultsFor(product: PrintProduct, beside: PrintProduct[], job: PrintJob): TypedResult[] {
  const { results = [], result, choices = {} } = job
  const chosen = result ? [result] : []
  if (product.prints) return results.filter(({ type }) => type === product.prints)
  if (!product.follows) return []
  const own = product.follows !== 'result' && choices[product.follows]
  if (own) return [own]
  // Of one repair there is one invoice.
  if (product.follows === 'invoiceResult') return chosen
  const printed = results.filter(({ type }) => beside.some(({ prints }) => prints === type))
  if (printed.length > 0) return printed
  const hasInvoice = beside.some(({ follows }) => follows === 'invoiceResult')
  return hasInvoice && choices.invoiceResult ? [choices.invoiceResult] : chosen
}

interface Section {
  title: string
  product: PrintProduct
  job: PrintJob
}

/** The products of a document as its sections: one that follows several printed results stands there for each. */
export function sectionsOf(products: PrintProduct[], job: PrintJob): Section[] {
  const { language } = job
  const chosen = products.map((product) => ({ product, results: resultsFor(product, products, job) }))
  const types = new Set(chosen.flatMap(({ results }) => results.map(({ type }) => type)))
  return chosen.flatMap(({ product, results }) => {
    const title = product.title[language]
    if (results.length === 0) return { title, product, job }
    // The plain one needs no name of its own until another stands beside it. Two products have it in their title.
    const isNamed = [...types].some((type) => type !== 'common') && (product.prints ?? 'common') === 'common'
    return results.map((result) => ({
      title: isNamed ? `${title}: ${result.name[language]}` : title,
      product,
      job: { ...job, costs: result.costs, result },
    }))
  })
}
