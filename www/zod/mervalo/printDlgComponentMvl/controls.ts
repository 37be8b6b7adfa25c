/** What stands behind the label of a print product: its layout, the calculation that it is based on, the images on a page. */
import { invoiceNote } from '../../calcResult/dialog/printDialog/invoiceNote.ts'
import { markup, type Markup } from '../../global/markup.ts'
import { attrs, select } from '../../global/templates.ts'
import { message } from '../../global/zavInstance.ts'
import { italianTypes, typeRows, type ControlKind } from './products.ts'
import type { CalculationPrintData, Layout } from './records.ts'

interface Control {
  fields: Markup
  /** Goes at the end of the row's label. */
  labelEnd?: string
}

/**
 * The calculation types on which an invoice can be based. For any other type the select stays
 * empty.
 */
const INVOICE_SELECT_TYPE_LIST_IDS = [1, 3, 5, 6, 7]
const IMAGES_PER_PAGE = [1, 2, 3, 4, 6]

/**
 * A function, so that the text is looked up when a row is built and not when the module loads.
 */
const layoutText = (): string => message('printSrv.lbl.layouts.adminPage.layout')

interface LayoutChoice {
  layouts: Layout[] | undefined
  suffix: string | undefined
  id?: string
  /** The product that is printed in a layout, where they differ. */
  productOf?(layout: Layout | undefined): string
}

/** None without a list; a hidden field when there is nothing to choose. */
function layoutControl(product: string, { layouts, suffix = '', id, productOf }: LayoutChoice): Control | undefined {
  if (!layouts) return undefined
  // The suffix comes from the data: 'X' gives 'layout_X', a missing one 'layout_'. The field is
  // submitted under this name.
  const name = `layout_${suffix}`
  const [first] = layouts
  // With one layout its key is submitted unseen. With an empty list first is undefined, so the
  // field stays without a key. Neither case returns a labelEnd, as there is no choice to announce.
  if (layouts.length < 2)
    return {
      fields: markup`<input${attrs({ type: 'hidden', name, value: first?.key, 'data-print-product': productOf?.(first) })}>`,
    }
  // Each option carries its own product, so choosing another layout can also change what is
  // printed.
  const options = layouts.map((layout) => ({
    key: layout.key,
    value: layout.value,
    'data-print-product': productOf?.(layout),
  }))
  return {
    fields: select({ id, name, 'data-input-value': product, 'aria-label': layoutText(), options }),
    labelEnd: `, ${layoutText()}`,
  }
}

/** Holds the calculation's own type when that is among the given ones, and else nothing. */
function typeSelect(id: string, typeIds: number[], data: CalculationPrintData): Markup {
  // A missing type becomes 0, which is not in the invoice list. For the invoice, type 3 is found
  // in 1, 3, 5, 6, 7 and gives options with the key 3, while type 2 gives none.
  const key = data.getCalcType ?? 0
  const options = typeIds.includes(key) ? typeRows(data).map(({ labelText }) => ({ key, value: labelText })) : []
  return select({ id, name: id, 'aria-label': message('vehicleRepair.lbl.repairInvoiceBasedOn'), options })
}

/**
 * The type must match exactly; another one, or no layout at all, gives the usual product.
 */
const byTechType = (techType: string, special: string, usual: string) => (layout: Layout | undefined) =>
  layout?.techType === techType ? special : usual

/**
 * Being a Record over ControlKind, it fails to compile when a new kind has no entry. An entry may
 * still return undefined, and the row then has no control.
 */
export const controls: Record<ControlKind, (product: string, data: CalculationPrintData) => Control | undefined> = {
  calcType: (product, data) =>
    layoutControl(product, { layouts: data.calcEstimateLayouts, suffix: data.getCalcEstimateLayoutForProcess }),

  blanketCalculation: (product, data) =>
    layoutControl(product, { layouts: data.calcBlanketLayouts, suffix: data.getCalcBlanketLayoutForProcess }),

  inspectionReport: (product, data) =>
    layoutControl(product, {
      layouts: data.inspectionReportLayouts,
      suffix: data.getInspectionReportLayoutForProcess,
      productOf: byTechType('INSPECTION_REPORT_LL', 'InspectionReportLL', 'InspectionReport'),
    }),

  fillingQuantitiesReport(product, data) {
    const control = layoutControl(product, {
      layouts: data.fillingQPrintLLReportLayouts,
      suffix: data.getFillingQPrintLLReportLayoutForProcess,
      productOf: byTechType('FILLING_QPRINT_LL', 'FillingQuantitiesLLPP', 'FillingQuantitiesPP'),
    })
    // Leaves out labelEnd, so the row's label doesn't mention the layout even when there is a
    // select.
    return control && { fields: control.fields }
  },

  invoiceSelect(product, data) {
    // The layout select needs an id here because it gets a label of its own. That label stands
    // between the two selects, so labelEnd is not returned for the row's label, where it would
    // come before the type.
    const id = `layout_${product}`
    const layout = layoutControl(product, {
      layouts: data.calcInvoiceLayouts,
      suffix: data.getCalcInvoiceLayoutForProcess,
      id,
    })
    const label = layout?.labelEnd && markup`<label for="${id}">${layout.labelEnd}</label>`
    // An empty note leaves out the paragraph altogether.
    const note = invoiceNote(data)
    return {
      fields: markup`${typeSelect('invoiceTypeSelect', INVOICE_SELECT_TYPE_LIST_IDS, data)}${label}${layout?.fields}${note && markup`<p>${note}</p>`}`,
    }
  },

  calculationPart: (_product, data) => ({ fields: typeSelect('partListTypeSelect', italianTypes, data) }),

  // Needs neither product nor data. Four images are preselected, so 'layout_IMAGE_PER_PAGE' is 4
  // unless the user changes it.
  imagesPerPage() {
    const id = 'layout_IMAGE_PER_PAGE'
    const options = IMAGES_PER_PAGE.map((count) => ({ key: count, value: count, selected: count === 4 }))
    return {
      fields: markup`<label for="${id}">, ${message('vehicleRepair.lbl.imagesPerPage')}</label>${select({ id, name: id, options })}`,
    }
  },
}
