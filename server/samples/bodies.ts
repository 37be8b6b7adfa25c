/*
 * Assembles a body record whose box and aggregate share one registration date. The helpers'
 * results are ignored, so identification and equipment have to land on the objects passed in.
 */
import { aggregateTree, bodyTree, equipBody, identifyAs, newBody, type BodyRecord } from '../vehicleCatalogue/bodies.ts'

/** A deep-freeze box with its refrigeration unit. */
export function frozenGoodsBody(caseId: string, firstRegistration: string): BodyRecord {
  const body: BodyRecord = { ...newBody(`${caseId}-body`), first_registration: firstRegistration }
  body.aggregate = { first_registration: firstRegistration, drive_diesel_engine: true, use_cooling: true }
  identifyAs(bodyTree, body, [21, 710, 211, 3])
  identifyAs(aggregateTree, body.aggregate, [810, 2])
  equipBody(body, caseId, 'en')
  return body
}
