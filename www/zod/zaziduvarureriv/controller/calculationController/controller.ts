import type { CalculationController } from './types.ts'

/** The one shared object. The subject files beside this one give it its operations. */
export const controller = {
  activeBackendCall: false,
  unsavedModifications: false,
  uncalculatedModifications: false,
  modificationsDuringBackendCall: false,
  enforceSubmit: false,
  timer: null,
  onSaveCallback: null,
  afterEquipmentCallback: null,
  answeredPositions: new Set<string>(),
  submitTimestamp: 0,
  inSave: false,
  inPageSubmit: false,
  shouldLoadCostrates: false,
  modifiedCostrates: false,
  shuldUpdateButtons: true,
} as CalculationController

/** How long a request waits before it looks again whether the running call has ended. */
export const RETRY_AFTER = 1000

export const REMOTE_HELPER = 'zaziduvarureriv.ZidAdRemoteHelper'
