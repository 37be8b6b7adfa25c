/** Damage that a vehicle had before this event. */

/** The case describes each kind on its own. They are named as the choice of accident damage names them. */
const descriptions = { REPAIRED: 'vehicle_damage_previous', UNREPAIRED: 'vehicle_damage_unrepaired' } as const

export type EarlierDamage = keyof typeof descriptions

const kinds = Object.keys(descriptions) as EarlierDamage[]

const denials = [
  'no|none|not known|unknown|n/a',
  'nein|kein\\p{L}*|ohne (?:vor|alt)schäden|nicht (?:bekannt|vorhanden)|unbekannt|k\\. ?a\\.',
  'non|aucun|nincs|нет|неизвестно|немає|невідомо',
]
/** Many write that there was none, as in "Keine bekannt". */
const denial = new RegExp(`^\\P{L}*(?:${denials.join('|')})(?!\\p{L})`, 'iu')

export const earlierDamageIn = (vehicle: Record<string, unknown>): EarlierDamage[] =>
  kinds.filter((kind) => {
    const text = vehicle[descriptions[kind]]
    return typeof text === 'string' && /\p{L}/u.test(text) && !denial.test(text)
  })

/** Whether a choice of accident damage is what the case describes. */
export function isAsDescribed(chosen: unknown, damage: EarlierDamage[]): boolean {
  const kind = kinds.find((own) => own === chosen)
  return kind ? damage.includes(kind) : damage.length === 0
}
