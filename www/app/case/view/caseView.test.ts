/*
 * Runs the logic behind the case view against a test office with a real store of cases, without
 * rendering anything. `openView` builds the services, enters the case and loads the page; tests
 * then call the page's methods and compare its view, the messages and the records in the store.
 * Faults come from `office.control.disturb`, and `change` edits a record behind the page's back,
 * so an open page learns of it only by a refresh. The later tests follow imported hail lists into
 * calculations, their rates and the results of the case.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { listRateSets } from '../../../../server/costRates/rateSets.ts'
import type { Contract } from '../../../../server/contracts/contract.ts'
import { changeContract, chooseRateSet, findContract } from '../../../../server/offlineService/contracts.ts'
import { selectedContract } from '../../../../server/results/amounts.ts'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import { insure } from '../../../../server/testing/editCase.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { hasRatesOfItsOwn } from '../../calculation/calculationSharedService.ts'
import { isDoubted } from '../../calculation/doubts.ts'
import type { SheetButton } from '../../components/luvanActionSheet.ts'
import { createTestPages } from '../testing/testCasePages.ts'
import { openCaseId, startTestOffice } from '../testing/testCases.ts'
import { useCaseView } from './useCaseView.ts'

/**
 * Starts with neither calculations nor photos, so it serves the tests about the first of either.
 */
const emptyCaseId = sampleCaseId(12)
/** Has two calculations, of which the first counts. */
const twoCalculationsId = sampleCaseId(3)

let office: Awaited<ReturnType<typeof startTestOffice>>
// A new office for each test, as the tests alter records, contracts and owners in its store.
beforeEach(async () => void (office = await startTestOffice()))
afterEach(() => office.close())

type Needs = Awaited<ReturnType<typeof createTestPages>>

/**
 * `change` runs before the case is entered and the page is built, so altered settings are in place
 * from the first load. The services are returned beside the page, which lets a test reach their
 * mocks.
 */
async function openView(caseId: string, change: (needs: Needs) => unknown = () => {}) {
  const needs = await createTestPages(office)
  needs.navigation.caseId = caseId
  change(needs)
  await needs.caseService.enterCase(caseId)
  const page = useCaseView(needs, caseId)
  await page.load()
  return { ...needs, page, view: page.view }
}
/**
 * Writes straight into the store without a request. Call it before `openView`, or refresh the page
 * afterwards.
 */
const change = (caseId: string, work: (record: CaseRecord) => void) =>
  office.world.store.collection<CaseRecord>('case').update(caseId, work)
/**
 * Keeps only the titles, the first argument of each error message.
 */
const told = ({ messageService }: Needs): string[] => messageService.error.mock.calls.map(([title]) => title)
const photo = (name: string): File => new File(['<svg xmlns="http://www.w3.org/2000/svg"/>'], name)

test('the photos of the report are shown, as many as fit', async () => {
  // Photo 1 is taken out of the report, so with room for four the strip shows orders 2 to 5 and
  // does not leave a gap.
  change(openCaseId, ({ media }) => (media.files[0]!.assessment = false))
  const { view } = await openView(openCaseId, (needs) => {
    // Works on a clone, so that the lower limit stays with this one view.
    needs.config = structuredClone(needs.config)
    needs.config.media.images.limits.caseOverview.maxImages = 4
  })
  const shown = view.mediaFiles.PHOTO!.map(({ envelope }) => envelope.order)
  expect(shown).toEqual([2, 3, 4, 5])
})

// Each row names the operation that fails, the title of the message and the block marked as
// missing. A failed `caseSummary` has neither: the page goes on without a word.
test.each([
  ['caseCalculations', 'case.overview.calculations.error.Retrieve.Title', 'calculations'],
  ['caseParticipants', 'case.overview.participants.error.Retrieve.Title', 'participants'],
  ['contentStoreVehicleFiles', 'case.media.error.RetrieveFiles.Title', 'media'],
  ['caseSummary', undefined, undefined],
])(
  'without %s the rest is shown, and the user is told what he misses and can ask again',
  async (operation, title, block) => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    // Only one request fails, so `loadBlocks` finds the server in order and must clear `missing`.
    office.control.disturb(operation, { kind: 'fail', status: 500 })
    const page = await openView(openCaseId)
    expect(page.view.case?.admin_data.case_no).toBe('HH-4102')
    expect(told(page)).toEqual(title ? [title] : [])
    expect([...page.view.missing]).toEqual(block ? [block] : [])
    // Taken before the second load, to show that photos already there are neither lost nor
    // doubled. Where the files themselves failed there is no list yet, and the full six are
    // expected.
    const photos = page.view.mediaFiles.PHOTO?.length
    await page.page.loadBlocks()
    expect([...page.view.missing]).toEqual([])
    expect([page.view.caseCalculations, page.view.caseParticipants].map((list) => list?.length)).toEqual([1, 3])
    expect(page.view.mediaFiles.PHOTO).toHaveLength(photos ?? 6)
  },
)

test.each(['caseCalculations', 'caseParticipants', 'contentStoreVehicleFiles'])(
  'who comes back on a bad line, without %s, keeps what he saw, and no message is in his way',
  async (operation) => {
    const page = await openView(openCaseId)
    // With `Infinity` the line stays broken until `heal`. The refresh rejects and leaves it to its
    // caller to react: no message, and no block marked as missing over content that is still
    // shown.
    office.control.disturb(operation, { kind: 'break' }, Infinity)
    await expect(page.page.refresh()).rejects.toThrow('No answer')
    expect([told(page), [...page.view.missing]]).toEqual([[], []])
    office.control.heal()
    // Marked by hand, because the failed refresh marks nothing; a refresh that succeeds has to
    // remove it.
    page.view.missing.add('participants')
    await page.page.refresh()
    expect([...page.view.missing]).toEqual([])
  },
)

test('the first calculation of a case counts for it and is opened', async () => {
  const { page, view, navigation } = await openView(emptyCaseId)
  // Without an id this creates a calculation. `toBe` demands that the selected one is the very
  // object in the list, not an equal copy.
  await page.editCaseCalculation()
  const [calculation] = view.caseCalculations!
  expect(page.selectedCalculation.value).toBe(calculation)
  expect(navigation.go).toHaveBeenCalledWith('inner.case-edit-calculation', {
    caseId: emptyCaseId,
    calculationId: calculation!.id,
  })
})

test('a new calculation opens for nobody who has gone elsewhere meanwhile', async () => {
  const { page, view, navigation } = await openView(twoCalculationsId)
  // Left unawaited, so that the user can change the page between request and answer. The
  // calculation is still created, the third in the list, but nothing navigates.
  const creating = page.editCaseCalculation()
  navigation.current = 'inner.dashboard'
  await creating
  expect([view.caseCalculations!.length, navigation.go.mock.calls]).toEqual([3, []])
})

// Two ways to fail: the request is refused with 500, or it resolves with a reply whose
// `resultCode` is 'FAIL'. The second throws nothing by itself, so the page has to look at the
// reply.
test.each([{ kind: 'fail', status: 500 } as const, undefined])(
  'a calculation that was not created opens nothing',
  async (fault) => {
    const page = await openView(emptyCaseId)
    if (fault) office.control.disturb('caseCalculations', fault)
    else page.caseCalculationsService.createCaseCalculation = async () => ({ resultCode: 'FAIL', responseStatus: 500 })
    await page.page.editCaseCalculation()
    expect(told(page)).toEqual(['case.overview.calculations.error.Copy.Title'])
    expect(page.view.caseCalculations).toEqual([])
    expect(page.navigation.go).not.toHaveBeenCalled()
    expect(page.state.loading).toBe(false)
  },
)

test('the chart follows the calculation that counts, until none is left', async () => {
  const { page, view } = await openView(twoCalculationsId)
  const [first, second] = view.caseCalculations!
  const { chartData } = page
  // The case's own loss of value is part of the total beside the claim of the selected
  // calculation. It is all that remains, exactly 650, when the last calculation is deleted. Sums
  // with a claim are compared with `toBeCloseTo` because of rounding in floating point.
  const lossOfValue = 650
  const amountOf = (calculation: typeof first) => (calculation!.result_claims_amount_gross as number) + lossOfValue
  expect(chartData.value.repair.total).toBeCloseTo(amountOf(first))

  await page.copyCalculation(first!.id)
  expect(view.caseCalculations).toHaveLength(3)
  await page.setSelectedCalculation(second!.id)
  expect(chartData.value.repair.total).toBeCloseTo(amountOf(second))

  // Deleting the one that counts hands its role to the first in the list.
  await page.deleteCalculation(second!.id)
  expect(page.selectedCalculation.value).toBe(first)
  expect(chartData.value.repair.total).toBeCloseTo(amountOf(first))
  // Iterates over a copy, since each deletion changes the list.
  for (const { id } of [...view.caseCalculations!]) await page.deleteCalculation(id)
  expect(view.caseCalculations).toEqual([])
  expect(chartData.value.repair.total).toBe(lossOfValue)
})

test.each(['MANUAL', 'ZAV'])(
  'the claim for a lost vehicle does not make its repair look worth it, unless that is approved: %s',
  async (source) => {
    // The amounts are written with and without `_zav`, so both sources lead to the same figures
    // and differ only in where they are read. `vehicle` is assigned last and overrides the two
    // nulls before it.
    const chartWith = async (vehicle: object) => {
      change(openCaseId, (record) => {
        const { result } = record
        record.calculation_values_source = source
        for (const end of ['', '_zav'])
          Object.assign(result.calculation, {
            [`costs_repair_gross${end}`]: 9102.54,
            [`claims_amount_gross${end}`]: 7650,
          })
        Object.assign(result.vehicle, { total_loss_code: null, repair_approval: null }, vehicle)
      })
      const { page } = await openView(openCaseId)
      return page.chartData.value.repair.total
    }
    // The repair costs 9102.54, the claim is 7650. For an economic total loss the chart takes the
    // cost, as the lower claim would make the repair look cheaper than it is; with an approval, or
    // without a total loss, it takes the claim.
    expect(await chartWith({ total_loss_code: 'ECONOMIC' })).toBe(9102.54)
    expect(await chartWith({ total_loss_code: 'ECONOMIC', repair_approval: true })).toBe(7650)
    expect(await chartWith({ total_loss_code: 'NONE' })).toBe(7650)
  },
)

test('beside another calculation the diminution is out of date, until the former one counts again', async () => {
  // Gives the selected contract a diminution computed for exactly its own gross repair cost, so it
  // fits at first. Choosing the second calculation breaks that match and raises the doubt;
  // deleting it brings the first back and the doubt goes.
  change(twoCalculationsId, (record) => {
    const { id, result: costs } = selectedContract(office.world.store, record)!
    const result = record.result.calculation.reduced_market_value as number
    changeContract(office.world.store, id, (contract) => {
      contract.depreciation = { selectedAlgorithm: 'RS', result, repairCost: costs!.gross } as Contract['depreciation']
    })
    record.entered = {}
  })
  const { page, view } = await openView(twoCalculationsId)
  const second = view.caseCalculations![1]!
  const isOutdated = () => isDoubted(view.case?.doubts, 'reduced_market_value')
  expect(isOutdated()).toBe(false)
  await page.setSelectedCalculation(second.id)
  expect(isOutdated()).toBe(true)
  await page.deleteCalculation(second.id)
  expect(isOutdated()).toBe(false)
})

test('who chooses a calculation reads as what it counts, where that is another kind of claim', async () => {
  const { page, messageService, view } = await openView(twoCalculationsId)
  const [first, second] = view.caseCalculations!
  // Clears earlier messages, then returns the kind of claim together with the texts, the second
  // argument, of the success messages this one step caused.
  const toldAfter = async (id: string, work = page.setSelectedCalculation) => {
    messageService.success.mockClear()
    await work(id)
    return [page.claimType.value, messageService.success.mock.calls.map(([, text]) => text)]
  }
  const [liability, comprehensive] = ['Haftpflicht', 'Vollkasko']
  // Both calculations count as the same kind here, so the choice changes nothing and no message
  // appears.
  expect(await toldAfter(second!.id), 'as the first does').toEqual([liability, []])
  // From here on the second calculation counts as 'Vollkasko' and the first still as
  // 'Haftpflicht'. Each change of selection therefore changes the kind and is told once, and so
  // does a deletion that leaves the other one selected. The refresh is needed because `insure`
  // writes to the store directly.
  insure(office.world.store, twoCalculationsId, '20')
  await page.refresh()
  expect(await toldAfter(first!.id)).toEqual([liability, ['case.countsAs']])
  expect(await toldAfter(second!.id)).toEqual([comprehensive, ['case.countsAs']])
  expect(await toldAfter(second!.id, page.deleteCalculation), 'the first one is left').toEqual([
    liability,
    ['case.countsAs'],
  ])
})

test('who chooses a calculation is not told that it failed, if only the name of its kind did not come', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { page, messageService, view } = await openView(twoCalculationsId)
  insure(office.world.store, twoCalculationsId, '20')
  await page.refresh()
  // Strikes only the lookup of the name, after the page has loaded. The selection itself succeeds,
  // so there must be a success message and no error.
  office.control.disturb('settings', { kind: 'fail', status: 500 })
  await page.setSelectedCalculation(view.caseCalculations![1]!.id)
  expect([messageService.error, messageService.success].map(({ mock }) => mock.calls.length)).toEqual([0, 1])
})

test('a copy lacks what the amounts of its original lack', async () => {
  const { outdatedAmounts, page, view } = await openView(twoCalculationsId)
  const [first, second] = view.caseCalculations!
  // Marks the rates of the first calculation as changed. Copies are added at the end in the order
  // they were made, so the list reads first, second, copy of the first, copy of the second, and
  // the mark shows at places one and three.
  outdatedAmounts.addRates(first!)
  for (const { id } of [first!, second!]) await page.copyCalculation(id)
  const changed = view.caseCalculations!.map((calculation) => outdatedAmounts.doubtsAbout(calculation)[0]?.changed)
  expect(changed).toEqual([['rates'], undefined, ['rates'], undefined])
})

test('a calculation stays when the user changes his mind, or when somebody else holds the case', async () => {
  const page = await openView(twoCalculationsId)
  const { id } = page.view.caseCalculations![0]!
  // Holds for one question only; the later deletion gets the mock's usual answer and goes through
  // to the server.
  page.messageService.confirmDelete.mockResolvedValueOnce('USER_CANCEL')
  await page.page.deleteCalculation(id)
  expect(office.control.received('caseCalculations', 'DELETE')).toEqual([])

  const ben = await office.signIn('ben@example.org')
  // The page was opened before Ben took the case, so only the server can refuse the deletion. The
  // calculation must then remain in the list.
  await ben.caseService.takeOwnership(twoCalculationsId)
  await page.page.deleteCalculation(id)
  expect(told(page)).toContain('case.overview.calculations.error.Delete.Title')
  expect(page.view.caseCalculations).toHaveLength(2)
})

test('the first photo becomes the picture of the vehicle, the next one does not', async () => {
  const { page, view } = await openView(emptyCaseId)
  // Not awaited yet, so the placeholder that counts the photo under way can be seen. It falls back
  // to 0 once the upload is over.
  const sending = page.upload(photo('front.svg'))
  expect(view.mediaFilesPreloaders).toEqual({ MISC: 1 })
  await sending
  await page.upload(photo('rear.svg'))
  const [front] = view.mediaFiles.PHOTO!
  expect(view.mediaFiles.PHOTO!.map(({ envelope }) => envelope.filename)).toEqual(['front.svg', 'rear.svg'])
  expect(view.caseSummary.vehicleSummary?.photo).toBe(front!.envelope.link)
  expect(view.mediaFilesPreloaders).toEqual({ MISC: 0 })
})

test('new photos come last in a case with more photos than the strip holds', async () => {
  // The view holds just two of the photos. A position worked out from those shown would put the
  // new ones in the middle, so the order is checked in the stored record.
  const { page } = await openView(openCaseId, (needs) => {
    needs.config = structuredClone(needs.config)
    needs.config.media.images.limits.caseOverview.maxImages = 2
  })
  const files = ['one.svg', 'two.svg', 'three.svg'].map(
    (name) => new File([photo(name)], name, { type: 'image/svg+xml' }),
  )
  // The uploads start together, yet the stored order has to be the one in which they were chosen.
  await Promise.all(files.map(page.upload))
  const { media } = office.world.store.collection<CaseRecord>('case').get(openCaseId)!
  // Sorted once by each field, as a photo has a place of its own in the case and another in the
  // report.
  const lastBy = (order: 'order' | 'order_assessment') =>
    media.files
      .toSorted((a, b) => a[order]! - b[order]!)
      .slice(-3)
      .map(({ filename }) => filename)
  expect([lastBy('order'), lastBy('order_assessment')]).toEqual([
    ['one.svg', 'two.svg', 'three.svg'],
    ['one.svg', 'two.svg', 'three.svg'],
  ])
})

test('a photo that did not reach the server leaves no placeholder behind', async () => {
  const page = await openView(emptyCaseId)
  // Without `after` the request breaks before the server acts on it: nothing is stored, the user
  // is told, and the placeholder goes.
  office.control.disturb('contentStoreVehicleFiles', { kind: 'break' })
  await page.page.upload(photo('front.svg'))
  expect(told(page)).toEqual(['case.media.error.UploadFile.Title'])
  expect(page.view.mediaFilesPreloaders).toEqual({ MISC: 0 })
})

test('a photo whose answer was lost is shown, and stored once', async () => {
  const page = await openView(emptyCaseId)
  // Here the server stores the photo and only the answer is lost. The page must find that out by
  // itself: no message, nothing left among the outgoing files, and one photo rather than two.
  office.control.disturb('contentStoreVehicleFiles', { kind: 'break', after: true })
  await page.page.upload(photo('front.svg'))
  expect([told(page), page.outgoingFilesOf(emptyCaseId).files]).toEqual([[], []])
  expect(page.view.mediaFiles.PHOTO).toHaveLength(1)
})

test('hail positions are imported again only when the user wants it', async () => {
  const { page, messageService, navigation, caseCalculationsService } = await openView(openCaseId)
  // Line ends are CRLF here, while the later lists use a bare LF; both are read.
  const files = [new File(['part;dents;size\r\n3010;30;20\r\n'], 'hail.csv', { type: 'text/plain' })]
  await page.onHASTUpload(files)
  expect(messageService.confirm).toHaveBeenLastCalledWith('common.Success', 'hast.import.success', { onlyOk: true })
  expect(navigation.reload).toHaveBeenCalledTimes(1)
  const { calculations } = office.world.store.collection<CaseRecord>('case').get(openCaseId)!.calculations
  // 3.8 hours at the 136 of the calculation before.
  expect(calculations.at(-1)).toMatchObject({ displayname: 'Hail import', result_costs_labor: 516.8 })

  // The same file again makes the server report that it exists. The cancel ends the import there,
  // with no forced request.
  messageService.confirm.mockResolvedValueOnce('USER_CANCEL')
  await page.onHASTUpload(files)
  expect(messageService.confirm).toHaveBeenLastCalledWith('common.Warning', 'hast.import.file-already-exists')
  // It may be the first that the page hears of it.
  expect(navigation.reload).toHaveBeenCalledTimes(2)

  // The question now gets the mock's usual answer, a yes, so this upload sends two requests: a
  // plain one and then one with `force`. Together with the two before, that makes three undefined
  // values and one 'true'.
  await page.onHASTUpload(files)
  expect(navigation.reload).toHaveBeenCalledTimes(3)
  const forced = () => office.control.received('importToCaseForService').map(({ query }) => query.force)
  expect(forced()).toEqual([undefined, undefined, undefined, 'true'])

  const { content = [] } = await caseCalculationsService.getCaseCalculations(openCaseId)
  // The two imported calculations stand at the end of the list. With both gone the file counts as
  // new, so the last upload adds a single request, the fifth.
  for (const { id } of content.slice(-2)) await caseCalculationsService.deleteCalculation(openCaseId, id)
  await page.onHASTUpload(files)
  expect(forced()).toHaveLength(5)
})

test('imported hail counts for a case that has no amounts yet', async () => {
  const caseId = sampleCaseId(11)
  const { page, caseCalculationsService } = await openView(caseId)
  await caseCalculationsService.createCaseCalculation(caseId)
  await page.onHASTUpload([new File(['part;dents;size\n3010;30;20'], 'hail.csv')])
  const { calculations, result } = office.world.store.collection<CaseRecord>('case').get(caseId)!
  // The calculation created beforehand stays at index 0 without amounts, so the import at index 1
  // is selected in its place.
  expect(calculations.selected).toBe(calculations.calculations[1]!.id)
  expect(result.calculation).toMatchObject({ costs_labor_zav: 516.8 })
})

test('a corrected list of hail takes the place of the former one in the results, unless somebody has worked on that', async () => {
  const caseId = sampleCaseId(11)
  const { page } = await openView(caseId)
  // Gives the state of the stored case after an import, with the selected calculation as an index,
  // or -1 if there is none.
  const importDents = async (dents: number) => {
    await page.onHASTUpload([new File([`part;dents;size\n3010;${dents};20`], 'hail.csv')])
    const { calculations, result } = office.world.store.collection<CaseRecord>('case').get(caseId)!
    const selected = calculations.calculations.findIndex(({ id }) => id === calculations.selected)
    return { calculations: calculations.calculations, selected, labour: result.calculation.costs_labor_zav }
  }
  // The elements are evaluated in turn, so the second import starts after the first has ended. It
  // is a different list, 60 dents instead of 30, and takes over the selection.
  const [first, second] = [await importDents(30), await importDents(60)]
  expect([first.selected, second.selected]).toEqual([0, 1])
  expect(Number(second.labour)).toBeGreaterThan(Number(first.labour))
  // Altering a position in the contract is the work of a user on the second import. The third list
  // then leaves the selection at index 1.
  changeContract(office.world.store, String(second.calculations[1]!.zav_contract_number), ({ positions }) => {
    positions[0]!.dentsCount = 70
  })
  expect(await importDents(80)).toMatchObject({ selected: 1 })
})

test('a corrected list of hail has the rates that were entered for the former one', async () => {
  const caseId = sampleCaseId(11)
  const { page } = await openView(caseId)
  // A different size makes it a different list, so the import is not held to be a repetition.
  const importDents = async (size: number) => {
    await page.onHASTUpload([new File([`part;dents;size\n3010;30;${size}`], 'hail.csv')])
    const { calculations } = office.world.store.collection<CaseRecord>('case').get(caseId)!
    return calculations.calculations.find(({ id }) => id === calculations.selected)!
  }
  const { store } = office.world
  const { id, zav_contract_number: contract } = await importDents(20)
  const set = listRateSets(store, 'nordlicht').find(({ name }) => name === 'Markenwerkstatt')!
  // Two kinds of entry have to pass to the successor: a rate set chosen in the contract and a wage
  // of 150 written in the calculation. The new id proves that a new calculation was made and the
  // old one not merely changed.
  chooseRateSet(store, contract, set.id)
  change(caseId, ({ calculations }) => void (calculations.calculations[0]!.repair_wages.dents = 150))
  const corrected = await importDents(40)
  expect([corrected.id === id, corrected.repair_wages.dents]).toEqual([false, 150])
  expect(findContract(store, corrected.zav_contract_number).rateSetId).toBe(set.id)
})

type Shops = CaseRecord['participants']['participants'][number]['bodyshop_details']
// The function in each row alters the body shops of the party that has any. Labour is 3.8 hours at
// the hourly rate: 516.8 at 136, and 528.2 at the body shop's 139. In the third row the shop is
// there twice under different ids, so none is chosen: the amount falls back to 516.8 and
// `hasRates` is false.
test.each<[string, string, (shops: Shops) => Shops, labour: number, hasRates: boolean]>([
  ['the company’s rates without a body shop', sampleCaseId(11), (shops) => shops, 516.8, true],
  ['the rates of the only body shop', twoCalculationsId, (shops) => shops, 528.2, true],
  [
    'no wages yet while there is a choice of body shops, so that the app offers theirs',
    twoCalculationsId,
    ([shop]) => [shop!, { ...shop, id: 'other' }],
    516.8,
    false,
  ],
])('where there is no other calculation, imported hail has %s', async (_, caseId, changed, labour, hasRates) => {
  const cases = office.world.store.collection<CaseRecord>('case')
  cases.update(caseId, ({ calculations, participants: { participants } }) => {
    // Removes the calculations, as their rates would otherwise be taken for the import.
    Object.assign(calculations, { calculations: [], selected: null })
    const party = participants.find(({ bodyshop_details }) => bodyshop_details.length > 0)
    // The case of the first row has no party with a body shop, so there is nothing to alter.
    if (party) party.bodyshop_details = changed(party.bodyshop_details)
  })
  const { page } = await openView(caseId)
  await page.onHASTUpload([new File(['part;dents;size\n3010;30;20'], 'hail.csv')])
  const calculation = cases.get(caseId)!.calculations.calculations.at(-1)!
  expect([calculation.result_costs_labor, hasRatesOfItsOwn({ calculation })]).toEqual([labour, hasRates])
})

// The second file has a usable line for part 3010 as well. One part that is no panel is enough to
// refuse the whole list, rather than import half of it.
test.each([
  ['a photo', [photo('front.svg')]],
  ['a part that is no panel', [new File(['part;dents;size\n3010;30;20\n1010;5;20'], 'hail.csv')]],
])('%s among the hail positions is refused, and makes no calculation', async (_, files) => {
  const { page, messageService } = await openView(openCaseId)
  const calculations = () =>
    office.world.store.collection<CaseRecord>('case').get(openCaseId)!.calculations.calculations.length
  const before = calculations()
  await page.onHASTUpload(files)
  expect(messageService.error).toHaveBeenCalledWith('common.Error', 'hast.import.no-positions', undefined)
  expect(calculations()).toBe(before)
})

test('an import that fails for an unknown reason says so', async () => {
  const page = await openView(openCaseId)
  // A reply that fails without an explanation for hail lists leads to the general text, not to the
  // one about missing positions.
  page.importService.importToCaseForService = async () => ({ status: 'FAIL', additional_code: 'case.not.found' })
  await page.page.onHASTUpload([photo('hail.xml')])
  expect(page.messageService.error).toHaveBeenCalledWith('common.Error', 'common.AnErrorHasOccured', undefined)
})

test('the menu offers the states of a case and, to those who may, the import', async () => {
  const { page, luvanActionSheet, view } = await openView(openCaseId)
  // Opens the menu anew each time, because its buttons are built from the state at that moment.
  const shown = (): SheetButton[] => {
    page.openVariaCaseActionSheet(() => {})
    return luvanActionSheet.setup.mock.lastCall![0]
  }
  const buttons = shown()
  // The import comes last, and the only separator stands directly before it.
  expect(buttons.at(-1)!.text).toBe('case.edit.lbl.importHAST')
  expect(buttons.filter(({ className }) => className === 'qv-separator')).toEqual([buttons.at(-2)])

  const closed = buttons.find(({ text }) => text === 'Closed')!
  // The callback is not awaited, so the new state is waited for. The second wait opens the menu
  // repeatedly until the import is disabled, as it must be for a closed case.
  closed.callback!()
  await vi.waitFor(() => expect(page.selectedCaseState.value).toBe('Closed'))
  await vi.waitFor(() => expect(shown().at(-1)!.isDisabled).toBe(true))

  // Without the list of states a single button is left, and no separator, since there is nothing
  // to divide.
  view.caseStates = undefined
  expect(shown().map(({ className }) => className)).toEqual([undefined])
})
