/** A server may stand anywhere. The countries of the sample companies all have the same time. */
export const timeZone = 'Europe/Berlin'

/** Unlike a day, which is the same everywhere. */
export const isMoment = (text: string): boolean => /T.*(Z|[+-]\d\d:?\d\d)$/.test(text)

/** As days are stored. */
export const storedDay = (moment: string | number): string => new Date(moment).toLocaleDateString('sv', { timeZone })

export const localDay = (moment: string | number): string =>
  new Date(moment).toLocaleDateString('de', { day: '2-digit', month: '2-digit', year: 'numeric', timeZone })

export const localTime = (moment: string | number): string =>
  new Date(moment).toLocaleTimeString('de', { hour: '2-digit', minute: '2-digit', timeZone })
