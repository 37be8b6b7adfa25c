import type { Markup } from '../../../global/markup.ts'
import type { Maybe } from '../../model/records.ts'

/** What can stand in a text: its plain form is inserted. */
export type TextValue = Maybe<string | number | boolean>

/** A number written for a value, or for markup when the caller asks for it quoted. */
export type Written<Quoted extends boolean> = Quoted extends true ? Markup : string

/** Units of a time: the program's, or as the user sees and types them. Absent display units mean "default". */
export type SaveUnits = 'hours' | 'manufacturer' | 'calculation'
export type DisplayUnits = SaveUnits | 'default'

/** One conversion between the units that the program holds and those that the user sees. */
export interface TimeConversion {
  saveUnitsPerHour: number
  displayUnitsPerHour: number
  decimals: number
  saveDecimals: number
  label: string
  isManualTimeInHours: boolean
}

/**
 * Texts, numbers, times and names as the screens show them. A message string is a message key, a key followed by parameters,
 * each behind a "|", or "*" followed by the text itself.
 */
export interface FormattingHelper {
  /** The text of a message string; null for a key that has none. */
  formatMessage(message: Maybe<string>, parameters?: Maybe<readonly TextValue[]>): string | null
  /** The text ready for markup; empty for a key that has none. */
  formatMessageEscaped(message: Maybe<string>, parameters?: Maybe<readonly TextValue[]>): Markup
  /** Any text as markup: escaped, with its line feeds as line breaks. */
  escapeQuotes(value: TextValue): Markup
  formatString(value: TextValue): Markup
  capitalizeFirstLetter(text: Maybe<string>): string
  /** Pads with zeros on the left, whatever the filler says. */
  fillLeft(source: string, filler: string, minimumLength: number): string

  formatInteger<Quoted extends boolean = false>(
    value: Maybe<number | string>,
    quoted?: Quoted,
    forInput?: boolean,
  ): Written<Quoted>
  formatFloat<Quoted extends boolean = false>(
    value: Maybe<number | string>,
    decimals: number,
    quoted?: Quoted,
  ): Written<Quoted>
  formatCurrency<Quoted extends boolean = false>(value: Maybe<number | string>, quoted?: Quoted): Written<Quoted>
  /** Written by the page's own number format. */
  formatFloat1(value: Maybe<number | string>, decimals?: number): string
  /** The typed number; null for a blank text, not-a-number for one that can't be read, or has more than the given decimals. */
  parseInteger(text: Maybe<string>): number | null
  parseFloat(text: Maybe<string>, decimals?: number): number | null
  getRegExStr(separator: string): string
  getIntegerPattern(): string
  getFloatPattern(decimals: number): string
  getCurrencyPattern(): string
  isValidInteger(text: Maybe<string>, mandatory?: boolean, min?: Maybe<number>, max?: Maybe<number>): boolean
  isValidFloat(
    text: Maybe<string>,
    decimals: number,
    mandatory?: boolean,
    min?: Maybe<number>,
    max?: Maybe<number>,
  ): boolean
  /** The limits are not applied. */
  isValidCurrency(text: Maybe<string>, mandatory?: boolean, min?: Maybe<number>, max?: Maybe<number>): boolean
  /** Rounds the scaled number as the processor holds it: 1.005 to 2 decimals gives 1. */
  roundFloat(value: number, scale: number): number
  roundFloatStr(text: Maybe<string>, scale: number): number | null
  /** Rounds the number as it is written: 1.005 to 2 decimals gives 1.01. */
  round(value: number, decimals: number): number

  _getConversionData(
    lacquer?: Maybe<boolean>,
    saveUnits?: Maybe<SaveUnits>,
    displayUnits?: Maybe<DisplayUnits>,
  ): TimeConversion
  formatTimeUnits<Quoted extends boolean = false>(
    value: Maybe<number>,
    lacquer?: Maybe<boolean>,
    saveUnits?: Maybe<SaveUnits>,
    displayUnits?: Maybe<DisplayUnits>,
    quoted?: Quoted,
  ): Written<Quoted>
  /** The typed time in the units that the program holds. Hours may be typed as "1:30". */
  parseTimeUnits(
    text: Maybe<string>,
    lacquer?: Maybe<boolean>,
    saveUnits?: Maybe<SaveUnits>,
    displayUnits?: Maybe<DisplayUnits>,
  ): number | null
  formatTime<Quoted extends boolean = false>(
    hours: Maybe<number>,
    lacquer?: Maybe<boolean>,
    quoted?: Quoted,
  ): Written<Quoted>
  formatCalculationTime<Quoted extends boolean = false>(
    hours: Maybe<number>,
    lacquer?: Maybe<boolean>,
    quoted?: Quoted,
  ): Written<Quoted>
  getDefaultTimeUnitsLabel(lacquer?: Maybe<boolean>): string
  getCalculationTimeUnitsLabel(lacquer?: Maybe<boolean>): string
  convertTimeToHours(value: Maybe<number | string>, lacquer?: Maybe<boolean>): number | null
  convertTimeToUnits(value: number | string, lacquer?: Maybe<boolean>): number
  getTimeHoursPattern(lacquer?: Maybe<boolean>): string
  getTimePattern(): string
  getTimeLacquerPattern(): string
  /** The limits are not applied. */
  isValidTime(
    text: Maybe<string>,
    mandatory?: boolean,
    lacquer?: Maybe<boolean>,
    min?: Maybe<number>,
    max?: Maybe<number>,
  ): boolean
  /** Written by the page's own number format, without conversion. */
  formatTimeUnitsWithZavInstance(
    value: Maybe<number>,
    lacquer?: Maybe<boolean>,
    saveUnits?: Maybe<SaveUnits>,
    displayUnits?: Maybe<DisplayUnits>,
  ): string

  /** The name of a part, with the side that the position isn't on greyed. */
  formatPartName(name: Maybe<string>, sideInformation?: Maybe<string>): Markup
  /** A construction-time code as month and year. */
  formatConstructionTime(code: number | string): string
  /** A group's name with its construction-time codes written as month and year. */
  getNameWithConstructionTime(name: string): string
  /** An icon in a button, or in a box when it can't be clicked. */
  getSvgImage(group: string, image: string, options?: IconOptions): Markup
}

export interface IconOptions {
  id?: Maybe<string>
  /** A message string for the tooltip. */
  title?: Maybe<string>
  cssClass?: Maybe<string>
  status?: Maybe<string>
  /** What `action(...)` gives. */
  click?: Maybe<Markup>
}

/** The one shared object. Its members call each other through it, so that a replaced member holds for all of them. */
export const formattingHelper = {} as FormattingHelper
