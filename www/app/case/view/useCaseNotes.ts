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

  /** Gives whether the notes could be read. */
  async function read(): Promise<boolean> {
    const answer = await caseService.getVehicleNotes(caseId).catch(() => undefined)
    if (!isSuccess(answer)) return false
    const time = ({ created = '' }: VehicleNote): string => created
    state.notes = (answer?.data ?? []).toSorted((a, b) => (time(a) < time(b) ? 1 : time(a) > time(b) ? -1 : 0))
    return true
  }

  const canEditNote = ({ created_by_id }: VehicleNote): boolean =>
    String(created_by_id) === String(userService.getUser()?.id)

  /** On a broken connection the server may have a note without saying so, or twice, as browsers repeat the request. So the list decides. */
  async function add(note: VehicleNote): Promise<boolean> {
    const known = new Set(state.notes.map(({ id }) => id))
    const adding = caseService.addVehicleNote(caseId, note)
    const isRead = await adding.then(read, read)
    if (state.notes.some((found) => !known.has(found.id) && canEditNote(found) && found.note === note.note)) return true
    const answer = await request(adding)
    if (answer?.data && !isRead) state.notes.unshift(answer.data)
    return answer !== undefined
  }

  async function update(note: VehicleNote): Promise<boolean> {
    const answer = await request(caseService.updateVehicleNote(caseId, note))
    if (answer) state.notes = state.notes.map((item) => (item.id === note.id ? { ...note, ...answer.data } : item))
    return answer !== undefined
  }

  return {
    state,

    async load(): Promise<void> {
      state.isLoading = true
      state.hasFailed = !(await read())
      state.isLoading = false
    },

    canEditNote,

    enterEditMode(note?: VehicleNote): void {
      state.editted_note = note ? { ...note } : { note: '' }
    },
    exitEditMode(): void {
      state.editted_note = undefined
    },

    async addOrEditNote(): Promise<void> {
      const note = state.editted_note
      if (!note) return
      const save = note.id ? update : add
      if (await save({ ...note })) state.editted_note = undefined
    },

    async deleteCaseNote({ id }: VehicleNote): Promise<void> {
      if (id && (await request(caseService.deleteVehicleNote(caseId, id))))
        state.notes = state.notes.filter((note) => note.id !== id)
    },

    /** Nothing while it is not known whether there are notes. */
    result: () => (state.hasFailed || state.isLoading ? undefined : { has_vehicle_notes: state.notes.length > 0 }),
  }
}
