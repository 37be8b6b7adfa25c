import type { Call } from '../../handler.ts'
import type { ServerUser } from '../../samples/users.ts'

/** Whether the user may have a vehicle looked up by this method. */
export function mayQuery({ world, session }: Call, method: string): boolean {
  const user = world.store.collection<ServerUser>('user').get(session.userId)
  return user?.record.services?.VEHICLE_IDENTIFICATION?.includes(method) ?? false
}
