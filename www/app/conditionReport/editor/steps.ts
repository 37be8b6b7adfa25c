import { computed, shallowRef } from 'vue'
import type { EditorParameters } from './parameters.ts'

/** The way through all positions of the report. The tab's slides follow, and so does the place that `modalData` names. */
export function createSteps(modalData: EditorParameters) {
  const { processDefinitions, processDefinitionId, checkPositionId, scope } = modalData
  // A definition without positions has no place here, and is passed over.
  const places = processDefinitions.items.flatMap((definition, definitionIndex) =>
    definition.data.items.map((position, positionIndex) => ({ definition, definitionIndex, position, positionIndex })),
  )
  const index = shallowRef(
    places.findIndex(
      ({ definition, position }) => definition.data.id === processDefinitionId && position.data.id === checkPositionId,
    ),
  )
  const place = computed(() => places[index.value]!)

  /** Only once: later the record may hold a cost that was typed and is not stored yet. */
  function rememberRepairCost(): void {
    const { data } = place.value.position
    if (data._repair_cost_total === undefined) data._repair_cost_total = data.repair_cost_total
  }
  rememberRepairCost()

  function move(by: 1 | -1): void {
    const target = places[index.value + by]
    if (!target) return
    const slides = target.definitionIndex - place.value.definitionIndex
    index.value += by
    modalData.positionIndex = target.positionIndex
    modalData.processDefinitionId = target.definition.data.id
    modalData.slideIndex += slides
    if (slides !== 0) scope.slider.pagerClicked(modalData.slideIndex)
    rememberRepairCost()
  }

  return {
    place,
    selectedPosition: computed(() => place.value.position),
    nextPosition: computed(() => places[index.value + 1]?.position),
    prevPositionAvailable: (): boolean => index.value > 0,
    nextPositionAvailable: (): boolean => index.value < places.length - 1,
    getPrevCheckPosition: (): void => move(-1),
    getNextCheckPosition: (): void => move(1),
  }
}
