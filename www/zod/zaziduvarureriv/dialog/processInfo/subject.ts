/** Which repair codes the dialog deals with, and which of the server's data count for them. */
import { use } from '../../../modules.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { isAllCrossSeries } from '../../model/modelSeries.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Dvn, Maybe, RepairCode, RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import type { PositionsByCode, ProcessInfoAnswer, SparePartEntry, Subject } from './types.ts'

/**
 * Under a longer key there is a group, not a position, so the length is checked before the value
 * is taken for one.
 */
export const positionOf = (positions: Maybe<PositionsByCode>, code: RepairCode): RepairPosition | undefined =>
  (code.length === 1 && (positions?.[code] as Maybe<RepairPosition>)) || undefined

export function activePositionOf(positions: Maybe<PositionsByCode>, code: RepairCode): RepairPosition | undefined {
  const position = positionOf(positions, code)
  return position?.internalState === positionsData.STATE_REMOVED ? undefined : position
}

export function subjectOf(dvn: Dvn, positions: PositionsByCode | null): Subject {
  const part = selectablePartsData.partsByDvn[dvn]
  const isSpecific = !isAllCrossSeries()
  // For mere information the part alone is dealt with. Otherwise the codes come from the positions
  // that are not removed.
  const rcsSpecific: Subject['rcsSpecific'] = positions ? {} : { E: isSpecific }
  for (const code of Object.keys(positions ?? {})) {
    const position = activePositionOf(positions, code)
    if (position) rcsSpecific[code] = isSpecific && !position.crossSeries
  }
  const subject = { dvn, part, positions, rcsSpecific }

  const painting = activePositionOf(positions, 'L') ?? activePositionOf(positions, 'M')
  // Existing paint goes before the catalogue's level. The number 0 and an empty text become null,
  // and then `rows.ts` draws no paint row.
  if (painting) return { ...subject, lacquerLevel: painting.lacquerLevel ? Number(painting.lacquerLevel) : null }
  // The level for E is tried first, then that for I, each only if its code is dealt with.
  const levelFor = (code: RepairCode, level: Maybe<number | string>) => (code in rcsSpecific ? level : null)
  const lacquerLevel = use('zod.model.commonFieldData').convertDefaultLacquerLevel(
    levelFor('E', part?.lacquerE) ?? levelFor('I', part?.lacquerI),
    part,
    vehicleDependentData,
    activityRelatedData.getLacquerMethod(),
  )
  // `subject` holds this same object, so the L added here is in the result, too.
  if (lacquerLevel !== null) rcsSpecific.L = isSpecific
  return { ...subject, lacquerLevel }
}

/** A pair has both names in one text. */
export function nameOf({ part, dvn }: Subject): string {
  const name = part?.desc ?? ''
  // "Door left@Door right" gives "Door left" for `dvnLeft` of a pair and "Door right" for its
  // other side. Without a side, "A@B" becomes "A/B".
  const at = name.indexOf('@')
  if (at < 0) return name
  const isPair = Boolean(part!.dvnLeft && part!.dvnRight)
  const side = isPair ? (dvn === part!.dvnLeft ? 'L' : 'R') : part!.side
  if (side === 'L') return name.slice(0, at).trim()
  return side === 'R' ? name.slice(at + 1).trim() : name.replace('@', '/')
}

/**
 * If several entries hold `partHua2`, the last one counts. The comparison is strict: 12 does not
 * find "12".
 */
export const defaultEntryOf = ({ parts, partHua2 }: ProcessInfoAnswer): SparePartEntry | undefined =>
  (partHua2 ?? null) === null ? undefined : parts?.findLast(({ huas }) => huas?.includes(partHua2!))

/** What the ids of a row's inputs begin with. */
export const prefixOf = (code: RepairCode): string => `procInfo${{ '/': 'RE', M: 'L' }[code] ?? code}`
