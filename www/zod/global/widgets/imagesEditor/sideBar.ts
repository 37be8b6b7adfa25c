/*
 * Shows a chooser for groups, an add button where allowed, and the pictures of the current group,
 * and passes the user's choices to its host. The constructor lays down the fixed markup and its
 * listeners once; `draw` then refills only the select and the list, so the listeners on them
 * survive each redraw. The bar keeps no choice of its own: `draw` reads the shared options anew,
 * so whoever changes them must call it afterwards.
 */
import { markup, setMarkup, type Markup } from '../../markup.ts'
import type { EditorOptions, GroupId, ImageRecord } from './records.ts'
import { textKey } from './texts.ts'

/** A text id equals the same number, and all ways to say "none" are one. */
export const groupKey = (id: GroupId): string => String(id ?? '')

interface SideBarHost {
  onGroup(id: string): void
  onImage(id: number): void
  onFile(file: File): void
}

/**
 * A record without a thumbnail shows its full-size picture, and one with neither shows its name
 * alone.
 */
const entry = ({ id, name, thumbnail, fullSize }: ImageRecord, isCurrent: boolean): Markup => markup`
  <li data-id="${id}"><button type="button" aria-pressed="${String(isCurrent)}">
    ${(thumbnail ?? fullSize) && markup`<img src="${thumbnail ?? fullSize}" alt="">`}<span>${name}</span>
  </button><input type="checkbox" tabindex="-1" aria-hidden="true"${isCurrent && markup` checked`}></li>`

/** The groups, and the pictures of the current one. */
export class SideBar {
  readonly #element: HTMLElement
  readonly #options: EditorOptions
  readonly #select: HTMLSelectElement

  constructor(element: HTMLElement, options: EditorOptions, { onGroup, onImage, onFile }: SideBarHost) {
    this.#element = element
    this.#options = options
    const add = markup`<button type="button" class="webButton imagesEditorAdd"${textKey('btn.addOne')}></button><input type="file" accept="image/*" hidden>`
    setMarkup(element, markup`<label><b></b><select></select></label>${options.isAddAllowed && add}<ul></ul>`)
    this.#select = element.querySelector('select')!
    this.#select.hidden = options.groups.length === 0
    this.#select.addEventListener('change', () => onGroup(this.#select.value))
    element.querySelector('ul')!.addEventListener('click', (event) => {
      // Keeps the checkbox from toggling by itself; its tick comes from `draw` alone.
      event.preventDefault()
      const id = (event.target as Element).closest('li')?.dataset.id
      // The id is still text here, so '0' passes too, while a click beside the entries finds no
      // `li` and does nothing.
      if (id) onImage(Number(id))
    })
    const files = element.querySelector<HTMLInputElement>('[type="file"]')
    element.querySelector('.imagesEditorAdd')?.addEventListener('click', () => files!.click())
    files?.addEventListener('change', () => {
      const [file] = files.files!
      // So that the same file can be chosen again.
      files.value = ''
      if (file) onFile(file)
    })
    this.draw()
  }

  /** From the options as they are now. `isEmpty` while the pictures of a group are on their way. */
  draw({ isEmpty = false } = {}): void {
    const { images, groups, groupId, groupType, isAddAllowed, currentImageIndex } = this.#options
    const records = Object.values(images) as ImageRecord[]
    // With nothing to add, no groups and at most one picture there is nothing to choose.
    this.#element.hidden = !isAddAllowed && groups.length === 0 && records.length <= 1
    Object.assign(this.#element.querySelector('b')!, { textContent: groupType, hidden: !groupType })
    const choices = groups.map(({ id, name }) => markup`<option value="${id}">${name}</option>`)
    setMarkup(this.#select, markup`<option value=""></option>${choices}`)
    // Must follow the new options, as a select takes only a value that one of them has.
    this.#select.value = groupKey(groupId)
    const shown =
      isEmpty || this.#element.hidden ? [] : records.filter((own) => groupKey(own.groupId) === groupKey(groupId))
    setMarkup(
      this.#element.querySelector('ul')!,
      markup`${shown.map((own) => entry(own, own.id === currentImageIndex))}`,
    )
  }
}
