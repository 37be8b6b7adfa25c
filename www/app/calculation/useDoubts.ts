import type { Calculation } from '../case/calculationsService.ts'
import type { Services } from '../services.ts'
import { withUnsent, type ShownDoubt } from './doubts.ts'
import { hasKeptDamage } from './keptDamage.ts'

/**
 * For pages that show amounts of calculations: gives what speaks against them, with what only this device knows. Work that a new part may need
 * is a reminder for who is at the calculation itself: many vehicles don't need it.
 */
export const useDoubts =
  (services: Pick<Services, 'outdatedAmounts' | 'storage'>) =>
  (calculation: Calculation): ShownDoubt[] =>
    withUnsent(services.outdatedAmounts.doubtsAbout(calculation), hasKeptDamage(services, calculation.id)).filter(
      ({ kind }) => kind !== 'workBeside',
    )
