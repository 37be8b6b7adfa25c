/*
 * Describes the inputs for the time, price, material and level of a lacquer position. The kind of
 * time decides which of two amounts counts: its submit reads the matching input, clears the member
 * of the other and records the choice in manualWorkTime. Whether the material can be entered
 * follows from that kind and from the rates, while the shown level is checked against the list of
 * the current method. The position is the shared state, so changing the kind also touches the
 * inputs named as its dependencies.
 */
import { openDialog } from '../../../global/dialog.ts'
import { markup } from '../../../global/markup.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { inputTypes } from '../../enum/inputTypes.ts'
import type { FieldCatalogue, FieldContext, FieldDescriptor } from '../fields.ts'
import type { RepairPosition } from '../records.ts'
import { hasPart, hasValue, pointToCatalogue, timeOfCatalogue } from './form.ts'
import { lacquerLevels } from './lacquerLevels.ts'
import { amountLabel, areaLabel, isMaterialByRates, ownMaterial } from './paintMaterial.ts'
import { hasLevels } from './paintScalesFormula.ts'
import { flatWage, flatWithMaterial, keepsInsurersTime, kindEntries, kindInput, totalTime } from './workTimeKinds.ts'

/**
 * Decides whether the level field is rendered and also guards its value, so both change together
 * with the method.
 */
const isByLevel = ({ activityRelatedData }: FieldContext): boolean => hasLevels(activityRelatedData.getLacquerMethod())

/** The hail panel marks its flat price of painting as a flat wage. */
const hasFlatPrice = ({ type, manualWorkTime, price }: RepairPosition): boolean =>
  manualWorkTime === flatWithMaterial ||
  (type === inputTypes.HAIL_DAMAGE && (manualWorkTime ?? flatWage) === flatWage && hasValue(price))

/**
 * A missing map counts like an empty one: there is nothing to explain and no info button.
 */
const hasManufacturerLevels = ({ vehicleDependentData }: FieldContext): boolean =>
  Object.keys(vehicleDependentData.lacquerLevelByManufMap ?? {}).length > 0

/** Shows beside the button what the vehicle's maker calls the levels. */
function showManufacturerLevels(context: FieldContext): void {
  if (!hasManufacturerLevels(context)) return
  // May be null when the button isn't in the page; the dialog then keeps the place that openDialog
  // gave it.
  const button = document.getElementById(`${context.prefix}lacquerLevel_info`)
  const levels = context.inputHelper.createLacquerLevelDetails(context.vehicleDependentData.lacquerLevelByManufMap)
  openDialog({
    title: message('zozavarudu.lbl.detailInfo'),
    // The table itself can't scroll.
    content: markup`<div>${levels}</div>`,
    container: document.fullscreenElement as HTMLElement | null,
    resizable: false,
    buttons: [{ id: 'btnLacquerLevelInfoOK', class: 'btn_ok btn32px', click: (dialog) => dialog.close() }],
    open(content, dialog) {
      use('zod.util.dialogHelper').adjustStyles(content)
      // In the app other dialogs fill the screen.
      dialog.setSize(450, 'auto')
      // Measured after setSize, because the dialog goes to the left of the button by its own
      // width: with a button at 800 and a frame 450 wide it starts at 350.
      const place = button?.getBoundingClientRect()
      if (place) dialog.moveTo(place.left - dialog.frame.offsetWidth, place.top)
    },
  })
}

/** A flat amount includes the material. Such an input goes away, but in tables it only closes. */
const isMaterialIncluded = (context: FieldContext): boolean =>
  isMaterialByRates(context) || context.getFieldValue('lacquerTimeType') === flatWithMaterial
const whereItCounts = {
  // Hides the input in a form, and there just when the kind of time is rendered too. In a table
  // checkDisabled takes over, so the cell keeps its place in the row.
  checkHidden: (context) =>
    !context.isInTable && context.isFieldRendered('lacquerTimeType') && isMaterialIncluded(context),
  checkDisabled: (context) => Boolean(context.isInTable) && isMaterialIncluded(context),
  submit(context) {
    // What was entered counts again when the rates change back.
    if (!isMaterialByRates(context)) ownMaterial.submit(context)
  },
} satisfies Pick<FieldDescriptor, 'checkHidden' | 'checkDisabled' | 'submit'>

/** Nothing is known of what a typed line paints: without an entry it would be painted for nothing. */
const isTyped = ({ pos }: FieldContext): boolean => pos.type === inputTypes.MANUAL && !hasPart(pos)

/**
 * Where whereItCounts is spread after ownMaterial, the order matters: its submit has to replace
 * the one of ownMaterial. The other way round an amount would be stored even while the rates yield
 * the material.
 */
export const lacquer = {
  lacquerTimeType: {
    type: 'intDropdown',
    field: 'manualWorkTime',
    label: 'zozavarudu.lbl.timeType.header',
    suppressDefault: true,
    changeDependencies: ['lacquerTime', 'lacquerFlatWithMaterial', 'lacquerMaterial', 'lacquerSurface'],
    getEntries: () => kindEntries([totalTime, flatWithMaterial]),
    // Whatever isn't a flat price is shown as total time, including a position that has no amount
    // yet and a manualWorkTime of 0.
    getValue: ({ pos }) => (hasFlatPrice(pos) ? flatWithMaterial : totalTime),
    submit({ pos, value, getFieldValue, isFieldRendered }) {
      const isFlat = value === flatWithMaterial
      // Takes the amount from the input of the chosen kind; what the other input shows plays no
      // part.
      const entered = getFieldValue(isFlat ? 'lacquerFlatWithMaterial' : 'lacquerTime')
      // The field itself tells the user that its text is no number.
      if (Number.isNaN(entered) || keepsInsurersTime(pos, isFlat ? null : entered)) return
      // Time and price exclude each other, so the member of the other kind is emptied: a flat
      // price of 300 beside 2 hours leaves the time null.
      pos[isFlat ? 'time' : 'price'] = null
      // The kind is recorded together with an amount. Without one the member becomes 0, and the
      // field shows total time again.
      pos.manualWorkTime = hasValue(entered) ? Number(value) : 0
      // A form without the flat input must not decide on flatRate, so the mark stays as it was.
      if (isFieldRendered('lacquerFlatWithMaterial')) pos.flatRate = pos.manualWorkTime === flatWithMaterial
    },
  },
  lacquerTime: kindInput('lacquerTimeType', totalTime, {
    type: 'lacquerTime',
    label: 'vehicleRepair.lbl.lacquerTime',
    checkMandatory: isTyped,
    ...timeOfCatalogue('lacquerTime', ({ pos }) => hasPart(pos)),
  }),
  lacquerFlatWithMaterial: kindInput('lacquerTimeType', flatWithMaterial, {
    type: 'currency',
    checkMandatory: isTyped,
    // Follows manualWorkTime and not the typed amount, so a position whose kind has fallen back to
    // 0 also loses its flat mark.
    submit({ pos }) {
      pos.flatRate = pos.manualWorkTime === flatWithMaterial
    },
  }),
  lacquerMaterial: {
    ...ownMaterial,
    label: amountLabel,
    ...whereItCounts,
    // Without a part the position has no catalogue entry to point to.
    onInit: (context) => hasPart(context.pos) && pointToCatalogue(context, 'lacquerMaterial'),
  },
  lacquerSurface: {
    ...ownMaterial,
    label: areaLabel,
    ...whereItCounts,
    onInit: (context) => hasPart(context.pos) && pointToCatalogue(context, 'lacquerSurface'),
  },
  lacquerLevel: {
    type: 'intDropdown',
    field: 'lacquerLevel',
    label: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.lacquerLevel',
    showInfo: hasManufacturerLevels,
    showInfoTooltip: 'zozavarudu.lbl.detailInfo',
    showInfoCallback: showManufacturerLevels,
    checkRender: isByLevel,
    getEntries: lacquerLevels.getLacquerLevels,
    getValue(context) {
      // Also keeps getLacquerLevels from being called for a method it would report with an alert.
      if (!isByLevel(context)) return null
      const { lacquerLevel } = context.pos
      // An empty level gets the proposal. A stored 0 is a value and goes on to the check below.
      if (!hasValue(lacquerLevel)) return lacquerLevels.getDefaultLacquerLevel(context)
      const levels = (lacquerLevels.getLacquerLevels(context) ?? []).map(([level]) => Number(level))
      // The stored level is shown if the method has it, otherwise the highest one: 5 by the
      // manufacturers' method becomes 4. The 1 in front keeps the result finite when the list is
      // empty. The position itself isn't changed here.
      return levels.includes(Number(lacquerLevel)) ? lacquerLevel : Math.max(1, ...levels)
    },
  },
  lacquerMaterialType: {
    type: 'floatDropdown',
    field: 'lacquerMaterial',
    label: 'zozavarudu.lbl.extendedPartSelection.lacquerMaterialType',
    // The choice is stored in lacquerMaterial, the member that the material inputs use as well, so
    // it replaces an amount entered there. The texts are looked up on each call and not while the
    // module loads.
    getEntries: () => [
      [0.1, message('zozavarudu.lbl.extendedPartSelection.lacquerNoScratchTime.0.1')],
      [0.3, message('zozavarudu.lbl.extendedPartSelection.lacquerNoScratchTime.0.3')],
    ],
  },
} satisfies FieldCatalogue
