/** The part search, and another part or price for a position. */
import type { ChangedPrice, FoundPart } from '../../../www/zod/mervalo/calculationResult/older/partSearch/records.ts'
import { endTyped } from '../../../www/zod/zaziduvarureriv/model/italianValuesFormula.ts'
import { calculate } from '../../calculation/calculate.ts'
import { changeAlternative, offersFor } from '../../calculation/chosenAlternatives.ts'
import type { CostLine } from '../../calculation/costs.ts'
import { partLinesOf } from '../../calculation/result/positions.ts'
import { sayIn } from '../../language.ts'
import { changeOpenContract, contractOf, writableContractOf, type Component, type WebCall } from '../call.ts'
import { compact, offersAt, offersLike } from '../components/alternativePartRemoteHelper.ts'
import { refusal } from '../../refusals.ts'
import { setPart } from '../resultPage/selections.ts'
import { shownResultOf } from '../resultPage/shownResult.ts'

const highestPrice = 1_000_000_000

/** Told inside an answer that has succeeded. */
const failure = ({ language }: WebCall, english: string, german: string) => ({
  title: sayIn(language)('The part was not changed', 'Das Teil wurde nicht geändert'),
  error: sayIn(language)(english, german),
})

function priceIn({ parameters, language }: WebCall): number | undefined {
  const text = parameters.get('price') ?? ''
  if (text === 'NaN') return undefined
  if (!/^\d+\.\d\d$/.test(text) || Number(text) > highestPrice) throw refusal('unreadable', language)
  return Number(text)
}

/** Only what the user has entered can be changed. The old number tells two lines of one process apart. */
function linesMeant(call: WebCall): CostLine[] {
  const [dvn, code, oldNumber] = ['dvn', 'rc', 'etnOld'].map((name) => call.parameters.get(name) ?? '')
  const lines = partLinesOf(calculate(writableContractOf(call))).filter(
    ({ position }) => position.lnr && String(position.processNumber) === dvn && position.repairCode === code,
  )
  return lines.length > 1 ? lines.filter(({ partNumber = '' }) => compact(partNumber) === oldNumber) : lines
}

/** A price typed in the optimised result is that of the alternative in its row, not of the maker's part. */
function shownAlternative(call: WebCall, { position }: CostLine): string {
  const [contract, shown] = [contractOf(call), call.parameters.get('etnOld')]
  // An Italian line has the alternative in its position already.
  const stored = contract.positions.find(({ lnr }) => lnr === position.lnr)
  const offers = stored ? offersFor(stored, contract) : []
  return offers.find(({ partNumber }) => partNumber === shown)?.partNumber ?? ''
}

export const partPriceActions: Component = {
  /** The first search names its process, and gets what fits there whatever the number says. */
  searchPart(call): FoundPart[] {
    const offers = [...offersAt(call, call.parameters.get('dvn')), ...offersLike(call, call.parameters.get('etn'))]
    return offers
      .filter(({ partNo }, index) => offers.findIndex((other) => other.partNo === partNo) === index)
      .map(({ partNo, desc, price }) => ({ etn: partNo, desc, price }))
  },

  /** `notSame` is not asked: an alternative's number contains that of the maker's part, and is another part all the same. */
  changeSparePartPrice(call) {
    const [line, ...others] = linesMeant(call)
    if (!line || others.length > 0)
      return failure(
        call,
        'The position has changed or occurs twice. Please change it in the part selection.',
        'Die Position hat sich geändert oder kommt doppelt vor. Bitte ändern Sie sie in der Teileauswahl.',
      )
    const etn = compact(call.parameters.get('etn') ?? '') || shownAlternative(call, line)
    const price = priceIn(call) ?? offersLike(call, etn).find(({ partNo }) => partNo === etn)?.price ?? null
    if (price === null)
      return failure(
        call,
        'This part has no price. Please enter one.',
        'Dieses Teil hat keinen Preis. Bitte geben Sie ihn ein.',
      )
    const [own] = line.position.repairCode === 'E' ? offersAt(call, line.position.processNumber) : []
    const isAlternative = shownResultOf(call)?.type === 'spo'
    changeOpenContract(call, (contract) => {
      const position = contract.positions.find(({ lnr }) => lnr === line.position.lnr)!
      if (isAlternative && changeAlternative(contract, position, etn || null, price)) return
      endTyped(position, ['price', 'partNumber'], contract)
      // The maker's part at its price is the way back: it follows the catalogue again.
      if (etn === own?.partNo) setPart(contract, position, null, price === own.price ? null : price)
      else if (etn && etn !== compact(position.partNumber ?? '')) setPart(contract, position, etn, price)
      else position.price = price
    })
    return { etn: etn || (line.partNumber ?? ''), price } satisfies ChangedPrice
  },
}
