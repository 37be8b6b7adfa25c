import type { Services } from '../services.ts'
import { waitFor } from '../shell/waitFor.ts'

/**
 * Asks only when marked damage waits on this device, since nobody sends that by itself. That of a stored case goes with its case, which
 * may be another user's.
 */
export async function confirmSignOut(
  services: Pick<Services, 'i18nService' | 'messageService' | 'state' | 'storage' | 'zavZidadInstance'>,
  /** Message key of the button that goes on. */
  action = 'dashboard.menu.Logout',
): Promise<boolean> {
  const { i18nService, messageService, state, storage, zavZidadInstance } = services
  // A sign-out must work also when the store doesn't.
  const unsent = await waitFor(state, () => zavZidadInstance.findUnsentContracts()).catch((error: unknown) => {
    console.warn('The stored contracts could not be read', error)
    return []
  })
  const taken = storage.getStorage().contractsOfStoredCases ?? []
  const contracts = unsent.filter(({ contractId }) => !taken.includes(Number(contractId)))
  if (contracts.length === 0) return true
  const names = new Set(contracts.map(({ contractName, contractId }) => contractName || String(contractId)))
  const text = `${i18nService.translate('auth.logout.unsent.Text')}\n\n${[...names].join('\n')}`
  const buttons = { ok: { text: action } }
  return (await messageService.confirm('auth.logout.unsent.Title', text, { buttons })) === 'USER_OK'
}
