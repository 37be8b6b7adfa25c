/**
 * Puts the files of `www/zod/` into the chunks that `bundles.ts` names. The registry alone would make one of each module. The app's start
 * is one chunk, too.
 */
import type { Rolldown } from 'vite'
import { bundleOf, bundles, isOuterPanel } from '../www/zod/bundles.ts'

type Graph = Pick<Rolldown.ChunkingContext, 'getModuleInfo'>

/** Below `www/zod/`; empty for other files. */
export const pathOf = (id: string): string => /\/www\/zod\/(.*)/.exec(id)?.[1] ?? ''

/** The file and all that it imports at load time, or all that import it, however indirectly. */
function follow(id: string, graph: Graph, direction: 'importedIds' | 'importers'): string[] {
  const found = new Set([id])
  for (const next of found) for (const other of graph.getModuleInfo(next)?.[direction] ?? []) found.add(other)
  return [...found]
}

/** A file that brings a library, and what serves only such files, loads when it is first needed. */
function goesWithLibrary(id: string, graph: Graph, asking: readonly string[] = []): boolean {
  if (follow(id, graph, 'importedIds').some((other) => other.includes('/node_modules/'))) return true
  const { importers, dynamicImporters } = graph.getModuleInfo(id)!
  if (importers.length === 0 || dynamicImporters.length > 0 || asking.includes(id)) return false
  return importers.every((importer) => goesWithLibrary(importer, graph, [...asking, id]))
}

const isOfPartSelection = (id: string): boolean => pathOf(id).startsWith('zaziduvarureriv/')

/** The panels that the phone's first picture waits for. They bring libraries, and would else be a dozen small chunks. */
const servesOuterPanels = (id: string, graph: Graph): boolean =>
  isOfPartSelection(id) && follow(id, graph, 'importers').some((user) => isOuterPanel(pathOf(user)))

/** Null leaves the file to the bundler. */
export function chunkOf(id: string, graph: Graph): string | null {
  const own = bundleOf(pathOf(id))
  if (!own) return null
  if (goesWithLibrary(id, graph)) return servesOuterPanels(id, graph) ? 'results' : null
  if (!isOfPartSelection(id)) return own.name
  // What an earlier bundle imports joins it: chunks that need each other would run in the wrong order.
  const users = follow(id, graph, 'importers')
    .filter((user) => !goesWithLibrary(user, graph))
    .map((user) => bundleOf(pathOf(user)))
  return bundles.find((bundle) => users.includes(bundle))!.name
}

/** What a page loads, at its start or ever. */
function filesOf(page: string, graph: Graph, ever: boolean): Set<string> {
  const found = new Set([page])
  for (const next of found) {
    const info = graph.getModuleInfo(next)
    for (const id of info?.importedIds ?? []) found.add(id)
    if (ever) for (const id of info?.dynamicallyImportedIds ?? []) found.add(id)
  }
  return found
}

/**
 * Joins what the app loads at its start and no other page ever needs. The bundler would make a chunk of each file that a later page of the
 * app needs too: forty requests, for which a slow line has to wait.
 */
export function startOf(page: string, otherPages: readonly string[]): (id: string, graph: Graph) => string | null {
  let own: Set<string> | undefined
  function findOwn(graph: Graph): Set<string> {
    const shared = new Set(otherPages.flatMap((other) => [...filesOf(other, graph, true)]))
    return new Set([...filesOf(page, graph, false)].filter((id) => !shared.has(id)))
  }
  return (id, graph) => ((own ??= findOwn(graph)).has(id) ? 'start' : null)
}
