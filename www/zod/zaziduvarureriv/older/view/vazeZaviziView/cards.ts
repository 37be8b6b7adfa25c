/*
 * Builds the card of one service package, which works as a checkbox for mouse and keyboard. The
 * state lives in `aria-checked`; a click reverses it, redraws the mark and then tells the caller,
 * if there is a callback.
 */
import { createElement, markup } from '../../../../global/markup.ts'
import { catalogueSettings } from '../../model/vazeZavizi/operations.ts'
import type { Id, PreselectedService } from '../../model/vazeZavizi/records.ts'

/**
 * An id of 0 is a valid picture; a missing id or server address gives the default one. Encoding
 * keeps an id such as `../7` within one path segment, as `..%2F7`.
 */
const pictureAddress = (id: Id | null | undefined): string =>
  catalogueSettings.imageServer && (id || id === 0)
    ? `${catalogueSettings.imageServer}imageserver/images/bitmap/${encodeURIComponent(id)}/64X64_PNG`
    : './../global/img/servicepackage_default.png'

/** A card switches its own mark, and tells what that is now. */
export function createCard(
  { name, description, image }: Omit<PreselectedService, 'id'>,
  isSelectedAtFirst: boolean,
  onSwitch?: (isSelected: boolean) => void,
): HTMLElement {
  const card = createElement(markup`<div class="span4">
    <div class="service-container" role="checkbox" tabindex="0" aria-label="${name}">
      <div class="cell-img"><img class="serviceImage" src="${pictureAddress(image?.[0])}" title="${name}" alt="${name}" width="64" height="64"></div>
      <div class="cell-content"><div class="headline">${name}</div><div class="description" lang="de">${description}</div></div>
      <div class="service-selection"></div>
    </div>
  </div>`)
  const box = card.firstElementChild as HTMLElement
  function mark(isSelected: boolean): void {
    box.ariaChecked = String(isSelected)
    box.lastElementChild!.className = `service-selection ${isSelected ? 'selected' : 'unselected'}`
  }
  mark(isSelectedAtFirst)
  box.addEventListener('click', () => {
    const isSelected = box.ariaChecked !== 'true'
    // The mark comes first, because the callback may replace this card with a new one.
    mark(isSelected)
    onSwitch?.(isSelected)
  })
  box.addEventListener('keydown', (event) => {
    if (event.key !== ' ') return
    // Keeps the space bar from scrolling the dialog.
    event.preventDefault()
    box.click()
  })
  return card
}
