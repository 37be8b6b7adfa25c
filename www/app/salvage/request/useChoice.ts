import { computed, type WritableComputedRef } from 'vue'
import type { Option } from '../../shell/types.ts'
import type { SalvageRecord } from '../records.ts'

/** The code of a choice that the record holds as a whole entry, for a field that binds codes. */
export const useChoice = (
  record: SalvageRecord,
  member: 'location_country' | 'insurance',
  options: () => readonly Option[],
): WritableComputedRef<string> =>
  computed({
    get: () => record[member]?.code ?? '',
    set(code) {
      const entry = options().find((option) => option.code === code)
      record[member] = entry && { code, value: entry.value }
    },
  })
