import dayjs from 'dayjs'
import { dateField, dateFieldOf, type DateFieldOptions } from '../../global/widgets/dateField.ts'
import { all } from './elements.ts'
import { contractData } from './page.ts'

/** By the class of the field. */
function kinds(): Record<string, DateFieldOptions> {
  const { dateMaskF, dateMaskT, dateMaskOnlyMonthYearF, dateMaskOnlyMonthYearT } = contractData()
  const day = { format: dateMaskF, hint: dateMaskT }
  const inFiveYears = dayjs().add(5, 'year').toDate()
  return {
    datePicker: { ...day, maxDate: new Date() },
    datePickerFutureFull: { ...day, maxDate: inFiveYears },
    datePickerFuture: { format: dateMaskOnlyMonthYearF, hint: dateMaskOnlyMonthYearT, maxDate: inFiveYears },
  }
}

/** A field that showed only the month for a while finds its day again. */
const days = new WeakMap<HTMLInputElement, Date>()

function dateToKeep(input: HTMLInputElement): Date | null {
  const former = dateFieldOf(input)
  const date = former?.getDate() ?? null
  if (!date) return null
  if (former!.format === contractData().dateMaskF) days.set(input, date)
  const day = days.get(input)
  return day && dayjs(day).isSame(date, 'month') ? day : date
}

export const datePickers = {
  /** Can be repeated. A field that has changed its kind keeps its date, written in the new way. */
  initDatePicker(): void {
    for (const [kind, options] of Object.entries(kinds())) {
      for (const input of all(`input.${kind}`)) {
        const date = dateToKeep(input)
        const field = dateField(input, options)
        if (date) field.setDate(date)
      }
    }
  },
}
