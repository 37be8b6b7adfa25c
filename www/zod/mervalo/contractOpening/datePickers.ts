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

export const datePickers = {
  /** Can be repeated. A field that has changed its kind keeps its date, written in the new way. */
  initDatePicker(): void {
    for (const [kind, options] of Object.entries(kinds())) {
      for (const input of all(`input.${kind}`)) {
        const date = dateFieldOf(input)?.getDate()
        const field = dateField(input, options)
        if (date) field.setDate(date)
      }
    }
  },
}
