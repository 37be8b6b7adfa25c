/** The fields of a position that change no amount. Their forms say so, since a user expects more of them. */
import type { IdleField } from '../../www/zod/zaziduvarureriv/model/configurationData.ts'
import { isItalian } from '../calculation/calculate.ts'
import type { Contract } from '../contracts/contract.ts'

const always: IdleField[] = [
  // Nobody says what these add to the paint of CZ and Cesvimap.
  { field: 'lacquerSurfaceCz' },
  { field: 'lacquerScratchLengthCz' },
  { field: 'lacquerFinishCzReplace' },
  { field: 'lacquerFinishCzOverhaul' },
  { field: 'lacquerFinishCesvi' },
  { field: 'lacquerDifficultyCesvi' },
  // Paint on a line without a part costs the time and material that are entered for it.
  { field: 'amount', repairCodes: 'LM', isWithoutPart: true },
]

/** A trade has one wage there, and removal and refitting that of the body work. */
const inItaly: IdleField[] = [{ field: 'workLevel' }, { field: 'workType', repairCodes: 'A' }]

export const idleFieldsOf = (contract: Contract): IdleField[] =>
  isItalian(contract) ? [...always, ...inItaly] : always
