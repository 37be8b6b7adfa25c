import { computed, ref, shallowReactive, shallowRef } from 'vue'
import type { Services } from '../../services.ts'
import { isAnswerLost } from '../../shell/serverRequests.ts'
import { createTurns } from '../../shell/turns.ts'
import { withCalculation } from '../services.ts'
import { FastTrack } from './fastTrack.ts'
import { partDraft } from './partDraft.ts'
import type { FastTrackImage, FastTrackPart, PartProperties } from './records.ts'

const inTurn = createTurns()

/** What the sketch loads and stores, apart from its drawing. */
export function useCapture(services: Services, caseId: string, calculationId: string, multipleImages: boolean) {
  const { caseErrorHandler, events } = services
  const fastTrack = new FastTrack(withCalculation(services), { multipleImages })
  const loading = ref(true)
  const error = ref(false)
  const selectedImage = shallowRef<FastTrackImage>()
  const isAsking = ref(false)
  /** A part stands here once for each of its changes that is on its way. */
  const sending = shallowReactive<FastTrackPart[]>([])

  const draftOf = (part: FastTrackPart) => partDraft(services, calculationId, part.id)
  const emitPositionCount = (): void =>
    events.broadcast('fast-track.damage-position-count-update', fastTrack.damagePositions.getCount())

  async function init(): Promise<void> {
    loading.value = true
    error.value = false
    try {
      // What an earlier opening has sent must be among the positions.
      await inTurn(calculationId, () => fastTrack.init(caseId, calculationId))
      emitPositionCount()
      selectedImage.value = fastTrack.getFirstImage()
    } catch (failure) {
      console.error('The sketch was not loaded', failure)
      error.value = true
    }
    loading.value = false
  }

  async function send(part: FastTrackPart, { selectedDamageType, comment }: PartProperties): Promise<void> {
    if (!selectedDamageType && !fastTrack.isPartDamaged(part)) return
    events.broadcast('fast-track.damage-change')
    const isOther = fastTrack.getPartDamage(part)?.getDamageType() !== selectedDamageType
    try {
      if (selectedDamageType) await fastTrack.storePartAsDamagePosition(part, selectedDamageType, comment)
      else await fastTrack.removePartAsDamagePosition(part)
      emitPositionCount()
    } catch (failure) {
      // The server may have done it all the same; the marks must show what will be calculated.
      if (isAnswerLost(failure)) await fastTrack.initDamagePositions().then(emitPositionCount, console.warn)
      throw failure
    } finally {
      const { equipment_process: process } = part.getData()!
      if (process && selectedDamageType && isOther) events.broadcast('fast-track.equipment-unasked', process)
      // The user may have calculated meanwhile.
      events.broadcast('fast-track.damage-change')
    }
  }

  async function save(part: FastTrackPart, entered: PartProperties): Promise<void> {
    const draft = draftOf(part)
    draft.note(entered)
    const noted = draft.read()
    sending.push(part)
    try {
      await inTurn(calculationId, () => send(part, entered))
      if (draft.read() === noted) draft.drop()
    } catch (failure) {
      // The dialog may have been opened and cancelled meanwhile.
      if (!draft.read()) draft.note(entered)
      caseErrorHandler(failure)
    }
    sending.splice(sending.indexOf(part), 1)
  }

  /** Nothing for shapes that stand for no part, or for one without a choice of damage. */
  function markablePart(id: string | undefined): FastTrackPart | undefined {
    const part = fastTrack.parts.getPartById(id)
    return part?.getDamageTypes().length ? part : undefined
  }

  async function positionClickHandler(id: string | undefined): Promise<void> {
    const part = markablePart(id)
    if (!part || isAsking.value) return
    isAsking.value = true
    const entered = await fastTrack.openPartPropertiesModal(part).finally(() => (isAsking.value = false))
    if (entered) await save(part, entered)
  }

  const isUnsaved = (part: FastTrackPart): boolean => !sending.includes(part) && draftOf(part).read() !== undefined
  return {
    fastTrack,
    loading,
    error,
    selectedImage,
    isAsking,
    isSaving: computed(() => sending.length > 0),
    damagedIds: computed(() => fastTrack.damagePositions.getList().map((damage) => damage.getId()!)),
    /** Parts with entries that the server lacks. */
    unsavedParts: computed(() => (loading.value ? [] : fastTrack.parts.getList().filter(isUnsaved))),
    init,
    markablePart,
    positionClickHandler,
  }
}
