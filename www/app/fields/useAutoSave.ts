import { ref, type Ref } from 'vue'
import { useServices } from '../useServices.ts'
import type { PatchOperation } from '../shell/types.ts'
import { toSentDate } from './dateFormats.ts'
import { choiceOperations, fieldOperation, kbaNumber, typeaheadChoice, type Choice } from './operations.ts'
import { savedAlways, savedUnder, type Save } from './useEdit.ts'
import { nothingToSave } from './useSaving.ts'

interface AutoSaveOptions {
  /** Sends a text of digits as the number that it spells, as the valuation wants it. */
  digitsAsNumbers?: boolean
  /** Called with each path that was saved, and the answer. */
  callback?: (path: string, answer: unknown) => void
}

export interface AutoSave {
  /** True while a date field holds a text that is no date. */
  datetimeError: Readonly<Ref<boolean>>
  /** Saves a text, number or flag under the path; of a choice its code. */
  saveData(path: string): Save<unknown>
  /** Saves a date typed into a plain text field, in the format that the named list of patterns asks for. */
  saveDate(path: string, configkey: 'dateHourFormat' | 'dateConvertFormats'): Save<string>
  /** Saves a masked text; an emptied one stays as it was stored. */
  saveMaskData(path: string): Save<string>
  /** Saves a choice as its text and its key; the key under `keyPath`, else under the path with "_code". */
  saveSelectData(path: string, keyPath?: string): (choice: Choice | undefined) => Promise<unknown>
  /** The same for an entry of a typeahead's list or the user's own text. */
  saveSelectTypeahead(path: string, keyPath?: string): Save<Choice | string | undefined>
}

const savedAt = <Value>(path: string, save: (value: Value) => unknown): Save<Value> =>
  savedUnder(path, savedAlways(save))

/**
 * The saves of a page whose fields belong to members of one record. The page hands in the request that takes the edits:
 *
 *   const { saveData, saveSelectData } = useAutoSave((operations) => caseService.patch(caseId, operations))
 *   <TextField v-model="vehicle.vehicle_mileage_read" :save="saveData('vehicle_data/vehicle_mileage_read')" ... />
 */
export function useAutoSave(
  patch: (operations: PatchOperation[]) => Promise<unknown>,
  options: AutoSaveOptions = {},
): AutoSave {
  const { config, i18nService, messageService } = useServices()
  const datetimeError = ref(false)

  async function send(path: string, operations: PatchOperation[]): Promise<unknown> {
    const answer = await patch(operations)
    options.callback?.(path, answer)
    return answer
  }

  const saveField = (path: string, held: unknown): Promise<unknown> => {
    const value = held !== null && typeof held === 'object' && 'code' in held ? held.code : held
    const operation = fieldOperation(path, value)
    const isDigits = options.digitsAsNumbers && typeof value === 'string' && /^\d+$/.test(value)
    return send(path, [isDigits ? { ...operation, value: Number(value) } : operation])
  }

  return {
    datetimeError,
    saveData: (path) => savedAt(path, (value) => saveField(path, value)),

    saveDate: (path, configkey) =>
      savedAt(path, (text) => {
        const date = text && toSentDate(text, config[configkey], i18nService.getLibraryDateFormat())
        datetimeError.value = date === undefined
        if (date !== undefined) return saveField(path, date)
        void messageService.error('errors.UnknownDatetimeFormatTitle', 'errors.UnknownDatetimeFormatText')
        return false
      }),

    saveMaskData: (path) =>
      savedAt(path, (text) => {
        if (!text) return nothingToSave
        return send(path, [fieldOperation(path, path === 'vehicle_data/vehicle_kba_numbers' ? kbaNumber(text) : text)])
      }),

    saveSelectData: (path, keyPath) =>
      savedUnder(path, (choice: Choice | undefined) => send(path, choiceOperations(path, choice, keyPath))),

    saveSelectTypeahead: (path, keyPath) =>
      savedAt(path, (held) => send(path, choiceOperations(path, typeaheadChoice(held), keyPath))),
  }
}
