/*
 * Checks the case service and its error handler alone, with a fake server that answers from a
 * table by operation name. `create` sets up a service with its mocks for each test, and the tests
 * look at the returned values, the logged requests and the calls that reached the mocks. Locks are
 * set directly with `populateLockData` here, without a second user.
 */
import { expect, test, vi } from 'vitest'
import { computed } from 'vue'
import { FakeServer } from '../session/testing/testSession.ts'
import { withOfflineTwin } from '../shell/offlineRouting.ts'
import { FailedRequest } from '../shell/serverRequests.ts'
import type { WorkflowVisibilityItem } from './workflowItems.ts'
import { createTestCases } from './testing/testCases.ts'

/**
 * The answers are keyed by operation, such as `casePatch`. The mocks come back beside the server,
 * so that a test can change them after the service is built.
 */
function create(answers: Record<string, unknown> = {}) {
  const server = new FakeServer({})
  Object.assign(server.answers, answers)
  return { server, ...createTestCases({ server }) }
}
/**
 * The members replace whole sections and are not merged into them: a test that gives `admin_data`
 * has to give `creation_date` again.
 */
const caseData = (members: object = {}) => ({
  id: 'c1',
  admin_data: { creation_date: '2026-01-02T08:00:00Z' },
  vehicle_data: {},
  ...members,
})

// The full-length rows fit a sum weighted 2 to 10 from the right, starting over at 2, and taken
// modulo 11. Seventeen ones give 98, which leaves 10, written as X. A text that is too short, has
// a foreign sign or is null gives no digit.
test.each([
  ['11111111111111111', 'X'],
  ['00000000000000000', '0'],
  ['ABCDEFGH123456789', '3'],
  ['abcdefghjklmnprst', '8'],
  ['äöüÄÖÜ00000000000', '4'],
  ['1111111111111111', ''],
  ['ABCDEFGH-23456789', ''],
  [null, ''],
])('check digit of %s', (vin, digit) => {
  expect(create().caseService.generateVinCheckDigit(vin)).toBe(digit)
})

test('a case record gets dates, display texts and defaults', () => {
  const { caseService, disabledByWorkflowService } = create()
  // The creation date is counted back from now, three times 86,400,000 ms, so the age stays '3
  // days' whenever the test runs.
  const record = caseService.format(
    caseData({
      admin_data: {
        creation_date: new Date(Date.now() - 3 * 86_400_000).toISOString(),
        claim_date: '2026-03-04T10:30:00',
        case_date_of_order: '2026-03-05T10:30:00',
        case_date_of_order_usertime: true,
      },
      vehicle_data: {
        vehicle_vin: 'ABCDEFGH123',
        vehicle_last_modification_date: '2026-02-30',
        vehicle_inspection: [{ date: '2026-03-04' }, { date: '04.03.2026' }],
        vehicle_mileage_read: '41280 km',
        vehicle_mileage_specified: '12.5',
      },
      pages: [{ id: 'b', sort_order: 2 }, { id: 'none' }, { id: 'a', sort_order: 1 }],
      endpoints: [{ id: 'CASE_SALVAGE_MARKET_SELECTION', treatment: 'BLOCKED' }],
    }),
  )
  expect(record.formatted.admin_data).toMatchObject({
    estimated_time: '3 days',
    claim_date: '04.03.2026',
    case_date_of_order: '05.03.2026',
  })
  // A time without a zone is read as local time. The month counts from zero, so 2 is March.
  expect(record.dates.admin_data.claim_date).toEqual(new Date(2026, 2, 4, 10, 30))
  // 30 February does not exist, so its text is empty, while a registration date that was never
  // given is null.
  expect(record.formatted.vehicle_data).toEqual({
    vehicle_last_modification_date: '',
    vehicle_first_registration: null,
  })
  // A date that can't be read stays the text it was. Mileages become whole numbers: the unit is
  // dropped, 12.5 is cut to 12, and a missing one is null.
  expect(record.vehicle_data).toMatchObject({
    vehicle_foto: '/img/no-photo.svg',
    vehicle_inspection: [{ date: new Date(2026, 2, 4) }, { date: '04.03.2026' }],
    vehicle_mileage_read: 41280,
    vehicle_mileage_specified: 12,
    vehicle_mileage_estimated: null,
  })
  // Eleven signs are filled up with six empty texts to seventeen, hence the six commas at the end.
  expect(record.vin.join()).toBe('A,B,C,D,E,F,G,H,1,2,3,,,,,,')
  // A page without `sort_order` goes behind those that have one.
  expect(record.pages!.getList().map((page) => page.getId())).toEqual(['a', 'b', 'none'])
  expect(disabledByWorkflowService.endPointIsDisabled('CASE_SALVAGE_MARKET_SELECTION', 'case')).toBe(true)

  // `format` also hands the blocked endpoints to the workflow service. A case without any has to
  // clear those of the case before.
  caseService.format(caseData())
  expect(disabledByWorkflowService.endPointIsDisabled('CASE_SALVAGE_MARKET_SELECTION', 'case')).toBe(false)
})

test('cases on the device have no dates of valuation and media', () => {
  const { caseService, caseAnywhere } = create()
  // A function, so that both calls of `format` start from a fresh record.
  const data = () => caseData({ media: { last_modification_date: '2026-01-02' } })
  expect(caseService.format(data()).formatted.media.last_modification_date).toBe('02.01.2026')
  caseAnywhere.toOffline.mockReturnValue(true)
  expect(caseService.format(data()).formatted.media.last_modification_date).toBeNull()
})

test('a patch sends its options, and warns when the case number is taken', async () => {
  const { caseService, server, messageService } = create({
    casePatch: { resultCode: 'CaseNoDuplicated', message: 'Taken' },
  })
  await caseService.patch('c1', [], { resetConstructionTime: false })
  expect(server.requests[0]).toMatchObject({
    parameters: {
      id: 'c1',
      updateCaseNo: false,
      forceCalculationDeletion: false,
      storeZAVFields: true,
      resetConstructionTime: false,
    },
    body: [],
  })
  // The server reported the duplicate here as well, but the user is warned only if the patch asked
  // for a new case number.
  expect(messageService.error).not.toHaveBeenCalled()
  await caseService.patch('c1', [], { updateCaseNo: true })
  expect(messageService.error).toHaveBeenCalledWith('common.Warning', 'Taken')
})

// The columns after the answer are the expected rejection, how often the case is opened and how
// often an error is shown. A failure without a code rejects too, but shows nothing.
test.each([
  [{ status: 'SUCCESS' }, undefined, 1, 0],
  [{ status: 'FAIL', additional_code: 'case.not.found' }, 'case.not.found', 0, 1],
  [{ status: 'FAIL' }, '', 0, 0],
])('opening a case whose server answers %o', async (answer, rejection, opened, told) => {
  const { caseService, navigation, messageService } = create({ casePart: answer })
  // Success resolves with undefined and failure gives its reason, so one variable serves all rows.
  const end = await caseService.pingExistenceAndViewCase('c1').catch((reason: unknown) => reason)
  expect(end).toBe(rejection)
  expect(navigation.go).toHaveBeenCalledTimes(opened)
  expect(messageService.error).toHaveBeenCalledTimes(told)
})

/**
 * `permission_key` follows the id unless a member overrides it.
 */
const page = (id: string, sort_order: number, members = {}) => ({
  id,
  sort_order,
  enabled: true,
  permission_key: id,
  ...members,
})

test('the menu of a case offers the pages that workflow and user allow', async () => {
  const pages = [
    page('vehicle', 1),
    page('case_info', 2),
    page('calculation', 3),
    page('invoice', 4),
    page('media', 5),
    page('results', 6, { enabled: false }),
  ]
  const { caseService, luvanActionSheet, navigation } = create({
    caseBreadCrumbPages: { status: 'SUCCESS', data: pages },
    casePart: { status: 'SUCCESS', data: { calculations_selected: 'k7' } },
  })
  await caseService.openCaseNavigation()
  const [buttons] = luvanActionSheet.setup.mock.lastCall!
  const own = ['case.vehicle', 'case.caseInformation', 'case.overview.calculations.pageTitle']
  expect(buttons.map(({ text }) => text)).toEqual([...own, 'dashboard.menu.Dashboard'])
  // The last of the case's own pages carries the separator, which sets it apart from the dashboard
  // entry.
  expect(buttons[2]!.className).toBe('qv-separator')
  // The page needs the id of a calculation, and 'k7' comes from `calculations_selected` in the
  // answer to `casePart`.
  buttons[2]!.callback!()
  expect(navigation.go).toHaveBeenCalledWith('inner.case-edit-calculation', {
    caseId: navigation.caseId,
    calculationId: 'k7',
  })

  // From a page within the case the menu also leads back to the overview, in first place, and
  // marks the page the user is on.
  navigation.current = 'inner.case-edit-vehicle-data'
  await caseService.openCaseNavigation()
  expect(luvanActionSheet.setup.mock.lastCall![0][0]!.text).toBe('case.caseOverview')
  expect(luvanActionSheet.setup.mock.lastCall![0].filter(({ isCurrent }) => isCurrent)).toMatchObject([
    { text: 'case.vehicle' },
  ])
})

test('some pages need the server', async () => {
  const { caseService, caseAnywhere } = create({ caseBreadCrumbPages: { data: [page('results', 1)] }, casePart: {} })
  const { data } = await caseService.getBreadcrumbPages('c1')
  const items = data!.getList() as WorkflowVisibilityItem[]
  // Gives the page a permission that this user has, so that only the connection decides below.
  items[0]!.setProperty('permission_key', 'vehicle')
  expect(caseService.showPageButton('results', items)).toBe(true)
  caseAnywhere.toOffline.mockReturnValue(true)
  expect(caseService.showPageButton('results', items)).toBe(false)
})

test('the parts of the service reach each other through the switch to cases on the device', async () => {
  const twin = { getBreadcrumbPages: vi.fn(async () => ({ status: 'SUCCESS' })) }
  const { caseService, luvanActionSheet } = createTestCases({ server: new FakeServer({}) })
  // The switch always chooses the twin here. `openCaseNavigation` is not in the twin and still
  // runs in the service, but its inner call has to go through the switch to reach the twin's
  // method.
  withOfflineTwin('CaseService', caseService, twin, () => true)
  await caseService.openCaseNavigation()
  expect(twin.getBreadcrumbPages).toHaveBeenCalledOnce()
  expect(luvanActionSheet.setup).toHaveBeenCalledOnce()

  const mayEdit = computed(() => caseService.getCanIEditTheCase())
  // This first read makes Vue keep the value. It turns false below only if the lock data is
  // reactive and is read by way of the service.
  expect(mayEdit.value).toBe(true)
  caseService.populateLockData({ is_locked: true, lock_user_id: 'ben' })
  expect(mayEdit.value).toBe(false)
})

// Without `vehicles_selected` the case's own id is looked up among the `sub_vehicles`, as in the
// second row. An explicit null means that none is selected and gives false.
test.each([
  [{ vehicles_selected: null }, false],
  [{ id: 'a', sub_vehicles: [{ id: 'a', exchange_format: 'VXS' }] }, false],
  [{ id: 'a', vehicles_selected: 'b', sub_vehicles: [{ id: 'b', exchange_format: 'SAXIF' }] }, true],
])('vehicle from another system in %o', (record, isForeign) => {
  expect(create().caseService.isZAZSelected(record)).toBe(isForeign)
})

test('a selected vehicle that the case does not have is an error', () => {
  // The id 'a' stands in for the missing selection, but there is no `sub_vehicles` list to find it
  // in.
  expect(() => create().caseService.isZAZSelected({ id: 'a' })).toThrow('QV_ERR_CASE_BAD_VEHICLE_SELECTED')
})

// No vehicle gives no label, and one without a source gets the ZAV label. The 2 from the display
// name is kept behind the translated part.
test.each([
  [undefined, ''],
  [{}, 'case.edit.vehicleData.vehicle_ZAV'],
  [
    { vehicle_identification_source: 'ZAZ_AX_IMPORT', display_name: 'ZAZ 2' },
    'case.edit.vehicleData.vehicle_ZAZ_AX_IMPORT 2',
  ],
])('label of the vehicle %o', (vehicle, label) => {
  expect(create().caseService.getVehicleLabel(vehicle)).toBe(label)
})

test('failed saves: known codes have their own question, all others a common message', () => {
  const { caseErrorHandler, messageService } = create()
  caseErrorHandler(new FailedRequest(409, '', { resultCode: 'CannotModifyParticipantCalculationRelevantField' }))
  expect(messageService.confirm.mock.lastCall?.[0]).toBe('case.participants.errors.SaveField.Title')
  expect(messageService.error).not.toHaveBeenCalled()
  // Status 0 means that no answer came and has its own title. A 404 shares the title of other
  // failures and differs in its text only.
  for (const [status, ...message] of [
    [0, 'errors.noConnection.Title', 'errors.noConnection.Text'],
    [404, 'errors.request.Title', 'errors.gone.Text'],
    [500, 'errors.request.Title', 'errors.request.Text'],
  ] as const) {
    const failure = new FailedRequest(status, '')
    caseErrorHandler(failure)
    expect(messageService.error).toHaveBeenLastCalledWith(...message, failure)
  }
})

const mine = { is_locked: true, lock_user_id: 'anna' }

// The last two columns are whether the case and whether its state can be edited. A holder counts
// only while `is_locked` is set, and a case on a device is read-only even for its holder, though
// its state can still be changed.
test.each([
  ['free, with a stale holder', { is_locked: false, lock_user_id: 'ben' }, true, true],
  ['held by somebody else', { is_locked: true, lock_user_id: 'ben' }, false, true],
  ['held by the user', mine, true, true],
  ['on a device', { ...mine, case_offline: true }, false, true],
  ['closed, without the right to open it', { ...mine, state_locked: true }, false, false],
])('a case that is %s', (_, lockdata, canEdit, canChangeState) => {
  const { caseService } = create()
  caseService.populateLockData(lockdata)
  expect([caseService.getCanIEditTheCase(), caseService.getCanIEditTheCaseState()]).toEqual([canEdit, canChangeState])
})
