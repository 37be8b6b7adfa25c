import type { Method, Parameters, Resource, ServerRequests } from '../shell/serverRequests.ts'

/**
 * One request as data. `takes` names the arguments of the operation in their order: "body" is sent as it is, every other one fills
 * its place in the address or goes into the query. A writing request without a body sends its parameters as one.
 */
export interface RequestRecord {
  method: Method
  resource: Resource
  takes?: readonly string[]
  /** Parameters of every call. */
  always?: Parameters
}

/** The operations of a table; `Operations` says what each takes and gives. */
export function requestOperations<Operations extends object>(
  server: Pick<ServerRequests, 'send'>,
  table: { [Name in keyof Operations]: RequestRecord },
): Operations {
  const operation =
    ({ method, resource, takes = [], always }: RequestRecord) =>
    (...args: unknown[]): Promise<unknown> => {
      const { body, ...parameters } = Object.fromEntries(takes.map((name, index) => [name, args[index]]))
      return server.send(method, resource, { ...parameters, ...always }, body)
    }
  const operations = Object.entries<RequestRecord>(table).map(([name, record]) => [name, operation(record)])
  return Object.fromEntries(operations) as Operations
}
