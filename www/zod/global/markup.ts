/** Text that is safe to insert as markup. Only the tag `markup` and `trustedMarkup` make it, so plain text can't pass for it. */
export class Markup {
  readonly #html: string
  constructor(html: string, key: symbol) {
    if (key !== makers) throw new Error('Markup is made by the tag `markup`')
    this.#html = html
  }
  toString(): string {
    return this.#html
  }
  get isEmpty(): boolean {
    return this.#html === ''
  }
}

const makers = Symbol('markup makers')

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

export const escapeMarkup = (text: string): string => text.replace(/[&<>"']/g, (character) => entities[character]!)

export type MarkupValue = Markup | string | number | boolean | null | undefined | readonly MarkupValue[]

function toHtml(value: MarkupValue): string {
  if (value instanceof Markup) return value.toString()
  if (value === null || value === undefined || value === false || value === true) return ''
  if (typeof value === 'object') return value.map(toHtml).join('')
  return escapeMarkup(String(value))
}

/** Writes markup; every inserted value is escaped unless it is markup itself. Lists are joined, absent values and flags are left out. */
export function markup(strings: TemplateStringsArray, ...values: MarkupValue[]): Markup {
  let html = strings[0]!
  values.forEach((value, index) => (html += toHtml(value) + strings[index + 1]!))
  return new Markup(html, makers)
}

/** Markup that the program itself ships, such as an icon. Never for text from a server, a file or a user. */
export const trustedMarkup = (html: string): Markup => new Markup(html, makers)

/** A text whose bold parts and line breaks are written as tags. Any other markup in it is shown as text. */
export const formattedText = (text: string): Markup =>
  trustedMarkup(escapeMarkup(text).replace(/&lt;(\/?b|br)&gt;/g, '<$1>'))

export const noMarkup: Markup = trustedMarkup('')

/** The attribute when the value is set: ` name="value"`, else nothing. */
export const attribute = (name: string, value: string | number | null | undefined | false): Markup =>
  value === null || value === undefined || value === false
    ? noMarkup
    : trustedMarkup(` ${name}="${escapeMarkup(String(value))}"`)

export function setMarkup(element: Element, content: Markup): void {
  element.innerHTML = content.toString()
}

/** The first element of the markup, ready to be placed. */
export function createElement<E extends Element = HTMLElement>(content: Markup): E {
  const template = document.createElement('template')
  template.innerHTML = content.toString().trim()
  return template.content.firstElementChild as E
}
