import type { Handlers } from './handler.ts'
import { addressBookHandlers } from './handlers/addressBook.ts'
import { ownOptionHandlers } from './handlers/calculationRates/ownOptions.ts'
import { repairCalculationHandlers } from './handlers/calculations.ts'
import { caseNumberHandlers } from './handlers/caseNumbers.ts'
import { caseHandlers } from './handlers/cases.ts'
import { caseViewHandlers } from './handlers/caseView.ts'
import { conditionDocumentHandlers } from './handlers/conditionReport/documents.ts'
import { checkPositionImageHandlers } from './handlers/conditionReport/images.ts'
import { checkPositionHandlers } from './handlers/conditionReport/positions.ts'
import { conditionReportHandlers } from './handlers/conditionReport/report.ts'
import { dashboardHandlers } from './handlers/dashboard.ts'
import { jobDocumentHandlers } from './handlers/distribution/documents.ts'
import { letterTextHandlers } from './handlers/distribution/letterTexts.ts'
import { jobHandlers } from './handlers/distribution/jobHandlers.ts'
import { fastTrackHandlers } from './handlers/fastTrack/handlers.ts'
import { fileHandlers } from './handlers/media/files.ts'
import { addressBookLinkHandlers } from './handlers/parties/addressBookLink.ts'
import { partyDetailHandlers } from './handlers/parties/details.ts'
import { participantHandlers } from './handlers/parties/participants.ts'
import { resultFigureHandlers } from './handlers/results/figures.ts'
import { printConfigurationHandlers } from './handlers/results/printConfigurations.ts'
import { rentalHandlers } from './handlers/results/rental.ts'
import { salvageBidHandlers } from './handlers/salvage/bids.ts'
import { salvageEntryHandlers } from './handlers/salvage/entries.ts'
import { salvageRequestHandlers } from './handlers/salvage/requests.ts'
import { sessionHandlers } from './handlers/session.ts'
import { settingsHandlers } from './handlers/settings.ts'
import { valuationDocumentHandlers } from './handlers/valuation/documents.ts'
import { valuationEquipmentHandlers } from './handlers/valuation/equipment.ts'
import { valuationHandlers } from './handlers/valuation/record.ts'
import { bodyHandlers } from './handlers/vehicle/bodies.ts'
import { damageAreaHandlers } from './handlers/vehicle/damageAreas.ts'
import { equipmentHandlers } from './handlers/vehicle/equipment.ts'
import { vehicleImageHandlers } from './handlers/vehicle/images.ts'
import { identificationHandlers } from './handlers/vehicle/identification.ts'
import { vehicleQueryHandlers } from './handlers/vehicle/queries.ts'
import { inspectionHandlers } from './handlers/vehicle/inspections.ts'
import { textBlockHandlers } from './handlers/vehicle/textBlocks.ts'
import { axleHandlers } from './handlers/vehicle/axles.ts'
import { tyreCatalogueHandlers } from './handlers/vehicle/tyreCatalogue.ts'
import { joinTables } from './joinTables.ts'

/** All that the server answers, put together from one table per area. */
export const handlers: Handlers = joinTables<Handlers>(
  addressBookHandlers,
  caseNumberHandlers,
  caseHandlers,
  caseViewHandlers,
  repairCalculationHandlers,
  ownOptionHandlers,
  fastTrackHandlers,
  conditionReportHandlers,
  conditionDocumentHandlers,
  checkPositionHandlers,
  checkPositionImageHandlers,
  dashboardHandlers,
  jobHandlers,
  letterTextHandlers,
  jobDocumentHandlers,
  fileHandlers,
  participantHandlers,
  partyDetailHandlers,
  addressBookLinkHandlers,
  resultFigureHandlers,
  rentalHandlers,
  printConfigurationHandlers,
  valuationHandlers,
  valuationEquipmentHandlers,
  valuationDocumentHandlers,
  salvageEntryHandlers,
  salvageRequestHandlers,
  salvageBidHandlers,
  sessionHandlers,
  settingsHandlers,
  identificationHandlers,
  vehicleQueryHandlers,
  inspectionHandlers,
  damageAreaHandlers,
  equipmentHandlers,
  vehicleImageHandlers,
  textBlockHandlers,
  axleHandlers,
  bodyHandlers,
  tyreCatalogueHandlers,
)
