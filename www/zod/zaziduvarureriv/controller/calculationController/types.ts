import type { SaveRequest } from './request.ts'
import type {
  Dvn,
  Lookup,
  ModificationsRecord,
  RepairPosition,
  SelectablePart,
  ConstructionGroup,
} from '../../model/records.ts'

/** What the server answers to a save; a missing member leaves its data as they are. */
export interface SaveAnswer {
  /** The server did not take the changes; the text says why. */
  error?: string | null
  /** The positions are in the database, not only in the server's opened calculation. */
  positionsSaved?: boolean
  positionsData?: { allPositions: RepairPosition[]; [member: string]: unknown } | null
  calculationResultData?: Record<string, unknown> | null
  extendedPartInformation?: Lookup<SelectablePart> | null
  lacquerExtWorkNumber?: string | null
  tiresData?: Record<string, unknown> | null
  activityRelatedData?: Record<string, unknown> | null
  /** The rates that were sent break a lock of their set; `activityRelatedData` has those that stay. */
  costRatesLocked?: boolean
  constructionGroups?: ConstructionGroup[] | null
  vehicleDependentData?: Record<string, unknown> | null
  equipmentResult?: EquipmentResult | null
  /** "-1" when there is nothing to open. */
  zavodiDudezEasySearchUrl?: string | null
}

/** Equipment that was taken away, and the one or two items that it doesn't go with. */
export interface Denial {
  deniedAv: number
  deniedDesc: string
  reasonType: string
  reasonAv: number
  reasonDesc: string
  reasonAv2?: number | null
  reasonDesc2?: string | null
}

export interface EquipmentResult {
  /** The vehicle has got another type code. */
  newSubtypeVariant?: unknown
  oldECode?: string
  newECode?: string
  denials?: Denial[] | null
  equipment?: number[] | null
}

export interface ReloadAnswer {
  positionsData?: SaveAnswer['positionsData']
  calculationResultData?: SaveAnswer['calculationResultData']
  tireDvnsWithNoData?: Record<string, unknown> | null
}

/**
 * How a request ended. Refused: the server answered, but did not store the positions, or the user is asked for equipment first. After
 * "refused" and "failed" the changes are still here and count as unsaved, and the user has been told.
 */
export type SaveOutcome = 'done' | 'notNeeded' | 'refused' | 'failed'

/** Runs when the caller may go on, so not after a request that was refused or failed. Gets the answer when there was one. */
export type SaveCallback = (answer?: SaveAnswer | false) => void

/** DVN followed by the repair code. */
export type ProcessKey = string

/**
 * Decides when changes go to the server, and lets one call run at a time. On the phone it only keeps its flags and runs the
 * equipment check; the offline store does the saving.
 */
export interface CalculationController {
  /** A call runs. The detail panels set it, too, for their cost comparisons. */
  activeBackendCall: boolean
  /** The server has not stored everything. */
  unsavedModifications: boolean
  /** The calculation result is older than the positions. */
  uncalculatedModifications: boolean
  modificationsDuringBackendCall: boolean
  /** A lasting demand to send at the next opportunity, whatever the configuration says. */
  enforceSubmit: boolean
  /** The retry of a request that had to wait for a running call. */
  timer: ReturnType<typeof setTimeout> | null
  /** Wakes the dialog that waits until the positions of its part are saved. */
  onSaveCallback: (() => void) | null
  /** Runs once the phone's changes have been handled. */
  afterEquipmentCallback: ((isEquipmentOpen: boolean) => void) | null
  /** On the phone: the new positions for which the user has answered, by internal id and repair code. */
  answeredPositions: Set<string>
  /** Start of the last call in milliseconds. */
  submitTimestamp: number
  inSave: boolean
  /** The page is being left; answers start nothing new. */
  inPageSubmit: boolean
  /** Demands on the next call. */
  shouldLoadCostrates: boolean
  modifiedCostrates: boolean
  shuldUpdateButtons: boolean

  flagModified(enforceSubmit?: boolean): void
  handleModifications(): void
  handleModificationsAfterEquipment(): void
  /** The callback hears whether the user has left open which equipment the car has. */
  handleModificationsOffline(callback: (isEquipmentOpen: boolean) => void): void
  startSaveBatch(): void
  endSaveBatch(): void
  /** `afterwards` runs after the answer, in place of the usual saving. */
  invokeEquipmentCheck(processes: ProcessKey[], afterwards?: () => void): Promise<void>

  save(finishedCallback?: SaveCallback): Promise<SaveOutcome>
  recalculate(fullCalculation?: boolean, finishedCallback?: SaveCallback): Promise<SaveOutcome>
  submit(
    finishedCallback: SaveCallback | undefined,
    saveToDb: boolean,
    recalculate?: boolean,
    trigger?: string,
    fullCalculation?: boolean,
  ): Promise<SaveOutcome>
  invokeSaveAndRecalculate(
    save: boolean,
    recalculate: boolean,
    callback?: SaveCallback,
    options?: Omit<SaveRequest, 'save' | 'recalculate'>,
  ): Promise<SaveOutcome>
  /** True when the dialog has to wait; `callbackSaved` runs in any case, at once or after the save. */
  checkPendingSave(dvns: readonly Dvn[], callbackSaved?: () => void, callbackWaiting?: () => void): boolean
  cancelWaitForPendingSave(): boolean

  reload(recalculate?: boolean): Promise<SaveOutcome>
  getSaveDataForOffline(): ModificationsRecord
}
