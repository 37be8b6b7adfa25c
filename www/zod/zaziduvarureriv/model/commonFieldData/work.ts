/*
 * Describes the inputs for work on a position: its time or flat amount, later extensions, and
 * details such as level and type. The member manualWorkTime links the first group, as it says
 * which input the stored hours or amount belong to, and choosing another kind moves the value over
 * and empties the rest. The extension fields follow that choice, and the warning compares the
 * resulting labour costs with the price of a new part. changeDependencies name the fields that are
 * affected by a change, so a new dependency between fields has to be added there too.
 */
import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { message } from '../../../global/zavInstance.ts'
import type { DropdownEntry, FieldCatalogue, FieldContext } from '../fields.ts'
import type { RepairPosition } from '../records.ts'
import { hasPart, hasValue, pointToCatalogue, storeChoice, timeOfCatalogue } from './form.ts'
import { getMeasureData } from './measures.ts'
import { isPriceDisabled } from './parts.ts'
import { getWageCosts, isTimeOrFlatRequired, missingPriceOrTime } from './wages.ts'
import {
  addedTime,
  flatWage,
  flatWithMaterial,
  hardship,
  kindEntries,
  keepsInsurersTime,
  kindInput,
  subtractedTime,
  totalTime,
  workTimeKinds,
} from './workTimeKinds.ts'
import { workTypeEntries } from './workTypes.ts'

/**
 * Total time and flat wage are possible for whatever code. Changes to a known time need a process
 * number, and for E and A also a graphical position, where hardship is added as well. Code J with
 * a process number thus gets 1, 2, 3 and 4.
 */
function offeredKinds({ repairCode, type, processNumber }: RepairPosition): number[] {
  const simple = [totalTime, flatWage]
  switch (repairCode) {
    case 'E':
    case 'A': {
      const isGraphical = type === inputTypes.GRAPHICAL && processNumber
      return isGraphical ? [...simple, hardship, addedTime, subtractedTime] : simple
    }
    case '/':
      return [...simple, flatWithMaterial]
    case 'I':
    case 'U':
    case 'B':
    case 'R':
      return simple
    default:
      return processNumber ? [...simple, addedTime, subtractedTime] : simple
  }
}

/** A kind that was set elsewhere stays, or the same hours would come to mean something else. */
function kindsFor(pos: RepairPosition): number[] {
  const offered = offeredKinds(pos)
  const stored = pos.manualWorkTime
  return !stored || offered.includes(stored) ? offered : [...offered, stored]
}

/** A repair that costs as much as a new part. */
function replacementWarning(context: FieldContext): string | null {
  const { part, formattingHelper, localizationData } = context
  if (!hasValue(part?.replaceParts) && !hasValue(part?.replaceWork)) return null
  // Has to come before the sum: -1 and -1 would add up to -2, and whatever the repair costs would
  // then seem too much.
  if (part?.replaceParts === -1 && part.replaceWork === -1) {
    return message('zozavarudu.lbl.warnReplaceCheaperRepair.loading')
  }
  // One of the two values may be missing and counts as 0, so a part of 60 without work is compared
  // as 60.
  const parts = part?.replaceParts ?? 0
  const work = part?.replaceWork ?? 0
  const costs = getWageCosts(context)
  // Equal costs already warn: 60 against 50 plus 10 does, 60 against 51 plus 10 does not. A sum of
  // 0 is no price to compare with, as otherwise each repair with known costs would warn.
  if (costs === null || costs < parts + work || parts + work === 0) return null
  const money = (value: number) => formattingHelper.formatCurrency(value)
  return formattingHelper.formatMessage('zozavarudu.lbl.warnReplaceCheaperRepairWithWork', [
    money(parts),
    money(work),
    `${money(parts + work)} ${localizationData.currency}`,
    `${money(costs)} ${localizationData.currency}`,
  ])
}

/** How long a repair takes depends on the damage, and what is done besides depends on the case. */
const isInCatalogue = ({ pos }: FieldContext): boolean =>
  hasPart(pos) && !['I', '/', 'N', 'R'].includes(pos.repairCode ?? '')

const kindFields = Object.values(workTimeKinds).map(({ field }) => field)

/**
 * Total, added and subtracted time share one member, so a value in it means nothing without
 * manualWorkTime. Code that changes one of the two has to keep the other in step.
 */
export const workTimes = {
  workTimeType: {
    type: 'intDropdown',
    field: 'manualWorkTime',
    label: 'zozavarudu.lbl.timeType.header',
    suppressDefault: true,
    changeDependencies: [...kindFields, 'price', 'extensionTime', 'extensionPrice', 'workTimeWarning'],
    // Goes by the position and not by fixed entries, so a kind set elsewhere can still be shown as
    // the chosen one.
    getEntries: ({ pos }) => kindEntries(kindsFor(pos)),
    // An empty total time stands for the time of the catalogue.
    getValue: ({ pos }) => pos.manualWorkTime || totalTime,
    // Moves the position to another kind. Values are read first and members written afterwards,
    // because the inputs read those same members and would otherwise return what was just emptied.
    submit(context) {
      const { pos, value, getFieldValue } = context
      const kind = workTimeKinds[value as number]
      const entered = kind && getFieldValue(kind.field)
      // The field itself tells the user that its text is no number.
      if (!kind || Number.isNaN(entered)) return
      // Choosing total time while the insurers' 1.5 hours are shown must not turn them into an
      // entry of one's own, so the position is left alone. Other kinds pass null, which cannot
      // equal such a time.
      if (keepsInsurersTime(pos, value === totalTime ? entered : null)) return
      // Taken before the change, as the flat amount with material is kept in pos.price too.
      const price = isPriceDisabled(context) ? null : getFieldValue('price')
      // The member of the new kind comes last, so its value wins over the null given for it just
      // before. With kind 2 and 80 entered, workFlatRate stays 80 while the other two become null.
      Object.assign(pos, { time: null, workFlatRate: null, supplementDifficulty: null, [kind.member]: entered })
      // A kind without a value is not stored, and getValue then shows total time again. An entered
      // 0 is a value and keeps the kind.
      pos.manualWorkTime = hasValue(entered) ? Number(value) : 0
      // Positions without that input keep flatRate and price untouched.
      if (!context.isFieldRendered('workFlatWithMaterial')) return
      pos.flatRate = value === flatWithMaterial
      // For the other kinds the member goes back to being the price of the part, or null where the
      // price is disabled. A price text that is no number leaves the stored one as it is.
      if (!pos.flatRate && !Number.isNaN(price)) pos.price = price as number | null
    },
  },
  workTime: kindInput('workTimeType', totalTime, {
    type: 'workTime',
    label: 'vehicleRepair.lbl.workingTime',
    changeDependencies: ['price', 'workTimeWarning'],
    getUnit: (context) => (context.isInTable ? null : getMeasureData(context).timeUnitLabel),
    checkMandatory: isTimeOrFlatRequired,
    getMissingText: missingPriceOrTime,
    ...timeOfCatalogue('workTime', isInCatalogue),
  }),
  workFlat: kindInput('workTimeType', flatWage, {
    type: 'currency',
    changeDependencies: ['price', 'workTimeWarning'],
    checkMandatory: isTimeOrFlatRequired,
  }),
  workTimeAdd: kindInput('workTimeType', addedTime, { type: 'workTime' }),
  workTimeSubtract: kindInput('workTimeType', subtractedTime, { type: 'workTime' }),
  supplementDifficulty: kindInput('workTimeType', hardship, { type: 'workTime' }),
  workFlatWithMaterial: kindInput('workTimeType', flatWithMaterial, {
    type: 'currency',
    changeDependencies: ['workTimeWarning'],
    checkMandatory: isTimeOrFlatRequired,
    // Otherwise the member holds the price of the part.
    getValue: ({ pos }) => (pos.manualWorkTime === flatWithMaterial ? pos.price : null),
    // Applies the same rule as the submit of workTimeType, so that flatRate says whether pos.price
    // includes the work.
    submit(context) {
      context.pos.flatRate = context.getFieldValue('workTimeType') === flatWithMaterial
    },
  }),
  workTimeWarning: {
    type: 'warning',
    // Uses the same function as the text, so the warning is visible exactly when there is
    // something to say.
    checkHidden: (context) => replacementWarning(context) === null,
    getValue: replacementWarning,
  },
} satisfies FieldCatalogue

/** A repair may later turn out to need more. */
const isExtendable = ({ configurationData, getFieldValue }: FieldContext): boolean =>
  configurationData.newRiskExtension && !getFieldValue('isExtensionPos')

/**
 * Hardship, added and subtracted time count as times here, just like the total.
 */
const isFlat = ({ getFieldValue }: FieldContext): boolean =>
  [flatWage, flatWithMaterial].includes(Number(getFieldValue('workTimeType')))

export const extensions = {
  isExtensionPos: {
    type: 'checkbox',
    field: 'isExtensionPos',
    label: 'zozavarudu.lbl.isExtensionPos',
    changeDependencies: ['extensionTime', 'extensionPrice', '*updateRC'],
    // Asks for the setting alone. With isExtendable the checkbox would vanish once it is ticked
    // and could not be cleared again.
    checkRender: ({ configurationData }) => configurationData.newRiskExtension,
  },
  extensionTime: {
    type: 'workTime',
    field: 'extensionTime',
    label: 'zozavarudu.lbl.extensionTime',
    min: 0,
    // This condition and that of extensionPrice differ only in isFlat, so an extendable position
    // shows exactly one of the two: time for kind 5, an amount for kind 2.
    checkHidden: (context) => !isExtendable(context) || isFlat(context),
  },
  extensionPrice: {
    type: 'currency',
    field: 'extensionPrice',
    label: 'zozavarudu.lbl.extensionPrice',
    min: 0,
    checkHidden: (context) => !isExtendable(context) || !isFlat(context),
  },
} satisfies FieldCatalogue

const crossSeriesTypes: readonly InputType[] = [inputTypes.GRAPHICAL, inputTypes.ADDITIONAL]

/** In the inputs that can stay empty where the catalogue has data. */
function pointToOtherSeries(context: FieldContext): void {
  if (!context.part?.otherSeries || !isInCatalogue(context)) return
  // Paint work is entered in other inputs than the rest, so the names depend on the code.
  const isPainted = context.pos.repairCode === 'L' || context.pos.repairCode === 'M'
  for (const name of isPainted ? ['lacquerTimeHours', 'lacquerMaterial'] : ['price', 'partNumber', 'workTimeHours'])
    pointToCatalogue(context, name)
}

export const workDetails = {
  workLevel: {
    type: 'intDropdown',
    field: 'workLevel',
    label: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.workingLevel',
    changeDependencies: ['workTimeWarning'],
    // Level 0 is put before those of the vehicle. It is a real choice, for which
    // getSelectedWagePerHour gives a wage of 0.
    getEntries: ({ vehicleDependentData }) =>
      [0, ...vehicleDependentData.workLevelsList].map((level): DropdownEntry => [level, level]),
    submit: ({ pos, value }) => storeChoice(pos, 'workLevel', value),
  },
  workType: {
    type: 'intDropdown',
    field: 'workType',
    label: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.workingType',
    changeDependencies: ['workTimeWarning'],
    // The code is passed along because a replacement also gets type 50, time only, whatever the
    // vehicle's list contains.
    getEntries: ({ pos, vehicleDependentData }) => workTypeEntries(vehicleDependentData.workTypesList, pos.repairCode),
    submit: ({ pos, value }) => storeChoice(pos, 'workType', value),
  },
  location: {
    type: 'intDropdown',
    field: 'location',
    label: 'zozavarudu.lbl.location',
    nullValue: 0,
    getEntries: () =>
      [0, 1, 2, 3, 4, 5].map((location): DropdownEntry => [
        location,
        message(`zozavarudu.lbl.extentOfDamage.dataGrid.location.${location}`),
      ]),
  },
  spotCount: {
    type: 'integer',
    field: 'countSpotRepair',
    label: 'zozavarudu.lbl.extendedPartSelection.plasticRepair.count',
    min: 0,
  },
  opt: {
    type: 'intDropdown',
    field: 'optimization',
    label: 'zozavarudu.lbl.optimization',
    suppressDefault: true,
    getEntries: () => [
      [0, message('common.lbl.noValue')],
      [1, message('zozavarudu.lbl.optimization.1')],
      [2, message('zozavarudu.lbl.optimization.2')],
    ],
    // A position without the member shows the entry for no value instead of an empty dropdown.
    getValue: ({ pos }) => pos.optimization ?? 0,
  },
  crossSeries: {
    type: 'checkbox',
    field: 'crossSeries',
    label: 'vehicleRepair.lbl.crossSeries',
    changeDependencies: ['defaultPrice', 'noDefaultPrice', 'defaultWorkNumber', 'defaultWorkTime', 'noDefaultWorkTime'],
    onChange: pointToOtherSeries,
    // A missing CalculationFactor does not count as 1, so the checkbox is offered until the
    // calculation as a whole is known to be cross-series.
    checkRender: ({ pos, activityRelatedData }) =>
      crossSeriesTypes.includes(pos.type) && activityRelatedData.CalculationFactor?.crossSeries !== 1,
  },
} satisfies FieldCatalogue
