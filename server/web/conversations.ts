/**
 * A conversation says who works on which contract. Of the contract itself it holds only what its page was told, so it can never be out of
 * date.
 */
import { choicesIn, lastChosen } from '../calculation/chosenResult.ts'
import { randomUUID } from 'node:crypto'
import type { ItaliaOverwrite, RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { PartInputs } from '../calculation/contractParts.ts'
import { isGlassAlone } from '../calculation/glass.ts'
import { calcTypeIds } from '../calculation/resultTypes.ts'
import type { CostRates } from '../costRates/rates.ts'
import type { Language } from '../handler.ts'
import type { Contract } from '../contracts/contract.ts'
import type { Store } from '../store.ts'

/** Another site that shows the pages in a frame. It has no user and no cookie: the conversation's id is its key. */
interface OutsideCaller {
  /** The address of that site's page. */
  clientLocation: string
  /** Names of the pages with which its flow begins and ends. */
  firstPage?: string
  lastPage?: string
  isZelkora?: boolean
  /** The user in whose name the site has logged in; the locks of others hold for it. */
  userId?: string
}

/** By which the vehicle is valued. */
export interface ValuationFacts {
  firstRegistration?: string
  mileage?: number
  evalContainer?: string
}

/** Members of the part selection's configuration. */
export interface StartTarget {
  targetTab: string
  targetGroup?: number
  targetDvn?: number
  /** The zone whose groups are listed. */
  recentZone?: string | number
  recentHailGroup?: number
}

export interface Conversation {
  cid: string
  clientId: string
  /** Absent for an outside caller. */
  userId?: string
  /** Absent until a contract is opened. */
  contractId?: string
  language: Language
  isOlder?: boolean
  outside?: OutsideCaller
  /** Name of the page that started last. */
  page?: string
  /** The type of result that the user has chosen; `shownResult.ts` says which one that gives. */
  calcType?: number
  /** It was that for glass, and nothing else was damaged. */
  wasGlassAlone?: boolean
  /** The type that he sees on the older page of the part selection, in the Italian edition. */
  selectionCalcType?: number
  /** The numbers of the maker's parts for which alternatives were listed last. */
  optimisedParts?: string[]
  /** Where the part selection opens, after a link from the result. */
  startTarget?: StartTarget
  /** Where the user was in the part selection last. Another vehicle has other drawings, or none. */
  lastView?: { contractId?: string; vehicleKey?: string; target: StartTarget }
  /** The group that the image management shows; the empty text for all images. */
  imageGroup?: string
  /** The names of the photos that the visual information has taken with the box for the insurer ticked. */
  uploadsForInsurer?: string[]
  /** Square decimetres, as they were measured last on a photo. */
  dentArea?: number
  /** The repair with which the dialog for the diminution has begun. It can be changed in another window meanwhile. */
  depreciatedRepair?: { repairCost: number; hasAlternatives: boolean }
  /** What the dent help was last opened with: the values of each parameter. */
  bulgeParameters?: Record<string, string[]>
  /** The repair manuals through which links have led, the one on show at the end. */
  manualsRead?: string[]
  /** What the numbers and prices of parts in the open part selection are for. */
  toldParts?: PartInputs
  /** As the open part selection has them, but for what the user has changed. */
  toldPositions?: RepairPosition[]
  /** What was typed into the Italian result, likewise. */
  toldOverwrites?: ItaliaOverwrite[]
  /** The cost rates, likewise. */
  toldRates?: CostRates
  /** As the page's dialog for them begins. */
  toldFacts?: ValuationFacts
  /** The orders for the vehicle, when the user began his own. */
  toldOrders?: number[]
  /** What speaks against the results, as their page said it last. */
  toldWarnings?: string[]
  /** The equipment that the user was asked about already. */
  shownEquipment?: number[]
  /** The last changes that brought new positions, as they were sent, and the last number given for them. */
  lastAdded?: { changes: string; lnr: number }
}

export const conversationsIn = (store: Store) => store.collection<Conversation>('conversation')

function choiceKeyOf({ userId, outside, contractId }: Omit<Conversation, 'cid'>): string | undefined {
  const user = userId ?? outside?.userId
  return user && contractId && `${user} ${contractId}`
}

const isForGlassAlone = (store: Store, { contractId, calcType }: Omit<Conversation, 'cid'>): boolean => {
  const contract = store.collection<Contract>('contract').get(contractId ?? '')
  return calcType === calcTypeIds.glass && contract !== undefined && isGlassAlone(contract)
}

/** The glass of a larger repair is only a part of it. Who finds more damage after his choice goes on with the whole. */
export const choiceIn = (store: Store, conversation: Conversation): number | undefined =>
  conversation.wasGlassAlone && !isForGlassAlone(store, conversation) ? undefined : conversation.calcType

export function chooseResult(store: Store, conversation: Conversation, calcType: number): void {
  const wasGlassAlone = isForGlassAlone(store, { ...conversation, calcType })
  conversationsIn(store).update(conversation.cid, (stored) => void Object.assign(stored, { calcType, wasGlassAlone }))
  // Who only looks at its glass has not settled the repair otherwise.
  if (calcType === calcTypeIds.glass && !wasGlassAlone) return
  const key = choiceKeyOf(conversation)
  if (key) choicesIn(store).set(key, { calcType })
  if (conversation.contractId) choicesIn(store).set(conversation.contractId, { calcType })
}

/** Unless a colleague has chosen another since. Whoever goes on later with a larger repair than its glass begins with the whole. */
function lastChoiceOf(store: Store, facts: Omit<Conversation, 'cid'>): Partial<Conversation> | undefined {
  const choice = choicesIn(store).get(choiceKeyOf(facts) ?? '')
  const contract = choice && store.collection<Contract>('contract').get(facts.contractId!)
  if (!contract || lastChosen(store, contract) !== choice.calcType) return undefined
  return choice.calcType === calcTypeIds.glass ? { ...choice, wasGlassAlone: true } : choice
}

export function beginConversation(store: Store, facts: Omit<Conversation, 'cid'>): Conversation {
  const cid = randomUUID()
  return conversationsIn(store).set(cid, { ...facts, ...lastChoiceOf(store, facts), cid })
}
