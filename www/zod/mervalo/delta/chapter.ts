/** The controls of the update task and its protocol. */
import { action } from '../../global/actions.ts'
import { markup, setMarkup } from '../../global/markup.ts'
import { chapterBody, chapterCol, type InputEntry } from '../../global/templates.ts'
import { dateField } from '../../global/widgets/dateField.ts'
import { createGrid } from '../../global/widgets/grid.ts'
import { message } from '../../global/zavInstance.ts'
import type { ProtocolRow } from './records.ts'

export const text = (name: string): string => message(`vehicleRepair.lbl.deltaupdate.${name}`)
/**
 * Null until renderDeltaChapter has drawn the field; the exclamation mark only quiets the type
 * checker, and using the result then throws.
 */
export const input = (id: string) => document.querySelector<HTMLInputElement>(`#${id}`)!

/**
 * Shared by the time picker and the timeOfDay rule, so that a picked time also passes the check.
 */
export const timeFormat = 'HH:mm'

/**
 * The command must be a key of the commands in deltaUpdateTask.ts, where deltaUpdate.run looks it
 * up.
 */
const button = (id: string, caption: string, command: string) =>
  markup`<button type="button" id="${id}" class="webButton"${action('deltaUpdate.run', command)}>${text(caption)}</button>`

const box = (id: string, value: string): InputEntry => ({ type: 'checkbox', id, name: id, value })

const field = (id: string, label: string): InputEntry => ({
  html: markup`<span class="deltaField"><input type="text" id="${id}" name="${id}" class="virtualKeyboard" data-keyboard-layout="custom-float"
    inputmode="numeric" maxlength="10" size="8"><label for="${id}">${text(label)}</label></span>`,
})

/**
 * Disabled fields are left out of FormData, so doSave sends neither under its own name while the
 * import is off.
 */
export function checkAutomatic(): void {
  const isOff = !input('rbsAutomaticImport').checked
  for (const own of [input('deltaTime'), input('deltaInterval')]) {
    own.disabled = isOff
    own.classList.toggle('ignoreValid', isOff)
  }
}

/**
 * Fills only an empty field; an entered "0" is a non-empty string and stays.
 */
export function changeDefaultInterval(): void {
  input('deltaInterval').value ||= '0'
}

/**
 * Has to run before the list, the bottom button and the date picker are set up, as they look up
 * elements drawn here.
 */
export function renderDeltaChapter(): void {
  const rows = [
    { label: text('checkPrices'), input: [box('rbsCheckPrices', 'M')] },
    {
      label: text('automaticImport'),
      input: [box('rbsAutomaticImport', 'A'), field('deltaTime', 'hours'), field('deltaInterval', 'minutes')],
    },
  ]
  setMarkup(
    chapterBody('pnlDeltaUpdate')!,
    markup`<div id="pnlDeltaUpdateConfig"><h3>${text('header')}</h3></div>
      <div id="pnlDeltaUpdateColLeft">${chapterCol({ rows })}
        <p>${button('btnDeltaUpdate', 'update', 'updateSpareParts')}${button('btnDeltaCheck', 'check', 'checkSpareParts')}</p>
      </div>
      <div id="pnlDeltaUpdateList"><table id="tblDeltaUpdateHistory"></table></div>
      <div id="pnlDeltaUpdateBottom"></div>`,
  )
  input('rbsAutomaticImport').addEventListener('click', checkAutomatic)
  // Raised when an entry is finished, not while typing and not by code, which is why showEntries
  // calls changeDefaultInterval itself.
  input('deltaInterval').addEventListener('change', changeDefaultInterval)
}

/**
 * The order here is the order of the columns, and five columns of 20% fill the table. The Record
 * type demands a title for each field of a row.
 */
const titles: Record<keyof ProtocolRow, string> = {
  deltaHerstell: 'herstell',
  deltaPreisdatum: 'preisdatum',
  deltaVersion: 'version',
  deltaStatus: 'status',
  deltaDatabaseVersion: 'dataStatus',
}

export function renderDeltaProtocolList(rows: ProtocolRow[]): void {
  createGrid(document.querySelector<HTMLTableElement>('#tblDeltaUpdateHistory')!, {
    rows,
    columns: Object.entries(titles).map(([data, title]) => ({
      data,
      title: text(title),
      width: '20%',
      className: 'dt-center',
    })),
    ordering: false,
    emptyText: text('noFiles'),
  })
}

export const renderDeltaBottom = (): void =>
  setMarkup(document.getElementById('pnlDeltaUpdateBottom')!, button('btnDeltaDelete', 'delete', 'deleteProtocol'))

export const initDatePicker = (): void =>
  void dateField(input('deltaTime'), { format: timeFormat, nowText: text('currentTime') })
