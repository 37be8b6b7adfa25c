/*
 * Follows one user through the paint methods in a browser: the list is fetched, a choice fails to
 * save, is saved at the second try, and the dialog is opened again.
 */
import { expect, test } from 'vitest'
import { answeringPage, outOfOrder } from '../../../testing/answeringPage.ts'
import { ajaxBridge } from '../model/ajaxBridge.ts'
import { raise } from '../model/panelEvents.ts'
import { zodInstance } from '../model/zodClass.ts'
import { paintSelectionController } from './paintSelectionController.ts'

const element = (selector: string) => document.querySelector<HTMLInputElement>(selector)!
const values = (state: string) =>
  [...document.querySelectorAll<HTMLInputElement>(`[name="paintGroup"]${state}`)].map(({ value }) => value)

test('the list is fetched once, and a method is in force only when the server has it', async () => {
  const paintMethods = ['CZ', 'AZT', 'CESVIMAP'].map((methodName) => ({ methodName, enabled: methodName === 'AZT' }))
  let isBroken = true
  // Only a save carries data, so the list request succeeds while isBroken makes the saves fail.
  const requests = answeringPage(({ data }) => (data && isBroken ? outOfOrder() : { paintInfo: { paintMethods } }))
  document.body.innerHTML = '<div id="zidAdMainPanel"></div><button id="btnPsZav"></button>'
  zodInstance.zodData = { paintSelection: 'CESVIMAP', paintMethodSelected: 'CZ' }
  ajaxBridge.start()

  paintSelectionController.initLoad()
  // CZ is not enabled either, but stays selectable because it is in force.
  await expect.poll(() => [values(':checked'), values(':disabled')]).toEqual([['CZ'], ['CESVIMAP']])
  element('[value="AZT"]').click()
  expect(element('#paintSelectDiv p').textContent).toContain('by this method')
  element('#btnPaintSelectOk').click()
  await expect.poll(() => element('dialog #summaryValidation')).toBeTruthy()
  expect(zodInstance.zodData.paintMethodSelected).toBe('CZ')

  isBroken = false
  // Works because the failed save left the dialog and its choice in place.
  element('#btnPaintSelectOk').click()
  await expect.poll(() => element('#btnPsZav').className).toContain('azt')
  paintSelectionController.initLoad()
  // No polling here: the list is already held, so the dialog opens at once.
  expect(values(':checked')).toEqual(['AZT'])
  // The undefined is the one list request; the two AZT are the failed and the repeated save.
  expect(requests.map(({ data }) => data)).toEqual([undefined, 'AZT', 'AZT'])

  raise('setSelectedPaintMethod', { paintSelected: '' })
  expect(zodInstance.zodData.paintMethodSelected).toBe('CESVIMAP')
})
