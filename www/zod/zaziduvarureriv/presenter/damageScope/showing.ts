import { setMarkup } from '../../../global/markup.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { showAllRows } from './filtering.ts'
import { keepInput } from './keptInput.ts'
import { renewLacquerTable } from './tables.ts'
import { damageScope, type DamageScope } from './types.ts'

export const noEdits = () => ({
  fieldStates: {},
  modifiedPositions: {},
  errorPositions: [],
  selectedPositions: [],
})

/** The records that the tables show. A changed position gets a new one. */
let shown: readonly RepairPosition[] = []

/** Positions also change while another tab is selected. */
export function showChanges(): void {
  const { currentPositions } = positionsData
  const isUpToDate =
    currentPositions.length === shown.length && currentPositions.every((position, index) => position === shown[index])
  if (!isUpToDate) damageScope.updatePositions()
}

export const showing = {
  updatePositions() {
    const restoreInput = damageScope.displayed ? keepInput() : null
    Object.assign(damageScope, noEdits())
    if (!restoreInput) return
    setMarkup(damageScope.element!.querySelector('#zidAdDSFilter')!, damageScope.createFilterButtons())
    damageScope.showPositions()
    restoreInput()
    damageScope.updateButtons()
  },

  showPositions() {
    const element = damageScope.element!
    const { scrollTop } = element
    damageScope.rowContexts = {}
    renewLacquerTable()
    damageScope.updateFilteredPositions()
    shown = [...positionsData.currentPositions]
    // Every input has to be on the page once to be set up.
    showAllRows()
    damageScope.updateHailMethod()
    inputHelper.addInputHelpers(element, true)
    damageScope.initTableFields()
    damageScope.updateAllTableVisibilities()
    element.scrollTop = scrollTop
  },
} satisfies Partial<DamageScope>
