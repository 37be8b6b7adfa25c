import { nothingToSave } from '../../../fields/useSaving.ts'
import { refusalIn } from '../../../shell/serverRequests.ts'
import { createTurns } from '../../../shell/turns.ts'
import type { Equipment } from '../equipment.ts'
import type { EquipmentCollection, EquipmentTest, Kinds } from '../equipmentCollection.ts'

export interface EquipmentListProps {
  equipmentCollection: EquipmentCollection
  kind: Kinds
  filterFn?: EquipmentTest
  /** Without it the empty row is shown, but can't be typed into. */
  canCreate?: boolean
  createKind?: string
  /** Locks the user's own rows. A case that the user may not edit locks all rows by itself. */
  disabled?: boolean
  /** Is marked in the descriptions. */
  searchText?: string
}

export const filterUserEquipment: EquipmentTest = (item) => item.isUserCreated()
export const filterSystemEquipment: EquipmentTest = (item) => !item.isUserCreated()

/** What typing does to the user's own rows. */
export function createEquipmentList(props: EquipmentListProps) {
  // A row is created once: what follows waits until its id is known.
  const inTurn = createTurns()

  function appendEmptyEquipment(): void {
    const { equipmentCollection: collection, canCreate, createKind } = props
    if (canCreate && createKind) collection.appendEquipment(createKind, collection._getNewUserEquipment(createKind))
  }

  /** Rejects when the server keeps the item. */
  function removeUserEquipment(item: Equipment): Promise<void> {
    const collection = props.equipmentCollection
    const isListed = (): boolean => collection.getEquipmentKind(item.getKind())?.includes(item) === true
    return inTurn('rows', async () => {
      if (!item.isPersisted() || !isListed()) return
      await collection.deleteEquipment(item)
      if (isListed()) throw refusalIn({ resultCode: 'EquipmentNotRemoved' })
    })
  }

  /** Follows a released key. Text that was pasted or dictated comes without one. */
  async function appendOrRemoveUserEquipment(
    event: Pick<KeyboardEvent, 'key'> | undefined,
    item: Equipment,
    mayAppend: boolean,
    mayRemove: boolean,
  ): Promise<void> {
    const hasText = item.getDescription().trim() !== ''
    if (mayAppend && hasText && event?.key !== 'Tab') appendEmptyEquipment()
    item.setSelected(hasText)
    if (mayRemove && !hasText && (event?.key === 'Backspace' || event?.key === 'Delete'))
      await removeUserEquipment(item)
  }

  /** Gives what the `save` of a field has to give. */
  async function createOrUpdateUserEquipment(
    item: Equipment,
    kind: string,
    description = item.getDescription(),
  ): Promise<unknown> {
    if (description.trim() === '') return nothingToSave
    const collection = props.equipmentCollection
    return inTurn('rows', async () => {
      if (item.isPersisted()) return item.storeProperty('description', description)
      const created = await collection.createEquipment(kind, { ...item.getData(), description, selected: true })
      if (!created) return false
      // What was typed meanwhile is stored when the field is left again.
      const typed = item.getDescription()
      item.setData(created)
      if (typed !== description) item.setDescription(typed)
      return created
    })
  }

  return { appendEmptyEquipment, appendOrRemoveUserEquipment, createOrUpdateUserEquipment, removeUserEquipment }
}

export type EquipmentList = ReturnType<typeof createEquipmentList>
