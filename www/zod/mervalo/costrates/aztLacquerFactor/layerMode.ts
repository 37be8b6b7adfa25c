/** Paint of three or four coats can be built up in several ways. */
import { labelsIn, setLabelMandatory } from '../base/events/fieldState.ts'
import type { Descriptor, FactorTab, LacquerModel } from '../costratesBase.ts'

/** `name` is the property of the choice, and also that of the model's list of the types which have it. */
const groups = [
  { name: 'threeLayerLacquerMode', stem: 'azt3LayerPaintOption', modes: [0, 1] },
  { name: 'fourLayerLacquerMode', stem: 'azt4LayerPaintOption', modes: [0, 1, 2] },
] as const

const rowIds = groups.map(({ stem }) => `${stem}1`)
const noMode = -1

/** One row with all options, or none. */
export function get3or4LayerModeElements(type: string, model: LacquerModel): Descriptor[] {
  const group = groups.find(({ name }) => model[name]?.some((code) => String(code) === type))
  if (!group) return []
  const { name, stem, modes } = group
  const [first, ...appendices] = modes.map((mode): Descriptor => ({
    id: `${stem}${mode + 1}`,
    type: 'radio',
    name,
    mode,
    msgKey: `${stem}_${mode + 1}`,
  }))
  return [{ ...first!, appendices }]
}

/** A chosen radio marks its row as mandatory, but in this one there is nothing to fill in. */
function keepUnmarked(tab: FactorTab): void {
  for (const row of rowIds.map((id) => tab.row(id)))
    row?.addEventListener('click', () => setLabelMandatory(labelsIn(row), false))
}

export function wireLayerMode(tab: FactorTab, model: LacquerModel): void {
  const type = tab.field('type')
  keepUnmarked(tab)
  // Only the first drawing takes a missing choice for the first option.
  for (const { name } of groups) tab.factor[name] ??= noMode
  type?.addEventListener('change', () => {
    tab.removeRows(rowIds)
    tab.addRows(tab.row('type')!, get3or4LayerModeElements(type.value, model))
    keepUnmarked(tab)
  })
}
