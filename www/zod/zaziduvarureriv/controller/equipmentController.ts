import type { Maybe } from '../model/records.ts'

export interface EquipmentChanges {
  selected: number[]
  deselected: number[]
}
type List = keyof EquipmentChanges

/** A number leaves the other list only when it is chosen again while it stands in its own; the server knows the lists that way. */
function add(equipment: number, own: List, other: List): void {
  const lists = equipmentController
  if (!lists[own].includes(equipment)) {
    lists[own].push(equipment)
    return
  }
  const index = lists[other].indexOf(equipment)
  if (index >= 0) lists[other].splice(index, 1)
}

const without = (list: readonly number[], sent: readonly number[]): number[] =>
  list.filter((one) => !sent.includes(one))

/** The equipment that the user chose or removed since the last save. */
export const equipmentController = {
  selected: [] as number[],
  deselected: [] as number[],
  /** The server knows the change already; positions and result have to follow. */
  wasModified: false,

  addSelected: (equipment: number): void => add(equipment, 'selected', 'deselected'),
  addDeselected: (equipment: number): void => add(equipment, 'deselected', 'selected'),
  updateEquipment(added: Maybe<readonly number[]>, removed: Maybe<readonly number[]>): void {
    for (const equipment of added ?? []) equipmentController.addSelected(equipment)
    for (const equipment of removed ?? []) equipmentController.addDeselected(equipment)
  },

  hasModifications: (): boolean => equipmentController.selected.length > 0 || equipmentController.deselected.length > 0,
  setWasModified: (wasModified: boolean): boolean => (equipmentController.wasModified = wasModified),
  getWasModified: (): boolean => equipmentController.wasModified,
  getSaveData: (): EquipmentChanges => ({
    selected: equipmentController.selected,
    deselected: equipmentController.deselected,
  }),

  /** Empties both lists, or only drops what was sent; what came since stays. */
  reset(sent?: EquipmentChanges): void {
    const { selected, deselected } = equipmentController
    equipmentController.selected = sent ? without(selected, sent.selected) : []
    equipmentController.deselected = sent ? without(deselected, sent.deselected) : []
  },
}

declare module '../../modules.ts' {
  interface Modules {
    'zod.controller.equipmentController': typeof equipmentController
  }
}
