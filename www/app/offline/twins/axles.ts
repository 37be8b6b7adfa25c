/*
 * Serves the axle lists of a case stored on the device: reads them, edits one axle, and resets or
 * copies them. The lists stand in the case record under vehicle_data.vehicle_axle, one per kind,
 * and every method looks them up there anew. Reading also brings them into line with the vehicle's
 * number of axles, so a changed number reaches the lists once getAxles has run.
 */
import type { AxleKind, AxleRecord, AxlesByKind } from '../../case/caseService/vehicle.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import type { PatchOperation } from '../../shell/types.ts'
import { findingsOf, followersOf, takeSize } from '../../vehicle/tyres/axleFormula.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import type { OfflineCase } from '../store/types.ts'
import { caseOf, editEntry, ok, rewrite } from './contract.ts'

const mostAxles = 99

const axlesIn = (record: OfflineCase): AxlesByKind => (record.vehicle_data?.vehicle_axle ?? {}) as AxlesByKind

/** One mounted and one unmounted record for each axle, numbered from 1. Without a total the lists keep their lengths. */
function fitted(record: OfflineCase): AxlesByKind {
  const axles = axlesIn(record)
  // A missing or unreadable total gives NaN, which equals no length and fails total >= 0, so the
  // lists are then renumbered at the length they have.
  const total = Number.parseInt(String(record.vehicle_data?.vehicle_number_of_axles_total), 10)
  if (axles.mounted?.length === total) return axles
  function fit(kind: AxleKind): AxleRecord[] {
    // With a total of 3 and two stored axles, both are kept and a third is added that takes its
    // owner fields from the first; with a total of 1 the second is dropped.
    const list = axles[kind] ?? []
    const { client_id = record.client_id, vehicle_id = record.id } = list[0] ?? {}
    return Array.from({ length: total >= 0 ? Math.min(total, mostAxles) : list.length }, (_, index) => ({
      ...(list[index] ?? { client_id, vehicle_id, kind }),
      axle_number: index + 1,
      sort_order: index + 1,
    }))
  }
  return { ...axles, mounted: fit('mounted'), unmounted: fit('unmounted') }
}

/** The server makes these when it is first asked for them, which may not have been before the case was taken along. */
function withSerialAndSpare(record: OfflineCase, axles: AxlesByKind): AxlesByKind {
  const blank = (kind: AxleKind, axle_number: number): AxleRecord => ({
    vehicle_id: record.id,
    kind,
    axle_number,
    sort_order: axle_number,
  })
  const { serial = [blank('serial', 1), blank('serial', 2)], spare = [blank('spare', 1)] } = axles
  return { ...axles, serial, spare }
}

export function axlesOffline(store: CaseOffline) {
  const listOf = (caseId: string, kind: AxleKind): AxleRecord[] => axlesIn(caseOf(store, caseId))[kind] ?? []

  return {
    getAxles(caseId: string) {
      const record = caseOf(store, caseId)
      const content = withSerialAndSpare(record, fitted(record))
      // An unchanged result is not written back. The comparison is of texts, so the order of keys
      // counts too.
      if (JSON.stringify(content) !== JSON.stringify(axlesIn(record)))
        store.replaceCaseProperty(caseId, 'vehicle_data.vehicle_axle', content)
      return ok({ content })
    },

    patchAxles(caseId: string, kind: AxleKind, number: number, operations: PatchOperation[]) {
      const position = listOf(caseId, kind).findIndex(({ axle_number }) => axle_number === number)
      const apply = (edits: PatchOperation[]): void =>
        editEntry(store, caseId, `vehicle_data/vehicle_axle/${kind}`, position, edits)
      for (const edit of operations) {
        // Followers are worked out from the axle as it stands after the edit, so the edits go in
        // one by one; a later edit can still overrule a follower of an earlier one.
        apply([edit])
        const followers = Object.entries(followersOf(edit, listOf(caseId, kind)[position] ?? {}))
        apply(followers.map(([path, value]) => replaceOperation(path, value)))
      }
      return ok()
    },

    resetAxles(caseId: string, kind: AxleKind) {
      const content = listOf(caseId, kind).map(({ client_id, vehicle_id, kind, axle_number, sort_order }) => ({
        client_id,
        vehicle_id,
        kind,
        axle_number,
        sort_order,
      }))
      store.replaceCaseProperty(caseId, `vehicle_data.vehicle_axle[${kind}]`, content)
      return ok({ content })
    },

    copyAxleFields: (caseId: string, kind: AxleKind, from: number) =>
      rewrite(store, caseId, (record) => {
        const list = axlesIn(record)[kind] ?? []
        const position = list.findIndex(({ axle_number }) => axle_number === from)
        // With axles 1, 2, 3 and from 1, axles 2 and 3 are cut off, refilled from axle 1 and
        // appended again with their own id, number and place. An unknown number cuts nothing, and
        // source stays unused.
        const behind = position < 0 ? [] : list.splice(position + 1)
        const source = list[position]!
        const content = behind.map((axle) => {
          const { id, axle_number, sort_order } = axle
          return { ...source, ...findingsOf(axle, source), id, axle_number, sort_order }
        })
        list.push(...content)
        return ok({ content })
      }),

    copyAxleKind: (caseId: string, from: AxleKind, to: AxleKind) =>
      rewrite(store, caseId, (record) => {
        const { [from]: sources = [], [to]: content = [] } = axlesIn(record)
        // Sizes are paired by place in the list, not by axle number.
        for (const [position, axle] of content.entries()) takeSize(axle, sources[position]?.dimension)
        return ok({ content })
      }),
  }
}
