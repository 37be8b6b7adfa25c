/*
 * Runs saves against the real status panel, whose functions are copied onto zavInstance, and
 * checks which notice is left once a save succeeds after a failed one.
 */
import { afterEach, expect, test } from 'vitest'
import { statusPanel } from '../../../global/statusPanel.ts'
import { manual } from '../../testing/positions.ts'
import { closeSavingPage, openSavingPage, settleAll } from '../../testing/savingPage.ts'
import { calculationController } from '../calculationController.ts'
import { positionsController } from '../positionsController.ts'

afterEach(closeSavingPage)

test.each([
  ['takes away the notice of the failed one', null, false],
  ['leaves a later notice alone', 'The print failed', true],
])('a successful save %s', async (_, laterNotice, isShown) => {
  const { server } = openSavingPage()
  Object.assign(zavInstance, statusPanel)
  positionsController.addPosition(manual('Bulb', 'E'))
  // This has to be on the page before the failure arrives, since the save code fetches the remover
  // of the notice while it handles the error.
  zavInstance.showExceptions('Internal Server Error. (500)')
  await server.fail()
  zavInstance.showExceptions(laterNotice)

  const outcome = calculationController.save()
  await settleAll(server)
  expect(await outcome).toBe('done')
  expect(!document.getElementById('summaryValidation')!.hidden).toBe(isShown)
})
