import type { Markup } from '../../../../global/markup.ts'
import type { Copies } from '../../../controller/positionsController/workingCopies.ts'
import type { MessageString, RelatedPositions } from '../../../model/fields.ts'
import type { Maybe, RepairCode, RepairPosition, SelectablePart } from '../../../model/records.ts'
import type { PanelHost, SelectableDetailPanel } from '../detailPanel.ts'

/** "rcOnly" names the work without the part; with false there is no title, but its warnings are shown. */
export type TitleMode = boolean | 'rcOnly'

/** The kind of damage that a repair by damage type deals with. */
export type DamageType = 'general' | 'plastic' | 'glass'

export type PanelArguments = [
  element: HTMLElement,
  position: RepairPosition,
  /** The positions of the same part, or of the same group: the dialog's working copy. */
  positionsByRc: Maybe<RelatedPositions>,
  part: Maybe<SelectablePart>,
  /** Begins every element id of the panel, so that several panels can stand in one dialog. */
  inputPrefix: string,
  withTitle?: Maybe<TitleMode>,
  /** Without a dialog there is no checkbox in the title, and nobody is told of other positions. */
  dialogInstance?: Maybe<PanelHost>,
]

/** The panel of an ordinary repair position. */
export interface PositionDetailPanel extends SelectableDetailPanel {
  readonly type: 'default'
  readonly element: HTMLElement
  readonly position: RepairPosition
  positionsByRc: Maybe<Copies>
  part: Maybe<SelectablePart>
  readonly inputPrefix: string
  readonly withTitle: TitleMode
  readonly dialogInstance: Maybe<PanelHost>
  selected: boolean
  isAustriaWindshield: boolean
  /** This panel has switched the lacquer position of the part on. */
  lacquerAdded: boolean
  /** "unknown" where the data of the part are missing, absent for a position without part. */
  lacquerPartType?: Maybe<string>
  /** While the panel is drawn: a chapter has been opened and not closed. */
  chapterOpen: boolean
  /** In the page for as long as the panel is shown. */
  firstBlock?: Element | null
  /** The lacquer position that goes with the repair of a plastic part. */
  lacquerPos?: RepairPosition

  /** The part can't be lacquered by the method of this calculation, so the panel is locked. */
  hasWarnings(): boolean
  showProcessInfo(): void
  updateAfterProcessInfo(): void

  createTitleBlock(block: string): Markup
  addSelectionCheckboxToTitle(): Markup
  addActualTitleToTitle(): Markup
  addFastTrackTxt(): Markup
  addPriceInfoButtonToTitle(): Markup
  addWarningsToTitle(): Markup
  addPartWarningsToWarning(): string[]
  addLacquerWarningsToWarnings(): string[]

  /** The names of the blocks, in the order in which they are shown. A "*" behind a name makes it mandatory. */
  getDataPerRc(repairCode: Maybe<RepairCode>): string[]
  getDataPerRcLacquerManual(): string[]
  getDataPerRcLacquerWithPart(): string[]
  createBlock(block: string): Markup
  addEventsForBlock(block: string): void
  submitRcDataBlock(block: string): void
  openChapter(chapterId: string, title: MessageString): Markup
  closeChapter(): Markup
  checkChapter(chapterId: string): void

  createWear(wearGroup: Maybe<string>): Markup
  submitWear(): void

  createDamageSelection(mandatory: boolean): Markup
  getRepairTypeFromTabSelection(): DamageType
  updateDamageSelectionType(): void
  updatePlasticDamageCount(): void
  updateWorkTimeAndPriceAustriaWindshield(): void
  submitDamageSelection(): void

  createDentRemoval(): Markup
  createParkingDents(): Markup
  updateCavityUndercoatButton(): void
  createCavityUndercoatBtnLabel(
    hasCavity: boolean,
    defaultCavity: boolean,
    hasUndercoat: boolean,
    defaultUndercoat: boolean,
  ): Markup

  /** Ask the server what a replacement costs, and what the manufacturer provides for the work. */
  requestCostComparision(): void
  requestWorkInformation(): void
}

/** Some members of the panel, written apart from the others. */
export type Members<Name extends keyof PositionDetailPanel> = Pick<PositionDetailPanel, Name> &
  ThisType<PositionDetailPanel>

export type PositionDetailPanelClass = new (...panel: PanelArguments) => PositionDetailPanel

export interface CommonPosDetails {
  /** Draws the panel into the element at once. */
  getInstance(...panel: PanelArguments): PositionDetailPanel
}

declare module '../../../../modules.ts' {
  interface Modules {
    'zod.presenter.positionDetails.commonPosDetails': CommonPosDetails
  }
}
