import { keptFiles } from '../media/grid/keptFiles.ts'
import type { Services } from '../services.ts'
import { contractHere, userHere } from '../shell/storageService.ts'
import { waitFor } from '../shell/waitFor.ts'

type Needs = Pick<
  Services,
  | 'appVariantService'
  | 'caseOffline'
  | 'i18nService'
  | 'loginService'
  | 'messageService'
  | 'state'
  | 'storage'
  | 'zavZidadInstance'
>

/** Why the user may want to stay; `title` is a message key. */
interface Reason {
  title: string
  text: string
}

/** That of a stored case goes with its case, which may be another user's. */
async function unsentDamage({ i18nService, storage, zavZidadInstance }: Needs): Promise<Reason | undefined> {
  const unsent = await zavZidadInstance.findUnsentContracts()
  const stored = storage.getStorage()
  const taken = stored.contractsOfStoredCases ?? []
  const contracts = unsent.filter(({ contractId }) => !taken.includes(contractHere(stored, Number(contractId))))
  if (contracts.length === 0) return undefined
  const names = new Set(contracts.map(({ contractName, contractId }) => contractName || String(contractId)))
  const text = `${i18nService.translate('auth.logout.unsent.Text')}\n\n${[...names].join('\n')}`
  return { title: 'auth.logout.unsent.Title', text }
}

async function unsentFiles({ i18nService, storage }: Needs): Promise<Reason | undefined> {
  const { length: count } = await keptFiles.ownersFrom(`${userHere(storage.getStorage())}/`)
  if (count === 0) return undefined
  return { title: 'auth.logout.files.Title', text: i18nService.translate('auth.logout.files.Text', { count }) }
}

/** Whether the cases on the device are out of reach when the user is signed out and has no connection. */
export async function lacksPin({ appVariantService, caseOffline, loginService }: Needs): Promise<boolean> {
  const knowsPins = loginService.canKeepPin() && !appVariantService.isVariant(appVariantService.VARIANT_BRENNA)
  if (!knowsPins || !caseOffline.find()?.length) return false
  await loginService.load()
  return !loginService.isPinAvailable()
}

async function missingPin(needs: Needs): Promise<Reason | undefined> {
  if (!(await lacksPin(needs))) return undefined
  return { title: 'auth.noPin.Title', text: needs.i18nService.translate('auth.noPin.Text') }
}

/** Asks only when the user would leave work on this device that nobody sends by itself, or could not get back to it. */
export async function confirmSignOut(
  needs: Needs,
  /** Message key of the button that goes on. */
  action = 'dashboard.menu.Logout',
): Promise<boolean> {
  const findings = await waitFor(needs.state, () =>
    Promise.allSettled([unsentDamage, unsentFiles, missingPin].map((find) => find(needs))),
  )
  // A sign-out must work also when a store doesn't.
  const reasons = findings.flatMap((found) => {
    if (found.status === 'fulfilled') return found.value ?? []
    console.warn('What is on the device could not be read', found.reason)
    return []
  })
  if (reasons.length === 0) return true
  const text = reasons.map((reason) => reason.text).join('\n\n')
  const answer = await needs.messageService.confirm(reasons[0]!.title, text, { buttons: { ok: { text: action } } })
  return answer === 'USER_OK'
}
