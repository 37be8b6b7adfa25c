/*
 * Builds the panel in which one repair position is edited, by combining groups of methods from
 * several modules on one prototype. The constructor stores its arguments, completes them from the
 * models, draws the contents and finally sets the selection. The groups work together through the
 * fields of the panel, above all the position, the copies by repair code and the part. Missing
 * work values are written straight into the position that was passed in.
 */
import '../../css/details.css'
import { isSelected } from '../../controller/positionsController/workingCopies.ts'
import { firstWorkLevel, isAustriaWindshield } from '../../model/commonFieldData/parts.ts'
import { configurationData } from '../../model/configurationData.ts'
import { positionsData } from '../../model/positionsData.ts'
import type { Maybe } from '../../model/records.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { vehicleDependentData } from '../../model/vehicleDependentData.ts'
import { blocks } from './commonPosDetails/blocks.ts'
import { cavityUndercoat } from './commonPosDetails/cavityUndercoat.ts'
import { contents, initContents } from './commonPosDetails/contents.ts'
import { damageSelection } from './commonPosDetails/damageSelection.ts'
import { dents } from './commonPosDetails/dents.ts'
import { lookUps } from './commonPosDetails/lookUps.ts'
import { processInfo } from './commonPosDetails/processInfo.ts'
import { selection } from './commonPosDetails/selection.ts'
import { title } from './commonPosDetails/title.ts'
import type { CommonPosDetails, PanelArguments, PositionDetailPanel as Panel } from './commonPosDetails/types.ts'
import { wear } from './commonPosDetails/wear.ts'

/**
 * If two groups had a member of the same name, the later one would win. `satisfies` checks each
 * member against the panel's type.
 */
const members = {
  ...title,
  ...selection,
  ...contents,
  ...blocks,
  ...wear,
  ...damageSelection,
  ...dents,
  ...cavityUndercoat,
  ...lookUps,
  ...processInfo,
} satisfies Partial<Panel>

/**
 * Arguments of the caller take precedence; the models only fill gaps. A number without a known
 * part makes the paint type "unknown", but 0 does not, and null ends the method at once.
 */
function initMembersFromPosition(panel: Panel): void {
  const dvn = panel.position.processNumber ?? null
  if (dvn === null) return
  panel.positionsByRc ??= positionsData.positionsByProcessNumber[dvn]
  panel.part ??= selectablePartsData.partsByDvn[dvn]
  if (panel.part) panel.lacquerPartType = panel.part.lacquerPartType
  else if (dvn) panel.lacquerPartType = 'unknown'
}

const bodywork = 2
/**
 * Null, undefined and -1 all count as unset, whereas 0 is a value to keep.
 */
const isUnset = (value: Maybe<number>): boolean => (value ?? -1) === -1

/** A repair by damage type starts with a work level and a work type. */
function initAustriaWindshield(panel: Panel): void {
  const { position } = panel
  if (position.repairCode !== '/') return
  const context = { pos: position, vehicleDependentData }
  panel.isAustriaWindshield = isAustriaWindshield(context)
  if (isUnset(position.workLevel)) position.workLevel = firstWorkLevel(context)
  if (isUnset(position.workType)) position.workType = bodywork
}

/** A panel that may not change anything is shown deselected. */
function initSelection(panel: Panel): void {
  const mayChange = !configurationData.readOnly && !panel.hasWarnings()
  panel.setSelected(mayChange && isSelected(panel.position))
}

class PositionDetailPanel {
  readonly type = 'default'

  constructor(...given: PanelArguments) {
    const [element, position, positionsByRc, part, inputPrefix, withTitle, dialogInstance] = given
    // `Object.assign` returns this very instance, so `panel` and `this` are one object.
    const panel: Panel = Object.assign(this as unknown as Panel, {
      element,
      position,
      positionsByRc,
      part,
      inputPrefix,
      withTitle: withTitle ?? true,
      dialogInstance,
      selected: false,
      isAustriaWindshield: false,
      lacquerAdded: false,
      chapterOpen: false,
    })
    // The order matters: the contents depend on the part and on the windscreen flag, and the
    // selection locks or releases inputs that must exist by then.
    initMembersFromPosition(panel)
    initAustriaWindshield(panel)
    initContents(panel)
    initSelection(panel)
    panel.resize()
  }
}
// Has to run before the first panel is created, because the constructor already calls these
// methods.
Object.assign(PositionDetailPanel.prototype, members)

/** The panel for the ordinary repair codes, of parts and of lines that the user describes. */
export const commonPosDetails: CommonPosDetails = {
  getInstance: (...panel) => new PositionDetailPanel(...panel) as unknown as Panel,
}
