import { inject } from 'vue'
import { entryKey, readEntry, writeEntry } from '../../../fields/keptEntries.ts'
import { targetKey } from '../../../fields/useKeptEntry.ts'
import { useServices } from '../../../useServices.ts'
import type { Equipment } from '../equipment.ts'
import type { EquipmentCollection } from '../equipmentCollection.ts'

/**
 * The names under which the device keeps what is typed into rows. A row that the server lacks has no id, so it gets a number; and
 * since the server's lists don't bring such rows back, each entry kept under a number gets a row again.
 */
export function useRowNames(collection: EquipmentCollection, createKind = ''): (item: Equipment) => string {
  const { storage, navigation } = useServices()
  const stored = storage.getStorage()
  const keyStart = entryKey(stored, navigation.router.currentRoute.value.path, `${inject(targetKey, () => '')()}|`)
  const newRow = `equipment/${createKind}/new/`
  const names = new WeakMap<Equipment, string>()

  const rows = collection.getEquipmentKind(createKind) ?? []
  const keptNames = Object.keys(stored)
    .filter((key) => key.startsWith(keyStart + newRow))
    .map((key) => key.slice(keyStart.length))
  let count = Math.max(0, ...keptNames.map((name) => Number(name.slice(newRow.length))))

  for (const name of keptNames) {
    const entry = readEntry<string>(stored, keyStart + name)!
    const text = entry.typed?.value
    const holder = rows.find((row) => row.isUserCreated() && row.getDescription() === text && !names.has(row))
    // Only the answer was lost; sending it again would list it twice.
    if (!text || holder?.isPersisted()) writeEntry(stored, keyStart + name, { label: entry.label, unanswered: [] })
    else names.set(holder ?? insertRow(), name)
  }

  /** The empty row stays the last. */
  function insertRow(): Equipment {
    const row = collection._getNewUserEquipment(createKind)
    const list = collection.createOrGetEquipmentKind(createKind)
    list.splice(list.at(-1)?.isPersisted() ? list.length : -1, 0, row)
    return row
  }

  return (item) => {
    if (!names.has(item))
      names.set(item, item.isPersisted() ? `equipment/${item.getKind()}/${item.getZAVId()}` : newRow + ++count)
    return names.get(item)!
  }
}
