/*
 * Finds an operation by the names of its service and method at run time and calls it with the
 * given arguments.
 */
import type { Services } from '../../services.ts'
import type { OfflineResource } from '../../shell/config.ts'
import { onlineOf } from '../../shell/offlineRouting.ts'

type Operations = Partial<Record<string, (...args: unknown[]) => Promise<unknown>>>

/** Asks the server for an entry of `Config.offlineResources`; a minion's operation takes the case id. */
export async function askService(common: Services, { service, method }: OfflineResource, ...args: unknown[]) {
  // The vehicle services are loaded only when the common ones lack the name.
  const services = service in common ? common : (await import('../../vehicle/services.ts')).withVehicle(common)
  const operations = (services as unknown as Partial<Record<string, Operations>>)[service]
  const operation = operations && onlineOf(operations)[method]
  if (!operation) throw new Error(`There is no operation ${service}.${method}`)
  // `apply` keeps `operations` as `this`, which a method of a class needs.
  return operation.apply(operations, args)
}
