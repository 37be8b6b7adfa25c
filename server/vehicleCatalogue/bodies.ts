/** The bodies that vans and lorries can carry, and the refrigeration units for them. */
import { AGGREGATE_POSSIBLE_BODY_TYPE_CODES } from '../../www/app/vehicle/bodies/aggregateFormula.ts'
import type { Language } from '../handler.ts'
import { recordsOf, type EquipmentByKind, type Item } from './equipment.ts'
import { choiceMembers } from './identify.ts'
import type { Choice, Wording } from './types.ts'

/** What a search tree identifies. Each level stands in it as text, "_code" and "_zav". */
export interface Identified {
  locked?: boolean
  [member: string]: unknown
}

export interface BodyRecord extends Identified {
  id: string
  aggregate: Identified
  equipment: EquipmentByKind
}

/** A choice, and what can be chosen after it. */
interface Branch extends Choice {
  next: Branch[]
}

export interface Tree {
  /** The member of each level by the name of its field, from the root down. */
  levels: Record<string, string>
  root: Branch[]
}

const branch = (code: number, name: Wording, ...next: Branch[]): Branch => ({ code, name, next })
const hollvik = (...models: Branch[]) => branch(710, 'Hollvik', ...models)
const marnitz = (...models: Branch[]) => branch(720, 'Marnitz', ...models)
const lengths = [
  branch(1, ['4.20 m, 8 pallets', '4,20 m, 8 Paletten']),
  branch(2, ['6.10 m, 15 pallets', '6,10 m, 15 Paletten']),
  branch(3, ['7.30 m, 18 pallets', '7,30 m, 18 Paletten']),
]

export const bodyTree: Tree = {
  levels: { vehicletypes: 'body_type', manufacturers: 'manufacturer', basemodels: 'model', submodels: 'submodel' },
  root: [
    branch(
      10,
      ['Flatbed', 'Pritsche'],
      marnitz(branch(101, 'Plano', ...lengths), branch(102, 'Plano Alu', ...lengths)),
    ),
    branch(12, ['Three-way tipper', 'Dreiseitenkipper'], branch(730, 'Ostrakip', branch(121, 'Trio 18'))),
    branch(
      19,
      ['Box for dry freight', 'Trockenfrachtkoffer'],
      hollvik(branch(191, 'Cargo', ...lengths)),
      marnitz(branch(192, 'Kubus', ...lengths)),
    ),
    branch(20, ['Box for fresh food', 'Frischdienstkoffer'], hollvik(branch(201, 'Fresco', ...lengths))),
    branch(
      21,
      ['Deep-freeze box', 'Tiefkühlkoffer'],
      hollvik(branch(211, 'Polar', ...lengths), branch(212, 'Polar Duo', ...lengths.slice(1))),
      marnitz(branch(213, 'Kubus Frost', ...lengths)),
    ),
  ],
}

export const aggregateTree: Tree = {
  levels: { manufacturers: 'manufacturer', models: 'model' },
  root: [
    branch(810, 'Frigara', branch(1, 'FG 450'), branch(2, 'FG 850'), branch(3, 'FG 1150 Multi')),
    branch(820, 'Isvind', branch(4, 'E-Cool 60')),
  ],
}

/** All that can be chosen in a tree. */
export function choicesOf({ root }: Pick<Tree, 'root'>): Choice[] {
  return root.flatMap((one) => [one, ...choicesOf({ root: one.next })])
}

/** Each level with what it offers after the choices before it, and the choice that the record holds. */
export function walk({ levels, root }: Tree, record: Identified) {
  let offered = root
  return Object.entries(levels).map(([field, member]) => {
    const level = { field, member, offered, chosen: offered.find(({ code }) => code === record[`${member}_code`]) }
    offered = level.chosen?.next ?? []
    return level
  })
}

export const isComplete = (tree: Tree, record: Identified): boolean =>
  walk(tree, record).every(({ offered, chosen }) => chosen || offered.length === 0)

const open: Record<string, Item[]> = {
  serial: [
    { id: 601, name: ['Side underrun guard', 'Seitlicher Anfahrschutz'] },
    { id: 602, name: ['Lashing eyes', 'Zurrösen'] },
  ],
  serialPossible: [{ id: 651, name: ['Contour marking', 'Konturmarkierung'] }],
  optional: [
    { id: 701, name: ['Tool box', 'Werkzeugkasten'], price: 320 },
    { id: 702, name: ['LED work lights', 'LED-Arbeitsscheinwerfer'], price: 280 },
  ],
  optionalPossible: [{ id: 751, name: ['Tail lift, 1500 kg', 'Ladebordwand, 1500 kg'], price: 7900 }],
}
const boxExtras: Item[] = [
  { id: 703, name: ['Side door', 'Seitentür'], price: 1450 },
  { id: 704, name: ['Roof spoiler', 'Dachspoiler'], price: 1190 },
]
const coolingExtras: Item[] = [
  { id: 705, name: ['Temperature recorder', 'Temperaturschreiber'], price: 1260 },
  { id: 706, name: ['Sliding partition', 'Verschiebbare Trennwand'], price: 2380 },
]
const extrasByType: Record<string, Item[]> = {
  19: boxExtras,
  20: [...boxExtras, ...coolingExtras],
  21: [...boxExtras, ...coolingExtras],
}

export const bodyItems: readonly Item[] = [...Object.values(open).flat(), ...boxExtras, ...coolingExtras]

/** Gives a body the equipment of its type. Items that it had before stay as they were, and so do the user's own. */
export function equipBody(body: BodyRecord, caseId: string, language: Language): void {
  const kinds = { ...open, optional: [...open.optional!, ...(extrasByType[String(body.body_type_code)] ?? [])] }
  for (const [kind, items] of Object.entries(recordsOf(kinds, { caseId, language, byVin: false }))) {
    const held = body.equipment[kind] ?? []
    const listed = items.map((item) => held.find(({ zav_id }) => zav_id === item.zav_id) ?? item)
    body.equipment[kind] = [...listed, ...held.filter(({ user_input }) => user_input)]
  }
}

/**
 * The aggregate that a body has, also while somebody looks whether it is another. A box that has become a flatbed keeps what was entered of
 * it, but it counts no longer.
 */
export const fittedAggregate = ({ aggregate, body_type_code }: BodyRecord): Identified | undefined =>
  isComplete(aggregateTree, aggregate) && AGGREGATE_POSSIBLE_BODY_TYPE_CODES.includes(body_type_code)
    ? aggregate
    : undefined

export const newBody = (id: string): BodyRecord => ({ id, locked: false, aggregate: {}, equipment: {} })

/** Identifies a record by the codes of its levels. */
export function identifyAs(tree: Tree, record: Identified, codes: number[]): void {
  for (const [index, member] of Object.values(tree.levels).entries()) record[`${member}_code`] = codes[index]
  for (const { member, chosen } of walk(tree, record))
    if (chosen) Object.assign(record, choiceMembers(member, chosen, 'en'))
  record.locked = true
}
