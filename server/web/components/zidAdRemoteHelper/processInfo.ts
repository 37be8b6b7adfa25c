/** What the catalogue knows of one part: its two part numbers, their conditions and earlier prices, and its work. */
import type {
  ProcessInfoAnswer,
  SparePartEntry,
  WorkEntry,
} from '../../../../www/zod/zaziduvarureriv/dialog/processInfo/types.ts'
import type { ConditionsAnswer } from '../../../../www/zod/zaziduvarureriv/dialog/processInfoConditions.ts'
import type { OldPrice } from '../../../../www/zod/zaziduvarureriv/dialog/processInfoPriceHistory.ts'
import type { PartPrice } from '../../../../www/zod/zaziduvarureriv/page/dialogs/partPrices.ts'
import { nameOf } from '../../../calculation/catalogue.ts'
import { partFor, type PartInputs } from '../../../calculation/contractParts.ts'
import { inputTypes } from '../../../inputTypes.ts'
import { cents } from '../../../calculation/money.ts'
import { listedUnits } from '../../../calculation/listedTimes.ts'
import { isPainting } from '../../../calculation/paint.ts'
import { equipmentQuestions, updateEquipment } from '../../../offlineService/equipmentCheck.ts'
import type { SentWork } from '../../../offlineService/work.ts'
import { earlierPrice, priceLists } from '../../../sampleCar/priceLists.ts'
import { carWork, type PartWork } from '../../../sampleCar/sampleCar.ts'
import { stillToAsk, versionOf } from '../../../sampleCar/fittedParts.ts'
import { changeOpenContract, contractOf, jsonIn, writableContractOf, type Component, type WebCall } from '../../call.ts'
import { conversationsIn } from '../../conversations.ts'
import { refusal } from '../../../refusals.ts'
import { textIn } from '../../../language.ts'

/**
 * Finds the part by the call's `dvn` and fits it to the contract, so number and price already
 * follow the equipment. The price history passes a contract with other rates, which is why it can
 * be handed in. An unknown number is refused.
 */
function partIn(call: WebCall, contract: PartInputs = contractOf(call)): PartWork {
  const part = carWork.get(Number(call.parameters.get('dvn')))
  if (!part) throw refusal('unknownItem', call.language)
  return partFor(contract, part)
}

/** The sample car got new part numbers in September 2020; the earlier ones are still sold, a little cheaper. */
const modelChange = 6080
const earlier = { en: 'earlier version', de: 'frühere Ausführung' }
const metallicPaint = { av: 101, name: { en: 'Metallic paint', de: 'Metallic-Lackierung' } }
/**
 * Each entry carries one of these in `huas`. Prices in words and conditions tell the two versions
 * apart by it, so they needn't take the part number to pieces.
 */
const [currentKey, earlierKey] = [1, 2]

/**
 * Gives the current number first and the earlier one second. A windscreen '544 191 00' at 389 is
 * followed by '544 191 00 A' at 350.10. Without a price both entries lack `price` and `history`,
 * while a price of 0 is kept.
 */
function entriesOf(call: WebCall, { dvn, partNumber, price } = partIn(call)): SparePartEntry[] {
  const desc = textIn(call.language, nameOf({ type: inputTypes.GRAPHICAL, processNumber: dvn }))
  const entry = (no: string, key: number, share: number) => ({
    no,
    noInt: no.replaceAll(' ', ''),
    huas: [key],
    ...(price !== undefined && { price: cents(price * share), history: true }),
  })
  return [
    { ...entry(partNumber, currentKey, 1), desc },
    { ...entry(`${partNumber} A`, earlierKey, 0.9), desc: `${desc}, ${textIn(call.language, earlier)}` },
  ]
}

/** The part numbers that have a price, each with what it fits in words. */
export function partPricesOf(call: WebCall, dvn: number): PartPrice[] {
  const contract = contractOf(call)
  // Unlike `partIn`, an unknown part or one without a price gives an empty list here, not a
  // refusal.
  const known = carWork.get(dvn)
  if (known?.price === undefined) return []
  const part = partFor(contract, known)
  const version = versionOf(part, contract.equipment)
  // The version's name comes first; a painted part without versions is described by its metallic
  // paint, and other parts get no words. The undefined name is dropped below.
  const current = [version?.name ?? (part.lacquer ? metallicPaint.name : undefined)]
  return entriesOf(call, part).map(({ no, price, huas }) => ({
    avs: (huas!.includes(currentKey) ? current : [version?.name, earlier]).flatMap((name) =>
      name ? textIn(call.language, name) : [],
    ),
    etn: no,
    price,
  }))
}

/**
 * The number is expected without spaces, as in `noInt`: '54419100A' finds '544 191 00 A'. As the
 * entries follow the contract's equipment, a number from before a change of version is refused.
 */
function entryIn(call: WebCall, part = partIn(call)): SparePartEntry {
  const entry = entriesOf(call, part).find(({ noInt }) => noInt === call.parameters.get('partNumber'))
  if (!entry) throw refusal('unknownItem', call.language)
  return entry
}

export const processInfoActions: Component = {
  getProcessInfo(call): ProcessInfoAnswer {
    const { dvn, hours, lacquer, isOtherSeries } = partIn(call)
    // Only the names of the record count; its values are not looked at.
    const codes = Object.keys(jsonIn<object>(call, 'rcsSpecific') ?? {})
    const specific = !isOtherSeries
    const workOf = (code: string): WorkEntry => {
      // The codes come from the call, so a name that every object inherits, such as 'constructor',
      // must not pass for a time.
      const time = Object.hasOwn(hours, code) ? hours[code] : undefined
      if (time === undefined) return { error: 'none' }
      return { posNo: `${dvn} ${code}`, workTime: listedUnits(time, contractOf(call)), specific }
    }
    // Part numbers are given only if E was asked for. Painting codes get no work entry: asked for
    // E and C, the answer has E alone. A code without a time stays in the answer with an error.
    return {
      ...(codes.includes('E') && { parts: entriesOf(call), partHua2: currentKey, partSpecific: specific }),
      work: Object.fromEntries(
        codes
          .filter((code) => !isPainting({ type: inputTypes.GRAPHICAL, repairCode: code }))
          .map((code) => [code, workOf(code)]),
      ),
      ...(lacquer && { lacquerHua: currentKey, lacquerSpecific: specific }),
    }
  },

  getProcessInfoParts: (call) => entriesOf(call),

  getProcessInfoConditions(call): ConditionsAnswer {
    const isCurrent = entryIn(call).huas!.includes(currentKey)
    const part = partIn(call)
    const version = versionOf(part, contractOf(call).equipment)
    const { av, name } = version ?? metallicPaint
    const current = { ctFrom: modelChange, ...((version ?? part.lacquer) && { avs: [av] }) }
    // The earlier number ends ten before the change, at 6070, so the two ranges don't overlap. For
    // a painted part without versions the current number requires 101 and the earlier one excludes
    // it; with a version both require that version.
    const former = { ctFrom: 5640, ctTo: modelChange - 10, ...(version ? { avs: [av] } : { minusAvs: String(av) }) }
    return { huas: [isCurrent ? current : former], equipment: { [av]: textIn(call.language, name) } }
  },

  getProcessInfoPriceHistory(call): OldPrice[] {
    // Earlier prices count from the present list, whichever the contract is calculated with.
    const { price } = entryIn(call, partIn(call, { ...contractOf(call), costRateFactors: {} }))
    // `back` counts from 0 along the price lists and tells `earlierPrice` how far to go back. A
    // missing price or one of 0 gives no history.
    return price
      ? priceLists().map((day, back) => ({ date: day.format('DD.MM.YYYY'), price: earlierPrice(price, back) }))
      : []
  },

  checkEquipmentForProcesses(call) {
    const { parameters, conversation, language } = call
    // Equipment already shown in this conversation isn't asked for again, unless the page
    // explicitly wants the full list.
    const shown = parameters.get('ignoreShownEquipment') === 'true' ? [] : (conversation.shownEquipment ?? [])
    const questions = equipmentQuestions(contractOf(call), parameters.getAll('processes[]'), language)
    return { equipmentSelection: questions.filter(({ av }) => !shown.includes(av)) }
  },

  submitShownEquipment(call) {
    const numbers = call.parameters.getAll('shownEquipment[]').map(Number)
    const { unaskedRepairs = [] } = contractOf(call)
    // The contract is changed only while repairs wait for their question; otherwise just the
    // conversation takes note.
    if (unaskedRepairs.length > 0)
      changeOpenContract(call, (contract) => void (contract.unaskedRepairs = stillToAsk(unaskedRepairs, numbers)))
    return noteAsShown(call, numbers)
  },

  updateEquipment(call) {
    const changes = jsonIn<SentWork['equipmentData']>(call, 'equipment')
    // Both lists must be there, as they are joined below.
    if (!Array.isArray(changes?.selected) || !Array.isArray(changes.deselected))
      throw refusal('unreadable', call.language)
    const answer = updateEquipment(call.store, writableContractOf(call).id, changes, call.language)
    // This follows the change, so if that throws, the numbers don't count as shown. Denied
    // equipment is noted too, since the user has seen it.
    noteAsShown(call, [...changes.selected, ...changes.deselected])
    return answer
  },
}

/**
 * Adds to what was shown before, each number once. It is kept in the conversation and not in the
 * contract, and `checkEquipmentForProcesses` reads it there.
 */
function noteAsShown({ store, conversation }: WebCall, numbers: number[]): object {
  const shownEquipment = [...new Set([...(conversation.shownEquipment ?? []), ...numbers])]
  conversationsIn(store).update(conversation.cid, (stored) => Object.assign(stored, { shownEquipment }))
  return {}
}
