import { reactive, watch } from 'vue'
import type { Services } from '../../services.ts'
import { gone, isGone } from '../../shell/serverRequests.ts'
import { isSuccess, type StatusEnvelope } from '../../shell/types.ts'
import type { VehicleNote } from '../caseService/types.ts'
import { keptNote } from './keptNote.ts'

type Needs = Pick<Services, 'caseService' | 'userService' | 'casePermissionDenied' | 'navigation' | 'storage'>

/** The notes that the users of a case keep about its vehicle. */
export function useCaseNotes(needs: Needs, caseId: string) {
  const { caseService, userService, casePermissionDenied } = needs
  const kept = keptNote(needs, caseId)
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

  const ids = (): VehicleNote['id'][] => state.notes.map(({ id }) => id)
  const isStored = ({ id, note }: VehicleNote): boolean =>
    state.notes.some((found) => found.id === id && found.note === note)
  /** What has become of a new note on the server. */
  const arrivalsOf = ({ note }: VehicleNote, knownIds: VehicleNote['id'][]): VehicleNote[] =>
    state.notes.filter((found) => !knownIds.includes(found.id) && canEditNote(found) && found.note === note)

  watch(
    () => state.editted_note && { ...state.editted_note },
    (note) => (note?.note.trim() && !isStored(note) ? kept.keep(note, ids()) : kept.drop()),
    { flush: 'sync' },
  )

  /** The page may have ended while the note was on its way, and the note that was being changed may be gone. */
  function resumeEditing(): void {
    const { note, knownIds = [] } = kept.read() ?? {}
    if (!note) return
    if (note.id ? isStored(note) : arrivalsOf(note, knownIds).length > 0) kept.drop()
    else state.editted_note = ids().includes(note.id) ? { ...note } : { note: note.note }
  }

  async function remove(id: string): Promise<StatusEnvelope> {
    let answer: StatusEnvelope = { status: 'SUCCESS' }
    await gone(caseService.deleteVehicleNote(caseId, id).then((given) => (answer = given)))
    if (isSuccess(answer)) state.notes = state.notes.filter((note) => note.id !== id)
    return answer
  }

  /** A twin that can't be taken back stays in the list, where the user can delete it. */
  const takeBack = ({ id }: VehicleNote): Promise<unknown> => remove(id!).catch(console.warn)

  /** On a broken connection the server may have a note without saying so, or twice, as browsers repeat the request. So the list decides. */
  async function add(note: VehicleNote): Promise<boolean> {
    const known = ids()
    const adding = caseService.addVehicleNote(caseId, note)
    const isRead = await adding.then(read, read)
    const [arrived, ...twins] = arrivalsOf(note, known)
    await Promise.all(twins.map(takeBack))
    if (arrived) return true
    const answer = await request(adding)
    if (answer?.data && !isRead) state.notes.unshift(answer.data)
    return answer !== undefined
  }

  /** What was typed for a note that was deleted elsewhere can still be added as a new one. */
  function detach({ id, note }: VehicleNote): void {
    state.notes = state.notes.filter((item) => item.id !== id)
    state.editted_note = { note }
  }

  async function update(note: VehicleNote): Promise<boolean> {
    const updating = caseService.updateVehicleNote(caseId, note).catch((failure: unknown) => {
      if (isGone(failure)) detach(note)
      throw failure
    })
    const answer = await request(updating)
    if (answer) state.notes = state.notes.map((item) => (item.id === note.id ? { ...note, ...answer.data } : item))
    return answer !== undefined
  }

  return {
    state,

    async load(): Promise<void> {
      state.isLoading = true
      state.hasFailed = !(await read())
      state.isLoading = false
      if (!state.hasFailed) resumeEditing()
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
      if (!(await save({ ...note }))) return
      state.editted_note = undefined
      // The dialog may be gone by now, and its watcher with it.
      kept.drop()
    },

    async deleteCaseNote({ id }: VehicleNote): Promise<void> {
      if (id) await request(remove(id))
    },

    /** Nothing while it is not known whether there are notes. */
    result: () => (state.hasFailed || state.isLoading ? undefined : { has_vehicle_notes: state.notes.length > 0 }),
  }
}
