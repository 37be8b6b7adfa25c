import { computed, inject, ref, type ComputedRef, type InjectionKey } from 'vue'
import { readOnlyKey } from '../../fields/useEdit.ts'
import { saveFailureKey } from '../../fields/useSaving.ts'
import { useServices } from '../../useServices.ts'
import type { VehicleSaving } from '../tab/saving.ts'
import type { Tyres, TyreValidator } from './types.ts'

/** What the parts of the tyres screen share. */
interface TyreScreen extends Pick<VehicleSaving, 'saveCaseField'> {
  tyres: Tyres
  vehicle: ComputedRef<Record<string, unknown>>
  getValidator(): TyreValidator | undefined
}
export const tyreScreenKey: InjectionKey<TyreScreen> = Symbol('tyres screen')

export function useTyreScreen(): TyreScreen {
  const screen = inject(tyreScreenKey)
  if (!screen) throw new Error('This belongs on the tyres screen')
  return screen
}

/** For buttons that change the case: they rest while one of them is at work, and the user is told when it fails. */
export function useCommands(isDisabled: () => boolean = () => false) {
  const isReadOnly = inject(readOnlyKey, () => false)
  const tellFailure = inject(saveFailureKey, useServices().caseErrorHandler)
  const isBusy = ref(false)
  return {
    isBlocked: computed(() => isBusy.value || isDisabled() || isReadOnly()),
    async run(command: () => Promise<unknown>): Promise<void> {
      // On some devices a tap on a button does not leave the field, and its entry must go first.
      if (document.activeElement?.matches('input, textarea')) (document.activeElement as HTMLElement).blur()
      isBusy.value = true
      await command().catch(tellFailure)
      isBusy.value = false
    },
  }
}
