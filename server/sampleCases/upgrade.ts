/** Brings what an earlier version has stored up to date. Nothing that a user has entered is changed. */
import { calculate } from '../calculation/calculate.ts'
import { withRates } from '../costRates/rates.ts'
import type { Job } from '../handlers/distribution/jobs.ts'
import type { Insurance } from '../contracts/contract.ts'
import { deductibleOf } from '../contracts/deductible.ts'
import { excessMembers, excessNamed, hasExcessOf, nameExcess } from '../contracts/excess.ts'
import { newContract, type Contract } from '../offlineService/contracts.ts'
import { followClaim } from '../offlineService/followClaim.ts'
import { workOutStored } from '../results/follow.ts'
import { contractData } from '../contracts/fromCase.ts'
import { calculationIn, existingContract, selectedCalculation, useCalculation } from '../contracts/toCase.ts'
import type { Store } from '../store.ts'
import { classifyVehicle, lockVehicle, nameVehicle } from '../vehicleCatalogue/identify.ts'
import { vehicleIn } from '../vehicleCatalogue/searchTree.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { ServerUser } from '../samples/users.ts'

/** A contract from before they knew their case and their company. */
type Older = Partial<Contract> & Pick<Contract, 'id' | 'costRateFactors'>

function upgraded({ graphicsVersion: _version, ...older }: Older, cases: CaseRecord[], sample?: Contract): Contract {
  const record = cases.find((own) => calculationIn(own, older))
  // One whose calculation was deleted names a case that there is not, and stays out of every list.
  const known = { ...(record ? contractData(record) : { caseId: '' }), profile: sample?.profile ?? 'standard' }
  const fresh = newContract(older.id, known)
  const contract = { ...fresh, ...older, costRateFactors: withRates(fresh.costRateFactors, older.costRateFactors) }
  const calculation = calculationIn(record, older)
  if (!calculation?.calculated) return contract
  const result = calculate(contract)
  return { ...contract, result, isResultObsolete: result.gross !== calculation.result_costs_repair_gross }
}

export function upgradeContracts(store: Store, samples: Contract[]): void {
  const contracts = store.collection<Older>('contract')
  const cases = store.collection<CaseRecord>('case').all()
  for (const older of contracts.all().filter(({ profile }) => !profile)) {
    const sample = samples.find(({ id }) => id === older.id)
    contracts.set(older.id, upgraded(older, cases, sample))
  }
}

type OlderExcess = NonNullable<Insurance['deductible']> & { ofCover?: string }

/** Each calculation once had an excess of its own. Now the case has one for each kind of cover: what only one of the two knew, both know. */
export function upgradeExcesses(store: Store): void {
  const cases = store.collection<CaseRecord>('case')
  for (const record of cases.all()) {
    const contracts = [selectedCalculation(record), ...record.calculations.calculations].flatMap(
      (calculation) => existingContract(store, calculation) ?? [],
    )
    if (contracts.every(({ insurance }) => hasExcessOf(record, insurance))) continue
    for (const contract of contracts) {
      const { ofCover: coverType = contract.insurance.coverType, ...deductible }: OlderExcess =
        deductibleOf(contract) ?? {}
      if (!excessNamed(record, coverType)) nameExcess(record, { coverType, deductible })
    }
    // As if all of them had just been entered.
    const vehicle = { ...record.result.vehicle, ...Object.fromEntries(excessMembers.map((name) => [name, null])) }
    followClaim(store, { ...record, result: { ...record.result, vehicle } }, cases.set(record.id, record))
    workOutStored(store, cases.get(record.id)!)
  }
}

/** Merged jobs once listed the PDF among their documents, and kept those from before the merge beside them. */
export function upgradeJobs(store: Store): void {
  const jobs = store.collection<Job & { unmerged?: Job['documents'] }>('distributionJob')
  for (const { unmerged, ...job } of jobs.all()) {
    if (!unmerged) continue
    const merged = job.documents.find(({ key }) => key === 'merged')
    const places = new Map(job.documents.map(({ id, sort_order }) => [id, sort_order]))
    const documents = unmerged
      .filter(({ id, state }) => (state === 'MERGING' ? merged : places.has(id)))
      .map((document) => ({ ...document, sort_order: places.get(document.id) ?? document.sort_order }))
    jobs.set(job.id, { ...job, documents, merged })
  }
}

/** A sample case that is stored already gets the calculation of a new sample contract. */
export function addCalculations(store: Store, samples: CaseRecord[], added: Contract[]): void {
  for (const contract of added) {
    const sample = samples.find(({ id }) => id === contract.caseId)
    const calculation = calculationIn(sample, contract)
    if (!sample || !calculation) continue
    store.collection<CaseRecord>('case').update(sample.id, (record) => {
      if (calculationIn(record, contract)) return
      const { calculations } = record.calculations
      calculations.push({ ...calculation, sort_order: Math.max(0, ...calculations.map((own) => own.sort_order)) + 1 })
      if (record.calculations.selected) return
      record.calculations.selected = calculation.id
      useCalculation(record)
    })
  }
}

/** The sample users work for the new sample companies too, and have the services of today. */
export function addClients(store: Store, samples: ServerUser[], added: { id: string }[]): void {
  for (const sample of samples) {
    const clients = sample.clients.filter((client) => added.some(({ id }) => id === client))
    store.collection<ServerUser>('user').update(sample.id, (user) => {
      user.clients = [...new Set([...user.clients, ...clients])]
      user.record.services = sample.record.services
    })
  }
}

/** Cases from before there was a catalogue, and their copies, get what it knows about their vehicle. */
export function addVehicleData(store: Store, samples: CaseRecord[]): void {
  const cases = store.collection<CaseRecord>('case')
  for (const record of cases.all()) {
    const data = record.vehicle_data
    if (!data.vehicle_locked || data.vehicle_manual || data.vehicle_zav_e_code) continue
    const known = samples.find(({ vehicle_data }) => vehicle_data.vehicle_model === data.vehicle_model)
    const vehicle = known && vehicleIn(known.vehicle_data)
    if (!vehicle) continue
    nameVehicle(data, vehicle, 'en')
    classifyVehicle(data, vehicle, 'en')
    lockVehicle(record, 'en', true)
    cases.set(record.id, record)
  }
}
