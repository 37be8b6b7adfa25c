/*
 * Runs the chain of service packages from opening the selection to storing it, with server answers
 * made up by the tests. `open` sets the replaced parts, the answering rules and an empty main
 * panel, and then starts the chain. The tests act through clicks and compare the cards, the
 * recorded requests and the reload of the vehicle. The answers lie in a shared record that is set
 * back before each test, and a test changes them before the request concerned goes out. The chain
 * goes on after `open` has resolved, so the tests poll for its results.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { answeringPage, outOfOrder, type Fields } from '../../testing/answeringPage.ts'
import { positionsData } from '../model/positionsData.ts'
import type { RepairCode } from '../model/records.ts'
import { raise } from './model/panelEvents.ts'
import { catalogueSettings } from './model/vazeZavizi/operations.ts'
import { vazeZavizi } from './vazeZavizi.ts'

/**
 * The `&` in `ctxKey`, like the one in the `eCode` below, would split a query if it were not
 * encoded. The test of the fallback expects both to arrive unchanged.
 */
const connectionParams = {
  srvURL: '/catalogue/',
  ctxKey: 'a&b',
  srvCategoryId: 4,
  methodVehicleTypes: 'types',
  methodServicesFromCatalog: 'categories',
  methodAllServices: 'all',
  methodDvnsFromServices: 'dvns',
  imageServerURL: '/pictures/',
}
/**
 * A contains the only part of B, so choosing A covers B as well, while C shares nothing. `none`
 * has no parts and must not get a card, which is why four services give three cards.
 */
const dvns: Record<string, number[]> = { A: [1, 2], B: [2], C: [5], none: [] }
/**
 * Type 7 passes as a package in the search among all services. The test of the fallback uses 3 for
 * a service that must be left out.
 */
const service = (id: string, type = 7) => ({ id, name: id, taxonomyType: { id: type } })

let requests: Fields[]
let reloadVehicle: () => void
/**
 * Functions rather than values, called when a request arrives, so a test can change an answer
 * between two clicks.
 */
let answers: Record<'category' | 'all' | 'save', () => unknown>

beforeEach(() => {
  answers = {
    category: () => ({ services: Object.keys(dvns).map((id) => service(id)) }),
    all: () => [],
    save: () => ({}),
  }
})

async function open(replaced: number[], dvnsByHand?: number[]): Promise<void> {
  const work = (processNumber: number, repairCode: RepairCode) => ({ type: 1 as const, processNumber, repairCode })
  // A part that is only repaired calls for no package.
  positionsData.initializeData({ allPositions: [work(5, 'I'), ...replaced.map((dvn) => work(dvn, 'E'))] })
  // The first field that matches decides, so the order counts. Each `action` other than
  // `getInitialFGData` is answered as a save; the catalogue's own requests carry no action and are
  // told apart by their parameters.
  requests = answeringPage(({ action, externalId, serviceId, vehicleTypeId }) => {
    if (action === 'getInitialFGData') return { eCode: '01 9&', connectionParams, dvnsByHand }
    if (action) return answers.save()
    if (externalId) return [{ id: 3 }]
    if (serviceId) return dvns[serviceId]!.map((dvn) => ({ dvnExternalId: String(dvn) }))
    return vehicleTypeId ? answers.all() : answers.category()
  })
  Object.assign(zavInstance, { reloadVehicle: (reloadVehicle = vi.fn()) })
  document.body.innerHTML = '<div id="zidAdMainPanel"></div>'
  // Resolves once the vehicle type has been announced. The requests for services and parts follow
  // without being awaited here.
  await vazeZavizi.openSelection()
}

const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)]
/** A chosen one has its tick in sight. */
const cards = (): string[] =>
  all('.service-container').map(
    (card) => card.ariaLabel + (card.querySelector('.selected')?.checkVisibility() ? '+' : ''),
  )
const click = (selector: string): void => all(selector)[0]!.click()
const saves = () => requests.filter(({ action }) => action === 'saveVazeZaviziServicesSelection')

// The columns are the replaced parts, the clicks, the cards shown, the stored services and the
// stored parts. With parts 1, 2 and 3, A and B come chosen. A click on A takes part 1 away, but 2
// stays because B still needs it and 3 because no package contains it, which leaves 2 and 3.
// Giving up B too removes 2, and choosing C adds 5, so 3 and 5 are stored.
test.each<[string, number[], string[], string[], string[], string]>([
  ['nothing', [], [], ['A', 'B', 'C'], [], ''],
  ['what the parts cover comes chosen', [1, 2, 3], [], ['A+', 'B+', 'C'], ['A', 'B'], '["1","2","3"]'],
  ['half of a package is not enough', [1], [], ['A', 'B', 'C'], [], '["1"]'],
  ['a package brings those that it covers', [], ['A'], ['A+', 'B+', 'C'], ['A', 'B'], '["1","2"]'],
  ['a covered one stays', [], ['A', 'B'], ['A+', 'B+', 'C'], ['A', 'B'], '["1","2"]'],
  ['what came with a package goes with it', [], ['A', 'A'], ['A', 'B', 'C'], [], ''],
  ['one that was chosen before stays', [], ['B', 'A', 'A'], ['A', 'B+', 'C'], ['B'], '["2"]'],
  ['a shared part stays for the other package', [1, 2, 3], ['A'], ['A', 'B+', 'C'], ['B'], '["2","3"]'],
  ['and goes with the last', [1, 2, 3], ['A', 'B', 'C'], ['A', 'B', 'C+'], ['C'], '["3","5"]'],
])('choosing: %s', async (_, parts, clicks, shown, stored, dvnsFromServer) => {
  await open(parts)
  await expect.poll(cards).toHaveLength(3)
  for (const name of clicks) click(`[aria-label="${name}"]`)
  expect(cards()).toEqual(shown)
  click('#vazeZaviziApplyButton')
  // The second click comes while the first save is still under way and must not send another
  // request; the expectation below allows exactly one.
  click('#vazeZaviziApplyButton')
  await expect.poll(cards).toEqual([])
  // Parts are stored as strings. An empty choice is sent as empty text, not as an empty JSON list.
  const services = stored.length > 0 ? JSON.stringify(stored.map((id) => ({ id, dvn: dvns[id]!.map(String) }))) : ''
  expect(saves()).toMatchObject([{ services, dvnsFromServer }])
  expect(reloadVehicle).toHaveBeenCalledExactlyOnceWith(false)
})

test('who gives up a service whose parts were marked by hand learns where they are removed', async () => {
  await open([1, 2, 5], [1, 2])
  await expect.poll(cards).toEqual(['A+', 'B+', 'C+'])
  const notice = () => all('[role="status"]')[0]?.textContent
  click('[aria-label="C"]')
  expect(notice()).toBeUndefined()
  // Parts 1 and 2 of A were both marked by hand, so giving A up names it in the notice. B keeps
  // its tick, since its part 2 is still chosen. Choosing A again takes the notice away.
  click('[aria-label="A"]')
  expect(notice()).toMatch(/by hand.*: A\. Remove them/)
  expect(cards()).toEqual(['A', 'B+', 'C'])
  click('[aria-label="A"]')
  expect(notice()).toBeUndefined()
})

test('a choice that could not be stored stays for another try; Cancel sends nothing', async () => {
  answers.save = outOfOrder
  await open([5])
  await expect.poll(cards).toEqual(['A', 'B', 'C+'])
  click('#vazeZaviziApplyButton')
  await expect.poll(() => document.body.textContent).toContain('Out of order')
  expect(cards()).toEqual(['A', 'B', 'C+'])
  expect(reloadVehicle).not.toHaveBeenCalled()
  click('#vazeZaviziCancelButton')
  // The one save is the attempt that failed; Cancel closes the dialog without adding another.
  expect([cards(), saves().length]).toEqual([[], 1])
})

test('a second try takes the failure of the first away', async () => {
  answers.save = outOfOrder
  await open([5])
  await expect.poll(cards).toHaveLength(3)
  click('#vazeZaviziApplyButton')
  await expect.poll(() => document.body.textContent).toContain('Out of order')
  answers.save = () => ({})
  click('#vazeZaviziApplyButton')
  await expect.poll(cards).toEqual([])
  expect(all('#summaryValidation:not([hidden])')).toEqual([])
})

test('an empty category falls back to the packages among all services', async () => {
  answers.category = () => ({ services: [] })
  answers.all = () => [service('A', 3), service('C')]
  await open([])
  await expect.poll(cards).toEqual(['C'])
  // The last request asks for the parts of C. A is dropped for its type before any parts are asked
  // for.
  expect(requests.at(-1)).toEqual({ serviceId: 'C', zavEcode: '01 9&', contextKey: 'a&b' })
})

test.each([
  ['no packages', { services: [] }],
  ['none with parts', { services: [service('none')] }],
])('with %s the user is told', async (_, category) => {
  answers.category = () => category
  await open([])
  await expect
    .poll(() => all('dialog p')[0]?.textContent)
    .toBe(zavInstance.messages['zozavarudu.message.noServicesForVehicle'])
  expect(cards()).toEqual([])
})

test('chosen services are shown as text, each with its own picture, and their marks change nothing', async () => {
  await open([])
  await expect.poll(cards).toHaveLength(3)
  const services = [
    { id: 1, name: '<b>Oil</b>', description: '<i>5 l</i>', image: ['../7', 8] },
    { id: 2, name: 'Wash' },
  ]
  const pictures = () => all('.serviceImage').map((image) => image.getAttribute('src'))
  const plain = './../global/img/servicepackage_default.png'
  raise('vazeZaviziAjaxBridge:renderFgServices', { services })
  // Only the first picture id counts, and its slash is encoded so that it cannot change the path.
  // A service without pictures gets the default one.
  expect(pictures()).toEqual(['/pictures/imageserver/images/bitmap/..%2F7/64X64_PNG', plain])
  expect(all('.cell-content')[0]!.textContent).toBe('<b>Oil</b><i>5 l</i>')
  // The click does switch the card's own mark, but the tick stays out of sight in this dialog, so
  // `cards` reports no plus. Apply then merely closes the dialog and saves nothing.
  click('[aria-label="Wash"]')
  expect(cards()).toEqual(['<b>Oil</b>', 'Wash'])
  click('#vazeZaviziApplyButton')
  expect([cards(), saves()]).toEqual([[], []])

  catalogueSettings.imageServer = ''
  raise('vazeZaviziAjaxBridge:renderFgServices', { services })
  expect(pictures()).toEqual([plain, plain])
})
