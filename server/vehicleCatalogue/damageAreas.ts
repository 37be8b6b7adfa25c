/*
 * Puts the stored text of damaged areas into the language asked for: it is cut at each comma and
 * space, each piece is looked up under any of its wordings, and the pieces are joined again in
 * their old order.
 */
import type { Language } from '../handler.ts'
import { allWordingsOf, wordingIn, type Wording } from './types.ts'

/** As the app words the areas that a user marks; a case keeps them as one text. */
const areas: Wording[] = [
  ['Front left', 'Front links'],
  ['Front centre', 'Front Mitte'],
  ['Front right', 'Front rechts'],
  ['Left side front', 'Seite vorn links'],
  ['Left side rear', 'Seite hinten links'],
  ['Right side front', 'Seite vorn rechts'],
  ['Right side rear', 'Seite hinten rechts'],
  ['Rear left', 'Heck links'],
  ['Rear centre', 'Heck Mitte'],
  ['Rear right', 'Heck rechts'],
  ['Windscreen', 'Frontscheibe'],
  ['Roof', 'Dach'],
  ['Underbody', 'Unterboden'],
  ['Interior', 'Innenraum'],
  ['All round', 'Rundum'],
]

export function damageAreasIn(language: Language, description: string): string {
  const worded = (name: string): string => {
    const area = areas.find((wording) => allWordingsOf(wording).includes(name))
    // A piece that matches no wording exactly, even an empty one, stays as it came.
    return area ? wordingIn(language, area) : name
  }
  return description.split(', ').map(worded).join(', ')
}
