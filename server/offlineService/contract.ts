/** What the server keeps of a calculation contract. Only types stand here. */
import type { DepreciationInputs, DepreciationMethod } from '../../www/zod/global/depreciationFormula.ts'
import type { DamageReport } from '../../www/zod/mervalo/damageReportPopup/record.ts'
import type { RepDbData } from '../../www/zod/mervalo/repDb/repDbFormula.ts'
import type { ItaliaOverwrite, RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { AxleTire } from '../../www/zod/zaziduvarureriv/model/tiresData.ts'
import type { BlanketAmounts } from '../calculation/blanket.ts'
import type { Costs } from '../calculation/costs.ts'
import type { CopiedSet } from '../costRates/limits.ts'
import type { ProfileName } from '../samples/profiles.ts'

export type PartyRole = 'owner' | 'driver' | 'opponent' | 'insurer' | 'policyHolder' | 'garage' | 'expert'

export interface ContractParty {
  name: string
  nameAddition?: string
  street?: string
  houseNumber?: string
  postalCode?: string
  city?: string
  /** ISO code. */
  country?: string
  phone?: string
  mobile?: string
  email?: string
  deductsTax?: boolean
}

export interface Insurance {
  claimNumber?: string
  policyNumber?: string
  /** "YYYY-MM-DD" */
  dateOfLoss?: string
  /** What the insured pays: an amount, or a share of the repair cost with tax. With both the higher one counts. */
  deductible?: { amount?: number; percent?: number }
}

/** What is known of this very car, beside its type. */
export interface VehicleDetails {
  plate?: string
  /** "YYYY-MM-DD" */
  firstRegistration?: string
  /** Kilometres. */
  mileage?: number
  colour?: string
}

/** Which vehicle is calculated. `vehicleOf` takes all of it from a case. */
export interface ContractVehicle {
  vin: string
  vehicle: { manufacturer: string; mainType: string; subType: string }
  /** Names the drawings; there are some for the sample car only. */
  vehicleKey: string
  /** Set for a vehicle whose drawings are of another version than the sample car's. */
  graphicsVersion?: number
  eCode: string
  constructionTime: number
  /** Numbers of what the car is equipped with. */
  equipment: number[]
  vehicleDetails: VehicleDetails
}

export interface Attachment {
  /** Also its id among the store's files. */
  id: string
  filename: string
  description: string
  docType: string
}

/** Parts that were ordered from a partner. */
export interface PartsOrder {
  id: string
  partner: string
  created: string
  items: { partNumber: string; description: string; amount: number; price: number }[]
}

/** The positions of one calculation and all that they are calculated with. */
export interface Contract extends ContractVehicle, CopiedSet {
  id: string
  name: string
  /** Country, edition and abilities. */
  profile: ProfileName
  /** The company that it belongs to. */
  clientId: string
  /** The case of which it is a calculation; null for a contract that was opened on the web. */
  caseId: string | null
  created: string
  modified: string

  parties: Partial<Record<PartyRole, ContractParty>>
  insurance: Insurance
  attachments: Attachment[]
  orders: PartsOrder[]

  positions: RepairPosition[]
  italiaOverwrites: ItaliaOverwrite[]
  /** Part numbers of other suppliers. They make a result of their own, and leave the positions as they are. */
  chosenAlternatives?: string[]
  /** Surcharges and discounts of the rates that the user has left out, each by its `adjustmentKey`. */
  omittedAdjustments?: string[]
  /** Of a double request: the state whose differences from the earlier one the user has confirmed. */
  confirmedRequest?: string
  /** The last number that a position got. */
  lastNumber: number
  /** The chosen tyres by axle. */
  tires: Record<string, AxleTire | undefined>
  orderComment: string
  /** By process number. */
  comments: Record<string, string>
  damageReport?: DamageReport
  /** The garages whose rates were taken over. */
  repDbData?: RepDbData
  /** The equipment line by which the vehicle is valued. */
  evalContainer?: string
  blanket?: BlanketAmounts
  /** The values of all methods, and the result of one. */
  depreciation?: DepreciationInputs<number> & { selectedAlgorithm: DepreciationMethod; result: number }

  /** What was calculated last. Reports show it, also when something has changed since. */
  result: Costs | null
  isResultObsolete: boolean
}
