import { shallowRef } from 'vue'
import type { Calculation } from '../case/calculationsService.ts'
import type { Services } from '../services.ts'

/** For pages that show amounts: tells whether the device holds damage of a calculation that the server lacks. */
export function useUnsentDamage({ zavZidadInstance }: Pick<Services, 'zavZidadInstance'>) {
  const contractIds = shallowRef<string[]>([])
  zavZidadInstance
    .findUnsentContracts()
    .then((contracts) => (contractIds.value = contracts.map(({ contractId }) => String(contractId))))
    .catch((error: unknown) => console.warn('The stored contracts could not be read', error))
  return (calculation: Calculation): boolean => contractIds.value.includes(String(calculation.zav_contract_number))
}
