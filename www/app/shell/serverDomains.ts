/** A host and perhaps a port; nothing that could turn the address into another one. */
export const isServerDomain = (text: string): boolean =>
  /^[a-z0-9]([a-z0-9.-]*[a-z0-9])?(:\d{1,5})?$/i.test(text) && URL.canParse(`https://${text}`)

/** Reads what a build was given: domains with commas between them. */
export const serverDomainsIn = (text = ''): string[] => text.split(',').flatMap((domain) => domain.trim() || [])
