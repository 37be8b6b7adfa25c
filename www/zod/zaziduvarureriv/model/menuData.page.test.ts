/*
 * Runs the damage report command of the menu against a small page, with the dialog helper, the
 * popup and the print operation replaced by mocks. The popup mock calls its open callback at once,
 * so one test follows the way from the menu action through the exchange of the buttons to the
 * print call.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { forgetModules, provide, type ModuleId } from '../../modules.ts'
import { menuData } from './menuData.ts'

const run = (option: string) => menuData.additionalDetails.find((entry) => entry.option === option)!.action!()

afterEach(() => {
  forgetModules()
  vi.unstubAllGlobals()
  document.body.replaceChildren()
})

test('the damage report has one print button, which prints the report of the part selection', async () => {
  document.body.innerHTML = '<dialog><div id="report"></div><button id="printDmgReport">Print</button></dialog>'
  const dialog = document.querySelector<HTMLElement>('#report')!
  const addButton = (_: HTMLElement, id: string, icon: string, label: string, onClick: () => void) => {
    const button = Object.assign(document.createElement('button'), { id, className: icon, title: label })
    button.addEventListener('click', onClick)
    dialog.append(button)
  }
  const adjustStyles = vi.fn()
  provide('zod.util.dialogHelper' as ModuleId, { addButton, adjustStyles } as never)
  const printAndSave = vi.fn(() => Promise.resolve())
  // Hands over the inner element, not the surrounding dialog, so the old button is found only if
  // the command looks outside the element it gets.
  const openDamageReportPopup = vi.fn((_: string, onOpen: (element: HTMLElement) => void) => onOpen(dialog))
  vi.stubGlobal('zavInstance', { openDamageReportPopup })
  provide('vehicleRepair.damageReportPopup', { printAndSave })

  run('damageReport')
  // The exchange waits for the helper module to load; `adjustStyles` is its last step, so the
  // buttons can be counted after it.
  await vi.waitFor(() => expect(adjustStyles).toHaveBeenCalledWith(dialog))
  const buttons = document.querySelectorAll<HTMLElement>('#printDmgReport')
  expect([...buttons].map(({ className }) => className)).toEqual(['btnPrint'])
  buttons[0]!.click()
  expect(printAndSave).toHaveBeenCalledWith(openDamageReportPopup.mock.calls[0]![0])
})
