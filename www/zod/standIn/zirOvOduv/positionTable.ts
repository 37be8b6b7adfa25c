/** The table of all positions. A row stays in place while answers arrive, with what is being typed into it. */
import { numberOrNaN, readTypedHours } from '../../../shared/typedNumber.ts'
import { action, defineActions } from '../../global/actions.ts'
import { attribute, createElement, markup, type Markup } from '../../global/markup.ts'
import { notationOf } from '../../global/numbers.ts'
import { reportFailure } from '../../global/reportFailure.ts'
import { noticeRemover } from '../../global/statusPanel.ts'
import { isAbsent } from '../../global/values.ts'
import { colon, message } from '../../global/zavInstance.ts'
import { confirmLoss } from '../../zaziduvarureriv/util/dialogHelper/questions.ts'
import { eventCoordinator } from '../../zaziduvarureriv/controller/neighbours.ts'
import { asItCounts } from '../../zaziduvarureriv/controller/positionsController/italiaOverwrites.ts'
import { inputTypes } from '../../zaziduvarureriv/enum/inputTypes.ts'
import { configurationData } from '../../zaziduvarureriv/model/configurationData.ts'
import { positionsData } from '../../zaziduvarureriv/model/positionsData.ts'
import type { RepairPosition } from '../../zaziduvarureriv/model/records.ts'
import { selectablePartsData } from '../../zaziduvarureriv/model/selectablePartsData.ts'
import { removeWork, setTime, timeKinds } from './changes.ts'
import { codeName, element, text } from './state.ts'

/**
 * In hours, and itself still allowed.
 */
const longestTime = 999

/** Suppressed work is no work, and the Italian editors show their own entries. */
const unlisted: number[] = [inputTypes.REMOVED, inputTypes.ITALIA_POST_CALC]

/** The ids of the store change with every answer; what a position is stays. */
function positionsByKey(): Map<string, RepairPosition> {
  const found = new Map<string, RepairPosition>()
  const listed = positionsData.currentPositions.filter(({ type }) => !unlisted.includes(type))
  // Sorting comes before the keys are made, so that the order decides which of several equal
  // positions gets the plain key; the map also hands the rows over in this order.
  for (const position of listed.toSorted(positionsData.comparePositions)) {
    // Missing values leave an empty place: a graphical repair might give 1|6010||I, and a second
    // one like it 1|6010||I+.
    let key = [position.type, position.processNumber, position.processName, position.repairCode].join('|')
    while (found.has(key)) key += '+'
    found.set(key, position)
  }
  return found
}

/**
 * Searches the store anew at every call, so the caller gets the position with its present ids, or
 * undefined once it is gone.
 */
const positionAt = (inRow: Element) => positionsByKey().get(inRow.closest('tr')!.dataset.key!)

/** Of a pair, the name of the position's side. */
function nameOf({ processName, processNumber, zodInfo, partDesc }: RepairPosition): string {
  const part = selectablePartsData.partsByDvn[processNumber ?? 0]
  // When the part isn't loaded, the side is read from the first letter of `zodInfo`.
  const isRight = part ? part.dvnRight === Number(processNumber) : zodInfo?.startsWith('R')
  // The name for the left side stands before the @ and that for the right after it: 'Door
  // left@Door right' gives 'Door right' on the right. A name without @ is kept whole for both.
  const ofSide = (names: unknown): string =>
    String(names)
      .split('@')
      .at(isRight ? -1 : 0)!
  return [partDesc, processName || part?.desc || processNumber].filter(Boolean).map(ofSide).join(`${colon()} `)
}

/** Other ways to enter work are the dialog's. */
const hasTimeField = ({ type, repairCode, manualWorkTime }: RepairPosition): boolean =>
  type === inputTypes.GRAPHICAL &&
  ['E', 'I', 'A'].includes(repairCode ?? '') &&
  (manualWorkTime ?? 0) <= timeKinds.typed

/** Nobody lists how long a repair takes. In Italy it may have been entered in another dialog. */
const needsTime = (position: RepairPosition): boolean =>
  position.repairCode === 'I' && isAbsent(asItCounts(position).italiaTime)

/** In Italy the time of the other dialog counts, whatever was typed before it. */
function typedHours(position: RepairPosition): number | null {
  const { italiaTime, manualWorkTime, time } = asItCounts(position)
  // A time that was not typed gives null, so the field stays empty and shows its placeholder. A
  // typed 0 remains 0.
  return italiaTime ?? (manualWorkTime === timeKinds.typed ? time : null) ?? null
}

const isEditable = ({ type }: RepairPosition): boolean =>
  type === inputTypes.GRAPHICAL || type === inputTypes.MANUAL || type === inputTypes.IFL

function row(key: string, position: RepairPosition): Markup {
  const { readOnly } = configurationData
  const [name, remove] = [nameOf(position), message('mervalo.lbl.widget.remove')]
  const isGoodwill = position.type === inputTypes.OPEL_GOODWILL
  const work = codeName(isGoodwill ? 'goodwill' : (position.repairCode ?? ''))
  const isNeeded = needsTime(position)
  // The time is deliberately not part of the markup: `drawPositions` compares markup to reuse
  // rows, and `showTime` fills in the value afterwards. `required` makes an empty field match
  // :invalid, by which missing hours are found.
  const field = markup`<input class="componentTime" inputmode="decimal" placeholder="${text(isNeeded ? 'missingTime' : 'standardTime')}"
    aria-label="${name}, ${work}"${isNeeded && markup` required`}${readOnly && markup` readonly`}>`
  const hours = hasTimeField(position) ? field : isGoodwill && zavInstance.formatNumber(position.time)
  const edit = markup`<button type="button" class="webButton"${action('component.edit')}>${text('edit')}</button>`
  const removal = markup`<button type="button" class="webButton componentRemove" title="${remove}" aria-label="${remove}"${action('component.remove')}></button>`
  return markup`<tr data-key="${key}"><th scope="row">${name}<small>${work}</small></th><td${attribute('data-unit', hours ? message('mervalo.lbl.widget.hours') : null)}>${hours}</td>
    <td>${!readOnly && markup`<div>${isEditable(position) && edit}${removal}</div>`}</td></tr>`
}

/** Null for an empty field, not-a-number for what is no time. */
function hoursIn({ value }: HTMLInputElement): number | null {
  const hours = numberOrNaN(readTypedHours(value, notationOf(), { decimals: 2 }))
  // The range check also turns a negative number into not-a-number, and 1000 as well; null passes
  // through as an empty field.
  return hours === null || (hours >= 0 && hours <= longestTime) ? hours : Number.NaN
}

/**
 * Unreadable input is known by the class that `takeTime` sets, a missing time by `required`. Rows
 * hidden by the search count as well. Read-only fields are exempt from the browser's validation,
 * so their missing hours don't.
 */
const fieldsWithoutTime = () => [...element('Rows').querySelectorAll<HTMLInputElement>('.error, :invalid')]

/** The total is none then. */
export const lacksTimes = (): boolean => fieldsWithoutTime().length > 0

let removeNotice = (): void => {}
/**
 * The notice stays whole until the last field is in order; it does not shrink entry by entry.
 */
const removeMetRequest = (): void => void (lacksTimes() || removeNotice())

export function takeTime(field: HTMLInputElement): void {
  const [position, hours] = [positionAt(field), hoursIn(field)]
  // Has to be set before the notice is looked at, because `lacksTimes` counts this class.
  field.classList.toggle('error', Number.isNaN(hours))
  removeMetRequest()
  // Unreadable input leaves the stored time as it was. Comparing with the time that counts avoids
  // storing the same hours again, while null is passed on to clear a time.
  if (position && !Number.isNaN(hours) && hours !== typedHours(position)) setTime(position, hours)
}

/** Says which fields hold no time; false when there are any. */
export function checkTimes(): boolean {
  const wrong = fieldsWithoutTime()
  // Also before a new notice, so that repeated checks don't pile them up.
  removeNotice()
  if (wrong.length === 0) return true
  zavInstance.showValidationErrors(
    null,
    wrong.map(({ ariaLabel, required }) => text(required ? 'wrongRepairTime' : 'wrongTime', ariaLabel!)),
  )
  // Fetched right after showing, so that it belongs to this notice and not to a later one.
  removeNotice = noticeRemover()
  return false
}

function showTime(field: HTMLInputElement, position: RepairPosition): void {
  const hours = typedHours(position)
  // Leaves alone the field being typed in, one marked as wrong, and one whose text already means
  // the same hours, such as 1,80 for 1.8.
  if (field === document.activeElement || field.matches('.error') || hoursIn(field) === hours) return
  field.value = hours === null ? '' : zavInstance.formatNumber(hours)
}

/**
 * The markup each row was made from. Held weakly, so rows taken out of the table can be forgotten.
 */
const drawnAs = new WeakMap<Element, string>()

/**
 * Rows with unchanged markup are reused with their input and focus; others are made anew. Rows no
 * longer wanted go first, then the rest are put in order.
 */
export function drawPositions(): void {
  const body = element<HTMLTableSectionElement>('Rows')
  const existing = new Map([...body.rows].map((drawn) => [drawnAs.get(drawn), drawn]))
  const wanted = element<HTMLInputElement>('Search').value.trim().toLowerCase()
  const rows = [...positionsByKey()].map(([key, position]) => {
    const source = row(key, position)
    const drawn = existing.get(String(source)) ?? createElement<HTMLTableRowElement>(source)
    drawnAs.set(drawn, String(source))
    // An empty search is contained in every name and so hides nothing. Rows that don't match stay
    // in the table, just hidden.
    drawn.hidden = !nameOf(position).toLowerCase().includes(wanted)
    const field = drawn.querySelector('input')
    if (field) showTime(field, position)
    return drawn
  })
  // `body.rows` is live, so the loop runs over a copy; removing from the live list would skip
  // rows.
  for (const drawn of [...body.rows]) if (!rows.includes(drawn)) drawn.remove()
  // Only a row in the wrong place is moved, since moving an element costs it the focus. With A and
  // C drawn and A, B, C wanted, B goes in before C and nothing else moves.
  for (const [index, drawn] of rows.entries())
    if (body.rows[index] !== drawn) body.insertBefore(drawn, body.rows[index] ?? null)
  const hint = element('Empty')
  // Also shown for an empty table, where no row is visible; the text then tells the two cases
  // apart.
  hint.hidden = rows.some(({ hidden }) => !hidden)
  hint.textContent = text(rows.length > 0 ? 'noMatch' : 'noPositions')
  // Last, when removed rows are gone: a repair that lacked its hours may have taken the reason for
  // the notice with it.
  removeMetRequest()
}

function askToRemove(button: Element): void {
  function remove(): void {
    // Looked up on confirmation, not on the click, as answers may have renewed the ids meanwhile.
    // This works even if the row has left the table, because the button is still inside it.
    const position = positionAt(button)
    if (position) removeWork(position)
  }
  const texts = 'mervalo.lbl.component'
  confirmLoss(`${texts}.removeTitle`, `${texts}.removeQuestion`, remove, 'mervalo.lbl.widget.remove')
}

/** The dialog needs the data of the part, which come with its group. */
export function serveRows(showPart: (dvn: number) => Promise<void>): void {
  async function edit(button: Element): Promise<void> {
    const { type, processNumber } = positionAt(button)!
    if (type === inputTypes.GRAPHICAL && processNumber) await showPart(processNumber)
    // Looked up a second time because loading the group takes a while; if the position has gone by
    // then, no dialog opens.
    const position = positionAt(button)
    if (position) eventCoordinator().showEditDialog(position)
  }
  defineActions({
    'component.edit': (_, call) => edit(call.element).catch(reportFailure),
    'component.remove': (_, call) => askToRemove(call.element),
  })
}
