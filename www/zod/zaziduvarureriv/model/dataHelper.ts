/**
 * What all data beans share. A bean is one module-wide record: its members carry default values, a server record fills them,
 * and everybody reads and writes them directly.
 */
type Operation = (...args: never[]) => unknown
type OperationName<Bean> = { [Name in keyof Bean]: Bean[Name] extends Operation ? Name : never }[keyof Bean] & string
type Members = Record<string, unknown>

export interface Fillable {
  /** Takes over the members of a server record that the bean declares; lists and records are shared with it, not copied. */
  initializeData(record: object): void
  /**
   * Puts the bean back to the state it was made in. On the phone the beans outlive a contract, and a record that lacks a member
   * would leave the value of the contract before.
   */
  resetToDefaults(): void
}

export type Tracked<Source> = Source & {
  /** Raised by every write that changes a value. */
  modified: boolean
  /** The values as a plain record, without those that are null. */
  toSimpleObject(): Source
}

const untracked = new Set(['internalState', 'internalId'])
const isOperation = (value: unknown): value is Operation => typeof value === 'function'
const valuesOf = (members: Members): Members =>
  Object.fromEntries(Object.entries(members).filter(([, value]) => !isOperation(value)))

/** A copy of the source that notices its changes. Each value is held under its name with a leading "_". */
function addModificationCheck<Source extends object>(source: Source): Tracked<Source> {
  const members: Members = { modified: false }
  const names: string[] = []
  for (const [name, value] of Object.entries(source)) {
    if (name === 'modified') continue
    if (isOperation(value) || untracked.has(name)) {
      members[name] = value
      continue
    }
    const store = `_${name}`
    names.push(name)
    members[store] = value
    Object.defineProperty(members, name, {
      get: () => members[store],
      set(changed: unknown) {
        // Inputs give texts where records hold numbers, and null stands for a missing value: neither is a change.
        // oxlint-disable-next-line eqeqeq
        if (changed == members[store]) return
        members[store] = changed
        members.modified = true
      },
    })
  }
  members.toSimpleObject = (): Members => {
    const values = names.map((name) => [name, members[`_${name}`]])
    const identity = [...untracked].map((name) => [name, members[name]])
    return Object.fromEntries(
      [...values, ...identity].filter(([, value]) => value !== null && value !== undefined && !isOperation(value)),
    )
  }
  return members as Tracked<Source>
}

/** Gives a record that is filled through operations of its own only `resetToDefaults`. */
function addReset<Bean extends object>(
  bean: Bean,
  settle: () => void = () => {},
): Pick<Fillable, 'resetToDefaults'> & Bean {
  const members = bean as Members
  const defaults = structuredClone(valuesOf(members))
  members.resetToDefaults = () => {
    for (const name of Object.keys(valuesOf(members))) if (!Object.hasOwn(defaults, name)) delete members[name]
    Object.assign(members, structuredClone(defaults))
    settle()
  }
  return bean as Pick<Fillable, 'resetToDefaults'> & Bean
}

/** Gives the bean `initializeData` and `resetToDefaults`; both end with the named operation, which rebuilds what is derived. */
function addInitializeData<Bean extends object>(bean: Bean, postInit?: OperationName<Bean>): Bean & Fillable {
  const members = bean as Members
  const settle = () => {
    if (Object.hasOwn(members, 'modified')) members.modified = false
    if (postInit) (members[postInit] as () => void)()
  }
  members.initializeData = (record: object) => {
    for (const [name, value] of Object.entries(record)) {
      if (isOperation(value)) continue
      const store = `_${name}`
      if (Object.hasOwn(members, store)) members[store] = value
      else if (Object.hasOwn(members, name) && !isOperation(members[name])) members[name] = value
      else console.warn(`Variable ${name} not defined in data bean!`)
    }
    settle()
  }
  return addReset(bean, settle) as Bean & Fillable
}

export const dataHelper = { addModificationCheck, addInitializeData, addReset }

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.dataHelper': typeof dataHelper
  }
}
