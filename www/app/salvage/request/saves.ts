import dayjs from 'dayjs'
import { isBlank } from '../../fields/values.ts'
import { onlineOf } from '../../shell/offlineRouting.ts'
import type { PatchOperation } from '../../shell/types.ts'
import type { SalvageMarket } from '../entities/salvageMarket.ts'
import type { SalvageServices } from '../services.ts'
import { SALVAGE_VALID_UNTIL_OPTIONS, type HeldSalvage } from '../tab/salvageRecord.ts'

const freeTexts = new Set(['damage_description', 'comment'])

export type Saves = ReturnType<typeof createSaves>

/** How the fields of the offer are saved. Each save rejects when it fails; its field tells the user and keeps the entry. */
export function createSaves({ salvageService }: SalvageServices, held: HeldSalvage) {
  const { caseId, salvage, salvageData, unsaved } = held

  async function guarded(member: string, save: () => Promise<unknown>): Promise<void> {
    unsaved.add(member)
    await save()
    unsaved.delete(member)
  }

  function send(path: string, value: unknown, isRemoval: boolean, service = salvageService): Promise<void> {
    const operations: PatchOperation[] = [{ op: isRemoval ? 'remove' : 'replace', path, value }]
    const save = async () => salvage.takeAnswer(operations, await service.patch(caseId, operations))
    return guarded(path.replace(/^\//, ''), save)
  }

  /** For numbers, switches and the two free texts. Any other text would be removed: those go by `saveEntry`. */
  async function patch(path: string | undefined, value: unknown): Promise<void> {
    if (!path) return
    const isNoNumber = !freeTexts.has(path) && Number.isNaN(Number(value))
    await send(path, value, value === undefined || value === '' || isNoNumber)
  }

  const saveEntry = (member: string, value: unknown): Promise<void> =>
    guarded(member, () => salvage.patchProperty(member, value))

  const saveSpitedDate = (value: Date | string | null | undefined): Promise<void> =>
    send('/valid_until', value, isBlank(value) || !dayjs(value).isValid())

  /** Goes to the server also for a case that lies on the device. */
  const saveCarvalue = (path: string, value: unknown): Promise<void> =>
    send(path, value, isBlank(value), onlineOf(salvageService))

  /** Through the salvage record, whose answer says whether a request can be prepared now. */
  async function selectMarket(market: SalvageMarket, isSelected: boolean): Promise<void> {
    await patch(`${market.getShortId()}_selected`, isSelected)
    market.setProperty('selected', isSelected)
  }

  /** Only one way of giving the validity may count. */
  async function resetUnselectedValidUntilOption(code: string): Promise<void> {
    const left = code === SALVAGE_VALID_UNTIL_OPTIONS.TIME_SPAN.code ? 'valid_until' : 'valid_for_hours'
    if (salvageData[left]) await saveEntry(left, null)
  }

  return { patch, saveEntry, saveSpitedDate, saveCarvalue, selectMarket, resetUnselectedValidUntilOption }
}
