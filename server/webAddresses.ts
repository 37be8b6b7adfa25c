/** Below this lie the web pages, their dispatcher and the offline service. */
export const serverBasePath = '/web/'

export const contentPath = `${serverBasePath}content/`
export const lacquerInfoPath = `${serverBasePath}lacquerInfo/`
export const tipsPath = `${serverBasePath}tips`
export const portalPath = `${serverBasePath}portal`

export const pageAddress = (name: string, cid: string, query: Record<string, string> = {}): string =>
  `${serverBasePath}vehicleRepair/${name}.tmpl?${new URLSearchParams({ ...query, cid })}`

/** Every web page is the same file, whose script asks what it is to show. */
export const fileForAddress = (address: string): string =>
  /^\/web(\/|\/outside|\/vehicleRepair\/\w+\.tmpl)?(\?|$)/.test(address) ? '/web.html' : address
