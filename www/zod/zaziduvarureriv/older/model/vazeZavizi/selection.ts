/** Which services the chosen parts call for, and which parts the chosen services bring. A DVN is compared as text. */
import type { Id, ProcessedDvn, Selection, ServiceWithDvns, StoredService } from './records.ts'

type Maybe<Value> = Value | null | undefined

const dvnsOf = ({ dvns }: ServiceWithDvns): string[] => dvns.map(({ dvnExternalId }) => String(dvnExternalId))

export const inDvnsArray = (dvnsArray: readonly { id: Id }[], id: Id): boolean =>
  dvnsArray.some((entry) => String(entry.id) === String(id))

export function countDvns(graphicalSelection: Maybe<Id[]>, services: Maybe<ServiceWithDvns[]>): ProcessedDvn[] {
  if (!graphicalSelection || !services) return []
  const offered = services.flatMap(dvnsOf)
  return graphicalSelection.map((id) => ({ id, num: offered.filter((dvn) => dvn === String(id)).length || -1 }))
}

/** Adds to the selection, in place, every service whose DVNs are all among the given ones. */
export function checkDvnsSelected(
  servicesWithDvns: ServiceWithDvns[],
  processedDvns: Maybe<readonly { id: Id }[]>,
  servicesSelectedByUser?: Maybe<ServiceWithDvns[]>,
): ServiceWithDvns[] {
  const selection = servicesSelectedByUser ?? []
  if (!processedDvns?.length) return selection
  for (const entry of servicesWithDvns)
    if (!selection.includes(entry) && dvnsOf(entry).every((dvn) => inDvnsArray(processedDvns, dvn)))
      selection.push(entry)
  return selection
}

/** A new list without the DVNs that no other service needs. The entries are the same, so their lowered counts show in both. */
export function withoutService(processedDvns: ProcessedDvn[], entry: ServiceWithDvns): ProcessedDvn[] {
  const kept = new Set(processedDvns)
  for (const dvn of dvnsOf(entry))
    for (const processed of processedDvns.filter(({ id }) => String(id) === dvn)) {
      if (processed.num === 1) kept.delete(processed)
      else processed.num -= 1
    }
  return [...kept]
}

/** Those of the graphical selection, then what the services add. */
export function allDvnsOf({ servicesSelectedByUser, processedDvns }: Selection): string[] {
  const own = processedDvns.map(({ id }) => String(id))
  return [...own, ...new Set(servicesSelectedByUser.flatMap(dvnsOf).filter((dvn) => !own.includes(dvn)))]
}

export const storedSelectionOf = (selection: ServiceWithDvns[]): StoredService[] =>
  selection.map(({ service, dvns }) => ({ id: service.id, dvn: dvns.map(({ dvnExternalId }) => dvnExternalId) }))
