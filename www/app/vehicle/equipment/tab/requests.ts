/*
 * Wraps the service calls about a case's equipment so that they wait for each other: reads and
 * changes go through `read` and `change` under the case id. Item edits are bundled in `ofItems`
 * for the collection, and the lists of the manual dialog have their own pair.
 */
import { refusalIn } from '../../../shell/serverRequests.ts'
import { createTurns, readingTurns } from '../../../shell/turns.ts'
import { isOk, isSuccess, type StatusEnvelope } from '../../../shell/types.ts'
import type { CaseEditService, EquipmentRecord } from '../../caseEditService.ts'
import type { Equipment } from '../equipment.ts'
import type { EquipmentOptions } from '../equipmentCollection.ts'
import type { ManualLists } from '../manual/addManualEquipmentModalController.ts'

/**
 * These answers carry `status` where refusalIn is given a `resultCode`, so the value is copied
 * across.
 */
export function confirmed<Answer extends StatusEnvelope>(answer: Answer): Answer {
  if (!isSuccess(answer)) throw refusalIn({ ...answer, resultCode: answer.status })
  return answer
}

/**
 * One set of turns for the module, so separate calls of equipmentRequests for the same case still
 * share it.
 */
const inTurn = createTurns()

/** The requests about the equipment of one case. They take turns, so that edits arrive in their order and a read sees them all. */
export function equipmentRequests(service: CaseEditService, id: string) {
  const { read, change } = readingTurns(inTurn)
  const addressOf = (item: Equipment) => ({ id, kind: item.getKind(), zav_id: item.getZAVId() })

  /** Descriptions whose creation got no answer; the server may have them. */
  const unanswered = new Set<string | undefined>()
  async function create(kind: string, record: EquipmentRecord) {
    const { description } = record
    // A repeat after a lost answer first looks for the stored record. A refused read ends the
    // attempt too, as creating blindly might store the item twice.
    if (unanswered.has(description)) {
      const answer = await service.getCaseEquipment({ id })
      const content = answer.content?.[kind]?.findLast((held) => held.user_input && held.description === description)
      if (content || !isOk(answer)) return { ...answer, content }
    }
    unanswered.add(description)
    const answer = await service.equipmentAdd({ id, kind }, record)
    // Not reached when the request throws, so the description stays marked for the next try.
    unanswered.delete(description)
    return answer
  }

  return {
    ofItems: {
      updateFn: (operations, item) => change(id, () => service.equipmentPatch(addressOf(item), operations)),
      createFn: (kind, record) => change(id, () => create(kind, record)),
      deleteFn: (item) => change(id, () => service.equipmentRemove(addressOf(item))),
    } satisfies EquipmentOptions,
    /** The manual equipment is not kept on the device. */
    readAll: (isOffline: boolean) =>
      read(id, () =>
        Promise.all([service.getCaseEquipment({ id }), isOffline ? undefined : service.getCaseEquipmentManual({ id })]),
      ),
    readManual: () => read(id, () => service.getCaseEquipmentManual({ id })),
    saveManual: (lists: ManualLists) => change(id, () => service.saveCaseEquipmentManual(id, lists)),
  }
}
