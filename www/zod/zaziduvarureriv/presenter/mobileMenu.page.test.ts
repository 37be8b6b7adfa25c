/*
 * Builds the tool menu for the app and for the web and checks which lines appear, how high the
 * menu is and what a click sets off. The coordinator, the layout and other modules are replaced by
 * spies, so a command is seen as a call and nothing is opened. The two modes differ in who hides
 * the popup: in the app the command gets a function for it, on the web the menu does it after the
 * command.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '../../testing/partSelectionPage.ts'
import { browserData } from '../model/browserData.ts'
import { configurationData } from '../model/configurationData.ts'
import { tiresData } from '../model/tiresData.ts'
import { spyModule, type Spies } from '../testing/coordinator.ts'
import { mobileMenu } from './mobileMenu.ts'

let coordinator: Spies
let layout: Spies

beforeEach(() => {
  openPage()
  coordinator = spyModule('zod.controller.mainEventController')
  layout = spyModule('zod.view.mainLayout', { dragging: false })
  spyModule('zod.controller.calculationController')
  spyModule('zod.presenter.activityRelatedData')
  spyModule('zod.dialog.aircTipsDialog')
  // Vitest runs a function returned from here after the test.
  return () => vi.restoreAllMocks()
})

/**
 * Draws into a new container and lists the ids without "btn"; a separator has no id and becomes
 * "-".
 */
function open(): string {
  mobileMenu.initialize(document.body.appendChild(document.createElement('div')))
  return [...mobileMenu.element!.children].map(({ id }) => id.replace('btn', '') || '-').join(' ')
}
const line = (id: string) => mobileMenu.element!.querySelector<HTMLElement>(`#${id}`)!

test('in the app a line hands the command the way to hide the menu; without a connection it does nothing', async () => {
  spyModule('zod.controller.mobileController', { isOffline: true })
  expect(open()).toBe('MobileSelectRims - MobileCalculatePreview - CostRates')
  // The click comes to nothing because an offline line has no click listener. That no call was
  // made is checked further down, after another command had time to run.
  line('btnCostRates').click()
  expect(mobileMenu.element!.querySelectorAll('.zidAdToolbarBtnDisabled[disabled]')).toHaveLength(3)

  spyModule('zod.controller.mobileController', { isOffline: false })
  browserData.touch = true
  open()
  // Three lines of 52 pixels for touch and two separators: 156 + 2.
  expect(mobileMenu.getHeight()).toBe(158)
  line('btnMobileCalculatePreview').click()
  await vi.waitFor(() => expect(coordinator.showCalcPreview).toHaveBeenCalled())
  expect(coordinator.showCostRatesDialog).not.toHaveBeenCalled()
  expect(layout.hidePopupWindow).not.toHaveBeenCalled()
  // The second argument is the function that hides the menu. Calling it here does what the real
  // command would do.
  coordinator.showCalcPreview!.mock.calls[0]![1]()
  expect(layout.hidePopupWindow).toHaveBeenCalled()
})

const everything = {
  showConstructionTimeButton: true,
  showTires: true,
  showFillingQuantities: true,
  zavodiDudezUrl: 'https://example.org',
  vazezaviziActivated: true,
}

// The heights follow from the lists: 10 lines and 3 separators give 363, 6 and 2 give 218, 1 and 1
// give 37. In the last case no vehicle line is left, yet the separator before the legend stays.
test.each([
  [
    'isQuintaro',
    everything,
    'ChangeCt Rim Tires - FillingQuantities Zkf ZavodiDudez - VazeZavizi - MaterialLegend EditPredManPos ZidAdSettings',
    363,
  ],
  [
    'isDorventa',
    { ...everything, zelkora: true, readOnly: true },
    'Tires - FillingQuantities Zkf ZavodiDudez - MaterialLegend ZidAdSettings',
    218,
  ],
  [
    'isBrisklane',
    { readOnly: true, showTires: false, showFillingQuantities: false, zavodiDudezUrl: null },
    '- MaterialLegend',
    37,
  ],
] as const)(
  'on the web the lines follow edition and configuration: %s',
  async (edition, configuration, lines, height) => {
    browserData.mobileMode = false
    for (const name of ['isQuintaro', 'isDorventa', 'isBrisklane'] as const)
      vi.spyOn(configurationData, name).mockReturnValue(name === edition)
    Object.assign(configurationData, configuration)
    Object.assign(tiresData, { dvnPos: { 1: 1 } })
    expect([open(), mobileMenu.getHeight()]).toEqual([lines, height])
    line('btnMaterialLegend').click()
    await vi.waitFor(() => expect(layout.hidePopupWindow).toHaveBeenCalled())
    // On the web a command gets no arguments.
    expect(coordinator.showMaterialLegend).toHaveBeenCalledWith()
  },
)
