/** Addresses from outside are followed only when they lead to a page: "javascript:" would run in this one. */
export const isWebAddress = (address: string): boolean =>
  URL.canParse(address, location.href) && /^https?:$/.test(new URL(address, location.href).protocol)

/** To whom a window message may go. Unlike `URL.origin` it also names the app's own scheme. */
export function originOf(address: string): string {
  const { protocol, host } = new URL(address)
  return `${protocol}//${host}`
}
