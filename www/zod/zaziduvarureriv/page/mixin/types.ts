import type { RequestData, RequestFailure } from '../../../global/requests.ts'
import type { ZavInstance } from '../../../global/zavInstance.ts'
import type { calculation } from './calculation.ts'
import type { forwarders } from './component.ts'
import type { dentHelp } from './dentHelp.ts'
import type { dialogs } from './dialogs.ts'
import type { manufacturerInfo } from './manufacturerInfo.ts'
import type { notices } from './notices.ts'
import type { valueInput } from './valueInput.ts'

/** What follows a vehicle update: nothing but the page's save, a function after it, or the step to the page of this name. */
export type UpdateTarget = string | ((reply?: string) => unknown) | null | undefined

/** Where the flow of an outside caller ends. */
export type ReadyAddress = string | { url: string; params?: RequestData | string }

/** The element that is the part selection on the older page. */
export interface EmbeddedComponent extends HTMLElement {
  /** Both call `onReadyUpdateVehicle` of the page when they are done. */
  updateVehicle(): void
  updateVehicleWithSave(): void
  updateEquipment(json: string): void
  reloadVehicle?(doRecalc?: boolean): void
  addIFLPosition?(): void
  addManualPosition?(): void
  openVisualEditor?(dvn: number | string): void
  highlightDvn?(dvn: number | string): void
  /** Calls `onCalculationFinished` of the page when it is done. */
  recalculate?(): void
  switchCalculation?(calcType: number): void
  /** The text of the field that has asked for a keyboard. */
  fillTextInputValue?(value: string): void
  updateBulgeTime?(json: string): void
  updateOpelSelection?(json: string): void
  resetBaugruppenCodesDialogCalled?(): void
  showZoneGraphic?(drawing: string): void
  handleWheel?(turn: { delta: number }): void
  rightClick?(): void
}

type ComponentMembers = typeof calculation & typeof forwarders & typeof notices & typeof valueInput

type Dialogs = typeof dentHelp & typeof dialogs & typeof manufacturerInfo

/** What every variant of the page has. */
export interface PageCore extends ComponentMembers, Dialogs {
  targetAfterUpdate: UpdateTarget
  showEvalResultAsInfo: boolean
  calcActive: boolean
  calcRequired: boolean
  divZirOvOduv: EmbeddedComponent | null
  onChangeVehicleProcess: ((hasParts: boolean) => void) | null

  /** Saves the page and goes on with the target of the update that has ended. */
  onReadyUpdateVehicle(): void
  doSave(): void
  disableButtons(): void

  showTireDialog(): void
  showTireDialogAfterUpdate(): void
  reloadAfterTireDialog(): void

  setSizeDivScrollContent(): void
  setSizeDivScrollTableForSwf(screenHeight: number): void
  /** `failure` takes the place of the page's failure display. */
  serverCall<Reply>(
    urlSuffix: string,
    data: RequestData,
    success: (reply: Reply) => void,
    failure?: (failure: RequestFailure) => void,
  ): void
  /** Calls back when all have loaded; never for an empty list. */
  getScripts(addresses: readonly string[], callback: () => void): void
  repairTableCell(tableSelector: string): void
  maintenancePrint(): void
  onPrintFillQuantityInfo(): void
}

/** The members in which the variants differ: where update and save go, and what two dialogs ask. */
export interface PageVariant {
  /** Writes the work to the server, then calls `onReadyUpdateVehicle`. Input errors and failures end it without that call. */
  updateVehicle(target: UpdateTarget, saveVehicle?: boolean, trigger?: string): void
  save(): void
  reloadVehicle(doRecalc?: boolean): void
  reloadCalc(): void
  /** Saves, calculates where the page does, and hands the user back to the outside caller. */
  lastExternalCall(address: ReadyAddress): void
  lastExternalCallAfterRecalcVehicle(): void

  onFillQuantityInfo(): void
  showItaliaInformation(dvn: number): void
}

interface PageFacts {
  lastExternalCallRelocateToUrl?: ReadyAddress
  withoutCalculation?: boolean
  solvenra?: boolean
  calcType?: number
  getZirOvOduv?(): EmbeddedComponent | null
  handleRealReadyHandler?(address: ReadyAddress): void
}

export type SelectionPage = PageCore & PageVariant & PageFacts & ZavInstance

/** Members are passed on alone, so they find each other through this. */
export const selectionPage = (): SelectionPage => zavInstance as SelectionPage
