import { message } from '../../../global/zavInstance.ts'
import type { DropdownEntry, FieldCallback, FieldContext, FieldDescriptor, FieldName, FieldValue } from '../fields.ts'
import type { RepairPosition } from '../records.ts'
import { hasValue } from './form.ts'

/** The ways to enter work. Each has a field of its own, which is shown while it is chosen. */
export const totalTime = 1
export const flatWage = 2
export const addedTime = 3
export const subtractedTime = 4
export const hardship = 5
export const flatWithMaterial = 6
/** The work takes as long as the catalogue says. */
const catalogueTime = 0

interface WorkTimeKind {
  symbol: string
  textKey: string
  field: FieldName
  /** Where the position keeps the value; some kinds share a member. */
  member: 'time' | 'workFlatRate' | 'supplementDifficulty' | 'price'
}

export const workTimeKinds: Readonly<Record<number, WorkTimeKind>> = {
  [totalTime]: { symbol: '⊙', textKey: 'zozavarudu.lbl.timeType.total', field: 'workTime', member: 'time' },
  [flatWage]: { symbol: '⚒', textKey: 'zozavarudu.lbl.timeType.flatWage', field: 'workFlat', member: 'workFlatRate' },
  [addedTime]: { symbol: '▲', textKey: 'zozavarudu.lbl.timeType.add', field: 'workTimeAdd', member: 'time' },
  [subtractedTime]: {
    symbol: '▼',
    textKey: 'zozavarudu.lbl.timeType.subtract',
    field: 'workTimeSubtract',
    member: 'time',
  },
  [hardship]: {
    symbol: '⊕',
    textKey: 'zozavarudu.lbl.extentOfDamage.dataGrid.header.hardshipAllowance',
    field: 'supplementDifficulty',
    member: 'supplementDifficulty',
  },
  [flatWithMaterial]: {
    symbol: '∑',
    textKey: 'zozavarudu.lbl.timeType.flatWithMaterial',
    field: 'workFlatWithMaterial',
    member: 'price',
  },
}

export const kindEntries = (kinds: readonly number[]): DropdownEntry[] =>
  kinds.flatMap((kind): DropdownEntry[] => {
    const known = workTimeKinds[kind]
    return known ? [[kind, `${known.symbol} ${message(known.textKey)}`]] : []
  })

type KindField = 'workTimeType' | 'lacquerTimeType'

/** Forms that don't offer a choice take a time as total time. */
function isKindChosen(context: FieldContext, kindField: KindField, kind: number): boolean {
  const chosen = Number(context.getFieldValue(kindField) ?? totalTime)
  if (chosen === kind || context.isFieldRendered(kindField)) return chosen === kind
  return kind === totalTime && workTimeKinds[chosen]?.member === 'time'
}

/** An hour that is added is not the whole time: of the kinds that share a member each sees only what was entered for it. */
function isEnteredAs(kind: number, { manualWorkTime }: RepairPosition): boolean {
  const isShared = workTimeKinds[Number(manualWorkTime)]?.member === workTimeKinds[kind]!.member
  return isShared ? Number(manualWorkTime) === kind : kind !== addedTime && kind !== subtractedTime
}

/** Of an Italian contract: chosen from the insurers' table, it counts until other work is entered. */
export const insurersTimeOf = ({ manualWorkTime, italiaTime }: RepairPosition): number | null =>
  !manualWorkTime && hasValue(italiaTime) ? italiaTime : null

/** Whether the form has left the insurers' time as it was. Any other entry, also none, ends it. */
export function keepsInsurersTime(pos: RepairPosition, entered: FieldValue): boolean {
  const time = insurersTimeOf(pos)
  if (time !== null && entered !== time) Object.assign(pos, { italiaTime: null, italiaWorkLevel: null })
  return time !== null && entered === time
}

/**
 * The input of one kind. Only the shown one stores anything: its hidden neighbours would empty the member that they share with it.
 */
export const kindInput = (
  kindField: KindField,
  kind: number,
  { submit, ...descriptor }: FieldDescriptor,
): FieldDescriptor => {
  const { member, textKey } = workTimeKinds[kind]!
  const isShown: FieldCallback<boolean> = (context) => isKindChosen(context, kindField, kind)
  return {
    field: member,
    label: textKey,
    min: 0,
    checkHidden: (context) => !isShown(context),
    getValue({ pos }) {
      const chosen = kind === totalTime ? insurersTimeOf(pos) : null
      return chosen ?? (isEnteredAs(kind, pos) ? (pos[member] as number | null) : null)
    },
    ...descriptor,
    submit(context) {
      const { pos, value } = context
      if (isShown(context) && !(kind === totalTime && keepsInsurersTime(pos, value))) {
        pos.manualWorkTime = hasValue(value) ? kind : catalogueTime
        pos[member] = value as number | null
      }
      submit?.(context)
    },
  }
}
