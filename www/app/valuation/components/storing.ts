/** How the forms of the valuation store into the vehicle's valuation, a body, an aggregate or an item of equipment. */
import { replaceOperation } from '../../entities/patchOperations.ts'
import type { RemoteEntity } from '../../entities/remoteEntity.ts'
import { isRefusal } from '../../fields/useSaving.ts'
import { refusalIn } from '../../shell/serverRequests.ts'
import type { Option, PatchOperation, ResultCodeEnvelope } from '../../shell/types.ts'
import type { Equipment } from '../../vehicle/equipment/equipment.ts'

export type Storing = Pick<RemoteEntity<object>, 'getUpdateFn' | 'getProperty' | 'setProperty' | 'setProperties'>

/** Merges the answer into the entity. Rejects also for a refusal that comes inside an answer. */
export async function store(entity: Storing, operations: PatchOperation[]): Promise<unknown> {
  const update = entity.getUpdateFn()
  if (!update) throw new Error('This record cannot be changed')
  const answer = (await update(operations)) as ResultCodeEnvelope & { content?: unknown; data?: unknown }
  if (isRefusal(answer)) throw refusalIn({ ...answer, resultCode: answer.resultCode ?? 'FAIL' })
  entity.setProperties(answer.content ?? answer.data)
  return answer
}

/** Dotted paths of an entry's code and of its text. */
export type ChoicePaths = readonly [code: string, text: string]

/** A choice that was taken back is two replacements without values. */
export const storeChoice = (entity: Storing, [code, text]: ChoicePaths, entry: Option | undefined): Promise<unknown> =>
  store(entity, [replaceOperation(code, entry?.code || undefined), replaceOperation(text, entry?.value || undefined)])

export const isGiven = (value: unknown): boolean => Boolean(value) || value === 0

export function equipmentOperations(path: string, value: unknown): PatchOperation[] {
  if (!isGiven(value)) return [{ op: 'remove', path }]
  const { code, value: text } = value as Partial<Option>
  if (!code || !text) return [replaceOperation(path, value)]
  return [replaceOperation(`${path}_code`, code), replaceOperation(`${path}_value`, text)]
}

export const storeEquipment = (item: Equipment, path: string, value: unknown): Promise<unknown> =>
  store(item, equipmentOperations(path, value))
