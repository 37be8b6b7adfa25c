/*
 * Builds markup and texts for parts: names with their sides, construction times as months, and
 * icons. Names and messages come in as plain text and are escaped on the way out; only the
 * pictures and the tag name are passed on as ready markup. Group names reuse the conversion of
 * single codes, which in turn takes its form from a message.
 */
import { attribute, markup, trustedMarkup, type Markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { configurationData } from '../../model/configurationData.ts'
import { svgData } from '../../model/svgData.ts'
import { formattingHelper, type FormattingHelper } from './helper.ts'

const sideTexts: Record<string, string> = { L: 'zozavarudu.lbl.left', R: 'zozavarudu.lbl.right' }

const greyed = (text: string): Markup => markup`<span class="zidAdExtSelInactivePartSide">${text}</span>`

/** 120 codes are a year and ten of them a month; a multiple of 120 is December of the year before. */
export function monthAndYear(code: number): { month: number; year: number } {
  // For 4711 the position is 4710, which is 39 years of 120 and 30 over: 2009, and 31 / 10 gives
  // month 3. For 4680 it is 4679, or 38 years and 119 over: 2008, month 12.
  const position = code - 1
  return { year: 1970 + Math.floor(position / 120), month: Math.floor(((position % 120) + 1) / 10) }
}

function constructionTimeFormat(): string {
  const format = message('mervalo.lbl.sparepartPriceInfoConstTime.format')
  // Only capital letters are looked for, so a text such as "mm/yyyy" gives way to the default, as
  // does one that lacks month or year.
  return format.includes('M') && format.includes('Y') ? format : 'MM/YYYY'
}

/** Lets the picture fill the element around it. */
const fillingParent = (svg: string): string =>
  svg.replace(
    /<svg[^>]*>/,
    (tag) => `<svg width="100%" height="100%"${tag.slice('<svg'.length).replace(/\s(width|height)="[^"]*"/g, '')}`,
  )

export const parts = {
  formatPartName(name, sideInformation) {
    const text = name ?? message('vehicleRepair.lbl.unknown')
    // The second field is skipped; what follows the third is kept only to see whether there is
    // more.
    const [side, , otherDvn, ...more] = (sideInformation ?? '').split('|')
    const split = text.indexOf('@')
    // Without a side neither half is greyed, and the first "@" simply becomes a slash.
    if (!side) return formattingHelper.escapeQuotes(text.replace('@', ' / '))
    if (split >= 0) {
      const left = text.slice(0, split)
      const right = text.slice(split + 1)
      return markup`${side === 'L' ? left : greyed(left)}${greyed(' / ')}${side === 'R' ? right : greyed(right)}`
    }
    // "L|E|4711|E|" has a third field and more behind it, so "lamp" becomes "lamp left"; with the
    // third field empty the name stays as it is.
    const hasOtherSide = Boolean(otherDvn) && more.length > 0
    return formattingHelper.escapeQuotes(hasOtherSide ? `${text} ${message(sideTexts[side] ?? '')}` : text)
  },

  formatConstructionTime(code) {
    const { month, year } = monthAndYear(Number(code))
    // The long forms must be replaced before the short ones, or MM for March would become "33"
    // instead of "03". The inserted digits contain no letters, so later steps leave them alone.
    return constructionTimeFormat()
      .replace(/mm/gi, String(month).padStart(2, '0'))
      .replace(/m/gi, String(month))
      .replace(/yyyy/gi, String(year))
      .replace(/yy/gi, String(year % 100).padStart(2, '0'))
  },

  getNameWithConstructionTime(name) {
    // Only a name with an arrow is taken to hold a range of codes; four digits in other names stay
    // as they are.
    if (!configurationData.formatConstTime || !name.includes('->')) return name
    // Smaller numbers are years.
    return name.replace(/\b\d{4}\b/g, (code) =>
      Number(code) > 2500 ? formattingHelper.formatConstructionTime(code) : code,
    )
  },

  getSvgImage(group, image, { id, title, cssClass, status, click } = {}) {
    // An unknown group or image falls back to the red cross, so the buttons group has to be there
    // in any case.
    const picture = trustedMarkup(fillingParent(svgData[group]?.[image] ?? svgData.buttons!.btnCancelRed!))
    // The class is enough to make a button, even when there is no click.
    const isButton = Boolean(click) || cssClass?.includes('btnFlat')
    const tag = trustedMarkup(isButton ? 'button' : 'div')
    const attributes = [
      attribute('type', isButton && 'button'),
      attribute('id', id || null),
      title ? markup` data-title="${formattingHelper.formatMessageEscaped(title)}"` : null,
      attribute('class', cssClass || null),
      attribute('aria-label', (isButton && formattingHelper.formatMessage(title)) || null),
      attribute('data-status', status || null),
      attribute('aria-pressed', status === 'selected' && 'true'),
      click,
      attribute('tabIndex', click || cssClass?.includes('zidAdToolbarBtn') ? 0 : null),
    ]
    // Tag and picture are marked as markup above, since the template would otherwise escape them.
    return markup`<${tag}${attributes}>${picture}</${tag}>`
  },
} satisfies Partial<FormattingHelper>
