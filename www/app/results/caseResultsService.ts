/*
 * Builds the requests of the results page on a server object that is passed in. The plain ones
 * come from a table in which each entry names its method, its resource and its arguments, while
 * `PlainRequests` gives them their types. The patches of the rental car values are made by hand,
 * as they turn plain values into patch operations on the case.
 */
import { requestOperations } from '../case/requestTable.ts'
import type { CaseAnswer } from '../entities/case.ts'
import type { DataRecord } from '../entities/paths.ts'
import type { ServerRequests } from '../shell/serverRequests.ts'
import type { ResultCodeEnvelope, StatusEnvelope } from '../shell/types.ts'
import type { ResultBlock, TaxType } from './resultsFormula.ts'

interface RentalOffers {
  offer_min: number
  offer_average: number
  offer_max: number
  link?: string
}

/**
 * The names must match the keys of the table below. The answers come in two envelopes, one with a
 * status and one with a result code, so a caller has to test each by its own kind.
 */
interface PlainRequests {
  generateProtocol(caseId: string): Promise<unknown>
  getProtocolMeta(caseId: string): Promise<unknown>
  getRentalCarDocumentMeta(caseId: string): Promise<{ link?: string } | undefined>
  getDowntimeCost(caseId: string): Promise<StatusEnvelope<DataRecord>>
  getZip(caseId: string): Promise<StatusEnvelope<{ rental_car_zip?: string | null }>>
  /**
   * Unlike its neighbours, this one goes by the id of the vehicle and not by that of the case.
   */
  getRentalCarGroup(vehicleId: string): Promise<StatusEnvelope<DataRecord>>
  /** For the postcode and the radius that the case holds. */
  getRentalPriceOffers(caseId: string): Promise<StatusEnvelope<RentalOffers>>
  calculateResultBlock(
    caseId: string,
    resultBlock: ResultBlock,
    taxType: TaxType,
  ): Promise<ResultCodeEnvelope & { content?: DataRecord }>
  calculateWorkingDays(caseId: string): Promise<ResultCodeEnvelope & { content?: DataRecord }>
}

/** What the results page asks of the server beyond reading and editing the case. */
export function createCaseResultsService(server: Pick<ServerRequests, 'send' | 'patch'>) {
  // Names the arguments in the order in which they are passed; most of the requests share this
  // list of one.
  const takes = ['caseId']
  // Makes one replace operation for each entry. { costs_rental_car: 95 } becomes a replace of
  // 'result/vehicle/costs_rental_car' with 95, so the keys must be the field names of the stored
  // vehicle.
  const patchVehicle = (id: string, values: DataRecord): Promise<CaseAnswer> =>
    server.patch(
      'case',
      { id },
      Object.entries(values).map(([name, value]) => ({ op: 'replace', path: `result/vehicle/${name}`, value })),
    )
  return {
    ...requestOperations<PlainRequests>(server, {
      generateProtocol: { method: 'POST', resource: 'depreciationsProtocol', takes },
      getProtocolMeta: { method: 'GET', resource: 'depreciationsProtocolMeta', takes },
      getRentalCarDocumentMeta: { method: 'GET', resource: 'rentalCarDocumentMeta', takes },
      getDowntimeCost: { method: 'GET', resource: 'downtimeCosts', takes },
      getZip: { method: 'GET', resource: 'rentalPrices', takes },
      getRentalCarGroup: { method: 'GET', resource: 'rentalCarCosts', takes: ['vehicleId'] },
      getRentalPriceOffers: { method: 'GET', resource: 'rentalPricesOffers', takes },
      calculateResultBlock: {
        method: 'POST',
        resource: 'resultVatCalculation',
        takes: ['caseId', 'resultBlock', 'taxType'],
      },
      calculateWorkingDays: { method: 'POST', resource: 'caseResultWorkingDaysCalc', takes },
    }),
    // Postcode and radius travel in one patch, so the case never holds a new one beside an old
    // one. This has to be finished before `getRentalPriceOffers`, which sends only the case id and
    // relies on the stored values.
    patchRentalPriceOffers: (caseId: string, zip: string, radius: number) =>
      patchVehicle(caseId, { rental_car_zip: zip, rental_car_radius: radius }),
    patchRentalPriceCost: (caseId: string, cost: number) => patchVehicle(caseId, { costs_rental_car: cost }),
  }
}
