/** What the form for the valuation data starts with. */
export interface EvalStart {
  mileage?: number | string | null
  containers?: { key: string; value: string }[]
  /** The key of the chosen one. */
  cafhCont?: string
  /** There is a page on which another vehicle can be chosen. */
  can2VehicleSelection?: boolean
  /** Such as "dd.MM.yyyy". */
  dateMask1?: string
  /** The same as the user reads it. */
  dateMask2?: string
  /** Written as `dateMask1` says. */
  initialRegistrationDate?: string
}
