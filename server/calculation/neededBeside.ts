import type { Text } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { isOwnWork } from './catalogue.ts'
import type { Costs } from './costs.ts'
import { isSplinterRemoval, missingAdhesive, missingSplinterRemoval } from './glass.ts'
import { missingBalancing } from './tyres.ts'

/** What somebody has described in his own words can stand for any work. Of the splinters everybody knows that it does not. */
export const hasOwnWork = ({ positions }: Contract): boolean =>
  positions.some((position) => isOwnWork(position) && !isSplinterRemoval(position))

/** What new parts need while nobody has entered it. Work that the catalogue offers with them has a row of its own in the result. */
export const missingBeside = (costs: Pick<Costs, 'lines'>, contract: Contract): Text[] =>
  hasOwnWork(contract)
    ? []
    : [...missingAdhesive(contract), ...missingSplinterRemoval(costs, contract), ...missingBalancing(costs)]
