/** The company's own data. Its last chapter holds cost rates, so the page is one of those. */
import { markMenuBar, pageData } from '../../global/pageFrame.ts'
import { main, showInArticle } from '../../global/templates.ts'
import { load } from '../../modules.ts'
import { COSTRATEPAGE } from '../costrates/base/constants.ts'
import { MvlCostrateClass } from '../costrates/base/mvlCostrateClass.ts'
import { contractHooks } from '../costrates/base/page/contractHooks.ts'
import { postToPage } from '../costrates/base/page/setActions.ts'
import { ratePage } from '../costrates/base/page/types.ts'
import { untouchedIn } from '../unsavedInput.ts'
import { readCompanyFields } from './companyChapter.ts'
import { companyData, type CompanyPageData } from './companyData.ts'
import { btnClickContact } from './contactsChapter.ts'
import { hasUnsavedInput, noteSaved, NotSaved, savingPage, watchForm } from './savingPage.ts'

/**
 * Both parts are merged into one flat record, in which a rate would replace a company field of the
 * same name.
 */
const formAsText = (): string =>
  JSON.stringify({ ...readCompanyFields(), ...ratePage().fulfillFactors(true).CalculationFactor })

/**
 * Checks the company form first and then the rates. Either failure throws NotSaved before anything
 * is sent.
 */
async function doSave(): Promise<void> {
  const page = ratePage()
  const validator = await load('vehicleRepair.costRates.validator')
  // Asks the base class, because this page's own isFormValid answers true when nothing has been
  // changed. Saving thus checks unchanged data as well.
  if (!(await MvlCostrateClass.members.isFormValid('frmCompanyData'))) throw new NotSaved()
  const factors = JSON.stringify(page.fulfillFactors())
  if (!validator.validate(page.data, false, false, true)) throw new NotSaved()
  // Fixed before the request, so that input made while it runs still counts as unsaved afterwards.
  const form = formAsText()
  await postToPage('saveCompanyData', { ...readCompanyFields(), factors, untouched: JSON.stringify(untouchedIn(form)) })
  noteSaved(form)
  page.showSavePostInfo()
}

/**
 * The own members stand after savingPage and replace those of the base class, which is why doSave
 * has to reach for MvlCostrateClass.members.
 */
export const pageClass = MvlCostrateClass.extend({
  ...savingPage,
  blockTypeRestriction: 2,
  getCheckBoxVal: contractHooks.getCheckBoxVal,
  getPageInfo: () => ({ page: COSTRATEPAGE.ADMINISTRATION }),
  btnClickContact,
  formAsText,
  doSave,

  /** Data that were never complete must not hold a user who has only looked at them. */
  isFormValid: () => !hasUnsavedInput() || MvlCostrateClass.members.isFormValid('frmCompanyData'),

  async render(): Promise<void> {
    const data = pageData<CompanyPageData>()
    showInArticle(main({ title: data.title }))
    markMenuBar()
    // Must be awaited: the calculation chapter is drawn asynchronously, and watchForm needs its
    // fields as well as those of the company form.
    await companyData.render(data)
    watchForm()
  },
})
