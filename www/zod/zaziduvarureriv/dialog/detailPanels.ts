/** The panels that dialogs for repair positions show. They draw themselves at once, so their modules are loaded with the dialog. */
import { isAvailable, loadByName, loaded, type ModuleId } from '../../modules.ts'
import type { Copies } from '../controller/positionsController/workingCopies.ts'
import type { AdditionalRepairProcess } from '../model/addDialogData.ts'
import type {
  Dvn,
  GraphicEntry,
  Maybe,
  PartPosition,
  PartPositions,
  RepairPosition,
  SelectablePart,
} from '../model/records.ts'
import type { CommonPosDetails, TitleMode } from '../presenter/positionDetails/commonPosDetails/types.ts'
import type { DetailPanel, PanelHost, SelectableDetailPanel } from '../presenter/positionDetails/detailPanel.ts'
import type { HintDetails } from '../presenter/positionDetails/hintDetails.ts'

interface HailDetails {
  /** Null where the data country has none. */
  getHailMethods(): unknown
  getInstance(
    element: HTMLElement,
    identifier: Dvn | string,
    hailPositions: Copies,
    part: Maybe<SelectablePart>,
    entries: Maybe<GraphicEntry[]>,
    entryIdx: Maybe<number>,
    withTitle: TitleMode,
    host: PanelHost,
    positions: PartPositions,
  ): SelectableDetailPanel
}

interface GoodwillDetails {
  getInstance(
    element: HTMLElement,
    positions: PartPosition,
    part: Maybe<SelectablePart>,
    inputPrefix: string,
    withTitle: boolean,
    dvn: Dvn,
  ): SelectableDetailPanel
}

interface AdditionalDetails {
  getInstance(
    element: HTMLElement,
    position: RepairPosition,
    process: AdditionalRepairProcess,
    inputPrefix: string,
  ): DetailPanel
}

/** What the panel of a position from a list may change, and how its price is stored; all have a meaning when absent. */
export interface SimpleDetailOptions {
  savedPrice?: 'unit' | 'total'
  multiplyWork?: boolean
  amountMandatory?: boolean
  totalPriceEdit?: boolean
  totalTimeEdit?: boolean
}

interface SimpleDetails {
  getInstance(
    element: HTMLElement,
    position: RepairPosition,
    inputPrefix: string,
    options: SimpleDetailOptions,
  ): DetailPanel
}

interface Panels {
  commonPosDetails: CommonPosDetails
  hintDetails: HintDetails
  hailPosDetails: HailDetails
  opelGoodwillPosDetails: GoodwillDetails
  additionalPosDetails: AdditionalDetails
  simplePosDetails: SimpleDetails
}

const idOf = (name: string) => `zod.presenter.positionDetails.${name}` as ModuleId

/** Absent for a kind of panel that is still to come; what needs it is not offered. */
export const findPanel = <Name extends keyof Panels>(name: Name): Panels[Name] | undefined =>
  loaded(idOf(name)) as Panels[Name] | undefined

/** Goes on at once when the panels are there; else `wait` runs first. */
export function withPanels(names: readonly (keyof Panels)[], go: () => void, wait: () => void): void {
  const missing = names.map(idOf).filter((id) => isAvailable(id) && !loaded(id))
  if (missing.length === 0) return go()
  wait()
  Promise.all(missing.map(loadByName))
    .then(go)
    .catch((error: unknown) => console.error('The fields of the position could not be shown', error))
}
