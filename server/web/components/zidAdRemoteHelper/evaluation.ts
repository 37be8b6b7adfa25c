/** The three facts by which a contract's vehicle is valued. */
import { containersOf, proposedContainerOf } from '../../../results/evaluation.ts'
import { recalculateContract, type Contract } from '../../../offlineService/contracts.ts'
import { changeOpenContract, writableContractOf, type WebCall } from '../../call.ts'
import { conversationsIn, type ValuationFacts } from '../../conversations.ts'
import { refusal } from '../../../refusals.ts'
import { selectionResultOf } from '../../resultPage/shownResult.ts'
import { textIn } from '../../../language.ts'

const halfADay = 12 * 60 * 60 * 1000

/** Noon is the same day for a browser east or west of here. */
const momentOf = (day: string): number => Date.parse(day) + halfADay

/** A page sends its own midnight, which lies before or after that of UTC. */
function dayOf(midnight: number): string | undefined {
  const day = new Date(midnight + halfADay).toJSON() as string | null
  return day?.match(/^\d{4}-\d\d-\d\d/)?.[0]
}

const factsOf = ({ vehicleDetails, evalContainer }: Contract): ValuationFacts => ({
  firstRegistration: vehicleDetails.firstRegistration,
  mileage: vehicleDetails.mileage,
  evalContainer,
})

/** For the page, which keeps them and sends all of them with the next change. */
export function tellEvalData({ store, conversation, language }: WebCall, contract: Contract) {
  const toldFacts = factsOf(contract)
  conversationsIn(store).update(conversation.cid, (stored) => Object.assign(stored, { toldFacts }))
  const { firstRegistration, mileage } = toldFacts
  return {
    evalRegDate: firstRegistration ? momentOf(firstRegistration) : null,
    evalMileage: mileage ?? null,
    evalContainer: proposedContainerOf(contract)?.key ?? null,
    evalContainers: containersOf(contract).map((container): [string, string] => [
      container.key,
      textIn(language, container),
    ]),
  }
}

/** The pages have their own names for the three parameters. What was left as the page had it stays as somebody else has it by now. */
export function storeEvalData(call: WebCall, names: Record<'date' | 'mileage' | 'container', string>): Contract {
  const { parameters, language, store } = call
  const numberIn = (name: string): number => Number(parameters.get(name) || Number.NaN)
  const container = containersOf(writableContractOf(call)).find(({ key }) => key === parameters.get(names.container))
  const [firstRegistration, mileage] = [dayOf(numberIn(names.date)), numberIn(names.mileage)]
  if (!firstRegistration || !Number.isSafeInteger(mileage)) throw refusal('unreadable', language)
  if (!container) throw refusal('unknownItem', language)
  const sent: ValuationFacts = { firstRegistration, mileage: Math.max(0, mileage), evalContainer: container.key }
  const { toldFacts = {} } = call.conversation
  const contract = changeOpenContract(call, (changed) => {
    const isEntered = (name: keyof ValuationFacts): boolean => sent[name] !== toldFacts[name]
    if (isEntered('firstRegistration')) changed.vehicleDetails.firstRegistration = sent.firstRegistration
    if (isEntered('mileage')) changed.vehicleDetails.mileage = sent.mileage
    if (isEntered('evalContainer')) changed.evalContainer = sent.evalContainer
  })
  // Deductions go by the vehicle's age.
  if (contract.result) recalculateContract(store, contract.id)
  return contract
}

export function updateEvalData(call: WebCall): object {
  const contract = storeEvalData(call, { date: 'firstPermission', mileage: 'mileage', container: 'container' })
  return {
    vehicleDependentData: tellEvalData(call, contract),
    calculationResultData: selectionResultOf(call),
  }
}
