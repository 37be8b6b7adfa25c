/*
 * Joins the state, the filling and the lookups of the positions into one object. The operations
 * are assigned onto `store` itself, so the functions that read `store` directly work on the same
 * data.
 */
import { dataHelper, type Fillable } from './dataHelper.ts'
import { initializePositions, resetData } from './positionsData/filling.ts'
import * as lookups from './positionsData/lookups.ts'
import { comparePositions } from './positionsData/order.ts'
import { store } from './positionsData/store.ts'

export { isSelected, type PositionsByCode } from './positionsData/store.ts'

/**
 * Every function exported by the lookups becomes a method under its own name.
 */
const operations = { resetData, initializePositions, comparePositions, ...lookups }

export type PositionsData = typeof store & typeof operations & Fillable

/** The repair positions of the opened calculation. Between two fillings only the positions controller writes here. */
export const positionsData: PositionsData = dataHelper.addInitializeData(
  Object.assign(store, operations),
  'initializePositions',
)

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.positionsData': PositionsData
  }
}
