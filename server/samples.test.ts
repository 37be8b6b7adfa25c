/*
 * Checks the samples as a whole: that they fit together, that their contracts open, and that
 * filling a store again neither repeats nor overwrites anything. The tests that only read share
 * one filled store, while those that change a store create their own in memory. Older stores are
 * imitated by writing entries in their earlier form before the samples are filled in.
 */
import { expect, test, vi } from 'vitest'
import { previewOf } from './calculation/preview.ts'
import { recordOf, type Job } from './handlers/distribution/jobs.ts'
import { initialData } from './offlineService/contractData.ts'
import { findContract, listContracts, type Contract } from './offlineService/contracts.ts'
import { calculationIn, caseOfContract } from './contracts/toCase.ts'
import { fillWithSamples } from './samples.ts'
import { sampleCaseId } from './sampleCases/buildCase.ts'
import type { CaseRecord } from './samples/caseRecord.ts'
import { profiles, type ProfileName } from './samples/profiles.ts'
import type { ServerUser } from './samples/users.ts'
import { Store } from './store.ts'

function filledStore(): Store {
  const store = new Store(':memory:')
  fillWithSamples(store)
  return store
}

const samples = filledStore()
const contracts = samples.collection<Contract>('contract').all()

test('every company has an office, without which it could open no case', () => {
  const owners = samples
    .collection<{ id: string; clientId: string }>('office')
    .all()
    .map(({ clientId }) => clientId)
  // Comparing sets works in both directions: an office of an unknown company fails too, while
  // several offices of one company are fine.
  expect(new Set(owners)).toEqual(
    new Set(
      samples
        .collection<{ id: string }>('client')
        .all()
        .map(({ id }) => id),
    ),
  )
})

test('every profile has a sample contract', () => {
  // A contract with a profile that is not in the list fails as well.
  expect(new Set(contracts.map(({ profile }) => profile))).toEqual(new Set(Object.keys(profiles)))
})

test.each(contracts)('$name ($profile) opens, with the total that its case shows', (contract) => {
  const { positionsData } = initialData(contract, 'de')
  expect(positionsData.allPositions).not.toEqual([])
  const { stickyTotalGross } = previewOf(contract)
  expect(stickyTotalGross).toBeGreaterThan(0)
  // A contract without a case has no stored total to compare, so its test ends here.
  if (contract.caseId === null) return
  expect(calculationIn(caseOfContract(samples, contract), contract)?.result_costs_repair_gross).toBe(stickyTotalGross)
})

// Only the members named here are compared; the rest of the data may change freely.
test.each<[ProfileName, object]>([
  [
    'austria',
    {
      localizationData: { vat: 20 },
      vehicleDependentData: {
        dataCountry: 'A',
        timeUnitsPerHour: 10,
        timeUnitsLacquer: 'AW',
        parkingDentTime: { 1: 4 },
      },
    },
  ],
  ['switzerland', { localizationData: { currency: 'CHF', vat: 8.1, decimalSeparator: '.' } }],
  ['italy', { configurationData: { productVariant: 'solvenra', manualMode: false } }],
  ['readOnly', { configurationData: { readOnly: true } }],
  [
    'maker',
    {
      availableDVNs: ',4010,4011,5010,5011,',
      activityRelatedData: { CalculationFactor: { selectedLacquerMethod: 2 } },
    },
  ],
])('the part selection starts with the profile %s', (profile, expected) => {
  const contract = contracts.find((own) => own.profile === profile)!
  expect(initialData(contract, 'de')).toMatchObject(expected)
})

// The ids once filled in are noted apart from the cases, so the second run knows the sample
// although its case is gone.
test('a deleted sample does not come back', () => {
  const store = filledStore()
  store.collection('case').delete(sampleCaseId(1))
  fillWithSamples(store)
  expect(store.collection('case').get(sampleCaseId(1))).toBeUndefined()
})

// Files are written after the cases, so the cases are already in the store when the error comes
// and have to be rolled back.
test('a start that is broken off leaves the store as it was', () => {
  const store = new Store(':memory:')
  vi.spyOn(store, 'setFile').mockImplementationOnce(() => {
    throw new Error('The disk is full')
  })
  expect(() => fillWithSamples(store)).toThrow('The disk is full')
  expect(store.collection('case').all()).toEqual([])
  // The full number of cases shows that the notes on what was filled in were rolled back too;
  // otherwise the samples would be skipped as known.
  fillWithSamples(store)
  expect(store.collection('case').all()).toHaveLength(samples.collection('case').all().length)
})

test('a store of an earlier version gets the new samples and keeps its work', () => {
  const store = new Store(':memory:')
  // Such a store noted the kinds without ids, so each sample counts as new and only the entries
  // present under its id hold it back.
  for (const kind of ['user', 'client', 'case', 'contract']) store.collection('filledSamples').set(kind, {})
  const carla = samples.collection<ServerUser>('user').get('user-carla')!
  store.collection('user').set(carla.id, { ...carla, clients: ['nordlicht'] })
  const hail = samples.collection<CaseRecord>('case').get(sampleCaseId(4))!
  // The second calculation is cut off, so that the upgrade has to bring it back.
  hail.calculations.calculations.length = 1
  store.collection('case').set(hail.id, hail)
  const id = String(hail.calculations.calculations[0]!.zav_contract_number)
  // Line number 9 differs from the numbering of the samples, which starts at 1, and so proves that
  // the stored positions survive.
  const positions = [{ type: 1, processNumber: 5010, repairCode: 'E', lnr: 9 }]
  const costRateFactors = { LabourCostFactor: { bodyWage1: { value: 100, mode: 1 } } }
  store.collection('contract').set(id, { id, positions, costRateFactors })

  fillWithSamples(store)
  // The second run must not add the calculation once more.
  fillWithSamples(store)

  expect(findContract(store, id)).toMatchObject({ caseId: hail.id, positions, result: { net: 884.24 } })
  const ofCase = listContracts(store, 'nordlicht').filter(({ caseId }) => caseId === hail.id)
  expect(ofCase.map(({ profile }) => profile)).toEqual(['standard', 'hailLegacy'])
  expect(store.collection<CaseRecord>('case').get(hail.id)?.calculations.calculations).toHaveLength(2)
  expect(store.collection<ServerUser>('user').get(carla.id)?.clients).toContain('seeland')
})

test('a merged dispatch of an earlier version keeps its PDF, and its parts for a copy', () => {
  const store = filledStore()
  const jobs = store.collection<Job>('distributionJob')
  const [job] = jobs.all()
  // The sort orders are 0 to 3 in the order of the names, and only the part is marked as merged
  // into the PDF.
  const [pdf, part, loose, removed] = ['merged', 'part', 'loose', 'removed'].map((key, sort_order) => ({
    ...job!.documents[0]!,
    id: key,
    key,
    sort_order,
    state: key === 'part' ? ('MERGING' as const) : ('READY' as const),
  }))
  // The loose document has place 1 here but 2 in the unmerged list. The removed one is missing
  // here, so it must not return, while the part may, since there is a PDF that contains it.
  const earlier = { ...job!, documents: [pdf!, { ...loose!, sort_order: 1 }], unmerged: [part, loose, removed] }
  jobs.set(job!.id, earlier)
  fillWithSamples(store)
  const upgraded = jobs.get(job!.id)!
  expect(upgraded.documents.map(({ id }) => id)).toEqual(['part', 'loose'])
  // The app must still see the same list as before the upgrade, with the PDF in place of its part.
  expect(recordOf(upgraded)).toEqual(recordOf({ ...job!, documents: earlier.documents }))
})
