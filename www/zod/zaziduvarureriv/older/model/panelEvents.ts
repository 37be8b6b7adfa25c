/**
 * How the modules of the older page talk: by events on the main panel. Listeners run at once, in the order of their registration,
 * and an event that nobody listens for is lost.
 */
import type { Dvn, Maybe } from '../../model/records.ts'
import type { ZodData } from './zodClass.ts'

export interface Bitmaps {
  /** Each a PNG as base64. */
  bitmap1?: Maybe<string>
  bitmap2?: Maybe<string>
}

export interface PaintMethod {
  methodName: string
  methodDescription: string
  enabled: boolean
}

export interface VisualInfoPage {
  html: string
  /** JSON. */
  fonts: string
}

export interface VisualInfoFlags {
  graphicArray?: Maybe<string>
  visualInfoDvns?: Maybe<Dvn[]>
}

interface FoundProcess {
  dvnLeftRight: string
  processDescription: string
  constructionGroupKey: number
}
interface FoundPart {
  etn: string
  desc: string
}

/** Name to payload. A module with events of its own, such as the service catalogue, adds them by `declare module`. */
export interface PanelEvents {
  'ajaxBridge:openVisualInfo': object | undefined
  'ajaxBridge:onOpenVisualInfoComplete': { result: VisualInfoPage }
  'ajaxBridge:getManufacturerBitmaps': { etn: string; footnote: string }
  'ajaxBridge:getManufacturerBitmapsComplete': { bitmaps: Bitmaps | null; footnote: string }
  'ajaxBridge:fetchLaquerList': undefined
  'ajaxBridge:fetchLaquerListComplete': { result: { paintInfo: { paintMethods: PaintMethod[] } } }
  'ajaxBridge:savePaintingMethod': { paintSelected: string }
  'ajaxBridge:openVisualSelectorDialog': { etn: string; dvn: string; footnote: string; hasBitmap: boolean }
  'ajaxBridge:readPartsOfAllGroups': { action: 'readPartsComplete' }
  'ajaxBridge:onGetAllDataForStartComplete': { result: ZodData }
  'ajaxBridge:onReadVisualInfoFlagComplete': { data: VisualInfoFlags | null }
  'ajaxBridge:callbackCostCompareRenewComplete': { result: unknown }

  moduleLoaded: undefined
  setSelectedPaintMethod: { paintSelected: string }
  setKeyPadValue: string
  removeHailDamageDeleteIcon: undefined
  displayCalculator: { action: string }
  openPartSearchDialog: undefined
  loadDamageScopeFromSearch: FoundProcess
  openDamageScopeDialogFromSearch: FoundProcess
  loadManualSelectionFromSearch: FoundPart
  openManualSelectionTabFromSearch: FoundPart
  loadZkfTips: undefined
  setDistinctConsGrpKey: undefined
  renderConstructionGroupSvg: { decodedData: string }
}

type Payload<Name extends keyof PanelEvents> = undefined extends PanelEvents[Name]
  ? [payload?: PanelEvents[Name]]
  : [payload: PanelEvents[Name]]

const mainPanel = (): HTMLElement | null => document.getElementById('zidAdMainPanel')

export function raise<Name extends keyof PanelEvents>(name: Name, ...[detail]: Payload<Name>): void {
  mainPanel()?.dispatchEvent(new CustomEvent(name, { detail }))
}

/** Gives what removes the listener. */
export function listen<Name extends keyof PanelEvents>(
  name: Name,
  listener: (payload: PanelEvents[Name], event: Event) => void,
): () => void {
  const panel = mainPanel()
  const hear = (event: Event): void => listener((event as CustomEvent<PanelEvents[Name]>).detail, event)
  panel?.addEventListener(name, hear)
  return () => panel?.removeEventListener(name, hear)
}
