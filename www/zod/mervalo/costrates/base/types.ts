/** How a tab describes its fields, and what the templates get of them. */
import type { CostRateData, OptionData, SelectItem, SelectItemGroup } from './records.ts'

export interface ModeRule {
  val: number
  rules: FieldRule
}

export interface FieldRule {
  /** Both bounds are allowed; a missing one is no bound. */
  interval?: { min?: number; max?: number }
  /** Null stands for the decimals of the page. */
  decimalPlaces?: number | null
  decimalSeparator?: string
  groupingSeparator?: string
  /** Declared only: no input limits its length. */
  maxlength?: number
  /** The message names the bounds by {5} and {6}, and `paintMethod` by {4}. */
  replace?: boolean
  paintMethod?: string
  /** In small letters; a plain text must contain none of them. */
  keywords?: string[]
  /** Follows the property in the key of the message. */
  vmAdditional?: string
  /** The bound is inherited. */
  customMinMax?: boolean
  /** A discount has a rule for each of its modes. */
  percent?: ModeRule
  absolute?: ModeRule
  Steuerneutral?: ModeRule
}

export type FieldType =
  | 'text'
  | 'plainText'
  | 'checkbox'
  | 'radio'
  | 'select'
  | 'imgselectmenu'
  | 'editableSelect'
  | 'multipleSelect'
  | 'accordion'
  | 'group'
  | 'title'
  | 'span'
  | 'label'
  | 'discount'
  | 'hidden'
  | 'custom'

/** A field that a radio or a choice of a multiple select switches on and off. */
export interface IncludeChange {
  id: string
  active_val?: string
  defaultValue?: string | number
  withRaidoChange?: boolean
  noMandatory?: boolean
  hasMandatoryLabel?: boolean
}

interface LabelKeys {
  classL?: string
  styleL?: string
  labelSpan?: string
  isMandatoryL?: boolean
  /** Makes the label a heading. */
  blod?: string
  inputOnly?: boolean
  /** After "vehicleRepair.lbl."; the id unless given. */
  msgKey?: string
  /** `msgKey` is a whole key. */
  withMsgPrefix?: boolean
  label?: string
  msgAddtional?: string
  calculationUnit?: string
}

/** Written by the marking of a set that stands in a hierarchy. */
interface HierarchyKeys {
  hierarchyLevel?: string | null
  blockType?: number | null
  hierarchyGroupFields?: string[]
}

/** They reach the element as they are. */
export interface InputKeys extends HierarchyKeys {
  /** Of a radio, what it stands for. */
  mode?: number | string
  /** The radio group that a title or an accordion stands for. */
  radioName?: string
  style?: string
  inputSpan?: string
  title?: string
  /** Names an input without a label: for screen readers, and above it where the rows are narrow. */
  caption?: string
  readOnly?: string | boolean
  disabled?: string | boolean
  /** Written by the locking. */
  blocked?: boolean
  timeSystem?: 'manufacturer' | 'hour'
  /** The hint behind the input. */
  spanText?: string
  /** The hint's element is there also while it is empty. */
  spanTextField?: boolean
  spanTextTitle?: string
  isMutipleSelect?: boolean
  legend?: string
}

export interface Descriptor extends LabelKeys, InputKeys {
  /** The property of the factor; the element is `<Factor>_<id>`. */
  id: string
  type: FieldType
  /** Of a radio, the property that stores the choice. */
  name?: string
  show?: boolean
  /** Further fields of the same row. */
  appendices?: Descriptor[]
  rules?: FieldRule
  maxlength?: number
  classE?: string
  classG?: string
  noId?: boolean
  /** A discount without the choice of percent or amount. */
  noMode?: boolean
  /** Written by the row builder. */
  rdiscount?: ElementModel[]
  includeChanges?: IncludeChange[]
  /** The fields of the other radios keep their values. */
  contentSilient?: boolean
  withoutNoValOption?: boolean
  wihtOptionGroup?: boolean
  selectValue?: unknown
  withoutInheritance?: boolean
  /** Ids, joined by ",", of fields that are inherited together with this one. */
  hierarchyDependendant?: string
}

/** What the tab's copy of its factor holds for a select. */
export interface SelectModel {
  selectedItem: unknown
  allItems?: readonly SelectItem[] | readonly SelectItemGroup[]
}

export interface OptionEntry {
  key: string | number
  value: string | number
  selected?: true
  optData?: OptionData
}

export interface AccordionItem {
  title: string
  rows: Row[]
  /** What the record holds while this panel is open; its place unless given. */
  value?: number
}

/** A label or an input. All texts are plain. */
export interface ElementModel extends InputKeys {
  id?: string
  name?: string
  type?: FieldType
  class?: string
  /** Of a check box or a radio, "checked" or null. */
  value?: string | number | null
  isMandatory?: boolean
  blod?: string
  labelSpan?: string
  radioText?: string
  /** The radios of a discount's modes. */
  discount?: ElementModel[]
  editable?: boolean
  selectValue?: string
  noVal?: OptionEntry | null
  options?: OptionEntry[]
  optionGroups?: { id: string; group: string; options: OptionEntry[] }[]
  items?: AccordionItem[]
  rows?: Row[]
  /** Of the tabs whose choice the controls of a hierarchy stand for. */
  tabId?: string
}

/** A radio has no label of its own. */
export type FieldModels = [label: ElementModel, element: ElementModel] | [radio: ElementModel]

/** The models of a field, then a list for each of its appendices. */
export interface Row {
  row: (ElementModel | FieldModels)[]
}

export interface TabsModel extends HierarchyKeys {
  /** The field that the choice of a tab stands for. */
  id: string
  tabId: string
  tabs: { id: string; desc: string; rows: Row[] }[]
}

/** The module "vehicleRepair.costRates." + `jsFactor`. A promise that it gives is awaited. */
export interface ChapterModule {
  renderChapter(data: CostRateData): unknown
  getVData?(): Descriptor[]
}

/** One tab of the lacquer chapter, which draws the rows between the two steps. */
export interface LacquerTabModule<Model> {
  getContent(lacquerCostFactor: Model, jsFactor?: string): Row[]
  initialize(lacquerCostFactor: Model): void
  getVData(): Descriptor[]
}
