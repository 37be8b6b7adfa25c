/** The frame of the small settings dialogs: a column of check boxes, with OK and Cancel. */
import '../css/checkList.css'
import type { Dialog } from '../../global/dialog.ts'
import { createElement, markup, type Markup } from '../../global/markup.ts'
import { message } from '../../global/zavInstance.ts'
import { dialogHelper } from '../util/dialogHelper.ts'
import { inputHelper } from '../util/inputHelper.ts'

interface CheckListOptions<Id extends string> {
  /** Message key, as are the labels. */
  title: string
  /** On the web, with a mouse. */
  height: number
  entries: { id: Id; label: string; isChecked: boolean }[]
  /** Stands below the boxes. */
  more?: Markup | false
  save(): boolean
}

export interface CheckList<Id extends string> {
  dialog: Dialog
  /** For each box that is shown, whether it is ticked. */
  read(): Partial<Record<Id, boolean>>
}

/** Of a line for fingers, and of all that stands around the lines. */
const [touchLine, frameHeight] = [44, 150]

const boxOf = (id: string): string => `zidAdCheck_${id}`

export function openCheckList<Id extends string>(options: CheckListOptions<Id>): CheckList<Id> {
  const { title, height, entries, more, save } = options
  const rows = entries.map(({ id, label, isChecked }) =>
    inputHelper.createCheckbox(boxOf(id), label, { checked: isChecked }),
  )
  const tallest = matchMedia('(pointer: fine)').matches
    ? height
    : Math.max(height, rows.length * touchLine + frameHeight)
  const dialog = dialogHelper.openSized(
    {
      content: createElement(markup`<div class="zidAdCheckList">${rows}${more}</div>`),
      title: message(title),
      buttons: [
        { id: 'btnCheckListCancel', class: 'btn_cancel btn32px', click: (opened) => opened.close() },
        { id: 'btnCheckListOK', class: 'btn_ok btn32px', click: (opened) => save() && opened.close() },
      ],
    },
    [270, tallest, 270, null],
  )
  return {
    dialog,
    read() {
      const ticks = {}
      for (const { id } of entries) inputHelper.submitCheckbox(ticks, boxOf(id), id)
      return ticks
    },
  }
}
