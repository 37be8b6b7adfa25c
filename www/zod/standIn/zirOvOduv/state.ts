/*
 * Keeps the shown group and the chosen polygon in one shared object and turns the group's parts
 * into a flat list of sides. The list is built anew from `state.group` at each call, so a changed
 * group needs no refresh, but a side kept from an earlier call can be outdated.
 */
import { message } from '../../global/zavInstance.ts'
import type { RequestData } from '../../global/requests.ts'
import type { Dvn, RepairCode, SelectablePart } from '../../zaziduvarureriv/model/records.ts'
import type { GroupRecord } from './records.ts'

export const state = {
  group: null as GroupRecord | null,
  /** The spot of the drawing whose parts are offered. */
  polygon: null as string | null,
}

export const element = <Found extends HTMLElement = HTMLElement>(name: string): Found =>
  document.getElementById(`component${name}`) as Found

/**
 * The value goes in through a function because `replace` would interpret a `$&` in a plain string.
 */
export const text = (key: string, value = ''): string =>
  message(`mervalo.lbl.component.${key}`).replace('{0}', () => value)

export const codeName = (code: RepairCode): string => message(`zozavarudu.lbl.repairCodes.short.${code}`) || code

export const ask = <Reply>(action: string, fields: RequestData = {}, global = true): Promise<Reply> =>
  zavInstance.ajaxCall<Reply>({ componentName: 'standIn.zirOvOduv', action, ...fields }, { global })

/** A part, or one side of a pair. */
export interface Side {
  part: SelectablePart
  dvn: Dvn
  name: string
  codes: RepairCode[]
  isRight: boolean
  polygon: string | undefined
}

/** Those of the group that is shown. */
export const sides = (): Side[] =>
  (state.group?.parts ?? []).flatMap((part) => {
    // "Wing left@Wing right" names both sides; without an "@" the right side takes the left name.
    const [left = '', right = left] = (part.desc ?? '').split('@')
    return [
      { dvn: !part.hideLeft && part.dvnLeft, name: left, codes: part.rcsLeft ?? [], isRight: false },
      { dvn: !part.hideRight && part.dvnRight, name: right, codes: part.rcsRight ?? [], isRight: true },
    ].flatMap(({ dvn, ...side }) => (dvn ? { ...side, part, dvn, polygon: state.group!.positions[dvn]?.[0] } : []))
  })

/**
 * Takes the number as text too; what isn't a number becomes NaN and finds nothing.
 */
export const sideOf = (dvn: unknown): Side | undefined => sides().find((side) => side.dvn === Number(dvn))
