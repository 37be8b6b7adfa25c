/*
 * Keeps named sets of print flags for each client. Every request starts from the entries whose
 * clientId is that of the session, so the same name can exist for several clients without mixing.
 * Reading, saving and deleting find an entry by its exact name, while the id serves as its key in
 * the store.
 */
import { randomUUID } from 'node:crypto'
import { ok, Refusal, type Call, type Handlers } from '../../handler.ts'
import type { PrintConfiguration } from '../../samples/printConfigurations.ts'

const configurations = ({ world }: Call) => world.store.collection<PrintConfiguration>('printConfiguration')
const ownOnes = (call: Call): PrintConfiguration[] =>
  configurations(call)
    .all()
    .filter(({ clientId }) => clientId === call.session.clientId)

/**
 * A name of blanks alone is refused, but an accepted one is returned untrimmed, so blanks around
 * it count when names are compared.
 */
function nameIn({ query }: Call): string {
  if (!query.name?.trim()) throw new Refusal(400, { resultCode: 'NameMissing' })
  return query.name
}

function named(call: Call): PrintConfiguration | undefined {
  const wanted = nameIn(call)
  return ownOnes(call).find(({ name }) => name === wanted)
}

export const printConfigurationHandlers: Handlers = {
  printConfigurations: {
    GET: (call) => {
      const entries = ownOnes(call).map(({ id, name }) => ({ code: id, value: name }))
      return ok({ content: entries.toSorted((a, b) => a.value.localeCompare(b.value)) })
    },
  },
  printConf: {
    GET: (call) => {
      const flags = named(call)?.flags
      if (!flags) throw new Refusal(404, { resultCode: 'PrintConfigurationNotFound' })
      return ok({ content: Object.entries(flags).map(([code, value]) => ({ code, value: String(value) })) })
    },
    PUT: (call) => {
      // Saving under a name that exists reuses its id and thereby overwrites the entry instead of
      // adding a second one.
      const id = named(call)?.id ?? randomUUID()
      const entries = call.body as { code: string; value: boolean | null }[]
      // The new flags replace the old set as a whole. If a code comes twice, its last value stays.
      const flags = Object.fromEntries(entries.map(({ code, value }) => [code, value]))
      configurations(call).set(id, { id, clientId: call.session.clientId!, name: nameIn(call), flags })
      return ok({})
    },
    // One that is gone already is no failure: the answer to the first try may have been lost.
    DELETE: (call) => {
      const found = named(call)
      if (found) configurations(call).delete(found.id)
      return ok({})
    },
  },
}
