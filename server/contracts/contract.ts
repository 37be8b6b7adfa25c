/** What the server keeps of a calculation contract. Only types stand here. */
import type { DepreciationInputs, DepreciationMethod } from '../../www/zod/global/depreciationFormula.ts'
import type { DamageReport } from '../../www/zod/mervalo/damageReportPopup/record.ts'
import type { RepDbData } from '../../www/zod/mervalo/repDb/repDbFormula.ts'
import type { ItaliaOverwrite, RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { AxleTire } from '../../www/zod/zaziduvarureriv/model/tiresData.ts'
import type { BlanketAmounts } from '../calculation/blanket.ts'
import type { RepairSize } from '../calculation/adjustments/steps.ts'
import type { Costs } from '../calculation/costs.ts'
import type { EarlierDefects } from '../calculation/earlierDefects.ts'
import type { CopiedSet } from '../costRates/limits.ts'
import type { CostRates } from '../costRates/rates.ts'
import type { ProfileName } from '../samples/profiles.ts'

export type PartyRole =
  | 'owner'
  | 'driver'
  | 'opponent'
  | 'insurer'
  | 'policyHolder'
  | 'garage'
  | 'expert'
  | 'insured'
  | 'bodybuilder'
  | 'painter'
  | 'inspection'
  | 'opponentCH'

export interface ContractParty {
  /** The whole name, also of a person. */
  name: string
  /** Of a person: the beginning of `name`. */
  firstName?: string
  nameAddition?: string
  /** The kind of address: "titleMr", "titleMrs" or "titleCompany". */
  title?: string
  /** As it is printed, such as "Dr". */
  printTitle?: string
  clientNumber?: string
  /** The two lines below an insurer's name. */
  addressLine1?: string
  addressLine2?: string
  addressAddition?: string
  /** Mail goes to the box then, not to the street. */
  hasPoBox?: boolean
  poBox?: string
  poBoxPostalCode?: string
  poBoxCity?: string
  street?: string
  houseNumber?: string
  postalCode?: string
  city?: string
  /** ISO code. */
  country?: string
  phone?: string
  mobile?: string
  email?: string
  officePhone?: string
  fax?: string
  deductsTax?: boolean
  plate?: string
  passport?: string
  vehiclePassport?: string
  policyNumber?: string
}

export interface Insurance {
  claimNumber?: string
  policyNumber?: string
  /** "YYYY-MM-DD" */
  dateOfLoss?: string
  /** What the insured pays: an amount, or a share of the repair cost with tax. With both the higher one counts. */
  deductible?: {
    amount?: number
    percent?: number
  }
  /** Until somebody has said so, whatever is known of a claim makes it one. */
  isInsuredEvent?: boolean
  /** "0" is liability. */
  coverType?: string
  /** A wear calculation has made liability of it. */
  coverBeforeWear?: string
  damageType?: string
  showsDeductibleInInvoice?: boolean
  hasAssignment?: boolean
  hasReplacementCar?: boolean
  /** These are stored and shown, and change no total. */
  replacementCarPerDay?: number
  commitmentToPay?: number
  flatRateGross?: number
  flatRateNet?: number
}

/** What the office notes when it opens a contract. Of it only the wear changes an amount, that of the claim. */
export interface OrderDetails {
  jobNumber?: string
  invoiceNumber?: string
  /** The id of one of the company's contacts. */
  contactPerson?: string
  hasWearCalculation?: boolean
  economicRegion?: string
  isSerialCalculation?: boolean
  priceCurrency?: string
  hasGermanPrices?: boolean
}

/** What is known of this very car, beside its type. */
export interface VehicleDetails {
  plate?: string
  /** "YYYY-MM-DD" */
  firstRegistration?: string
  /** Kilometres. */
  mileage?: number
  colour?: string
  vinChecksum?: string
  /** "YYYY-MM-DD" */
  latestRegistration?: string
  /** When the next one is due: "YYYY-MM", in Poland "YYYY-MM-DD". */
  generalInspection?: string
  buildYear?: number
  mileageEstimated?: number
  mileageDeclared?: number
  mileageComment?: string
  /** In Austria and Switzerland an odometer may count them. */
  miles?: number
  /** From here on for Switzerland: the last inspection as "YYYY-MM-DD". */
  lastMfk?: string
  condition?: string
  operatingHours?: number
  noteOnPerformance?: string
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
  /** The vehicle's own, where `eCode` is that of the reference vehicle by whose drawings it is calculated. Empty if the catalogue doesn't know it. */
  ownECode?: string
  constructionTime: number
  /** Numbers of what the car is equipped with. */
  equipment: number[]
  /** Its tyres by axle. */
  tires: Record<string, AxleTire | undefined>
  /** What is left of the tread of those that are mounted, by process number. */
  treads?: Record<number, number>
  vehicleDetails: VehicleDetails
}

export interface Attachment {
  /** Also its id among the store's files. */
  id: string
  filename: string
  description: string
  docType: string
  /** How often its file was replaced. */
  revision?: number
  /** Of an archived calculation: what that came to, with tax. */
  total?: number
}

export interface OrderedPart {
  /** Of its position. */
  lnr: number
  dvn?: number
  partNumber: string
  name: Costs['lines'][number]['name']
  quantity: number
  /** Of one piece: the list price, and the partner's once its answer is fetched. */
  price: number
  /** The partner cannot deliver it, so it is on no order. */
  isRefused?: true
  /** Its price was taken into the calculation; false when that was asked, but the part was no longer there. */
  isApplied?: boolean
  /** Of a tyre whose price was taken over: what was typed for its axle until then. */
  formerAxlePrice?: number
  /** Set while the vehicle needs another version of the part: the maker's number for which this one is right. */
  rightFor?: string
}

/** Parts that were ordered from a partner. */
export interface PartsOrder {
  id: number
  number: string
  /** The dialog that has placed it, and that alone goes on with it. */
  way: 'dossier' | 'basket' | 'list'
  stage: 'sent' | 'answered' | 'fetched' | 'applied'
  partnerId: number
  vin: string
  created: string
  changed: string
  items: OrderedPart[]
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
  order?: OrderDetails
  attachments: Attachment[]
  orders: PartsOrder[]

  positions: RepairPosition[]
  italiaOverwrites: ItaliaOverwrite[]
  /** The replaced and repaired parts whose painting the calculation adds, since whoever has marked them wants it so. */
  paintedParts?: number[]
  /** New parts from the sketch whose price depends on equipment for which nobody was asked yet: each a DVN with its repair code. */
  unaskedRepairs?: string[]
  /** Part numbers of other suppliers. They make a result of their own, and leave the positions as they are. */
  chosenAlternatives?: string[]
  /** By process number: another part or price that the user has typed in that result. */
  typedAlternatives?: Record<number, { partNumber: string; price: number } | undefined>
  /** By the `lnr` of a position whose price was typed: what it was typed for, the tyre (see `tyreChoiceOf`) or the equipment. */
  pricesTypedFor?: Record<number, number>
  /** Likewise of a tyre that is replaced: the tread at which its new for old was typed. */
  wearTypedAt?: Record<number, number>
  /** The parts that were painted when a lump sum was entered for that. */
  lumpSumFor?: number[]
  /** With what profile they were chosen, and the numbers of the maker's parts that the user kept in spite of alternatives. */
  optimisation?: { profileId: string; keptParts: string[] }
  /** Surcharges and discounts of the rates that the user has left out, each by its `adjustmentKey`. */
  omittedAdjustments?: string[]
  /** Of a defect in a condition report: the rates that it goes without, since another defect pays them for all, as they were before. */
  paidElsewhere?: Record<string, CostRates>
  /** Also of a defect: the parts that the others replace. What comes with these is not charged again. */
  replacedElsewhere?: number[]
  /** Also of a defect: what those before it come to. */
  earlierDefects?: EarlierDefects
  /** And how much all others are. */
  otherDefects?: RepairSize
  /** Of a double request: the state whose differences from the earlier one the user has confirmed. */
  confirmedRequest?: string
  /** The last number that a position got. */
  lastNumber: number
  /** The one work number under which an outside firm paints all parts. */
  lacquerExtWorkNumber?: string
  /** What the goodwill dialog shows as chosen. The positions made from it are what counts. */
  goodwillSelection?: object
  orderComment: string
  /** By process number. */
  comments: Record<string, string>
  damageReport?: DamageReport
  /** The VIN that the contract had when its vehicle was last chosen on the web. */
  vinAtLastChoice?: string
  /** What it became when it was first sent, and its last sending. */
  claim?: { id: string; networkType: string; sent: string; sendingId: string }
  /** The garages whose rates were taken over. */
  repDbData?: RepDbData
  /** The equipment line by which the vehicle is valued. */
  evalContainer?: string
  blanket?: BlanketAmounts
  /** What the calculation came to, without tax, when these were entered. */
  netAtBlanket?: number
  /** The chosen packages of the service catalogue, and the numbers of the positions that packages have added. */
  services?: { ids: number[]; addedPositions: number[]; replacedWork?: RepairPosition[] }
  /** The values of all methods, and the result of one, with what it was worked out from. */
  depreciation?: DepreciationInputs<number> & {
    selectedAlgorithm: DepreciationMethod
    result: number
    repairCost?: number
    /** Never stored: the repair cost that somebody has entered in the case in place of the calculated one. */
    agreedCost?: number
    /** It when a class of damage was chosen, by which alone the BVSK method goes. */
    classedFor?: number
    /** It was that with the chosen alternative parts. */
    hasAlternatives?: boolean
    /** Both unless the user has entered others. */
    labourCost?: number
    materialCost?: number
    vehicleValue?: { net: number; gross: number }
    /** Unless the user has entered another one. */
    priceWhenNew?: number
    /** The vehicle's age in months, unless the user has chosen another one. */
    age?: number
  }

  /** What was calculated last. Reports show it, also when something has changed since. */
  result: Costs | null
  /** A new calculation would give another. */
  isResultObsolete: boolean
  /** What the result was worked out from, while it is obsolete. */
  resultBasis?: Partial<Contract>
}
