/*
 * Drives the page's operations against a test office and checks three things: the requests that
 * reached it, the cases it stored and what the page shows. `openInformation` enters a case, builds
 * the page on it and returns services, page members and mocks as one object. `change` edits a
 * stored case and has to run before the page is opened, which works on what it read then; `stored`
 * reads the result directly from the store. Through `office.control` a test looks up received
 * requests and disturbs one to come.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import type { PreparedCase } from '../../dashboard/newCaseData.ts'
import { nothingToSave } from '../../fields/useSaving.ts'
import type { PatchOperation } from '../../shell/types.ts'
import { createTestPages } from '../testing/testCasePages.ts'
import { openCaseId, startTestOffice } from '../testing/testCases.ts'
import { identifierChoices } from './caseIdentifiers.ts'
import { useCaseInformation } from './useCaseInformation.ts'

/** Its office types the case numbers; that of the other cases has them made by the server. */
const bremenCaseId = sampleCaseId(3)
/**
 * The office row below saves the second entry: its name goes to `admin_data/office`, its id to
 * `office_id`.
 */
const offices = [
  { id: 'office-hamburg', officeName: 'Hamburg' },
  { id: 'office-bremen', officeName: 'Bremen' },
]

/**
 * Assigned anew before each test. The helpers read it when they are called, so they reach the
 * office of the running test.
 */
let office: Awaited<ReturnType<typeof startTestOffice>>
beforeEach(async () => {
  office = await startTestOffice()
  // Lists that are still on their way when a test ends.
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => office.close())

/**
 * Without `prepared` the mocked `prepareCase` gives undefined, which stands for a user who chose
 * nothing.
 */
async function openInformation(caseId = openCaseId, prepared?: PreparedCase) {
  const needs = await createTestPages(office)
  needs.navigation.caseId = caseId
  await needs.caseService.enterCase(caseId)
  const { casedata } = await needs.caseService.get(caseId)
  const prepareCase = vi.fn(async () => prepared)
  const caseData = needs.caseService.format(casedata!)
  const information = useCaseInformation({ ...needs, prepareCase }, caseId, { caseData, offices })
  // The page loads the users without waiting, but `saveClerk` looks names up in them, so the test
  // must not start earlier. A case without an office never gets users, and waiting for them would
  // time out.
  if (caseData.office_id) await vi.waitFor(() => expect(information.page.officeUsers).not.toEqual([]))
  // `admin` is a function because a renumbering puts a new record into `page.case`; a reference
  // taken here would go on showing the old one.
  return { ...needs, ...information, prepareCase, admin: () => information.page.case.admin_data }
}
/**
 * Reads past the services, so it shows what was really stored. The case has to exist.
 */
const stored = (caseId = openCaseId): CaseRecord => office.world.store.collection<CaseRecord>('case').get(caseId)!
const change = (caseId: string, work: (record: CaseRecord) => void) =>
  office.world.store.collection<CaseRecord>('case').update(caseId, work)

type Information = Awaited<ReturnType<typeof openInformation>>
/**
 * Puts `admin_data/` in front of the path, which is why operations on `office_id` are written out
 * below.
 */
const replace = (path: string, value: unknown): PatchOperation => ({ op: 'replace', path: `admin_data/${path}`, value })
const noIdentifier = '00000000-0000-0000-0000-000000000000'

// Each row has a name, the call and the exact operations in their order. ' Ben Okafor ' is
// trimmed, matches a user and gets the id `user-ben`; 'ben okafor' differs in its capitals, so it
// is stored as a bare name and the id is removed. A claim type that is undefined arrives as null
// in all three fields.
test.each<[string, (page: Information) => unknown, PatchOperation[]]>([
  ['an emptied text', (page) => page.save('admin_data/policy_number')(''), [replace('policy_number', '')]],
  [
    'a clerk of the office',
    (page) => page.saveClerk(' Ben Okafor '),
    [replace('clerk', 'Ben Okafor'), replace('clerk_id', 'user-ben')],
  ],
  [
    'a clerk from elsewhere',
    (page) => page.saveClerk('ben okafor'),
    [replace('clerk', 'ben okafor'), { op: 'remove', path: 'admin_data/clerk_id' }],
  ],
  [
    'an office',
    (page) => page.saveOffice(offices[1]),
    [replace('office', 'Bremen'), { op: 'replace', path: 'office_id', value: 'office-bremen' }],
  ],
  [
    'no claim type',
    (page) => page.onClaimTypeChange(undefined),
    [replace('claim_type', null), replace('claim_type_id', null), replace('claim_type_code', null)],
  ],
  [
    'no identifier',
    (page) => page.saveCaseIdentifier(),
    [replace('case_identifier/code', noIdentifier), replace('case_identifier/value', '')],
  ],
])('%s is stored at once', async (_, save, operations) => {
  await save(await openInformation())
  expect(office.control.received('casePatch').at(-1)!.body).toEqual(operations)
})

test('a claim that another case is about is marked when its number has been saved', async () => {
  // The case comes with a hit already marked, so the test also covers that the first check takes
  // this old mark away.
  change(openCaseId, ({ admin_data }) => Object.assign(admin_data, { identcheck_hit_claim_number: true }))
  const page = await openInformation()
  async function saveClaimNumber(number: string): Promise<void> {
    // The check reads the number from the page and not from the argument of `save`, so the field
    // has to be set first, as typing would do.
    page.admin().claim_number = number
    await page.save('admin_data/claim_number')(number)
  }
  await saveClaimNumber(stored(bremenCaseId).admin_data.claim_number!)
  await vi.waitFor(() => expect(page.hasClaimNumberHit.value).toBe(true))
  await saveClaimNumber('')
  // An empty number returns before anything is asked, so the one request is that of the first
  // save.
  expect(office.control.received('caseVehicleIdentCheck')).toHaveLength(1)
  // No waiting is needed: without a number there is no hit, whatever the marks say.
  expect(page.hasClaimNumberHit.value).toBe(false)
  await saveClaimNumber('A number of its own')
  // The notification of the first check stands until the answer about the new number arrives, so
  // this has to be waited for.
  await vi.waitFor(() => expect(page.hasClaimNumberHit.value).toBe(false))
})

// The second spelling shows that neither small letters nor a blank at the end get a used number
// through.
test.each(['HH-4102', 'hh-4102 '])(
  'the case number "%s", which is in use, is refused in the words of the server',
  async (typed) => {
    const page = await openInformation(bremenCaseId)
    expect(page.page.caseNumberLocked).toBe(true)
    // This office has its numbers typed, so the call only unlocks the field and asks for nothing
    // else.
    await page.editCaseNumber()
    expect(page.page.caseNumberLocked).toBe(false)
    page.admin().case_no = typed
    // The field would say "Saved" to any other answer.
    expect(await page.saveCaseNumber(typed)).toBe(nothingToSave)
    expect(page.messageService.error).toHaveBeenCalledWith('common.Warning', expect.stringContaining(typed.trim()))
    // The typed text is gone from the field: after the refusal the number is read from the server
    // again.
    expect(page.admin().case_no).toBe('HB-2087')
    expect(page.page.caseNumberLocked).toBe(true)
    expect(page.prepareCase).not.toHaveBeenCalled()
  },
)

test('a case keeps its number when the field is left empty', async () => {
  const page = await openInformation(bremenCaseId)
  await page.editCaseNumber()
  // A blank is trimmed to nothing, so no patch is sent and the number that holds is fetched
  // instead.
  page.admin().case_no = ' '
  expect(await page.saveCaseNumber(' ')).toBe(nothingToSave)
  expect([page.admin().case_no, stored(bremenCaseId).admin_data.case_no]).toEqual(['HB-2087', 'HB-2087'])
})

test('a case number that was not saved can be tried again', async () => {
  const page = await openInformation(bremenCaseId)
  await page.editCaseNumber()
  // The error is passed on to the caller, and on its way the field is unlocked again, which saving
  // had locked.
  office.control.disturb('casePatch', { kind: 'fail', status: 500 })
  await expect(page.saveCaseNumber('HB-9000')).rejects.toMatchObject({ status: 500 })
  expect(page.page.caseNumberLocked).toBe(false)
})

test.each([true, false])(
  'the server makes a new number of what the user chose (the case has an office: %s)',
  async (has) => {
    // Without an office the question about its number structure is skipped and the user is asked
    // at once.
    if (!has) change(openCaseId, (record) => (record.office_id = ''))
    const page = await openInformation(openCaseId, {
      office: { code: 'office-bremen', value: 'Bremen' },
      assessor: { code: 'user-ben', value: 'Ben Okafor' },
      case_free1: 'North',
      case_free2: '',
    })
    await page.editCaseNumber()
    // The option is sent in the query of the request, where it is text and no longer a boolean.
    expect(office.control.received('casePatch').at(-1)!.query.updateCaseNo).toBe('true')
    const { admin_data, office_id } = stored()
    expect(office_id).toBe('office-bremen')
    // The choice above names no claim type, so the renumbering clears it with null instead of
    // keeping the old one.
    expect(admin_data).toMatchObject({ assessor_id: 'user-ben', claim_type: null, case_free1: 'North' })
    expect(admin_data.case_no).not.toBe('HH-4102')
    expect(page.admin().case_no).toBe(admin_data.case_no)
  },
)

test('an emptied free text goes with the old number, and a lost answer uses up no second number', async () => {
  // The stored 'North' is what makes the empty `case_free1` below an edit. An empty text that the
  // case never had would not be sent.
  change(openCaseId, ({ admin_data }) => Object.assign(admin_data, { case_free1: 'North' }))
  const chosen = { office: { code: 'office-hamburg', value: 'Hamburg' }, case_free1: '', case_free2: '' }
  const page = await openInformation(openCaseId, chosen)
  // With `after` the server carries out the patch and only its answer is lost. The page then reads
  // the case, finds another number than before and takes that for success.
  office.control.disturb('casePatch', { kind: 'break', after: true })
  await page.editCaseNumber()
  const { case_no, case_free1 } = stored().admin_data
  expect([case_free1, case_no === 'HH-4102', page.admin().case_no]).toEqual(['', false, case_no])
  expect(page.caseErrorHandler).not.toHaveBeenCalled()

  // Here the patch is lost before it takes effect. The case read afterwards still has its number,
  // so the failure is reported.
  office.control.disturb('casePatch', { kind: 'break' })
  await page.editCaseNumber()
  expect(page.admin().case_no).toBe(case_no)
  expect(page.caseErrorHandler).toHaveBeenCalledOnce()
})

test('a double tap asks once for the new number, and nothing changes when the user chooses nothing', async () => {
  const page = await openInformation()
  // The second call gets the promise of the first, which is still running.
  await Promise.all([page.editCaseNumber(), page.editCaseNumber()])
  expect(page.prepareCase).toHaveBeenCalledOnce()
  expect(office.control.received('casePatch')).toEqual([])
})

test('the page shows the claim date that the server made of the typed one, unless another was typed since', async () => {
  const page = await openInformation()
  // The page holds this same service object and looks `patch` up at each call, so replacing the
  // method here reaches it. Both saves get the same date as their answer.
  page.caseService.patch = async () => ({
    resultCode: 'OK',
    casedata: { admin_data: { claim_date: '2026-05-02T00:00:00+02:00' } },
  })
  async function typeAndSave(date: string, typedSince = date): Promise<unknown> {
    page.admin().claim_date = date
    const saved = page.patchCase([replace('claim_date', date)])
    // Runs while the patch is still on its way, so it plays the user who types on before the
    // answer.
    page.admin().claim_date = typedSince
    await saved
    return page.admin().claim_date
  }
  expect(await typeAndSave('2026-05-02T13:00:00+02:00')).toBe('2026-05-02T00:00:00+02:00')
  // The field no longer holds the date that was sent, the 3rd, so the answer is ignored and the
  // 4th stays.
  expect(await typeAndSave('2026-05-03T13:00:00+02:00', '2026-05-04T13:00:00+02:00')).toBe('2026-05-04T13:00:00+02:00')
})

test('a document is there as a copy, as the original, or not at all', async () => {
  const flags = { copy: true, original: true, inavailable: false }
  // REGISTRATION has two flags set and shows as 'copy'; PHOTOS has all three and shows as
  // 'inavailable'. The two other documents have nothing stored and show the empty text.
  office.world.store.collection('checklist').set(openCaseId, {
    REGISTRATION: flags,
    PHOTOS: { ...flags, inavailable: true },
  })
  const { page, updateChecklist } = await openInformation()
  await vi.waitFor(() =>
    expect(page.documents.map(({ selection }) => selection)).toEqual(['copy', '', 'inavailable', '']),
  )
  const [registration] = page.documents
  registration!.selection = 'original'
  await updateChecklist(registration!)
  registration!.selection = ''
  await updateChecklist(registration!)
  const sent = office.control.received('caseChecklist', 'PATCH').map(({ body }) => body)
  const flag = (path: string, value: boolean) => ({ op: 'replace', path, value })
  // Each update sends all three flags in a fixed order, so a flag set earlier is switched off. The
  // empty selection switches off all of them.
  expect(sent).toEqual([
    [flag('copy', false), flag('original', true), flag('inavailable', false)],
    [flag('copy', false), flag('original', false), flag('inavailable', false)],
  ])
})

test('a delay is reported when the user has said why, and stays in the dialog when that fails', async () => {
  const { messageService, reportDelay } = await openInformation()
  // The dialog gives no report yet, so the call ends before anything is sent.
  await reportDelay()
  expect(office.control.received('dorozoduDelay')).toEqual([])
  const delayReason = { code: '1', value: 'Customer not reached' }
  messageService.openReportDelayDialog.mockResolvedValue({ delayReason, delay: 3, delayComment: null })
  await reportDelay()
  expect(messageService.success).toHaveBeenCalledExactlyOnceWith('case.delay.sent.Title', 'case.delay.sent.Text')
  expect(stored().dorozodu.delay).toEqual({
    reason_code: '1',
    reason_value: 'Customer not reached',
    delay_time: 3,
    comment: null,
  })

  // The first dialog gives this report, the second gives back whatever it was opened with. A delay
  // of 5 can therefore be stored only if the retry hands the report on.
  const report = { delayReason, delay: 5, delayComment: 'Typed once' }
  messageService.openReportDelayDialog
    .mockResolvedValueOnce(report)
    .mockImplementationOnce(async (again) => again.report)
  messageService.confirm.mockResolvedValueOnce('USER_OK')
  // Disturbs one request only; the retry gets through.
  office.control.disturb('dorozoduDelay', { kind: 'fail', status: 500 })
  await reportDelay()
  expect(messageService.confirm.mock.lastCall![0]).toBe('case.delay.error.Title')
  expect(stored().dorozodu.delay).toMatchObject({ delay_time: 5, comment: 'Typed once' })
})

// A held code that the list has keeps the list's name, so 'Old name' does not appear. One that the
// list lacks is added at the end under its own name.
test.each([
  [undefined, ['', 'Hail']],
  [{ code: 'h', value: 'Old name' }, ['', 'Hail']],
  [{ code: 'x', value: 'Given up' }, ['', 'Hail', 'Given up']],
])('a case with the identifier %o can choose from %o', (held, shown) => {
  expect(identifierChoices([{ code: 'h', value: 'Hail' }], held).map(({ value }) => value)).toEqual(shown)
})
