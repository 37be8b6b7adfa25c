import type { Markup } from '../../global/markup.ts'
import type { Modules } from '../../modules.ts'
import type { activityRelatedData, LacquerMethod } from './activityRelatedData.ts'
import type { configurationData } from './configurationData.ts'
import type { layoutData } from './layoutData.ts'
import type { localizationData } from './localizationData.ts'
import type { positionsData } from './positionsData.ts'
import type { Dvn, Maybe, RepairCode, RepairPosition, SelectablePart } from './records.ts'
import type { vehicleDependentData } from './vehicleDependentData.ts'

/** Message key with optional parameters behind "|", or "*" and a literal text. */
export type MessageString = string

export type FieldValue = string | number | boolean | null | undefined

export type FieldType =
  | 'hint'
  | 'warning'
  | 'checkbox'
  | 'intCheckbox'
  | 'text'
  | 'integer'
  | 'float'
  | 'currency'
  | 'percentage'
  | 'workTime'
  | 'lacquerTime'
  | 'intDropdown'
  | 'floatDropdown'
  | 'textDropdown'

/**
 * A choice of a select. An entry without label stands for "nothing chosen"; value -2 makes a separator line whose length is the
 * label. A text as label is shown as it is, never read as markup.
 */
export type DropdownEntry = [value: string | number, label?: Maybe<Markup | string | number>]

export type FieldCallback<Result> = (context: FieldContext) => Result

/**
 * Describes one input of a repair position: how it is drawn, checked and stored. Every member is optional but `type`; a callback is
 * asked afresh at each use.
 */
export interface FieldDescriptor {
  type: FieldType
  /** The member of the position that the field shows and, without `submit`, writes. */
  field?: string

  label?: MessageString
  /** Where the name of the field depends on the position; `label` is that for titles. */
  getLabel?: FieldCallback<MessageString>
  /** Text behind a checkbox. */
  info?: MessageString
  cssClass?: string
  /** Asked when the caller gives no unit. */
  getUnit?: FieldCallback<Maybe<string>>
  /** Text for a row of its own below the field. */
  getHint?: FieldCallback<Maybe<Markup | string>>

  maxLen?: number
  /** Limits belong to the allowed range. */
  min?: number
  max?: number
  getMin?: FieldCallback<Maybe<number>>
  getMax?: FieldCallback<Maybe<number>>
  /** Of a "float" field; without `decimals` and `getDecimals` it has those of the currency. */
  decimals?: number
  getDecimals?: FieldCallback<Maybe<number>>
  step?: number

  entries?: DropdownEntry[]
  getEntries?: FieldCallback<Maybe<DropdownEntry[]>>
  /** The option that stands for no value; without it the empty text for "textDropdown" and -1 for the others. */
  nullValue?: string | number
  /** Leaves out the entry "Please select" or "No value" that a dropdown otherwise gets by itself. */
  suppressDefault?: boolean

  /** An information button behind the input. */
  showInfo?: true | FieldCallback<boolean>
  showInfoTooltip?: MessageString
  showInfoCallback?: FieldCallback<unknown>

  onInit?: FieldCallback<void>
  /** False: the field doesn't exist here; only a `submit` of its own still runs, with null. */
  checkRender?: FieldCallback<boolean>
  /** True: the row is there but not shown, and the input disabled. */
  checkHidden?: FieldCallback<boolean>
  /** Fixed state of a hint or warning without `checkHidden`. */
  hidden?: boolean
  checkDisabled?: FieldCallback<boolean>
  mandatory?: boolean
  checkMandatory?: FieldCallback<boolean>
  /** What to say while the mandatory field is empty, where an entry in another one would do as well. */
  getMissingText?: FieldCallback<string | null>

  /** The value when it isn't simply the member `field`. */
  getValue?: FieldCallback<FieldValue>
  /** Runs on every change, also on an invalid one. */
  onChange?: (context: FieldContext, event: Event) => void
  /**
   * Fields whose hidden, disabled and mandatory state depend on this one; "*updateRC" stores the value at once and lets the dialog
   * settle the repair codes of the part.
   */
  changeDependencies?: string[]
  /** False: the value is neither processed nor stored. */
  checkSubmit?: FieldCallback<boolean>
  /** Stores the value instead of the plain assignment to `field`. Also runs for a disabled field. */
  submit?: FieldCallback<void>
}

/** Positions of the same part by repair code or group name; in dialogs the working copy of the part. */
export type RelatedPositions = Readonly<Record<string, unknown>>

/** What the field engine asks of the dialog that hosts a form. */
export interface FieldDialog {
  updateRcSelections?(dvn: Dvn, repairCode: Maybe<RepairCode>): void
}

/** What a form knows about a field besides its name, its prefix and the position. */
export interface FieldOptions {
  part?: Maybe<SelectablePart>
  relatedPositions?: Maybe<RelatedPositions>
  mandatory?: Maybe<boolean>
  disabled?: Maybe<boolean>
  unit?: Maybe<string>
  isInTable?: Maybe<boolean>
  dialog?: Maybe<FieldDialog>
}

/** What every callback of a descriptor gets. It lives as long as the field is on the page and is kept up to date there. */
export interface FieldContext extends FieldOptions {
  fieldName: string
  fieldData: FieldDescriptor
  prefix: string
  pos: RepairPosition
  /** Typed; null for an empty input, not-a-number for a text that is no valid number. */
  value: FieldValue

  vehicleDependentData: typeof vehicleDependentData
  configurationData: typeof configurationData
  activityRelatedData: typeof activityRelatedData
  positionsData: typeof positionsData
  localizationData: typeof localizationData
  layoutData: typeof layoutData
  inputHelper: Modules['zod.util.inputHelper']
  formattingHelper: Modules['zod.util.formattingHelper']

  /** Whether the row of another field of the same form is on the page. */
  isFieldRendered(fieldName: string): boolean
  /** The value of a field of the same form: typed on the page, else computed, else stored. Null for an unknown name. */
  getFieldValue(fieldName: string): FieldValue

  /** The value when the field was set up. */
  oriValue?: FieldValue
  error?: Maybe<string>
  /** Set when the field is submitted. */
  hidden?: boolean
}

/** Descriptors by field name. */
export type FieldCatalogue = Readonly<Record<string, FieldDescriptor>>

/** The fields of a repair position. */
export type FieldName =
  // Description and previous damage
  | 'isManualName'
  | 'processName'
  | 'processNameDamageScope'
  | 'partName'
  | 'preDamage'
  | 'preDamagePercentage'
  | 'preDamageFlatValue'
  | 'preDamageRemoveOnly'
  // Part and price
  | 'partNumber'
  | 'defaultPartNumber'
  | 'price'
  | 'defaultPrice'
  | 'noDefaultPrice'
  | 'usedPart'
  | 'discount'
  | 'newForOld'
  | 'priceCorrection'
  | 'withPart'
  // Measures
  | 'amount'
  | 'length'
  | 'width'
  | 'measuresSelection'
  // Work
  | 'workExternal'
  | 'workExternalLacquerInfo'
  | 'workNumber'
  | 'defaultWorkNumber'
  | 'workTimeType'
  | 'workTime'
  | 'workFlat'
  | 'workTimeAdd'
  | 'workTimeSubtract'
  | 'supplementDifficulty'
  | 'workFlatWithMaterial'
  | 'workTimeWarning'
  | 'defaultWorkTime'
  | 'noDefaultWorkTime'
  | 'extensionTime'
  | 'extensionPrice'
  | 'isExtensionPos'
  | 'workLevel'
  | 'workType'
  | 'location'
  | 'spotCount'
  | 'opt'
  | 'crossSeries'
  // Lacquer
  | 'lacquerTimeType'
  | 'lacquerTime'
  | 'lacquerFlatWithMaterial'
  | 'lacquerMaterial'
  | 'lacquerSurface'
  | 'lacquerLevel'
  | 'lacquerMaterialType'
  | 'lacquerLevelCz'
  | 'lacquerSurfaceCz'
  | 'lacquerScratchLengthCz'
  | 'lacquerFinishCzReplace'
  | 'lacquerFinishCzOverhaul'
  | 'lacquerLevelCesvi'
  | 'lacquerFinishCesvi'
  | 'lacquerDifficultyCesvi'
  | 'lacquerTimeSpain'
  | 'lacquerMaterialSpain'

/** Which measures a position has, and what its amount, price and time are counted by. */
export interface MeasureData {
  showAmount: boolean
  showLength: boolean
  showWidth: boolean
  lengthUnit: 'm' | 'mm' | null
  lengthUnitLabel: string | null
  amountUnit: string | null
  amountUnitLabel: string | null
  /** Null when the price isn't multiplied. */
  priceUnitLabel: string | null
  timeUnitLabel: string | null
}

/** Stands for one input that a lacquer level of the method "cz" opens. */
export type CzInput = 'surface' | 'scratchLength' | 'finishReplace' | 'finishOverhaul'

type LevelsOfPartKind = (context: FieldContext, lacquerPartType: Maybe<string>) => DropdownEntry[]
type EuroLevels = (lacquerPartType: Maybe<string>, context: FieldContext) => DropdownEntry[]
type CzLevels = (context: FieldContext, isReplace: Maybe<boolean>, isOverhaul: Maybe<boolean>) => DropdownEntry[]

/** What the field catalogue offers besides its descriptors. */
interface FieldOperations {
  getMeasureData: FieldCallback<MeasureData>

  isAustriaWindshield: FieldCallback<boolean>
  /** Price and time of the windscreen repair for the chosen number of damages. */
  getAustriaWindshieldData: FieldCallback<{ price: number; time: number } | null>
  getPartName: FieldCallback<string | null>
  /** The catalogue's part number, note on ordering and price; only replacements have them. */
  getDefaultPartNo: FieldCallback<string | null>
  getOrderInfo: FieldCallback<string | null>
  getDefaultPrice: FieldCallback<number | null>

  /** Null when the cost rates name no such wage. */
  getSelectedWagePerHour(
    activityData: typeof activityRelatedData,
    workType: Maybe<number>,
    workLevel: Maybe<number>,
  ): number | null
  /** What the entered work costs; null when that isn't known. */
  getWageCosts: FieldCallback<number | null>
  isTimeOrFlatRequired: FieldCallback<boolean>

  /** The levels of the current method; null for one that has none. */
  getLacquerLevels: FieldCallback<DropdownEntry[] | null>
  getLacquerLevelsEuro: LevelsOfPartKind
  getLacquerLevelEuroACH: EuroLevels
  getLacquerLevelsEuroDefault: EuroLevels
  getLacquerLevelsAzt: LevelsOfPartKind
  getLacquerLevelsManuf: LevelsOfPartKind
  getLacquerLevelsCz: FieldCallback<DropdownEntry[]>
  getLacquerLevelCzMetal: CzLevels
  getLacquerLevelCzPlastic: CzLevels
  getLacquerLevelsCesvimap: FieldCallback<DropdownEntry[]>
  /** The level that the lacquer automatics propose for a new lacquer position. */
  getDefaultLacquerLevel: FieldCallback<number | null>
  getDefaultLacquerLevelForReplaceAndRepair(level: Maybe<number>, context: FieldContext): number | null
  getDefaultLacquerLevelCH(level: Maybe<number>, context: FieldContext): number | null
  /** An automatic level on the scale of the method; without a method on the manufacturers' scale, which ends at 4. */
  convertDefaultLacquerLevel(
    level: Maybe<number | string>,
    part: Maybe<SelectablePart>,
    vehicleData: Pick<typeof vehicleDependentData, 'lacquerLevelConvPlastic' | 'lacquerLevelConvMetal' | 'dataCountry'>,
    method?: Maybe<LacquerMethod>,
  ): number | null
  getVisibleFieldsForCz: FieldCallback<CzInput[]>
  /** Time and material are entered instead of a level. */
  isManualLacquerSpain: FieldCallback<boolean>
}

export type CommonFieldData = Readonly<Record<FieldName, FieldDescriptor>> & FieldOperations

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.commonFieldData': CommonFieldData
  }
}
