/*
 * Builds the offline twin of each common service and hands both to the function from
 * `twinRouting`, which lets the device answer for stored cases and the server for others. The
 * twins share one store, so what one writes the others read.
 */
import type { Services } from '../../services.ts'
import { CaseCalculationsServiceOffline } from './caseCalculationsServiceOffline.ts'
import { CaseParticipantsServiceOffline } from './caseParticipantsServiceOffline.ts'
import { CaseServiceOffline } from './caseServiceOffline.ts'
import { twinRouting } from './routing.ts'
import { OfficeServiceOffline, SettingsServiceOffline, ZAVApiServiceOffline } from './smallTwins.ts'

/** Joins the common services to their twins. An area does so for its own in its "services.ts". */
export function joinCommonTwins(services: Services): void {
  const { caseOffline: store, caseParticipantsService: parties, storage } = services
  const route = twinRouting(services)
  route('CaseService', services.caseService, CaseServiceOffline(store, storage))
  route('CaseCalculationsService', services.caseCalculationsService, CaseCalculationsServiceOffline(store))
  // Read once, at the joining, while the participants' twin asks `storage` anew for each party it
  // creates.
  const { defaultParticipantData: blankParty } = parties
  route('CaseParticipantsService', parties, CaseParticipantsServiceOffline(store, { storage, blankParty }))
  route('OfficeService', services.officeService, OfficeServiceOffline(store))
  route('SettingsService', services.settingsService, SettingsServiceOffline(store))
  route('ZAVApiService', services.zavApiService, ZAVApiServiceOffline(store))
}
