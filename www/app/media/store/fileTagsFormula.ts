/** What a file is used for. It may carry any of them, and has a position of its own among the files of each. */
export const fileTags = ['assessment', 'salvage', 'followup_inspection', 'repair_confirmation'] as const
