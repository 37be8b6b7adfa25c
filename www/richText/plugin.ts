import type { DialogDefinition } from './dialog.ts'

export interface ToolbarButton {
  name: string
  label: string
  /** SVG markup. */
  icon: string
  /** A sub-group that the toolbar lacks is added at its end. */
  group: string
  showsLabel?: boolean
  worksReadOnly?: boolean
  command?: string
  /** A button with choices opens a list of them. */
  choices?: () => Choice[]
}

export interface Choice {
  text: string
  choose(): void
}

/** An element that is one closed unit in the text. All its data stand in its attributes, so that undo and copying carry them along. */
export interface WidgetType {
  /** Also the name of the command that inserts one. */
  name: string
  /** Finds it in loaded and pasted text. */
  selector?: string
  /** Brings an element up to date when it is recognised. */
  init?(element: HTMLElement): void
  /** Opens its dialog: for this element, or for a new one. */
  edit(element?: HTMLElement): Promise<void>
}

/** The editor as its plug-ins see it. */
export interface PluginHost {
  /** The table of the editor's language, else the English one. */
  texts<Table>(tables: { en: Table } & Record<string, Table>): Table
  /** What the configuration holds for the plug-in. */
  settings<Settings>(): Partial<Settings>
  addButton(button: ToolbarButton): void
  addCommand(name: string, run: () => void): void
  addWidget(type: WidgetType): void
  /** Resolves with whether the user confirmed. */
  ask(dialog: DialogDefinition): Promise<boolean>
  /** Cleaned, and with its widgets recognised. */
  parse(html: string): Node[]
  /** Puts the nodes in at the cursor, as one step to undo. */
  insert(nodes: Node[]): void
  /** Makes one step to undo of what `work` does to the text. */
  change(work: () => void): void
  fireSave(): void
}

export type Plugin = (editor: PluginHost) => void

export const inLanguage = <Table>(language: string, tables: { en: Table } & Record<string, Table>): Table =>
  Object.hasOwn(tables, language) ? tables[language]! : tables.en

/** The entry of a table whose keys come from outside. */
export const entryOf = <Value>(table: Record<string, Value> | undefined, key: string | undefined): Value | undefined =>
  table && key !== undefined && Object.hasOwn(table, key) ? table[key] : undefined
