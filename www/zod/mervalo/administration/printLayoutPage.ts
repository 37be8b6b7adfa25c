/** The company's print products and layouts. The shared component fills both panels, and saves them. */
import { markup, setMarkup } from '../../global/markup.ts'
import { markMenuBar, pageData } from '../../global/pageFrame.ts'
import { chapterBody, main, showInArticle } from '../../global/templates.ts'
import { ZavClass } from '../../global/zavClass.ts'
import { zavLayoutAdminCommonInstance as component } from '../../standIn/layoutAdminCommon.ts'
import type { LayoutAdminData } from '../../standIn/records.ts'
import { watchForm } from '../unsavedInput.ts'
import { savingPage } from './savingPage.ts'

/**
 * The saving step from savingPage calls formAsText and doSave on the page, and here both are the
 * component's own functions. What counts as changed and when a save fails is thus up to the
 * component.
 */
export const PrintLayoutPageClass = ZavClass.extend({
  ...savingPage,
  formAsText: component.formAsText,
  doSave: component.doSave,

  render(): void {
    const data = pageData<LayoutAdminData>()
    showInArticle(
      markup`<form id="printLayoutForm" name="printLayoutForm" class="formPage" method="post">${main(data)}</form>`,
    )
    // Enter in a name would load the page anew.
    document.getElementById('printLayoutForm')!.addEventListener('submit', (event) => event.preventDefault())
    markMenuBar()
    // The two panels must exist before init, which gets them as selectors.
    setMarkup(chapterBody('printProducts')!, markup`<div id="pnlPrintProducts"></div>`)
    setMarkup(chapterBody('printLayouts')!, markup`<div id="pnlPrintLayouts"></div>`)
    const msg = zavInstance.getHtmlEncodedMessage
    component.init('#pnlPrintProducts', '#pnlPrintLayouts', 'vehicleRepair.layoutAdminPage', data, msg)
    // Comes after init, so that what the component has drawn by then is part of the starting state
    // and not an input of the user.
    watchForm()
  },
})

export const pageClass = PrintLayoutPageClass
