/** The service packages of the catalogue's stand-in. */
import type { WrittenLanguage } from '../../language.ts'

export interface ServicePackage {
  /**
   * Contracts store this id for a chosen package, so it must be unique and stay the same. A stored
   * id that is no longer offered is left out of the preselected ones.
   */
  id: number
  name: Record<WrittenLanguage, string>
  /** The catalogue has these two in German only. */
  description: string
  keywords: string
  /**
   * Choosing the package adds a replacement for each of these that isn't replaced yet, and the
   * package counts as booked only while all of them are. An empty list would therefore always
   * count as booked.
   */
  dvns: number[]
  /** A path in a square of 24. */
  picture?: string
}

/**
 * No part belongs to two packages here.
 */
export const servicePackages: ServicePackage[] = [
  {
    id: 701,
    name: { en: 'Front brakes', de: 'Bremsen vorn' },
    description: 'Beide Bremsscheiben und die Bremsbeläge der Vorderachse erneuern.',
    keywords: 'Scheibenbremse, Bremsklötze',
    dvns: [12070, 12071, 12090],
    picture:
      'M4 12a8 8 0 1 0 16 0a8 8 0 1 0-16 0M9.5 12a2.5 2.5 0 1 0 5 0a2.5 2.5 0 1 0-5 0M15 2.4a10 10 0 0 1 6.6 6.6',
  },
  {
    id: 702,
    name: { en: 'Wiper blades', de: 'Wischerblätter' },
    description: 'Die Wischerblätter vorn und hinten erneuern.',
    keywords: 'Scheibenwischer',
    dvns: [3150, 3151, 10130],
    picture: 'M2 9q10-7 20 0l-4 8q-6-3.5-12 0zM12 20l3-11',
  },
  {
    id: 703,
    name: { en: 'Left headlamp', de: 'Scheinwerfer links' },
    description: 'Den linken LED-Scheinwerfer mit seinem Halter erneuern.',
    keywords: 'Licht, Leuchte',
    dvns: [2010, 2050],
    picture: 'M13 6q-2 6 0 12q9 0 9-6t-9-6M2 8h6M2 12h6M2 16h6',
  },
  {
    id: 704,
    name: { en: 'Coolant hoses', de: 'Kühlmittelschläuche' },
    description: 'Beide Kühlmittelschläuche und das Kühlmittel erneuern.',
    keywords: 'Kühlwasser, Frostschutz',
    dvns: [2110, 2120, 2200],
  },
]
