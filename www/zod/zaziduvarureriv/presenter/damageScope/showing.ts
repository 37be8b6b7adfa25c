import { setMarkup } from '../../../global/markup.ts'
import { describeAlternatives } from '../../model/chosenAlternative.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { RepairPosition } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { inputHelper } from '../../util/inputHelper.ts'
import { showNewRows } from './filtering.ts'
import { keepInput } from './keptInput.ts'
import { renewLacquerTable } from './tables.ts'
import { damageScope, type DamageScope } from './types.ts'

export const noEdits = () => ({
  fieldStates: {},
  modifiedPositions: {},
  errorPositions: [],
  selectedPositions: [],
})

/** The records that the tables show. A changed position gets a new one; what the Italian result has in its place comes apart. */
let shown: readonly RepairPosition[] = []
let shownBeside = ''

/** The catalogue's numbers and prices go by the equipment, for which the user is asked on the way to the result. */
function describeParts(): string {
  const parts = positionsData.currentPositions.map(({ processNumber }) => {
    const { partNoLeft, partNoRight, priceLeft, priceRight } = selectablePartsData.partsByDvn[processNumber!] ?? {}
    return [partNoLeft, partNoRight, priceLeft, priceRight]
  })
  return JSON.stringify(parts)
}

/** What else the rows show. */
const describeRest = (): string =>
  JSON.stringify(positionsData.italiaOverwrites ?? []) + describeAlternatives() + describeParts()

/** Positions also change while another tab is selected. */
export function showChanges(): void {
  const { currentPositions } = positionsData
  const isUpToDate =
    currentPositions.length === shown.length &&
    currentPositions.every((position, index) => position === shown[index]) &&
    describeRest() === shownBeside
  if (!isUpToDate) damageScope.updatePositions()
}

let isReporting = false

/** Tells the others of saved input, often on the way to another tab. So the tables are drawn anew afterwards, if they are still seen. */
export function reportInput(report: () => void): void {
  isReporting = true
  try {
    report()
  } finally {
    isReporting = false
  }
  queueMicrotask(() => {
    if (damageScope.element?.checkVisibility()) showChanges()
  })
}

export const showing = {
  updatePositions() {
    if (isReporting) return
    const restoreInput = damageScope.displayed ? keepInput() : null
    Object.assign(damageScope, noEdits())
    if (!restoreInput) return
    const filterBar = damageScope.element!.querySelector('#zidAdDSFilter')!
    setMarkup(filterBar, damageScope.createFilterButtons())
    damageScope.showPositions()
    restoreInput()
    damageScope.updateButtons()
  },

  showPositions() {
    const element = damageScope.element!
    const { scrollTop } = element
    damageScope.rowContexts = {}
    // While nothing is seen, nothing is laid out.
    for (const table of element.querySelectorAll<HTMLElement>('[id$="TableContainer"]')) table.hidden = true
    renewLacquerTable()
    damageScope.updateFilteredPositions()
    shown = [...positionsData.currentPositions]
    shownBeside = describeRest()
    // Every input has to be on the page once to be set up.
    showNewRows()
    damageScope.updateHailMethod()
    for (const table of element.querySelectorAll('table')) inputHelper.addInputHelpers(table, true)
    damageScope.initTableFields()
    damageScope.updateAllTableVisibilities()
    element.scrollTop = scrollTop
  },
} satisfies Partial<DamageScope>
