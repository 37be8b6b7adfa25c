/*
 * Measures how long the newer and the older result page take to show 300 positions, and how much
 * script they load. Both go through measureResult: it creates the contract, finds the page's
 * address with one browser and then times the loading of that address in a second one. They differ
 * in how the contract is opened and in the element that ends the timing.
 */
import type { RunningServer } from '../../server/app.ts'
import { createContract, recalculateContract } from '../../server/offlineService/contracts.ts'
import { carWork } from '../../server/sampleCar/sampleCar.ts'
import { drawn } from '../../server/samples/repairs.ts'
import { openContract, openInOlderPages, signInOnWeb } from '../webSupport.ts'
import { note } from './figures.ts'
import { newDevice, scriptSent } from './timing.ts'

const contractId = '990001'

/** New parts only, each of which stands in two chapters. On a device that has none of the files yet. */
async function measureResult(
  system: RunningServer,
  figure: 'newerResult' | 'olderResult',
  open: typeof openInOlderPages,
  drawnLast: string,
): Promise<void> {
  const dvns = [...carWork.keys()]
  // Starts again with the first part when they run out: with 200 of them, index 200 takes part 0
  // once more, under lnr 201.
  const positions = Array.from({ length: 300 }, (_, index) => ({
    ...drawn([dvns[index % dvns.length]!, 'E']),
    lnr: index + 1,
  }))
  createContract(system.world.store, contractId, { name: 'Many parts', positions, lastNumber: positions.length })
  recalculateContract(system.world.store, contractId)

  const [signingIn, device] = [await newDevice(), await newDevice()]
  const first = await signInOnWeb(system, { device: signingIn })
  await open(first, 'Many parts', 'calculationResultPage')
  const address = first.url()
  // The cookies carry the sign-in but no cached files, so the second browser is signed in and
  // still has to load everything.
  await device.addCookies(await signingIn.cookies())
  await signingIn.close()

  const page = await device.newPage()
  await page.goto(address, { waitUntil: 'commit' })
  // The clock of a page starts with its navigation, so the time returned is already the whole
  // loading time.
  note(figure, await page.evaluate((selector) => window.painted(selector), drawnLast))
  // Scripts that come after the last element was drawn count too.
  await page.waitForLoadState('networkidle')
  note(`${figure}Script`, await scriptSent(page))
  await device.close()
}

export const measureOlderResult = (system: RunningServer): Promise<void> =>
  measureResult(system, 'olderResult', openInOlderPages, '#summaryTotalGross')

export const measureNewerResult = (system: RunningServer): Promise<void> =>
  measureResult(system, 'newerResult', openContract, '#calcResultScroll .calcResultTable')
