/*
 * Prices hail damage before painting from the dents per square metre, their average size and a
 * surface in whole square metres. The surface has no member of its own: it is kept in the
 * position's length and width as a strip, and read back from them. A recalculation looks up the
 * effort for the inputs and shows its amount in the pre-press column of the comparison, worked out
 * here or, in one configuration, asked of the server. Storing writes the strip, density and size,
 * and clears what other methods had entered.
 */
import { markup, type Markup } from '../../../../global/markup.ts'
import { message } from '../../../../global/zavInstance.ts'
import { toRecord } from '../../../controller/positionsController/copies.ts'
import { configurationData } from '../../../model/configurationData.ts'
import type { DropdownEntry } from '../../../model/fields.ts'
import { formattingHelper } from '../../../util/formattingHelper.ts'
import { inputHelper } from '../../../util/inputHelper.ts'
import { warningIcon } from '../hailPosDetails/comparison.ts'
import { createWarning, currentRates, showText, showWarning } from '../hailPosDetails/inputs.ts'
import { variants } from '../hailPosDetails/variantFormula.ts'
import {
  CIVD_DENT_LIMITS,
  CIVD_DENT_SIZES,
  CIVD_SURFACE_SIZES,
  civdAmount,
  findCivdEffort,
  hasCivdRates,
  stripOf,
  stripWidth,
  surfaceOf,
  surfaceSizeFor,
} from './civdFormula.ts'
import { createDentsCount, readDentsCount, submitDentsCount } from './dentsCount.ts'
import { timeTypes } from './enteredFormula.ts'
import { unitsPerMetre } from './measures.ts'
import { methodKeys } from './methodFormula.ts'
import type { DentsTab, MethodForm } from './types.ts'

/**
 * Stands in for the tab in the three dents count functions, so that all of them use the input
 * `civdDentsCount` and this label.
 */
const density = { prefix: 'civd', label: 'vehicleRepair.lbl.civd.dentsPerSquareMeter' }
/**
 * Applied on storing only; the recalculation passes no upper limit.
 */
const maxDensity = 120

const warnings = {
  rates: 'vehicleRepair.lbl.civd.lacquerWarning',
  invalid: 'vehicleRepair.lbl.civd.invalid',
  renew: 'vehicleRepair.lbl.civd.renewInfo',
}

/** Until a surface is chosen the position has the measures of the part, in the unit of its vehicle. */
function presetSurface({ panel, work }: DentsTab): number {
  // A width of 1000 marks a position that already holds a strip, so 3000 by 1000 is read back as
  // 3. Otherwise the area is rounded to whole square metres: 1.2 by 0.9 metres is 1.08 and gives
  // 1. Missing measures count as 0 and give the smallest surface.
  if (work.width === stripWidth) return surfaceOf(work)
  return surfaceSizeFor(((work.length ?? 0) * (work.width ?? 0)) / unitsPerMetre(panel) ** 2)
}

function createCIVDDetails(tab: DentsTab): Markup {
  const { work } = tab
  const { formatFloat, formatMessage } = formattingHelper
  const surfaces = CIVD_SURFACE_SIZES.map((size): DropdownEntry => [
    size,
    formatMessage('vehicleRepair.lbl.civd.surfaceEntry', [size]),
  ])
  const sizes = CIVD_DENT_SIZES.map((size): DropdownEntry => [
    size,
    formatMessage('vehicleRepair.lbl.civd.avgDentSizeEntry', [formatFloat(size / 10, 1)]),
  ])
  // Sizes of other methods are not offered here: a stored 60, or none at all, falls back to 10.
  const size = CIVD_DENT_SIZES.find((own) => own === work.dentsSize) ?? CIVD_DENT_SIZES[0]
  return markup`${[
    createDentsCount(density, work.dentsCount),
    inputHelper.createDropdownInput('civdSurface', 'vehicleRepair.lbl.civd.surface', {
      entries: surfaces,
      value: presetSurface(tab),
    }),
    inputHelper.createDropdownInput('civdDentSize', 'vehicleRepair.lbl.civd.avgDentSize', {
      entries: sizes,
      value: size,
    }),
    !hasCivdRates(currentRates()) && createWarning('civdLacquerWarning', message(warnings.rates)),
    createWarning('civdInvalid'),
    createWarning('civdRenewInfo'),
  ]}`
}

/**
 * The `!` relies on the dropdown having a selected entry whenever this is called.
 */
const chosenSurface = (): number => inputHelper.getIntSel('civdSurface')!
const chosenSize = (): number => inputHelper.getIntSel('civdDentSize')!

function recalculateCIVD(tab: DentsTab): void {
  const { panel, work } = tab
  const { comparison } = panel
  const strip = stripOf(chosenSurface())
  // Measures are written only when the choice differs from the preset. Otherwise a mere
  // recalculation would replace the part's own measures with a strip.
  if (chosenSurface() !== presetSurface(tab)) Object.assign(work, strip)
  // Nothing of the entry before may come late.
  panel.requests.drop('prepress')
  // An empty field and a wrong entry both become 0, which is treated below as no dents.
  const [dentsCount, dentsSize, rates] = [readDentsCount(density) || 0, chosenSize(), currentRates()]
  if (!hasCivdRates(rates)) return comparison.showWarning('prepress', warnings.rates)

  // The chosen strip goes into the copy in any case, because the position may still hold the
  // part's own measures.
  const effort = findCivdEffort({ ...toRecord(work), ...strip, dentsCount, dentsSize }, configurationData)
  // The limit counts as reached: at size 20 it is 80, so 80 dents bring the advice and 79 don't. A
  // size without a limit never does.
  const renew = dentsCount >= (CIVD_DENT_LIMITS[dentsSize] ?? Infinity) ? warnings.renew : undefined
  showWarning('civdInvalid', dentsCount && !effort ? message(warnings.invalid) : null)
  showWarning('civdRenewInfo', renew && message(renew))
  // Leaves only after both warnings are updated, so that emptying the field also takes old texts
  // away.
  if (!dentsCount) return comparison.showAmounts('prepress', null)
  // The form is short and says the same in words, so the comparison needs no note.
  if (!effort) return comparison.show('prepress', warningIcon(warnings.invalid), '-')
  // Shared by the local result and the server's answer, so the replacement icon precedes the
  // amount in both cases.
  const show = (amount: number): void =>
    comparison.show(
      'prepress',
      markup`${renew && markup`${warningIcon(renew)} `}${formattingHelper.formatCurrency(amount)}`,
      '-',
    )
  if (!configurationData.isSolvenra() || !panel.canCompare) return show(civdAmount(effort, rates))
  // An Italian result adds time for the layers of the paint, which only the server knows.
  const own = { method: methodKeys.CIVD, costComparision: variants.prepress, dentsCount, dentsSize }
  // Later spreads win: the strip and the values just read replace those of the position, which may
  // not hold them yet.
  panel.requests.ask('prepress', {
    work: { ...toRecord(work), ...strip, ...own },
    blocksOk: false,
    wait: () => comparison.showBusy('prepress'),
    show: ({ withoutLaquerPrepTime }) => show(withoutLaquerPrepTime ?? 0),
    fail: () => comparison.showFailure('prepress'),
  })
}

function submitCIVD({ work, lacquer }: DentsTab): void {
  submitDentsCount({ ...density, work }, 'dentsCount', maxDensity)
  // Storing writes the strip even if the surface was left at its preset, unlike the recalculation.
  Object.assign(work, stripOf(chosenSurface()), { dentsSize: chosenSize(), prePressTime: null })
  // What was entered by another method doesn't count, so the damage list must not show it.
  for (const position of [work, lacquer]) {
    // With the type `computed`, `enteredOf` returns neither a time nor a flat wage.
    Object.assign(position, { time: null, price: null, manualWorkTime: timeTypes.computed })
  }
}

export const civd: MethodForm = {
  // Both tables are needed, as the reference number from the first is the row sought in the
  // second. A missing table counts as empty.
  isOffered: () =>
    [configurationData.hailDamageCivdRefNumbers, configurationData.hailDamageCivdEffort].every(
      (table) => Object.keys(table ?? {}).length > 0,
    ),
  titles() {
    const title = message('vehicleRepair.lbl.civd.tabTitle')
    return { prepress: title, prepressTab: title }
  },
  mirrored: [],
  createDetails: createCIVDDetails,
  recalculate: recalculateCIVD,
  submit: submitCIVD,
  showMeasures: (tab) => showText('civdSurface', String(presetSurface(tab))),
}
