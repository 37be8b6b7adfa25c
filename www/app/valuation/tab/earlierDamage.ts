/** Damage that a vehicle had before, and the state in which it was inspected. Only an assessor can say whether they change the value. */
import type { CaseValuation } from '../caseValuation.ts'
import { isEarlierDamageOpen, lacksCondition } from '../conditionFormula.ts'
import type { TabServices } from './valuationPage.ts'

export const accidentDamage = 'valuation.accident_damage_code'

export const generalState = 'vehicle.state_zav_code'

export const vehicleOf = (valuation: CaseValuation) =>
  valuation.getCase()?.getProperty<Record<string, unknown>>('vehicle_data') ?? {}

const valuedBy = (valuation: CaseValuation) => ({
  isManual: valuation.isManual(),
  isOwn: (choice: string): boolean => valuation.getProperty(`valuation.${choice}`) === 'ASSESSOR',
})

export const isStateOpen = (valuation: CaseValuation): boolean =>
  lacksCondition(
    {
      inspected: vehicleOf(valuation).vehicle_state_general_code,
      chosen: valuation.getProperty(generalState),
      beside: valuation.getProperty('valuation.condition_beside'),
    },
    valuedBy(valuation),
  )

export function isAccidentOpen(valuation: CaseValuation): boolean {
  const calculation = valuation.getCase()?.getProperty<Record<string, unknown>>('result.calculation')
  const damage = { vehicle: vehicleOf(valuation), calculation }
  return isEarlierDamageOpen(damage, valuation.getProperty('valuation') ?? {}, valuedBy(valuation))
}

/** For a value that is found on another page, where it can't be said. Gives whether the user goes on. */
export async function askForAccident(
  valuation: CaseValuation,
  { messageService }: Pick<TabServices, 'messageService'>,
): Promise<boolean> {
  if (valuation.isValuated() || valuation.getProperty(accidentDamage) || !isAccidentOpen(valuation)) return true
  const buttons = { ok: { text: 'valuation.accidentOpen.go' }, cancel: { text: 'common.Cancel' } }
  return (
    (await messageService.confirm('valuation.accidentOpen', 'valuation.accidentOpen.Text', { buttons })) === 'USER_OK'
  )
}
