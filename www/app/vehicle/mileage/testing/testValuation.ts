/*
 * Runs an in-memory server for mileage tests, with a remote entity whose edits go to it. An edit
 * is logged at once, waits for `line`, then fails if the server is down or else changes `stored`,
 * which comes back as a copy.
 */
import { reactive } from 'vue'
import { removePath, writePath, type DataRecord } from '../../../entities/paths.ts'
import { RemoteEntity } from '../../../entities/remoteEntity.ts'
import type { PatchOperation } from '../../../shell/types.ts'

export const property = 'vehicle.mileage'
export const km = { code: 'km', value: 'km' }
export const miles = { code: 'mi', value: 'miles' }

/** An entity with a mileage, on a server that answers each edit with the whole record. */
export function testValuation(vehicle: DataRecord) {
  const stored = { vehicle }
  /** For each request its edits: "read=5" replaces, "-read" removes. */
  const requests: string[][] = []
  const server = { stored, requests, isDown: false, line: Promise.resolve() }

  async function update(operations: PatchOperation[]) {
    const short = (path: string) => path.replace('vehicle/mileage_', '')
    requests.push(
      operations.map(({ op, path = '', value }) => (op === 'remove' ? `-${short(path)}` : `${short(path)}=${value}`)),
    )
    await server.line
    if (server.isDown) throw new Error('No answer')
    for (const { op, path = '', value } of operations) {
      // Only the first slash turns into a dot: vehicle/mileage_read becomes vehicle.mileage_read.
      if (op === 'remove') removePath(stored, path.replace('/', '.'))
      else writePath(stored, path.replace('/', '.'), value)
    }
    return { status: 'SUCCESS', data: structuredClone(stored) }
  }
  const entity = reactive(new RemoteEntity<DataRecord>(structuredClone(stored), {}, { update })) as RemoteEntity
  // Returns the same object that `update` reads, so a test can set `isDown` or `line` later.
  return Object.assign(server, { entity })
}
