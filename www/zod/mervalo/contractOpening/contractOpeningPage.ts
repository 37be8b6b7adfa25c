/** The first page of a contract: its own data, the parties, the vehicle and the insurance. */
import { createElement, markup } from '../../global/markup.ts'
import { markMenuBar } from '../../global/pageFrame.ts'
import { main, showInArticle } from '../../global/templates.ts'
import { ZavClass } from '../../global/zavClass.ts'
import { templates } from '../templates.ts'
import { watchForm } from '../unsavedInput.ts'
import { renderFurtherAddressChapters, renderHolderChapter } from './chapters/addresses.ts'
import { renderCommentChapter } from './chapters/comment.ts'
import { renderContractChapter } from './chapters/contract.ts'
import { renderInsuranceChapter } from './chapters/insurance.ts'
import { renderVehicleChapter } from './chapters/vehicle.ts'
import { checks } from './checks.ts'
import './contractOpening.css'
import { datePickers } from './datePickers.ts'
import { all } from './elements.ts'
import { formState } from './formState.ts'
import { keepForm } from './keptForm.ts'
import { navigationMenu } from './navigationMenu.ts'
import { onReady } from './onReady.ts'
import { contractData, formId, page, type ContractPageMembers } from './page.ts'
import { requiredMarkers } from './requiredMarkers.ts'
import { rules } from './rules.ts'
import { saving } from './saving.ts'

function drawForm(): void {
  const data = contractData()
  // These travel with the visible fields when the form is read. The contacts become one text, such
  // as "owner,opponent".
  const hidden = Object.entries({
    formHttpPost: '',
    pageSave: '',
    fiContacts: data.contacts.join(),
    formID: formId,
    formKey: data.formKey,
  })
  showInArticle(markup`<form id="${formId}" name="${formId}" method="post" autocomplete="off">
    ${hidden.map(([name, value]) => markup`<input type="hidden" id="${name}" name="${name}" value="${value}">`)}
    ${main(data)}
  </form>`)
}

/** The rules enable single fields as they see fit; none of them gets past a disabled group. */
function lockChapters(): void {
  for (const body of all<HTMLElement>('#chapters .chapterBody')) {
    const group = createElement(markup`<fieldset class="lockedFields" disabled></fieldset>`)
    // Moves the nodes instead of copying them, so ids stay unique. The toggles lie outside the
    // bodies, and a locked chapter can still be folded.
    group.append(...body.childNodes)
    body.append(group)
  }
}

/**
 * The order matters. All chapters must be drawn before onReady, which looks up their fields by id
 * and relies on finding them. watchForm follows when the rules have set their first values, and
 * keepForm needs the form to be watched already.
 */
function render(): void {
  const { pageComponentDef, isHasVirtualKeyboard, isHideVirtualKeyboardIcons, isReadOnly } = contractData()
  page().pageComponentDef = pageComponentDef
  drawForm()
  markMenuBar()
  renderContractChapter()
  renderHolderChapter()
  renderVehicleChapter()
  renderCommentChapter()
  renderInsuranceChapter()
  renderFurtherAddressChapters()
  page().renderChapters()
  // Comes after renderChapters, so that chapters added by a page that builds on this one are
  // locked too.
  if (isReadOnly) lockChapters()
  else if (isHasVirtualKeyboard) Object.assign(page(), { isHideVirtualKeyboardIcons }).prepareVirtualKeyboards()
  page().onReady()
  watchForm()
  keepForm()
}

/**
 * With equal names the later spread wins. The satisfies clause reports a member that the type
 * promises and no file brings, so a new file has to be added in both places.
 */
export const ContractOpeningPageClass = ZavClass.extend({
  ...templates,
  ...checks,
  ...datePickers,
  ...formState,
  ...navigationMenu,
  ...requiredMarkers,
  ...saving,
  ...rules,
  render,
  renderChapters() {},
  onReady,
} satisfies ContractPageMembers)

export const pageClass = ContractOpeningPageClass
