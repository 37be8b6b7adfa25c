/** The repairers whose rates can be taken over, under the names of the repairer database. */
import { parties, type Party } from '../samples/parties.ts'

/** The rates of one repair class, by the hour or in percent. */
interface RepairerCondition {
  repClass: string
  /**
   * The value type has to admit strings because repClass falls under this index signature too.
   * What condition adds beside it are numbers.
   */
  [rate: string]: string | number
}

export interface Repairer {
  id: number
  type: 'REPAIRER' | 'BODYSHOP' | 'PAINTER'
  companyName: string
  street: string
  postCode: string
  city: string
  telephone: string
  fax: string
  email: string
  /**
   * One entry for each insurer. contractPartner is a tuple of exactly one element, so all classes
   * agreed with an insurer stand together in its conditionList.
   */
  insurancePartner: { name: string; contractPartner: [{ conditionList: RepairerCondition[] }] }[]
}

/**
 * Party leaves wages optional, but condition calculates every rate from them. Requiring them here
 * makes a party without wages fail at compile time instead of yielding NaN.
 */
type Shop = Party & Required<Pick<Party, 'wages'>>

const paintShop: Shop = {
  name: 'Lackierzentrum Moorfleet',
  street: 'Andreas-Meyer-Straße',
  number: '27',
  postalcode: '22113',
  city: 'Hamburg',
  phone: '+49 40 66969 680',
  email: 'annahme@lack-moorfleet.example',
  wages: { mechanic: 112, carbody: 121, electric: 119, paint: 132 },
}

const viennese: Shop = {
  name: 'Karosserie Praterspitz',
  street: 'Handelskai',
  number: '214',
  postalcode: '1020',
  city: 'Wien',
  email: 'werkstatt@praterspitz.example',
  wages: { mechanic: 134, carbody: 146, electric: 139, paint: 158 },
}

const swiss: Shop = {
  name: 'Carrosserie Ländte',
  street: 'Ländtestrasse',
  number: '14',
  postalcode: '2503',
  city: 'Biel',
  email: 'werkstatt@laendte.example',
  wages: { mechanic: 158, carbody: 172, electric: 164, paint: 176 },
}

/** Each level costs 8 more than the one before. */
const condition = (repClass: string, { wages }: Shop, less: number, discounts: object = {}): RepairerCondition => ({
  repClass,
  ...Object.fromEntries(
    [1, 2, 3].flatMap((level) => [
      [`rateMech${level}`, wages.mechanic - less + (level - 1) * 8],
      [`rateCarr${level}`, wages.carbody - less + (level - 1) * 8],
      [`rateElek${level}`, wages.electric - less + (level - 1) * 8],
    ]),
  ),
  rateDDStandard: wages.carbody - less,
  rateDDRep: wages.carbody - less - 10,
  rateLack: wages.paint - less,
  smallMatPCT: 2,
  maxSmallMat: 150,
  matIndexLackPCT: 100,
  ...discounts,
})

/**
 * Wraps the list into the single contractPartner element that the type demands.
 */
const partner = (name: string, conditionList: RepairerCondition[]): Repairer['insurancePartner'][number] => ({
  name,
  contractPartner: [{ conditionList }],
})

/**
 * The first insurer gets class A at the full wages and class B at 12 less; a second one gets only
 * class A at 6 less. For a mechanic wage of 112 that gives 112, 120 and 128 over the three levels
 * in A, 100, 108 and 116 in B, and 106, 114 and 122 with the second insurer. The default pair
 * applies only when the argument is left out, so a list with one name yields one insurance
 * partner.
 */
const repairer = (
  id: number,
  type: Repairer['type'],
  shop: Shop,
  insurers: [string, string?] = [parties.hafenstern.name, parties.birkental.name],
): Repairer => ({
  id,
  type,
  companyName: shop.name,
  street: `${shop.street} ${shop.number}`,
  postCode: shop.postalcode,
  city: shop.city,
  telephone: shop.phone ?? '',
  fax: '',
  email: shop.email ?? '',
  insurancePartner: [
    partner(insurers[0], [condition('A', shop, 0), condition('B', shop, 12, { discParts: 5 })]),
    ...(insurers[1] ? [partner(insurers[1], [condition('A', shop, 6, { discWork: 3, discLackMat: 10 })])] : []),
  ],
})

/** By the country of the contract, so that their rates are in its currency. */
const repairers: Partial<Record<string, Repairer[]>> = {
  DE: [
    repairer(1, 'REPAIRER', parties.wesermann),
    repairer(2, 'BODYSHOP', parties.hahn),
    repairer(3, 'PAINTER', paintShop),
  ],
  AT: [repairer(4, 'BODYSHOP', viennese, ['Gamskogel Versicherung'])],
  CH: [repairer(5, 'BODYSHOP', swiss, ['Firnlicht Assekuranz'])],
}

/**
 * A country without repairers yields an empty list, not an error. Otherwise the caller gets the
 * module's own array, not a copy, so changing it would change the result of later calls.
 */
export const repairersIn = (country: string): Repairer[] => repairers[country] ?? []
