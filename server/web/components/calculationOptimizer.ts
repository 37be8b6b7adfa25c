/** The choice of alternative parts in an Italian calculation. */
import type {
  AlternativesAnswer,
  AssessmentPosition,
} from '../../../www/zod/zaziduvarureriv/dialog/italia/calculationOptimizationDialog/rows.ts'
import { italianCalculationOf } from '../../calculation/calculate.ts'
import { priceOf } from '../../calculation/italy/calculation.ts'
import { chooseAlternatives, offersFor, withMakersParts } from '../../calculation/chosenAlternatives.ts'
import type { Language } from '../../handler.ts'
import { sayIn, textIn } from '../../language.ts'
import { recalculateContract, type Contract } from '../../offlineService/contracts.ts'
import { changeOpenContract, contractOf, jsonIn, writableContractOf, type Component } from '../call.ts'
import { refusal } from '../../refusals.ts'

/** The parts that are replaced, as they would count without any alternative. */
function assessmentPositionsOf(stored: Contract, language: Language): AssessmentPosition[] {
  // Read from the stored contract, because the calculation below runs on the one in which the
  // maker's parts count.
  const { chosenAlternatives } = stored
  const contract = withMakersParts(stored)
  const { rows } = italianCalculationOf(contract)
  // `positionOrder` is the index among all rows, also those that are dropped here: if only the
  // first and third of three rows are replaced, the answer has 0 and 2.
  return rows.flatMap((row, positionOrder) => {
    const { dvn, partNo, name } = row
    const replacement = row.positions.find(({ repairCode }) => repairCode === 'E')
    if (!replacement || !partNo) return []
    const offers = offersFor(replacement, contract)
    // An empty list differs from none. Without a list, or with one that names an offer of this
    // row, the first new part below the row's price is proposed: at 100, a new one for 80
    // qualifies, a used one for 60 doesn't. A list that names none of the offers means that the
    // maker's part was kept.
    const chosen = offers.find(({ partNumber }) => chosenAlternatives?.includes(partNumber))
    // Once the user has kept the maker's part, nothing is proposed over it.
    const proposed =
      chosen || !chosenAlternatives
        ? offers.find(({ supplier, price }) => supplier.isNew && price < priceOf(row))
        : undefined
    // `selected` and `userSelected` compare objects, so both must come from this same `offers`
    // array. One offer can be both.
    const alternativePositions = offers.map((offer) => ({
      partID: offer.partNumber,
      alternativePartNumber: offer.partNumber,
      description: textIn(language, name),
      manufacturer: offer.supplier.manufacturer,
      distributor: offer.supplier.name,
      unitPrice: offer.price,
      quality: offer.supplier.isNew ? sayIn(language)('New', 'Neu') : sayIn(language)('Used', 'Gebraucht'),
      availability: offer.supplier.isNew ? ('Available' as const) : ('In order' as const),
      selected: offer === proposed,
      userSelected: offer === chosen,
    }))
    const original = {
      positionOrder,
      dvn,
      partNumber: partNo,
      description: textIn(language, name),
      price: priceOf(row),
      quality: 'OE',
    }
    // A row without offers has no `alternativePositions` at all, which is why `isOffered` reads it
    // with `?.`.
    return { ...original, ...(offers.length > 0 && { alternativePositions }) }
  })
}

export const calculationOptimizer: Component = {
  findAlternatives: (call): AlternativesAnswer => ({
    assessmentPositions: assessmentPositionsOf(contractOf(call), call.language),
  }),

  // Works out the offers anew and checks the selection against them, so that a choice made on an
  // outdated list isn't stored.
  saveSelection(call) {
    const offered = assessmentPositionsOf(writableContractOf(call), call.language)
    const selection = jsonIn<unknown>(call, 'manualOptimizedPositions')
    if (!selection || typeof selection !== 'object') throw refusal('unreadable', call.language)
    // Each entry leads from the original part number to the chosen one, and both must belong to
    // the same row. One entry that fails rejects the whole selection; an empty selection passes.
    const isOffered = ([original, chosen]: [string, unknown]): boolean =>
      offered.some(
        ({ partNumber, alternativePositions }) =>
          partNumber === original && alternativePositions?.some((own) => own?.partID === chosen),
      )
    if (!Object.entries(selection).every(isOffered)) {
      const say = sayIn(call.language)
      return {
        title: say('Nothing was saved', 'Es wurde nichts gespeichert'),
        error: say(
          'The parts of the calculation have changed meanwhile. Please choose again.',
          'Die Teile der Kalkulation haben sich inzwischen geändert. Bitte wählen Sie erneut.',
        ),
      }
    }
    // Only the chosen numbers are handed on; the original ones served the check above.
    const { id } = changeOpenContract(call, (contract) => chooseAlternatives(contract, Object.values(selection)))
    // Follows the change, as the recalculation reads the contract from the store by its id.
    recalculateContract(call.store, id)
    return {}
  },
}
