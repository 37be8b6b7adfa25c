import dayjs, { type Dayjs } from 'dayjs'
import duration, { type Duration, type DurationUnitsObjectType } from 'dayjs/plugin/duration.js'

dayjs.extend(duration)

/** A length of time to choose from, with its title in the language active now. */
export class Period {
  mDuration: Duration
  title: string
  milliseconds: number

  constructor(period: { hours?: number; minutes?: number }, translate: (key: string) => string) {
    const { hours = 0, minutes = 0 } = period
    this.mDuration = dayjs.duration({ hours, minutes })
    this.title = [
      hours ? `${hours} ${translate('common.abbreviation.hours')}` : '',
      minutes ? `${minutes} ${translate('common.abbreviation.minutes')}` : '',
    ]
      .filter(Boolean)
      .join(' ')
    this.milliseconds = this.mDuration.asMilliseconds()
  }
}

/** The period chosen for a grant. */
export class ValidityPeriod {
  period: Duration | DurationUnitsObjectType | null

  constructor(period: Duration | DurationUnitsObjectType | null = null) {
    this.period = period
  }

  setPeriod(period: Duration | DurationUnitsObjectType | null): void {
    this.period = period
  }

  /** When a grant given now would end; nothing without a period. */
  getValidity(): Dayjs | undefined {
    if (!this.period) return undefined
    return dayjs().add(dayjs.isDuration(this.period) ? this.period : dayjs.duration(this.period))
  }
}
