/** The company's chapters, and who may change them. Assessors are the stand-in's administrators. */
import { isDeepStrictEqual } from 'node:util'
import type { CustomerChapterId } from '../../../www/zod/mervalo/settings/records.ts'
import { changeCustomerSettings, customerSettingsOf, type CustomerSettings } from '../../customerSettings.ts'
import { Refusal } from '../../handler.ts'
import { sayIn } from '../../language.ts'
import { belongsTo, checkAudience, untouchedIn, type WebCall } from '../call.ts'
import { refusal } from '../../refusals.ts'
import type { CustomerChapter } from './form.ts'
import { general } from './general.ts'
import { lacquer, passMethodsToSets, presentMethods } from './lacquer.ts'
import { hasOfflineClient, offlineClient } from './offlineClient.ts'

export const customerChaptersOf = (call: WebCall): (CustomerChapter & { id: CustomerChapterId })[] => [
  { id: 'customer_generalPanel', ...general },
  { id: 'customer_lacquerPanel', ...lacquer },
  ...(hasOfflineClient(call) ? [{ id: 'customer_offLineClientPanel' as const, ...offlineClient }] : []),
]

export const presentSettings = (call: WebCall): CustomerSettings => ({
  ...customerSettingsOf(call.store, call.conversation.clientId),
  lacquerMethods: presentMethods(call),
})

const locked = ({ language }: WebCall): Refusal =>
  new Refusal(
    403,
    sayIn(language)(
      'Only an administrator may change one of these chapters. Nothing was saved. Open the page again',
      'Eines dieser Kapitel darf nur ein Administrator ändern. Es wurde nichts gespeichert. Öffnen Sie die Seite erneut',
    ),
  )

/** The page sends its whole form. What this user has left alone must not put back what a colleague has changed. */
function withTouchedOnly(call: WebCall): WebCall {
  const untouched = untouchedIn(call)
  return { ...call, parameters: new URLSearchParams([...call.parameters].filter(([name]) => !untouched.has(name))) }
}

/** A page sends the boxes of a locked chapter too, so only a change is refused. */
export function customerChangesIn(call: WebCall): Partial<CustomerSettings> {
  const present = presentSettings(call)
  const touched = withTouchedOnly(call)
  const changes = customerChaptersOf(call).flatMap(({ id, read }) => {
    const changed = Object.entries(read(touched, present)).filter(
      ([name, value]) => !isDeepStrictEqual(value, present[name as keyof CustomerSettings]),
    )
    if (changed.length > 0 && present.lockedChapters.includes(id) && !belongsTo(call, 'assessor')) throw locked(call)
    return changed
  })
  return Object.fromEntries(changes)
}

export function storeCustomerChanges(call: WebCall, changes: Partial<CustomerSettings>): void {
  passMethodsToSets(call, changes.lacquerMethods ?? {})
  changeCustomerSettings(call.store, call.conversation.clientId, changes)
}

/** The opposite of what the page shows, not of what is stored: a request that comes twice does no harm. */
export function toggleEditRight(call: WebCall): { state: boolean } {
  checkAudience(call, 'assessor')
  const { store, conversation, parameters } = call
  const id = customerChaptersOf(call).find((chapter) => chapter.id === parameters.get('chapterId'))?.id
  if (!id) throw refusal('unknownItem', call.language)
  const state = parameters.get('state') !== 'true'
  const others = customerSettingsOf(store, conversation.clientId).lockedChapters.filter((other) => other !== id)
  changeCustomerSettings(store, conversation.clientId, { lockedChapters: state ? [...others, id] : others })
  return { state }
}
