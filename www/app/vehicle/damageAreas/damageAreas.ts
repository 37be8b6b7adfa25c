import { computed, reactive, ref, shallowReactive, watchEffect } from 'vue'
import type { BaseSkeleton } from '../../entities/entitySkeleton.ts'
import type { DataRecord } from '../../entities/paths.ts'
import { nothingToSave, useSaving } from '../../fields/useSaving.ts'
import { panelState, type VehiclePage } from '../tab/vehiclePage.ts'
import {
  checkAllAreasSelected,
  damageAreaToPathMap,
  damagePathToAreaMap,
  getDamageAreaString,
  markedAreas,
  type AreaCode,
  type DamageGraphic,
  type GraphicArea,
} from './areas.ts'
import { AreaSelector, type NamedGraphic } from './areaSelector.ts'

/**
 * Where the vehicle is damaged. The case holds only what the server has confirmed, and the taps on their way are shown on top of that.
 * So a refused tap goes back by itself, and no answer undoes a later tap.
 */
export const damageAreasOf = panelState((page) => {
  const { caseEditService, caseErrorHandler, i18nService } = page.services
  const api = reactive(new AreaSelector()) as AreaSelector
  const saving = useSaving()
  const pictures = ref<'loading' | 'loaded' | 'failed'>('loading')
  const onTheirWay = shallowReactive<DataRecord[]>([])

  const stored = (): DataRecord => page.case2.getProperty<DataRecord | null>('vehicle_damage') ?? {}
  const damage = computed((): DataRecord => Object.assign({}, stored(), ...onTheirWay) as DataRecord)
  const describe = (flags: DataRecord): string => getDamageAreaString(flags, (key) => i18nService.translate(key))

  watchEffect(() => {
    const type = Number(page.vehicleData.vehicle_type_code)
    const fitting = api.vehicles.find(({ vehicle_type_codes }) => vehicle_type_codes?.includes(type))
    api.setSelectedVehicle((damage.value.graphic_key as string | null) || fitting?.graphic_key)
    api.setSelectedAreas(markedAreas(damage.value))
  })

  /** Members whose request failed. Only the answer may have been lost, so the next one states them again as they are shown. */
  const inDoubt = new Set<string>()

  /** What follows from the flags goes in the same request, so that a failure can't leave a description that they contradict. */
  async function send(changes: DataRecord): Promise<unknown> {
    const flags = { ...stored(), ...changes }
    const members = {
      ...Object.fromEntries([...inDoubt].map((member) => [member, flags[member] ?? null])),
      ...changes,
      area_description: describe(flags),
      area_all: checkAllAreasSelected(flags),
    }
    try {
      const answer = await page.patch(
        Object.entries(members).map(([member, value]) => ({ op: 'replace', path: `vehicle_damage/${member}`, value })),
      )
      page.case2.setProperties({ vehicle_damage: members })
      inDoubt.clear()
      return answer
    } catch (failure) {
      for (const member of Object.keys(changes)) inDoubt.add(member)
      caseErrorHandler(failure)
      return nothingToSave
    } finally {
      onTheirWay.splice(onTheirWay.indexOf(changes), 1)
    }
  }

  /** Stores members of `vehicle_damage`. */
  function patchDamage(changes: DataRecord): void {
    onTheirWay.push(changes)
    void saving.run(() => send(changes))
  }

  const mark = (code: AreaCode, isSelected: boolean): void => patchDamage({ [damageAreaToPathMap[code]]: isSelected })
  const onAreaSelectionChanged = (area: BaseSkeleton<GraphicArea>, isSelected: boolean): void =>
    mark(area.getProperty<AreaCode>('code')!, isSelected)
  const onVehicleChanged = ({ graphic_key }: NamedGraphic): void => patchDamage({ graphic_key })

  async function readPictures(): Promise<void> {
    const { status, data } = await caseEditService.getDamageAreaMetadata<DamageGraphic>(page.caseId)
    if (status !== 'SUCCESS' || !data?.length) throw new Error('The server has no pictures for the damage areas')
    api.vehicles = data.map((graphic) => ({
      ...graphic,
      graphic_key_translated: i18nService.translate(`case.vehicle.damageArea.dropdown.${graphic.graphic_key}`),
    }))
    api.setHandlers({ onAreaChanged: onAreaSelectionChanged, onVehicleChanged })
  }

  return {
    api,
    pictures,
    savingState: saving.state,
    description: computed(() => describe(damage.value)),
    isAllSelected: computed(() => checkAllAreasSelected(damage.value)),
    onSpecialAreaSelectionChanged: mark,

    toggleAreaAll(isSelected: boolean): void {
      patchDamage(Object.fromEntries(Object.keys(damagePathToAreaMap).map((member) => [member, isSelected])))
    },

    /** A failure is told in the place of the picture, since the user may be on another slide. */
    async load(): Promise<void> {
      pictures.value = 'loading'
      try {
        await readPictures()
        pictures.value = 'loaded'
      } catch (failure) {
        console.warn(failure)
        pictures.value = 'failed'
      }
    },
  }
})

export const loadDamageArea = (page: VehiclePage): Promise<void> => damageAreasOf(page).load()
