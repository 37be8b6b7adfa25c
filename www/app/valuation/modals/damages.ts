/*
 * Collects the damage descriptions of a case as entries for a dialog, each selected at first and
 * in the order of `members`.
 */
import type { Case } from '../../entities/case.ts'

interface Damage {
  /** Message key. */
  title: string
  text: string
  selected: boolean
}

const members = {
  vehicle_damage_previous: 'case.PreviousDamange',
  vehicle_damage_unrepaired: 'case.UnrepairedDamange',
}

/** The descriptions of earlier damage that the case holds. */
export const damagesOf = (caseInstance: Pick<Case, 'getProperty'>): Damage[] =>
  Object.entries(members).flatMap(([member, title]) => {
    // A missing, null or empty description yields an empty array, which flatMap drops.
    const text = caseInstance.getProperty<string | null>(`vehicle_data.${member}`)
    return text ? { title, text, selected: true } : []
  })
