import type { JobRecord } from '../../../www/app/distribution/records.ts'
import { higherBid } from '../../../www/app/results/resultsFormula.ts'
import type { World } from '../../handler.ts'
import { hasHigherBidCome } from '../../results/bids.ts'
import { doubtsAboutSent, doubtsAboutTold } from '../../results/doubts.ts'
import { fieldsIn } from '../../textBlocks/fillCaseFields.ts'
import { outdatedIn, tellsSalvageValue } from '../../textBlocks/typedAmounts.ts'
import { casesOf } from '../cases/access.ts'
import type { Job } from './jobs.ts'

/** A letter says on its own when an amount that it quotes no longer holds; who copies text from it into a mail is told beside that. */
export function mailDoubts(
  world: World,
  { vehicle_id, state, email_body, typed_amounts }: Job,
): Pick<JobRecord, 'doubts'> {
  const record = casesOf({ world }).get(vehicle_id)
  if (!record || state === 'READY' || email_body === undefined) return {}
  const quoted = fieldsIn(email_body).flatMap(({ amount }) => amount ?? [])
  const { repair, others } = doubtsAboutTold(world.store, record, quoted)
  const typed = outdatedIn(email_body, world.store, record, typed_amounts?.email_body)
  const amounts = [...new Set(typed.map(({ amount }) => amount.replace(/_net$/, '_gross')))]
  const isBeaten =
    hasHigherBidCome(record) && tellsSalvageValue(email_body, world.store, record, typed_amounts?.email_body)
  return {
    doubts: [
      ...repair,
      ...doubtsAboutSent(world.store, record, quoted),
      ...others,
      ...(isBeaten ? [{ kind: 'oldFigure' as const, amounts: [higherBid] }] : []),
      ...(amounts.length > 0 ? [{ kind: 'oldText' as const, amounts }] : []),
    ],
  }
}
