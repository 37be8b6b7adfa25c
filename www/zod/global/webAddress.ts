/** Addresses from outside are followed only when they lead to a page: "javascript:" would run in this one. */
export const isWebAddress = (address: string): boolean =>
  URL.canParse(address, location.href) && /^https?:$/.test(new URL(address, location.href).protocol)
