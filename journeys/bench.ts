/**
 * Measures how fast the built app is, and writes the table in SPEED.md: `npm run bench`. It takes medians of several runs, each on a
 * device of its own. Run it while the machine has nothing else to do. `npm run bench -- 1` makes one run only, and prints its figures.
 */
import { measurePages, measureStart } from './bench/appPages.ts'
import { buildApp } from './bench/build.ts'
import { createManyPhotos, measureCaseTabs } from './bench/caseTabs.ts'
import { table, writeTable } from './bench/figures.ts'
import { measureOfflineEdit } from './bench/offlineEdit.ts'
import { measureNewerResult, measureOlderResult } from './bench/resultPages.ts'
import { createLargeContract, measurePartSelection } from './bench/partSelection.ts'
import { measureSlowPartSelection, measureSlowStart } from './bench/slowLine.ts'
import { measureTransfer } from './bench/transfer.ts'
import { measureUploads } from './bench/uploads.ts'
import { measureCostRates, measureWebPage } from './bench/webPages.ts'
import { closeBrowser, startSystem } from './support.ts'

const runs = Number(process.argv[2] ?? 7)

const doors = await buildApp()
const system = await startSystem()
const { address, close, world } = system
createLargeContract(world.store)
createManyPhotos(world.store)
try {
  for (let run = 1; run <= runs; run++) {
    console.error(`Run ${run} of ${runs} ...`)
    await measureStart(address)
    await measurePages(address)
    await measureCaseTabs(address)
    await measureUploads(address)
    await measureOfflineEdit(address, world.store)
    await measurePartSelection(system, doors)
    await measureWebPage(address)
    await measureCostRates(system)
    await measureNewerResult(system)
    await measureOlderResult(system)
    await measureSlowStart(address)
    await measureSlowPartSelection(system)
  }
  // Last, since it changes the photos of a case that the others open.
  for (let run = 1; run <= runs; run++) await measureTransfer(address, world.store)
  if (process.argv[2]) console.log(table())
  else await writeTable()
} finally {
  await closeBrowser()
  await close()
}
