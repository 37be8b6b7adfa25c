/** A named row of sub-groups of buttons, one sub-group, or "/" for a new row. `toolbar.ts` says what the sub-groups hold. */
type ToolbarGroup = { name: string; groups?: string[] } | '/'

/** A look that the user can give to the element under the cursor. */
interface ElementStyle {
  name: string
  element: string
  styles: Record<string, string>
}

export interface SpellCheckSettings {
  spellCheckAtStart?: boolean
  spellCheckOptionsNotStored?: 'all'
  /** A full locale: "de_DE". */
  spellCheckLanguage?: string
}

/** What an editor is made from. Every element, attribute, style and class of a text is kept, unless it could run or ask for input. */
export interface EditorConfig extends SpellCheckSettings {
  /** Short: "de". */
  language: string
  height?: string
  toolbarGroups: ToolbarGroup[]
  /** Names joined by ",", as are the plug-ins. */
  removedButtons?: string
  extraPlugins?: string
  styles?: ElementStyle[]
  /** The text gets on paper, which shows no picture that only its address on the web leads to. */
  isPrinted?: boolean
  /** What each plug-in offers, under its name. */
  pluginSettings?: Record<string, unknown>
}

export const pluginNames = {
  HORIZONTAL_SEPARATOR: 'qv-horizontal-separator',
  CASE_IMAGE_WIDGET: 'qv-case-image-widget',
  CASE_DATA_VAR_WIDGET: 'qv-case-data-var-widget',
  CASE_TEXT_BLOCKS: 'qv-case-distribution-text-blocks-combo',
  INVOICE_DATA_VAR_WIDGET: 'qv-invoice-data-var-widget',
  SAVE: 'qv-save',
} as const

export const textBlocksWidgetName = 'qv-case-distribution-text-blocks-widget'

type ByField<Value> = Record<string, Record<string, Value>>

/** The data fields by the key of their category, then by their name. */
export interface FieldSettings {
  categories: [name: string][]
  /** Used both ways: a category's name in any language gives its key, and its key gives today's name. */
  group_translation_to_key_mappings: Record<string, string>
  fields: Record<string, [name: string][]>
  fields_xpath_to_translation_mappings: Record<string, string>
  /** By key and name, joined by "_". */
  xpaths: Record<string, string>
  fieldsResizable: ByField<boolean>
  heights: ByField<string>
  datatypes: ByField<string>
  dataformats: ByField<string>
  detailselement: ByField<string>
  detailfilter: ByField<string>
  dependingon: ByField<string>
}

export interface TextBlockSettings {
  groups: [caption: string][]
  textblockTitles: Record<string, [title: string][]>
  textblockContents: Record<string, [[content: string]]>
}

export interface SeparatorSettings {
  availableStyles: [label: string, [style: string]][]
}

/** Three lists in step. A text stores the address in `fullsize`; the thumbnail's is only shown, so it may carry a token. */
export interface CaseImageSettings {
  thumbnails: string[]
  fullsize: string[]
  description: string[]
}
