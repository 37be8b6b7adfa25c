import type { OpenElsewhere } from '../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import { waitFor } from '../shell/waitFor.ts'
import type { CalculationNeeds } from './calculationPage.ts'

type Needs = Pick<CalculationNeeds, 'i18nService' | 'messageService' | 'state' | 'zavZidadInstance'>

/**
 * Asks for the equipment that the price of marked parts depends on, where nobody could be asked while marking them. False when the user
 * leaves it open, or it can't be stored: amounts of another part would be wrong. `canWait` when nothing is calculated now: what can't be
 * found out is left to the next calculation.
 */
export async function askForEquipment(
  { i18nService, messageService, state, zavZidadInstance }: Needs,
  contractId: number,
  caseData: { id?: string },
  canWait = false,
): Promise<boolean> {
  const api = await zavZidadInstance.getStored().catch(console.warn)
  if (!api || !(await api.hasOpenEquipment(contractId))) return true
  async function find() {
    await zavZidadInstance.initialize(caseData)
    return api!.findOpenEquipment(contractId)
  }
  try {
    const entries = await waitFor(state, find).catch((error: unknown) => {
      if (!canWait) throw error
      console.warn('Nobody was asked for equipment', error)
      return []
    })
    if (entries.length === 0) return true
    const options = entries.map(({ av, name, selected }) => ({ av, name, selected }))
    const area = 'calculation.equipment'
    const ticked = await messageService.openCheckboxedOptionsDialog(`${area}.Title`, `${area}.Text`, options, 'name')
    if (ticked === 'USER_CANCEL') return false
    const numbers = (isFitted: boolean) =>
      ticked.filter(({ selected }) => Boolean(selected) === isFitted).map(({ av }) => av)
    const answer = { selected: numbers(true), deselected: numbers(false) }
    const result = await waitFor(state, () => api.answerEquipment(contractId, answer))
    const denials = result?.denials ?? []
    if (denials.length > 0) {
      const colon = i18nService.translate('common.colon')
      const lines = denials.map((own) => `${own.deniedDesc}${colon} ${own.reasonType} ${own.reasonDesc}`)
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
