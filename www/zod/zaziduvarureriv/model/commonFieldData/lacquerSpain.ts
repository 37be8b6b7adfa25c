/** The lacquer methods "cz" and "cesvimap" describe the work by inputs of their own; "fullyManual" knows only time and material. */
import { message } from '../../../global/zavInstance.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import type { LacquerMethod } from '../activityRelatedData.ts'
import type { CzInput, DropdownEntry, FieldCallback, FieldCatalogue, FieldContext, FieldDescriptor } from '../fields.ts'
import type { RepairPosition } from '../records.ts'
import { hasPart, hasValue, pointToCatalogue, timeOfCatalogue } from './form.ts'
import { lacquerLevels } from './lacquerLevels.ts'
import { amountLabel, ownMaterial } from './paintMaterial.ts'
import { flatWithMaterial, insurersTimeOf, keepsInsurersTime } from './workTimeKinds.ts'

/**
 * Makes a check that reads the method on each call, so a change of method takes effect without
 * building the fields anew.
 */
const isMethod =
  (...methods: LacquerMethod[]): FieldCallback<boolean> =>
  ({ activityRelatedData }) =>
    methods.includes(activityRelatedData.getLacquerMethod())
const isCz = isMethod('cz')
const isCesvimap = isMethod('cesvimap')
/**
 * The time and material inputs below serve all three methods, whereas the level inputs belong to
 * one each.
 */
const isSpanish = isMethod('cz', 'cesvimap', 'fullyManual')

/**
 * Turns the list of opened inputs into a checkHidden for one of them. The level is read anew each
 * time.
 */
const isClosed =
  (input: CzInput) =>
  (context: FieldContext): boolean =>
    !lacquerLevels.getVisibleFieldsForCz(context).includes(input)

/** Where the position keeps a measure, by the kind of part. */
type MeasureMembers = Readonly<Record<string, keyof RepairPosition>>

/**
 * Builds the field of one measure, whose member on the position depends on the part's type. A
 * surface goes to inputSPD for P but to inputSDI for I.
 */
const czMeasure = (input: CzInput, label: string, members: MeasureMembers): FieldDescriptor => {
  // A missing part or an unlisted type gives undefined; the field then reads null and stores
  // nothing.
  const memberOf = ({ part }: FieldContext) => members[part?.czType ?? '']
  /** Plastic parts are measured on one level and metal parts on another. */
  const isMeasured = ({ part, getFieldValue }: FieldContext): boolean =>
    getFieldValue('lacquerLevelCz') === (part?.czType === 'P' ? 'RP' : 'R')
  return {
    type: 'float',
    label,
    decimals: 2,
    min: 0,
    checkRender: isCz,
    checkHidden: isClosed(input),
    getValue(context) {
      const member = memberOf(context)
      // A measure left over from another level isn't shown, even while the member still holds its
      // number.
      return member && isMeasured(context) ? (context.pos[member] as number | null) : null
    },
    submit(context) {
      const member = memberOf(context)
      // Under another method the members stay untouched. Under cz a measure that the level doesn't
      // take is cleared: 7 submitted for plastic on SN is stored as null.
      if (member && isCz(context)) context.pos[member] = isMeasured(context) ? context.value : null
    },
  }
}

/**
 * Each code is both the stored value and the end of its text key, so a new code needs a text of
 * the same name.
 */
const finishEntries = (codes: readonly string[]): DropdownEntry[] =>
  codes.map((code) => [code, message(`zozavarudu.lbl.czPaint.dataGrid.finishtyp.${code}`)])

/** An input that the level opens for parts of one kind. */
const cesviInput = (partType: string): Pick<FieldDescriptor, 'checkRender' | 'checkHidden'> => ({
  // A position without a part fails the comparison, so the input isn't rendered there.
  checkRender: (context) => isCesvimap(context) && context.part?.cesviType === partType,
  checkHidden: lacquerLevels.isManualLacquerSpain,
})

/**
 * These methods know no flat price. One that was agreed under another method stands as the material of work without time, where the
 * user sees it and can change it.
 */
const flatPriceOf = ({ type, price }: RepairPosition) => (type === inputTypes.HAIL_DAMAGE ? null : price)

/**
 * Both level fields name time and material as dependencies, because choosing a level hides these
 * two and choosing the manual entry brings them back.
 */
export const lacquerSpain = {
  lacquerLevelCz: {
    type: 'textDropdown',
    field: 'piezasOP',
    label: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.lacquerLevel',
    changeDependencies: [
      'lacquerSurfaceCz',
      'lacquerScratchLengthCz',
      'lacquerFinishCzReplace',
      'lacquerFinishCzOverhaul',
      'lacquerTimeSpain',
      'lacquerMaterialSpain',
    ],
    checkRender: isCz,
    getEntries: lacquerLevels.getLacquerLevelsCz,
  },
  lacquerSurfaceCz: czMeasure('surface', 'vehicleRepair.lbl.lacquerPaintArea', {
    P: 'inputSPD',
    I: 'inputSDI',
    E: 'inputSDE',
  }),
  lacquerScratchLengthCz: czMeasure('scratchLength', 'vehicleRepair.lbl.lacquerPaintScratch', {
    P: 'inputLP',
    I: 'inputL',
    E: 'inputL',
  }),
  lacquerFinishCzReplace: {
    type: 'textDropdown',
    field: 'lacquerFinishCzReplace',
    label: 'zozavarudu.lbl.lacquerFinish',
    checkRender: isCz,
    checkHidden: isClosed('finishReplace'),
    getEntries: () => finishEntries(['L', 'T', 'LT']),
  },
  lacquerFinishCzOverhaul: {
    type: 'textDropdown',
    field: 'lacquerFinishCzOverhaul',
    label: 'zozavarudu.lbl.lacquerFinish',
    checkRender: isCz,
    checkHidden: isClosed('finishOverhaul'),
    getEntries: () => finishEntries(['L', 'L2', 'T', 'T2', 'LT']),
  },
  lacquerLevelCesvi: {
    type: 'intDropdown',
    field: 'lacquerLevel',
    label: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.lacquerLevel',
    nullValue: 0,
    changeDependencies: ['lacquerFinishCesvi', 'lacquerDifficultyCesvi', 'lacquerTimeSpain', 'lacquerMaterialSpain'],
    checkRender: isCesvimap,
    getEntries: lacquerLevels.getLacquerLevelsCesvimap,
  },
  lacquerFinishCesvi: {
    ...cesviInput('P'),
    type: 'textDropdown',
    field: 'lacquerFinishCesvi',
    label: 'zozavarudu.lbl.lacquerFinish',
    // The first entry of the helper is dropped, as in the level lists, but no manual entry
    // replaces it. For plastic group X that leaves CC and TC. A missing list stays undefined.
    getEntries: ({ inputHelper, part }) => inputHelper.getLacquerFinishTypesCesviMap('P', part?.cesviPlastic)?.slice(1),
  },
  lacquerDifficultyCesvi: {
    ...cesviInput('R'),
    type: 'intDropdown',
    field: 'lacquerDifficultyCesvi',
    label: 'zozavarudu.lbl.lacquerDifficulty',
    getEntries: ({ inputHelper }) => inputHelper.getLacquerDifficultyLevelsCesvi('R')?.slice(1),
  },
  lacquerTimeSpain: {
    type: 'lacquerTime',
    field: 'time',
    label: 'vehicleRepair.lbl.lacquerTime',
    min: 0,
    checkRender: isSpanish,
    // The opposite of the cesvimap inputs above: shown as long as no level describes the work.
    checkHidden: (context) => !lacquerLevels.isManualLacquerSpain(context),
    ...timeOfCatalogue('lacquerTimeSpain', ({ pos }) => hasPart(pos)),
    // An insurer's time goes first, even if it is 0. A flat price that includes material shows as
    // 0 hours, so that price and time aren't both taken for work.
    getValue: ({ pos }) => insurersTimeOf(pos) ?? (pos.manualWorkTime === flatWithMaterial ? 0 : pos.time),
    submit(context) {
      // The member "time" belongs to the ordinary lacquer time as well, so under other methods
      // this field must not write to it.
      if (!isSpanish(context)) return
      const { pos, value } = context
      const isManual = lacquerLevels.isManualLacquerSpain(context)
      if (isManual && keepsInsurersTime(pos, value)) return
      // Once a level describes the work, a time typed earlier is cleared and manualWorkTime falls
      // to 0 with it. A typed 0 is kept as a value and gives 1.
      pos.time = isManual ? (value as number | null) : null
      pos.manualWorkTime = hasValue(pos.time) ? 1 : 0
    },
  },
  lacquerMaterialSpain: {
    ...ownMaterial,
    label: amountLabel,
    onInit: (context) => hasPart(context.pos) && pointToCatalogue(context, 'lacquerMaterialSpain'),
    checkRender: isSpanish,
    checkHidden: (context) => !lacquerLevels.isManualLacquerSpain(context),
    // An agreed flat price hides the stored material: with a price of 300 the field shows 300,
    // whatever lacquerMaterial holds.
    getValue: ({ pos }) => flatPriceOf(pos) ?? pos.lacquerMaterial,
    submit(context) {
      if (!isSpanish(context)) return
      const { pos } = context
      // Where a level describes the work, the copied context is marked as disabled and ownMaterial
      // decides what that means for the amount. The caller's context isn't changed.
      ownMaterial.submit({ ...context, disabled: !lacquerLevels.isManualLacquerSpain(context) })
      // The price has to go once the material is submitted. If it stayed, getValue would still
      // show the old 300 after the user typed 40. A hail position keeps its price, as flatPriceOf
      // gives null for it.
      if (hasValue(flatPriceOf(pos))) Object.assign(pos, { price: null, flatRate: false })
    },
  },
} satisfies FieldCatalogue
