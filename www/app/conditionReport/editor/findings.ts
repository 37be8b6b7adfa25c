/** The texts and amounts of one position. */
import { reactive } from 'vue'
import { writePath } from '../../entities/paths.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import type { Translations } from '../../entities/translatableEntity.ts'
import { createTurns } from '../../shell/turns.ts'
import type { CheckPosition } from '../entities/checkPosition.ts'
import type { CheckPositionItemComment, CheckPositionTextBlock } from '../entities/textBlocks.ts'
import { commentOf, takeBackComment } from '../light/trafficLightController.ts'
import { tellNotSaved } from '../saveFailure.ts'
import type { ConditionReportServices } from '../services.ts'
import { dataOf } from '../stateAssessmentService.ts'
import type { Amount, PositionAnswer } from '../types.ts'

const derivedAmounts = ['value_red_there_of_above_average', 'dealer_proc_price_considered'] as const

/** By position: an edit waits for the one before, and for all that follows from that. */
const inTurn = createTurns()

const orNull = (value: unknown): unknown => (Number.isNaN(value) ? null : (value ?? null))
const toAmount = (value: unknown): number | null => (orNull(value) === null ? null : Number(value))

export function findingOperations(
  services: ConditionReportServices,
  position: CheckPosition,
  isForeign: boolean,
  commentGreen: Translations = {},
) {
  const { caseService, messageService, stateAssessmentService: service } = services
  const { data } = position
  const caseId = data.vehicle_id!
  const asOneEdit = <Result>(work: () => Promise<Result>) => service.tracked(caseId, inTurn(data.id, work))
  const mayAddText = (): boolean => caseService.canIEditTheCase && !isForeign
  const mayDeriveAmounts = (): boolean => caseService.getCanIEditTheCase() && !isForeign

  /** The amount in the purchase price as the server has it. */
  let considered = toAmount(data.dealer_proc_price_considered)

  async function send(fieldName: string, value: unknown): Promise<PositionAnswer> {
    const path = fieldName.replaceAll('.', '/')
    const operations = [
      ...(path ? [replaceOperation(path, orNull(value))] : []),
      ...(data.edited ? [] : [replaceOperation('edited', true)]),
    ]
    const answer = dataOf(await service.patchCaseStateAssessmentItem(caseId, data.id, operations)) ?? {}
    // What was typed since stays. Translations are never touched: the answer has only the plain member for them.
    const isAsSent =
      position.isPropertyTranslatable(fieldName) || orNull(position.getProperty(fieldName)) === orNull(value)
    if (path && isAsSent) writePath(data, fieldName, answer[fieldName as keyof PositionAnswer] ?? null)
    data.edited = true
    // An amount that was taken over from the loss of value follows it, unless the user has entered another meanwhile.
    const { dealer_proc_price_considered: follows = considered } = answer
    if (toAmount(data.dealer_proc_price_considered) === considered) data.dealer_proc_price_considered = follows
    considered = follows
    if (answer.outdated_texts) data.outdated_texts = answer.outdated_texts
    data.doubts = answer.doubts
    if (answer.documents) data.documents = answer.documents
    if (answer.state) data.state = answer.state
    return answer
  }

  /** What the user typed for an earlier repair cost, to look at, and the cost that a calculation has replaced. */
  const cleared = reactive<Partial<Record<Amount, number | null>>>({})
  /** Entered after the last repair cost, which may still wait for its turn. They belong to it. */
  const enteredSince = new Set<Amount>()
  function enterAmount(name: Amount, value: number | null): void {
    data[name] = value
    if (name === 'repair_cost_total') {
      enteredSince.clear()
      delete cleared[name]
    } else enteredSince.add(name)
  }

  /** For an amount that no field keeps when the server refuses it. */
  async function withAmount(name: Amount, value: number | null, save: () => Promise<unknown>): Promise<void> {
    const before = data[name]
    data[name] = value
    try {
      await save()
    } catch (failure) {
      if (data[name] === value) data[name] = before
      throw failure
    }
  }
  const sendAmount = (name: Amount, value: number | null) => withAmount(name, value, () => send(name, value))

  /** With an amount the light is no longer green, and the comment must not say so. */
  async function takeBackGreenComment(): Promise<void> {
    const before = commentOf(position)
    if (!position.removeFromComment(commentGreen)) return
    const written = commentOf(position)
    try {
      await send('comment', position.getPatchValueForProperty('comment'))
    } catch (failure) {
      takeBackComment(position, before, written)
      throw failure
    }
  }

  /** Rejects when the server has not stored it; the caller tells the user. The record holds the value already. */
  function saveField(fieldName: string, value?: unknown): Promise<PositionAnswer> {
    const derivedBefore = derivedAmounts.map((name) => toAmount(data[name]))
    return asOneEdit(async () => {
      const wasGreen = data.state === 'GREEN'
      const answer = await send(fieldName, value)
      if (wasGreen && data.state !== 'GREEN') await takeBackGreenComment()
      if (fieldName !== 'repair_cost_total') return answer
      const cost = toAmount(answer.repair_cost_total)
      if (cost !== toAmount(data._repair_cost_total)) {
        for (const [index, name] of derivedAmounts.entries())
          if ([derivedBefore[index], null].includes(toAmount(data[name])) && !enteredSince.has(name)) {
            await sendAmount(name, null)
            cleared[name] = derivedBefore[index] ?? cleared[name]
          }
      }
      data._repair_cost_total = cost
      return answer
    })
  }

  function append(texts: Translations): true {
    position.appendToComment(texts)
    return true
  }

  return {
    saveField,
    enterAmount,
    cleared,
    mayAddText,
    mayDeriveAmounts,

    /** A translated text goes out whole, as it is when its turn comes. */
    saveText: (name: 'title' | 'comment'): Promise<PositionAnswer> =>
      saveField(
        position.getPatchPathForProperty(name),
        position.isPropertyTranslatable(name) ? position.getPatchValueForProperty(name) : data[name],
      ),

    /** The user has compared them. */
    acceptTexts: (): Promise<void> =>
      asOneEdit(() => send('outdated_texts', [])).then(
        () => {},
        (failure: unknown) => tellNotSaved(services, failure),
      ),

    /** The user stands by an amount although what it goes by has changed. */
    stillRight: (amount: string): Promise<void> =>
      asOneEdit(() => send('still_right', amount)).then(
        () => {},
        (failure: unknown) => tellNotSaved(services, failure),
      ),

    async takeRepairCost(cost: number | null): Promise<void> {
      const before = toAmount(data.repair_cost_total)
      enteredSince.clear()
      await withAmount('repair_cost_total', cost, () => saveField('repair_cost_total', cost))
      // What a calculation replaces after that is no typed cost any more.
      if (before !== cost && !('repair_cost_total' in cleared)) cleared.repair_cost_total = before
    },

    /** True when the comment is to be saved now. Its field does that, and keeps the text if it fails. */
    useTextBlock(block?: CheckPositionTextBlock): boolean {
      if (!block?.data || !mayAddText()) return false
      if (block.isPropertyTranslatable('content')) return append(block.getPropertyTranslations('content'))
      position.setProperty('comment', [position.getProperty('comment'), block.getContent()].filter(Boolean).join(', '))
      return true
    },

    useImageTextBlock: (block: CheckPositionItemComment): boolean =>
      mayAddText() && block.isPropertyTranslatable('comment') && append(block.getPropertyTranslations('comment')),

    /** The server proposes the loss of value when it is told the repair cost. */
    async calculateValueReduced(path: string, value: unknown): Promise<void> {
      if (!mayDeriveAmounts()) return
      await asOneEdit(async () => {
        const answer = await service.patchCaseStateAssessmentItem(caseId, data.id, [replaceOperation(path, value)])
        const proposal = toAmount(dataOf(answer)?.value_red_there_of_above_average_temp)
        if (proposal !== null) return sendAmount('value_red_there_of_above_average', proposal)
        void messageService.error('assessment.editor.noProposal.Title', 'assessment.editor.noProposal.Text')
      }).catch((failure: unknown) => tellNotSaved(services, failure))
    },

    async copyValueAboveAverage(): Promise<void> {
      if (!mayDeriveAmounts()) return
      await asOneEdit(() => sendAmount('dealer_proc_price_considered', data.value_red_there_of_above_average)).catch(
        (failure: unknown) => tellNotSaved(services, failure),
      )
    },
  }
}

export type Findings = ReturnType<typeof findingOperations>
