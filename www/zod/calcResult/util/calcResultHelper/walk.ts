/** Walks through the layout and draws the blocks of a result. Everything is appended; nothing is cleared. */
import { createElement, markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { calculationResultLayoutData } from '../../model/calculationResultLayoutData.ts'
import type { BlockLayout, ResultBlock, ResultData, ResultTree } from '../../model/records.ts'
import { asBlock, blockAt, currentTypeOf, isShown, treeOf } from './blocks.ts'
import { renderer } from './state.ts'
import { renderTable } from './table.ts'
import { formatText, STYLE_PARAGRAPH } from './text.ts'

const { structure } = calculationResultLayoutData

const wholeResult = ['CalculationResult']
/**
 * The blocks of each filter in the order in which they are drawn. A name is both the path in the
 * result and the key in `structure`. A filter without an entry, such as `complete`, gets the whole
 * result.
 */
const blocksByFilter: Record<string, string[] | undefined> = {
  spares: ['Parts', 'Summary.Parts', 'Summary.Wear', 'DeductibleParts', 'SummaryAdjustments'],
  addCosts: ['AdditionalCosts', 'Summary.AdditionalCosts', 'SummaryAdjustments'],
  work: ['Work', 'Summary.Work', 'SummaryAdjustments'],
  lacquer: ['Lacquer', 'Summary.Lacquer', 'SummaryAdjustments'],
  surchDisc: ['SurchargesAndDiscounts', 'Summary.SurchargesDiscounts'],
  risk: ['RiskExtension'],
  ext: ['PossibleExtension'],
  sum: ['Summary', 'Discounts', 'DiscountsQuinto', 'DeductibleParts', 'SummaryAdjustments'],
}

/**
 * Demands at least one character between the marks, so `||` is not taken for a reference to a
 * layout with an empty name.
 */
const isEnclosed = (text: string, opening: string, closing: string): boolean =>
  text.length > 2 && text.startsWith(opening) && text.endsWith(closing)
/**
 * A single `=` begins a title of the block; `==` is the mark for a subtitle, which `formatText`
 * handles within a paragraph.
 */
const beginsAsTitle = (text: string): boolean => /^=(?!=)/.test(text)
/**
 * The whole result has the name null, so its children get plain names such as `Summary`, and
 * theirs become `Summary.Work`.
 */
const joined = (parent: string | null, name: string): string => (parent ? `${parent}.${name}` : name)

export function renderNoValidPositions(element: Element): void {
  const text = message('vehicleRepair.lbl.calculationResult.warning.noValidPositions')
  element.append(createElement(markup`<div class="calcResultWarning">${text}</div>`))
}

/** Without `blocks` those of the current filter, without `type` the current one. */
export function renderResult(
  element: Element,
  data: ResultData,
  blocks?: string | readonly string[] | null,
  type?: string | null,
  withTitle?: boolean | null,
): void {
  // `hasCalcResult` has to be false to count; when it is missing, the tree is still looked for.
  const result = data.hasCalcResult === false ? undefined : treeOf(data, type ?? currentTypeOf(data))
  if (!result) {
    if (!data.messages?.length) renderNoValidPositions(element)
    return
  }
  // Blocks that are passed win over the filter, and an unknown filter ends at the whole result.
  // `flat` makes one name and a list of names equal: the filter `work` gives `Work`,
  // `Summary.Work` and `SummaryAdjustments`.
  const names = [blocks ?? blocksByFilter[(renderer.currentFilter ??= 'complete')] ?? wholeResult].flat()
  // Written into the result tree itself, so that whatever is handed `result` during the drawing
  // can reach the equipment.
  if (data.equipment) result._equipment = data.equipment
  for (const name of names) {
    const isWhole = name === 'CalculationResult'
    // `Protocol` has a layout of its own but no block of that name is looked up: it draws from the
    // whole tree.
    const block = isWhole || name === 'Protocol' ? result : blockAt(result, name.split('.'))
    const [layout, blockName] = [structure[name], isWhole ? null : name]
    // A missing layout is logged and skipped, so the remaining blocks still appear.
    if (!layout) console.log(`Missing layout data for ${name}`)
    else if (isShown(block))
      renderBlock(element, { name: blockName, layoutReference: blockName, layout, withTitle }, result, block)
  }
}

/** The totals alone, to stand above a long result. */
export function renderTotals(element: Element, data: ResultData): void {
  const name = 'Summary.Totals'
  const result = treeOf(data)
  const block = blockAt(result, name.split('.'))
  // A copy, because `structure` is shared: setting the style on the original would change the
  // totals within the result too.
  const layout = { ...structure[name], style: 'calcResultTotalsFirst' }
  if (result && isShown(block)) renderBlock(element, { name, layoutReference: name, layout }, result, block)
}

type Special = (element: Element, result: ResultTree, data: ResultBlock) => void

function renderSpecial(name: string, ...args: Parameters<Special>): void {
  // Looked up by name at the moment of drawing, so a function put on `renderer` later is found as
  // well. It is called without `renderer` as its `this`.
  const draw: unknown = Reflect.get(renderer, name)
  if (typeof draw === 'function') (draw as Special)(...args)
  else console.log(`The result renderer has no function ${name}`)
}

/** Where a block stands: its name, and that of its layout where it differs. */
interface Position {
  name: string | null
  layoutReference: string | null
}

interface Drawing extends Position {
  layout: BlockLayout
  withTitle?: boolean | null
}

/**
 * Draws in a fixed order: the special function, then the children, then the table if no child has
 * placed it. A child is a table (`||` or `|Name|`), a block (`[Name]`) or else a text. `withTitle`
 * affects the titles of this block alone, as `renderSubBlock` doesn't pass it on.
 */
export function renderBlock(element: Element, drawing: Drawing, result: ResultTree, data: ResultBlock): void {
  const { name, layout, withTitle } = drawing
  const target = layout.style
    ? element.appendChild(createElement(markup`<div class="${layout.style}"></div>`))
    : element
  if (layout.special) renderSpecial(layout.special, target, result, data)
  let hasTable = false
  for (const child of layout.children ?? []) {
    if (child === '||' || isEnclosed(child, '|', '|')) {
      // `||` places the block's own table here, while `|Name|` takes the columns from the layout
      // of that name and keeps the data of this block.
      const columns = child === '||' ? layout : structure[child.slice(1, -1)]
      if (columns?.table) renderTable(target, { name, layout, columnsLayout: columns }, result, data)
      // Set even when the named layout has no table, so the block's own one is not added at the
      // end instead.
      hasTable = true
    } else if (isEnclosed(child, '[', ']')) renderSubBlock(target, child, drawing, result, data)
    else if (withTitle !== false || !beginsAsTitle(child)) renderElement(target, child, result, data, name)
  }
  if (!hasTable && layout.table) renderTable(target, { name, layout, columnsLayout: layout }, result, data)
  // A wrapper that stayed empty would still show its style. The check spares `element`, which
  // belongs to the caller.
  if (target !== element && !target.hasChildNodes()) target.remove()
}

/** `text` is "[Name]" or "[Name:Layout]"; the name "." stands for the block itself. */
export function renderSubBlock(
  element: Element,
  text: string,
  { name: parentName, layoutReference: parentReference }: Position,
  result: ResultTree,
  parent: ResultBlock,
): void {
  // `[Parts:Common]` gives the member `Parts` and the layout `Common`; `[Parts]` leaves the layout
  // undefined.
  const [, member = '', named] = /^\[([^:]*)(?::(.*))?\]$/.exec(text) ?? []
  // A layout name with a dot is a full key. One without is sought below the parent's name:
  // `Common` within `Summary` becomes `Summary.Common`.
  const namedKey = named?.includes('.') ? named : named && joined(parentName, named)
  // Without a named layout the search goes on below the layout of the parent, not below its name.
  // If a block `Glass` borrows the layout `Parts`, its child `[Common]` is called `Glass.Common`
  // but drawn by `Parts.Common`.
  const key = namedKey || joined(parentReference ?? parentName, member)
  const name = member === '.' ? parentName : joined(parentName, member)
  const layout = structure[key]
  // A member may also be stored under its name with `List` added. A single block and a list are
  // then treated alike, and every entry that is shown is drawn with the same name and layout.
  const blocks = member === '.' ? parent : (parent[member] ?? parent[`${member}List`])
  for (const block of [blocks].flat().map(asBlock)) {
    if (!layout) console.log(`Missing layout data for ${name}/${key}`)
    else if (isShown(block)) renderBlock(element, { name, layoutReference: key, layout }, result, block)
  }
}

export function renderElement(
  element: Element,
  text: string,
  result: ResultTree,
  data: ResultBlock,
  name: string | null,
): void {
  // `=Parts=` becomes the title `Parts`. A text that lacks the closing mark stays a paragraph and
  // keeps its `=`.
  const isTitle = beginsAsTitle(text) && isEnclosed(text, '=', '=')
  const content = formatText(isTitle ? text.slice(1, -1) : text, result, data, STYLE_PARAGRAPH, { blockName: name })
  // Null means that none of the text's values is filled, so no empty paragraph or title is left on
  // the page.
  if (!content) return
  element.append(
    createElement(
      isTitle
        ? markup`<div class="calcResultBlockTitle" role="heading" aria-level="2">${content}</div>`
        : markup`<div class="calcResultParagraph">${content}</div>`,
    ),
  )
}
