import type { Handlers } from '../handler.ts'
import { joinTables } from '../joinTables.ts'
import { calculationHandlers } from './cases/calculations.ts'
import { lockHandlers } from './cases/locks.ts'
import { recordHandlers } from './cases/record.ts'

/** What the server answers about cases and what belongs to them. */
export const caseHandlers: Handlers = joinTables<Handlers>(recordHandlers, lockHandlers, calculationHandlers)
