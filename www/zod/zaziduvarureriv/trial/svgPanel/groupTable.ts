/*
 * Shows the construction groups as table rows and keeps one of them selected. Cells and groups
 * share their order, so a clicked cell's index finds its group. The selection decides the
 * background colours, while the mark for switched-on parts is kept apart from it.
 */
import { markup, setMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { TrialGroup } from './records.ts'

export const stripeColor = '#EFF5FB'
const selectedColor = '#F3E2A9'
const hoverColor = '#A9E2F3'

/**
 * The checkbox only displays a state: it is disabled, and hidden until markSelected shows it.
 */
const creatingInnerHtml = ({ constructionGroupKey, constructionGroupName }: TrialGroup): Markup =>
  markup`<tr><td><button type="button">${constructionGroupKey} - ${constructionGroupName}</button><input type="checkbox" checked disabled hidden aria-label="${message('mervalo.lbl.trial.marked')}"></td></tr>`

/** The list of construction groups, of which the first is selected until another is clicked. */
export class GroupTable {
  readonly #cells: HTMLElement[]
  #selected: HTMLElement | undefined

  /**
   * `onChoose` runs on clicks only, so the caller has to show the first group itself.
   */
  constructor(table: HTMLElement, groups: TrialGroup[], onChoose: (group: TrialGroup) => void) {
    setMarkup(table, markup`${groups.map(creatingInnerHtml)}`)
    this.#cells = [...table.querySelectorAll('td')]
    for (const [index, cell] of this.#cells.entries()) {
      cell.addEventListener('mouseenter', () => this.#paintUnselected(cell, hoverColor))
      cell.addEventListener('mouseleave', () => this.#paintUnselected(cell, ''))
      cell.addEventListener('click', () => {
        // The selection moves first, so a markSelected called from within `onChoose` reaches the
        // new row.
        this.#showColor(cell)
        onChoose(groups[index]!)
      })
    }
    // Without groups this is undefined, and markSelected then does nothing.
    this.#showColor(this.#cells[0])
  }

  /** Tells whether a part of the selected group was switched on. */
  markSelected(isMarked: boolean): void {
    if (!this.#selected) return
    // The mark stays on its row when another is selected.
    this.#selected.style.fontWeight = isMarked ? 'bold' : 'normal'
    this.#selected.querySelector('input')!.hidden = !isMarked
  }

  #showColor(selected: HTMLElement | undefined): void {
    this.#selected = selected
    for (const [index, cell] of this.#cells.entries()) {
      cell.style.backgroundColor = cell === selected ? selectedColor : index % 2 ? '' : stripeColor
      cell.querySelector('button')!.ariaCurrent = cell === selected ? 'true' : null
    }
  }

  #paintUnselected(cell: HTMLElement, color: string): void {
    if (cell !== this.#selected) cell.style.backgroundColor = color
  }
}
