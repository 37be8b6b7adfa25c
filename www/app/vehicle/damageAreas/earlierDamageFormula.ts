/** Damage that a vehicle had before this event. */

/** The case describes each kind on its own. They are named as the choice of accident damage names them. */
const descriptions = { REPAIRED: 'vehicle_damage_previous', UNREPAIRED: 'vehicle_damage_unrepaired' } as const

export type EarlierDamage = keyof typeof descriptions

const kinds = Object.keys(descriptions) as EarlierDamage[]

/** Many write that there was none, as in "Keine bekannt". */
const denial = /^\P{L}*(no|none|not known|unknown|keine?|nicht bekannt|unbekannt|aucun|nincs|нет|немає)(?!\p{L})/iu

export const earlierDamageIn = (vehicle: Record<string, unknown>): EarlierDamage[] =>
  kinds.filter((kind) => {
    const text = vehicle[descriptions[kind]]
    return typeof text === 'string' && text.trim() !== '' && !denial.test(text)
  })

/** Whether a choice of accident damage is what the case describes. */
export function isAsDescribed(chosen: unknown, damage: EarlierDamage[]): boolean {
  const kind = kinds.find((own) => own === chosen)
  return kind ? damage.includes(kind) : damage.length === 0
}
