import { computed } from 'vue'
import { choiceRecord } from '../../../fields/operations.ts'
import { savedUnder, useEdit } from '../../../fields/useEdit.ts'
import type { Option } from '../../../shell/types.ts'
import type { VehiclePage } from '../vehiclePage.ts'

/** The state in which the vehicle was seen and the conditions of the inspection, each with the list that offers them. */
const optionLists = {
  vehicle_state_inspection: 'inspection_state',
  vehicle_condition_inspection: 'inspection_condition',
}
export type FindingsField = keyof typeof optionLists

const entriesIn = (text: string): Option[] =>
  Object.entries(JSON.parse(text) as Record<string, string>).map(([code, value]) => ({ code, value }))

/**
 * Entries chosen from a list, whose texts the user may reword. The case holds them as one record, code to text. The whole record is the
 * value of one field, as JSON, so that the device keeps what was added and removed as well as what was typed.
 */
export function useFindings(page: VehiclePage, field: FindingsField, label: string) {
  const save = savedUnder(`vehicle_data/${field}`, (text: string) => page.save(field, entriesIn(text)))
  const edit = useEdit<string>({
    bound: () => JSON.stringify(page.vehicleData[field] ?? {}),
    update: (text) => (page.vehicleData[field] = choiceRecord(entriesIn(text))),
    save: () => save,
    field: { label, save },
    describe: (text) =>
      entriesIn(text)
        .map(({ value }) => value)
        .join(', '),
  })
  const entries = computed(() => entriesIn(edit.value.value))
  const change = (list: Option[]): void => edit.change(JSON.stringify(choiceRecord(list)))

  function store(list: Option[]): void {
    change(list)
    edit.commit()
  }

  return {
    entries,
    state: edit.state,
    selectable: computed(() =>
      (page.comboBoxes[optionLists[field]] ?? [])
        .filter((option) => !entries.value.some(({ code }) => code === option.code))
        .toSorted((a, b) => (a.sortOrder ?? 0) - (b.sortOrder ?? 0)),
    ),
    add: (option: Option): void => store([...entries.value, option]),
    clear: (code: string): void => store(entries.value.filter((entry) => entry.code !== code)),
    /** Is stored by `commit`. */
    reword: (code: string, value: string): void =>
      change(entries.value.map((entry) => (entry.code === code ? { code, value } : entry))),
    commit: (): void => edit.commit(),
  }
}
