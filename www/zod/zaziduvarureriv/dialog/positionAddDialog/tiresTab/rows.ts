/*
 * Defines the three rows of the tyre table with their wheels, and the helpers that name rows,
 * wheels and tyres and find their elements by ids ending in the codes given here.
 */
import { message } from '../../../../global/zavInstance.ts'
import { safetyOf, type Tire } from '../../../model/addDialogData.ts'

export interface Wheel {
  /** In `tiresData.dvnPos`. */
  key: string
  /** Ends the ids of its inputs. */
  suffix: string
  side?: 'left' | 'right'
}

export interface TireRow {
  /** Ends the ids of its inputs. */
  code: string
  axle: number
  wheels: Wheel[]
}

/**
 * Codes count from 1 and axles from 0: pair('1', 0) gives the keys LO_0 and RO_0 and the suffixes
 * 1l and 1r.
 */
const pair = (code: string, axle: number): TireRow => ({
  code,
  axle,
  wheels: [
    { key: `LO_${axle}`, suffix: `${code}l`, side: 'left' },
    { key: `RO_${axle}`, suffix: `${code}r`, side: 'right' },
  ],
})

export const tireRows: TireRow[] = [
  pair('1', 0),
  pair('2', 1),
  { code: 'R', axle: 100, wheels: [{ key: 'LO_100', suffix: 'R' }] },
]

export const tireCodes = ['E', 'R', 'W', 'P']

export const labelOf = ({ code }: TireRow): string =>
  code === 'R' ? message('vehicleSelection.lbl.tireSpareIsEmergencyWheel') : code

/** "Axle 1 left" */
export const placeOf = (row: TireRow, wheel?: Wheel): string =>
  [
    row.code !== 'R' && message('vehicleSelection.lbl.axle'),
    labelOf(row),
    wheel?.side && message(`zozavarudu.lbl.${wheel.side}`),
  ]
    .filter(Boolean)
    .join(' ')

export const describeTire = (tire: Tire): string =>
  [tire.size, [tire.loadRate, tire.loadRate2].filter(Boolean).join('/'), tire.speed, safetyOf(tire), tire.type]
    .filter(Boolean)
    .join(' ')

/**
 * The cast hides that the result is null when no such element is in the page.
 */
export const find = <E extends HTMLElement = HTMLInputElement>(id: string): E => document.getElementById(id) as E
