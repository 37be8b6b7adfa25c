import type { PageValues } from '../pageValues.ts'

/** The participants as the document pages name them. */
export const participantTitles = (participants: PageValues['participants']) =>
  Object.values(participants).map(({ id, type_label, name1, name2 }) => ({
    id: String(id),
    type_label,
    name: [name1, name2].filter(Boolean).join(' '),
  }))
