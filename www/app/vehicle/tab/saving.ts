import { watch } from 'vue'
import type { CaseAnswer, CasePatchOptions } from '../../entities/case.ts'
import { deepMerge, readPath, type DataRecord } from '../../entities/paths.ts'
import { choiceRecord, type Choice } from '../../fields/operations.ts'
import { useAutoSave, type AutoSave } from '../../fields/useAutoSave.ts'
import { savedUnder, type Save } from '../../fields/useEdit.ts'
import { isRefusal } from '../../fields/useSaving.ts'
import { isBlank } from '../../fields/values.ts'
import { refusalIn } from '../../shell/serverRequests.ts'
import type { PatchOperation } from '../../shell/types.ts'
import type { VehicleServices } from '../services.ts'
import type { VehicleCase } from './vehiclePage.ts'

/**
 * The ways to store a field of the case. What the server answers goes into the case. All reject when it refuses: a field tells the user
 * by itself, any other caller adds `.catch(caseErrorHandler)`.
 */
export interface VehicleSaving {
  /** For the `save` of a field that edits this member of the vehicle: `:save="page.saveField('vehicle_vin')"`. */
  saveField(name: string): Save<unknown>
  /** Stores a member of the vehicle; the empty text removes it. Gives false when it is held back. */
  save(name: string, value: unknown, event?: Event, callback?: () => unknown): Promise<CaseAnswer | false>
  /** Stores by patch path. With a third argument the value is a choice, with a fourth one that lies in "_code" and "_value". */
  saveCaseField(path: string, value: unknown, isChoice?: boolean, isFlat?: boolean): Promise<CaseAnswer>
  /** Stores what the case holds at these dotted paths. */
  saveCaseFields(paths: string[]): Promise<CaseAnswer>
  patch(operations: PatchOperation[], options?: CasePatchOptions): Promise<CaseAnswer>
  autoSave: Omit<AutoSave, 'datetimeError'>
  /** What runs after `save` of a field, stored or not. A panel enters its checks; a failed one only reaches the console. */
  complimentaryOnSaveChecks: Record<string, (() => unknown) | undefined>
}

const isRecord = (value: unknown): value is DataRecord =>
  typeof value === 'object' && value !== null && !(value instanceof Date)
const replace = (path: string, value: unknown): PatchOperation => ({ op: 'replace', path, value })
const remove = (path: string): PatchOperation => ({ op: 'remove', path })

function storedForm(held: unknown, event?: Event): unknown {
  const value = Array.isArray(held) ? choiceRecord(held as Choice[]) : isRecord(held) ? held.code : held
  const typed = (event?.target as HTMLInputElement | null | undefined)?.value
  const hasContent = typeof value === 'string' ? value !== '' : isRecord(value) && Object.keys(value).length > 0
  return !hasContent && typed ? typed : value
}

function flatChoiceOperations(path: string, value: unknown): PatchOperation[] {
  const [codePath, textPath] = [`${path}_code`, `${path}_value`]
  const choice: Choice = isRecord(value) ? value : { value: isBlank(value) ? '' : String(value) }
  if (choice.code === 0 || isBlank(choice.value)) return [remove(codePath), remove(textPath)]
  // Only the state of the tyres can be typed as well as chosen.
  const code = isBlank(choice.code) && path === 'vehicle_data/vehicle_state_tires' ? 'custom' : String(choice.code)
  return [replace(codePath, code), replace(textPath, choice.value)]
}

export function caseFieldOperations(
  path: string,
  value: unknown,
  isChoice?: boolean,
  isFlat?: boolean,
): PatchOperation[] {
  if (isChoice === undefined) return [isBlank(value) ? remove(path) : replace(path, value)]
  if (isFlat !== undefined) return flatChoiceOperations(path, value)
  const choice: Choice = isRecord(value) ? value : {}
  return [replace(`${path}/code`, choice.code ?? null), replace(`${path}/value`, choice.value ?? null)]
}

export function useVehicleSaving(services: VehicleServices, case2: VehicleCase): VehicleSaving {
  const { caseService, caseErrorHandler, messageService } = services
  const complimentaryOnSaveChecks: VehicleSaving['complimentaryOnSaveChecks'] = {}

  async function patch(operations: PatchOperation[], options?: CasePatchOptions): Promise<CaseAnswer> {
    const answer = await caseService.patch(case2.getId(), operations, options)
    if (isRefusal(answer)) throw refusalIn(answer)
    deepMerge(case2.data, answer.casedata)
    return answer
  }

  const { datetimeError, ...autoSave } = useAutoSave(patch)
  /** Saves that wait until the unreadable date on the page is put right. */
  const heldBack = new Map<string, () => Promise<unknown>>()
  watch(datetimeError, (isWrong) => {
    if (!isWrong) for (const send of [...heldBack.values()]) send().catch(caseErrorHandler)
  })

  async function runCheck(name: string): Promise<void> {
    await complimentaryOnSaveChecks[name]?.()
  }

  const save: VehicleSaving['save'] = async (name, held, event, callback) => {
    if (!name) return false
    const value = storedForm(held, event)
    heldBack.delete(name)
    if (datetimeError.value && value) {
      heldBack.set(name, () => save(name, held, event, callback))
      void messageService.error('errors.UnknownDatetimeFormatTitle', 'errors.UnknownDatetimeFormatText')
      return false
    }
    const path = `vehicle_data/${name}`
    try {
      const answer = await patch([value === '' ? remove(path) : replace(path, value ?? null)])
      // A merge keeps the entries that were taken out of a list.
      if (isRecord(value)) case2.data.vehicle_data[name] = value
      await callback?.()
      return answer
    } finally {
      runCheck(name).catch(console.warn)
    }
  }

  return {
    patch,
    save,
    autoSave,
    complimentaryOnSaveChecks,
    saveField: (name) => savedUnder(`vehicle_data/${name}`, (value: unknown) => save(name, value ?? '')),
    saveCaseField: (...args) => patch(caseFieldOperations(...args)),
    saveCaseFields: (paths) =>
      patch(paths.map((path) => replace(path.replaceAll('.', '/'), readPath(case2.data, path) ?? null))),
  }
}
