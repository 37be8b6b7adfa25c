/*
 * Runs `confirmSignOut` with the services of a shown page and checks which questions it asks
 * before it lets the user go. The stored cases and unsent contracts are stubbed, while photos and
 * the PIN go through their own stores. `dialogs.answer` presses a button and also returns the text
 * that was shown.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import type { ContractInfo } from '../../zod/zaziduvarureriv/mobile/initializeZidadOffline.ts'
import { keptFiles } from '../media/grid/keptFiles.ts'
import type { OfflineCase } from '../offline/store/types.ts'
import { showPage, type TestPage } from '../testing/showPage.ts'
import { confirmSignOut } from './confirmSignOut.ts'

let page: TestPage
afterEach(() => page.close())

test.each([
  ['nothing', 0, false, true, []],
  ['photos that were never sent', 2, false, true, [/only on this device: 2\./]],
  ['cases on the device, with a PIN', 0, true, true, []],
  ['cases on the device, without a PIN', 0, true, false, [/only a PIN signs you in/]],
  ['both', 1, true, false, [/only on this device: 1\..*\n\n.*only a PIN signs you in/]],
])('who signs out and leaves %s is asked accordingly', async (name, photos, hasCase, hasPin, questions) => {
  // The row's name serves as user id, and photos are counted by the owner's prefix, so those of
  // one row don't count in the next.
  const user = { id: name, firstName: 'Anna', lastName: 'Lindner', allowOffline: true }
  page = await showPage(
    defineComponent(() => () => null),
    { stored: { user } },
  )
  const { services, dialogs } = page
  // Both photos get the same owner and still count as 2: files are counted, not cases.
  for (let count = 0; count < photos; count += 1)
    await keptFiles.keep({ owner: `${name}/case`, file: new File(['photo'], 'a.jpg'), metadata: { order: 1 } })
  vi.spyOn(services.caseOffline, 'find').mockReturnValue(hasCase ? [{ id: 'case' } as OfflineCase] : null)
  // Set or reset in each row, so that none depends on the PIN of the row before.
  if (hasPin) await services.loginService.setPin('13579', 'anna@example.org', 'test')
  else await services.loginService.resetPin()

  const asked: string[] = []
  const leaving = confirmSignOut(services)
  if (questions.length > 0) asked.push((await dialogs.answer('USER_OK')).text)
  expect(await leaving).toBe(true)
  expect(asked).toEqual(questions.map((question) => expect.stringMatching(question) as unknown))
})

test.each([
  ['one.example', undefined],
  ['two.example', /Alva/],
])('marked damage goes with a stored case of its own server only: %s', async (selectedApiDomain, question) => {
  // Contract 108 belongs to a stored case of `one.example`. There its damage goes with the case
  // and nothing is asked; on `two.example` the same number is another contract, so its name Alva
  // appears.
  const stored = { user: { id: 'anna' }, firstServer: 'one.example', selectedApiDomain, contractsOfStoredCases: [108] }
  page = await showPage(
    defineComponent(() => () => null),
    { stored },
  )
  const { services, dialogs } = page
  const unsent = [{ contractId: 108, contractName: 'Alva', status: 'modified' }] as unknown as ContractInfo[]
  vi.spyOn(services.zavZidadInstance, 'findUnsentContracts').mockResolvedValue(unsent)
  const leaving = confirmSignOut(services)
  if (question) expect((await dialogs.answer('USER_OK')).text).toMatch(question)
  expect(await leaving).toBe(true)
})
