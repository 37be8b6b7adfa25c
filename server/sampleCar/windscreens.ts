/** The equipment that a new windscreen depends on. No car has both. */
import type { PartWork } from './partWork.ts'

export const windscreenDvn = 44_910
export const heatedWindscreen = {
  av: 250,
  name: { en: 'Heated windscreen', de: 'Beheizbare Frontscheibe' },
  letter: 'H',
  price: 512,
}
export const reflectingWindscreen = {
  av: 251,
  name: { en: 'Heat-reflecting glass', de: 'Wärmereflektierendes Glas' },
  letter: 'W',
  price: 447,
}
export const windscreens = [heatedWindscreen, reflectingWindscreen]

/** The equipment for which the part comes in a version of its own. */
export const versionOf = ({ dvn }: PartWork, equipment: readonly number[]) =>
  dvn === windscreenDvn ? windscreens.find(({ av }) => equipment.includes(av)) : undefined

/** The part with the number and the price of the version that fits the equipment. */
export function asFitted(part: PartWork, equipment: readonly number[]): PartWork {
  const version = versionOf(part, equipment)
  return version ? { ...part, partNumber: `${part.partNumber} ${version.letter}`, price: version.price } : part
}
