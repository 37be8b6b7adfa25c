/** The dialog in which the user chooses what is printed of a calculation. A page makes a new one for every print. */
import { createElement, markup, type Markup } from '../global/markup.ts'
import { attrs } from '../global/templates.ts'
import { message } from '../global/zavInstance.ts'
import { BasePrintComponentClass } from '../standIn/basePrintComponent.ts'
import { controls } from './printDlgComponentMvl/controls.ts'
import './printDlgComponentMvl/printService.css'
import {
  hasCurrentResult,
  invoiceRow,
  otherRows,
  resultRows,
  type ProductRow,
} from './printDlgComponentMvl/products.ts'
import type { CalculationPrintData, PrintDialogData } from './printDlgComponentMvl/records.ts'

function tableRow({ printProduct, labelText, control: kind }: ProductRow, data: CalculationPrintData): Markup {
  // Undefined both for a row without a kind and for a kind whose builder finds no layouts; the row
  // is then a plain checkbox with its label.
  const control = kind && controls[kind](printProduct, data)
  // The null keeps data-print-product off the checkbox as soon as the row has a control, so the
  // box names the product only in rows without one.
  const box = attrs({
    type: 'checkbox',
    id: printProduct,
    name: 'selectedPP',
    value: printProduct,
    'data-print-product': control ? null : printProduct,
    // Without a result it is what there is to print.
    checked: printProduct === 'InspectionReport' && data.getCalcObsolet === 1,
  })
  return markup`<tr><td class="printProductName"><input${box}><label for="${printProduct}" data-label="label_${printProduct}">${labelText}${control?.labelEnd}</label>${control?.fields}</td></tr>`
}

/**
 * The act is the end of a message key and gives the heading; the rows appear in the order given.
 */
const caption = (act: string, rows: ProductRow[], data: CalculationPrintData): Markup => markup`
  <h3 class="printCategoryCaption">${message(`printSrv.report.printAct.${act}`)}</h3>
  <div class="printProductListBorder"><table role="presentation">${rows.map((row) => tableRow(row, data))}</table></div>`

export class PrintDlgComponentMvlClass extends BasePrintComponentClass<PrintDialogData> {
  /**
   * Callers pass only what differs between prints. The component and the action are fixed here,
   * and the base class does the rest.
   */
  override printPrint({ withEval, printActName }: { withEval?: boolean; printActName: string }): Promise<void> {
    return super.printPrint({
      componentName: 'vehicleRepair.printDlgComponentMvl',
      action: 'getDialogData',
      withEval,
      printActName,
    })
  }

  /**
   * A missing size counts as 0. With 0 or 1 no dialog opens and the user gets a message naming the
   * print action; from 2 on the dialog opens.
   */
  isHasToOpenDialog({ collectedPrintActInfo: { printProductListSize = 0, printActName } }: PrintDialogData): boolean {
    if (printProductListSize > 1) return true
    zavInstance.showInfo(`no print product for print action: ${printActName}`)
    return false
  }

  createDialogBodyHtml({ calculationPrintData: data }: PrintDialogData): HTMLElement {
    // Without a current result the error text replaces both the result and the invoice section.
    // The other products follow in either case, so an obsolete calculation still offers its
    // inspection report, already ticked.
    const results = hasCurrentResult(data)
      ? [
          caption('CalculationResultPrintAct', resultRows(data), data),
          data.showInvoicePrint && caption('CalculationInvoicePrintAct', [invoiceRow()], data),
        ]
      : markup`<p class="error">${message('vehicleRepair.message.calculation.summaryEmpty')}</p>`
    return createElement(
      markup`<div class="printProducts webFields">${results}${caption('CalculationOtherPrintActs', otherRows(data), data)}</div>`,
    )
  }
}

export const printDlgComponentMvl = { PrintDlgComponentMvlClass }

/**
 * The key must equal the componentName that printPrint sends, so that the module is typed under
 * the name by which it is requested.
 */
declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.printDlgComponentMvl': typeof printDlgComponentMvl
  }
}
