/*
 * Turns one page of the template into markup: a title, then content chosen by the page's type.
 * Form and question pages draw their fields area by area, and each field is drawn by the entry of
 * a table that is keyed by field type. The ids given to elements here are a contract with
 * ShownPage, which finds choosers, tables and pictures by them, and with the template's actions,
 * which name the elements to click. The caller supplies the drawing of the result page.
 */
import { cleanMarkup } from '../../global/cleanMarkup.ts'
import { attribute, markup, type Markup, type MarkupValue } from '../../global/markup.ts'
import { findMessage, message } from '../../global/zavInstance.ts'
import type { FieldArea, WizardField, WizardPage } from './records.ts'

/** A key without a text stands for itself, so that no question is empty. */
export const textOf = (key: string | undefined): string => (key ? (findMessage(key) ?? key) : '')

const imageBase = (): string => `${zavInstance.serverBasePath}mervalo/img`

const paragraphs = ({ id, paragraphs = [] }: WizardPage): MarkupValue =>
  paragraphs.length > 0 &&
  markup`<ul class="dwParagraphs ${id}">${paragraphs.map(({ main, sub }) => [
    main && markup`<li class="dwLiMain">${textOf(main)}</li>`,
    sub && markup`<li class="dwLiSub">${textOf(sub)}</li>`,
  ])}</ul>`

/**
 * The placeholder is replaced before the cleaning, so that the cleaner sees the addresses as they
 * will stand in the page.
 */
const ownMarkup = ({ html = '' }: WizardPage): Markup =>
  cleanMarkup(html.replaceAll('#IMG_URL#', imageBase()), { withFields: true, withActions: false })

const button = (id: string, caption: string | undefined): Markup =>
  markup`<button type="button" id="${id}" class="dwButton webButton">${textOf(caption)}</button>`

/**
 * Yes/no buttons and pictures take their ids from the page, the others from the field. On page 4
 * they are btnYes4, btnNo4, image4 and output4, so a second field of such a type on the same page
 * would repeat them.
 */
const controls: Record<WizardField['type'], (field: WizardField, page: WizardPage) => Markup> = {
  yesNoButtons: ({ yesValue, noValue }, { id }) =>
    markup`<div class="dwYesNo"><div class="dwYesNoButtons">${button(`btnYes${id}`, yesValue)}${button(`btnNo${id}`, noValue)}</div></div>`,
  text: ({ id, maxLength }) =>
    markup`<input type="text" id="${id}" class="virtualKeyboard"${attribute('maxlength', maxLength)}>`,
  textarea: ({ id, maxLength }) =>
    markup`<textarea id="${id}" class="virtualKeyboard" rows="5" cols="50"${attribute('maxlength', maxLength)}></textarea>`,
  // ShownPage derives the same ids from the chooser's: for "files" it looks for "filesTable" and
  // "filesDeleteButton". The delete button starts disabled because no row is selected yet.
  multipleFileUploader: ({ id }) => markup`
    ${chooser(id, 'fileUpload', 'image/*,application/pdf', 'decisionWizard.btn.addFile')}
    <table id="${id}Table"></table>
    <button type="button" id="${id}DeleteButton" class="dwButton webButton" disabled>${message('decisionWizard.lbl.deleteSelectedRow')}</button>`,
  image: ({ uploadImages }, { id }) =>
    uploadImages
      ? markup`${chooser(`image${id}`, 'imageUpload', 'image/*', 'decisionWizard.btn.choosePicture')}<img id="output${id}" class="dwYesNoImage" alt="">`
      : markup`<img class="dwYesNoImage" src="${imageBase()}/${id}.jpg" alt="">`,
  checkbox: ({ id }) => markup`<input type="checkbox" id="${id}">`,
}

/** The browser's own button would speak its language, and say that no file is chosen beside those that are. */
const chooser = (id: string | undefined, name: string, accept: string, caption: string): Markup =>
  markup`<label class="dwChooser webButton">${message(caption)}<input type="file" id="${id}" class="${name}" accept="${accept}"></label>`

/**
 * Draws the label and the control as a pair. The label part is hidden for a picture that belongs
 * to the page itself. For yes/no buttons it also holds the page's paragraphs, which is why
 * contentOf doesn't add them for a question. The type comes from loaded JSON, so it is checked as
 * an own key: an unknown type, or an inherited name such as "toString", leaves the control empty
 * instead of failing.
 */
function drawField(field: WizardField, page: WizardPage): Markup {
  const { id, type, label, uploadImages } = field
  return markup`<div data-type="${type}">
    <dt class="dwFieldContainer"${attribute('hidden', type === 'image' && !uploadImages && '')}>${
      label && markup`<label${attribute('for', id)}>${textOf(label)}</label>`
    }${type === 'yesNoButtons' && paragraphs(page)}</dt>
    <dd class="dwFieldContainer">${Object.hasOwn(controls, type) && controls[type](field, page)}</dd>
  </div>`
}

/**
 * The order of these keys is the order of the areas on the page. The values become parts of ids,
 * as in pnlFieldsColLeft and dlFieldsColLeft.
 */
const areaNames: Record<FieldArea, string> = { top: 'Top', left: 'ColLeft', right: 'ColRight', bottom: 'Bottom' }

function drawArea(page: WizardPage, area: FieldArea): MarkupValue {
  // A field without a location matches no area and so isn't drawn.
  const fields = (page.fields ?? []).filter(({ location }) => location === area).map((one) => drawField(one, page))
  const classes = [page.border === area && 'dwBorder', area === 'left' && fields.join().includes('cbLeft') && 'dwAtEnd']
  return (
    fields.length > 0 &&
    markup`<div id="pnlFields${areaNames[area]}" class="${classes.filter(Boolean).join(' ')}"><dl id="dlFields${areaNames[area]}">${fields}</dl></div>`
  )
}

const fieldAreas = (page: WizardPage): Markup =>
  markup`<div id="pnlFields">${(Object.keys(areaNames) as FieldArea[]).map((area) => drawArea(page, area))}</div>`

/**
 * The result page comes in as a function, so it is drawn only for its own type. This also spares
 * an import of resultPage.ts, which itself imports textOf from here.
 */
function contentOf(page: WizardPage, resultPage: () => Markup): MarkupValue {
  switch (page.type) {
    case 'formPage':
      return [paragraphs(page), ownMarkup(page), fieldAreas(page)]
    case 'yesNo':
      return fieldAreas(page)
    case 'html':
      return [paragraphs(page), ownMarkup(page)]
    case 'lastPage':
      // Its usual caption says that it saves, too.
      return [
        paragraphs(page),
        button(
          'btnShowResult',
          `decisionWizard.lbl.${zavInstance.data?.isReadOnly ? 'calculationResult' : 'showResult'}`,
        ),
      ]
    case 'resultPage':
      return resultPage()
  }
}

export const drawPage = (page: WizardPage, resultPage: () => Markup): Markup => markup`
  <section class="webFields">
    <header class="chapterHeader"><h2 class="chapterTitle">${textOf(page.title)}</h2></header>
    <div class="chapterBody"><div class="dwPage">
      <div id="dwDiv"${attribute('class', page.border === 'all' && 'dwBorder')}>${contentOf(page, resultPage)}</div>
    </div></div>
  </section>`
