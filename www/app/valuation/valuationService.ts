/*
 * Puts together one service object for valuations out of constants, checks, requests, failure
 * handling and dialog openers. The requests go through a route that has both the server's version
 * and the offline twin at hand. The failure handling is given these routed requests rather than
 * the server's own, so what it calls takes the same way.
 */
import type { DataRecord } from '../entities/paths.ts'
import { twinRouting } from '../offline/twins/routing.ts'
import { ValuationServiceOffline } from '../offline/twins/valuationServiceOffline.ts'
import type { Services } from '../services.ts'
import { mileagePrerequisitesMissing } from '../vehicle/mileage/readings.ts'
import { CORRECTION_TYPE, valuationConstants, valuationTypes } from './constants.ts'
import { valuationFailures } from './failures.ts'
import { valuationOpeners } from './modals/openers.ts'
import { valuationRequests } from './requests.ts'

/**
 * A case without `vehicle_data` counts as lacking them, and so does a first registration that is
 * null or an empty string.
 */
const vehiclePrerequisitesMissing = (casedata: { vehicle_data?: DataRecord }): boolean =>
  mileagePrerequisitesMissing(casedata) || !casedata.vehicle_data?.vehicle_first_registration

/** The one access to a case's valuation. Reads and edits of a case on the device stay there. */
export function createValuationService(services: Services) {
  const route = twinRouting(services)
  const twin = ValuationServiceOffline(services.caseOffline)
  const requests = route('ValuationService', valuationRequests(services.server), twin)
  // With equal names a later spread replaces an earlier member, so the order matters when a member
  // is added.
  return {
    CONST: valuationConstants(services.i18nService.translate),
    CORRECTION_TYPE,
    valuationTypes,
    mileagePrerequisitesMissing,
    vehiclePrerequisitesMissing,
    ...requests,
    ...valuationFailures(services, requests),
    ...valuationOpeners(services),
  }
}

/**
 * Derived from the factory, so a member that is added there appears in the type by itself.
 */
export type ValuationService = ReturnType<typeof createValuationService>
