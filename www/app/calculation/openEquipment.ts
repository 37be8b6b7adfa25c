import type { OpenElsewhere } from '../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import { waitFor } from '../shell/waitFor.ts'
import type { CalculationNeeds } from './calculationPage.ts'

type Needs = Pick<CalculationNeeds, 'messageService' | 'state' | 'zavZidadInstance'>

const checking = 'case.edit.calculations.calculating'

/**
 * Asks for the equipment that the price of marked parts depends on, where nobody could be asked while marking them. False when the user
 * leaves it open, or it can't be stored: amounts of another part would be wrong.
 */
export async function askForEquipment(
  { messageService, state, zavZidadInstance }: Needs,
  contractId: number,
  caseData: { id?: string },
): Promise<boolean> {
  const api = await zavZidadInstance.getStored().catch(console.warn)
  if (!api || !(await api.hasOpenEquipment(contractId))) return true
  async function find() {
    await zavZidadInstance.initialize(caseData)
    return api!.findOpenEquipment(contractId)
  }
  try {
    const entries = await waitFor(state, find, checking)
    if (entries.length === 0) return true
    const options = entries.map(({ av, name, selected }) => ({ av, name, selected }))
    const area = 'calculation.equipment'
    const ticked = await messageService.openCheckboxedOptionsDialog(`${area}.Title`, `${area}.Text`, options, 'name')
    if (ticked === 'USER_CANCEL') return false
    const numbers = (isFitted: boolean) =>
      ticked.filter(({ selected }) => Boolean(selected) === isFitted).map(({ av }) => av)
    const answer = { selected: numbers(true), deselected: numbers(false) }
    const result = await waitFor(state, () => api.answerEquipment(contractId, answer), checking)
    const denials = result?.denials ?? []
    if (denials.length > 0) {
      const lines = denials.map((own) => `${own.deniedDesc}: ${own.reasonType} ${own.reasonDesc}`)
      await messageService.confirm(`${area}.refused`, lines.join('\n'), { onlyOk: true })
    }
    return true
  } catch (error) {
    console.error(error)
    const isOpenElsewhere = error === ('tamberil.openElsewhere' satisfies OpenElsewhere)
    const text = isOpenElsewhere ? 'calculation.openElsewhere' : 'calculation.equipment.failed'
    await messageService.error('calculation.notCalculated', text)
    return false
  }
}
