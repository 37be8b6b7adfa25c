/** The markup of the calculator's dialog. */
import { createAccordion } from '../../../global/accordion.ts'
import {
  depreciationMethods,
  type DepreciationConstants,
  type DepreciationFactor,
  type DepreciationMethod,
} from '../../../global/depreciationFormula.ts'
import { markup, type Markup } from '../../../global/markup.ts'
import { select } from '../../../global/templates.ts'
import { message } from '../../../global/zavInstance.ts'
import './dialog.css'
import { fields, type Field, type Slider } from './fields.ts'
import { formatNumber } from './notation.ts'

/** By the id of their factor. */
export interface Combos {
  /**
   * Has no entry for a factor without options, and its field then shows no control.
   */
  selections: Record<string, Markup | undefined>
  /**
   * The place in the list is what `descriptionIndexes` points to, so an empty description stays as
   * `undefined` instead of being dropped.
   */
  descriptions: Record<string, (string | undefined)[] | undefined>
}

/**
 * `title.HW` becomes `vehicleRepair.lbl.depreciationCalculation.title.HW`.
 */
export const keyOf = (ending: string): string => `vehicleRepair.lbl.depreciationCalculation.${ending}`
export const textOf = (ending: string): string => message(keyOf(ending))

/**
 * The preselected option is found by number, so a value of "1.0" matches a `selected` of 1. An
 * option without a text of its own shows its value as a formatted number.
 */
const selectionOf = ({ id, algorithm, selected, options = [] }: DepreciationFactor): Markup =>
  select({
    id,
    class: `operator${algorithm}`,
    options: options.map(({ value, text }) => ({
      key: value,
      value: text ? textOf(`option.${text}`) : formatNumber(Number(value)),
      selected: Number(value) === Number(selected),
    })),
  })

/**
 * Options and descriptions are independent: a factor may bring either, both or neither. When two
 * factors share an id, the later one wins.
 */
export function createCombos({ faktors = [] }: DepreciationConstants): Combos {
  const combos: Combos = { selections: {}, descriptions: {} }
  for (const factor of faktors) {
    if (factor.options?.length) combos.selections[factor.id] = selectionOf(factor)
    if (factor.descriptions)
      combos.descriptions[factor.id] = factor.descriptions.map(({ description }) => description || undefined)
  }
  return combos
}

/**
 * The output carries the field's id and is what `CalculatorForm` reads; the range input has an id
 * of its own. The output is empty until the form fills it. An age slider starts at 1 although its
 * minimum is 0, and stays there when no age is known.
 */
const sliderOf = (
  { id, kind }: Field,
  slider: Slider,
  mark: string,
): Markup => markup`<input type="range" id="${slider.id}"
    min="${slider.min}" max="${slider.max}" step="${slider.step}" value="${kind === 'age' ? 1 : slider.min}">
  <output id="${id}" class="${mark}" for="${slider.id}"></output>`

function fieldOf(field: Field, method: DepreciationMethod, { selections }: Combos, currency: string): Markup {
  const { id, kind, label, slider } = field
  const mark = `operator${method}`
  const amount = markup`<input id="${id}" class="${mark}" inputmode="decimal" maxlength="15" autocomplete="off"><span>${currency}</span>`
  // A slider comes first, whatever the kind. A selection is looked up by the field's id, which
  // must therefore equal the id of its factor.
  const control = slider ? sliderOf(field, slider, mark) : kind === 'selection' ? selections[id] : amount
  return markup`<div class="depreciationField">
    <label for="${slider?.id ?? id}">${textOf(label)}</label>
    <div>${control}</div>
    ${slider?.description && markup`<p id="${slider.description.id}"></p>`}
  </div>`
}

/**
 * `servePanels` finds the panel by `div` and the method's name, and the buttons and the legend by
 * their classes. The legend must stay a direct child of the panel, because `displayLegend` looks
 * for the button inside the legend's parent.
 */
const panelOf = (
  method: DepreciationMethod,
  combos: Combos,
  currency: string,
): Markup => markup`<div id="div${method}" class="depreciationPanel">
  ${fields[method].map((field) => fieldOf(field, method, combos, currency))}
  <div class="depreciationButtons">
    <button type="button" class="webButton depreciationLegendButton" aria-expanded="false">${textOf('formula')}</button>
    <button type="button" class="webButton webButtonMain depreciationCompute">${textOf('compute')}</button>
  </div>
  <p class="legend" hidden>${textOf(`legend.${method}`)}</p>
</div>`

export function createHtml(combos: Combos, currency = '', isSample = false): Markup {
  // `servePanels` opens a section by its index in `depreciationMethods`, so the order must stay
  // the same.
  const sections = depreciationMethods.map((method) => ({
    title: textOf(`title.${method}`),
    content: panelOf(method, combos, currency),
  }))
  // The outcome lies outside the accordion: the methods share one result, and `selectedAlgorithm`
  // tells which of them gave it.
  return markup`<div class="depreciationMethods webFields">
      ${createAccordion('pnlDepreciationDialog', sections)}
      ${isSample && markup`<p class="depreciationNote">${textOf('samples')}</p>`}
    </div>
    <div class="depreciationOutcome">
      <label for="result">${textOf('label')}</label>
      <output id="selectedAlgorithm"></output>
      <input id="result" readonly placeholder="–"><span>${currency}</span>
    </div>`
}
