import { attribute, createElement, markup } from '../../global/markup.ts'
import type { References } from './records.ts'

/** The first stands above HTML documents, the second above the PDF documents of one maker. */
export type CrumbStyle = 'mercedes' | 'renault'

export const createBreadcrumb = (style: CrumbStyle): HTMLElement =>
  createElement(markup`<div class="container_${style}"><div class="breadcrumb_${style}"></div></div>`)

/** Does nothing where the pane has no breadcrumb of the style. */
export function fillBreadcrumb(
  pane: Element,
  style: CrumbStyle,
  references: References,
  follow: (source: string, key: string) => void,
): void {
  const name = `breadcrumb_${style}`
  const hasKeyLine = style === 'mercedes'
  for (const [key, [source, title]] of Object.entries(references)) {
    const crumb = createElement(markup`
      <a href="#"${attribute('title', !hasKeyLine && key)}><span class="${name}__inner">
        <span class="${name}__title">${title}</span>
        ${hasKeyLine && markup`<span class="${name}__desc">${key}</span>`}
      </span></a>`)
    crumb.addEventListener('click', (event) => {
      event.preventDefault()
      follow(source, key)
    })
    pane.querySelector(`.${name}`)?.prepend(crumb)
  }
}
