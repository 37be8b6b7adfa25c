import { reactive } from 'vue'
import type { UserService } from '../../session/userService.ts'
import { isSuccess, type StatusEnvelope } from '../../shell/types.ts'
import type { CaseService, VehicleNote } from '../caseService/types.ts'

export interface CaseNotesNeeds {
  caseService: Pick<CaseService, 'getVehicleNotes' | 'addVehicleNote' | 'updateVehicleNote' | 'deleteVehicleNote'>
  userService: Pick<UserService, 'getUser'>
  casePermissionDenied(failure: unknown): void
}

/** The notes that the users of a case keep about its vehicle. */
export function useCaseNotes({ caseService, userService, casePermissionDenied }: CaseNotesNeeds, caseId: string) {
  const state = reactive({
    /** Newest first. */
    notes: [] as VehicleNote[],
    isLoading: true,
    /** The notes could not be read. */
    hasFailed: false,
    /** A copy: the list keeps the stored text until the new one has been taken. */
    editted_note: undefined as VehicleNote | undefined,
  })

  /** Tells the user when the server did not do what was asked. */
  async function request<Answer extends StatusEnvelope>(asked: Promise<Answer>): Promise<Answer | undefined> {
    try {
      const answer = await asked
      if (isSuccess(answer)) return answer
      casePermissionDenied(answer)
    } catch (error) {
      casePermissionDenied(error)
    }
    return undefined
  }

  return {
    state,

    async load(): Promise<void> {
      state.isLoading = true
      const answer = await caseService.getVehicleNotes(caseId).catch(() => undefined)
      const time = ({ created = '' }: VehicleNote): string => created
      state.hasFailed = !isSuccess(answer)
      if (isSuccess(answer))
        state.notes = (answer?.data ?? []).toSorted((a, b) => (time(a) < time(b) ? 1 : time(a) > time(b) ? -1 : 0))
      state.isLoading = false
    },

    canEditNote: ({ created_by_id }: VehicleNote): boolean =>
      String(created_by_id) === String(userService.getUser()?.id),

    enterEditMode(note?: VehicleNote): void {
      state.editted_note = note ? { ...note } : { note: '' }
    },
    exitEditMode(): void {
      state.editted_note = undefined
    },

    async addOrEditNote(): Promise<void> {
      const note = state.editted_note
      if (!note) return
      const save = note.id ? caseService.updateVehicleNote : caseService.addVehicleNote
      const answer = await request(save(caseId, { ...note }))
      if (!answer) return
      if (note.id) state.notes = state.notes.map((item) => (item.id === note.id ? { ...note, ...answer.data } : item))
      else if (answer.data) state.notes.unshift(answer.data)
      state.editted_note = undefined
    },

    async deleteCaseNote({ id }: VehicleNote): Promise<void> {
      if (id && (await request(caseService.deleteVehicleNote(caseId, id))))
        state.notes = state.notes.filter((note) => note.id !== id)
    },

    /** Nothing while it is not known whether there are notes. */
    result: () => (state.hasFailed || state.isLoading ? undefined : { has_vehicle_notes: state.notes.length > 0 }),
  }
}
