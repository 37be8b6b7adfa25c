/*
 * Describes the inputs for the name of a part and for the damage it had before. A name comes from
 * the catalogue, cut to the side of the vehicle, unless it is entered by hand; the form's
 * isManualName decides which of the two is stored. Previous damage is spread over three members of
 * the position, and one dropdown is derived from them. Paint without damage of its own shows that
 * of the work that brought it, so reading goes through shownDamage and writing through storeDamage
 * to keep both in step.
 */
import { message } from '../../../global/zavInstance.ts'
import type { FieldCatalogue, FieldContext, FieldDescriptor } from '../fields.ts'
import { isSelected } from '../positionsData.ts'
import type { Maybe, PartOccurrence, RepairPosition, SelectablePart } from '../records.ts'
import { withDamageOfPaint } from './damageOfPaint.ts'
import { hasPart, hintOfPaintAlone, share, typeInto } from './form.ts'

/** A name for both sides of the vehicle has the left one first. */
const betweenSides = '@'

/**
 * With "door left @ door right", a text starting with "L|" gives "door left", and one starting
 * with another side gives "door right". Without a side both names stay, joined by a slash. A name
 * without the separator is returned unchanged.
 */
export function nameOnSide(name: string, sideInformation: Maybe<string>): string {
  const split = name.indexOf(betweenSides)
  if (split < 0) return name
  const side = sideInformation?.split('|')[0]
  if (!side) return name.replace(betweenSides, '/')
  return (side === 'L' ? name.slice(0, split) : name.slice(split + 1)).trim()
}

export const getPartName = ({ part, pos }: FieldContext): string | null =>
  part?.desc ? nameOnSide(part.desc, pos.zodInfo) : null

/** What is done to the part, such as "Door: replace". */
function catalogueText(context: FieldContext): string | null {
  const name = getPartName(context)
  const code = context.pos.repairCode ?? ''
  // These two codes show the bare name. Other codes put it into a text of their own, or show it
  // bare if that text comes back empty.
  if (!name || code === '/' || code === 'C') return name
  return context.formattingHelper.formatMessage(`zozavarudu.lbl.repairCodes.desc.${code}`, [name]) || name
}

/** Lines without part have no other name, and predefined positions come with one of their own. */
const hasOwnName = (pos: RepairPosition): boolean =>
  !hasPart(pos) || Boolean(pos.isManualName ?? pos.predefined === true)

/**
 * Asks for the value of the field, not for the member of the position, so that what is entered in
 * the form can decide. Anything but true counts as a name from the catalogue.
 */
const isNamedByHand = ({ getFieldValue }: FieldContext): boolean => getFieldValue('isManualName') === true

/** The last of the places that show the same part under the name that was clicked. */
function clickedOccurrence(part: SelectablePart, pos: RepairPosition): PartOccurrence | undefined {
  const occurrences = part.occ ?? []
  // A single occurrence leaves no choice, so the name of the part itself is used.
  if (occurrences.length < 2) return undefined
  // Joining both keys to a text makes a polygon of 3 equal to one of '3'.
  const clicked = `${pos.constructionGroupKey}|${pos.polygon}`
  return occurrences.findLast(({ group, poly }) => `${group}|${poly}` === clicked)
}

type Named = Pick<SelectablePart, 'desc' | 'descId'>

/**
 * Builds a description field; the callback picks the part or one of its occurrences as the source
 * of the catalogue's name.
 */
const description = (catalogueName: (part: SelectablePart, pos: RepairPosition) => Named): FieldDescriptor => ({
  type: 'text',
  field: 'processName',
  label: 'vehicleRepair.lbl.description',
  maxLen: 1000,
  // The input is open, and then also mandatory, only for a name by hand.
  checkDisabled: (context) => !isNamedByHand(context),
  checkMandatory: isNamedByHand,
  // A blank name of its own counts as none, so the catalogue's text is shown instead.
  getValue(context) {
    const { pos } = context
    return hasOwnName(pos) && pos.processName?.trim() ? pos.processName : catalogueText(context)
  },
  // By hand, the typed text is stored and the text number is cleared, as it would point to another
  // text. Otherwise the typed value is ignored and the catalogue's name is stored with its number.
  // Without a catalogue name nothing changes.
  submit(context) {
    const { pos, part, value } = context
    if (isNamedByHand(context)) {
      // A name that was only looked at stays the catalogue's.
      if (!hasPart(pos) && value === pos.processName) return
      Object.assign(pos, {
        processName: value,
        processNameTextNumber: null,
        ...(!hasPart(pos) && { isManualName: true }),
      })
    } else if (part?.desc) {
      // The name is stored for both sides, separator included, and without the kind of work;
      // getValue adds and cuts these for display.
      const { desc, descId } = catalogueName(part, pos)
      Object.assign(pos, { processName: desc, processNameTextNumber: descId ?? null })
    }
  },
})

export const descriptions = {
  isManualName: {
    type: 'checkbox',
    field: 'isManualName',
    label: 'zozavarudu.lbl.manualName',
    changeDependencies: ['processName', 'partName'],
    checkRender: ({ pos }) => hasPart(pos),
    // A stored true or false outweighs predefined, which counts only while isManualName is null or
    // undefined.
    getValue: ({ pos }) => hasOwnName(pos),
    onChange(context) {
      // Unticking puts the catalogue's text back into the input and fires its change event, so
      // listeners react as they do to typing.
      if (context.value === false) typeInto(context, 'processName', catalogueText(context) ?? '')
    },
  },
  processName: {
    ...description((part, pos) => clickedOccurrence(part, pos) ?? part),
    // The description of a line without part is its identity. Its dialog changes it together with the other positions of that name.
    checkRender: ({ pos }) => hasPart(pos),
    checkSubmit: ({ pos }) => hasPart(pos),
  },
  processNameDamageScope: description((part) => part),
  partName: {
    type: 'text',
    field: 'partName',
    label: 'vehicleRepair.lbl.sparePartsDesc',
    maxLen: 1000,
    checkHidden: (context) => !isNamedByHand(context),
  },
} satisfies FieldCatalogue

/** How the damage that the part had before is deducted. */
const deductions = { none: 0, all: 1, percentage: 2, amount: 3 }

/** Panels without a choice of deductions offer them all. */
const isDeductionHidden =
  (deduction: number) =>
  ({ isFieldRendered, getFieldValue }: FieldContext): boolean =>
    isFieldRendered('preDamage') && getFieldValue('preDamage') !== deduction
/**
 * Where the choice is offered, the percentage or amount that belongs to it must be filled in.
 * Panels without the choice leave both optional.
 */
const isDeductionChosen = ({ isFieldRendered }: FieldContext): boolean => isFieldRendered('preDamage')

type PreviousDamage = Pick<RepairPosition, 'preDamage' | 'preDamagePercentage' | 'preDamageFlatValue'>

/** What was damaged before of the work that has brought this paint along. It holds for both until something else is entered here. */
function sharedDamage({ pos, relatedPositions }: FieldContext): PreviousDamage | null {
  const parent = relatedPositions?.[pos.parentRepairCode ?? ''] as Maybe<RepairPosition>
  // The paint must belong to the same part as the work. Number lets '5' and 5 agree.
  const isOfPart = Boolean(parent) && Number(pos.parentProcessNumber) === Number(pos.processNumber)
  // A flat amount is not shared: a parent with nothing but an amount of 50 gives null.
  return isOfPart && (parent!.preDamage || parent!.preDamagePercentage) ? parent! : null
}

const isDamaged = ({ preDamage, preDamagePercentage, preDamageFlatValue }: PreviousDamage): boolean =>
  Boolean(preDamage || preDamagePercentage || preDamageFlatValue)

/**
 * Damage of its own goes first, then that of the parent. With neither, the undamaged position
 * itself is returned, so callers never get null.
 */
const shownDamage = (context: FieldContext): PreviousDamage =>
  (!isDamaged(context.pos) && sharedDamage(context)) || context.pos

function storeDamage({ pos, relatedPositions }: FieldContext, damage: Partial<PreviousDamage>): void {
  // The change is handed over as a function because withDamageOfPaint has to compare paint and
  // part before it happens. Afterwards it could not tell whether both had agreed.
  const store = (): void => void Object.assign(pos, damage)
  if ('LM'.includes(pos.repairCode ?? '')) store()
  else withDamageOfPaint(relatedPositions, store)
}

/** New work on a part begins without previous damage. */
function formerDamage(context: FieldContext): string | null {
  const { pos, relatedPositions } = context
  const former = ['E', 'I', '/'].map((code) => relatedPositions?.[code] as Maybe<RepairPosition>)
  // Asks only if this position is selected and shows no damage, while a deselected replacement or
  // repair of the same part still holds some.
  const isForgotten =
    isSelected(pos) &&
    !isDamaged(shownDamage(context)) &&
    former.some((own) => own && !isSelected(own) && isDamaged(own))
  return isForgotten && hasPart(pos) ? message('zozavarudu.lbl.preDamage.former') : null
}

const damageOfPaintAlone = hintOfPaintAlone('zozavarudu.lbl.preDamage.paintAlone', isDamaged)

/** Once it is entered here, too, nobody needs to be asked for it. */
function answerHint({ prefix, fieldName, value }: FieldContext): void {
  const row = document.getElementById(`${prefix}${fieldName}hintRow`)
  // The choice of none has the value 0, so it brings the hint back; 1 to 3 hide it.
  if (row) row.hidden = Boolean(value)
}

/**
 * The dropdown writes only preDamage. Percentage and amount are stored by their own fields, which
 * is why a change of the dropdown has to update both.
 */
export const previousDamage = {
  preDamage: {
    type: 'intDropdown',
    field: 'preDamage',
    label: 'zozavarudu.lbl.preDamage',
    suppressDefault: true,
    getHint: formerDamage,
    onChange: answerHint,
    changeDependencies: ['preDamagePercentage', 'preDamageFlatValue'],
    // A function, so that the messages are looked up when the entries are needed and not on
    // import.
    getEntries: () => [
      [deductions.none, message('zozavarudu.lbl.preDamage.none')],
      [deductions.all, message('zozavarudu.lbl.preDamage.remove')],
      [deductions.percentage, message('zozavarudu.lbl.preDamage.perc')],
      [deductions.amount, message('zozavarudu.lbl.preDamage.value')],
    ],
    getValue(context) {
      const { preDamage, preDamagePercentage, preDamageFlatValue } = shownDamage(context)
      // The order matters when several members are set: with the flag and an amount of 50 the
      // answer is the amount, and a percentage would outweigh both.
      if (preDamagePercentage) return deductions.percentage
      if (preDamageFlatValue) return deductions.amount
      return preDamage ? deductions.all : deductions.none
    },
    submit(context) {
      const { pos, value } = context
      const shared = sharedDamage(context)
      // If the parent already has the flag, false is stored here: the paint still shows 1 through
      // the parent and keeps following it. The other choices store false as well, since their
      // value lies in another member.
      storeDamage(context, { preDamage: value === deductions.all && !shared?.preDamage })
      // It no longer goes with that work.
      if (shared && value === deductions.none) Object.assign(pos, { parentProcessNumber: null, parentRepairCode: null })
    },
  },
  preDamagePercentage: {
    ...share,
    field: 'preDamagePercentage',
    label: 'zozavarudu.lbl.preDamage.perc',
    getValue: (context) => shownDamage(context).preDamagePercentage ?? null,
    submit(context) {
      // With 50 at the parent, entering 50 stores null and keeps following it, while 30 is stored
      // as the paint's own share. A disabled input clears the share.
      const isShared = context.value === sharedDamage(context)?.preDamagePercentage
      storeDamage(context, {
        preDamagePercentage: context.disabled || isShared ? null : (context.value as number | null),
      })
    },
    getHint: damageOfPaintAlone,
    checkHidden: isDeductionHidden(deductions.percentage),
    checkMandatory: isDeductionChosen,
  },
  preDamageFlatValue: {
    type: 'currency',
    field: 'preDamageFlatValue',
    label: 'zozavarudu.lbl.preDamage.value',
    min: 0,
    getHint: damageOfPaintAlone,
    checkHidden: isDeductionHidden(deductions.amount),
    checkMandatory: isDeductionChosen,
  },
  preDamageRemoveOnly: {
    type: 'checkbox',
    field: 'preDamage',
    label: 'zozavarudu.lbl.preDamage',
    info: 'zozavarudu.lbl.preDamage.remove',
    getHint: formerDamage,
    onChange: answerHint,
    // Uses the same member as the dropdown, and goes through storeDamage so that paint which
    // agreed with its part follows the tick. A disabled box stores null.
    submit: (context) =>
      storeDamage(context, { preDamage: context.disabled ? null : (context.value as boolean | null) }),
  },
} satisfies FieldCatalogue
