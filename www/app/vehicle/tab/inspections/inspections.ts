import dayjs from 'dayjs'
import { reactive, watch } from 'vue'
import type { Inspection } from '../../../case/caseService/vehicle.ts'
import { isValidDate, readDate } from '../../../case/dates.ts'
import { readPath } from '../../../entities/paths.ts'
import { fieldOperation } from '../../../fields/operations.ts'
import { gone, refusalIn } from '../../../shell/serverRequests.ts'
import { isOk, type PatchOperation, type ResultCodeEnvelope } from '../../../shell/types.ts'
import { panelState, type TabStrip, type VehiclePage } from '../vehiclePage.ts'

/** `time` ("HH:mm") is the page's own; the server keeps it in `date`. */
export type ShownInspection = Inspection & { time?: string | null }

/** A part that was never given counts as now. An emptied day gives nothing, but an emptied time must not take the day with it. */
function joinDateAndTime({ date, time = dayjs().format('HH:mm') }: Partial<ShownInspection>) {
  const day = readDate(date === undefined && time ? new Date() : date)
  const [, hour, minute] = /^(\d\d):(\d\d)/.exec(time || '00:00') ?? []
  if (!isValidDate(day) || !hour) return undefined
  return dayjs(day).hour(Number(hour)).minute(Number(minute)).second(0).format('YYYY-MM-DDTHH:mm:ssZ')
}

/** Splits the stored point in time for the two fields. */
function showDate(inspection: ShownInspection, stored: unknown): void {
  const date = readDate(stored)
  inspection.date = isValidDate(date) ? dayjs(date).format('YYYY-MM-DD') : undefined
  inspection.time = isValidDate(date) ? dayjs(date).format('HH:mm') : undefined
}

function accepted<Answer extends ResultCodeEnvelope>(answer: Answer): Answer {
  if (!isOk(answer)) throw refusalIn(answer)
  return answer
}

/** The inspections of the case, each with a tab. Adding and removing tell their failures; the saves reject, for their fields to tell. */
export const inspectionsOf = panelState((page) => {
  const { caseId } = page
  const { caseService, caseErrorHandler, i18nService } = page.services
  const list = (): ShownInspection[] => (page.vehicleData.vehicle_inspection ??= [])
  const find = (inspectionId: string) => list().find(({ id }) => id === inspectionId)
  const label = i18nService.translate('case.Inspection')
  const tabaccInspections = reactive<TabStrip>({ tabs: [], active: 0 })

  // Whenever the case is read again, the list is another one.
  watch(
    list,
    (inspections) => {
      for (const inspection of inspections) if (!('time' in inspection)) showDate(inspection, inspection.date)
      tabaccInspections.tabs = inspections.map(() => label)
      tabaccInspections.active = Math.max(0, Math.min(tabaccInspections.active, inspections.length - 1))
    },
    { immediate: true, flush: 'sync' },
  )

  /** The last creation failed; if only its answer was lost, the server has an inspection that the page lacks. */
  let isInDoubt = false
  async function findUnlisted(): Promise<Inspection | undefined> {
    const { casedata } = await caseService.get(caseId)
    const stored = readPath(casedata, 'vehicle_data.vehicle_inspection') as Inspection[] | undefined
    return stored?.find(({ id }) => !find(id))
  }

  async function add(): Promise<void> {
    const unlisted = isInDoubt ? await findUnlisted() : undefined
    isInDoubt = true
    const inspection = unlisted ?? accepted(await caseService.createInspection(caseId)).inspection
    isInDoubt = false
    if (!inspection || find(inspection.id)) return
    list().push(inspection)
    page.addTab(tabaccInspections, label)
  }

  async function remove({ id }: Inspection): Promise<void> {
    await gone(caseService.removeInspection(caseId, id).then(accepted))
    const index = list().findIndex((inspection) => inspection.id === id)
    if (index < 0) return
    list().splice(index, 1)
    page.removeTab(tabaccInspections, index)
  }

  const saveInspectionPatchArray = async (inspectionId: string, operations: PatchOperation[]) =>
    accepted(await caseService.patchInspection(caseId, inspectionId, operations))

  async function saveDate(inspection: ShownInspection, name: 'date' | 'time', value: unknown) {
    const date = joinDateAndTime({ ...inspection, [name]: value })
    const sent = { ...inspection }
    const answer = await saveInspectionPatchArray(inspection.id, [fieldOperation('/date', date)])
    // Both fields show what the server has now, unless one of them was edited meanwhile.
    const shown = find(inspection.id)
    if (shown && inspection.date === sent.date && inspection.time === sent.time) showDate(shown, date)
    return answer
  }

  return {
    tabaccInspections,
    list,
    saveInspectionPatchArray,

    async addVehicleState(): Promise<void> {
      if (caseService.getCanIEditTheCase()) await add().catch(caseErrorHandler)
    },

    async removeVehicleState(index: number): Promise<void> {
      const inspection = list()[index]
      if (inspection && caseService.getCanIEditTheCase()) await remove(inspection).catch(caseErrorHandler)
    },

    async saveInspection(name: string, held: unknown, inspectionId: string): Promise<unknown> {
      const inspection = find(inspectionId)
      if (!inspection) return undefined
      if (name === 'date' || name === 'time') return saveDate(inspection, name, held)
      const isEntry = typeof held === 'object' && held !== null && 'value' in held
      const value = isEntry ? held.value : held === undefined && name === 'inspector_value' ? inspection[name] : held
      const answer = await saveInspectionPatchArray(inspectionId, [fieldOperation(`/${name}`, value)])
      // A reading of the case may have overtaken the save.
      const shown = find(inspectionId)
      if (shown && shown !== inspection) shown[name] = value
      return answer
    },
  }
})

/** A case is not edited without an inspection to fill in. */
export async function createFirstInspection(page: VehiclePage): Promise<void> {
  const { list, addVehicleState } = inspectionsOf(page)
  await page.entered
  if (list().length === 0) await addVehicleState()
}
