/** The part selection opens where the user left it, unless a link from the result leads to a tab or to a part. */
import { carIn } from '../offlineService/contractData.ts'
import { hasDrawings } from '../contracts/otherModel.ts'
import type { Contract } from '../offlineService/contracts.ts'
import { contractOf, type WebCall } from './call.ts'
import { conversationsIn, type StartTarget } from './conversations.ts'

/** The first drawing that shows each part. */
export function groupsByDvn(contract: Contract): Map<number, number> {
  const parts = hasDrawings(contract)
    ? Object.values(carIn('en', contract.vehicleKey).groups).flatMap((group) => group.parts)
    : []
  return new Map(
    parts.flatMap(({ dvnLeft, dvnRight, constGrps }) =>
      [dvnLeft, dvnRight].flatMap((dvn) => (dvn && constGrps?.[0] ? [[dvn, Number(constGrps[0])] as const] : [])),
    ),
  )
}

function targetIn(call: WebCall): StartTarget | undefined {
  const [targetTab, targetDvn] = [call.parameters.get('tab'), Number(call.parameters.get('dvn'))]
  const targetGroup = targetDvn && groupsByDvn(contractOf(call)).get(targetDvn)
  if (targetGroup) return { targetTab: 'group', targetGroup, targetDvn }
  return targetTab ? { targetTab } : undefined
}

/** The page's address names the target, but the part selection asks for its data by a request of its own. */
export function noteStartTarget(call: WebCall): void {
  conversationsIn(call.store).update(call.conversation.cid, (stored) => (stored.startTarget = targetIn(call)))
}

/** What the part selection tells of itself whenever another tab or drawing is opened. */
export interface ShownView {
  selectedTab?: unknown
  currentGroup?: unknown
  currentZone?: unknown
  currentHailGroup?: unknown
}

/** They need more than their name to open. */
const neverFirst = new Set<unknown>(['calcResult', 'repairManuals'])

export function noteLastView(call: WebCall, view: ShownView): void {
  const { selectedTab, currentZone } = view
  if (typeof selectedTab !== 'string' || neverFirst.has(selectedTab)) return
  const target: StartTarget = { targetTab: selectedTab }
  // Behind other tabs the drawing would come to the front when it is loaded.
  if (selectedTab === 'group' && Number(view.currentGroup) > 0) target.targetGroup = Number(view.currentGroup)
  if (typeof currentZone === 'string' || typeof currentZone === 'number') target.recentZone = currentZone
  if (Number(view.currentHailGroup) > 0) target.recentHailGroup = Number(view.currentHailGroup)
  const { id: contractId, vehicleKey } = contractOf(call)
  conversationsIn(call.store).update(
    call.conversation.cid,
    (stored) => (stored.lastView = { contractId, vehicleKey, target }),
  )
}

export function startTargetOf(call: WebCall): StartTarget | undefined {
  const { startTarget, lastView } = call.conversation
  const { id, vehicleKey } = contractOf(call)
  const isSame = lastView?.contractId === id && lastView.vehicleKey === vehicleKey
  return startTarget ?? (isSame ? lastView.target : undefined)
}
