/*
 * Checks the services around a case against a fake server that records requests and gives prepared
 * answers. Most tests build a fresh set with `create`, call one service and then look at the last
 * recorded request, the mocked dialogs or the returned value. The services of one set share a
 * server and a state object, so a flag set on the state shows up in the requests of both
 * participants and calculations. Workflow collections, blocked endpoints, Audatex vehicles and
 * contact names are tested on objects of their own.
 */
import { expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { FakeServer } from '../session/testing/testSession.ts'
import { fillAddress } from '../shell/serverRequests.ts'
import { resources, type ResourceKey } from '../shell/resources.ts'
import { testTranslation } from '../testing/platform.ts'
import { createAddressBookService } from './addressBookService.ts'
import { AudatexService } from './audatexService.ts'
import { createCalculationsService } from './calculationsService.ts'
import { ContactsHelperService } from './contactsHelperService.ts'
import { DisabledByWorkflowService } from './disabledByWorkflow.ts'
import { createParticipantsService } from './participantsService.ts'
import { WorkflowEndpointItemCollection, WorkflowVisibilityItemCollection } from './workflowItems.ts'
import { WorkflowService, WorkflowSimple } from './workflowService.ts'

/**
 * Gives back the key itself, so expected names in these tests are translation keys wherever no
 * display name was given.
 */
const translate = (key: string | undefined): string => key ?? ''
const contacts = new ContactsHelperService(testTranslation('en'))

/**
 * The answers are keyed by resource name, such as `caseCalculationsPatch`. Each call makes new
 * mocks and an empty request record, so counts do not leak from one test to another.
 */
function create(answers: Record<string, unknown> = {}) {
  const server = new FakeServer({})
  Object.assign(server.answers, answers)
  // While the flag is undefined it is left out of the address: the table below expects patches
  // without it.
  const state = { forceCalculationDeletion: undefined as boolean | undefined }
  const messageService = { noZAVContractForCase: vi.fn(), openSimpleInputModal: vi.fn() }
  const documentViewer = { openFileByUrl: vi.fn() }
  return {
    server,
    state,
    messageService,
    documentViewer,
    participants: createParticipantsService(server, state, contacts),
    addressBook: createAddressBookService(server, { open: vi.fn() }),
    calculations: createCalculationsService({
      server,
      state,
      i18nService: { translate },
      messageService,
      documentViewer,
    }),
    workflows: new WorkflowService(server),
  }
}
type Services = ReturnType<typeof create>

/** The last request as it goes over the line. */
function sent({ server }: Services): [request: string, body: unknown] {
  // Needs at least one recorded request; without one the destructuring throws and the test fails.
  const { method, resource, parameters, body } = server.requests.at(-1)!
  const address = fillAddress(resources[resource as ResourceKey], parameters, body)
  // Drops the common start of the address, so that expectations begin at the path, as in "GET
  // /cases/c/participants".
  return [`${method} ${address.replace('[ws_domain]/api', '')}`, body]
}

// Each row holds a call, the expected method with address, and the expected body. The one-letter
// arguments make it visible which argument lands in which place of the path. The rows also pin
// down the encoding of the query, where "name1:Ö" becomes "name1%3A%C3%96", and the difference
// between an empty object, null and no body.
test.each<[(services: Services) => Promise<unknown>, string, unknown]>([
  [
    ({ participants }) => participants.getParticipantsByType('c', 'BS'),
    'GET /cases/c/participants?participantType=BS',
    undefined,
  ],
  [
    ({ participants }) => participants.updatePerson('c', 'p', 'q', []),
    'PATCH /cases/c/participants/p/contact-persons/q',
    [],
  ],
  [
    ({ participants }) => participants.copyBodyShop('c', 'p', 'b'),
    'POST /cases/c/participants/p/body-shops?copy_from=b',
    {},
  ],
  [({ participants }) => participants.patch('c', []), 'PUT /cases/c/participants/patch', []],
  [
    ({ participants }) => participants.newAddressBookEntryFromParticipant('c', 'p'),
    'POST /cases/c/participants/p/address-book',
    null,
  ],
  [
    ({ addressBook }) => addressBook.getSearchResults('name1:Ö'),
    'GET /address-book?search=name1%3A%C3%96&context=addressbook',
    undefined,
  ],
  [
    ({ addressBook }) => addressBook.getAddressesFilterBySalvageBuyer(),
    'GET /address-book/salvage-buyers?search=salvage_buyer%3Atrue',
    undefined,
  ],
  [({ calculations }) => calculations.createCaseCalculation('c'), 'POST /cases/c/calculations', {}],
  [
    ({ calculations }) => calculations.patchCalculation('c', 'k', []),
    'PUT /cases/c/calculations/k/patch?recalculateWages=true',
    [],
  ],
  [
    ({ calculations }) => calculations.calculationCalculate('c', 'k'),
    'PUT /cases/c/calculations/k/calculate?update_dossier=true',
    { id: 'c', calculationId: 'k', update_dossier: true },
  ],
  [
    ({ workflows }) => workflows.getWorkflowSettingsComponents('case', 'w', 'visibility', 'pages'),
    'GET /workflow/case/w/visibility/pages',
    undefined,
  ],
])('request %#: %s', async (call, request, body) => {
  const services = create()
  await call(services)
  expect(sent(services)).toEqual([request, body])
})

test('changes of parties and calculations carry the wish to drop calculations once it is set', async () => {
  const services = create()
  // The value false counts as set and is sent. Only undefined keeps the parameter out, so a check
  // for truthiness in the services would break this test.
  services.state.forceCalculationDeletion = false
  await services.participants.updateParticipant('c', 'p', [])
  expect(sent(services)[0]).toBe('PUT /cases/c/participants/p/patch?forceCalculationDeletion=false')
  await services.calculations.patchCalculation('c', 'k', [], false)
  expect(sent(services)[0]).toContain('?forceCalculationDeletion=false&recalculateWages=false')
})

test('each e-mail address is suggested once, under the name that comes first', async () => {
  const found = [
    { contact: { name1: 'Weidmann', emails: ['k@example.org', 'K@example.org'] } },
    { contact: { name1: 'Nobody' } },
    { contact: { name1: 'Osei', emails: ['k@example.org', 'd@example.org'] } },
  ]
  const { addressBook } = create({ addressbookContactsPagination: { status: 'SUCCESS', data: { contacts: found } } })
  const suggestions = await addressBook.getEmailsSuggestions('e')
  expect(suggestions.map(({ name1, email }) => `${name1} ${email}`)).toEqual([
    'Weidmann k@example.org',
    'Weidmann K@example.org',
    'Osei d@example.org',
  ])
  // A failed search rejects instead of looking like an empty result.
  await expect(
    create({ addressbookContactsPagination: { status: 'FAIL' } }).addressBook.getEmailsSuggestions(''),
  ).rejects.toThrow()
})

test('a lost contract is dropped only after a yes, and the refused action is repeated', async () => {
  const services = create({ caseCalculationsPatch: { resultCode: 'OK' } })
  const calculation = { id: 'k', zav_contract_number: 7 as number | null }
  const again = vi.fn()
  // The dialog mock has no answer yet and gives undefined, which must not count as a yes: nothing
  // is sent.
  await services.calculations.handleNoZavContractError('c', calculation, again)
  expect(services.server.requests).toHaveLength(0)

  services.messageService.noZAVContractForCase.mockResolvedValue('USER_OK')
  await services.calculations.handleNoZavContractError('c', calculation, again)
  expect(sent(services)[1]).toEqual([{ op: 'replace', path: 'zav_contract_number', value: null }])
  // The passed calculation itself is changed, not just the server's record. The single call of
  // `again` covers both runs, so the run without consent did not repeat the action.
  expect([calculation.zav_contract_number, again.mock.calls.length]).toEqual([null, 1])
})

test('a calculation is formatted as a copy, and only finished documents open', async () => {
  const { calculations, documentViewer, server } = create({
    caseCalculationProtocolUrl: { resultCode: 'DocumentReady', content: { link: '/protocol' } },
    caseCalculationDocumentUrl: { resultCode: 'DocumentNotAvailable' },
  })
  // The month in the Date constructor counts from 0, so 2 is March. The date is expected at local
  // midnight, and the received record must keep its string.
  const received = { id: 'k', repair_parameters: { priceDate: '2019-03-01' } }
  expect(calculations.format(received).repair_parameters.priceDate).toEqual(new Date(2019, 2, 1))
  expect(received.repair_parameters.priceDate).toBe('2019-03-01')
  // A calculation without repair parameters still gets them, with an empty price date.
  expect(calculations.format({ id: 'k' }).repair_parameters.priceDate).toBe('')

  // Without the third argument the answer is DocumentNotAvailable and the viewer stays closed;
  // with true the protocol is asked for, which is ready.
  await calculations.openCalculationDocument('c', 'k')
  expect(documentViewer.openFileByUrl).not.toHaveBeenCalled()
  await calculations.openCalculationDocument('c', 'k', true)
  expect(documentViewer.openFileByUrl).toHaveBeenCalledWith('/protocol')
  // One request for each opening; formatting needs none.
  expect(server.requests).toHaveLength(2)
})

test('workflows: missing levels are refused, and a new case names its workflow', async () => {
  const { workflows, server } = create({ workflowTarget: { data: { id: 'new' } } })
  // The empty third argument is the missing level. The call throws at once instead of returning a
  // rejected promise, and the message ends with the method's name.
  expect(() => workflows.getWorkflowSettings('case', 'w', '', 'pages')).toThrow(/getWorkflowSettings$/)
  // The method runs through a Vue proxy here, so it has to work with the proxy as `this`.
  const reference = reactive(new WorkflowSimple(workflows, { id: 'w', target: 'case', name: 'Standard' }))
  expect(await reference.createTarget({ office_id: 'o' })).toEqual({ id: 'new' })
  // A reference without an id adds no workflow to the body, which leaves the second recorded body
  // empty.
  await new WorkflowSimple(workflows, { target: 'case' }).createTarget()
  expect(server.bodies('workflowTarget')).toEqual([
    { office_id: 'o', workflow: { target: 'case', id: 'w', name: 'Standard' } },
    {},
  ])
})

test('endpoints stand in the order of their names, pages in their own', () => {
  const endpoints = new WorkflowEndpointItemCollection(translate, 'case_endpoints', [
    { display_name: 'b' },
    { id: 'X' },
  ])
  // Added last but listed first, since endpoints are ordered by name. The entry without a display
  // name is named by a key built from its id, and sorts by that.
  endpoints.addEndpointItem({ display_name: 'A', treatment: 'BLOCKED' })
  expect(endpoints.getList().map((item) => item.getProperty('display_name'))).toEqual([
    'A',
    'b',
    'global.case.endpoint.X',
  ])
  // Merging finds the existing item by its id, and the item returned has the new treatment.
  expect(
    endpoints.mergeEndpointItem({ id: 'X', treatment: 'BLOCKED' } as { id: string })?.getProperty('treatment'),
  ).toBe('BLOCKED')

  const record = { id: 'last', sort_order: null }
  // The numbered entry comes first and shows an empty id, followed by the one with null and the
  // one without a sort order. The page added afterwards stays at the end although its number is 0.
  const pages = new WorkflowVisibilityItemCollection('case_pages', [
    { id: 'none' } as object,
    record,
    { sort_order: 1 },
  ])
  pages.addVisibilityItem({ id: 'added', sort_order: 0 })
  // Changing the source record later must not reach the collection, which still lists "last".
  record.id = 'changed'
  expect(pages.getList().map((item) => item.getId())).toEqual(['', 'last', 'none', 'added'])
})

test('blocked endpoints hold for the open page, and for the old one when the next does not open', async () => {
  const service = new DisabledByWorkflowService({ translate })
  const page = { render: () => null }
  const routes = ['/a', '/b', '/closed'].map((path) => ({ path, component: page }))
  const router = createRouter({ history: createMemoryHistory(), routes })
  service.followRouter(router)
  // Returning false makes the router refuse /closed, so that navigation ends on the page where it
  // began.
  router.beforeEach((to) => to.path !== '/closed')
  await router.push('/a')

  const observer = { onEndpointsUpdate: vi.fn() }
  service.addObserver(observer, 'case')
  // Registering the same observer twice must not notify it twice; the count after `block` is still
  // one.
  service.addObserver(observer, 'case')
  const block = () => service.setCaseEndPointItemCollection('c', [{ id: 'X', treatment: 'BLOCKED' }])
  block()
  expect(observer.onEndpointsUpdate).toHaveBeenCalledOnce()
  // A block holds only for the area it was set for: "X" is disabled for the case but not for
  // invoices.
  expect([service.endPointIsDisabled('X', 'case'), service.endPointIsDisabled('X', 'invoice')]).toEqual([true, false])

  await router.push('/closed')
  expect(service.endPointIsDisabled('X', 'case')).toBe(true)
  // A change of the query alone stays on the same page, so the block survives. Only the move to /b
  // lifts it.
  await router.push('/a?slide=2')
  expect(service.endPointIsDisabled('X', 'case')).toBe(true)
  await router.push('/b')
  expect(service.endPointIsDisabled('X', 'case')).toBe(false)
  // Leaving the page has also dropped the observer: blocking again leaves its count at the one
  // call from before.
  block()
  expect(observer.onEndpointsUpdate).toHaveBeenCalledOnce()
})

const imported = { id: 'a', exchange_format: 'SAXIF', vehicle_identification_source: 'ZAZ_AX_IMPORT' }

// The columns are the record, the source asked for, whether only the selected vehicle counts, and
// the result. In the fourth row the vehicle counts as selected because its id equals that of the
// case and no selection is stored; in the last one a stored null means that nothing is selected.
test.each([
  [{}, undefined, false, false],
  [{ sub_vehicles: [imported] }, undefined, false, true],
  [{ sub_vehicles: [imported] }, 'ZAZ_AX_QAPTER', false, false],
  [{ id: 'a', sub_vehicles: [imported] }, 'ZAZ_AX_IMPORT', true, true],
  [{ id: 'a', vehicles_selected: null, sub_vehicles: [imported] }, undefined, true, false],
])('Audatex vehicle in %o from %s', (record, source, onlySelected, has) => {
  expect(new AudatexService(new FakeServer({})).caseHasAudatexVehicle(record, source, onlySelected)).toBe(has)
})

test('contacts are called by name only where the record has them', async () => {
  expect(contacts.ADDRESS.generateContacts().map(({ name }) => name)).toEqual(['Telefon', 'E-Mail', 'Fax', 'Mobil'])
  // An unknown kind of record gets the same defaults as an address.
  expect(contacts.getDefaults('OTHER')).toEqual(contacts.getDefaults('ADDRESS'))
  expect(contacts.OFFICE.getDisplayName('Mail')).toBe('E-mail')
  // "Mail" is no name in the address contacts, which say "E-Mail", so it comes back unchanged; the
  // office contacts do know it.
  expect(contacts.ADDRESS.getDisplayName('Mail')).toBe('Mail')
  // Polled because the German name need not be there at the first call; the long timeout leaves
  // time for it to arrive.
  await expect.poll(() => contacts.USER.getDisplayName('Telefon', 'de'), { timeout: 15_000 }).toBe('Telefon')
  expect(contacts.getDisplayName('Telefon')).toBe('Telefon')
})
