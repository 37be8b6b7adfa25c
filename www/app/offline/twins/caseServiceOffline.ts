/*
 * Answers the requests about a case as a whole from the device: its lock, parts, summary, edits,
 * inspections, notes and breadcrumb pages. Reads work on a copy from `caseOf`. Edits of fields go
 * to the store as a nested partial record, while notes and new inspections are changed in a copy
 * of the record that `rewrite` stores back. Entries are found by id, and an unknown id leaves the
 * list as it is.
 */
import { casePagesOf } from '../../case/caseService/navigation.ts'
import type { VehicleNote } from '../../case/caseService/types.ts'
import { generateId } from '../../entities/ids.ts'
import { readPath, removePath, type DataRecord } from '../../entities/paths.ts'
import type { StorageService } from '../../shell/storageService.ts'
import type { PatchOperation } from '../../shell/types.ts'
import { correspondingPower } from '../../vehicle/powerFormula.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import { isHolder, mergeInto, parsePathArray } from '../store/merging.ts'
import { nameOf, timeStamp } from '../store/stamps.ts'
import { axlesOffline } from './axles.ts'
import { caseOf, editEntry, ok, partialOf, positionOf, rewrite, success, without } from './contract.ts'

/** The parts of a record that can be asked for by a name of their own. */
const parts: Record<string, string> = {
  case_no: 'admin_data.case_no',
  calculations_selected: 'calculations.selected',
}

/** Records from which the user also takes entries away, which a merge would bring back. */
const findings = ['vehicle_data.vehicle_state_inspection', 'vehicle_data.vehicle_condition_inspection']

const noteAnswer = <Data>(data?: Data) => ({ ...success(data), responseStatus: 200 })

export function CaseServiceOffline(store: CaseOffline, storage: Pick<StorageService, 'getStorage'>) {
  // Read at each call, so a lock or a note carries the user of that moment.
  const user = () => storage.getStorage().user
  const inspectionsIn = (record: DataRecord) => readPath<DataRecord[]>(record, 'vehicle_data.vehicle_inspection')
  const notesOf = (caseId: string): DataRecord[] => caseOf(store, caseId).notes ?? []

  return {
    unlock: () => false,
    getLockData: () => ok({ lockdata: { overtaking_allowed: true, is_locked: false } }),
    lock() {
      // Writes nothing: the answer alone tells the page that the current user holds the lock and
      // has the case offline.
      const [id, name] = [user()?.id, nameOf(user())]
      const lock = { is_locked: true, lock_user_id: id, lock_user_name: name, lock_datetime: timeStamp() }
      return ok({ lockdata: { ...lock, case_offline: true, case_offline_user_id: id, case_offline_user_name: name } })
    },

    get: (caseId: string) => ({ casedata: caseOf(store, caseId) }),

    getPart(caseId: string, names: string[]) {
      const record = caseOf(store, caseId)
      // 'case_no' is read at 'admin_data.case_no', whereas a name without an entry in `parts`,
      // such as 'id', is itself the path.
      return success(Object.fromEntries(names.map((name) => [name, readPath(record, parts[name] ?? name)])))
    },

    getSummary(caseId: string) {
      const { admin_data, vehicle_data, participants, calculations, mediaFiles } = caseOf(store, caseId)
      // The vehicle's own picture lies on the server.
      const photo = mediaFiles?.PHOTO?.find(({ assessment }) => assessment)?.link
      // Without a photo whose `assessment` is set nothing is spread in below, and a `photo`
      // already in the vehicle data stays.
      const content = {
        caseInfoSummary: admin_data,
        vehicleSummary: { ...vehicle_data, ...(photo && { photo }) },
        participantSummary: participants?.participants,
        calculationSummary: { calculations_selected: calculations?.selected, calculations: calculations?.calculations },
        valuationSummary: {},
        mediaSummary: {},
        salvageSummary: {},
      }
      return { content }
    },

    getMemo(caseId: string) {
      const { inbox } = caseOf(store, caseId)
      return isHolder(inbox) && Object.keys(inbox).length > 0 ? success(inbox) : { status: 'FAIL' }
    },

    patch(caseId: string, operations: PatchOperation[]) {
      const before = caseOf(store, caseId)
      const casedata = partialOf(operations)
      if (operations.some(({ path }) => path?.startsWith('vehicle_data/vehicle_power'))) {
        // `edited` is the object inside `casedata`, so the values worked out here are both stored
        // and answered. It is spread over the stored vehicle, so a new value counts before the old
        // one.
        const edited = casedata.vehicle_data as DataRecord
        Object.assign(edited, correspondingPower({ ...before.vehicle_data, ...edited }))
      }
      // With A and B stored and an edit that gives just B, a merge would keep A. So the findings
      // replace the stored value and leave `casedata`, and the update below doesn't touch them
      // again.
      const replaced = findings
        .filter((path) => readPath(casedata, path))
        .map((path) => [path, readPath(casedata, path)] as const)
      for (const [path, value] of replaced) {
        store.replaceCaseProperty(caseId, path, value)
        removePath(casedata, path)
      }
      // Once a finding came out of it, `vehicle_data` surely exists; without the first test
      // `Object.keys` would throw on an edit of other sections.
      if (replaced.length > 0 && Object.keys(casedata.vehicle_data as object).length === 0) delete casedata.vehicle_data
      store.updateCase(caseId, casedata, { replaceLists: true })
      // The answer has to show the findings again. Each path has a single dot, so one replacement
      // gives the slashes that `parsePathArray` takes.
      for (const [path, value] of replaced) mergeInto(casedata, parsePathArray(path.replace('.', '/'), value))
      return ok({ casedata })
    },

    ...axlesOffline(store),

    createInspection: (caseId: string) =>
      rewrite(store, caseId, (record) => {
        const inspections = inspectionsIn(record) ?? []
        // Counts on from the length: with one inspection stored, the next gets `sort_order` 2.
        const inspection = { id: generateId(), vehicle_id: caseId, sort_order: inspections.length + 1 }
        record.vehicle_data = { ...record.vehicle_data, vehicle_inspection: [...inspections, inspection] }
        return ok({ inspection })
      }),

    patchInspection(caseId: string, id: string, operations: PatchOperation[]) {
      const position = positionOf(inspectionsIn(caseOf(store, caseId)), id)
      editEntry(store, caseId, 'vehicle_data/vehicle_inspection', position, operations)
      return ok()
    },

    removeInspection(caseId: string, id: string) {
      const others = without(inspectionsIn(caseOf(store, caseId)), id)
      store.replaceCaseProperty(caseId, 'vehicle_data.vehicle_inspection', others)
      return ok()
    },

    getVehicleNotes: (caseId: string) => noteAnswer(notesOf(caseId)),

    addVehicleNote(caseId: string, { note }: VehicleNote) {
      const now = timeStamp()
      const author = { created_by: nameOf(user()), created_by_id: user()?.id }
      const added = { id: generateId(), vehicle_id: caseId, ...author, created: now, modified: now, note }
      rewrite(store, caseId, (record) => (record.notes ??= []).push(added))
      return noteAnswer(added)
    },

    deleteVehicleNote(caseId: string, id: string) {
      const position = positionOf(notesOf(caseId), id)
      // The position comes from another copy of the case, but holds in this one, as nothing is
      // written in between.
      if (position >= 0) rewrite(store, caseId, ({ notes }) => notes!.splice(position, 1))
      return noteAnswer(true)
    },

    updateVehicleNote(caseId: string, { id, note }: VehicleNote) {
      const position = positionOf(notesOf(caseId), id)
      if (position < 0) return noteAnswer()
      const change = { note, modified: timeStamp() }
      // `Object.assign` gives back the changed note, which `rewrite` hands on, so the answer has
      // the whole note and not just the change.
      return noteAnswer(rewrite(store, caseId, ({ notes }) => Object.assign(notes![position]!, change)))
    },

    getBreadcrumbPages(caseId: string) {
      const { pages, calculations } = caseOf(store, caseId)
      return { data: casePagesOf(pages as object[] | undefined, calculations?.selected ?? '') }
    },
  }
}
