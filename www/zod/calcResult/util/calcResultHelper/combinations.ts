/** The positions that one position contains stand below it, folded away. */
import { createElement, markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { ResultBlock, ResultRow, ResultTree } from '../../model/records.ts'

/**
 * The key joins process number and repair code: "1234" and "E" look up "1234E". A row with a match
 * is copied with isCombi and followed by copies of its contained rows, which carry the same key in
 * forCombi. Other rows pass through as the same objects.
 */
export function addCombinationsToListData(listData: readonly ResultRow[], result: ResultTree): ResultRow[] {
  return listData.flatMap((row): ResultRow[] => {
    const key = row.processNoInternal && row.repairCodeInternal && `${row.processNoInternal}${row.repairCodeInternal}`
    const combination = key ? result.partCombinations?.[key] : undefined
    if (!key || !combination) return [row]
    return [{ ...row, isCombi: key }, ...combination.listData.map((contained) => ({ ...contained, forCombi: key }))]
  })
}

const expanded = new WeakMap<ResultBlock, ResultBlock>()

/** The same rows at every draw, since hosts know a ticked row by its identity. */
export function withCombinations(block: ResultBlock, result: ResultTree): ResultBlock {
  // Expanded once for each block object, so rows put into its listData later do not appear. The
  // weak map lets an entry go together with its block.
  if (!expanded.has(block))
    expanded.set(block, { ...block, listData: addCombinationsToListData(block.listData ?? [], result) })
  return expanded.get(block)!
}

export function combinationButton(key: string): HTMLElement {
  const button = createElement(
    markup`<button type="button" class="calcResultSmallBtn" id="toggleCombi_${key}" aria-expanded="false">${message('vehicleRepair.lbl.combinationDetails.show')}</button>`,
  )
  button.addEventListener('click', () => {
    // Looked up at the click, because the rows need not exist yet when the button is made.
    const rows = [...button.closest('tbody')!.rows].filter(({ dataset }) => dataset.forcombi === key)
    if (!rows[0]) return
    // The first row decides for all of them, so they fold and unfold together.
    const show = Boolean(rows[0].hidden)
    for (const row of rows) row.hidden = !show
    button.ariaExpanded = String(show)
    button.textContent = message(
      show ? 'vehicleRepair.lbl.combinationDetails.hide' : 'vehicleRepair.lbl.combinationDetails.show',
    )
  })
  return button
}
