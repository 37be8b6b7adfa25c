/** By the clocks of a company's country, since a server may stand anywhere. */
const timeZones: Record<string, string> = {
  DE: 'Europe/Berlin',
  AT: 'Europe/Vienna',
  CH: 'Europe/Zurich',
  IT: 'Europe/Rome',
}

/** Without a country, that of most companies. */
export const timeZoneOf = (country = 'DE'): string => timeZones[country] ?? timeZones.DE!

export const localDay = (moment: string | number, country?: string): string =>
  new Date(moment).toLocaleDateString('de', {
    day: '2-digit',
    month: '2-digit',
    year: 'numeric',
    timeZone: timeZoneOf(country),
  })

export const localTime = (moment: string | number, country?: string): string =>
  new Date(moment).toLocaleTimeString('de', { hour: '2-digit', minute: '2-digit', timeZone: timeZoneOf(country) })
