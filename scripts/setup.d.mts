/**
 * Lets TypeScript callers look for a Chromium; `undefined` means none was found.
 */
export function installedChromium(): string | undefined
