/** The sample contracts: those behind the calculations of the cases, and some without a case that show the other editions. */
import type { RepairPosition } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { calculate, type Costs } from '../calculation/calculate.ts'
import { onScaleOf } from '../calculation/paintLevels.ts'
import { constructionTimeOf } from '../contracts/constructionTime.ts'
import { newContract, type Contract } from '../offlineService/contracts.ts'
import { contractData, partyOf } from '../contracts/fromCase.ts'
import { alternativesOf } from '../sampleCar/alternatives.ts'
import { carWork } from '../sampleCar/sampleCar.ts'
import { hasDrawings } from '../vehicleCatalogue/searchTree.ts'
import type { SampleCase } from './buildCase.ts'
import type { CaseRecord } from '../samples/caseRecord.ts'
import { economicRegions } from '../samples/dataCountries.ts'
import { participantOf, type PartyName } from '../samples/parties.ts'
import type { Damage } from '../samples/photos.ts'
import { profileFor, type ProfileName } from '../samples/profiles.ts'
import { olderHailPositions, positionsFor, positionsOfEveryKind } from '../samples/repairs.ts'
import { clients } from '../samples/users.ts'

/**
 * A contract that surely has its result, so that callers can read the totals without a check.
 */
type Calculated = Contract & { result: Costs }

/** Of the profiles that are there to show certain positions. */
const ownPositions: Partial<Record<ProfileName, () => RepairPosition[]>> = {
  hailLegacy: olderHailPositions,
  allChapters: positionsOfEveryKind,
}

/**
 * The contract is completed in steps that need one another: newContract fills in what is not
 * known, onScaleOf then needs that whole contract to convert each position, and calculate must see
 * the converted positions. Profile, positions and lastNumber stand after the spread, so they win
 * over the same members in known.
 */
function calculated(id: number, profile: ProfileName, repairs: RepairPosition[], known: Partial<Contract>): Calculated {
  // A profile with positions of its own ignores the repairs of the damage altogether. The lines
  // are numbered from 1 without gaps, so three positions get 1, 2 and 3, and lastNumber becomes 3.
  const positions = (ownPositions[profile]?.() ?? repairs).map((position, index) => ({ ...position, lnr: index + 1 }))
  const contract = newContract(String(id), { ...known, profile, positions, lastNumber: positions.length })
  contract.positions = positions.map((position) => onScaleOf(contract, position))
  return { ...contract, result: calculate(contract) }
}

/**
 * Gives one contract for each calculation of the case, and none if the sample lists no
 * calculations.
 */
export function buildContracts(record: CaseRecord, sample: SampleCase, number: number): Calculated[] {
  const { damage = 'none', calculations = [] } = sample
  const usual = profileFor(clients.find(({ id }) => id === record.client_id))
  // The profile of the client counts only where the calculation names none itself.
  return calculations.map(({ without, profile = usual }, index) => {
    const repairs = positionsFor(damage, hasDrawings(record.vehicle_data), without)
    // The second calculation of case 4 gets 700041. There is room for ten in a case; an eleventh
    // would take the id of the first one in the next case.
    return calculated(700_000 + number * 10 + index, profile, repairs, contractData(record))
  })
}

/** Their numbers follow from the order, so new ones go to the end. */
const withoutCase: [ProfileName, name: string, plate: string, owner: PartyName, Damage][] = [
  ['switzerland', 'WEB-101', 'BE 311 101', 'aebischer', 'frontLeft'],
  ['poland', 'WEB-102', 'WA 4102K', 'leasing', 'rear'],
  ['romania', 'WEB-103', 'CJ 03 KOV', 'kovacs', 'scratch'],
  ['italy', 'WEB-104', 'GF 104 TR', 'ferrante', 'side'],
  ['brisklane', 'WEB-105', 'HH-DO 105', 'osei', 'scratch'],
  ['partsInfo', 'WEB-106', 'HH-EL 7106', 'courier', 'rear'],
  ['doubleRequest', 'WEB-107', 'HB-HB 107', 'brandt', 'frontLeft'],
  ['allChapters', 'WEB-108', 'HH-KW 108', 'weidmann', 'frontLeft'],
  ['spain', 'WEB-109', '4109 KLM', 'yilmaz', 'scratch'],
  ['russia', 'WEB-110', 'A 110 BC 77', 'petersen', 'rear'],
  ['wholeUnits', 'WEB-111', 'W-1112U', 'brandt', 'frontLeft'],
  ['readOnly', 'WEB-112', 'HH-RK 7112', 'kovacs', 'rear'],
]

const party = (name: PartyName) => partyOf(participantOf('', '', name, []))

/**
 * Its parties replace those of the row as a whole, so the owner has to be repeated here. Part 8010
 * needs at least one alternative, or building the samples throws.
 */
const insuredEvent = (): Partial<Contract> => ({
  parties: {
    owner: party('weidmann'),
    driver: party('osei'),
    policyHolder: party('weidmann'),
    opponent: party('petersen'),
    insurer: party('hafenstern'),
    garage: party('hahn'),
  },
  insurance: { claimNumber: 'HS-26-118377', policyNumber: 'HS-K-5501208', coverType: '2', deductible: { amount: 300 } },
  orderComment: 'Der Halter braucht für die Dauer der Reparatur einen Ersatzwagen.',
  comments: { 8010: 'Auf ganzer Breite geknickt; Drücken ist nicht möglich.' },
  chosenAlternatives: [alternativesOf(carWork.get(8010)!)[0]!.partNumber],
})

const wearCalculation = (): Partial<Contract> => ({
  insurance: { isInsuredEvent: true, coverType: '0', hasAssignment: false },
  order: { hasWearCalculation: true, economicRegion: economicRegions[0]![0] },
})

/**
 * The ids run from 600001 and so stay below those of the contracts with a case, which start above
 * 700000. The third row gets 600003, a VIN ending in 103 and a mileage of 54500.
 */
export const contractsWithoutCase = (): Contract[] =>
  withoutCase.map(([profile, name, plate, owner, damage], index) =>
    calculated(600_001 + index, profile, positionsFor(damage, true), {
      name,
      vin: `WNVAL15C0N2090${101 + index}`,
      constructionTime: constructionTimeOf('2022-01-01'),
      equipment: [101, 205],
      vehicleDetails: { plate, firstRegistration: '2022-03-14', mileage: 48_200 + index * 3150 },
      parties: { owner: party(owner) },
      ...(profile === 'allChapters' && insuredEvent()),
      ...(profile === 'russia' && wearCalculation()),
    }),
  )
