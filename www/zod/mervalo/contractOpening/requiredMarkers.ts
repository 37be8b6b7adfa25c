/*
 * Keeps labels ending with at most one star: a star already at the end is found by its markup and
 * is either kept or removed, so repeated calls add nothing.
 */
import { createElement, markup } from '../../global/markup.ts'
import { all } from './elements.ts'

const asterix = markup`<span aria-required="true" class="required">*</span>`

/**
 * Only the very last node counts; a text node after the star hides it.
 */
function markerOf({ lastChild }: Element): Element | undefined {
  return lastChild instanceof Element && lastChild.matches('span.required[aria-required="true"]')
    ? lastChild
    : undefined
}

export const requiredMarkers = {
  asterix,
  asterix1: markup`<span class="required" aria-required="true">*</span>`,

  /** The labels end with one marker when the condition holds, and else with none. */
  initAsterix(condition: boolean | undefined, selector: string): void {
    for (const label of all<HTMLElement>(selector)) {
      const marker = markerOf(label)
      if (!condition) marker?.remove()
      else if (!marker) label.append(createElement(asterix))
    }
  },
}
