/** Ids of the option lists that are kept for work without a connection, in the order in which they are asked for. */
export const CONST = {
  FUEL_TYPE: 'fuel_type',
  CLAIM_TYPES: 'claim_types',
  ASSESSORS: 'assessors_for_client',
  ASSIGNEES: 'assignees_for_client',
  COUNTRIES: 'countries',
  ORDER_TYPES: 'ordered_by',
  IMAGE_DESCRIPTIONS: 'image_descriptions',
  DAMAGE_DIVISIONS_GDV: 'damage_division_gdv',
  CLAIM_TYPES_GDV: 'claim_type_gdv',
  INSPECTION_ATTENDEES: 'inspection_attendees',
  INSPECTION_STATE: 'inspection_state',
  CONTENT_TAGS: 'contact_tags',
  ORIGIN: 'origin',
  CARVALUE_INSURANCE_COMPANY: 'salvage_cv_insurance',
  ASSESSMENT: 'total_loss_assessment',
  STATE_ASSESSMENT_VALUATION_VALS: 'state_assessment_valuation_values',
  CASE_IDENTIFIERS: 'case_identifiers',
  INSIGN_LANGUAGES: 'insign_languages',
} as const

const { INSIGN_LANGUAGES: _, ...shared } = CONST

/** The ids that the settings service carries itself. */
export const listIds = {
  ...shared,
  VEHICLE_STATE: 'vehicle_state_general',
  SPARE_WHEEL: 'spare_wheel',
  SALVAGE_BUYER_GROUPS: 'salvage_buyer_groups',
  CHECKLIST: 'document_checklist',
  ADDITIONAL_EQUIPMENT: 'additional_equipment',
  MARKETVALUE_CTC_PRIO_TYPE: 'marketvalue_ctc_prio_type',
  MARKETVALUE_CTC_MAX_NUM_NATIONWIDE_RES: 'marketvalue_ctc_max_number_nationwide_results',
  MARKETVALUE_CTC_MAX_NUM_REGIONAL_RES: 'marketvalue_ctc_max_number_regional_results',
  MARKETVALUE_CTC_BODY_TYPE: 'marketvalue_ctc_body_type',
} as const
