/** How a number is read and written in a field. */
export interface NumberStyle {
  /** Language tag: "de-DE". */
  locale: string
  decimalSeparator: string
  groupSeparator: string
  /** Number of decimal places. */
  fraction: number
  /** False: zero shows as an empty field, and an empty field is zero. */
  displayZeroes: boolean
}

const format = (value: number, { locale, fraction }: NumberStyle, useGrouping: boolean): string =>
  new Intl.NumberFormat(locale, {
    minimumFractionDigits: fraction,
    maximumFractionDigits: fraction,
    useGrouping,
  }).format(value)

const escape = (text: string): string => text.replaceAll(/[.*+?^${}()|[\]\\]/g, String.raw`\$&`)

/** Locales that write the minus behind the number read it there, too. */
function normaliseSign(text: string, style: NumberStyle): string {
  const digits = new RegExp(`[\\d.${escape(style.decimalSeparator + style.groupSeparator)}]+`)
  const isNegative = text.replace(digits, '') === format(-1, style, true).replace(digits, '')
  return isNegative ? `-${text.match(digits)?.[0] ?? ''}` : text
}

/** The number in a typed text. Groups, letters and units are passed over; surplus decimals are cut, not rounded. */
export function readNumber(typed: string, style: NumberStyle): number | undefined {
  if (!style.displayZeroes && typed === '') return 0
  const { fraction } = style
  // Many keypads have only the other sign. A comma that groups digits, as in English, is passed over.
  const other = style.decimalSeparator === '.' && style.groupSeparator !== ',' ? ',' : '.'
  const isOther = !typed.includes(style.decimalSeparator) && typed.includes(other) && fraction !== 0
  const separator = isOther ? other : style.decimalSeparator

  const text = normaliseSign(typed, style)
  if (/^-\s*$/.test(text)) return 0
  const kept = text.replaceAll(new RegExp(`[^\\d\\-${escape(separator)}]`, 'g'), '')
  const found = kept.match(new RegExp(`-?(?:${escape(separator)}|\\d+${escape(separator)}?)\\d{0,${fraction}}`))?.[0]
  const plain = found?.replace(separator, '.')
  if (!plain) return undefined
  if (/^-?\.$/.test(plain)) return style.decimalSeparator === '.' ? 0 : undefined
  return Number(plain)
}

export function writeNumber(value: number | undefined, style: NumberStyle): string {
  if (value === undefined || (value === 0 && !style.displayZeroes)) return ''
  return format(value, style, true)
}

/** While it is edited, a number has no groups, and zero makes room for typing. */
export const writeForEditing = (value: number | undefined, style: NumberStyle): string =>
  value ? format(value, style, false) : ''
