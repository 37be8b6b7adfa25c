import { dataHelper } from '../../zaziduvarureriv/model/dataHelper.ts'

/** The beans of a result follow the rules of the part selection's. */
export { dataHelper }

declare module '../../modules.ts' {
  interface Modules {
    'calcResult.model.dataHelper': typeof dataHelper
  }
}
