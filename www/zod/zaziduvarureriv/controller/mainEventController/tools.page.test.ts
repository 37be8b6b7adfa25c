/*
 * Runs the rim dialogs and the service catalogue against a real document, with the neighbouring
 * modules spied on and the server's answers prepared. The web's rim dialog is operated by clicks,
 * and the results are read from the spies and from equipmentController. The catalogue is opened
 * through the controller with a stubbed fetch, so the tests see both the addresses that were asked
 * and the event that reaches the page.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { browserData } from '../../model/browserData.ts'
import { configurationData } from '../../model/configurationData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import {
  answerDispatcher,
  closeCoordinator,
  openCoordinator,
  spyModule,
  type Spies,
} from '../../testing/coordinator.ts'
import { equipmentController } from '../equipmentController.ts'
import { mainEventController } from '../mainEventController.ts'

let calculation: Spies
let dialogHelper: Spies
let layout: Spies

beforeEach(() => {
  ;({ calculation, layout } = openCoordinator())
  dialogHelper = spyModule('zod.util.dialogHelper')
  // The event with the catalogue's services is listened for on the inner panel, so that element
  // has to exist.
  document.body.innerHTML = '<main id="main"><div id="zidAdMainPanel"></div></main>'
})
afterEach(closeCoordinator)

describe('rims', () => {
  async function choose(rim: number): Promise<void> {
    answerDispatcher({ getRims: [500, 501].map((id) => ({ id, name: `Rim ${id}` })) })
    mainEventController.openRimDialog()
    // The dialog appears only after the rims have been answered, so the choice is waited for.
    const choice = await vi.waitUntil(() => document.querySelector<HTMLElement>(`[name="rim"][value="${rim}"]`))
    choice.click()
    document.getElementById('dlgBtnOk')!.click()
    // Once the dialog is gone the choice has been handled, and the tests can read its effects.
    await vi.waitUntil(() => !document.getElementById('w-selectRimEquipment'))
  }

  beforeEach(() => {
    // Choices are kept in the shared controller and would otherwise carry over from one test to
    // the next. Rim 500 is the fitted one.
    equipmentController.reset()
    vehicleDependentData.currentRim = 500
  })

  // The last column counts the calls of flagModified and save. Rim 501 in place of 500 gives [1,
  // 1]; with saveImmediately it gives [1, 0], as the dialog then leaves the saving to others.
  test.each([
    ['the fitted one changes nothing', 500, false, [0, 0]],
    ['another one is saved', 501, false, [1, 1]],
    ['another one is left to the saving at once', 501, true, [1, 0]],
  ])('%s', async (_, rim, saveImmediately, counts) => {
    configurationData.saveImmediately = saveImmediately
    await choose(rim)
    expect([calculation.flagModified!, calculation.save!].map(({ mock }) => mock.calls.length)).toEqual(counts)
  })

  test('going back on a choice that was not sent leaves one rim on the vehicle', async () => {
    await choose(501)
    expect(equipmentController.getSaveData()).toEqual({ selected: [501], deselected: [500] })
    await choose(500)
    // Rim 501 moves from selected to deselected, and 500 the other way. Without that second move
    // both would be sent as selected.
    expect(equipmentController.getSaveData()).toEqual({ selected: [500], deselected: [501] })
  })

  test('the phone opens its own dialog, or says that it has no connection', async () => {
    browserData.mobileMode = true
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    const { showRimsDialog } = spyModule('zod.dialog.rimEquipmentDialog')
    const store = spyModule('zod.controller.mobileController')
    store.getGlobalData!.mockResolvedValue({ contractId: 7 })
    // The first opening gets its images, every later one fails.
    store.getRimImages!.mockResolvedValueOnce({}).mockRejectedValue('Offline')
    mainEventController.openRimDialog()
    await vi.waitFor(() => expect(showRimsDialog).toHaveBeenCalledWith({ contractId: 7 }, []))
    mainEventController.openRimDialog()
    await vi.waitFor(() => expect(dialogHelper.showMessage!.mock.calls[0]![0]).toBe('tamberil.noConnection'))
    // Two openings, one of them failed, and the wait screen was hidden after both.
    expect([layout.showWaitScreen!, layout.hideWaitScreen!].map(({ mock }) => mock.calls.length)).toEqual([2, 2])
  })
})

describe('the service catalogue', () => {
  function openCatalogue(...answers: unknown[]): string[] {
    // The space in the code and the "&" in the key are there on purpose: they would spoil an
    // address that was put together without escaping.
    const connectionParams = {
      srvURL: 'https://services.example/',
      methodVehicleTypes: 'types',
      methodServicesFromCatalog: 'services',
      srvCategoryId: 4,
      ctxKey: 'a&b',
    }
    answerDispatcher({
      getInitialFGData: { eCode: '01 9', connectionParams, preselectedServices: '[{"id":3},{"id":1}]' },
    })
    const asked: string[] = []
    // push returns the new length, so the first request gets answers[0], the second answers[1],
    // whatever their addresses are.
    vi.stubGlobal('fetch', async (address: string) => Response.json(answers[asked.push(address) - 1]))
    mainEventController.openFgServices()
    return asked
  }

  test('gives the chosen services in the order of their choice', async () => {
    // Listens before the catalogue is opened, so the event can't be missed.
    const rendered = new Promise((resolve) =>
      document.getElementById('zidAdMainPanel')!.addEventListener('vazeZaviziAjaxBridge:renderFgServices', resolve),
    )
    const oil = { id: 1, name: 'Oil', translationsAsMap: { de_DE: { DESCRIPTION: { value: 'Ölwechsel' } } } }
    const services = [oil, { id: 2, name: 'Wash' }, { id: 3, name: 'Brakes', imageList: ['disc'] }]
    // The catalogue lists 1, 2, 3, but 3 and 1 were chosen in that order. So 3 comes first, 1
    // follows and 2 drops out.
    const asked = openCatalogue([{ id: '../7' }], { services })
    expect(((await rendered) as CustomEvent).detail.services).toEqual([
      { id: 3, name: 'Brakes', image: ['disc'] },
      { id: 1, name: 'Oil', description: 'Ölwechsel' },
    ])
    // In the query the space becomes "+" and "&" becomes "%26". In the path the slash of "../7"
    // becomes "%2F", so the id stays a single segment.
    expect(asked).toEqual([
      'https://services.example/types?externalId=01+9&contextKey=a%26b',
      'https://services.example/services/4/..%2F7?contextKey=a%26b',
    ])
  })

  test('says that it does not know the vehicle', async () => {
    const asked = openCatalogue([])
    await vi.waitFor(() =>
      expect(dialogHelper.showMessage!.mock.calls[0]![0]).toBe('zozavarudu.message.noServicesForVehicle'),
    )
    // Without a vehicle type the services are never asked for.
    expect(asked).toHaveLength(1)
  })
})
