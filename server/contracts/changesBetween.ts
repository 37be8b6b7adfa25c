import { isDeepStrictEqual } from 'node:util'

/** The members of `now` that differ from those of `old`. */
export function changesBetween<Members extends object>(old: Partial<Members>, now: Members): Partial<Members> {
  const names = Object.keys(now) as (keyof Members)[]
  const changed = names.filter((name) => !isDeepStrictEqual(old[name], now[name]))
  return Object.fromEntries(changed.map((name) => [name, now[name]])) as Partial<Members>
}
