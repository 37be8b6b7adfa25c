/*
 * Runs the mobile part selection against an offline server started for the test. startTestService
 * fills the server's store, puts the shared mobileController back to its first state and signs the
 * part selection in with an account from that same store. The returned handle lets a test look at
 * both ends, the device and the contracts on the server.
 */
import { startServer, type RunningServer } from '../../../../server/app.ts'
import { offlineService } from '../../../../server/offlineService.ts'
import { accountOf } from '../../../../server/offlineService/accounts.ts'
import {
  changeContract,
  createContract,
  findContract,
  type Contract,
} from '../../../../server/offlineService/contracts.ts'
import type { Store } from '../../../../server/store.ts'
import { provide } from '../../modules.ts'
import { mobileController } from '../controller/mobileController.ts'
import { endShowing } from '../controller/mobileController/session.ts'
import { ZavMobilePartSelection } from '../mobile/zavMobilePartSelection.ts'
import type { RepairPosition } from '../model/records.ts'
import { memoryDevice, type MemoryDevice } from './memoryDevice.ts'

/**
 * Taken once when the module loads, before a test can change the controller. Methods are left out
 * because structuredClone throws on functions.
 */
const initialState = structuredClone(
  Object.fromEntries(Object.entries(mobileController).filter(([, value]) => typeof value !== 'function')),
)

export interface TestService {
  partSelection: ZavMobilePartSelection
  device: MemoryDevice
  server: RunningServer
  contract(id: number): Contract
  /** Names of the calls that the service got since it was last asked. */
  calls(): string[]
  /**
   * To be called at the end of each test, or the server keeps running.
   */
  close(): Promise<void>
}

/** What a server makes of work that comes twice and that it doesn't recognise. */
export const addTwice = (store: Store, contractId: unknown, added: readonly RepairPosition[]): unknown =>
  changeContract(store, contractId, (contract) => {
    // Each position gets the next number even if the same one was added before: with a lastNumber
    // of 4, adding one position twice stores it as 5 and 6.
    for (const position of added) contract.positions.push({ ...position, lnr: (contract.lastNumber += 1) })
  })

/** The part selection without its page, on a device of its own, with the real offline service and the contracts 1 and 2. */
export async function startTestService(): Promise<TestService> {
  // The noted requests are what `calls` reads.
  const server = await startServer({ notesRequests: true })
  const { store } = server.world
  createContract(store, '1', { equipment: [101, 205] })
  createContract(store, '2')
  const device = memoryDevice()
  // Cloned again for every start, so that a test changing nested values leaves the saved state
  // alone. `device` comes last and replaces any in that state.
  Object.assign(mobileController, structuredClone(initialState), { device })
  provide('zod.controller.mobileController', mobileController)
  const partSelection = new ZavMobilePartSelection(mobileController)
  const account = accountOf(store, 'nordlicht')
  const { customerNumber, customerLogin, password, interfacePartnerNumber, interfacePartnerSignature } = account
  partSelection.initialize(
    customerNumber,
    customerLogin,
    password,
    interfacePartnerNumber,
    interfacePartnerSignature,
    'de',
    'en',
    'gb',
    server.address + offlineService.authURL,
    server.address + offlineService.serviceURL,
    'pellucor',
    '',
  )
  return {
    partSelection,
    device,
    server,
    contract: (id) => findContract(store, id),
    // splice(0) empties the server's list while reading it, so the next call tells only what came
    // since. Requests for a token are dropped.
    calls: () =>
      server.control.requests
        .splice(0)
        .map(({ operation }) => operation)
        .filter((operation) => operation !== 'token'),
    async close() {
      // The showing ends while the server can still answer.
      await endShowing()
      await server.close()
    },
  }
}
