/*
 * Runs the catalogue operations, the picture address and the controller of the search dialog
 * against the tyre page that openTyres sets up. Actions change the axle on the screen and send
 * patches, so many tests compare both axle() and stored(). Failures are brought about with
 * control.disturb just before the request they should hit. A test that needs the search dialog
 * goes through openSearch, which builds the controller from the parameters the page handed to that
 * dialog.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { openTyres, winterTyre } from '../testing/openTyres.ts'
import { pictureAddress } from './details.ts'
import { LipkoTiresSearchModalController, type TyreSearchParameters } from './search.ts'

/**
 * Vitest's polling would give up after one second by default.
 */
const patiently = { timeout: 15_000 }

test('suggestions fit the axle, and there are none without an answer', async () => {
  const { tyres, axle, control } = await openTyres()
  // A title that is plain text serves as the search text, as titleOf returns it unchanged.
  axle().title = 'fjell 91'
  expect(await tyres.tireGetSuggestionsForTitle('mounted', 0)).toEqual([
    { value: winterTyre.id, label: winterTyre.description },
  ])
  // The title list is cut at mostSuggestions, which is 10.
  expect(await tyres.tireGetSuggestionsForTitle('spare', 0)).toHaveLength(10)
  axle().dimension = '225'
  expect(await tyres.tireGetSuggestionsForDimensions('mounted', 0)).toContain('225/45 R17')
  // A broken request rejects; entriesOf turns that into an empty list, so typing goes on without
  // an error.
  control.disturb('caseLipkoTireManufacturers', { kind: 'break' })
  expect(await tyres.tireGetSuggestionsForManufacturer('mounted', 0)).toEqual([])
})

test('a chosen title fills the axle but for what is typed meanwhile, and brings its pictures', async () => {
  const { tyres, axle } = await openTyres()
  // Choosing from the list leaves an option in the title, not a text. storedTitle then sends its
  // value as tire_id.
  axle().title = { value: winterTyre.id, label: winterTyre.description }
  // Not awaited on purpose: the axle is copied for comparison before the request goes out, so the
  // depth set next counts as typed during the save.
  const saved = tyres.tireSaveTitle('mounted', 0)
  axle().tread_depth_left_outer = 3
  await saved
  expect(axle()).toMatchObject({
    tire_id: winterTyre.id,
    tire_type: 'Winter tyre',
    price: 115.5,
    price_calculated: true,
  })
  // The left depth differs from the copy that was sent and stays 3. The right one was untouched
  // and takes 5 from the answer.
  expect(axle()).toMatchObject({ tread_depth_left_outer: 3, tread_depth_right_outer: 5 })

  // The save starts the loading of the details without waiting for it, hence the polling.
  await expect.poll(() => tyres.tireDetailsShow.mounted[0]?.isOpen(), patiently).toBe(true)
  const picture = await fetch(tyres.tireGetLipkoImageUrl('mounted', 0, 'image_sidewall'))
  expect(await picture.text()).toContain('NORDGRIP')
  // Empty both for a member that gives no usable address and, below, for an axle whose details
  // were not loaded.
  expect(tyres.tireGetLipkoImageUrl('mounted', 0, 'image_internet')).toBe('')
  expect(tyres.tireGetLipkoImageUrl('mounted', 1, 'image_sidewall')).toBe('')
})

test('a taken tyre keeps its load and speed index, and everybody reads its kind in his own language', async () => {
  const { tyres, axle, services, stored } = await openTyres()
  await tyres.tirePopulateDetails('mounted', winterTyre)
  // The dimension shown is the one from the server's answer, because it is among the members that
  // follow the tyre.
  expect([axle().dimension, axle().tire_type]).toEqual(['205/55 R16 91V', 'Winter tyre'])
  // Switched only after the save, so the German name cannot be the text that was shown on the
  // axle.
  services.storage.getStorage().language = 'de'
  expect((await stored())[0]!.tire_type).toBe('Winterreifen')
})

test.each([
  ['title', 'Own tyre'],
  ['title', ''],
  ['dimension', '225/40 R18'],
  ['manufacturer', 'Own brand'],
] as const)('another %s, "%s", typed over a catalogue tyre takes that and its price away', async (member, text) => {
  const { tyres, axle, stored } = await openTyres()
  await tyres.tirePopulateDetails('mounted', winterTyre)
  axle()[member] = text
  // Stands for the typing itself: the tyre and its calculated price leave the screen before any
  // answer has come.
  tyres.tireClearTitle('mounted', 0, true)
  expect([axle().price ?? null, axle().price_calculated ?? false]).toEqual([null, false])
  // A title has its own way of saving. The other members go through saveAxleField, which counts
  // axles from 1, so position 0 is axle 1.
  if (member === 'title') await tyres.tireSaveTitle('mounted', 0)
  else await tyres.saveAxleField('mounted', 1, member, text)
  // The server keeps the title as tire_title, and an emptied one as null.
  const name = member === 'title' ? 'tire_title' : member
  expect((await stored())[0]).toMatchObject({
    tire_id: null,
    price: null,
    price_calculated: false,
    [name]: text || null,
  })
})

test('a tyre goes to the axle for which it was chosen, though a load has made another one active by then', async () => {
  const { tyres, axle } = await openTyres()
  tyres.activeAxle = { type: 'mounted', index: 1 }
  // The position is read before the first wait, so index 1 is settled here and the change on the
  // next line comes too late to matter.
  const taken = tyres.tirePopulateDetails('mounted', winterTyre)
  tyres.activeAxle = { type: 'mounted', index: 0 }
  await taken
  expect([axle(0).title, axle(1).title]).toEqual([undefined, winterTyre.description])
})

test('a size copied over a catalogue tyre of another one takes its price away', async () => {
  const { tyres, axle, stored } = await openTyres()
  await tyres.tirePopulateDetails('mounted', winterTyre)
  await tyres.saveAxleField('serial', 1, 'dimension', '205/55 R16 94H')
  // By the time of the copy the serial axle has 225/40 R18, another size than the 205/55 R16 of
  // the mounted catalogue tyre.
  await tyres.saveAxleField('serial', 1, 'dimension', '225/40 R18')
  await tyres.copyAxleKind('serial', 'mounted')
  expect([axle().price, (await stored())[0]!.price]).toEqual([null, null])
})

test('an emptied title leaves a price that was typed', async () => {
  const { tyres, axle, stored } = await openTyres()
  await tyres.tirePopulateDetails('mounted', winterTyre)
  axle().price = 80
  // axleFieldOperations sends price_calculated as false along with a typed price. That is what
  // separates this price from one that belongs to the tyre.
  await tyres.saveAxleField('mounted', 1, 'price', 80)
  axle().title = ''
  tyres.tireClearTitle('mounted', 0, true)
  await tyres.tireSaveTitle('mounted', 0)
  expect([axle().price, (await stored())[0]!.price]).toEqual([80, 80])
})

test('an emptied title takes its price off the screen also where the device answers with nothing', async () => {
  const { tyres, axle, services } = await openTyres()
  await tyres.tirePopulateDetails('mounted', winterTyre)
  // Status 200 without content counts as success, so the screen has to be put right without a
  // record from the server.
  vi.spyOn(services.caseService, 'patchAxles').mockResolvedValue({ resultCode: 'OK', responseStatus: 200 })
  axle().title = ''
  tyres.tireClearTitle('mounted', 0, true)
  await tyres.tireSaveTitle('mounted', 0)
  expect([axle().price, axle().price_calculated]).toEqual([undefined, undefined])
})

test('typing another size drops the tyre with one request; if that is lost, the save of the size makes up for it', async () => {
  const { tyres, control, stored, patches } = await openTyres()
  await tyres.tirePopulateDetails('mounted', winterTyre)
  control.disturb('vehicleAxlesPatch', { kind: 'fail', status: 503 })
  // Three keys, but only the first still finds a tire_id on the axle; the other two send nothing.
  for (let key = 0; key < 3; key++) tyres.tireClearTitle('mounted', 0, true)
  await tyres.saveAxleField('mounted', 1, 'dimension', '195')
  // One patch for taking the tyre, one for dropping it, which fails with 503, and one for the
  // size.
  expect(patches()).toHaveLength(3)
  expect((await stored())[0]).toMatchObject({ dimension: '195', tire_id: null })
  expect(tyres.tireDetailsShow.mounted[0]?.isOpen()).toBe(false)
})

test('details that do not come end the waiting and open nothing', async () => {
  const { tyres, axle, control, services } = await openTyres()
  // Both members are needed: without a title or a tire_id, tireGetDetails returns before it sends
  // a request.
  Object.assign(axle(), { title: 'Fjell', tire_id: winterTyre.id })
  control.disturb('caseLipkoTires', { kind: 'break' })
  await tyres.toggleTireDetails('mounted', 0, true)
  // The loading flag is reset although the request rejected, and the panel stays shut because no
  // details were stored.
  expect([services.state.loading, tyres.tireDetailsShow.mounted[0]?.isOpen()]).toEqual([false, false])
})

test('pictures come over the web only, and another host gets no token', async () => {
  const { config, server } = (await openTyres()).services
  // Only the base address of the pictures is replaced in the configuration; the picture's name is
  // read from the member "name".
  const from = (locationBase: string, name: string) => {
    const vehicleData = { dataProviders: { Lipko: { tires: { images: { locationBase } } } } }
    return pictureAddress({ server, config: { ...config, vehicleData } }, { ...winterTyre, name }, 'name')
  }
  // Compared in full, so anything added to the address would fail the test.
  expect(from('https://tyres.example/', 'a.jpg')).toBe('https://tyres.example/a.jpg')
  // Whatever does not end up as an http or https address gives no picture.
  expect(from('', 'javascript:alert(1)')).toBe('')
})

async function openSearch(kind: 'mounted' | 'spare', position: number) {
  const opened = await openTyres()
  const { tyres, dialogs, services, run } = opened
  // Not awaited, since the call lasts as long as the dialog is open.
  void tyres.tireShowSearchDialog(kind, position)
  await expect.poll(() => dialogs.shown, patiently).toHaveLength(1)
  const { parameters, close } = dialogs.shown[0]!
  // Uses the scope and the close function of the dialog shown, so that addTire takes the same way
  // back to the axle as in the page.
  const vm = run(() =>
    LipkoTiresSearchModalController(services.caseEditService, parameters.parameters as TyreSearchParameters, close),
  )
  return { ...opened, vm }
}

test('the search starts from its axle and gives the tyre to it, also after a load and a failed try', async () => {
  const { vm, tyres, axle, stored, control, dialogs } = await openSearch('mounted', 1)
  // Nobody has called search yet: the size or maker of the axle is enough to start it and to load
  // the indices.
  await expect.poll(() => [vm.searchResults?.length, vm.speedIndices], patiently).toEqual([4, ['H', 'V']])
  // Nothing is selected, so this returns at once and leaves the dialog open.
  await vm.addTire()
  expect(dialogs.shown).toHaveLength(1)

  // A load makes the first axle the active one. The tyre must still reach the second, for which
  // the dialog was opened.
  await tyres.getAxles()
  vm.selectedItems = vm.searchResults!.slice(2)
  control.disturb('vehicleAxlesPatch', { kind: 'break' })
  // The rejection passes through to the caller; the axle is put back as it was, and close is not
  // reached.
  await expect(vm.addTire()).rejects.toMatchObject({ status: 0 })
  expect([axle(1).tire_id, dialogs.shown.length]).toEqual([undefined, 1])

  // Works only if the failed try has released isAdding.
  await vm.addTire()
  expect((await stored()).map(({ tire_id }) => tire_id)).toEqual([undefined, winterTyre.id])
  expect(axle(1)).toMatchObject({ title: winterTyre.description, tread_depth_left_outer: 6 })
  expect(dialogs.shown).toEqual([])
})

test('an empty axle waits for the user; a failed search keeps the results, and another one drops what it lacks', async () => {
  const { vm, axle, control } = await openSearch('spare', 0)
  // With neither size nor maker on the axle, no request is started.
  expect([vm.resultsLoading, vm.indiciesLoading]).toEqual([false, false])
  vm.tire.dimension = '315'
  // The watcher runs after the change, not during it, so the polling starts once it has had its
  // turn.
  await nextTick()
  await expect.poll(() => vm.loadIndices, patiently).toEqual(['156'])
  await vm.search()
  vm.selectedItems = vm.searchResults!.slice(0, 1)

  // The load and speed index are not watched; they count from the next search on.
  vm.tire.speedIndex = 'V'
  control.disturb('caseLipkoTires', { kind: 'break' })
  await vm.search()
  // The six results of the search before are still there, next to the mark of failure.
  expect([vm.searchResults?.length, vm.hasSearchFailed]).toEqual([6, true])
  await vm.search()
  // The selected tyre is not among the new results and goes with them. The axle has no size yet,
  // as the dialog works on its own copy.
  expect([vm.searchResults, vm.selectedItems, axle(0, 'spare').dimension]).toEqual([[], [], undefined])
})

test('without a connection the search says so', async () => {
  const { tyres, services, dialogs } = await openTyres()
  services.state.online = false
  await tyres.tireShowSearchDialog('mounted', 0)
  expect((await dialogs.answer()).title).toBe('The tyre catalogue needs a connection')
})
