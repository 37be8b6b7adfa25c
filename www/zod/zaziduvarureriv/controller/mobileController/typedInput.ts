import { loaded } from '../../../modules.ts'
import { layoutData } from '../../model/layoutData.ts'
import type { ModificationsRecord, RepairPosition } from '../../model/records.ts'
import { isEditable, toRecord } from '../positionsController/copies.ts'
import { replaceIn } from '../positionsController/indexes.ts'

/** The rows of the shown table that were typed into and have no errors. The store gets them when the user leaves the table. */
function typedPositions(): RepairPosition[] {
  const { selectedTab } = layoutData
  if (selectedTab !== 'damageScope' && selectedTab !== 'manualTable') return []
  const table = loaded(`zod.presenter.${selectedTab}`)
  const positions: RepairPosition[] = Object.values(table?.modifiedPositions ?? {})
  return positions.filter(({ internalId }) => !table!.errorPositions.includes(internalId!))
}

export const hasTypedInput = (): boolean => typedPositions().length > 0

/** The record as it would be if the user left the table now. */
export function withTypedInput(record: ModificationsRecord): ModificationsRecord {
  const [modified, added] = [[...record.modified], [...record.added]]
  for (const position of typedPositions()) {
    const values = toRecord(position)
    if (isEditable(position)) replaceIn(values.lnr ? modified : added, values)
    else added.push(values)
  }
  return { ...record, modified, added }
}
