/** A file of its own, so that the library is loaded when a calendar first opens. */
import AirDatepicker, { type AirDatepickerLocale } from 'air-datepicker'
import 'air-datepicker/air-datepicker.css'
import './calendar.css'
import { escapeMarkup, markup, setMarkup } from '../../markup.ts'
import { message } from '../../zavInstance.ts'

export type DateKind = 'date' | 'month' | 'time'

interface CalendarOptions {
  kind: DateKind
  date: Date | null
  minDate?: Date
  maxDate?: Date
  nowText?: string
  /**
   * For a time of day this may be called repeatedly before onDone; a day or a month is told once
   * and ends the choice.
   */
  onSelect(date: Date): void
  onDone(): void
}

function localeOf(language: string): Partial<AirDatepickerLocale> {
  // The position in each list matters: the library counts days from Sunday as 0 and months from
  // January as 0.
  const names = (count: number, dateOf: (index: number) => Date, options: Intl.DateTimeFormatOptions): string[] =>
    Array.from({ length: count }, (_, index) => dateOf(index).toLocaleDateString(language, options))
  // That year began on a Sunday.
  const days = (weekday: 'long' | 'short') => names(7, (index) => new Date(2023, 0, 1 + index), { weekday })
  const months = (month: 'long' | 'short') => names(12, (index) => new Date(2023, index), { month })
  return {
    days: days('long'),
    daysShort: days('short'),
    daysMin: days('short'),
    months: months('long'),
    monthsShort: months('short'),
    dateFormat: 'dd MMMM yyyy',
    timeFormat: 'HH:mm',
    firstDay: 1,
  }
}

/**
 * With the months as the lowest view, a tap on a month chooses it instead of opening its days.
 */
const kinds = {
  date: {},
  month: { view: 'months', minView: 'months' },
  time: { timepicker: true, onlyTimepicker: true },
} as const

/** Draws the calendar into an element of the page and gives it the cursor. Gives what takes it away. */
export function drawCalendar(
  element: HTMLElement,
  { kind, date, minDate, maxDate, nowText, onSelect, onDone }: CalendarOptions,
): () => void {
  // The library takes the arrow keys from an input only.
  setMarkup(element, markup`<input class="calendarKeys" readonly inputmode="none" aria-label="${element.ariaLabel}">`)
  const keys = element.querySelector('input')!
  const isOffered = date && !(minDate && date < minDate) && !(maxDate && date > maxDate)
  // The given date, or now, moved into the limits: with none given and a maxDate of 20 March 2024,
  // a later today gives 20 March. A missing limit counts as infinite.
  const start = new Date(Math.max(Math.min(+(date ?? new Date()), +(maxDate ?? Infinity)), +(minDate ?? -Infinity)))
  const timeButton = (text: string, timeOf: () => Date) => ({
    content: escapeMarkup(text),
    attrs: { type: 'button' },
    onClick() {
      onSelect(timeOf())
      onDone()
    },
  })
  const picker = new AirDatepicker(keys, {
    ...kinds[kind],
    inline: true,
    locale: localeOf(document.documentElement.lang || 'en'),
    navTitles: { days: 'MMMM yyyy' },
    startDate: start,
    minDate: minDate ?? '',
    maxDate: maxDate ?? '',
    toggleSelected: false,
    fixedHeight: true,
    buttons: kind === 'time' && [
      ...(nowText ? [timeButton(nowText, () => new Date())] : []),
      timeButton(message('common.btn.ok'), (): Date => picker.selectedDates[0] ?? start),
    ],
    onSelect({ date: chosen }) {
      // The picker is destroyed a little after its element is removed, so a choice told in between
      // is dropped. The library also reports an emptied selection, which is no Date.
      if (!(chosen instanceof Date) || !element.isConnected) return
      onSelect(chosen)
      if (kind !== 'time') onDone()
    },
  })
  // Silent, as opening must not count as choosing. A day outside the limits is not marked, though
  // the calendar still opens near it; a time is always set, so that the sliders start from it.
  if (isOffered || kind === 'time') void picker.selectDate(start, { silent: true, updateTime: true })
  // The calendar's own inputs would otherwise be heard by the page as edits of its form.
  for (const name of ['input', 'change']) element.addEventListener(name, (event) => event.stopPropagation())
  // Keeps the focus on the input that takes the arrow keys. The time sliders need the default
  // action to be dragged.
  element.addEventListener('mousedown', (event) => kind === 'time' || event.preventDefault())
  // Hidden for a time, so that the query below finds the first slider instead.
  keys.hidden = kind === 'time'
  element.querySelector<HTMLElement>('input:not([hidden])')!.focus({ preventScroll: true })
  // The library still works on its elements when it tells of a choice.
  return () => setTimeout(() => picker.destroy())
}
