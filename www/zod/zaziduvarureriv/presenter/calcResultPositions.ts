import { dialogs } from './calcResultPositions/dialogs.ts'
import { panel } from './calcResultPositions/panel.ts'
import { calcResultPositions, emptyTable, type CalcResultPositions } from './calcResultPositions/types.ts'

Object.assign(calcResultPositions, {
  element: null!,
  currentContent: '',
  table: emptyTable(),
  ...panel,
  ...dialogs,
} satisfies CalcResultPositions)

/** The positions of the calculation result, in the side bar or in the band below the drawing. */
export { calcResultPositions }

declare module '../../modules.ts' {
  interface Modules {
    'zod.presenter.calcResultPositions': CalcResultPositions
  }
}
