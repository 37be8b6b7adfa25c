/*
 * Draws a table that compares the costs of the ways to repair hail damage and keeps it up to date.
 * The constructor builds the element without placing it in the page; afterwards amounts, warnings,
 * throbbers and failures all pass through show, which fills the two cells of a column and rewrites
 * the notes below the table. The cells are found by the ids in columns, so drawing and writing
 * must share that list.
 */
import { createElement, markup, setMarkup, type Markup, type MarkupValue } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { localizationData } from '../../../model/localizationData.ts'
import type { Maybe } from '../../../model/records.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import type { Variant } from './variantFormula.ts'

export const variantLabels: Record<Variant, string> = {
  press: 'zozavarudu.lbl.hailDamageCostComparePress',
  prepress: 'zozavarudu.lbl.hailDamageCostComparePrePress',
  replace: 'zozavarudu.lbl.hailDamageCostCompareRenew',
}

/** The ids of a column. Pressing needs no paint, and so has no amount with its preparation. */
const columns: Record<Variant, { title: string; with?: string; without: string }> = {
  press: { title: 'zidAdHailPressTitle', without: 'zidAdHailPress' },
  prepress: { title: 'zidAdHailPrePressTitle', with: 'zidAdHailPrepressLq', without: 'zidAdHailPrepress' },
  replace: { title: 'zidAdHailReplaceTitle', with: 'zidAdHailReplaceLq', without: 'zidAdHailReplace' },
}

const rowLabels = {
  with: 'zozavarudu.lbl.hailDamageCostCompareRenewPriceWithLack',
  without: 'zozavarudu.lbl.hailDamageCostCompareRenewPriceWithoutLack',
}

/**
 * Only the shown variants get a column. Pressing has no id for the row with paint, so its cell
 * there is drawn without one and stays empty.
 */
function createTable(title: string, shown: readonly Variant[]): Markup {
  const row = (name: 'with' | 'without') =>
    markup`<tr><th scope="row">${message(rowLabels[name])} (${localizationData.currency})</th>${shown.map((variant) => {
      const id = columns[variant][name]
      return markup`<td data-variant="${variant}"${id && markup` id="${id}"`}></td>`
    })}</tr>`
  const heads = shown.map(
    (variant) =>
      markup`<th scope="col" data-variant="${variant}" id="${columns[variant].title}">${message(variantLabels[variant])}</th>`,
  )
  return markup`<table id="zidAdHailComparisionTable"><thead><tr><td class="zidAdExtSelMainTitle">${title}</td>${heads}</tr></thead><tbody>${row('with')}${row('without')}</tbody></table>`
}

/**
 * Zero is a real amount and is formatted as currency; null, undefined, NaN and infinite values
 * become "-".
 */
const amount = (value: Maybe<number>): string =>
  typeof value === 'number' && Number.isFinite(value) ? formattingHelper.formatCurrency(value) : '-'

export const warningIcon = (key: string): Markup =>
  markup`<span class="zidAdHailWarningIcon" role="img" title="${message(key)}" aria-label="${message(key)}">⚠</span>`

/** What each way of repairing costs. A panel without room for it writes into it all the same, and doesn't show it. */
export class Comparison {
  readonly element: HTMLElement
  /**
   * The latest warning of each variant, as a message key. The notes are built from all of them, so
   * a change in one column keeps the warnings of the others.
   */
  readonly #warnings = new Map<Variant, string | undefined>()

  constructor(title: string, shown: readonly Variant[]) {
    this.element = createElement(
      markup`<section id="comparision">${createTable(title, shown)}
        <div class="zidAdHailNotes" role="status"></div>
        <div class="zidAdInputHint">${message('zozavarudu.lbl.hailDamageCostCompareTipInfo')}</div></section>`,
    )
  }

  /** Without and with the preparation of the paint; "-" where there is no amount. The warning is a message key. */
  showAmounts(variant: Variant, without: Maybe<number>, withPreparation?: Maybe<number>, warning?: string): void {
    const icon = warning && markup` ${warningIcon(warning)}`
    // The icon stands only beside a number. With amounts of 100 and null, the first cell gets the
    // icon and the second a bare "-"; the note below appears in either case.
    const cell = (value: Maybe<number>) => markup`${amount(value)}${typeof value === 'number' && icon}`
    this.show(variant, cell(without), cell(withPreparation), warning)
  }

  /** In place of amounts. */
  showWarning(variant: Variant, warning: string): void {
    this.show(variant, warningIcon(warning), warningIcon(warning), warning)
  }

  /**
   * Passes no warning, so an earlier one for this variant disappears from the notes while the new
   * amounts are awaited.
   */
  showBusy(variant: Variant): void {
    const throbber = markup`<span class="zidAdThrobber" role="img" aria-label="${message('zozavarudu.lbl.hailDamageComparing')}"></span>`
    this.show(variant, throbber, throbber)
  }

  showFailure(variant: Variant): void {
    this.showWarning(variant, 'zozavarudu.lbl.hailDamageCompareFailed')
  }

  /** A finger can't point at an icon, so the warning also stands below the table. */
  show(variant: Variant, without: MarkupValue, withPreparation: MarkupValue, warning?: string): void {
    this.#write(columns[variant].without, without)
    this.#write(columns[variant].with, withPreparation)
    // Stored even when undefined, since that is what clears the previous warning.
    this.#warnings.set(variant, warning)
    // The set merges equal keys: if prepress and replace both failed, the text stands there once.
    // An undefined entry produces no line.
    const notes = [...new Set(this.#warnings.values())].map((key) => key && markup`<div>⚠ ${message(key)}</div>`)
    setMarkup(this.element.querySelector('.zidAdHailNotes')!, markup`${notes}`)
  }

  setTitle(variant: Variant, title: string): void {
    this.#write(columns[variant].title, title)
  }

  /**
   * Hides heading and cells alike by their data-variant. Hidden cells stay in the table and can
   * still be written to.
   */
  showColumn(variant: Variant, isShown: boolean): void {
    for (const cell of this.element.querySelectorAll<HTMLElement>(`[data-variant="${variant}"]`)) cell.hidden = !isShown
  }

  /** The one that OK would store. */
  markChosen(variant: Variant): void {
    // Runs through the cells of all variants, so the mark leaves the previous column as it reaches
    // the new one.
    for (const cell of this.element.querySelectorAll<HTMLElement>('[data-variant]')) {
      cell.classList.toggle('zidAdHailChosen', cell.dataset.variant === variant)
    }
  }

  #write(id: string | undefined, content: MarkupValue): void {
    // Searches inside the element rather than the page, so it works before the table is inserted.
    // A variant without a column, or without an id for this row, is skipped silently.
    const cell = id && this.element.querySelector(`#${id}`)
    if (cell) setMarkup(cell, markup`${content}`)
  }
}
