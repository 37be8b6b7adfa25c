import '../../css/queries.css'
import { openDialog } from '../../../global/dialog.ts'
import { createElement, markup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import type { Maybe } from '../../model/records.ts'
import { formattingHelper } from '../../util/formattingHelper.ts'
import { confirmLoss } from '../../util/dialogHelper/questions.ts'

const button = (id: string, label: string): Markup =>
  markup`<p><button type="button" id="${id}" class="zidAdButton zidAdSubDlgBtn">${message(label)}</button></p>`

/** Asks what becomes of input with errors, which may be impossible to dismiss. Closing the question leads back to the input. */
export function askAboutErrors(errors: string[], dismiss: Maybe<() => void>, backToInput?: () => void): void {
  const text = dismiss ? 'vehicleRepair.lbl.positions.submit.errors' : 'vehicleRepair.lbl.positions.errors'
  const content = createElement(
    markup`<div class="saveConfDialog"><p>${message(text)}</p>${errors.map((error) => markup`<p class="inputErrors">${error}</p>`)}${
      dismiss && button('zidAdSubDlgUndo', 'vehicleRepair.lbl.positions.dismiss')
    }${button('zidAdSubDlgClose', 'vehicleRepair.lbl.positions.backToInput')}</div>`,
  )
  let decision = backToInput
  const dialog = openDialog({
    content,
    title: message('zozavarudu.lbl.error.title'),
    resizable: false,
    close: () => decision?.(),
  })
  content.querySelector('#zidAdSubDlgClose')!.addEventListener('click', () => dialog.close())
  content.querySelector('#zidAdSubDlgUndo')?.addEventListener('click', () => {
    decision = dismiss!
    dialog.close()
  })
}

const removal = 'zozavarudu.lbl.confirmMessage.constructionGroup'

/** Asks before all positions of a group are removed. The page behind may show another group, so the question names it. */
export function confirmRemoval(group: string, remove: () => void): void {
  const text = formattingHelper.formatMessage(`${removal}.deselectAllInGroupMessage`, [group])
  confirmLoss(`${removal}.deselectAllInGroupTitle`, `*${text}`, remove)
}

/** Asks before the phone drops what was entered since the last save. What the server has already stays. */
export function confirmDiscard(discard: () => void, sent: { rates?: boolean; equipment?: boolean } = {}): void {
  const texts = ['text', sent.rates && 'ratesStay', sent.equipment && 'equipmentStays'].filter(Boolean)
  const text = texts.map((name) => message(`tamberil.discard.${name}`)).join(' ')
  confirmLoss('tamberil.discard.title', `*${text}`, discard, 'zozavarudu.lbl.toolbar.discard')
}
