/*
 * Runs the assessment service against the test server and checks what the server makes of its
 * requests: proposals and lights, photos as files of the case, contracts of single positions and
 * the refusal of changes by someone who does not hold the case. Results are read from answers,
 * from the stored case and from the text of generated documents.
 */
import sharp from 'sharp'
import { expect, test, vi } from 'vitest'
import { changeContract, findContract } from '../../../server/offlineService/contracts.ts'
import * as localFiles from '../media/store/localFiles.ts'
import { openReport } from './testing/openReport.ts'
import type { DocumentRecord } from './types.ts'

/**
 * A real image, small but readable by the server; the colour tells two of them apart.
 */
const jpeg = (background: string) =>
  sharp({ create: { width: 40, height: 30, channels: 3, background } })
    .jpeg()
    .toBuffer()

test('a repair cost brings a proposal and decides the light, as long as it is there', async () => {
  const { edit, tab } = await openReport()
  await tab.patch('relative_vehicle_value', 62.5)
  // With a relative vehicle value of 62.5, a repair cost of 100 gives a proposal of 62.5 and turns
  // the light red.
  expect(await edit('Seats', { repair_cost_total: 100 })).toMatchObject({
    state: 'RED',
    value_red_there_of_above_average_temp: 62.5,
  })
  // Green is asked for explicitly, but the cost is still there and keeps the light red.
  expect(await edit('Seats', { state: 'GREEN', value_red_there_of_above_average: 62.5 })).toMatchObject({
    state: 'RED',
  })
  // Without the cost the light goes to NONE; the green asked for earlier does not come back.
  expect(await edit('Seats', { repair_cost_total: null })).toMatchObject({
    state: 'NONE',
    value_red_there_of_above_average_temp: null,
  })
  // The server refuses a negative amount, and on the next line the raw path of the translations.
  await expect(edit('Seats', { repair_cost_total: -1 })).rejects.toThrow('400')
  await expect(edit('Seats', { '_translated/comment': {} })).rejects.toThrow('400')
})

test('the photos of a position are files of the case, with an order of their own; they outlast a reset', async () => {
  const { service, services, caseId, position, storedCase, tab, page, textOf } = await openReport()
  const itemId = position('Seats').data.id
  const photo = new Blob([new Uint8Array(await jpeg('red'))])
  // Goes through the service, whose read waits for running changes, and looks at the first
  // position of the second process definition.
  const images = async () =>
    (await service.getCaseStateAssessment(caseId)).data!.process_definitions![1]!.items![0]!.data!.images!
  const before = storedCase().media.files.length
  // The third photo is sent by its file address; this stands in for reading it from a device.
  vi.spyOn(localFiles, 'readLocalFile').mockResolvedValue(photo)

  const save = (filename: string, order: number) =>
    service.saveCaseStateAssessmentItemImage(caseId, itemId, { filename, order, description: '' }, photo)
  const a = await save('a.jpg', 1)
  const b = await save('b.jpg', 2)
  // The file name is not passed but parsed from the address, which gives the "c.jpg" expected
  // below.
  const c = await service.saveCaseStateAssessmentItemImageFromUri(
    caseId,
    itemId,
    3,
    'seam & foam',
    'file:///cache/c.jpg',
  )
  // Puts c at 1, a at 2 and b at 3. Once a is deleted, b is expected at 2, so the gap has to
  // close.
  await service.caseStateAssessmentItemImageSort(caseId, itemId, [
    ...[c, a, b].map(({ id }, index) => ({ op: 'replace' as const, path: `${id}/metadata/order`, value: index + 1 })),
    { op: 'replace', path: `${c.id}/metadata/salvage`, value: true },
  ])
  await service.deleteCaseStateAssessmentItemImage(caseId, itemId, a.id)
  const edited = await jpeg('blue')
  // Replaces the content under the same id, which raises the version to 2. Flags missing from the
  // image record are sent as false.
  await service.updateCaseStateAssessmentItemImage(caseId, itemId, b, edited.toString('base64'))
  expect(await images()).toMatchObject([
    { filename: 'c.jpg', order: 1, salvage: true },
    { filename: 'b.jpg', order: 2, version: 2, assessment: false },
  ])
  // The link from the first upload must now deliver the new bytes.
  expect(Buffer.from(await (await services.server.getFile(b.link)).arrayBuffer())).toEqual(edited)
  // The second-last file is b, uploaded before c. It keeps its place as second new file of the
  // case, whatever was sorted or deleted within the position.
  expect(storedCase().media.files.at(-2)).toMatchObject({
    order: before + 2,
    properties: { stateassessment_item_id: itemId },
  })

  await tab.patch('print_image_destination', 'POSITION_AND_ATTACHMENT')
  await tab.startDocumentGeneration()
  // The caption appears once at the position and once in the attachment. Its ampersand also shows
  // that the description survived being sent in an address.
  expect((await textOf(page.documentURL)).match(/Seats: seam & foam/g)).toHaveLength(2)

  await service.deleteCaseStateAssessment(caseId)
  // The two remaining photos are still files of the case, only their tie to the position is gone.
  expect(
    storedCase()
      .media.files.slice(before)
      .map(({ properties }) => properties),
  ).toEqual([undefined, undefined])
})

test('a position has a contract of its own, at the rates of the case, and leaves the amounts of the case alone', async () => {
  const { services, caseId, position, storedCase, world, textOf } = await openReport()
  const { zavApiService } = services
  const itemId = position('Left side').data.id
  const contractNumber = async () =>
    (await zavApiService.getCaseStateItemZAVContract(caseId, itemId)).data!.zav_contract_number
  const calculate = async (withReport?: boolean) =>
    (await zavApiService.getCaseStateItemZAVCalculation(caseId, itemId, withReport)).data!
  // Noted before anything is calculated, to prove at the end that the result of the case has not
  // moved.
  const { calculations, result } = storedCase()
  const ofCase = findContract(world.store, calculations.calculations[0]!.zav_contract_number)

  const own = await contractNumber()
  // Asking twice must return the same contract instead of opening another, and it must not be the
  // one of the case. The number is turned into a string because contract ids are strings.
  expect([await contractNumber(), String(own) === ofCase.id]).toEqual([own, false])
  // A new contract has no positions yet, so its total is null rather than zero.
  expect(await calculate()).toMatchObject({ repair_cost_total: null })
  // Copying the positions of the case gives the contract something to calculate.
  changeContract(world.store, own, (contract) => void (contract.positions = ofCase.positions))
  const { repair_cost_total: total } = await calculate()
  // The printed report uses German number format, so the total is formatted the same way before it
  // is looked for.
  expect(await textOf(((await calculate(true)).documents as DocumentRecord[])[0]!.link)).toContain(
    total!.toLocaleString('de', { minimumFractionDigits: 2 }),
  )
  expect(storedCase().result).toMatchObject(result)

  // Only the wages in the calculation of the case are raised. The position's total must follow,
  // which shows that it takes its rates from there.
  await services.caseCalculationsService.patchCalculation(caseId, calculations.selected!, [
    { op: 'replace', path: 'repair_wages/carBody1', value: 900 },
    { op: 'replace', path: 'repair_wages/lacquer', value: 900 },
  ])
  expect((await calculate()).repair_cost_total).toBeGreaterThan(total!)
})

test('who does not hold the case can read the report, and change nothing', async () => {
  const { signIn, caseId, position } = await openReport()
  // A second user signs in while the first one still holds the case.
  const { server } = (await signIn('ben@example.org')).services
  const itemId = position('Seats').data.id
  expect(await server.get('caseStateAssessment', { caseId })).toMatchObject({
    data: { original_scheme_id: 'trade-in' },
  })
  // Settled rather than awaited one by one, so that the first refusal does not hide the others.
  // The document request is a GET but makes the documents anew, so it is refused too.
  const changes = await Promise.allSettled([
    server.delete('caseStateAssessment', { caseId }),
    server.patch('caseStateAssessment', { caseId }, []),
    server.patch('caseStateAssessmentItem', { caseId, itemId }, []),
    server.patch('caseStateAssessmentItemImageSort', { vehicleId: caseId, itemId }, []),
    server.get('caseStateAssessmentDoc', { caseId }),
  ])
  // Only a rejected promise has a `reason`, so a change that got through would fail here.
  for (const change of changes) expect(change).toMatchObject({ reason: { status: 423 } })
})
