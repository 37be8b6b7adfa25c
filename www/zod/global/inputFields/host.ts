import type { Markup } from '../markup.ts'

export type Maybe<Value> = Value | null | undefined
/** "key", "key|parameter" or "*literal text". */
export type MessageString = string
export type FieldValue = Maybe<string | number | boolean>
/** A label of null stands for nothing chosen. */
export type DropdownEntry = [value: string | number, label?: Maybe<Markup | string | number>]

type Amount = Maybe<number | string>

interface FieldFormatting {
  formatMessage(message: Maybe<MessageString>, parameters?: readonly FieldValue[]): Maybe<string>
  formatMessageEscaped(message: Maybe<MessageString>): Maybe<Markup>
  formatInteger(value: Amount, quoted: false, forInput: true): string
  formatFloat(value: Amount, decimals: number): string
  getIntegerPattern(): string
  getFloatPattern(decimals: number): string
}

export interface FieldNotation {
  currency: string | null
  currencyDecimals: number
  thousandsSeparator: string
  decimalSeparator: string
}

/** What the fields of the part selection and those of a result differ in. All of it is asked at the moment of the call. */
export interface FieldHost {
  /** The class with the host's prefix. */
  classOf(name: string): string
  /** The attribute that the host's tooltips are read from. */
  tooltipAttribute: string
  notation: FieldNotation
  formatting(): FieldFormatting
  percentageDecimals(): number
  /** Whether a phone's keyboard for numbers has the notation's decimal sign. */
  hasDecimalSign(): boolean
  /** The list that error texts join; null while nobody collects them. */
  errors(): string[] | null
}
