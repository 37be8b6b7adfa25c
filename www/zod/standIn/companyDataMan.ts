/** Stand-in for the administration of a company's predefined manual positions: one list. */
import { createElement, markup, type Markup } from '../global/markup.ts'
import { message } from '../global/zavInstance.ts'
import { openFormDialog } from './formDialog.ts'
import type { PredefinedPosition } from './records.ts'

const componentName = 'standIn.companyDataMan'
const codes = ['A', 'I', 'L'] as const

const text = (name: string): string => message(`mervalo.lbl.widget.${name}`)

const row = ({ desc = '', rc, time }: Partial<PredefinedPosition> = {}): Markup => markup`<tr>
  <td><input name="desc" value="${desc}" maxlength="100" pattern=".*\\S.*" required aria-label="${text('description')}"></td>
  <td><select name="rc" aria-label="${text('work')}">${codes.map(
    (code) => markup`<option value="${code}"${code === rc && markup` selected`}>${text(`work${code}`)}</option>`,
  )}</select></td>
  <td><input name="time" type="number" value="${time}" min="0" max="999" step="0.01" required aria-label="${text('hours')}"></td>
  <td><button type="button" class="webButton" name="remove">${text('remove')}</button></td>
</tr>`

function positionsIn(form: HTMLFormElement): PredefinedPosition[] {
  const values = new FormData(form)
  const [codesOfRows, times] = [values.getAll('rc'), values.getAll('time')]
  return values.getAll('desc').map((desc, index) => ({
    desc: String(desc).trim(),
    rc: codesOfRows[index] as PredefinedPosition['rc'],
    time: Number(times[index]),
  }))
}

export const companyDataMan = {
  /** The dialog finds the full-screen element by itself. */
  async showDialog(_selected: null, _fullScreenElement: Element | null, closeCallback?: () => void): Promise<void> {
    const positions = await zavInstance.ajaxCall<PredefinedPosition[]>({ componentName, action: 'getPositions' })
    const { content } = openFormDialog({
      title: message('vehicleRepair.lbl.masterData'),
      fields: markup`<table>
          <thead><tr>${['description', 'work', 'hours'].map((name) => markup`<th scope="col">${text(name)}</th>`)}<td></td></tr></thead>
          <tbody>${positions.map((position) => row(position))}</tbody>
        </table>
        <button type="button" class="webButton" name="add">${text('add')}</button>`,
      confirm: (form) =>
        zavInstance.ajaxCall(
          { componentName, action: 'savePositions', positions: JSON.stringify(positionsIn(form)) },
          { type: 'POST' },
        ),
      onClose: closeCallback,
    })
    content.addEventListener('click', ({ target }) => {
      const button = (target as Element).closest('button')
      if (button?.name === 'remove') button.closest('tr')!.remove()
      if (button?.name !== 'add') return
      const added = content.querySelector('tbody')!.appendChild(createElement(row()))
      added.querySelector('input')!.focus()
    })
  },
}
