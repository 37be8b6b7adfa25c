import { dataHelper } from './dataHelper.ts'
import type { Dvn, GroupKey, Lookup, RepairCode } from './records.ts'

/** Template of a position without part. */
export interface ManualPosition {
  lnr: number
  desc: string
  rc: RepairCode
  dvn?: Dvn | null
  /** Hours shown in the list. */
  time?: number | null
  /** Hours of a new position. */
  worktime?: number | null
  flatRate?: number | null
  price?: number | null
  priceLacquer?: number | null
  [member: string]: unknown
}

export interface ManualCategory {
  lnr: number
  desc: string
}

interface PlasticRepairFactor {
  /** Hours per damage. */
  factorTime: number
  factorPrice: number
  lacquerLevel: number
}

/** A field of a position that the server doesn't reckon with. */
export interface IdleField {
  field: string
  /** All, where none is named. */
  repairCodes?: string
  isWithoutPart?: boolean
}

/** Dent size to dent count to hours. */
export type HailWorkTimes = Lookup<Lookup<number>>

const isEdition = (variant: string): boolean => configurationData.productVariant === variant

/** Edition, features, saving policy and the constants of hail and dent work. */
export const configurationData = dataHelper.addInitializeData({
  // Edition and host
  productVariant: 'pellucor',
  aktId: null as string | number | null,
  /** Runs inside the claims-management host. */
  zelkora: false,
  readOnly: false,
  /** Positions are entered in the manual table only. */
  manualMode: false,
  isOfflineInstallation: false,
  isDeveloper: false,
  external: false,
  inTeamGroup: false,

  // Saving and calculation
  saveImmediately: false,
  calculateImmediately: false,
  supressEquipmentSelection: false,
  /** Lacquer positions come by themselves with new "E" and "I" positions. */
  lacquerAutomatics: false,
  lacquerExtWorkNumber: '',
  lacquerExtWorkNumberSaved: '',
  lacquerExtWorkNumberDefault: null as string | null,
  wearCalculation: false,
  /** Risk work is an "E" position marked as extension instead of an "R" position. */
  newRiskExtension: false,
  calculateButton: false,
  customizedValidations: false,
  validateCostratesByInit: false,
  supplementLM: 0,
  supplementAdhesive: 0,

  // Input
  useCalculatorsOnInputFields: false,
  hideCalculatorIcons: false,
  fiWorkNumberSetting: 1000,
  idleFields: [] as IdleField[],
  /** Construction times in group names are written as month and year. */
  formatConstTime: true,

  // Graphics and selection
  materialColors: true,
  multiselectionMode: true,
  activeDvnFilter: false,
  zoomFactor: 0,
  quickSelection: true,
  quickSelectionAutoClose: true,
  showTiresInQuickSelection: true,
  allowedDVN: [] as Dvn[],
  targetTab: null as string | null,
  targetGroup: null as GroupKey | null,
  targetDvn: null as Dvn | null,
  recentZone: null as string | number | null,
  recentHailGroup: null as GroupKey | null,
  /** Descriptions of manual positions, in small letters, that lead to the group without a drawing. */
  hiddenGroupNames: [] as string[],
  firstHailGroup: 10000,
  lastHailGroup: 19999,

  // Tools, panels and buttons
  vazezaviziActivated: false,
  evaluationAllowed: false,
  showConstructionTimeButton: true,
  showTires: true,
  showFillingQuantities: true,
  showZavodiDudezDialog: true,
  zavodiDudezUrl: 'https://zavodidudez.example/de/de/zav' as string | null,
  /** The key of a tip is appended. */
  aircUrl: 'http://tipps.example/tipps/zt_tipps.aspx?tipnr=',
  useRepairManuals: false,
  showDamageReportSubMenu: false,
  isDecisionWizardAvailable: false,
  showPrint: true,
  showImageGallery: true,
  activityRelatedDataBtnActive: false,
  activityRelatedDataWageEditable: true,
  isExtendedPartDataAvailable: false,
  isManualOptimizationEnabled: false,
  hasVinNumber: false,

  // Positions and lists
  manualPositions: [] as ManualPosition[],
  manualCategories: [] as ManualCategory[],
  iflPossible: true,
  refurbishPossible: true,
  /** By level: 1 small, 2 medium, 3 large. */
  plasticRepairFactors: [] as (PlasticRepairFactor | null | undefined)[],
  /** The parts with guarantee and goodwill actions, as ",4711,4712,". */
  goodwillDVNs: null as string | null,
  goodwillRulesets: {} as Record<string, unknown>,

  // Hail and dents
  maxDentsKommission: 300,
  /** By dent size, for horizontal and vertical parts. A plain number sets no limit. */
  maxDentsBvatW: 400 as number | Lookup<number> | null,
  maxDentsBvatS: 55 as number | Lookup<number> | null,
  /** Time per square metre; level n uses entry n - 1. */
  dentRemovalTimes: [] as number[],
  /** Method key to name. */
  pressMethodsSwitzerland: {} as Record<string, string>,
  /** Method key to times separated by ";". */
  dentDataSwitzerland: {} as Lookup<string>,
  defaultPressMethod: null as string | number | null,
  /** By method or by position of the part. */
  hailDamageWorkTimes: {} as Lookup<HailWorkTimes>,
  /** Keyed by dents "#" dent size. */
  hailDamageCivdRefNumbers: null as Lookup<number> | null,
  /** Keyed by reference number "#" surface. */
  hailDamageCivdEffort: null as Lookup<{ time: number; material: number }> | null,
  isHailHUKAvailable: false,
  /** Dent size to least dent count to price. */
  hailHUKWages: {} as Lookup<Lookup<number>>,
  /** Hours of setting up and of finishing, and the amount for reading the fault memory. */
  labelRustzeit: '' as string | number,
  labelFinish: '' as string | number,
  labelFehleruausles: '' as string | number,

  /** Basic calculation edition. */
  isBrisklane: (): boolean => isEdition('brisklane'),
  /** Parts-information edition. */
  isRevudade: (): boolean => isEdition('revudade'),
  /** Finishing edition. */
  isMorvatel: (): boolean => isEdition('morvatel'),
  /** Expert calculation edition. */
  isQuintaro: (): boolean => isEdition('quintaro'),
  /** Italian calculation edition. */
  isSolvenra: (): boolean => isEdition('solvenra'),
  /** Professional calculation edition. */
  isDorventa: (): boolean => isEdition('pellucor'),
  isZelkora: (): boolean => configurationData.zelkora,
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.configurationData': typeof configurationData
  }
}
