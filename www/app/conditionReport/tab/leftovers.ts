/** What the positions of a report still lack, and what the device alone holds of them. */
import { nextTick } from 'vue'
import { doubtTexts } from '../../calculation/doubts.ts'
import { forgetEntriesOf } from '../../fields/keptEntries.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import type { ConditionReportServices } from '../services.ts'
import { positionsOf, type ReportPage } from './reportPage.ts'

/** The message keys of what the report lacks: photos, marked damage, other rates, prices, and what was written in another language only. */
export const lacksOf = ({ outdatedAmounts, positionUploads }: ConditionReportServices, position: CheckPosition) => [
  ...(positionUploads.outgoingOf(position).failed.length > 0 ? ['assessment.positions.photoNotSent'] : []),
  ...(outdatedAmounts.has({ id: position.data.id }) ? ['assessment.positions.notCalculated'] : []),
  ...new Set(position.data.doubts?.flatMap(({ kind }) => doubtTexts.inReport[kind] ?? [])),
  ...(position.data.outdated_texts?.length ? ['assessment.positions.textOutdated'] : []),
]

/** Photos outlast their report, also one that a colleague has reset. */
export const rescuePhotos = ({ positionUploads }: ConditionReportServices, page: ReportPage): Promise<void> =>
  positionUploads.passOnToCase(page.caseData.id, positionsOf(page))

/** Entries and marked damage go with the report that the user has deleted. Nothing could send or discard them any more. */
export async function forgetReport(
  { outdatedAmounts, storage, zavZidadInstance }: ConditionReportServices,
  caseId: string,
  reportId: string | undefined,
  positions: CheckPosition[],
): Promise<void> {
  // Fields note what they hold as they go.
  await nextTick()
  if (reportId) forgetEntriesOf(storage.getStorage(), caseId, reportId)
  for (const { data } of positions) {
    forgetEntriesOf(storage.getStorage(), caseId, data.id)
    outdatedAmounts.delete(data)
  }
  const contracts = positions.flatMap(({ data }) => Number(data.zav_contract_number) || [])
  if (contracts.length > 0) await (await zavZidadInstance.getStored()).purgeContracts(contracts)
}
