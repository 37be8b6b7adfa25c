import type { PartData, SearchHit } from '../../../www/zod/calcResult/dialog/alternativePartDialog/records.ts'
import { nameOf } from '../../calculation/catalogue.ts'
import { inputTypes } from '../../calculation/inputTypes.ts'
import type { Language } from '../../handler.ts'
import { alternativesOf } from '../../sampleCar/alternatives.ts'
import { carWork, type PartWork } from '../../sampleCar/sampleCar.ts'
import { asFitted } from '../../sampleCar/windscreens.ts'
import { contractOf, type Component } from '../call.ts'

const maxHits = 50

/** As the rows of a result name it for the dialog. */
const compact = (partNumber: string): string => partNumber.replaceAll(' ', '')
const plain = (text: string): string => text.replaceAll(/\W/g, '').toLowerCase()

/** The maker's own part comes first: choosing it is the way back. */
function offersOf(part: PartWork, language: Language) {
  const name = nameOf({ type: inputTypes.GRAPHICAL, processNumber: part.dvn })[language]
  return [
    { partNo: compact(part.partNumber), desc: name, price: part.price ?? null },
    ...alternativesOf(part).map(({ partNumber, origin, price }) => ({
      partNo: partNumber,
      desc: `${name} (${origin[language]})`,
      price,
    })),
  ]
}

export const alternativePartRemoteHelper: Component = {
  /** A position that the catalogue doesn't know has neither a default nor alternatives. */
  loadPartData(call): PartData {
    const { equipment } = contractOf(call)
    const part = carWork.get(Number(call.parameters.get('dvn')))
    const partsData = part ? offersOf(asFitted(part, equipment), call.language) : []
    const [own] = partsData
    return {
      defaultPartNo: own?.partNo ?? null,
      defaultDesc: own?.desc ?? null,
      defaultPrice: own?.price ?? null,
      partsData,
    }
  },

  searchParts(call): SearchHit[] {
    const { equipment } = contractOf(call)
    const wanted = plain(call.parameters.get('partNo') ?? '')
    if (!wanted) return []
    return [...carWork.values()]
      .flatMap((part) => offersOf(asFitted(part, equipment), call.language))
      .filter(({ partNo }) => plain(partNo).includes(wanted))
      .slice(0, maxHits)
      .map(({ partNo, desc, price }) => ({ etn: partNo, desc, prices: price === null ? [] : [price] }))
  },
}
