/** The chapter of the offline communication client. */
import { markup, setMarkup } from '../../../global/markup.ts'
import { chapterBody, chapterCol, type ColumnRow, type InputEntry } from '../../../global/templates.ts'
import { message } from '../../../global/zavInstance.ts'
import { offlineEventNames, offlineEvents } from '../offlineEventsFormula.ts'
import { settingsTools } from '../settingsTools.ts'
import { data, settings } from './state.ts'

/**
 * The id serves as name too, unless the field brings its own, which is spread later. Further
 * entries share the row but not the id.
 */
const row = (key: string, id: string, field: InputEntry, ...more: InputEntry[]): ColumnRow => ({
  label: message(key),
  input: [{ id, name: id, ...field }, ...more],
})

/**
 * Leaves the page as it is when the client is not active or the chapter isn't there.
 */
export function renderZelkoraOffLinePanel(): void {
  const body = chapterBody('customer_offLineClientPanel')
  if (!data().isCommunicationClientActive || !body) return
  const { offLineClientZelkoraUrl: value, optionsOfflineClientPollingTime: options } = settings()
  const end = { tag: 'div', class: 'spanColumn' }
  const noVal = { key: '', value: message('common.lbl.pleaseSelect') }
  const address = { value, class: 'virtualKeyboard', inputmode: 'url', size: 50, maxlength: 500 }
  const polling = { tmpl: 'select', disabled: false, options, noVal }
  const connection = [
    row('mervalo.lbl.zelkoraUrl', 'inputOffLineClientZelkoraUrl', address, end),
    row('vehicleRepair.lbl.offlineClient.pollingTime', 'selectOfflineClientPollingTime', polling, end),
  ]
  // Label and id come from different sides of the event table: NewClaimOpen gets the label key
  // ending in newClaimOpened, but the box chkOfflineEventNewClaimOpen. A new event in that table
  // gets its row here without more code.
  const events = offlineEventNames.map((name) =>
    row(`vehicleRepair.lbl.${offlineEvents[name]}`, `chkOfflineEvent${name}`, { type: 'checkbox' }),
  )
  setMarkup(
    body,
    markup`<h3 class="subChapterTitle">${message('vehicleRepair.lbl.zelkoraUrl')}</h3>
      <div id="offLineClientUrlDetail">${chapterCol({ skipChapterColClass: true, rows: connection })}</div>
      <h3 class="subChapterTitle">${message('vehicleRepair.lbl.eventsToNotify')}</h3>
      <div id="offLineClientEventDetail">${chapterCol({ skipChapterColClass: true, rows: events })}</div>`,
  )
  // The boxes are ticked by id, so they must be in the page first. The value for ClaimClosed
  // stands under offlineEventClaimClosed; an event without a stored value is left unticked.
  for (const name of offlineEventNames)
    settingsTools.checkSelection(`chkOfflineEvent${name}`, settings()[`offlineEvent${name}`] ?? false)
}
