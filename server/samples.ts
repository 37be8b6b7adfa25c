import { createRateSets } from './costRates/sampleSets.ts'
import { imageFileId } from './offlineService/images.ts'
import { createAddressBook } from './samples/addressBook.ts'
import { isCaseRecord } from './samples/caseRecord.ts'
import { createCases, createContracts, createPhotos } from './sampleCases/cases.ts'
import { createContractImages } from './sampleCases/contractImages.ts'
import { addDamageAreas } from './sampleCases/damageAreas.ts'
import { createInboxOrders } from './samples/inbox.ts'
import { createJobs } from './sampleCases/jobs.ts'
import { createPrintConfigurations } from './samples/printConfigurations.ts'
import { offices } from './samples/settings.ts'
import { upgradeResults } from './results/olderEntries.ts'
import {
  addCalculations,
  addClients,
  addVehicleData,
  upgradeContracts,
  upgradeExcesses,
  upgradeJobs,
} from './sampleCases/upgrade.ts'
import { upgradePhotos } from './sampleCases/upgradePhotos.ts'
import { clients, createUsers } from './samples/users.ts'
import type { Store } from './store.ts'

/** The samples that this store never had. Earlier versions noted only the kind, not the ids. */
function newOnes<Item extends { id: string }>(store: Store, kind: string, samples: Item[]): Item[] {
  const filled = store.collection<{ ids?: string[] }>('filledSamples')
  const known = new Set(filled.get(kind)?.ids)
  filled.set(kind, { ids: [...new Set([...known, ...samples.map(({ id }) => id)])] })
  return samples.filter(({ id }) => !known.has(id))
}

function fill<Item extends { id: string }>(store: Store, kind: string, samples: Item[]): Item[] {
  const collection = store.collection<Item>(kind)
  const added = newOnes(store, kind, samples).filter(({ id }) => !collection.get(id))
  for (const item of added) collection.set(item.id, item)
  return added
}

/** One of them would keep the server from starting, and its company from every list of cases. */
function leaveOutBrokenCases(store: Store): void {
  for (const id of store.collection('case').setAside(isCaseRecord))
    console.error(`The case ${id} is incomplete and was left out. The database keeps it as a "broken case".`)
}

function bringUpToDate(store: Store): void {
  leaveOutBrokenCases(store)
  const [users, cases, contracts] = [createUsers(), createCases(), createContracts()]
  fill(store, 'user', users)
  addClients(store, users, fill(store, 'client', clients))
  fill(store, 'office', offices)
  fill(store, 'case', cases)
  addVehicleData(store, cases)
  addDamageAreas(store, cases)
  upgradeContracts(store, contracts)
  addCalculations(store, cases, fill(store, 'contract', contracts))
  upgradeResults(store)
  upgradeExcesses(store)
  fill(store, 'costRateSet', createRateSets())
  fill(store, 'inboxOrder', createInboxOrders())
  fill(store, 'addressBookEntry', createAddressBook())
  upgradeJobs(store)
  fill(store, 'distributionJob', createJobs(cases))
  fill(store, 'printConfiguration', createPrintConfigurations())
  for (const { image, draw } of createContractImages(contracts)) {
    const isNew = fill(store, 'contractImage', [image]).length > 0
    if (isNew) store.setFile(imageFileId(image.id), 'image/svg+xml', Buffer.from(draw()))
  }
  const photos = createPhotos()
  upgradePhotos(store, photos)
  for (const { id, type, text } of newOnes(store, 'photo', photos)) {
    if (!store.getFile(id)) store.setFile(id, type, Buffer.from(text))
  }
}

/**
 * Fills in each sample once, also into a store from before there was that sample; what has been changed or deleted since stays so. A start that
 * is broken off leaves nothing half done, which the next one would take for finished.
 */
export const fillWithSamples = (store: Store): void => store.asOne(() => bringUpToDate(store))
