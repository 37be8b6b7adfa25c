import type { VehicleType } from '../enum/vehicleTypes.ts'
import { configurationData } from './configurationData.ts'
import { dataHelper } from './dataHelper.ts'
import type { MaintenancePlan } from './maintenancePlan.ts'
import type { ConstructionGroup, Dvn, GroupKey, Lookup, Maybe, SelectablePart } from './records.ts'

export interface LacquerLayer {
  zavLacquerLayer?: string | number | null
  desc?: string | null
  descMetal?: string | null
  descPlastic?: string | null
}

/** Ids from 10 up are extras that the user ticks per dent. 1 is the preparation time, 2 the deduction in percent with lacquer. */
export interface ParkingDentOption {
  id: number
  desc: string
  /** In the vehicle's units. */
  time: number
}

export interface AircTip {
  key: string | number
  name: string
  constGrp?: GroupKey | null
}

/** Shares, hours and an amount of the hail calculation; each may come as a text. */
export type HailConstant =
  | 'hailSupplementLA'
  | 'hailAdhesive'
  | 'hailFinishing'
  | 'hailSetupTime'
  | 'setupTime'
  | 'smallParts'
  | 'costsFlatAmount'

/** Groups by their sort key, which as text gives the order. */
type SortedGroups = Record<string, ConstructionGroup>

const digits = (value: string | number): string => String(value).padStart(3, '0').slice(-3)
/** Hail drawings have group numbers of their own. */
export const inHailRange = (group: GroupKey): boolean =>
  group >= configurationData.firstHailGroup && group <= configurationData.lastHailGroup

function place(groups: SortedGroups, sortNumber: string, group: ConstructionGroup): void {
  const sortKey = `${sortNumber}-${digits(group.key)}`
  // Only the last three digits of a key count for the order; a longer one may meet another group there.
  groups[Object.hasOwn(groups, sortKey) ? `${sortKey}-${group.key}` : sortKey] = group
}

const inOrder = (groups: SortedGroups = {}): ConstructionGroup[] =>
  Object.entries(groups)
    .toSorted(([a], [b]) => (a < b ? -1 : 1))
    .map(([, group]) => group)

function initializeGroups(): void {
  const data = vehicleDependentData
  data.groupNamesById = {}
  data.groupsByZone = {}
  data.groupsOverZone = {}
  data.hailGroupIds = []
  data.hailGroups = []
  for (const group of data.constructionGroups ?? []) {
    const isHail = Boolean(group.isHail) || inHailRange(group.key)
    if (isHail) {
      data.hailGroupIds.push(group.key)
      data.hailGroups.push(group)
    }
    if (group.key === 0 || group.key >= configurationData.firstHailGroup) continue
    data.groupNamesById[group.key] = group.name
    if (isHail || group.diversions) continue
    if (!group.zones) place(data.groupsOverZone, '9999', group)
    for (const entry of group.zones ?? []) {
      const [zone = '', sortNumber = ''] = entry.split('-')
      place((data.groupsByZone[zone] ??= {}), digits(sortNumber), group)
    }
  }
}

/** Everything about the identified vehicle. */
export const vehicleDependentData = dataHelper.addInitializeData(
  {
    /** "A", "CH", "CZ" and "SK" switch the behaviour of their countries on; everything else is handled as Germany. */
    dataCountry: 'D  ',
    dataCountryIso: 'DE',
    vehicleType: 1 as VehicleType,
    manufacturer: 1,
    mainType: 1,
    subType: 1,
    vehicleDesc: null as string | null,
    /** In the maker's coding: 120 per year since 1970, 10 per month. */
    constTime: 4711,
    identifiedByVin: false,
    equipment: [] as number[],
    /** The maker's own codes. */
    vinEquipmentCodes: [] as string[],
    currentRim: null as number | null,
    /** A vehicle without drawings, handled in the manual table. */
    isDisengaged: false,
    manufacturerImageCopyright: null as string | null,

    workLevelsList: [1, 2, 3],
    workTypesList: [1, 2, 3],
    timeUnits: 'Hours',
    /** 1 means that times are kept in hours. */
    timeUnitsPerHour: 1,
    timeUnitsDecimals: 2,
    timeUnitsCalculator: 2,
    timeUnitsInCalculation: 'Hours',
    timeUnitsPerHourInCalculation: 1,
    timeUnitsDecimalsInCalculation: 2,
    timeUnitsLacquer: 'Hours',
    timeUnitsPerHourLacquer: 1,
    timeUnitsDecimalsLacquer: 2,
    timeUnitsInCalculationLacquer: 'Hours',
    timeUnitsPerHourInCalculationLacquer: 1,
    timeUnitsDecimalsInCalculationLacquer: 2,
    isManualTimeInHours: false,
    unitLacquerMaterialManufacturer: 'qdm',
    paintTypeDescription: '',

    constructionGroups: [] as ConstructionGroup[] | null | undefined,
    /** The following are made from the construction groups. Ordinary groups only. */
    groupNamesById: {} as Lookup<string>,
    groupsByZone: {} as Lookup<SortedGroups>,
    /** Groups of no zone, which every zone lists. */
    groupsOverZone: {} as SortedGroups,
    hailGroupIds: [] as GroupKey[],
    hailGroups: [] as ConstructionGroup[],

    withHailGraphics: true,
    /** Parts that lie horizontally. */
    horizontalParts: [] as Dvn[],

    /** From a lacquer level that is proposed by itself to the scale in use. */
    lacquerLevelConvMetal: {} as Lookup<number>,
    lacquerLevelConvPlastic: {} as Lookup<number>,
    lacquerLevelByManufMap: {} as Lookup<LacquerLayer>,
    xlkoConstants: {} as Partial<Record<HailConstant, string | number>>,
    /** Dent size to time in the vehicle's units. */
    parkingDentTime: {} as Lookup<number>,
    parkingDentOptions: [] as ParkingDentOption[],
    damagedPointsList: [] as number[],
    damageCountInformation: [] as { countSpotRepair: number; price: number; time: number }[],

    hasMaintenance: false,
    /** A list once it is loaded; the empty record means not asked yet, an empty list that there is no plan. */
    maintenancePlan: {} as MaintenancePlan[] | Record<string, never> | null | undefined,
    fillingQuantities: {} as Record<string, unknown>,
    /** The empty record counts as no tips. */
    aircTips: {} as AircTip[] | Record<string, never>,

    evalNotPossible: null as string | null,
    /** Milliseconds. */
    evalRegDate: null as number | null,
    evalMileage: null as number | null,
    evalContainer: null as string | null,
    evalContainers: [] as [value: string, label: string][],

    initializeGroups,
    getNameForGroup: (group: GroupKey): string | undefined => vehicleDependentData.groupNamesById[group],
    getGroupsForZone: (zone: string | number): ConstructionGroup[] => [
      ...inOrder(vehicleDependentData.groupsByZone[zone]),
      ...inOrder(vehicleDependentData.groupsOverZone),
    ],
    isGroupInZone: (zone: string | number, group: GroupKey): boolean =>
      vehicleDependentData.getGroupsForZone(zone).some(({ key }) => key === group),
    isValidGroup: (group: Maybe<GroupKey | string>): boolean =>
      (vehicleDependentData.constructionGroups ?? []).some(({ key }) => String(key) === String(group)),
    isHailGroup: (group: Maybe<GroupKey>): boolean =>
      typeof group === 'number' &&
      (group === 0 || inHailRange(group) || vehicleDependentData.hailGroupIds.includes(group)),
    /** The first group in the vehicle's order that shows the part and is not marked as hail. */
    getFirstGroupForPart: (part: Pick<SelectablePart, 'constGrps'>): GroupKey | null =>
      vehicleDependentData.constructionGroups?.find(({ key, isHail }) => !isHail && part.constGrps?.includes(key))
        ?.key ?? null,
  },
  'initializeGroups',
)

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.vehicleDependentData': typeof vehicleDependentData
  }
}
