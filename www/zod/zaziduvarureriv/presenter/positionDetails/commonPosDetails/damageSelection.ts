/*
 * Lets the user say whether a damage is general, in plastic or in glass, through three tabs, and
 * derives time, price and paint from the counts entered there. `createDamageSelection` picks the
 * lacquer position and draws the tabs, `startDamageSelection` opens the fitting tab and adds the
 * events, and `submitDamageSelection` stores the type with its counts. In between, the inputs on
 * the page hold the state. A lacquer position joins `positionsByRc` while the plastic tab is
 * active, and `lacquerAdded` records that it came that way.
 */
import { markup, type Markup } from '../../../../global/markup.ts'
import { activeTab, createTabs, startTabs } from '../../../../global/tabs.ts'
import { message } from '../../../../global/zavInstance.ts'
import { use } from '../../../../modules.ts'
import { comeWithDamage } from '../../../controller/positionsController/automaticPaint.ts'
import { isSelected } from '../../../controller/positionsController/workingCopies.ts'
import { activityRelatedData } from '../../../model/activityRelatedData.ts'
import { inputOf, typeInto } from '../../../model/commonFieldData/form.ts'
import { isPlastic } from '../../../model/commonFieldData/lacquerScales.ts'
import { hasLevels } from '../../../model/commonFieldData/paintScalesFormula.ts'
import { totalTime } from '../../../model/commonFieldData/workTimeKinds.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { Maybe, RepairPosition, SelectablePart } from '../../../model/records.ts'
import { vehicleDependentData } from '../../../model/vehicleDependentData.ts'
import { setLacquerSelected } from './lacquer.ts'
import type { DamageType, Members, PositionDetailPanel } from './types.ts'

const inputHelper = () => use('zod.util.inputHelper')
const formatting = () => use('zod.util.formattingHelper')

/** In the order of the tabs. */
const damageTypes: readonly DamageType[] = ['general', 'plastic', 'glass']

const hardship = 'zozavarudu.lbl.extendedPartSelection.plasticRepair.hardship'
const countLabel = 'zozavarudu.lbl.extendedPartSelection.plasticRepair.count'

/** The sizes of a damage in plastic; the factor of each stands under its level. */
const sizes = [
  { name: 'countLevelS', label: `${hardship}.small`, level: 1 },
  { name: 'countLevelM', label: `${hardship}.medium`, level: 2 },
  { name: 'countLevelL', label: `${hardship}.large`, level: 3 },
]

/**
 * `lacquerLevel` has to stay first, because `createLacquerFields` takes the first drawn field as
 * the level and puts the hint after it.
 */
const lacquerFields = ['lacquerLevel', 'length', 'width', 'measuresSelection']

/**
 * Gives null while the element isn't on the page; `plasticWorkOf` then counts 0 for that size.
 */
const selectOf = ({ inputPrefix }: PositionDetailPanel, name: string): HTMLSelectElement | null =>
  document.getElementById(inputPrefix + name) as HTMLSelectElement | null

/** What the chosen counts come to: texts as the inputs show them, and the level of the paint. */
function plasticWorkOf(panel: PositionDetailPanel): {
  hasDamage: boolean
  hours: string
  price: string
  level: number
} {
  const damages = sizes.map(({ name, level }) => ({
    count: Number(selectOf(panel, name)?.value) || 0,
    factor: configurationData.plasticRepairFactors[level],
  }))
  // A size without a configured factor adds 0. With 2 small damages at a `factorTime` of 0.5 and 1
  // large one at 1.5, the sum is 2 × 0.5 + 1 × 1.5 = 2.5.
  const total = (member: 'factorTime' | 'factorPrice') =>
    damages.reduce((sum, { count, factor }) => sum + count * (factor?.[member] ?? 0), 0)
  // The paint level is the highest among the sizes that have a count, not a sum. Without any
  // damage it is 0.
  return {
    hasDamage: damages.some(({ count }) => count > 0),
    hours: formatting().formatTimeUnits(total('factorTime'), false, 'hours', 'hours'),
    price: formatting().formatCurrency(total('factorPrice')),
    level: Math.max(...damages.map(({ count, factor }) => (count > 0 ? (factor?.lacquerLevel ?? 0) : 0))),
  }
}

/** Time and price that came from the damages in plastic go with that kind of damage, and come back with it. Typed ones stay. */
function followDamageType(panel: PositionDetailPanel): void {
  const form = { prefix: panel.inputPrefix }
  const [hours, price] = [inputOf(form, 'workTimeHours'), inputOf(form, 'price')]
  // Worked out from the selects, which keep their counts when the tab changes. That is how the
  // same texts can be recognised on leaving the plastic tab and written again on return.
  const work = plasticWorkOf(panel)
  if (!work.hasDamage) return
  if (panel.getRepairTypeFromTabSelection() === 'plastic') {
    // One filled input is enough to keep both, since it may have been typed.
    if (!hours?.value && !price?.value) panel.updatePlasticDamageCount()
  } else if (hours?.value === work.hours && price?.value === work.price) {
    // Reached only if both texts equal what the counts come to. When the user changed just the
    // price, the time stays as well.
    typeInto(form, 'workTimeHours', '')
    typeInto(form, 'price', '')
  }
}

const hint = (key: string): Markup => markup`<p class="zidAdInputHint">${message(key)}</p>`

/** Nothing for a position without part, and none where the user has the part lacquered in another way: that choice stays. */
function findLacquerPosition({ position, positionsByRc, part }: PositionDetailPanel): RepairPosition | undefined {
  if (!position.processNumber) return undefined
  const present = positionsByRc?.L
  // A lacquer position that is already selected is used as it is, with its own level.
  if (isSelected(present)) return present
  if (isSelected(positionsByRc?.M) || isSelected(positionsByRc?.C)) return undefined
  const controller = use('zod.controller.positionsController')
  // The new position isn't entered in `positionsByRc` here; `updateDamageSelectionType` does that
  // when the plastic tab is active.
  const created = controller.createNewDefaultPosition(part, position.processNumber, 'L', positionsByRc)
  // Other methods have no input for the level here, so the paint is that of a small repair from the start.
  const level = hasLevels(activityRelatedData.getLacquerMethod())
    ? 0
    : configurationData.plasticRepairFactors[1]?.lacquerLevel
  // `??` keeps a level of 0 and turns only a missing factor into null.
  return Object.assign(created, { lacquerLevel: level ?? null })
}

function createLacquerFields({ inputPrefix, lacquerPos, part, positionsByRc }: PositionDetailPanel): Markup | null {
  // Without a lacquer position the plastic tab ends after the counts and their hint.
  if (!lacquerPos) return null
  const draw = (name: string) =>
    inputHelper().createFieldHtml(name, inputPrefix, lacquerPos, {
      part,
      relatedPositions: positionsByRc,
      mandatory: name === 'lacquerLevel',
    })
  // Relies on the order of `lacquerFields`: the first is the level, the rest are the measures.
  const [level, ...measures] = lacquerFields.map(draw)
  return markup`<div class="zidAdExtSelSubTitle">${message('vehicleRepair.lbl.detail.lacquer')}</div>${level}${hint(
    'zozavarudu.lbl.extentOfDamage.lacquer.tip.info1',
  )}${measures}`
}

function createPlasticTab(panel: PositionDetailPanel): Markup {
  const { inputPrefix, position } = panel
  const { startInputRow, endInputRow, createPlasticDamageCount } = inputHelper()
  const counts = sizes.map(({ name, label }) =>
    createPlasticDamageCount(inputPrefix + name, label, { value: position[name] as Maybe<number> }),
  )
  const heading = markup`${startInputRow(`${inputPrefix}plasticCount`, hardship)}<span>${message(countLabel)}</span>${endInputRow()}`
  return markup`<div class="zidAdDamageCounts">${heading}${counts}</div>${hint(
    'zozavarudu.lbl.extentOfDamage.lacquer.tip.info',
  )}${createLacquerFields(panel)}`
}

/**
 * Compared as texts, so a `materialAttr` that is a number matches too.
 */
const plastics = ['8001', '8002', '8003', '8004']

function damageTypeOf(part: Maybe<SelectablePart>): DamageType {
  // Glass is tested first: a part with `glasAttr` `J` opens the glass tab even if its material is
  // listed in `plastics`.
  if (part?.glasAttr === 'J') return 'glass'
  return plastics.includes(String(part?.materialAttr)) || isPlastic(part?.lacquerPartType) ? 'plastic' : 'general'
}

export const damageSelection: Members<
  | 'createDamageSelection'
  | 'getRepairTypeFromTabSelection'
  | 'updateDamageSelectionType'
  | 'updatePlasticDamageCount'
  | 'updateWorkTimeAndPriceAustriaWindshield'
  | 'submitDamageSelection'
> = {
  createDamageSelection(mandatory) {
    const { inputPrefix, position } = this
    // Has to be set before the tabs are built, because `createPlasticTab` draws the lacquer fields
    // from it.
    this.lacquerPos = findLacquerPosition(this)
    const glass = inputHelper().createGlassRepairCountSelection(`${inputPrefix}countLevelGlass`, countLabel, {
      entries: vehicleDependentData.damagedPointsList,
      value: position.countLevelGlass as Maybe<number>,
      mandatory,
    })
    const tab = (name: string, label: string, content: Markup | string) => ({
      id: inputPrefix + name,
      label: message(`zozavarudu.lbl.repair.cb.${label}`),
      content,
    })
    // The order must match `damageTypes`: the index of the active tab is turned into a type, and
    // the type into an index.
    return createTabs(`${inputPrefix}repairType`, [
      tab('repairTypeGeneral', 'general', message('common.lbl.noValue')),
      tab('repairTypePlastic', 'plastic', createPlasticTab(this)),
      tab('repairTypeGlass', 'glass', glass),
    ])
  },

  getRepairTypeFromTabSelection() {
    const tabs = document.getElementById(`${this.inputPrefix}repairType`)
    // Falls back to `general` while the tabs aren't on the page.
    return (tabs && damageTypes[activeTab(tabs)]) || 'general'
  },

  /** The repair of a plastic part needs paint, so the lacquer position comes and goes with it. */
  updateDamageSelectionType() {
    const { lacquerPos, positionsByRc } = this
    // With no lacquer position to offer, changing the tab leaves the paint alone.
    if (!lacquerPos || !positionsByRc) return
    const isWanted = this.selected && this.getRepairTypeFromTabSelection() === 'plastic'
    if (isWanted) {
      if (!isSelected(positionsByRc.L)) {
        // Entered before `setLacquerSelected` runs, since that function changes the state of
        // whatever stands under `L`.
        positionsByRc.L = lacquerPos
        comeWithDamage(lacquerPos)
        // Set only when no lacquer position was selected before. Paint that the user had already
        // chosen therefore survives leaving the plastic tab.
        this.lacquerAdded = true
      }
      // The input keeps its level, which the position gets only when the panel is submitted.
      setLacquerSelected(this, true)
    } else if (this.lacquerAdded) {
      this.lacquerAdded = false
      setLacquerSelected(this, false)
    }
  },

  updatePlasticDamageCount() {
    // All counts are summed anew on each change, so the result replaces the former time, price and
    // level instead of adding to them.
    const { hours, price, level } = plasticWorkOf(this)
    const { convertDefaultLacquerLevel } = use('zod.model.commonFieldData')

    const form = { prefix: this.inputPrefix }
    // A time is dropped while another way to enter work is chosen.
    typeInto(form, 'workTimeType', String(totalTime))
    typeInto(form, 'workFlatWithMaterial', '')
    // The input for the vehicle's units follows.
    typeInto(form, 'workTimeHours', hours)
    typeInto(form, 'price', price)
    // The level from the factors is converted for this part and vehicle before it goes into the
    // input.
    typeInto(form, 'lacquerLevel', String(convertDefaultLacquerLevel(level, this.part, vehicleDependentData)))
  },

  updateWorkTimeAndPriceAustriaWindshield() {
    const { inputPrefix: prefix, position, part, positionsByRc } = this
    const context = inputHelper().getContext('price', prefix, position, { part, relatedPositions: positionsByRc })
    const work = use('zod.model.commonFieldData').getAustriaWindshieldData(context)
    // Without data for the chosen number, the inputs keep what they show.
    if (!work) return
    // The same time is written twice, in hours and in the manufacturer's units.
    const time = (units: 'hours' | 'manufacturer') => formatting().formatTimeUnits(work.time, false, 'hours', units)
    typeInto({ prefix }, 'price', formatting().formatCurrency(work.price))
    typeInto({ prefix }, 'workTimeUnits', time('manufacturer'))
    // Last, since units are rounded.
    typeInto({ prefix }, 'workTimeHours', time('hours'))
  },

  submitDamageSelection() {
    const { inputPrefix, position, part, positionsByRc, lacquerPos } = this
    const { submitIntSel, submitField } = inputHelper()
    const type = this.getRepairTypeFromTabSelection()
    position.repairType = type
    // Counts that belong to the other tabs aren't read; the position keeps what it had for them.
    if (type === 'plastic') {
      for (const { name, label } of sizes) submitIntSel(position, inputPrefix + name, name, label)
      for (const name of lacquerPos ? lacquerFields : []) {
        // Goes to the lacquer position, not to the position of the panel, which holds only the
        // counts.
        submitField(name, inputPrefix, lacquerPos!, { part, relatedPositions: positionsByRc })
      }
    }
    if (type === 'glass') {
      submitIntSel(position, `${inputPrefix}countLevelGlass`, 'countLevelGlass', countLabel, { mandatory: false })
    }
  },
}

export function startDamageSelection(panel: PositionDetailPanel): void {
  const { inputPrefix, position, part, positionsByRc, lacquerPos, dialogInstance } = panel
  // Derived from the part only while the position has no type, so a stored choice wins.
  position.repairType ||= damageTypeOf(part)
  const tabs = document.getElementById(`${inputPrefix}repairType`)!
  // `indexOf` gives -1 for a type without a tab, such as the `flattening` that the dent calculator
  // sets; `Math.max` then opens the first tab.
  startTabs(tabs, Math.max(0, damageTypes.indexOf(position.repairType as DamageType)), () => {
    // Comes first, so the lacquer position is in place when `followDamageType` fills in its level.
    panel.updateDamageSelectionType()
    followDamageType(panel)
  })
  for (const { name } of sizes) {
    selectOf(panel, name)?.addEventListener('change', () => panel.updatePlasticDamageCount())
  }
  for (const name of lacquerPos ? lacquerFields : []) {
    inputHelper().initField(name, inputPrefix, lacquerPos!, {
      part,
      relatedPositions: positionsByRc,
      mandatory: name === 'lacquerLevel',
      dialog: dialogInstance,
    })
  }
  // Brings the paint in line with the tab the panel opens with, after the lacquer inputs have been
  // set up.
  panel.updateDamageSelectionType()
  // For other positions the number of glass damages has no effect on time and price here.
  if (!panel.isAustriaWindshield) return
  selectOf(panel, 'countLevelGlass')?.addEventListener('change', () => panel.updateWorkTimeAndPriceAustriaWindshield())
  // A price or time that was agreed stays until another number is chosen.
  if ((position.price ?? position.time ?? null) === null) panel.updateWorkTimeAndPriceAustriaWindshield()
}
