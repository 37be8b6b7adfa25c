/*
 * Reads the equipment of the case and keeps it up to date on the page, together with the bodies
 * and the taxation. A full update first asks for what the valuation requires and then reloads
 * everything; a corrected date only renews the worth of the items that are already shown. Both
 * ways report through `hasEquipmentFailed`. As requests may outlast the page, `isLeft` is checked
 * after waiting, before their results are used.
 */
import type { ZavExclusion } from '../../calculation/zavApiService.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { EquipmentCollection } from '../../vehicle/equipment/equipmentCollection.ts'
import type { CaseValuation } from '../caseValuation.ts'
import { askForRequirements } from './requirements.ts'
import type { EquipmentUpdate, TabServices, ValuationPage } from './valuationPage.ts'

/** From these follows the age of the vehicle. */
const daysOfAge: unknown[] = ['vehicle/first_registration', 'valuation/date']

export function equipmentUpdate(page: ValuationPage, services: TabServices): EquipmentUpdate {
  const { messageService, valuationService, zavApiService } = services
  const id = page.caseId
  // Numbers the calls of `renewWorth`, so that an answer that was overtaken by a newer call is
  // dropped.
  let readings = 0

  /** Gives whether the equipment has come. */
  async function readEquipment(key?: string): Promise<boolean> {
    const read = () => valuationService.getEquipment(id, key)
    const answer = await (page.isRunning ? waitFor(services.state, read) : read())
    if (page.isLeft) return false
    const { status, message, additional_code } = answer
    if (status === 'SUCCESS') {
      const { zav_exclusions = [], ...kinds } = answer.content ?? {}
      zavApiService.checkZAVExclusions(zav_exclusions as ZavExclusion[]).catch(console.warn)
      page.valuationEquipment = new EquipmentCollection(kinds, {
        updateFn: (operations, item) =>
          valuationService.equipmentPatch({ id, kind: item.getKind(), equipmentId: item.getZAVId()! }, operations),
      })
      return true
    }
    // The handler gets `readEquipment` itself for another try. If it gives no result, the
    // equipment counts as not read.
    if (message === 'valuation.mandatory-field-missing' || additional_code === 'valuation.back-dated')
      return (await valuationService.valuationErrorHandler(answer, readEquipment)) ?? false
    if (status === 'FAIL' && (message || additional_code))
      void messageService.error('common.Error', message || 'errors.unexpected.Text')
    return false
  }

  async function readBodies(): Promise<void> {
    if (!page.valuation2.areBodiesAvailable()) return
    await page.valuation2.getBodiesCollection()?.refreshBodies()
    page.preselectBody()
  }

  /** What the server wants to know first is asked by another try, or the next run. */
  async function renewWorth(): Promise<void> {
    const own = ++readings
    if (page.valuation2.areBodiesAvailable()) void page.valuation2.getBodiesCollection()?.renewWorth()
    const answer = await valuationService.getEquipment(id).catch(console.warn)
    // The collection is taken after the wait, since a reload may have replaced it in the meantime.
    const [collection, isRead] = [page.valuationEquipment, answer?.status === 'SUCCESS']
    if (page.isLeft || !collection || own !== readings) return
    collection.renewItems(answer?.content ?? {})
    page.hasEquipmentFailed = !isRead
  }

  /** The slides show that it has failed, and offer another try. */
  async function reloadEquipment(): Promise<boolean> {
    page.hasEquipmentFailed = false
    // Logs the failure and yields false, which the callers can tell from a regular result.
    const failed = (failure: unknown): false => (console.warn('The equipment could not be updated', failure), false)
    const hasEquipment = await readEquipment().catch(failed)
    if (page.isLeft) return false
    const needsTaxation = page.valuation2.isFirstRegistrationSet() && !page.isOffline
    const rest = Promise.all([readBodies(), needsTaxation && page.initTaxationType()])
    // The bodies and the taxation are awaited even when the equipment itself has failed, so the
    // flag is set only after all of them have ended.
    page.hasEquipmentFailed = (await rest.catch(failed)) === false || !hasEquipment
    return !page.hasEquipmentFailed
  }

  return {
    reloadEquipment,

    // Wraps the update function of this one valuation, so each new valuation needs its own call. A
    // second call for the same one would put a wrapper around the wrapper and renew twice.
    followAge(valuation: CaseValuation) {
      const update = valuation.getUpdateFn()
      if (!update) return
      valuation.setUpdateFn(async (operations, ...more) => {
        const answer = await update(operations, ...more)
        // Runs after the server has answered, so that the worth is read with the new day. The one
        // who stores doesn't wait for it.
        if (operations.some(({ path }) => daysOfAge.includes(path))) void renewWorth()
        return answer
      })
    },

    async updateEquipment(target) {
      const asks = page.isValuationAvailable && !page.readOnly && !page.isOffline && !page.isLeft
      // A run checks for itself, so nobody needs to hear that this check has failed.
      const goesOn = !asks || (await askForRequirements(page, services, target, false).catch(console.warn))
      // The equipment is reloaded even if the requirements were not met. Only a result of exactly
      // true lets the caller go on, since a failed check yields undefined.
      return !page.isLeft && (await reloadEquipment()) && goesOn === true
    },
  }
}
