/** The flags of a photo that its tile shows, each with the key of its short name. */
export const marks = {
  assessment: 'case.media.marks.assessment',
  salvage: 'case.media.marks.salvage',
  state_assessment: 'case.media.marks.state_assessment',
  repair_confirmation: 'case.media.marks.repair_confirmation',
  followup_inspection: 'case.media.marks.followup_inspection',
} as const
export type Mark = keyof typeof marks
