import { inputTypes, type InputType } from '../../enum/inputTypes.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { RepairPosition } from '../../model/records.ts'
import type { DamageScope } from './types.ts'

/** Role of a maintenance position that is a material. */
export const TYPE_MATERIAL = 2

const { GRAPHICAL, MANUAL, ADDITIONAL, HAIL_DAMAGE, EXTERNAL, IFL, TREATMENT, MAINTENANCE, PM_NOTALLOWED } = inputTypes

type Rule = (position: RepairPosition) => boolean

const isType =
  (...types: InputType[]): Rule =>
  ({ type }) =>
    types.includes(type)
const isCode =
  (...codes: string[]): Rule =>
  ({ repairCode }) =>
    codes.includes(repairCode ?? '')
const has =
  (member: keyof RepairPosition): Rule =>
  (position) =>
    (position[member] ?? null) !== null
const not =
  (rule: Rule): Rule =>
  (position) =>
    !rule(position)
const all =
  (...rules: Rule[]): Rule =>
  (position) =>
    rules.every((rule) => rule(position))
const any =
  (...rules: Rule[]): Rule =>
  (position) =>
    rules.some((rule) => rule(position))

const isDescribed = isType(MANUAL, GRAPHICAL)
const isMaterial = all(isType(MAINTENANCE), ({ location }) => Number(location) === TYPE_MATERIAL)
const isAdditionalWork = all(isType(ADDITIONAL), has('time'))
const isPainting = isCode('L', 'M')
const isWork = not(isCode('L', 'M', 'C'))
/** Without a decision the price of risk work is that of a part. */
const isPriced = any(
  isCode('E', '/', 'N'),
  all(isCode('R'), ({ withPart }) => withPart !== false),
)
/** Outside firms paint under one number, which the configuration holds. */
const sharesWorkNumber: Rule = (position) => !isWork(position) && Boolean(configurationData.lacquerExtWorkNumber)
const lacquerLevel = all(any(isType(GRAPHICAL, HAIL_DAMAGE, MANUAL), isAdditionalWork), isCode('E', 'L', 'M'))
const lacquerMaterial = all(isDescribed, isPainting)

/** Fields that have no rule can't be changed here. */
const rules: Record<string, Rule | undefined> = {
  repairCode: isPainting,
  processName: isDescribed,
  processNameDamageScope: isDescribed,
  partName: isDescribed,
  amount: any(
    all(isCode('E'), isType(MANUAL)),
    isCode('C'),
    // The time of an Italian item is that of all its pieces, and would not follow.
    all(isType(ADDITIONAL), has('amount'), ({ italiaPart }) => !italiaPart),
    isMaterial,
    isType(IFL, TREATMENT),
  ),
  partNumber: all(isCode('E'), isType(GRAPHICAL, HAIL_DAMAGE, EXTERNAL, MANUAL)),
  price: any(
    all(isPriced, isType(GRAPHICAL, MANUAL, EXTERNAL)),
    isType(IFL, TREATMENT),
    all(isType(ADDITIONAL), has('price')),
    isMaterial,
  ),
  discount: all(isCode('E', 'L', 'M', 'N'), isDescribed),
  newForOld: all(isCode('E', 'L', 'M'), isDescribed),
  workNumber: all(not(isCode('N', 'C', 'R')), isType(GRAPHICAL, MANUAL, EXTERNAL), not(sharesWorkNumber)),
  workTime: all(any(isType(GRAPHICAL, MANUAL, EXTERNAL, IFL, TREATMENT), isAdditionalWork), not(isCode('C'))),
  workLevel: all(any(isType(GRAPHICAL, HAIL_DAMAGE, MANUAL, EXTERNAL), isAdditionalWork), isWork),
  workType: all(any(isType(GRAPHICAL, MANUAL, EXTERNAL, IFL, TREATMENT), isAdditionalWork), isWork),
  lacquerLevel,
  lacquerLevelCz: lacquerLevel,
  lacquerMaterial,
  lacquerSurface: lacquerMaterial,
  spotCount: isCode('C'),
}

/** In a calculation that may only be viewed the field still shows its value. */
export const hasField = (row: RepairPosition, field: string): boolean =>
  row.type !== PM_NOTALLOWED && Boolean(rules[field]?.(row))

export const editRules = {
  TYPE_MATERIAL,

  isEditAllowed: (row, field) => !configurationData.readOnly && hasField(row, field),
} satisfies Partial<DamageScope>
