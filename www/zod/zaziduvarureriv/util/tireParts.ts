import type { Dvn } from '../model/records.ts'
import { tiresData } from '../model/tiresData.ts'

/** A tyre part for which no tyre is chosen yet. They come as a list or as the keys of a map. */
export function isTiresDvn(dvn: Dvn): boolean {
  const known: unknown = tiresData.tireDvnsWithNoData ?? {}
  return (Array.isArray(known) ? known : Object.keys(known as object)).some((tyre) => Number(tyre) === dvn)
}
