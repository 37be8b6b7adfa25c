/** The words and the notation of one result, and the forms of its blocks. */
import type { ResultBlock, ResultRow } from '../../../www/zod/calcResult/model/records.ts'
import { exact } from '../../costRates/rates.ts'
import type { Language } from '../../handler.ts'
import { sayIn } from '../../language.ts'
import { isMoment, localDay } from '../../localTime.ts'
import type { Contract } from '../../contracts/contract.ts'
import { profileOf } from '../../samples/profiles.ts'

const headings = {
  repairCode: ['Code', 'Code'],
  processNo: ['No.', 'Nr.'],
  processNoProtocol: ['No.', 'Nr.'],
  processNoRemoved: ['No.', 'Nr.'],
  processNoContaining: ['Because of no.', 'Wegen Nr.'],
  partNo: ['Part number', 'Teilenummer'],
  jobNo: ['Work number', 'Arbeitsnummer'],
  description: ['Description', 'Bezeichnung'],
  amount: ['Quantity', 'Menge'],
  pricePerUnit: ['Unit price', 'Einzelpreis'],
  workType: ['Trade', 'Gewerk'],
  workLevel: ['Level', 'Stufe'],
  dentsCount: ['Dents', 'Dellen'],
  timeHours: ['Hours', 'Stunden'],
  timeUnits: ['Units', 'AW'],
  wagePerHour: ['Per hour', 'Je Stunde'],
  wagePerUnit: ['Per unit', 'Je AW'],
  lacquerLevel: ['Level', 'Stufe'],
  lacquerLevelDesc: ['Paint level', 'Lackstufe'],
  wageCosts: ['Labour', 'Lohn'],
  materialCosts: ['Material', 'Material'],
  wageLacquerAndMaterialHours: ['Hourly, all in', 'Je Std. mit Mat.'],
  percent: ['Percent', 'Prozent'],
  discountType: ['Kind', 'Art'],
  totalCorrected: ['Deducted', 'Abzug'],
  wearPercent: ['Percent', 'Prozent'],
  wearApplied: ['Deducted', 'Abzug'],
  total: ['Amount', 'Betrag'],
  value: ['Remark', 'Bemerkung'],
} as const

type Row = Record<string, unknown>

export interface Writer {
  contract: Contract
  language: Language
  say(english: string, german: string): string
  /** Without zeros at the end, unless `decimals` asks for them. */
  number(value: number, decimals?: number): string
  money(amount: number): string
  /** How the blocks end that hold times. */
  timeSystem: 'Hours' | 'Units'
  unitsPerHour: number
  /** Nothing for work without a time. */
  time(hours: number): { timeHours?: string; timeUnits?: string }
  /** The rows with the headings of their columns; nothing without rows. */
  table(rows: Row[], members?: ResultBlock): ResultBlock | undefined
}

/** Leaves out the members that are not there. */
export const present = <Members extends Row>(members: Members): Members =>
  Object.fromEntries(Object.entries(members).filter(([, value]) => value !== undefined)) as Members

/** A block of blocks; nothing when none of them is there. */
export function group(blocks: Record<string, ResultBlock | undefined>, members?: ResultBlock): ResultBlock | undefined {
  const own = present(blocks)
  return Object.keys(own).length > 0 ? { _show: 'true', ...members, ...own } : undefined
}

/** Written like the amounts beside it: in the same way in every language. A moment has the day that it has here. */
export const dayOf = (date: string): string =>
  isMoment(date)
    ? localDay(date)
    : new Date(date).toLocaleDateString('de', { day: '2-digit', month: '2-digit', year: 'numeric', timeZone: 'UTC' })

/** In Switzerland a tachometer may count miles, and a machine counts its hours. */
export function useOf({ contract, number, say }: Writer): string {
  const { mileage, miles, operatingHours } = contract.vehicleDetails
  const readings: [value: number | undefined, unit: string][] = [
    [mileage, say('km', 'km')],
    [miles, 'mi'],
    [operatingHours, say('h', 'Std.')],
  ]
  return readings.flatMap(([value, unit]) => (value === undefined ? [] : `${number(value)} ${unit}`)).join(' / ')
}

export function writerFor(contract: Contract, language: Language): Writer {
  const { country, timeUnitsPerHour: unitsPerHour } = profileOf(contract)
  const { decimalSeparator, thousandsSeparator } = country.separators
  const say = sayIn(language)
  const formats = [0, 1, 2].map(
    (least) => new Intl.NumberFormat('en', { minimumFractionDigits: least, maximumFractionDigits: 2 }),
  )
  const number = (value: number, decimals = 0): string =>
    formats[decimals]!.format(value || 0).replace(/[.,]/g, (sign) =>
      sign === '.' ? decimalSeparator : thousandsSeparator,
    )
  const labels = Object.fromEntries(
    Object.entries(headings).map(([field, [english, german]]) => [
      `lbl${field[0]!.toUpperCase()}${field.slice(1)}`,
      say(english, german),
    ]),
  )
  return {
    contract,
    language,
    say,
    number,
    money: (amount) => number(amount, 2),
    timeSystem: unitsPerHour === 1 ? 'Hours' : 'Units',
    unitsPerHour,
    time: (hours) => (hours ? { timeHours: number(hours, 2), timeUnits: number(exact(hours * unitsPerHour)) } : {}),
    table: (rows, members) =>
      rows.length > 0
        ? { _show: 'true', ...labels, ...members, listData: rows.map(present) as ResultRow[] }
        : undefined,
  }
}
