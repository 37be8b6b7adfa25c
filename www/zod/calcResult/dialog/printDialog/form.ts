/** The form of the print dialog. All that it holds is posted as it stands. */
import { markup, type Markup, type MarkupValue } from '../../../global/markup.ts'
import { colon, message } from '../../../global/zavInstance.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { invoiceNote } from './invoiceNote.ts'
import type { PrintChoice, PrintData, PrintOffer } from './records.ts'

type Choices = PrintChoice[] | null | undefined

/**
 * A titled group of the form. Conditional parts may be handed in as they are, since a missing one
 * draws nothing.
 */
const block = (titleKey: string, content: MarkupValue): Markup =>
  markup`<fieldset><legend>${message(titleKey)}</legend>${content}</fieldset>`

const indented = (content: MarkupValue): Markup => markup`<div class="calcPrintIndent">${content}</div>`

/** The box itself is the toggle, so that the browser serves keys and screen readers. */
export const createCheckbox = (id: string, name: string, value: string, labelKey: string): Markup =>
  markup`<label id="${id}Btn" class="calcPrintLine"><input type="checkbox" id="${id}" name="${name}" value="${value}">${message(labelKey)}</label>`

/**
 * The option hideEquipment gets the id calcPrinthideEquipment and is posted as
 * hideEquipment=hideEquipment. The print dialog relies on these ids to preset and save the hidden
 * chapters.
 */
export const createOptCheckboxNoIntent = (option: string, labelKey: string): Markup =>
  createCheckbox(`calcPrint${option}`, option, option, labelKey)

export const createOptCheckbox = (option: string, labelKey: string): Markup =>
  indented(createOptCheckboxNoIntent(option, labelKey))

/** Nothing is shown or posted where there is no choice. */
function selection(name: string, labelKey: string, choices: Choices): Markup | null {
  // With a single choice the field is missing from the posted form altogether; a caller that needs
  // it must add it, as createItaliaCalcResultHtml does.
  if (!choices || choices.length < 2) return null
  // The first choice is preselected, so the order of the list decides the default.
  const dropdown = inputHelper.createDropdown(name, {
    cssClass: 'calcPrintLayoutSelection',
    value: choices[0]![0],
    entries: [...choices],
    mandatory: true,
    suppressDefault: true,
  })
  return indented(markup`<label class="calcPrintLine">${message(labelKey)}${colon()} ${dropdown}</label>`)
}

export const createLayoutSelection = (name: string, layouts: Choices): Markup | null =>
  selection(name, 'printSrv.lbl.layouts.adminPage.layout', layouts)

const basedOn = (name: string, results: Choices): Markup | null =>
  selection(name, 'vehicleRepair.lbl.repairInvoiceBasedOn', results)

/**
 * The id of the box is the print-out's own name, by which the print dialog finds and ticks it.
 */
export function createPPCheckbox(data: PrintData, [labelKey, printAct]: PrintOffer): Markup {
  // Two lookups lead to the layouts: for the print-out Own, layoutType_Own gives OWN, and
  // layout_OWN holds the choices. OWN is also the name under which the chosen layout is posted.
  // Without a layout type only the box is drawn.
  const layoutType = data[`layoutType_${printAct}`]
  const layouts = layoutType && createLayoutSelection(layoutType, data[`layout_${layoutType}`])
  return markup`${createCheckbox(printAct, 'selectedPP', printAct, labelKey)}${layouts}`
}

export const createPPCheckboxes = (data: PrintData, offers: PrintOffer[] | null | undefined): Markup =>
  markup`${offers?.map((offer) => createPPCheckbox(data, offer))}`

export function createItaliaCalcResultHtml(data: PrintData): Markup {
  // Two or more results give a selection and exactly one a hidden field of the same name, so
  // partListType is posted in both cases. With none it is left out.
  const results = data.italiaCalcResultSelection ?? []
  return block('solvenra.lbl.calcType.italia', [
    createPPCheckboxes(data, data.italiaCalcResultPrints),
    data.hasImages && createPPCheckbox(data, ['vehicleRepair.lbl.images', 'CalculationImagesReportPP']),
    createPPCheckbox(data, ['solvenra.lbl.print.partList', 'CalculationPartListReportPP']),
    basedOn('partListType', results),
    results.length === 1 &&
      markup`<input type="hidden" id="partListType" name="partListType" value="${results[0]![0]}">`,
  ])
}

/**
 * Several print-outs are put under a heading of their own and indented, followed by a heading for
 * the options. One alone, or none, needs no such frame. The layout and the evaluation follow in
 * either case, if the data has them.
 */
function resultLines(data: PrintData): Markup {
  const boxes = createPPCheckboxes(data, data.calcResultPrints)
  const subTitle = (key: string): Markup => markup`<p class="calcPrintSubTitle">${message(key)}</p>`
  const several = [
    subTitle('vehicleRepair.lbl.calculationResultPage'),
    indented([boxes, subTitle('printSrv.report.printAct.CalculationResultPrintAct.options')]),
  ]
  return markup`${(data.calcResultPrints?.length ?? 0) > 1 ? several : boxes}
    ${createLayoutSelection('layout_CALC_ESTIMATE', data.calcLayouts)}
    ${data.hasEvaluation && createOptCheckbox('evaluation', 'vehicleRepair.lbl.calculationResultPageEvalTitle')}`
}

/**
 * The other print-outs do not depend on a calculation result: with only hasProtocol set, the group
 * consists of them alone.
 */
export const createCalcResultHtml = (data: PrintData): Markup =>
  block('vehicleRepair.lbl.repairCostCalculation', [
    data.hasCalcResult && resultLines(data),
    createPPCheckboxes(data, data.otherCalcResultPrints),
  ])

/**
 * The note stands directly below the box it concerns. The selection at the end is the one in which
 * the print dialog preselects a result; with a single result it is not drawn and no
 * invoiceCalcType is posted.
 */
export function createInvoiceHtml(data: PrintData): Markup {
  const note = invoiceNote(data)
  return block('printSrv.report.printAct.CalculationInvoicePrintAct', [
    createPPCheckbox(data, ['vehicleRepair.lbl.repairInvoice', 'CalculationInvoiceCommonReportPP']),
    note && indented(note),
    createLayoutSelection('layout_CALC_INVOICE', data.invoiceLayouts),
    basedOn('invoiceCalcType', data.calcResultsForInvoice),
  ])
}

/**
 * The button is of type button, because a plain one would submit the form instead of only saving
 * the options.
 */
export const createCalcResultOptionsHtml = (): Markup =>
  block('vehicleRepair.lbl.printCalcResultOptions', [
    createOptCheckboxNoIntent('hideEquipment', 'vehicleRepair.lbl.printWithoutEquipment'),
    createOptCheckboxNoIntent('hideExtension', 'vehicleRepair.lbl.printWithoutExtension'),
    markup`<button type="button" id="calcPrintSaveSettings" class="webButton">${message('vehicleRepair.lbl.printSaveDefaults')}</button>`,
  ])

const imageSizes = [
  ['imageSizeLarge', 'large', 'vehicleRepair.lbl.print.imagesLarge'],
  ['imageSizeMiddle', 'middle', 'vehicleRepair.lbl.print.imagesMiddle'],
  ['imageSizeSmall', 'small', 'vehicleRepair.lbl.print.imagesSmall'],
] as const

/**
 * One size is checked from the start, so layout_IMAGE_SIZE is posted whenever the sizes are drawn,
 * even if the box for the images is not ticked.
 */
const imageSizeChoice = (): Markup =>
  markup`<div class="calcPrintIndent calcPrintSizes">${imageSizes.map(
    ([id, value, labelKey]) =>
      markup`<label class="calcPrintLine"><input type="radio" id="${id}" name="layout_IMAGE_SIZE" value="${value}"${value === 'small' && markup` checked`}>${message(labelKey)}</label>`,
  )}</div>`

/**
 * The images have another id here than in the Italian group. Both groups can be in one form, and a
 * shared id would let the dialog find only the first box.
 */
const otherPrints = (data: PrintData): Markup =>
  block('printSrv.report.printAct.CalculationOtherPrintActs', [
    createPPCheckboxes(data, data.otherPrints),
    data.hasImages && [createPPCheckbox(data, ['vehicleRepair.lbl.images', 'ImagesPP']), imageSizeChoice()],
  ])

/**
 * The data alone decides which groups appear. The warning needs both kinds of result to be
 * missing, and a protocol without a result still gets the group of the calculation. The lengths
 * are turned into booleans so that no number 0 reaches the markup. The last hidden field stays
 * false until the print dialog knows whether a PDF is asked for.
 */
export function createHtml(data: PrintData): Markup {
  const { hasCalcResult, hasItaliaCalcResult, hasProtocol, hasImages } = data
  const warning = markup`<p class="calcResultWarning">${message('vehicleRepair.message.calculation.noFullCalculation')}</p>`
  return markup`<form id="calcPrintForm" class="webFields" method="post" rel="noopener">
    ${!hasCalcResult && !hasItaliaCalcResult && warning}
    ${hasItaliaCalcResult && createItaliaCalcResultHtml(data)}
    ${(hasCalcResult || hasProtocol) && createCalcResultHtml(data)}
    ${Boolean(data.calcResultsForInvoice?.length) && createInvoiceHtml(data)}
    ${hasCalcResult && createCalcResultOptionsHtml()}
    ${(hasImages || Boolean(data.otherPrints?.length)) && otherPrints(data)}
    <input type="hidden" id="calcPrintInline" name="inline" value="false">
  </form>`
}
