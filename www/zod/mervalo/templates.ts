/** The contact panels of a party. A page class takes them with `extend({ ...templates })`. */
import { capitalize } from '../global/format.ts'
import { createElement, markup, setMarkup, type Markup } from '../global/markup.ts'
import { chapterBody, chapterCol } from '../global/templates.ts'
import { selectMenu } from '../global/widgets/selectMenu.ts'
import { message } from '../global/zavInstance.ts'
import { getContactTemplateLeftCol, getContactTemplateRightCol } from './templates/contactRows.ts'
import { contactTables } from './templates/factTable.ts'
import type {
  ContactOutput,
  ContactPanelHost,
  ContactParams,
  ContactRecord,
  MessageFunction,
} from './templates/records.ts'

export type * from './templates/records.ts'

const host = () => zavInstance as unknown as ContactPanelHost
const targetOf = (idPanel: string): HTMLElement | null => chapterBody(idPanel) ?? document.getElementById(idPanel)

export const camelCase = (text: string): string => (/^[a-z]/.test(text) ? capitalize(text) : text)

function heading(prefix: string, title: string): Markup {
  const search = message('common.tt.chapterActionSearchAddress')
  return markup`<div id="pnl${prefix}TopColLeft" class="contactHeading"><h3>
    <span id="lbl${camelCase(prefix)}">${message(title)}</span>
    <button type="button" id="btnSearch_${prefix}" class="btn16ChapterHead btnSearch btnIcon16" title="${search}"></button>
  </h3></div>`
}

/** The page's hook is told which type was chosen before, since names move between a person's fields and a company's. */
function followTitle(prefix: string, select: HTMLSelectElement): void {
  let last = select.value
  const remember = (): void => void (last = select.value)
  // The address search sets the type by program.
  select.addEventListener('focus', remember)
  selectMenu(select, {
    change() {
      host().onChangeTitle(prefix, select.value, true, last)
      remember()
    },
  })
}

/** One field serves both kinds of address. A box without a postcode of its own has that of the street. */
function exchangePostcodes(shown: HTMLInputElement, aside: HTMLInputElement, isBox: boolean): void {
  const [left, taken] = [shown.value, aside.value]
  shown.value = taken || left
  aside.value = isBox || left !== taken ? left : ''
}

/** The order matters: the page's hooks read the fields, and reset the print title. */
function startLeftColumn(column: Element | null, data: ContactRecord, prefix: string): void {
  const page = host()
  const input = (suffix: string) => column?.querySelector<HTMLInputElement>(`[id="${prefix}${suffix}"]`) ?? null
  const [country, title] = column?.querySelectorAll('select') ?? []
  const [printTitle, poBox, zip] = [input('cboTitlePrint'), input('cbPOBox'), input('txtZip')]
  const { titleCpkk, titlePrint, titlesPrint } = data

  page.titlesCompany[prefix] = titlesPrint.company
  page.titlesPersonMr[prefix] = titlesPrint.personMr
  page.titlesPersonMrs[prefix] = titlesPrint.personMrs
  // Before the hook, which goes by the select when it shows the rows.
  if (title && titleCpkk) title.value = titleCpkk
  if (title) followTitle(prefix, title)
  page.onChangeTitle(prefix, titleCpkk ?? '', false)
  if (printTitle && titlePrint) printTitle.value = titlePrint

  if (poBox) poBox.checked = Boolean(data.cbPOBox)
  const zipId = `${prefix}txtZipAside`
  const zipAside = createElement<HTMLInputElement>(markup`<input type="text" id="${zipId}" name="${zipId}" hidden>`)
  zipAside.value = (data.cbPOBox ? data.cpanPlzStr : data.cpanPlzPostf) ?? ''
  column?.append(zipAside)
  poBox?.addEventListener('click', () => {
    if (zip) exchangePostcodes(zip, zipAside, poBox.checked)
    host().onClickPOBox(prefix, poBox)
  })
  page.onClickPOBox(prefix, poBox)

  if (country)
    selectMenu(country, {
      change() {
        host().onChangeAddressCountry(prefix, country.value)
        host().cbOnChangeDispatcher()
      },
    })
  const id = `${prefix}txtCountryClient`
  column?.append(createElement(markup`<input type="hidden" id="${id}" name="${id}" class="${id}">`))
}

export const templates = {
  /** The fields travel with the page's form. */
  renderContactTemplate(
    addressData: ContactRecord,
    msg: MessageFunction,
    idPrefix: string,
    idPanel: string,
    params: ContactParams = {},
  ): void {
    const left = getContactTemplateLeftCol(idPrefix, msg, addressData)
    const right = getContactTemplateRightCol(idPrefix, msg, addressData, params)
    const target = targetOf(idPanel)
    const panel = createElement(markup`<div class="contactPanel">
      ${params.title && heading(idPrefix, params.title)}
      <div id="pnl${idPrefix}ColLeft" class="contactLeft">${chapterCol({ rows: left, skipChapterColClass: true })}</div>
      <div id="pnl${idPrefix}ColRight">${chapterCol({ rows: right, skipChapterColClass: true })}</div>
    </div>`)
    panel.querySelector('.btnSearch')?.addEventListener('click', () => host().doSearchAddress(idPrefix))
    target?.replaceChildren(panel)
    startLeftColumn(target && panel.querySelector('.contactLeft'), addressData, idPrefix)
  },

  /** A value that is the empty text has no row. */
  renderContactOutputTemplate(
    addressData: ContactOutput | null | undefined,
    msg: MessageFunction,
    idPrefix: string,
    idPanel: string,
  ): void {
    const target = targetOf(idPanel)
    if (!target) return
    const hasRow = (value: unknown): boolean => value !== ''
    setMarkup(target, contactTables(`${idPrefix}Tbl`, addressData, msg, hasRow))
  },
}

declare module '../modules.ts' {
  interface Modules {
    'vehicleRepair.templates': typeof templates
  }
}
