/** A link from the result opens the part selection at a tab or at a part. */
import { carIn, hasDrawings } from '../offlineService/contractData.ts'
import type { Contract } from '../offlineService/contracts.ts'
import { contractOf, type WebCall } from './call.ts'
import { conversationsIn, type Conversation } from './conversations.ts'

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

function targetIn(call: WebCall): Conversation['startTarget'] {
  const [targetTab, targetDvn] = [call.parameters.get('tab'), Number(call.parameters.get('dvn'))]
  const targetGroup = targetDvn && groupsByDvn(contractOf(call)).get(targetDvn)
  if (targetGroup) return { targetTab: 'group', targetGroup, targetDvn }
  return targetTab ? { targetTab } : undefined
}

/** The page's address names the target, but the part selection asks for its data by a request of its own. */
export function noteStartTarget(call: WebCall): void {
  conversationsIn(call.store).update(call.conversation.cid, (stored) => (stored.startTarget = targetIn(call)))
}
