import type { Services } from '../services.ts'

/**
 * Makes the function by which an area's pages, and other areas, get its services: the common ones with the area's own added. They
 * are put together once for each app, on first use, and their code is loaded with whoever imports that function.
 */
export function areaServices<Own extends object>(create: (common: Services) => Own) {
  // Kept by the app's state, which is the same in every copy of the services, such as the one that another area hands in.
  const byApp = new WeakMap<Services['state'], Own>()
  return <Given extends Services>(services: Given): Given & Own => {
    const own = byApp.get(services.state) ?? create(services)
    byApp.set(services.state, own)
    return { ...services, ...own }
  }
}
