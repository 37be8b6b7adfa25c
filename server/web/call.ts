/** What an action or a page is given, and the checks that all of them go through. */
import { Refusal, type Language, type World } from '../handler.ts'
import { lockDataOf } from '../handlers/cases/locks.ts'
import { changeContract, type Contract } from '../offlineService/contracts.ts'
import { passVehicleToCase } from './passVehicle.ts'
import { calculationIn, caseOfContract } from '../contracts/toCase.ts'
import { profileOf } from '../samples/profiles.ts'
import type { ServerUser } from '../samples/users.ts'
import type { Store } from '../store.ts'
import type { Conversation } from './conversations.ts'
import { refusal } from '../refusals.ts'
import { filled, textIn } from '../language.ts'

export interface WebCall {
  world: World
  store: Store
  /** Those of the address and of the form together; a list is called "name[]". */
  parameters: URLSearchParams
  /** A body that is no form: the value of a JSON text, or bytes. */
  body: unknown
  /** It is known to be the caller's. */
  conversation: Conversation
  language: Language
  /** Under which the browser has reached this server; absent where no browser asks. */
  origin?: string
  /** Absent for an outside caller. */
  user: ServerUser | undefined
}

/** The answer: plain data is sent as JSON, a text as text, a `FileAnswer` as it is; a `Redirect` is followed. */
export type Action = (call: WebCall) => unknown
/** Actions by their name. */
export type Component = Record<string, Action>

/** Who a page or a component is for. An outside caller is no user. */
export type Audience = 'user' | 'assessor'

export const belongsTo = ({ user }: WebCall, audience: Audience | undefined): boolean =>
  !audience || (audience === 'user' ? user !== undefined : user?.isAssessor === true)

export function checkAudience(call: WebCall, audience: Audience | undefined): void {
  if (!belongsTo(call, audience)) throw refusal('noRight', call.language)
}

/** The same actions, refused to everybody else. */
export const onlyFor = (audience: Audience, component: Component): Component =>
  Object.fromEntries(
    Object.entries(component).map(([name, action]): [string, Action] => [
      name,
      (call) => {
        checkAudience(call, audience)
        return action(call)
      },
    ]),
  )

/** A parameter that holds a JSON text; null when it is missing or empty. */
export function jsonIn<Value>({ parameters, language }: WebCall, name: string): Value | null {
  try {
    return JSON.parse(parameters.get(name) || 'null') as Value | null
  } catch {
    throw refusal('unreadable', language)
  }
}

/** The entries that the user has left as his page had them. Somebody else may have changed them meanwhile. */
export const untouchedIn = (call: WebCall): Set<unknown> => new Set([jsonIn<unknown>(call, 'untouched') ?? []].flat())

/** A contract of the caller's company, as it is stored now. It is gone with its case or its calculation. */
export function findOwnContract(
  { store, conversation }: WebCall,
  id = conversation.contractId ?? '',
): Contract | undefined {
  const contract = store.collection<Contract>('contract').get(id)
  if (contract?.clientId !== conversation.clientId) return undefined
  return contract.caseId === null || calculationIn(caseOfContract(store, contract), contract) ? contract : undefined
}

/** The conversation's contract, as it is stored now. */
export function contractOf(call: WebCall): Contract {
  const contract = findOwnContract(call)
  if (!contract) throw refusal(call.conversation.contractId ? 'unknownContract' : 'noContract', call.language)
  return contract
}

/** The contract that the parameter `contractId` names. */
export function askedContract(call: WebCall): Contract {
  const contract = findOwnContract(call, call.parameters.get('contractId') ?? '')
  if (!contract) throw refusal('unknownContract', call.language)
  return contract
}

const reasons = {
  profile: { en: 'The contract is for viewing only', de: 'Der Vorgang dient nur zur Ansicht' },
  state: { en: 'The case is locked by its state "{0}"', de: 'Der Fall ist durch seinen Status „{0}“ gesperrt' },
  holder: { en: '{0} is working on this case', de: '{0} bearbeitet diesen Fall' },
}

/** Why the caller can't change the contract now; nothing when it can be changed. */
export function readOnlyReason(
  { world, store, language, user, conversation }: WebCall,
  contract: Contract,
): string | undefined {
  const say = (reason: keyof typeof reasons, name = '') => filled(textIn(language, reasons[reason]), name)
  const record = caseOfContract(store, contract)
  const lock = record && lockDataOf({ world, headers: { 'accept-language': language } }, record)
  if (lock?.state_locked) return say('state', lock.state_lock_value)
  if (profileOf(contract).readOnly) return say('profile')
  const userId = user?.id ?? conversation.outside?.userId
  // An outside caller that names no user, such as the app, holds the case for its own.
  if (!lock || !userId) return undefined
  if (lock.lock_user_id && lock.lock_user_id !== userId) return say('holder', lock.lock_user_name!)
  if (lock.case_offline && lock.case_offline_user_id !== userId) return say('holder', lock.case_offline_user_name!)
  return undefined
}

/** The conversation's contract for an action that stores something; refused while it is read-only. */
export function writableContractOf(call: WebCall): Contract {
  const contract = contractOf(call)
  const reason = readOnlyReason(call, contract)
  if (reason) throw new Refusal(423, reason)
  return contract
}

/** Changes the stored contract of the conversation, and gives it as it is afterwards. */
export function changeOpenContract(call: WebCall, change: (contract: Contract) => void): Contract {
  const before = writableContractOf(call)
  const after = changeContract(call.store, before.id, change)
  passVehicleToCase(call.store, before, after)
  return after
}
