import type {
  ItaliaOverwrite,
  ModificationsRecord,
  RepairPosition,
} from '../../www/zod/zaziduvarureriv/model/records.ts'
import { Refusal } from '../handler.ts'
import { sampleCostRates } from '../sampleCar/costRates.ts'
import { carKey, carNames, carVersion } from '../sampleCar/sampleCar.ts'
import { hasDrawings } from '../samples/cars.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import type { Collection, Store } from '../store.ts'

/** A calculation contract: the positions of one calculation and all that they are calculated with. */
export interface Contract {
  id: string
  name: string
  vin: string
  vehicle: { manufacturer: string; mainType: string; subType: string }
  /** Names the drawings; there are some for the sample car only. */
  vehicleKey: string
  graphicsVersion: number
  /** Numbers of what the car is equipped with. */
  equipment: number[]
  created: string
  modified: string
  positions: RepairPosition[]
  italiaOverwrites: ItaliaOverwrite[]
  /** The last number that a position got. */
  lastNumber: number
  orderComment: string
  /** By process number. */
  comments: Record<string, string>
  costRateFactors: Record<string, unknown>
}

/** What a phone sends of its work; a missing member was not changed. */
export interface SentWork {
  positionsData?: ModificationsRecord | null
  orderComment?: string | null
  processComments?: Record<string, { dvn: number | string; dvnText: string }> | null
}

const contractsOf = (store: Store): Collection<Contract> => store.collection<Contract>('contract')

export function newContract(id: string, known: Partial<Contract> = {}): Contract {
  const now = new Date().toISOString()
  const { manufacturer, mainType, subType } = carNames
  return {
    id,
    name: `Calculation ${id}`,
    vin: '',
    vehicle: { manufacturer, mainType, subType },
    vehicleKey: carKey,
    graphicsVersion: carVersion,
    equipment: [],
    created: now,
    modified: now,
    positions: [],
    italiaOverwrites: [],
    lastNumber: 0,
    orderComment: '',
    comments: {},
    costRateFactors: structuredClone(sampleCostRates),
    ...known,
  }
}

export const createContract = (store: Store, id: string, known?: Partial<Contract>): Contract =>
  contractsOf(store).set(id, newContract(id, known))

/** What a contract takes from the case that it is made for. */
export function contractData({ admin_data, vehicle_data }: CaseRecord): Partial<Contract> {
  const { vehicle_manufacturer: manufacturer = '', vehicle_model: mainType = '' } = vehicle_data
  const { vehicle_submodel: subType = '', vehicle_vin: vin = '' } = vehicle_data
  return {
    name: admin_data.case_no,
    vin,
    vehicle: { manufacturer, mainType, subType },
    vehicleKey: hasDrawings(mainType) ? carKey : '',
    equipment: [101, 205],
  }
}

/** Makes a contract with a number that no other has: for a calculation's first work, or for the copy of a calculation. */
export function addContract(store: Store, known: Partial<Contract>): Contract {
  const last = Math.max(
    799_999,
    ...contractsOf(store)
      .all()
      .map(({ id }) => Number(id)),
  )
  return createContract(store, String(last + 1), known)
}

export function findContract(store: Store, id: unknown): Contract {
  const contract = contractsOf(store).get(String(id))
  if (!contract) throw new Refusal(409, { resultCode: 'ContractNotAvailable' })
  return contract
}

export function changeContract(store: Store, id: unknown, change: (contract: Contract) => void): void {
  const contract = findContract(store, id)
  change(contract)
  contract.modified = new Date().toISOString()
  contractsOf(store).set(contract.id, contract)
}

/** A changed record replaces the whole old one: a cleared value is simply not in it. */
function merge<Item extends { lnr?: number | null }>(
  contract: Contract,
  stored: Item[],
  removed: readonly number[],
  modified: readonly Item[],
  added: readonly Item[],
): Item[] {
  const changed = new Map(modified.map((item) => [item.lnr, item]))
  const kept = stored.filter(({ lnr }) => !removed.includes(lnr!)).map((item) => changed.get(item.lnr) ?? item)
  return [...kept, ...added.map((item) => ({ ...item, lnr: (contract.lastNumber += 1) }))]
}

export function positionsAfter(contract: Contract, work: ModificationsRecord): RepairPosition[] {
  return merge(contract, contract.positions, work.removed, work.modified, work.added)
}

export function takeOver(contract: Contract, { positionsData: work, orderComment, processComments }: SentWork): void {
  if (work) {
    contract.positions = positionsAfter(contract, work)
    contract.italiaOverwrites = merge(
      contract,
      contract.italiaOverwrites,
      work.italiaOverwritesRemoved,
      work.italiaOverwritesModified,
      work.italiaOverwritesAdded,
    )
  }
  if (typeof orderComment === 'string') contract.orderComment = orderComment
  for (const { dvn, dvnText } of Object.values(processComments ?? {})) contract.comments[dvn] = dvnText
}
