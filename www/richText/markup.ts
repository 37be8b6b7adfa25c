/** A text has two forms: as it is stored, and as it is edited, with marks on its widgets. Each way, it is cleaned. */
import DOMPurify from 'dompurify'
import { outsideMarkup } from '../shared/outsideMarkup.ts'
import { signsOfFont, strayedSign, withSigns } from '../shared/signFontsFormula.ts'
import type { WidgetType } from './plugin.ts'

const newerTags: Record<string, string> = { B: 'strong', I: 'em' }
const isMark = (attribute: string): boolean => attribute.startsWith('data-widget') || attribute === 'contenteditable'

export function markAsWidget<Widget extends HTMLElement>(element: Widget, type: string): Widget {
  element.dataset.widget = type
  element.contentEditable = 'false'
  return element
}

/** A plain blank at the end of a line takes no cursor, so a fixed one stands in for it until the text is stored. */
export function withBlank(widget: HTMLElement): Node[] {
  widget.dataset.widgetBlank = ''
  return [widget, new Text('\u00a0')]
}

/** The text keeps the picture's own address. */
export function showPictureFrom(picture: HTMLElement, address: string): void {
  picture.dataset.widgetSource = picture.getAttribute('src') ?? ''
  picture.setAttribute('src', address)
}

function removeMarks(element: HTMLElement): void {
  const { widgetSource, widgetBlank } = element.dataset
  const next = element.nextSibling
  if (widgetSource !== undefined && element.tagName === 'IMG') element.setAttribute('src', widgetSource)
  // Who goes on with a comma or a full stop wants no blank before it.
  if (widgetBlank !== undefined && next?.nodeValue)
    next.nodeValue = next.nodeValue.replace(/^\u00a0(?=[.,)])/, '').replace(/^\u00a0/, ' ')
  for (const name of element.getAttributeNames().filter(isMark)) element.removeAttribute(name)
}

/** The stored form, in a document that loads and runs nothing. */
function clean(html: string): HTMLElement {
  const { body } = new DOMParser().parseFromString(`<body>${html}`, 'text/html')
  for (const element of body.querySelectorAll<HTMLElement>('[data-widget], [contenteditable]')) removeMarks(element)
  const cleaned = DOMPurify.sanitize(body.innerHTML, {
    ...outsideMarkup,
    RETURN_DOM: true,
  }) as HTMLElement
  for (const old of cleaned.querySelectorAll('b, i')) {
    const newer = cleaned.ownerDocument.createElement(newerTags[old.tagName]!)
    for (const { name, value } of old.attributes) newer.setAttribute(name, value)
    newer.append(...old.childNodes)
    old.replaceWith(newer)
  }
  return cleaned
}

/** The editor shows the lines of every table. Who gets the text as a mail sees only those that stand in it. */
function drawLines(table: HTMLTableElement): void {
  table.setAttribute('border', '1')
  table.cellPadding ||= '4'
  table.style.borderCollapse ||= 'collapse'
}

export function storedForm(html: string): string {
  const text = clean(html)
  text.querySelectorAll<HTMLTableElement>('table:not([border])').forEach(drawLines)
  return text.innerHTML.replace(/^<p>(<br>)?<\/p>$/, '')
}

/** Writes the signs of other fonts as such, so that every device and the paper show the same. */
function showSigns(element: HTMLElement, outer?: Map<string, string>): void {
  const font = element.style.fontFamily || element.getAttribute('face')
  const signs = font ? signsOfFont(font) : outer
  if (font && signs?.size) {
    element.style.fontFamily = ''
    element.removeAttribute('face')
  }
  for (const node of element.childNodes) {
    if (node instanceof HTMLElement) showSigns(node, signs)
    else if (node instanceof Text) {
      const text = signs ? withSigns(node.data, signs) : node.data
      node.data = text.replaceAll(/[\uf021-\uf0ff]/g, (sign) => strayedSign(sign) ?? sign)
    }
  }
}

export function editedForm(html: string, types: Iterable<WidgetType>): HTMLElement {
  const text = clean(html)
  showSigns(text)
  for (const { name, selector, init } of types) {
    for (const element of selector ? text.querySelectorAll<HTMLElement>(selector) : []) {
      init?.(element)
      markAsWidget(element, name)
    }
  }
  return text
}
