/** What the sample car's manufacturer says about some of its parts. `graphics` names pictures of `makerGraphics`. */
import type { WrittenLanguage } from '../language.ts'

export const makerNotes: { dvn: number; graphics: string[]; footnote: Record<WrittenLanguage, string> }[] = [
  {
    dvn: 1010,
    graphics: ['1', '2'],
    footnote: {
      en: 'Renew the clips at all five fixing points. Check beam and crash boxes before fitting.',
      de: 'Clips an allen fünf Befestigungspunkten erneuern. Querträger und Deformationselemente vor der Montage prüfen.',
    },
  },
  {
    dvn: 1020,
    graphics: [],
    footnote: { en: 'Delivered primed, without fixings.', de: 'Wird grundiert und ohne Befestigungsteile geliefert.' },
  },
]
