/** Sent back with every request for a drawing. */
interface VehicleKeys {
  countryZavCode: string
  vehicleTypeKey: number
  manufacturerKey: number
  mainTypeKey: number
}

export interface TrialGroup {
  constructionGroupKey: number
  constructionGroupName: string
}

export interface TrialStart extends VehicleKeys {
  /** The first one stands for the whole vehicle, and has no row. */
  constructionGroups: TrialGroup[]
  languageCode: string
}
