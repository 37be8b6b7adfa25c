/**
 * The module registry: finds the file of a module id, loads it once, and lets modules reach each other at the moment of a
 * call. Modules here need each other in circles, so none of them imports another one's object at load time.
 *
 * `zod.util.inputHelper` is the export `inputHelper` of `zaziduvarureriv/util/inputHelper.ts`. A module makes itself known
 * to the type checker where it is defined:
 *
 *     declare module '../../modules.ts' {
 *       interface Modules { 'zod.util.inputHelper': typeof inputHelper }
 *     }
 */
import { reportFailure } from './global/reportFailure.ts'

// oxlint-disable-next-line typescript/no-empty-object-type -- filled by the modules themselves
export interface Modules {}
export type ModuleId = keyof Modules

/** What follows the given beginning in the ids of modules. */
type NameAfter<Beginning extends string, Id = ModuleId> = Id extends `${Beginning}${infer Name}` ? Name : never
export type PresenterName = NameAfter<'zod.presenter.'>
export type DetailPanelName = NameAfter<'zod.presenter.positionDetails.'>

type ModuleFile = Record<string, unknown>

/** Folders below these hold the parts of one module, named after it, and are left out. */
const files = import.meta.glob<ModuleFile>([
  './zaziduvarureriv/{components,controller,dialog,enum,model,page,presenter,util,view}/*.ts',
  './zaziduvarureriv/{dialog/italia,presenter/positionDetails}/*.ts',
  './zaziduvarureriv/dialog/italiaPartSelection/tab.ts',
  './zaziduvarureriv/older/{components,controller,model,view}/*.ts',
  './zaziduvarureriv/main.ts',
  './calcResult/{dialog,model,util}/*.ts',
  './mervalo/*.ts',
  './mervalo/costrates/*.ts',
  '!./**/*.test.ts',
])

/** How an id begins, and a folder in which the rest of it is a path. */
const folders = [
  ['zod.', './zaziduvarureriv/'],
  ['zod.', './zaziduvarureriv/older/'],
  ['calcResult.', './calcResult/'],
  ['vehicleRepair.costRates.', './mervalo/costrates/'],
  ['vehicleRepair.', './mervalo/'],
] as const

const ready = new Map<string, unknown>()
const loading = new Map<string, Promise<unknown>>()

const fileOf = (id: string): (() => Promise<ModuleFile>) | undefined =>
  folders
    .filter(([beginning]) => id.startsWith(beginning))
    .map(([beginning, folder]) => files[`${folder}${id.slice(beginning.length).replaceAll('.', '/')}.ts`])
    .find(Boolean)

/** Whether a name that was read from markup or came from the server is that of a module which can be loaded. */
export const isModuleId = (name: string): name is ModuleId => ready.has(name) || fileOf(name) !== undefined

/** Loads a module that markup or a table names, for a caller who knows it by its role alone. Rejects for a missing one. */
export function loadByName(id: ModuleId): Promise<unknown> {
  if (ready.has(id)) return Promise.resolve(ready.get(id))
  const pending = loading.get(id)
  if (pending) return pending
  const request = importModule(id)
    .then((module) => {
      // A test may have put its own module in place meanwhile.
      if (!ready.has(id)) ready.set(id, module)
      return ready.get(id)
    })
    .finally(() => loading.delete(id))
  loading.set(id, request)
  return request
}

/** Goes on with a module for the user: at once when it is loaded. */
export function withModule<Id extends ModuleId>(id: Id, go: (module: Modules[Id]) => void): void {
  if (ready.has(id)) go(use(id))
  else load(id).then(go).catch(reportFailure)
}

async function importModule(id: string): Promise<unknown> {
  const open = fileOf(id)
  if (!open) throw new Error(`Unknown module ${id}`)
  const file = await open()
  const name = id.slice(id.lastIndexOf('.') + 1)
  if (!(name in file)) throw new Error(`Module ${id} does not export ${name}`)
  return file[name]
}

export function load<Id extends ModuleId>(id: Id): Promise<Modules[Id]> {
  return loadByName(id) as Promise<Modules[Id]>
}

export async function loadAll(ids: readonly ModuleId[]): Promise<void> {
  await Promise.all(ids.map((id) => loadByName(id)))
}

/** Fetches the files of modules, by their path below this folder. The modules don't count as loaded by that. */
export async function fetchFiles(isWanted: (path: string) => boolean): Promise<void> {
  await Promise.all(Object.entries(files).map(([path, open]) => isWanted(path.slice('./'.length)) && open()))
}

/** The module when it is loaded; never loads it. */
export function loaded<Id extends ModuleId>(id: Id): Modules[Id] | undefined {
  return ready.get(id) as Modules[Id] | undefined
}

/** A module that is loaded before anybody can get here, because the start loads it or the caller did. */
export function use<Id extends ModuleId>(id: Id): Modules[Id] {
  if (!ready.has(id)) throw new Error(`Module ${id} is not loaded yet`)
  return ready.get(id) as Modules[Id]
}

/** Puts a module in place without its file: a stand-in in a test, or an object that the start itself makes. */
export function provide<Id extends ModuleId>(id: Id, module: Partial<Modules[Id]>): void {
  ready.set(id, module)
}

/** Forgets every loaded module, so that the next test starts afresh. */
export function forgetModules(): void {
  ready.clear()
}
