/*
 * Follows a click on a listed vehicle's heading in a real browser page. It must first reach the
 * main event controller, and the switch may start only when the callback handed over there is run.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { listenForActions } from '../../global/actions.ts'
import { element, openPage } from '../../testing/partSelectionPage.ts'
import { answerDispatcher, spyModule } from '../testing/coordinator.ts'
import { openCalculation } from '../testing/positions.ts'
import { dorodavaZuzazeru } from './dorodavaZuzazeru.ts'

const { ajaxCall } = zavInstance
afterEach(() => {
  zavInstance.ajaxCall = ajaxCall
  vi.restoreAllMocks()
})

test('the vehicle is not changed before the open tab has handed over what was typed', async () => {
  await page.viewport(1180, 820)
  openCalculation()
  openPage()
  listenForActions()
  const { checkForUnsavedModifications } = spyModule('zod.controller.mainEventController')
  const listOfVehicles = [{ zavEcode: '01 910', model: 'Alva', typ: 'Sport', constructionYear: 2023 }]
  answerDispatcher({ getVehicleInformation: { listOfVehicles } })
  const loadVehicle = vi.spyOn(dorodavaZuzazeru, 'loadVehicle').mockResolvedValue()
  await dorodavaZuzazeru.initialize(element('partInfo'))

  element('partInfo').querySelector<HTMLElement>('h3 button')!.click()
  await vi.waitFor(() => expect(checkForUnsavedModifications).toHaveBeenCalledOnce())
  expect(loadVehicle).not.toHaveBeenCalled()
  // The second argument is the callback that goes on with the switch. The listed code '01 910'
  // arrives without its blank, and a heading stands for no position, hence the null.
  checkForUnsavedModifications!.mock.calls[0]![1]()
  expect(loadVehicle).toHaveBeenCalledExactlyOnceWith('01910', null)
})
