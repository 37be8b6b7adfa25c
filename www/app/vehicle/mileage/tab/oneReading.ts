import { reactive, watch } from 'vue'
import type { CaseAnswer } from '../../../entities/case.ts'
import { storeOperations } from '../../../entities/patchOperations.ts'
import type { DataRecord } from '../../../entities/paths.ts'
import type { Option } from '../../../shell/types.ts'
import { panelState, type VehiclePage } from '../../tab/vehiclePage.ts'
import { mileageSources, readingsOf, type MileageSource } from '../readings.ts'

/** The members of the vehicle that a save sets, in the order in which they are sent; null removes. */
function membersOf(chosen: string, mileage: number | undefined, unit: Option | null | undefined, isAlone: boolean) {
  const members = (source: MileageSource): DataRecord => {
    const name = `vehicle_mileage_${source}`
    const [code, text] = [`${name}_unit_code`, `${name}_unit_value`]
    if (source !== chosen) return isAlone ? { [code]: null, [text]: null, [name]: null } : {}
    return mileage ? { [name]: mileage, ...(unit && { [code]: unit.code, [text]: unit.value }) } : { [name]: null }
  }
  return mileageSources.flatMap((source) => Object.entries(members(source)))
}

/** Most vehicles have one reading. The page edits it as a value, a unit and a source, until the case holds more than that. */
export const mileageOf = panelState((page) => {
  const state = reactive({
    vehicle_mileage: undefined as number | undefined,
    /** Never turns false again. */
    multipleMileage: false,
    /** Why the server lacks the reading that is shown, if it does. */
    failure: undefined as unknown,

    setMultipleMileage(): void {
      state.multipleMileage = true
    },

    /** Sends the whole reading, whichever part of it has changed, and removes those of the other sources. */
    async mileageSave(
      ...[name, value]:
        | ['vehicle_mileage', number | undefined]
        | ['mileage_unit' | 'mileage_source', Option | undefined]
    ): Promise<CaseAnswer | false> {
      if (name === 'vehicle_mileage') state.vehicle_mileage = value
      else if (value) page._models[name] = value
      const { mileage_source: source, mileage_unit: unit } = page._models
      if (!source) return false
      const members = membersOf(source.code, state.vehicle_mileage, unit, !state.multipleMileage)
      Object.assign(page.vehicleData, Object.fromEntries(members))
      try {
        const paths = Object.fromEntries(members.map(([member, held]) => [`vehicle_data.${member}`, held]))
        const answer = await page.patch(storeOperations(paths))
        state.failure = undefined
        return answer
      } catch (failure) {
        state.failure = failure
        throw failure
      }
    },
  })
  return state
})

export function setMileage(page: VehiclePage): void {
  const { _models, comboBoxes, vehicleData } = page
  const state = mileageOf(page)
  const readings = readingsOf(vehicleData)
  const source = readings.length === 1 ? readings[0]!.source : 'read'
  const unitCode = vehicleData[`vehicle_mileage_${source}_unit_code`] || comboBoxes.mileage_unit?.[0]?.code

  state.vehicle_mileage = readings.find((reading) => reading.source === source)?.mileage
  _models.mileage_unit = comboBoxes.mileage_unit?.find(({ code }) => code === unitCode)
  _models.mileage_source = comboBoxes.mileage_source?.find(({ code }) => code === source)

  const comment = vehicleData.vehicle_mileage_comment
  if (readings.length > 1 || (comment !== undefined && comment !== '')) state.setMultipleMileage()
  // Reading the case again may bring readings that the next save would remove.
  watch(
    () => page.vehicleData,
    (reread) => readingsOf(reread).length > 1 && state.setMultipleMileage(),
  )
}
