import { fastTrackDialogs } from '../calculation/fastTrack/dialogs.ts'
import { conditionReportDialogs } from '../conditionReport/dialogs.ts'
import { channelDialogs } from '../distribution/channelChoice/dialogs.ts'
import { filesPickerDialogs } from '../distribution/filesPicker/dialogs.ts'
import { signingDialogs } from '../distribution/signing/dialogs.ts'
import { editorDialogs } from '../editor/dialogs.ts'
import { mapDialogs } from '../maps/dialogs.ts'
import { partyDialogs } from '../parties/dialogs.ts'
import { resultDialogs } from '../results/dialogs.ts'
import { salvageDialogs } from '../salvage/dialogs.ts'
import { valuationDialogs } from '../valuation/dialogs.ts'
import { vehicleDialogs } from '../vehicle/dialogs.ts'
import { equipmentDialogs } from '../vehicle/equipment/dialogs.ts'
import { identificationDialogs } from '../vehicle/identification/dialogs.ts'
import { tyreDialogs } from '../vehicle/tyres/dialogs.ts'
import type { OpenDialog } from './messageService.ts'

/**
 * The dialog operations of the areas, one line each; they become operations of `MessageService`. An area's "dialogs.ts" is part of
 * the start page, so it imports types only, and a dialog's page at the moment it is opened.
 */
export const areaDialogs = (open: OpenDialog) => ({
  ...channelDialogs(open),
  ...conditionReportDialogs(open),
  ...fastTrackDialogs(open),
  ...filesPickerDialogs(open),
  ...signingDialogs(open),
  ...editorDialogs(open),
  ...mapDialogs(open),
  ...partyDialogs(open),
  ...resultDialogs(open),
  ...salvageDialogs(open),
  ...valuationDialogs(open),
  ...vehicleDialogs(open),
  ...equipmentDialogs(open),
  ...tyreDialogs(open),
  ...identificationDialogs(open),
})
