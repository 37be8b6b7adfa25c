import { activityRelatedData } from './activityRelatedData.ts'
import { configurationData } from './configurationData.ts'
import { dataHelper } from './dataHelper.ts'
import type {
  Dvn,
  EntriesOfGroup,
  GroupKey,
  LocationsOfGroup,
  Lookup,
  Maybe,
  PositionGroup,
  RepairCode,
  SelectablePart,
} from './records.ts'

/** Parts of the older hail drawings: their rows name only ordinary groups. */
const olderHailGroup = 10000

const italianMembers = [
  'etCodeItalia',
  'footnotesItalia',
  'infoItalia',
  'timesItaliaEasy',
  'timesItaliaHard',
  'timesItaliaMedium',
  'timesItaliaReplace',
] as const

const sides = [
  { dvn: 'dvnLeft', codes: 'rcsLeft' },
  { dvn: 'dvnRight', codes: 'rcsRight' },
] as const

const dvnsOf = (part: SelectablePart): Dvn[] => sides.map(({ dvn }) => part[dvn]).filter((dvn) => Boolean(dvn)) as Dvn[]

/** One part may come in several rows, each with some of its codes. */
function mergeRow(known: SelectablePart, row: SelectablePart, codes: 'rcsLeft' | 'rcsRight'): SelectablePart {
  // A part known only from a drawing has no description yet; the full row completes it.
  const part = known.descId || !row.descId ? { ...known } : { ...known, ...row }
  if (known[codes] || row[codes]) part[codes] = [...new Set([...(known[codes] ?? []), ...(row[codes] ?? [])])]
  fillDataItalia(row, part)
  return part
}

function groupsOf(row: SelectablePart, completeGroups: readonly GroupKey[]): GroupKey[] {
  const groups = row.constGrps?.length ? row.constGrps : [row.constGrp]
  const listed = groups.filter((group): group is GroupKey => completeGroups.includes(group as GroupKey))
  return completeGroups[0] === olderHailGroup ? [...new Set([olderHailGroup, ...listed])] : listed
}

function addParts(parts: readonly SelectablePart[], completeGroups: Maybe<readonly GroupKey[]> = []): void {
  const { partsByDvn, partsByGroup } = selectablePartsData
  const rows: typeof partsByGroup = {}
  for (const row of parts) {
    for (const { dvn, codes } of sides) {
      const key = row[dvn]
      if (!key) continue
      const known = partsByDvn[key]
      partsByDvn[key] = known ? mergeRow(known, row, codes) : row
    }
    for (const group of groupsOf(row, completeGroups ?? [])) (rows[group] ??= []).push(row)
  }
  // Two requests may bring the same group, which must not list its parts twice.
  Object.assign(partsByGroup, rows)
}

function fillDataItalia(source: SelectablePart, target: SelectablePart): void {
  if (!(Number(source.etCodeItalia) > 0)) return
  Object.assign(target, Object.fromEntries(italianMembers.map((member) => [member, source[member]])))
}

function mergeMembers(members: Maybe<Lookup<SelectablePart>>, onMissing?: (record: SelectablePart) => void): void {
  const { partsByDvn } = selectablePartsData
  for (const [dvn, record] of Object.entries(members ?? {})) {
    if (Object.hasOwn(partsByDvn, dvn)) Object.assign(partsByDvn[dvn]!, record)
    else if (record) onMissing?.(record)
  }
}

/** Lacquer methods that know neither the alternative lacquering nor the spot repair. */
const methodsWithoutSpotRepair = new Set(['cz', 'cesvimap', 'fullyManual'])

function hasGoodwill(part: Maybe<SelectablePart>): boolean {
  const offered = configurationData.goodwillDVNs
  return Boolean(offered && part && dvnsOf(part).some((dvn) => offered.includes(`,${dvn},`)))
}

/** The codes offered for a part: those that the server lists, and those that follow from them. */
function getAdditionalRepairCodes(
  repairCodes: Maybe<readonly RepairCode[]>,
  part?: Maybe<SelectablePart>,
): (RepairCode | PositionGroup)[] {
  if (!repairCodes?.length) return []
  const codes = new Set<string>(repairCodes)
  const add = (...more: string[]) => more.forEach((code) => codes.add(code))
  if (codes.has('I') && codes.has('L')) add('hail')
  if (hasGoodwill(part)) add('goodwill')
  if (codes.has('E')) add('R', '/')
  if (codes.has('E') && part?.optPos) add('K')
  if (!configurationData.newRiskExtension && (codes.has('I') || codes.has('/'))) add('R')
  if (codes.has('U')) add('L')
  if (codes.has('L')) {
    if (!methodsWithoutSpotRepair.has(activityRelatedData.getLacquerMethod())) add('M', 'C')
    else for (const code of ['M', 'C']) codes.delete(code)
  }
  return [...codes]
}

function purgeData(group: Maybe<GroupKey>, hailGroup: Maybe<GroupKey>, dvnsToKeep: readonly Dvn[]): void {
  const { partsByDvn, partsByGroup } = selectablePartsData
  const keepsHail = hailGroup === olderHailGroup || (Number(hailGroup) >= 1 && Number(hailGroup) < olderHailGroup)
  const groups = [keepsHail ? hailGroup : null, group]
    .filter((key) => key !== null && key !== undefined)
    .map(String)
    .filter((key) => partsByGroup[key])
  const dvns = [...groups.flatMap((key) => partsByGroup[key]!.flatMap(dvnsOf)), ...dvnsToKeep].map(String)
  selectablePartsData.partsByGroup = Object.fromEntries(groups.map((key) => [key, partsByGroup[key]]))
  selectablePartsData.partsByDvn = Object.fromEntries(
    dvns.filter((dvn) => partsByDvn[dvn]).map((dvn) => [dvn, partsByDvn[dvn]]),
  )
}

/** "{120l|Mirror}": number of the text, side of a text for two sides, and the text to take without a translation. */
const marker = /\{(\d*)([lr]?)\|([^}]*)\}/g

/** Puts the texts of the user's language into a delivered JSON file, whose values hold markers in their place. */
function translateJsonString(json: string): string {
  const { translations } = selectablePartsData
  if (!translations) return json
  return json.replace(marker, (_, textNumber: string, side: string, defaultText: string) => {
    const text = Object.hasOwn(translations, textNumber) ? translations[textNumber] : undefined
    if (text === undefined || text === null) return defaultText
    const middle = text.indexOf('@')
    const half = side === 'l' ? text.slice(0, middle).trim() : text.slice(middle + 1).trim()
    return JSON.stringify(side && middle >= 0 ? half : text).slice(1, -1)
  })
}

/** The parts that can be picked in the drawings of the opened vehicle. They arrive piece by piece and are merged. */
export const selectablePartsData = dataHelper.addReset({
  partsByDvn: {} as Lookup<SelectablePart>,
  /** The rows of each group that is loaded completely. */
  partsByGroup: {} as Lookup<SelectablePart[]>,
  entriesByGroup: {} as Lookup<EntriesOfGroup>,
  positionsByGroup: {} as Lookup<LocationsOfGroup>,
  /** Text number to text, for the files with markers. */
  translations: null as Lookup<string> | null,

  addParts,
  addLocationData(
    entriesByGroup: Maybe<Lookup<EntriesOfGroup>>,
    positionsByGroup: Maybe<Lookup<LocationsOfGroup>>,
  ): void {
    Object.assign(selectablePartsData.entriesByGroup, entriesByGroup)
    Object.assign(selectablePartsData.positionsByGroup, positionsByGroup)
  },
  purgeData,
  mergeExtendedPartInformation: (members: Maybe<Lookup<SelectablePart>>): void => mergeMembers(members),
  mergeDeltaPartInformation: (members: Maybe<Lookup<SelectablePart>>): void =>
    mergeMembers(members, ({ dvnLeft }) => console.log(`Missing part data for ${dvnLeft}`)),
  /** What must outlast a purge for marked parts: their dialog opens for both sides. */
  withOtherSides: (dvns: readonly Dvn[]): Dvn[] =>
    dvns.flatMap((dvn) => {
      const part = selectablePartsData.partsByDvn[dvn]
      return [dvn, part?.dvnLeft, part?.dvnRight].filter((side) => typeof side === 'number')
    }),
  fillDataItalia,
  /** Null also for a part of which only the data of a drawing are known; the rest must be asked for. */
  getFullPartInfo(dvn: Maybe<Dvn | string>): SelectablePart | null {
    const part = selectablePartsData.partsByDvn[String(dvn)]
    return part?.descId ? part : null
  },
  getAdditionalRepairCodes,
  formatRcsForParameter: (repairCodes: readonly RepairCode[]): string => JSON.stringify(repairCodes),
  translateJsonString,
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.selectablePartsData': typeof selectablePartsData
  }
}
