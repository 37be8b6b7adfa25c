import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { RequestFailure } from '../global/requests.ts'
import { markup, setMarkup } from '../global/markup.ts'
import { forgetModules, provide, type ModuleId } from '../modules.ts'
import { mobileController } from './controller/mobileController.ts'
import { stopDrafts } from './controller/mobileController/draft.ts'
import { standIn } from './testing/positions.ts'
import { memoryDevice } from './testing/memoryDevice.ts'
import { main } from './main.ts'
import { browserData } from './model/browserData.ts'
import { configurationData } from './model/configurationData.ts'
import { layoutData } from './model/layoutData.ts'
import type { InitialData } from './model/records.ts'
import { selectablePartsData } from './model/selectablePartsData.ts'
import { vehicleDependentData } from './model/vehicleDependentData.ts'

/**
 * `more` replaces whole top-level entries and does not merge them: giving `vehicleDependentData`
 * also drops the construction group 5.
 */
const record = (more: Partial<InitialData> = {}): InitialData => ({
  localizationData: { decimalSeparator: ',', thousandsSeparator: '.' },
  configurationData: {},
  layoutData: {},
  vehicleDependentData: { constructionGroups: [{ key: 5, name: 'Door', zones: ['6-1'] }] },
  activityRelatedData: {},
  positionsData: { allPositions: [] },
  ...more,
})

let coordinator: ReturnType<typeof standIn>
let layout: ReturnType<typeof standIn>

beforeEach(() => {
  forgetModules()
  for (const data of [configurationData, layoutData, vehicleDependentData, selectablePartsData]) data.resetToDefaults()
  coordinator = standIn(
    'zod.controller.mainEventController',
    'positionsUpdated',
    'showFirstPage',
    'switchToTab',
    'showZoneConstructionGroups',
    'constructionGroupSelected',
  )
  layout = standIn(
    'zod.view.mainLayout',
    'initializeLoad',
    'initialize',
    'showMain',
    'hideWaitScreen',
    'loadPartsData',
    'addLoaderFrame',
  )
  standIn('zod.util.dialogHelper', 'showMessage')
  setMarkup(document.body, markup`<div id="zidAdMainPanel"></div>`)
})
afterEach(() => {
  stopDrafts()
  // Puts back the spied `ajaxCall` and `console.error`; the next line does so for the stubbed
  // window size.
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  forgetModules()
})

describe('in the app', () => {
  // Writes a contract the way the app expects to find it: most data per contract, the graphics per
  // vehicle. The key "v1" in the contract's data leads to "graphics_v1_en_GB".
  async function store(contractId: number, global: Partial<InitialData> = {}): Promise<void> {
    const save = (name: string, data: unknown) =>
      mobileController.saveDataForOffline(`process_${contractId}`, name, data)
    // Taken out of the record because it is stored under a name of its own that carries the
    // language.
    const { vehicleDependentData: vehicle, ...others } = record(global)
    await save('global', { vehicleKey: `v${contractId}`, ...others })
    await save('vehicleDependentData_en_GB', vehicle)
    await save('info', { contractId, vehicleKey: `v${contractId}`, equipments: [] })
    await save('modifications', {})
    await mobileController.saveDataForOffline(`graphics_v${contractId}_en_GB`, 'selectableParts', [])
  }
  // The contract is chosen through the controller before the start; `initialize` itself gets only
  // the mode and the variant.
  const open = (contractId: number, customVariant = ''): Promise<void> => {
    mobileController.contractId = contractId
    return main.initialize({ mobile: true, customVariant })
  }

  beforeEach(() => {
    // A fresh device for each test, so no contract stored by an earlier one is found.
    mobileController.device = memoryDevice()
    provide('zod.controller.mobileController', mobileController)
  })

  // Both contracts have a part with the number 44910, but the second lacks the price, the manual
  // mode and the available numbers. Anything of these after opening it would be left from the
  // first.
  it('leaves nothing of the vehicle that was open before', async () => {
    await store(1, {
      configurationData: { manualMode: true },
      availableDVNs: ',44910,',
      selectablePartsDataHail: { allParts: [{ dvnLeft: 44910, descId: 1, partNo: 'A', price: 100 }] },
    })
    await store(2, {
      selectablePartsDataHail: { allParts: [{ dvnLeft: 44910, descId: 1, partNo: 'B' }] },
    })
    await open(1)
    expect(selectablePartsData.partsByDvn[44910]).toMatchObject({ partNo: 'A', price: 100 })
    await open(2)
    // Compares the whole object; `toMatchObject` would let a price left over from the first
    // vehicle pass.
    expect(selectablePartsData.partsByDvn[44910]).toEqual({ dvnLeft: 44910, descId: 1, partNo: 'B' })
    expect(configurationData).toMatchObject({ manualMode: false, goodwillDVNs: null })
  })

  // Both rows start from the same stored data, with `quickSelection` and `rims` switched on. Only
  // "CH" keeps the quick selection, and only the variant without a name takes over the saved
  // `rims`.
  it.each([
    ['', { quickSelection: false }, { calcPreview: true, rims: true }],
    ['CH', { quickSelection: true }, { calcPreview: false, rims: false }],
  ])('starts the variant "%s" with its own buttons, on the zone tab', async (variant, configuration, toolbar) => {
    await store(1, {
      configurationData: { quickSelection: true, evaluationAllowed: true },
      layoutData: { selectedTab: 'group' },
    })
    await mobileController.saveSettings({ rims: true })
    await open(1, variant)
    expect(configurationData).toMatchObject({ ...configuration, evaluationAllowed: false })
    expect(layoutData.toolbarDefaultsMobile).toMatchObject(toolbar)
    // The stored tab was "group". The app sets the zone tab in the data, without asking the
    // coordinator to switch.
    expect(layoutData.selectedTab).toBe('zone')
    expect(zavInstance.decimalSeparator).toBe(',')
    expect(layout.showMain).toHaveBeenCalledOnce()
    expect(coordinator.switchToTab).not.toHaveBeenCalled()
  })

  // Run with both values, since one alone could pass by being the default.
  it.each([true, false])(
    'lets paint come by itself as the user has chosen on the web: %s',
    async (lacquerAutomatics) => {
      await store(1, { configurationData: { lacquerAutomatics } })
      await open(1)
      expect(configurationData.lacquerAutomatics).toBe(lacquerAutomatics)
    },
  )

  it('opens also when the stored choice of buttons is damaged', async () => {
    // Keeps the expected error out of the test output.
    vi.spyOn(console, 'error').mockImplementation(() => {})
    await store(1)
    // A lone brace is not valid JSON, so reading the settings fails.
    await mobileController.device.files.write('tamberilGlobal', 'toolbarSettings.json', '{')
    await open(1)
    expect(layout.showMain).toHaveBeenCalledOnce()
  })

  it('fills nothing in when the contract was closed meanwhile', async () => {
    await store(1, { configurationData: { readOnly: true } })
    // The microtask empties the page after `initializeLoad` has returned, while `main` is still
    // waiting for data. The stored `readOnly: true` must then not arrive.
    layout.initializeLoad!.mockImplementation(() => queueMicrotask(() => document.body.replaceChildren()))
    await open(1)
    expect(configurationData.readOnly).toBe(false)
    expect(layout.showMain).not.toHaveBeenCalled()
  })
})

describe('on a web page', () => {
  const start = async (answer: InitialData | RequestFailure): Promise<void> => {
    // Being async, it turns the throw into a rejected promise, as a failing request would.
    const ask = async () => {
      if (answer instanceof RequestFailure) throw answer
      return answer
    }
    vi.spyOn(zavInstance, 'ajaxCall').mockImplementation(ask as never)
    await main.initialize()
  }

  // Each row changes the record and names the arguments of the one expected call. A target tab of
  // "calcResult" falls back to the zone tab, while "damageScope" is followed.
  it.each([
    ['of a vehicle with zones', {}, ['zone']],
    ['of one without', { graphicsData: { zone: '' } }, ['group']],
    ['of one without drawings', { vehicleDependentData: { isDisengaged: true } }, ['manualTable']],
    ['that can not be the first', { configurationData: { targetTab: 'calcResult' } }, ['zone']],
    ['that was asked for', { configurationData: { targetTab: 'damageScope' } }, ['damageScope']],
  ] satisfies [string, Partial<InitialData>, string[]][])('opens the tab %s', async (_name, more, tab) => {
    // `more` comes last, so a row can replace the drawing with an empty one.
    await start(record({ graphicsData: { zone: '<svg/>' }, ...more }))
    expect(coordinator.switchToTab!.mock.calls).toEqual([tab])
    expect(browserData.mobileMode).toBe(false)
  })

  // A width of 599 is too small and 600 is enough. The second row is wide but only 390 high, which
  // also hides both; a height of 500 is enough.
  it.each([
    [599, 800, { imageGalleryVisible: false, stickyCalcMinimized: true }],
    [844, 390, { imageGalleryVisible: false, stickyCalcMinimized: true }],
    [600, 500, { imageGalleryVisible: true, stickyCalcMinimized: false }],
  ])('shows images and floating sum at first only where there is room: %i x %i', async (width, height, shown) => {
    vi.stubGlobal('innerWidth', width)
    vi.stubGlobal('innerHeight', height)
    await start(record({ zodImageData: { order: [101] } }))
    expect(layoutData).toMatchObject(shown)
  })

  // With a recent zone the group is shown inside it, else on its own. Group 77 is not among the
  // construction groups of the record, so no call is expected and `calls[0]` is undefined.
  it.each([
    [5, '6', 'showZoneConstructionGroups', ['6', 5, 5010]],
    [5, null, 'constructionGroupSelected', [5, 5010]],
    [77, '6', 'constructionGroupSelected', undefined],
  ])('shows group %s in zone %s', async (targetGroup, recentZone, operation, call) => {
    const configuration = { targetTab: 'group', targetGroup, targetDvn: 5010, recentZone }
    await start(record({ configurationData: configuration }))
    expect(coordinator[operation]!.mock.calls[0]).toEqual(call)
  })

  // A failure can come as a rejected request or as an answer with an `error` entry. Both have to
  // reject the start with the same text and still remove the wait screen.
  it.each([
    ['the request failed', new RequestFailure(500, 'Server down')],
    ['the server refused it', { error: 'Server down' } as unknown as InitialData],
  ])('gives the keys back and says why the data did not come when %s', async (_name, answer) => {
    await expect(start(answer)).rejects.toThrow('Server down')
    expect(layout.hideWaitScreen).toHaveBeenCalledOnce()
    expect(layout.showMain).not.toHaveBeenCalled()
  })

  // The two files can come in either order. The text "{1|x}" becomes "Door" only with entry 1 of
  // the translation, so neither file is enough alone.
  it.each([[['read_parts', 'readTrans_parts']], [['readTrans_parts', 'read_parts']]])(
    'waits for the parts of another site: %s',
    async (order) => {
      const files: Record<string, string> = {
        read_parts: '[{"dvnLeft":7,"desc":"{1|x}"}]',
        readTrans_parts: '{"1":"Door"}',
      }
      // Answers at once, before `loadPartsData` returns, with one call per file and its key.
      layout.loadPartsData!.mockImplementation((_address, answer: (text: string, error: null, key: string) => void) => {
        for (const key of order) answer(files[key]!, null, key)
      })
      // An address in place of the list of parts is what leads to `loadPartsData`.
      await start(record({ selectablePartsData: { allParts: 'https://parts.example/1' } }))
      expect(selectablePartsData.partsByDvn[7]).toMatchObject({ desc: 'Door' })
      expect(layout.showMain).toHaveBeenCalledOnce()
    },
  )
})

// One presenter throws, one is not registered, and one is named by two panels. The good one must
// be drawn, and the first page shown, all the same.
it('lets each panel be drawn by its presenter, whatever the others do', async () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => {})
  const good = { initialize: vi.fn(), resize: vi.fn(), hide: vi.fn() }
  provide('zod.presenter.good' as ModuleId, good as never)
  provide(
    'zod.presenter.bad' as ModuleId,
    {
      initialize: () => {
        throw new Error('Broken')
      },
    } as never,
  )
  setMarkup(
    document.body,
    markup`<div id="zidAdMainPanel"><p data-presenter="zod.presenter.bad"></p><p data-presenter="zod.presenter.later"></p>
      <p id="good" data-presenter="zod.presenter.good"></p><p id="partInfo" data-presenter="zod.presenter.good"></p></div>`,
  )
  await main.showLayout()
  const panel = document.getElementById('good')!
  // Called once although two panels name it: `partInfo` is hidden and not initialized.
  expect(good.initialize.mock.calls).toEqual([[panel]])
  // Events on the panel element reach the presenter's methods of the matching names.
  panel.dispatchEvent(new Event('panelResize'))
  panel.dispatchEvent(new Event('panelHide'))
  expect([good.resize.mock.calls.length, good.hide.mock.calls.length]).toEqual([1, 1])
  // Only the presenter that threw is reported; the one not registered is passed over silently.
  expect(report.mock.calls.map(([error]) => (error as Error).message)).toEqual(['Error initializing zod.presenter.bad'])
  expect(document.getElementById('partInfo')!.hidden).toBe(true)
  expect(coordinator.showFirstPage).toHaveBeenCalledOnce()
})
