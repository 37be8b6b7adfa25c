/** Damage that a vehicle had before. Only an assessor can say whether it lowers the value. */
import type { CaseValuation } from '../caseValuation.ts'
import { hadDamage } from '../modals/damages.ts'
import type { TabServices } from './valuationPage.ts'

export const accidentDamage = 'valuation.accident_damage_code'

/** The case names some, and nobody has said whether it counts. */
export function isAccidentOpen(valuation: CaseValuation): boolean {
  const isOwn = (choice: string): boolean => valuation.getProperty(`valuation.${choice}`) === 'ASSESSOR'
  const isDecided =
    valuation.isManual() ||
    isOwn('condition_correction_sel') ||
    isOwn('values_source') ||
    valuation.getProperty(accidentDamage)
  const vehicle = valuation.getCase()
  return !isDecided && vehicle !== null && hadDamage(vehicle)
}

/** For a value that is found on another page, where it can't be said. Gives whether the user goes on. */
export async function askForAccident(
  valuation: CaseValuation,
  { messageService }: Pick<TabServices, 'messageService'>,
): Promise<boolean> {
  if (valuation.isValuated() || !isAccidentOpen(valuation)) return true
  const buttons = { ok: { text: 'valuation.accidentOpen.go' }, cancel: { text: 'common.Cancel' } }
  return (
    (await messageService.confirm('valuation.accidentOpen', 'valuation.accidentOpen.Text', { buttons })) === 'USER_OK'
  )
}
