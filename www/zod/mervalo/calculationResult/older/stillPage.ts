import type { PageDialogOptions } from '../../../global/pageDialogs.ts'

/** Options for a dialog behind which the page must not scroll. */
export const stillPage = {
  create: () => document.documentElement.style.setProperty('overflow', 'hidden'),
  closed: () => document.documentElement.style.removeProperty('overflow'),
} satisfies PageDialogOptions
