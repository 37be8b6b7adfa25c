/** What a company's administration has said about its prints. */
import type { LayoutAdminData, PrintLayout } from '../../www/zod/standIn/records.ts'
import { sayIn, textIn } from '../language.ts'
import type { PrintProduct } from '../print/printProduct.ts'
import { printProducts } from '../print/products.ts'
import { isRecord } from '../records.ts'
import { jsonIn, onlyFor, untouchedIn, type WebCall } from './call.ts'
import { changeCompany, companyOf } from './company.ts'
import { refusal } from '../refusals.ts'

/** The first is offered first. */
export function layoutsOf(call: WebCall): PrintLayout[] {
  // The two built-in layouts stand in until the company has saved its own. saveLayouts refuses an
  // empty list, so what it stores has at least one entry.
  const say = sayIn(call.language)
  return (
    companyOf(call).printLayouts ?? [
      { key: 'standard', name: say('Standard', 'Standard'), withPartNumbers: false },
      { key: 'partNumbers', name: say('With part numbers', 'Mit Teilenummern'), withPartNumbers: true },
    ]
  )
}

/** The layout that a print dialog names; the company's first where it names none. */
export function chosenLayout(call: WebCall): PrintLayout {
  const layouts = layoutsOf(call)
  // A key that no longer exists, say after the layouts were changed, also falls back to the first
  // one.
  return layouts.find(({ key }) => key === call.parameters.get('layout_CALC_ESTIMATE')) ?? layouts[0]!
}

/**
 * Once presets are saved, the list alone decides, even when it is empty: then nothing is preset.
 * The product's own default counts only before that.
 */
export const isPreset = (call: WebCall, product: PrintProduct): boolean =>
  companyOf(call).presetProducts?.includes(product.lnr) ?? product.isPreset ?? false

const choosable = (): PrintProduct[] =>
  Object.values<PrintProduct>(printProducts).filter(({ acts }) => acts.includes('CalculationUnifiedPrintAct'))

export const layoutAdminDataOf = (call: WebCall): LayoutAdminData => ({
  printProducts: choosable().map((product) => ({
    lnr: product.lnr,
    name: textIn(call.language, product.title),
    isPreset: isPreset(call, product),
  })),
  printLayouts: layoutsOf(call),
})

/**
 * Between 1 and 60 characters; longer text makes the whole request unreadable instead of being
 * cut.
 */
const isShortText = (value: unknown): boolean => typeof value === 'string' && value !== '' && value.length <= 60
const isLayout = (value: unknown): value is PrintLayout =>
  isRecord(value) && isShortText(value.key) && isShortText(value.name) && typeof value.withPartNumbers === 'boolean'

export const layoutAdminActions = onlyFor('assessor', {
  saveLayouts(call) {
    // Both members are checked even if they are untouched, so a request must carry the complete
    // form.
    const { presetProducts, printLayouts } = jsonIn<Record<string, unknown>>(call, 'data') ?? {}
    const hasLayouts = Array.isArray(printLayouts) && printLayouts.length > 0 && printLayouts.every(isLayout)
    if (!hasLayouts || !Array.isArray(presetProducts)) throw refusal('unreadable', call.language)
    // Members named as untouched are left out of the change, so a window drawn earlier does not
    // overwrite what another has saved since. Presets are rebuilt from the choosable products:
    // unknown numbers and duplicates vanish, and the order is that of the products. Layouts are
    // copied member by member, which drops whatever else was sent.
    const untouched = untouchedIn(call)
    changeCompany(call, {
      ...(!untouched.has('presetProducts') && {
        presetProducts: choosable().flatMap(({ lnr }) => (presetProducts.includes(lnr) ? lnr : [])),
      }),
      ...(!untouched.has('printLayouts') && {
        printLayouts: printLayouts.map(({ key, name, withPartNumbers }) => ({ key, name, withPartNumbers })),
      }),
    })
  },
})
