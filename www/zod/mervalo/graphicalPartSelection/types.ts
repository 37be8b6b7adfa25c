import type { DispatcherClient } from '../../global/dispatcher.ts'
import type { MenuParameters } from '../../global/navigation.ts'
import type { PageData } from '../../global/pageRecord.ts'
import type { StatusPanel } from '../../global/statusPanel.ts'
import type {
  EmbeddedComponent,
  PageVariant,
  SelectionPage,
  UpdateTarget,
} from '../../zaziduvarureriv/page/mixin/types.ts'

type SelectionPageData = PageData & { isHtml5?: boolean }

export interface Rendering {
  renderDust(data: PageData, renderChapters: (data: PageData) => unknown): unknown
  renderDustSpecific(data: SelectionPageData): Promise<void>
  loadInitialPageDataReady(data: PageData): void
  /** The display of failures that the page's edition wants. */
  zodShowExceptions(): StatusPanel['showExceptions']
  browserSupportsHtml5(): boolean
}

export interface Leaving extends Pick<DispatcherClient, 'ajaxErrorCallback'> {
  submit(target: UpdateTarget): void
  zodMenuClick(parameters: MenuParameters): void
}

/** Goes to the embedded component where there is one. */
export interface ComponentBridge extends Pick<PageVariant, 'updateVehicle' | 'reloadVehicle'> {
  getZirOvOduv(): EmbeddedComponent | null
  /** Equipment numbers. They go to the server with the next save. */
  updateEquipment(toAdd: number[], toRemove: number[]): void
  addIFLPosition(): void
}

interface LegendOptions {
  useHostFrameLayout?: boolean
  embeddedHost?: boolean
}

export interface Dialogs {
  openDamageReportPopup(componentName: string, openCallback?: (dialog: HTMLElement) => void): void
  showZidAdSettings(openCallback?: (dialog: HTMLElement) => void): void
  showPredifinedManPosDlg(closeCallback?: () => void): void
  showPartSelectionLegend(): void
  doLegend(panelId: string, button: Element | null, parent: HTMLElement | null, options: LegendOptions | null): void
  onFillQuantityInfo(): void
  openRimDialog(): void
  openConstructionTimeDialog(): void
}

/** What the frame of the cost rates calls. `className` marks `elements` while the rates are wrong. */
export interface CostRateFrame {
  ardIframeId: string
  costrateValidcallback(costrates: object, elements?: Iterable<Element>, className?: string): void
  costrateInvalidcallback(
    costrates: object,
    elements?: Iterable<Element>,
    className?: string,
    frame?: HTMLElement,
  ): void
  showIfrExceptions(text: string | null | undefined): void
  switchToZoneGraphics(isWanted: boolean): void
}

export interface PageExtension extends Rendering, Leaving, ComponentBridge, Dialogs, CostRateFrame {
  doNothing(): void
}

/** What other scripts may lay over the page. */
interface Additions {
  renderSwitchChapter?(): void
}

export const page = () => zavInstance as PageExtension & Additions & SelectionPage

export const chapterId = 'graphicalPartSelectionChapter'
