/** The equipment that a new windscreen depends on. No car has both. */

export const windscreenDvn = 44_910
export const heatedWindscreen = {
  av: 250,
  name: { en: 'Heated windscreen', de: 'Beheizbare Windschutzscheibe' },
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

/** The model year stands in the tenth place of a VIN. From 2023 on the car leaves the factory with reflecting glass. */
export const glassOfVin = (vin: string): number[] => (/^WNVAL.{4}[PRSTVWXY]/.test(vin) ? [reflectingWindscreen.av] : [])

/** The equipment after another VIN was entered. What the user has chosen stays. */
export function followVin(equipment: readonly number[], before: string, now: string): number[] {
  const [old, known] = [glassOfVin(before), glassOfVin(now)]
  if (String(old) === String(known)) return [...equipment]
  const kept = equipment.filter((number) => !old.includes(number))
  return windscreens.some(({ av }) => kept.includes(av)) ? kept : [...kept, ...known]
}

/** In Austria material and time of its repair go by the number of stone chips. */
export const chipRepairs = [
  { countSpotRepair: 1, price: 18, time: 0.7 },
  { countSpotRepair: 2, price: 27, time: 0.9 },
  { countSpotRepair: 3, price: 36, time: 1.1 },
]
