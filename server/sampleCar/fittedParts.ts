/** Parts whose number and price depend on the equipment: windscreens and rims. */
import { chosenRimSize } from '../vehicleCatalogue/equipment.ts'
import type { PartWork } from './partWork.ts'
import { windscreenDvn, windscreens } from './windscreens.ts'

interface Version {
  /** The number of the equipment that it is for. */
  av: number
  name: { en: string; de: string }
  /** Behind the number of the listed part. */
  letter: string
  price: number
}

/** Left and right. Listed is the wheel of 17 inch. */
const alloyWheels = [12_010, 12_011]
const steelWheels = [12_020, 12_021]
const listedRim = { av: 501, name: { en: 'Alloy wheels, 17 inch', de: 'Leichtmetallräder 17 Zoll' } }
const largeRim = {
  av: 502,
  name: { en: 'Alloy wheels, 18 inch', de: 'Leichtmetallräder 18 Zoll' },
  letter: 'R',
  price: 342,
}

/** What is asked before the part is replaced. No car has two of the same list. */
export const equipmentChoices: { parts: number[]; choices: Pick<Version, 'av' | 'name'>[]; versions: Version[] }[] = [
  { parts: [windscreenDvn], choices: windscreens, versions: windscreens },
  { parts: alloyWheels, choices: [listedRim, largeRim], versions: [largeRim] },
]

const questionFor = (dvn: number) => equipmentChoices.find(({ parts }) => parts.includes(dvn))

/** The part's replacement, a DVN with its repair code, if that depends on equipment. */
export const repairToAskFor = (dvn: number): string | undefined => questionFor(dvn) && `${dvn}E`

/** Of such repairs those that stay open after the user has told what the car has, or has not. */
export function stillToAsk(processes: readonly string[], told: readonly number[]): string[] {
  const answered = equipmentChoices.filter(({ choices }) => choices.some(({ av }) => told.includes(av)))
  const settled = answered.flatMap(({ parts }) => parts.map(repairToAskFor))
  return processes.filter((process) => !settled.includes(process))
}

/** What is chosen for a car whose rims are of steel. */
const steelRims = 500

const rims = [steelRims, listedRim.av, largeRim.av]

/** Whoever chooses these after an alloy wheel was marked has another wheel in mind, which only he can mark. */
export const isOfOtherRims = (dvn: number, equipment: readonly number[]): boolean =>
  alloyWheels.includes(dvn) && equipment.includes(steelRims)

/** Who chooses other rims, in the case or in its calculation, no longer has the former. */
export function withoutFormerRims(before: readonly number[], equipment: readonly number[]): number[] {
  const isOther = rims.some((av) => equipment.includes(av) && !before.includes(av))
  return equipment.filter((av) => !isOther || !rims.includes(av) || !before.includes(av))
}

/** The equipment for which the roof has an opening, and with it a panel of its own. */
export const panoramicRoof = 401
export const plainRoof = 8010
const roofWithOpening = 8020

/** The panel that a roof on the sketch stands for, which has only one. */
export const roofOf = (equipment: readonly number[]): number =>
  equipment.includes(panoramicRoof) ? roofWithOpening : plainRoof

export const versionsOf = ({ dvn }: PartWork): Version[] => questionFor(dvn)?.versions ?? []

/** The equipment for which the part comes in a version of its own. */
export const versionOf = (part: PartWork, equipment: readonly number[]): Version | undefined =>
  versionsOf(part).find(({ av }) => equipment.includes(av))

/** What was chosen of the equipment that the part depends on. */
export const choiceFor = (dvn: number, equipment: readonly number[]): number | undefined =>
  questionFor(dvn)?.choices.find(({ av }) => equipment.includes(av))?.av

const numberOf = ({ partNumber }: PartWork, { letter }: Version): string => `${partNumber} ${letter}`

export const isVersionNumber = (part: PartWork, partNumber: string): boolean =>
  versionsOf(part).some((version) => numberOf(part, version) === partNumber)

/** The part with the number and the price of the version that fits the equipment. */
export function asFitted(part: PartWork, equipment: readonly number[]): PartWork {
  const version = versionOf(part, equipment)
  return version ? { ...part, partNumber: numberOf(part, version), price: version.price } : part
}

/** The size of a new alloy wheel, once the rims of the car are known. */
export function rimSizeOf(dvn: number, equipment: readonly number[]): string | undefined {
  const inches = chosenRimSize(equipment)
  return inches && alloyWheels.includes(dvn) ? `${inches}″` : undefined
}

/**
 * Whether a tyre for a rim of so many inches fits the new one, as far as anybody knows. The steel wheel is listed with 16 inch, and goes with the
 * tyres of small cars, too.
 */
export function fitsNewRim(inches: number, dvn: number, equipment: readonly number[]): boolean | undefined {
  if (steelWheels.includes(dvn)) return inches <= 16
  const rim = alloyWheels.includes(dvn) ? chosenRimSize(equipment) : undefined
  return rim === undefined ? undefined : inches === rim
}
