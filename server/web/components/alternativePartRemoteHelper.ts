import type { PartData, SearchHit } from '../../../www/zod/calcResult/dialog/alternativePartDialog/records.ts'
import { nameOf } from '../../calculation/catalogue.ts'
import { alternativesFor } from '../../calculation/chosenAlternatives.ts'
import { partFor } from '../../calculation/contractParts.ts'
import { inputTypes } from '../../inputTypes.ts'
import type { Language } from '../../handler.ts'
import type { Contract } from '../../contracts/contract.ts'
import { plain } from '../../offlineService/partSearch.ts'
import { carWork, type PartWork } from '../../sampleCar/sampleCar.ts'
import { contractOf, type Component, type WebCall } from '../call.ts'
import { textIn } from '../../language.ts'

const maxHits = 50

/** As the rows of a result name it for the dialog. */
export const compact = (partNumber: string): string => partNumber.replaceAll(' ', '')

/** The maker's own part comes first: choosing it is the way back. */
function offersOf(contract: Contract, known: PartWork, language: Language) {
  const part = partFor(contract, known)
  const name = textIn(language, nameOf({ type: inputTypes.GRAPHICAL, processNumber: part.dvn }))
  return [
    { partNo: compact(part.partNumber), desc: name, price: part.price ?? null },
    ...alternativesFor(contract, known).map(({ partNumber, origin, price }) => ({
      partNo: partNumber,
      desc: `${name} (${textIn(language, origin)})`,
      price,
    })),
  ]
}

/** None for a position that the catalogue doesn't know. */
export function offersAt(call: WebCall, dvn: unknown) {
  const part = carWork.get(Number(dvn))
  return part ? offersOf(contractOf(call), part, call.language) : []
}

/** Those of all parts whose number contains the text. */
export function offersLike(call: WebCall, text: string | null) {
  const contract = contractOf(call)
  const wanted = plain(text ?? '')
  if (!wanted) return []
  return [...carWork.values()]
    .flatMap((part) => offersOf(contract, part, call.language))
    .filter(({ partNo }) => plain(partNo).includes(wanted))
    .slice(0, maxHits)
}

export const alternativePartRemoteHelper: Component = {
  /** A position that the catalogue doesn't know has neither a default nor alternatives. */
  loadPartData(call): PartData {
    const partsData = offersAt(call, call.parameters.get('dvn'))
    const [own] = partsData
    return {
      defaultPartNo: own?.partNo ?? null,
      defaultDesc: own?.desc ?? null,
      defaultPrice: own?.price ?? null,
      partsData,
    }
  },

  searchParts(call): SearchHit[] {
    return offersLike(call, call.parameters.get('partNo')).map(({ partNo, desc, price }) => ({
      etn: partNo,
      desc,
      prices: price === null ? [] : [price],
    }))
  },
}
