import type { Markup } from '../../../../global/markup.ts'
import type { RepairPosition } from '../../../model/records.ts'
import type { HailDetailPanelDE } from './panel.ts'

/** One of the two tabs on which dents are entered. */
export interface DentsTab {
  panel: HailDetailPanelDE
  variant: 'press' | 'prepress'
  prePress: boolean
  /** Begins the ids of its fields. */
  prefix: 'press' | 'prePress'
  work: RepairPosition
  lacquer: RepairPosition
}

/** How a method of counting dents fills a tab. The panel follows the fields, and wires the times, the paint and the measures. */
export interface MethodForm {
  /** Whether the configuration has what it needs; always, when absent. */
  isOffered?(): boolean
  /** Of the columns of the comparison, and of the pre-press tab. */
  titles(): { press?: string; prepress: string; prepressTab: string }
  /** The fields, without their prefix, that both tabs hold alike. */
  mirrored: readonly string[]
  /** The user has changed to this method: makes what was entered by another one fit. */
  adopt?(work: RepairPosition): void
  /** The user changes to another one: takes back what that did. */
  release?(work: RepairPosition): void
  createDetails(tab: DentsTab): Markup
  /** After every change of a field, and once at first: brings the position and the comparison up to date. */
  recalculate(tab: DentsTab): void
  /** Writes the method's fields into the repair position, inside a batch validation. */
  submit(tab: DentsTab): void
  /** For a form that shows the measures in a way of its own: the part has got others. */
  showMeasures?(tab: DentsTab): void
}
