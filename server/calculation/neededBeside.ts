import type { Text } from '../language.ts'
import type { Contract } from '../offlineService/contract.ts'
import { isOwnWork } from './catalogue.ts'
import type { Costs } from './costs.ts'
import { missingAdhesive } from './glass.ts'
import { missingBalancing } from './tyres.ts'

/** What new parts need while nobody has entered it. Work that the catalogue offers with them has a row of its own in the result. */
export const missingBeside = (costs: Pick<Costs, 'lines'>, contract: Contract): Text[] =>
  contract.positions.some(isOwnWork) ? [] : [...missingAdhesive(contract), ...missingBalancing(costs)]
