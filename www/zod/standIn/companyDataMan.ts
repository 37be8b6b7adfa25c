/** Stand-in for the administration of a company's predefined manual positions: one list. */
import { createElement, markup, type Markup } from '../global/markup.ts'
import { message } from '../global/zavInstance.ts'
import { openFormDialog } from './formDialog.ts'
import type { PredefinedPosition } from './records.ts'

const componentName = 'standIn.companyDataMan'
/**
 * Each code is the value of an option and also the end of its label's key: `A` is shown with
 * `mervalo.lbl.widget.workA`.
 */
const codes = ['A', 'I', 'L'] as const

const text = (name: string): string => message(`mervalo.lbl.widget.${name}`)
const materialTitle = (): string => message('mervalo.lbl.repairWageLacquerMaterialTitle')

/**
 * Called without a position, it makes the row for a new one: no option is marked, so the browser
 * selects the first, `A`, and the material price is disabled. The pattern demands a character that
 * isn't blank, since `required` alone would accept spaces, which `positionIn` trims away.
 */
const row = ({ desc = '', rc, time, priceLacquer }: Partial<PredefinedPosition> = {}): Markup => markup`<tr>
  <td><input name="desc" value="${desc}" maxlength="100" pattern=".*\\S.*" required aria-label="${text('description')}"></td>
  <td><select name="rc" aria-label="${text('work')}">${codes.map(
    (code) => markup`<option value="${code}"${code === rc && markup` selected`}>${text(`work${code}`)}</option>`,
  )}</select></td>
  <td><input name="time" type="number" value="${time}" min="0" max="999" step="0.01" required aria-label="${text('hours')}"></td>
  <td data-title="${materialTitle()}"><input name="priceLacquer" type="number" value="${priceLacquer}" min="0" max="99999" step="0.01" aria-label="${materialTitle()}"${rc !== 'L' && markup` disabled`}></td>
  <td><button type="button" class="webButton" name="remove">${text('remove')}</button></td>
</tr>`

const fieldIn = (element: Element, name: string) =>
  element.querySelector<HTMLInputElement | HTMLSelectElement>(`[name="${name}"]`)!

/**
 * A disabled material price is left out of the position altogether. One that is enabled but blank
 * is sent as 0, because `Number('')` is 0.
 */
const positionIn = (line: Element): PredefinedPosition => {
  const priceLacquer = fieldIn(line, 'priceLacquer')
  return {
    desc: fieldIn(line, 'desc').value.trim(),
    rc: fieldIn(line, 'rc').value as PredefinedPosition['rc'],
    time: Number(fieldIn(line, 'time').value),
    ...(!priceLacquer.disabled && { priceLacquer: Number(priceLacquer.value) }),
  }
}

/**
 * Reads every row in the order of the table. The whole list is sent on saving, so a removed
 * position is simply absent from it.
 */
const positionsIn = (form: HTMLFormElement): PredefinedPosition[] =>
  [...form.querySelectorAll('tbody tr')].map(positionIn)

export const companyDataMan = {
  /** The dialog finds the full-screen element by itself. */
  async showDialog(_selected: null, _fullScreenElement: Element | null, closeCallback?: () => void): Promise<void> {
    // Fetched before the dialog opens. If this fails, the promise rejects, no dialog appears and
    // `closeCallback` isn't called.
    const positions = await zavInstance.ajaxCall<PredefinedPosition[]>({ componentName, action: 'getPositions' })
    const { content } = openFormDialog({
      title: message('vehicleRepair.lbl.masterData'),
      fields: markup`<table>
          <thead><tr>${[...['description', 'work', 'hours'].map(text), materialTitle()].map((title) => markup`<th scope="col">${title}</th>`)}<td></td></tr></thead>
          <tbody>${positions.map((position) => row(position))}</tbody>
        </table>
        <button type="button" class="webButton" name="add">${text('add')}</button>`,
      // Additions, changes and removals exist only in the form until this request sends them.
      confirm: (form) =>
        zavInstance.ajaxCall(
          { componentName, action: 'savePositions', positions: JSON.stringify(positionsIn(form)) },
          { type: 'POST' },
        ),
      onClose: closeCallback,
    })
    // Listening on the content covers rows that are added later. Disabling keeps the typed price,
    // so switching from `L` to another work and back brings it up again.
    content.addEventListener('change', ({ target }) => {
      const field = target as HTMLSelectElement
      // Only painting takes material.
      if (field.name === 'rc')
        (fieldIn(field.closest('tr')!, 'priceLacquer') as HTMLInputElement).disabled = field.value !== 'L'
    })
    content.addEventListener('click', ({ target }) => {
      // One listener serves the buttons of all rows and the one for adding; clicks beside a button
      // find none and end here without effect.
      const button = (target as Element).closest('button')
      if (button?.name === 'remove') button.closest('tr')!.remove()
      if (button?.name !== 'add') return
      // The new row goes to the end of the table, and the cursor into its description, the first
      // input of the row.
      const added = content.querySelector('tbody')!.appendChild(createElement(row()))
      added.querySelector('input')!.focus()
    })
  },
}
