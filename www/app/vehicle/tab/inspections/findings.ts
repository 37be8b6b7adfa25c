import { computed, ref } from 'vue'
import type { Option } from '../../../shell/types.ts'
import type { VehiclePage } from '../vehiclePage.ts'

/** The state in which the vehicle was seen and the conditions of the inspection, each with the list that offers them. */
const optionLists = {
  vehicle_state_inspection: 'inspection_state',
  vehicle_condition_inspection: 'inspection_condition',
}
export type FindingsField = keyof typeof optionLists

/** Entries chosen from a list, whose texts the user may reword. The case holds them as one record, code to text. */
export function useFindings(page: VehiclePage, field: FindingsField) {
  const stored = (page.vehicleData[field] ?? {}) as Record<string, string>
  const entries = ref<Option[]>(Object.entries(stored).map(([code, value]) => ({ code, value })))

  return {
    entries,
    selectable: computed(() =>
      (page.comboBoxes[optionLists[field]] ?? [])
        .filter((option) => !entries.value.some(({ code }) => code === option.code))
        .toSorted((a, b) => (a.sortOrder ?? 0) - (b.sortOrder ?? 0)),
    ),
    add: ({ code, value }: Option): void => void entries.value.push({ code, value }),
    clear: (code: string): void => void (entries.value = entries.value.filter((entry) => entry.code !== code)),
    save: () => page.save(field, entries.value),
  }
}
