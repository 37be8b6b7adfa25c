import type { AxleAnswer, AxleKind, AxleRecord } from '../../case/caseService/vehicle.ts'
import { refusalIn } from '../../shell/serverRequests.ts'
import type { Option, PatchOperation } from '../../shell/types.ts'
import { caseFieldOperations } from '../tab/saving.ts'
import type { Axle, ByAxle, TyreNeeds } from './types.ts'

export const perKind = <Value>(): ByAxle<Value> => ({ serial: {}, mounted: {}, unmounted: {}, spare: {} })

export const titleOf = ({ title }: Axle): string => (typeof title === 'string' ? title : (title?.label ?? ''))

/** Plain texts as a typeahead lists them, and the text of what it then holds. */
export const asEntries = (texts: string[]): { value: string }[] => texts.map((value) => ({ value }))
export const textOf = (held: { value: string } | string): string => (typeof held === 'string' ? held : held.value)

export function shownAxle(record: AxleRecord, manufacturers: readonly Option[]): Axle {
  const maker = manufacturers.find(({ code }) => String(code) === String(record.manufacturer_code))
  const axle: Axle = { ...record, title: record.tire_title, manufacturer: maker?.value ?? record.manufacturer }
  return { ...axle, $showComment: Boolean(axle.comment) }
}

const bareMembers = ['client_id', 'vehicle_id', 'kind', 'axle_number', 'sort_order', 'twins', '$showComment']

/** Whether somebody has written down anything of this axle's tyres. A tread depth of 0 is a finding. */
export const hasEntries = (axle: Axle): boolean =>
  Object.entries(axle).some(([member, value]) => !bareMembers.includes(member) && (value || value === 0))

export function axleFieldOperations(
  field: string,
  value: unknown,
  isSelect?: boolean,
  isFlat?: boolean,
): PatchOperation[] {
  const operations = caseFieldOperations(field, Number.isNaN(value) ? null : value, isSelect, isFlat)
  const isTypedPrice = operations.some(({ op, path }) => op === 'replace' && path === 'price')
  return isTypedPrice ? [...operations, { op: 'replace', path: 'price_calculated', value: false }] : operations
}

export function contentOf<Content>(answer: AxleAnswer<Content>): Content | undefined {
  if (answer.responseStatus !== 200) throw refusalIn(answer)
  return answer.content
}

/** Gives the answer, or nothing when the server refused; the user then knows. */
export async function patchAxle(
  { services, case2 }: TyreNeeds,
  kind: AxleKind,
  axleNumber: number,
  operations: PatchOperation[],
): Promise<AxleAnswer<AxleRecord> | undefined> {
  const { caseService, messageService } = services
  const answer = await caseService.patchAxles(case2.getId(), kind, axleNumber, operations)
  if (answer.responseStatus === 200) return answer
  void messageService.error(
    'case.edit.vehicleData.error.patchAxle.Title',
    'case.edit.vehicleData.error.patchAxle.Text',
    answer,
  )
  return undefined
}

/** Axles that have lost their catalogue tyre on the screen, while the server may still have it. */
export const withDroppedTyre = new WeakSet<Axle>()
