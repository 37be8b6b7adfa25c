/*
 * A fixed table that gives each operation on several photos the translation key of its label and
 * its icon.
 */
import { copyOutline, personOutline, pricetagsOutline, trashOutline } from 'ionicons/icons'

/** How an operation on several photos looks, in a menu and in the footer. */
export const bulkButtons = {
  assign_to_assessment: { label: 'case.media.operations.AssignToAssessment', icon: pricetagsOutline },
  assign_to_salvage: { label: 'case.media.operations.AssignToSalvage', icon: pricetagsOutline },
  assign_to_repair_confirmation: { label: 'case.media.operations.AssignToRepairConfirmation', icon: pricetagsOutline },
  assign_to_followup_inspection: { label: 'case.media.operations.AssignToFollowUpInspection', icon: pricetagsOutline },
  copy: { label: 'case.media.operations.Copy', icon: copyOutline },
  anonymize: { label: 'case.media.operations.Anonymize', icon: personOutline },
  delete: { label: 'case.media.operations.Delete', icon: trashOutline },
} as const
/**
 * Derived from the keys of the table, so a new entry there widens this type by itself, and code
 * that handles each operation must then cover it.
 */
export type BulkOperation = keyof typeof bulkButtons
