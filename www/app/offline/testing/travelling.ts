/*
 * Sets up a whole journey of a case between server and device for tests: a signed-in app, the
 * server's data and a device for contracts, joined in one `trip` object. Its helpers start
 * transfers, break the connection, restart the app and look at what either side holds. They go
 * through `trip` at each call because `restart` replaces its members, so a test should not hold on
 * to `services` across a restart.
 */
import { vi } from 'vitest'
import { findContract } from '../../../../server/offlineService/contracts.ts'
import { sampleCaseId } from '../../../../server/sampleCases/buildCase.ts'
import type { CaseRecord } from '../../../../server/samples/caseRecord.ts'
import { provide } from '../../../zod/modules.ts'
import { mobileController } from '../../../zod/zaziduvarureriv/controller/mobileController.ts'
import { ZavMobilePartSelection } from '../../../zod/zaziduvarureriv/mobile/zavMobilePartSelection.ts'
import { memoryDevice } from '../../../zod/zaziduvarureriv/testing/memoryDevice.ts'
import { graphical } from '../../../zod/zaziduvarureriv/testing/positions.ts'
import { ZAVZidadInstance } from '../../calculation/zavZidadInstance.ts'
import type { CaseRow } from '../../dashboard/overviewRows.ts'
import { withMedia } from '../../media/services.ts'
import { openOffice, type TestApp } from '../../testing/office.ts'
import { plainCopy } from '../store/merging.ts'
import { statusOf } from '../transfer/transfer.ts'

/**
 * Polls every 5 ms and gives the first truthy value. It rejects after 30 seconds, or at once if
 * the condition throws.
 */
export const until = <Value>(condition: () => Value) => vi.waitUntil(condition, { timeout: 30_000, interval: 5 })

/** Anna with a sample case that she takes along. The part selection is the real one, without its screen. */
export async function travelling(sampleNumber = 1) {
  const office = await openOffice()
  const { control, world } = office
  const caseId = sampleCaseId(sampleNumber)
  const cases = world.store.collection<CaseRecord>('case')
  const contractDevice = memoryDevice()
  provide('zod.controller.mobileController', mobileController)
  // The controller is shared by the whole module, so its device and flags are set anew for each
  // trip.
  Object.assign(mobileController, { device: contractDevice, isOffline: false, isShown: false })
  // Must be bound before the spy is set. Bound afterwards it would be the spy itself, and
  // restoring it in `cutAt` would make it call itself without end.
  const takeFault = control.takeFault.bind(control)
  const faults = vi.spyOn(control, 'takeFault')

  function equip({ services, ...app }: TestApp) {
    const create = async () => new ZavMobilePartSelection(mobileController)
    // The instance gets a copy of the services as they are here, before `withMedia` adds to them.
    services.zavZidadInstance = new ZAVZidadInstance({ ...services, create })
    return { ...app, services: withMedia(services) }
  }

  const trip = {
    ...office,
    ...equip(await office.signIn()),
    caseId,
    onServer: (): CaseRecord => cases.get(caseId)!,
    changeOnServer: (change: (record: CaseRecord) => void) => void cases.update(caseId, change),
    isMarkedOffline: () =>
      Boolean(world.store.collection<{ offlineUserId?: string }>('caseLock').get(caseId)?.offlineUserId),
    contractId: () => trip.onServer().calculations.calculations[0]!.zav_contract_number!,
    positions: () => findContract(world.store, trip.contractId()).positions,
    status: () => statusOf(trip.services),

    /** The app is killed, and started again with what the device has. */
    async restart(): Promise<void> {
      const { storage, controlEventsSocket } = trip.services
      controlEventsSocket.close()
      // Only the offline marks are carried over from the old storage, as a copy, so the two apps
      // share no objects there. Cases and photos survive through the same `offlineDevice`,
      // contracts through the controller's device.
      const stored = { offlineMarks: plainCopy(storage.getStorage().offlineMarks) }
      Object.assign(trip, equip(await office.signIn(undefined, { offlineDevice: trip.offlineDevice, stored })))
    },

    toggle: (row: Partial<CaseRow> = {}) => trip.services.caseAnywhere.toggleOfflineState({ id: caseId, ...row }),

    /** Taps the row's button, and closes whatever tells of a failure. Gives its words. */
    async attempt(): Promise<string | undefined> {
      // Cleared first, because the wait below ends as soon as a failure is there.
      trip.services.state.transferStatus = {}
      let isOver = false
      // Not awaited yet: the transfer may be waiting for a dialog that is closed only further
      // down.
      const toggling = trip.toggle().then(() => (isOver = true))
      await until(() => isOver || trip.status().failure)
      const told = trip.status().failure ?? trip.dialogs.shown.at(-1)?.text
      // Goes through a copy, as closing a dialog may take it off the list.
      for (const dialog of [...trip.dialogs.shown]) dialog.close()
      await toggling
      return told
    },

    /** What the dialog's button does. */
    cancel(upload = false): void {
      trip.services.caseAnywhere.cancelDownload({ upload })
      trip.dialogs.shown.at(-1)?.close()
    },

    /** The connection ends at this request from now, counted from 0. Gives the function that mends it and tells whether it came to that. */
    cutAt(number: number, isAnswerLost: boolean): () => boolean {
      // Counts the requests since the cut was set. With `cutAt(2, true)` requests 0 and 1 pass,
      // request 2 breaks after the server has dealt with it, and from request 3 on they break
      // before that.
      let count = 0
      faults.mockImplementation(() =>
        count++ < number ? undefined : { kind: 'break', after: isAnswerLost && count === number + 1 },
      )
      // The comma gives the second value: after `cutAt(2, …)` it is true once a third request was
      // made. False means that the work needed fewer requests, so a test can raise the number
      // until then.
      return () => (faults.mockImplementation(takeFault), count > number)
    },

    markDamage(part: number): Promise<void> {
      // All the lists are given, with one added part as the only entry, saved under the "process_"
      // name that `traces` looks for.
      const lists = { removed: [], modified: [], italiaOverwritesRemoved: [], italiaOverwritesModified: [] }
      const positionsData = { ...lists, added: [graphical(part, 'E')], italiaOverwritesAdded: [] }
      return mobileController.saveDataForOffline(`process_${trip.contractId()}`, 'modifications', { positionsData })
    },

    /** The files and folders that the device has of the case. */
    traces(): string[] {
      const { records, photos } = trip.offlineDevice
      const files = [...records.folders.values()].flatMap((folder) => [...folder.keys()])
      const contracts = [...contractDevice.files.folders.keys()].filter((name) => name.includes('process_'))
      // Photos show up by their folders, not file by file. Contracts are not narrowed to this
      // case, so an empty list also means that no contract is left.
      return [...[...files, ...photos.folders].filter((name) => name.includes(caseId)), ...contracts]
    },
  }
  return trip
}
export type Trip = Awaited<ReturnType<typeof travelling>>
