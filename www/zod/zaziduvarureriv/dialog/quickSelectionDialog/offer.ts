/** When the dialog may be used, and which codes and rows it offers for some entries. */
import { isGroupName, type CodeOrGroup } from '../../controller/positionsController/repairCodes.ts'
import { vehicleTypes } from '../../enum/vehicleTypes.ts'
import { activityRelatedData } from '../../model/activityRelatedData.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { Dvn, GraphicEntry, Maybe, RepairCode, SelectablePart } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { offeredQuickSelRcs } from '../../util/inputHelper/domainSelections.ts'

/**
 * A number that is missing or 0 stands for no part.
 */
export const partOf = (dvn: Maybe<Dvn>): SelectablePart | undefined =>
  dvn ? selectablePartsData.partsByDvn[dvn] : undefined

/** The editions that know nothing but replacing. */
export const isReplaceOnly = (): boolean => configurationData.isBrisklane() || configurationData.isRevudade()
/**
 * Where this is false, firstCode keeps the wanted code even if no entry has it.
 */
export const hasChoiceOfCodes = (): boolean => !isReplaceOnly() && !configurationData.isSolvenra()

/**
 * Numbers that are missing or 0 are dropped, so an entry with only dvn2 70 gives [70]. The order
 * of the entries stays, and so do duplicates.
 */
export const getAllDvns = (entries: readonly GraphicEntry[]): Dvn[] =>
  entries.flatMap(({ dvn, dvn2 }) => [Number(dvn ?? 0), Number(dvn2 ?? 0)]).filter(Boolean)

export const extendedCodes = (codes: Maybe<readonly RepairCode[]>, dvn: Maybe<Dvn>): CodeOrGroup[] =>
  selectablePartsData.getAdditionalRepairCodes(codes, partOf(dvn))

/**
 * The codes of both sides are extended by way of the part under dvn, and either side is enough.
 */
const hasCode = ({ dvn, rcsLeft, rcsRight }: GraphicEntry, rc: CodeOrGroup): boolean =>
  [rcsLeft, rcsRight].some((codes) => extendedCodes(codes, dvn).includes(rc))

export const countEntriesWithRc = (entries: readonly GraphicEntry[], rc: CodeOrGroup): number =>
  entries.filter((entry) => hasCode(entry, rc)).length

const needsMeasures = ({ unitAttr, componentType }: SelectablePart = {}): boolean =>
  unitAttr === 'TEIL' || unitAttr === 'QM' || (unitAttr === 'LFM' && componentType !== 'I')

/**
 * Cars and transporters are exempt whatever their parts. For other vehicles a single part that
 * needs measures is enough.
 */
export function hasPartsRequiringAdditionalInput(entries: readonly GraphicEntry[]): boolean {
  const { vehicleType } = vehicleDependentData
  if (vehicleType === vehicleTypes.CAR || vehicleType === vehicleTypes.TRANSPORTER) return false
  return getAllDvns(entries).some((dvn) => needsMeasures(partOf(dvn)))
}

/**
 * For the editions that only replace, just the entries with E count. With Solvenra, two entries
 * are enough to want the dialog, while one needs multiSelection or the setting. An empty list can
 * pass as wanted, so the count is tested as well.
 */
export function isQuickSelectionPossible(entries: readonly GraphicEntry[], multiSelection: boolean): boolean {
  const count = isReplaceOnly() ? countEntriesWithRc(entries, 'E') : entries.length
  const isWanted =
    isReplaceOnly() ||
    multiSelection ||
    configurationData.quickSelection ||
    (configurationData.isSolvenra() && count !== 1)
  return isWanted && count > 0 && !hasPartsRequiringAdditionalInput(entries)
}

/**
 * The order is that of offeredQuickSelRcs and not of the entries, which decides what firstCode
 * falls back to.
 */
const codesOfEntries = (entries: readonly GraphicEntry[]): RepairCode[] =>
  offeredQuickSelRcs().filter((code) => countEntriesWithRc(entries, code) > 0)

/** The wanted code, unless no entry has it and one has another. */
export function firstCode(entries: readonly GraphicEntry[], wanted: CodeOrGroup): CodeOrGroup {
  if (!hasChoiceOfCodes() || countEntriesWithRc(entries, wanted) > 0) return wanted
  return codesOfEntries(entries)[0] ?? wanted
}

/**
 * E comes first even when no entry has it; the Set drops the second E when one does.
 */
export const offeredCodes = (entries: readonly GraphicEntry[]): RepairCode[] => [
  ...new Set(['E', ...codesOfEntries(entries)]),
]

/**
 * Returns a new row and changes neither argument, since the entries belong to the caller. The
 * codes of the added entry are extended first, those of the row are taken as they are.
 */
function mergeInto(row: GraphicEntry, entry: GraphicEntry): GraphicEntry {
  // A position keeps these codes as a string of letters, and groups follow from the letters anyway.
  const join = (side: 'rcsLeft' | 'rcsRight'): RepairCode[] =>
    [...new Set([...(row[side] ?? []), ...extendedCodes(entry[side], entry.dvn)])].filter(
      (code) => code === 'img' || !isGroupName(code),
    )
  // A name already contained in the row isn't repeated: Lamp and Glass give "Lamp / Glass", and
  // another Lamp leaves that as it is. A missing name adds nothing.
  const [known, more] = [row.desc ?? '', entry.desc ?? '']
  return {
    ...row,
    desc: known.includes(more) ? known : `${known} / ${more}`,
    dvn2: row.dvn2 || entry.dvn2,
    rcsLeft: join('rcsLeft'),
    rcsRight: join('rcsRight'),
  }
}

/** Several areas of a drawing may show the same part. */
function oneRowPerPart(entries: readonly GraphicEntry[]): GraphicEntry[] {
  // A Map keeps the order of first insertion, so a merged row stays where its part first appeared.
  const rows = new Map<Dvn | undefined, GraphicEntry>()
  for (const entry of entries) {
    // The key is dvn, or dvn2 where there is no dvn. Entries with neither share the key undefined
    // and end up in one row.
    const [key] = getAllDvns([entry])
    const row = rows.get(key)
    rows.set(key, row ? mergeInto(row, entry) : entry)
  }
  return [...rows.values()]
}

/**
 * With multiSel only entries that have the code stay, merged by part. Otherwise rc plays no role:
 * each entry keeps its own row, and only the editions that just replace leave out those without E.
 */
export function rowsOf(entries: readonly GraphicEntry[], rc: CodeOrGroup, multiSel: boolean): GraphicEntry[] {
  if (multiSel) return oneRowPerPart(entries.filter((entry) => hasCode(entry, rc)))
  return entries.filter((entry) => !isReplaceOnly() || hasCode(entry, 'E'))
}

const euroPaint = { letter: 'e', missing: 'zozavarudu.lbl.lackZAVEuroNotAvailable' }
const paintMethods: Record<string, typeof euroPaint | undefined> = {
  euro: euroPaint,
  azt: euroPaint,
  manufacturer: { letter: 'h', missing: 'zozavarudu.lbl.lackHSTNotAvailable' },
}

/** The key of the text that says why the paint method of the calculation rules the entry out; null when it doesn't. */
export function whyUnavailable(entry: GraphicEntry): string | null {
  // A method that isn't in the table rules nothing out.
  const method = paintMethods[activityRelatedData.getLacquerMethod()]
  if (!method) return null
  // Letters on the entry itself take precedence over those of its parts. Without them both parts
  // are asked, and one that lacks the letter is enough. A part that has no letters at all doesn't
  // count as lacking.
  const holders = typeof entry.lacquerMethods === 'string' ? [entry] : [partOf(entry.dvn), partOf(entry.dvn2)]
  const isLacking = holders.some(
    (holder) => typeof holder?.lacquerMethods === 'string' && !holder.lacquerMethods.includes(method.letter),
  )
  return isLacking ? method.missing : null
}
