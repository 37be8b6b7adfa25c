import type { RequestData, RequestFailure } from '../../../global/requests.ts'
import type { ZavInstance } from '../../../global/zavInstance.ts'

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
  openVisualEditor?(dvn: number | string): void
}

/** What every variant of the page has. */
export interface PageCore {
  targetAfterUpdate: UpdateTarget
  showEvalResultAsInfo: boolean
  calcActive: boolean
  calcRequired: boolean
  divZirOvOduv: EmbeddedComponent | null
  onChangeVehicleProcess: (() => void) | null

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

/** The members in which the variants differ: where update and save go. */
export interface PageVariant {
  /** Writes the work to the server, then calls `onReadyUpdateVehicle`. Input errors and failures end it without that call. */
  updateVehicle(target: UpdateTarget, saveVehicle?: boolean, trigger?: string): void
  save(): void
  reloadVehicle(doRecalc?: boolean): void
  /** Saves, calculates where the page does, and hands the user back to the outside caller. */
  lastExternalCall(address: ReadyAddress): void
  lastExternalCallAfterRecalcVehicle(): void
}

interface PageFacts {
  lastExternalCallRelocateToUrl?: ReadyAddress
  withoutCalculation?: boolean
  solvenra?: boolean
  handleRealReadyHandler?(address: ReadyAddress): void
}

export type SelectionPage = PageCore & PageVariant & PageFacts & ZavInstance

/** Members are passed on alone, so they find each other through this. */
export const selectionPage = (): SelectionPage => zavInstance as SelectionPage
