/*
 * Runs the print options of an opened results page, and the controller behind their dialogs,
 * against a server whose answers can be delayed or made to fail. `open` wraps the page with short
 * steps: `pick` loads a configuration, `flip` turns one flag and saves, `dialog` builds the
 * controller. Flags are mostly read with `on`, which also checks that page and case agree. What
 * follows from a broadcast isn't awaited by the dialog, so tests have to wait for it.
 */
import { expect, test, vi } from 'vitest'
import { printFlags, printGroups } from '../resultsFormula.ts'
import { openResults } from '../testing/openResults.ts'
import { printConfigurationModalController } from './printConfigurationModalController.ts'
import { noConfObject } from './printOptions.ts'

async function open(opening?: Parameters<typeof openResults>[0]) {
  const page = await openResults(opening)
  const { print } = page.tab
  const entry = (name: string) => print.shown.printConfigurationsCollection.find(({ value }) => value === name)
  const close = vi.fn<(isDone: boolean) => void>()
  return {
    ...page,
    print,
    entry,
    close,
    // A name that isn't in the list gives undefined, which `loadPrintConfiguration` takes for a
    // deleted configuration.
    pick: (name: string) => print.loadPrintConfiguration(entry(name)),
    flip: (flag: string) => (print.setFlag(flag, !print.isOn(flag)), print.saveCaseConf()),
    // The controller gets a copy of what is shown at this moment, so a test has to pick or flip
    // before it calls this.
    dialog: () => printConfigurationModalController(page.services, { ...print.shown }, close),
    selected: () => print.shown.selectedPrintConfiguration?.value,
    /** The flags that are on, as long as page and case agree on them. */
    on() {
      // A flag that the case lacks counts as on, but one that is stored as null counts as off:
      // `??` passes over the null, and the flag is in the case.
      const stored = printFlags.filter((flag) => (page.stored()[flag] ?? !(flag in page.stored())) === true)
      expect(printFlags.filter(print.isOn)).toEqual(stored)
      return stored
    },
  }
}
/**
 * In the order of `printFlags`, as `on` filters that list and `toEqual` minds the order.
 */
const repairOnly = ['print_duration_repair', ...printGroups.repair]

test('a case prints everything at first, and looking at it stores nothing', async () => {
  const { on, patches, print } = await open()
  expect(on()).toEqual(printFlags)
  expect(print.shown.selectedPrintConfiguration).toEqual(noConfObject)
  expect(patches()).toEqual([])
})

test('a configuration is copied into the case once; one flip makes the flags the case’s own', async () => {
  const { pick, flip, on, stored, control, selected, patches } = await open()
  await pick('Nur Reparatur')
  await pick('Nur Reparatur')
  // The second pick finds name and code in the case already and ends before any request.
  expect(control.received('printConf')).toHaveLength(1)
  expect(on()).toEqual(repairOnly)
  expect(stored()).toMatchObject({
    selected_print_configuration: 'Nur Reparatur',
    selected_print_configuration_code: 'print-repair',
  })

  await flip('print_total_loss')
  // A flip stores the flags first and removes the selection last, so the flags are in the last
  // patch but one. All of them are sent, not only the one that was flipped.
  expect(patches().at(-2)).toHaveLength(printFlags.length)
  expect(on()).toEqual(['print_total_loss', ...repairOnly])
  expect([selected(), stored().selected_print_configuration]).toEqual(['', null])
})

test('a group is switched as a whole, and counts as on only while all of it is', async () => {
  const { print, on, flip } = await open()
  await print.selectSectionForPrint('further', false)
  expect(on()).toEqual([...printGroups.overview, ...printGroups.repair, ...printGroups.valuation])
  await flip('print_costs_parts')
  expect([print.isAllOn('overview'), print.isAllOn('repair')]).toEqual([true, false])
})

test('only "true" is on, and flags that a configuration lacks stay as the case has them', async () => {
  const { services, on, pick, print } = await open()
  // `null` and 'false' turn their flags off, as only the text "true" counts as on when the
  // configuration is loaded. That makes two flags fewer than all.
  await services.printConfService.patchPrintConf(
    { name: 'Vollständiges Gutachten' },
    { print_costs_parts: { value: null }, print_costs_paint: { value: 'false' }, print_costs_labor: { value: 'true' } },
  )
  await pick('Vollständiges Gutachten')
  expect(on()).toHaveLength(printFlags.length - 2)
  expect(print.isOn('print_costs_labor')).toBe(true)
  // The missing value becomes the text "undefined", which is no JSON. `toArray` throws before
  // there is a promise, hence `toThrow` on a function and not `rejects`.
  expect(() => services.printConfService.patchPrintConf({ name: 'Broken' }, { print_costs_parts: {} })).toThrow(
    SyntaxError,
  )
})

test('a case that was set from a configuration under another code takes its flags', async () => {
  // The name alone decides which entry is shown as selected, but name and code must both match for
  // a pick to be skipped. With the code "older" the flags are therefore loaded.
  const selection = { selected_print_configuration: 'Nur Reparatur', selected_print_configuration_code: 'older' }
  const { pick, on, selected } = await open({ prepare: ({ result }) => Object.assign(result, selection) })
  expect(selected()).toBe('Nur Reparatur')
  await pick('Nur Reparatur')
  expect(on()).toEqual(repairOnly)
})

test.each([
  ['is not loaded', 'printConf', 0],
  ['is not named in the case', 'casePatch', 0],
  ['does not get its flags into the case', 'casePatch', 1],
])('when a configuration %s, all stays as it was', async (_, operation, goodCalls) => {
  const { control, pick, on, selected, stored, dialogs } = await open()
  // Storing a configuration patches the case twice, first its name and then its flags. A delay of
  // no length takes up the first patch, so that the failure below meets the second and the name
  // has to be withdrawn.
  if (goodCalls) control.disturb(operation, { kind: 'delay', milliseconds: 0 }, goodCalls)
  control.disturb(operation, { kind: 'fail', status: 500 })
  await pick('Nur Reparatur')
  await dialogs.answer()
  expect(on()).toEqual(printFlags)
  expect([selected(), stored().selected_print_configuration ?? '']).toEqual(['', ''])
})

test('what the user did last counts, however late an answer is', async () => {
  const { control, pick, flip, on, selected, stored } = await open()
  control.disturb('printConf', { kind: 'delay', milliseconds: 100 })
  const first = pick('Vollständiges Gutachten')
  // The first request must be on its way before the user goes on; otherwise its turn would end
  // without asking the server, and no late answer would be tested.
  await vi.waitUntil(() => control.received('printConf').length)
  await Promise.all([first, flip('print_total_loss'), pick('Nur Reparatur')])
  expect(on()).toEqual(repairOnly)
  expect([selected(), stored().selected_print_configuration]).toEqual(['Nur Reparatur', 'Nur Reparatur'])
})

test('a configuration is saved under any name but none, and the dialog stays after a failure', async () => {
  const { dialog, control, close, entry, flip, pick, on, selected } = await open()
  await flip('print_total_loss')
  const saving = dialog()
  // The blank is trimmed to no name. Deleting has none either, since the flip has selected the
  // case's own flags, whose value is empty.
  saving.newFlag = ' '
  await saving.savePrintConfig()
  await saving.deletePrintConfig()
  expect(control.received('printConf')).toEqual([])
  saving.newFlag = 'Vollständiges Gutachten'
  expect(saving.isReplace).toBe(true)

  // Slash, ampersand and question mark have to survive the way to the server and back.
  saving.newFlag = '../Fleet & Co?'
  control.disturb('printConf', { kind: 'fail', status: 500 })
  await saving.savePrintConfig()
  expect([saving.isReplace, saving.hasFailed, close.mock.calls]).toEqual([false, true, []])
  await saving.savePrintConfig()
  // The list is read again after the broadcast. The case's own flags stay selected, so the new
  // name is offered but not taken.
  await vi.waitUntil(() => entry('../Fleet & Co?'), 15_000)
  expect([close.mock.calls, selected()]).toEqual([[[true]], ''])
  await pick('Nur Reparatur')
  await pick('../Fleet & Co?')
  expect(on()).toEqual(printFlags.filter((flag) => flag !== 'print_total_loss'))
})

test('deleting the case’s configuration turns all off; a flip then is kept, also without a name', async () => {
  const { pick, dialog, on, stored, flip, dialogs, entry, selected } = await open()
  await pick('Nur Reparatur')
  await dialog().deletePrintConfig()
  // The reloaded list lacks the selected entry, so it is loaded as undefined, which turns each
  // flag of the case off and removes the name.
  await vi.waitFor(() => expect(on()).toEqual([]), 15_000)
  expect([entry('Nur Reparatur'), selected(), stored().selected_print_configuration]).toEqual([
    undefined,
    undefined,
    null,
  ])
  // With nothing selected, saving first offers to keep the flags under a name. The flip can't be
  // awaited before that dialog is answered; after a no it goes on and stores the flags in the
  // case.
  const flipping = flip('print_total_loss')
  expect((await dialogs.answer(false)).title).toBe('Save print configuration')
  await flipping
  expect(on()).toEqual(['print_total_loss'])
})

test('a name that a colleague has taken since the page was opened is known to be replaced', async () => {
  const { world, dialog } = await open()
  // Written straight into the store, so no broadcast tells the page, and only `readCollection` can
  // find the name.
  world.store
    .collection('printConfiguration')
    .set('new', { id: 'new', clientId: 'nordlicht', name: 'Fleet', flags: {} })
  const saving = dialog()
  saving.newFlag = 'Fleet'
  expect(saving.isReplace).toBe(false)
  await saving.readCollection()
  expect(saving.isReplace).toBe(true)
})

test('another company’s configurations are out of reach', async () => {
  const { world, services } = await open()
  world.store
    .collection('printConfiguration')
    .set('other', { id: 'other', clientId: 'alpenblick', name: 'Theirs', flags: {} })
  const { printConfService } = services
  // Only the company's own two are listed, and knowing the name of another's doesn't help to read
  // it.
  expect((await printConfService.getPrintConfigurations()).content).toHaveLength(2)
  await expect(printConfService.getPrintConf({ name: 'Theirs' })).rejects.toMatchObject({ status: 404 })
})
