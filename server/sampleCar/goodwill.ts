/*
 * Offers the goodwill repairs for a part in one language, and names the paint systems by their
 * coats. The actions are the same for every part; only the number built from the part's DVN
 * differs.
 */
import { sayIn } from '../language.ts'
import type { GoodwillAction } from '../../www/zod/zaziduvarureriv/util/goodwillActionTable.ts'
import type { Language } from './records.ts'

interface Action {
  code: string
  /** Absent where the workshop names the time. */
  hours?: number
  en: [name: string, comment?: string]
  /**
   * This comment is read only if the English one exists, so a German one alone would never show.
   */
  de: [name: string, comment?: string]
}

/**
 * The order counts, as the position ends the `APN`: for part 3010 the last action gets G30104.
 * Adding at the end keeps the other numbers.
 */
const actions: Action[] = [
  {
    code: 'KA',
    hours: 0.8,
    en: ['Remove rust at the edge', 'Up to six years after first registration'],
    de: ['Kantenrost entfernen', 'Bis sechs Jahre nach Erstzulassung'],
  },
  { code: 'LA', hours: 0.5, en: ['Polish out paint defects'], de: ['Lackfehler auspolieren'] },
  { code: 'NA', hours: 0.4, en: ['Renew seam sealing'], de: ['Nahtabdichtung erneuern'] },
  {
    code: 'DR',
    en: ['Repair rust perforation', 'Time as needed; keep photos'],
    de: ['Durchrostung instand setzen', 'Zeit nach Aufwand; Fotos aufbewahren'],
  },
]

/** What the maker pays for on a part that it stands in for. */
export const goodwillActions = (dvn: number, language: Language): GoodwillAction[] =>
  actions.map(({ code, hours = 0, en, de }, index) => ({
    desc: sayIn(language)(en[0], de[0]),
    comment: en[1] && sayIn(language)(en[1], de[1] ?? ''),
    time: hours,
    APN: `G${dvn}${index + 1}`,
    AMK: code,
  }))

/** By the coats of paint. */
export const paintNames = {
  '2L': { en: 'two coats', de: 'Zweischicht' },
  '3L': { en: 'three coats', de: 'Dreischicht' },
}
