/** Where the fields of the contract page are stored, but for the addresses and the deductible. */
import { currencies, priceCurrencyOf } from '../../contracts/priceCurrency.ts'
import type { Contract, Insurance, OrderDetails, VehicleDetails } from '../../contracts/contract.ts'
import { canHaveDeductible } from '../../contracts/deductible.ts'
import { followVin } from '../../sampleCar/windscreens.ts'
import { damageTypes, economicRegions } from '../../samples/dataCountries.ts'
import { profileOf } from '../../samples/profiles.ts'
import { chooseInsurer, insurerIdOf } from './insurers.ts'
import { amount, answer, code, count, day, month, oneOf, text, type Kind, type Separators } from './kinds.ts'

/**
 * Ties the names of form fields to places in the contract, with one function that gives the text
 * to show and one that parses typed text and changes the contract in place. Most pairs come from
 * membersOf, which joins one member of a contract part to a kind that does both the showing and
 * the parsing. Pairs are written out or partly replaced where a fallback, a condition or a second
 * member is involved. Some writes look at the contract as it is at that moment, so their result
 * can depend on what was written before.
 */
interface FormField {
  read(contract: Contract, separators: Separators): string
  write(contract: Contract, typed: string, separators: Separators): void
}

/**
 * Two calls, because TypeScript can't infer Name while Part is given explicitly. The first fixes
 * the part, the second lets the member's type decide which kind fits.
 */
const membersOf =
  <Part>(partOf: (contract: Contract) => Part) =>
  <Name extends keyof Part>(name: Name, kind: Kind<NonNullable<Part[Name]>>): FormField => ({
    // A stored null becomes undefined, so the kind has one form of absence to show.
    read: (contract, separators) => kind.show(partOf(contract)[name] ?? undefined, separators),
    write(contract, typed, separators) {
      const value = kind.parse(typed, separators)
      // Only undefined removes the member. A parsed 0 or false is stored, which a plain truth test
      // would lose.
      if (value === undefined) delete partOf(contract)[name]
      else partOf(contract)[name] = value
    },
  })

/**
 * Reading creates the order too: showing a job number leaves an empty order on a contract that had
 * none. Without this, a write would have no object to store into.
 */
const order = membersOf<OrderDetails>((contract) => (contract.order ??= {}))
const vehicle = membersOf<VehicleDetails>(({ vehicleDetails }) => vehicleDetails)
const insurance = membersOf<Insurance>((contract) => contract.insurance)

/** Of a contract that has no description. */
export const defaultNameOf = ({ id }: Pick<Contract, 'id'>): string => `WEB-${id}`

export function isInsuredEvent({ insurance: claim, order: details, parties }: Contract): boolean {
  const known = [
    claim.claimNumber,
    claim.policyNumber,
    claim.dateOfLoss,
    claim.deductible,
    details?.hasWearCalculation,
    parties.insurer,
    parties.opponent,
  ]
  // A stored answer wins, also false: with false and a claim number the result is false.
  // Unanswered, one truthy detail is enough, so a deductible of amount 0 counts as an object, but
  // a wear calculation of false does not.
  return claim.isInsuredEvent ?? known.some(Boolean)
}

const values = (list: (readonly [string, ...string[]])[]): string[] => list.map(([value]) => value)
/** What is agreed on with an insurer. Nobody agrees on nothing, so 0 takes the amount back. */
const agreedAmount: Kind<number> = { ...amount(), parse: (...typed) => amount().parse(...typed) || undefined }

const noUnlessAnswered = answer({ unset: '0' })
/**
 * Has its own name because the entry below spreads it and also calls its write from the
 * replacement.
 */
const deductibleInInvoice = insurance('showsDeductibleInInvoice', noUnlessAnswered)

export const fields: Record<string, FormField> = {
  cafiName: {
    // The default name is shown as an empty field, and an empty field is stored as the default
    // name again. With id 7, WEB-7 reads as empty.
    read: (contract) => (contract.name === defaultNameOf(contract) ? '' : contract.name),
    write: (contract, typed, separators) =>
      void (contract.name = text(128).parse(typed, separators) ?? defaultNameOf(contract)),
  },
  cafiJobNumber: order('jobNumber', code()),
  cafiBillNumber: order('invoiceNumber', code()),
  cboContactPerson: order('contactPerson', text()),
  rbInsuredEvent: {
    ...insurance('isInsuredEvent', answer()),
    // Only read is replaced. Once write has stored an answer, the other claim details no longer
    // decide.
    read: (contract) => (isInsuredEvent(contract) ? '1' : '0'),
  },
  rbWearCalculation: order('hasWearCalculation', noUnlessAnswered),
  cboEconomicRegionsRU: order('economicRegion', oneOf(values(economicRegions))),
  rbSerialCalculation: order('isSerialCalculation', answer({ yes: '0', no: '1', unset: '1' })),
  rdCurrencyGroup: {
    ...order('priceCurrency', oneOf(Object.values(currencies).flat())),
    // Every country but CH is read with the RO group, while write takes the currencies of all
    // groups.
    read: (contract) => priceCurrencyOf(contract, profileOf(contract).country.iso === 'CH' ? 'CH' : 'RO'),
  },
  rdCountryGroup: order('hasGermanPrices', noUnlessAnswered),

  txtRegistrationNumber: vehicle('plate', code()),
  regDate: vehicle('firstRegistration', day),
  regDateLatest: vehicle('latestRegistration', day),
  // A day for an owner in Poland, else a month.
  gInspectionDate: {
    // The owner's country comes first and the contract's own country steps in only when that is
    // absent. An owner in PL therefore gets a day on a DE contract.
    read: (contract, separators) =>
      (contract.parties.owner?.country ?? profileOf(contract).country.iso) === 'PL'
        ? day.show(contract.vehicleDetails.generalInspection, separators)
        : month.show(contract.vehicleDetails.generalInspection, separators),
    // The typed text decides here, not the country: a slash means a month, anything else, also an
    // empty field, goes to day.
    write: (contract, typed, separators) =>
      vehicle('generalInspection', typed.includes('/') ? month : day).write(contract, typed, separators),
  },
  vehicleBulidYear: vehicle('buildYear', count),
  lastMFK: vehicle('lastMfk', day),
  cafiVehicleCondition: vehicle('condition', text(3000)),
  txtVin: {
    read: ({ vin }) => vin,
    write(contract, typed, separators) {
      const vin = code(17).parse(typed, separators)?.toUpperCase() ?? ''
      // Must run before the next line, as followVin needs both the old and the new number. The new
      // one is already in upper case here, and empty text if nothing was parsed.
      contract.equipment = followVin(contract.equipment, contract.vin, vin)
      contract.vin = vin
    },
  },
  txtCheckSum: vehicle('vinChecksum', text(1)),
  txtKilometer: vehicle('mileage', count),
  txtKilometerMiles: vehicle('miles', count),
  txtKilometerGesch: vehicle('mileageEstimated', count),
  txtKilometerAng: vehicle('mileageDeclared', count),
  txtKilometerBem: vehicle('mileageComment', text()),
  txtMiles: vehicle('miles', count),
  txtOperatingHours: vehicle('operatingHours', count),
  noteOnPerformance: vehicle('noteOnPerformance', text()),

  txtOrderComment: {
    read: ({ orderComment }) => orderComment,
    write: (contract, typed, separators) => void (contract.orderComment = text(3900).parse(typed, separators) ?? ''),
  },

  cboInsurance: { read: insurerIdOf, write: chooseInsurer },
  txtInsuranceNumber: insurance('policyNumber', code()),
  txtLossNumber: insurance('claimNumber', code()),
  damageDate: insurance('dateOfLoss', day),
  rbsCoverType: insurance('coverType', oneOf(Object.keys(damageTypes))),
  cboDamageType: insurance('damageType', oneOf(values(Object.values(damageTypes).flat()))),
  rbsDeductibleInvoice: {
    ...deductibleInInvoice,
    // Like the deductible it waits while the kind of cover has none.
    write: (contract, ...typed) => void (canHaveDeductible(contract) && deductibleInInvoice.write(contract, ...typed)),
  },
  rbsTransferDeclarationExisting: insurance('hasAssignment', answer()),
  rbsReplacementCar: insurance('hasReplacementCar', answer()),
  txtReplacementCarPerDay: insurance('replacementCarPerDay', amount()),
  txtCommitmentToPay: insurance('commitmentToPay', agreedAmount),
  txtFlatRateAgreementInclVat: insurance('flatRateGross', agreedAmount),
  txtFlatRateAgreementExclVat: insurance('flatRateNet', agreedAmount),
}
