import type { RepairCode } from '../../model/records.ts'

/** The work that paint can come with by itself, and the default level of a part for it. */
const levelMembers = { E: 'lacquerE', I: 'lacquerI' } as const
export type PaintedWork = keyof typeof levelMembers

export const paintCodes: readonly RepairCode[] = ['L', 'M', 'C']
/** The mark of parts that get their paint only when somebody asks for it. */
export const paintedOnRequest: RepairCode = 'U'

/**
 * The one rule for paint that comes by itself, where the user has chosen so: with a replacement or a repair, unless the part has paint of
 * any kind. `offered` are the codes that the catalogue has for the part.
 */
export function workWithPaint(codes: readonly RepairCode[], offered: readonly RepairCode[]): PaintedWork | null {
  if (offered.includes(paintedOnRequest) || paintCodes.some((code) => codes.includes(code))) return null
  return (Object.keys(levelMembers) as PaintedWork[]).find((code) => codes.includes(code)) ?? null
}

export const levelMemberOf = (work: PaintedWork) => levelMembers[work]
