import type { ServerRequests } from '../../shell/serverRequests.ts'
import type { Option, ResultCodeEnvelope } from '../../shell/types.ts'

export interface FlagEntry {
  code: string
  /** True, false or null; the server answers with their texts. */
  value: unknown
}
export type Flags = Record<string, FlagEntry>
type Named = { name: string }

/** Throws for a value that is no JSON. */
const toArray = (flags: Record<string, { value?: unknown }> = {}): FlagEntry[] =>
  Object.entries(flags).map(([code, { value }]) => ({ code, value: JSON.parse(String(value)) as unknown }))

/** The sets of print flags that the company keeps under a name. */
export const createPrintConfService = (server: Pick<ServerRequests, 'get' | 'put' | 'delete'>) => ({
  toArray,
  getPrintConfigurations: () => server.get<ResultCodeEnvelope & { content?: Option[] }>('printConfigurations'),
  getPrintConf: (parameters: Named) =>
    server.get<ResultCodeEnvelope & { content?: FlagEntry[] }>('printConf', parameters),
  /** Replaces a configuration of the same name. */
  patchPrintConf: (parameters: Named, flags?: FlagEntry[] | Record<string, { value?: unknown }>) =>
    server.put<ResultCodeEnvelope>('printConf', parameters, Array.isArray(flags) ? flags : toArray(flags)),
  deletePrintConf: (parameters: Named) => server.delete<ResultCodeEnvelope>('printConf', parameters),
})
