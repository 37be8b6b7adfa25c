import { computed, shallowRef } from 'vue'
import { replaceOperation } from '../../entities/patchOperations.ts'
import type { Translations } from '../../entities/translatableEntity.ts'
import { createTurns } from '../../shell/turns.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import { tellNotSaved } from '../saveFailure.ts'
import type { ConditionReportServices } from '../services.ts'
import { dataOf } from '../stateAssessmentService.ts'
import type { LightState } from '../types.ts'

export interface TrafficLightBindings {
  position: CheckPosition
  /** "tile" is the compact form, in which a tap says "all right" or takes that back. */
  qvType?: string
  /** What a switch to green adds to the comment, and one from green takes out again. */
  qvCommentGreen?: Translations
}

type Needs = Pick<ConditionReportServices, 'stateAssessmentService' | 'messageService' | 'caseErrorHandler'>

const enabledTileStates: LightState[] = ['NONE', 'GREEN']
/** By position, whichever of its lights was tapped. */
const inTurn = createTurns()

const stateOf = ({ data }: CheckPosition): LightState => data.state ?? 'NONE'
export const commentOf = (position: CheckPosition): Translations => ({ ...position.getPropertyTranslations('comment') })

/** What the user has typed since stays. */
export function takeBackComment(position: CheckPosition, before: Translations, written: Translations): void {
  for (const [language, text] of Object.entries(commentOf(position)))
    if (text === written[language]) position.setPropertyTranslation('comment', before[language] ?? '', language)
}

export function TrafficLightController(needs: Needs, bindings: TrafficLightBindings) {
  /** The newest tap, until the server has answered it. */
  const wish = shallowRef<{ position: CheckPosition; state: LightState }>()
  const selected = computed(() =>
    wish.value?.position === bindings.position ? wish.value.state : stateOf(bindings.position),
  )

  /** With an amount the server alone sets the state. */
  function disabled(): boolean {
    const { repair_cost_total, value_red_there_of_above_average } = bindings.position.data
    if ([repair_cost_total, value_red_there_of_above_average].some((amount) => (amount ?? '') !== '')) return true
    return bindings.qvType === 'tile' && !enabledTileStates.includes(stateOf(bindings.position))
  }

  async function save(position: CheckPosition, state: LightState): Promise<void> {
    const { data } = position
    const before = commentOf(position)
    const operations = [replaceOperation('state', state)]
    const texts = bindings.qvCommentGreen
    const isGreen = state === 'GREEN'
    if (texts && isGreen) position.appendToComment(texts)
    // A defect must not be printed as "no defects found".
    const isTakenBack = texts && stateOf(position) === 'GREEN' && position.removeFromComment(texts)
    if (isTakenBack || (texts && isGreen))
      operations.push(replaceOperation('comment', position.getPatchValueForProperty('comment')))
    if (!data.edited) operations.push(replaceOperation('edited', true))
    const written = commentOf(position)
    try {
      const answer = await needs.stateAssessmentService.patchCaseStateAssessmentItem(
        data.vehicle_id!,
        data.id,
        operations,
      )
      data.state = dataOf(answer)?.state ?? state
      data.edited = true
    } catch (failure) {
      takeBackComment(position, before, written)
      tellNotSaved(needs, failure)
    }
  }

  /** A tap on the ticked box clears it. A failure is told here. */
  async function setState(clicked: LightState): Promise<void> {
    const { position } = bindings
    const isFirstTap = bindings.qvType === 'tile' && clicked === 'NONE'
    const state = isFirstTap ? 'GREEN' : clicked === selected.value ? 'NONE' : clicked
    const own = (wish.value = { position, state })
    await inTurn(position.data.id, async () => (state === stateOf(position) ? undefined : save(position, state)))
    if (wish.value === own) wish.value = undefined
  }

  return { selected, disabled, setState }
}
