import { action } from './actions.ts'
import './cellFormatters.css'
import { attribute, createElement, markup, noMarkup, type Markup } from './markup.ts'
import type { Click } from './pageRecord.ts'

/** The `formatoptions` of a column of buttons. */
interface ButtonColumnOptions {
  /** The tooltip; of a column of flags, one for each country code. */
  titleMsg?: string | Record<string, string>
  cssClass?: string
  /** The same for every row: the action finds its row from the button. */
  click?: Click
  /** The icon's class and "Disabled": names the field of the row that disables the button. */
  [disabledBy: `${string}Disabled`]: string | undefined
}

interface CellMeta {
  col: number
  settings: { columns: { formatoptions?: object }[] }
}
interface GridCell {
  colModel: { name: string; formatoptions?: ButtonColumnOptions }
}

type ListItem = string | number | { value?: string | number | null } | null | undefined

/** What the cells of grids show besides text. */
export interface CellFormatters {
  getChangeBtn(
    title: string | null | undefined,
    cssClass: string,
    click?: Click | null,
    isDisabled?: boolean,
    style?: string,
  ): Markup
  /** A cell whose value is "hide" stays empty. */
  btnFormatter(cellValue: unknown, options: GridCell, row: object): Markup
  btnFormatterDT(data: unknown, type: string, row: object, meta: CellMeta): Markup
  flagFormatterDT(data: unknown, type: string, row: object, meta: CellMeta): Markup
  /** Lists the field of the row that is named like the column. */
  listFormatter(cellValue: unknown, options: GridCell, row: object): Markup
  renderList(value: readonly ListItem[] | null | undefined, type?: string): Markup | string
  /** Gives a link of a grid's edit form the look of a dialog button; the link keeps its clicks. */
  replaceGridFormBtn(id: string, btnClass: string, container?: unknown, title?: string): HTMLElement | null
}

const fieldOf = (row: object, name = ''): unknown => (row as Record<string, unknown>)[name]

const optionsOf = ({ col, settings }: CellMeta): ButtonColumnOptions =>
  (settings.columns[col]?.formatoptions ?? {}) as ButtonColumnOptions

function rowButton(options: ButtonColumnOptions, row: object, icon: string, title: unknown, style?: string): Markup {
  const isDisabled = Boolean(fieldOf(row, options[`${icon}Disabled`]))
  return zavInstance.getChangeBtn(typeof title === 'string' ? title : '', icon, options.click, isDisabled, style)
}

const buttonCell = (value: unknown, row: object, options: ButtonColumnOptions = {}): Markup =>
  value === 'hide' ? noMarkup : rowButton(options, row, options.cssClass ?? '', options.titleMsg)

export const textsOf = (items: readonly ListItem[] | null | undefined): string[] =>
  (items ?? [])
    .filter((item) => item !== null && item !== undefined)
    .map((item) => String(typeof item === 'object' ? (item.value ?? '') : item))

const entries = (texts: string[]): Markup[] => texts.map((text) => markup`<li>${text}</li>`)

export const cellFormatters: CellFormatters = {
  getChangeBtn: (title, cssClass, click, isDisabled, style) =>
    markup`<button type="button" title="${title}"${attribute('style', style)} class="btnIcon16 ${cssClass}"${
      click && action(...click)
    }${attribute('disabled', isDisabled === true && 'disabled')}></button>`,

  btnFormatter: (cellValue, { colModel }, row) => buttonCell(cellValue, row, colModel.formatoptions),

  btnFormatterDT: (data, _type, row, meta) => buttonCell(data, row, optionsOf(meta)),

  flagFormatterDT(data, _type, row, meta) {
    const options = optionsOf(meta)
    const country = String(fieldOf(row, 'zavCountry') || data)
    const titles = options.titleMsg ?? zavInstance.licensedCountries
    const title = typeof titles === 'object' ? titles[country] : titles
    return rowButton(options, row, `${options.cssClass ?? ''}${country}`, title, 'width:24px;')
  },

  listFormatter(_cellValue, { colModel }, row) {
    const texts = textsOf(fieldOf(row, colModel.name) as ListItem[] | undefined)
    if (texts.length === 0) return noMarkup
    const box = attribute('style', texts.length > 5 && 'height:110px;overflow:auto')
    return markup`<div${box}><ul class="cellList">${entries(texts)}</ul></div>`
  },

  renderList(value, type) {
    const texts = textsOf(value)
    if (type === 'export' || texts.length === 0) return texts.join(', ')
    return markup`<ul class="cellList" style="max-height:12em;overflow:auto">${entries(texts)}</ul>`
  },

  replaceGridFormBtn(id, btnClass, _container, title) {
    const link = document.getElementById(id)
    if (!link?.matches('a.fm-button')) return null
    link.removeAttribute('class')
    link.removeAttribute('id')
    Object.assign(link.style, { cursor: 'pointer', background: 'transparent', border: 'none' })
    link.replaceChildren(
      createElement(
        markup`<button type="button" class="btnFooter32 ${btnClass}" id="${id}"${attribute('title', title)}> </button>`,
      ),
    )
    return link
  },
}
