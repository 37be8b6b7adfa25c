/** Parts whose number and price depend on the equipment: windscreens and rims. */
import type { PartWork } from './partWork.ts'
import { windscreenDvn, windscreens } from './windscreens.ts'

/** Left and right. Listed is that of 17 inch. */
const alloyWheels = [12_010, 12_011]
const largeWheel = {
  av: 502,
  name: { en: 'Alloy wheels, 18 inch', de: 'Leichtmetallräder 18 Zoll' },
  letter: 'R',
  price: 342,
}

const inches: Record<number, string> = { 501: '17″', 502: '18″' }

const versionsOf = ({ dvn }: PartWork) =>
  dvn === windscreenDvn ? windscreens : alloyWheels.includes(dvn) ? [largeWheel] : []

/** The equipment for which the part comes in a version of its own. */
export const versionOf = (part: PartWork, equipment: readonly number[]) =>
  versionsOf(part).find(({ av }) => equipment.includes(av))

const numberOf = ({ partNumber }: PartWork, { letter }: typeof largeWheel): string => `${partNumber} ${letter}`

export const isVersionNumber = (part: PartWork, partNumber: string): boolean =>
  versionsOf(part).some((version) => numberOf(part, version) === partNumber)

/** The part with the number and the price of the version that fits the equipment. */
export function asFitted(part: PartWork, equipment: readonly number[]): PartWork {
  const version = versionOf(part, equipment)
  return version ? { ...part, partNumber: numberOf(part, version), price: version.price } : part
}

/** The size of a new alloy wheel, once the rims of the car are known. */
export const rimSizeOf = (dvn: number, equipment: readonly number[]): string | undefined =>
  alloyWheels.includes(dvn) ? inches[equipment.find((av) => av in inches) ?? 0] : undefined
