import type { CatalogueService, ServiceWithDvns } from './records.ts'

/** The catalogue describes its services in German, whatever the user's language. */
export const descriptionOf = ({ translationsAsMap }: CatalogueService): string | undefined =>
  translationsAsMap?.de_DE?.DESCRIPTION?.value

/** With all switches off it looks everywhere. */
export function searchService(
  servicesWithDvns: ServiceWithDvns[],
  searchByName: boolean,
  searchByDescription: boolean,
  searchByKeyWord: boolean,
  name: string,
): ServiceWithDvns[] {
  const switches = [searchByName, searchByDescription, searchByKeyWord]
  return servicesWithDvns.filter(({ service }) =>
    [service.name, descriptionOf(service), service.translationsAsMap?.de_DE?.NAME_SYNONYM?.value].some(
      (text = '', index) =>
        (switches[index] || !switches.includes(true)) && text.toLowerCase().includes(name.toLowerCase()),
    ),
  )
}
