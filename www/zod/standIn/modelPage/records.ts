/** What the server tells the vehicle page. Only types stand here. */
type Text = string | null

export interface OfferedVehicle {
  /** Fifteen digits. */
  eCode: string
  /** Of vehicle type, manufacturer, main type and sub type. */
  names: string[]
}

export interface ModelVehicle {
  vin: string
  /** Empty for a vehicle that is not one of the catalogue. */
  eCode: string
  /** Of manufacturer, main type and sub type. */
  names: string[]
  /** "MM/yyyy" */
  constructionMonth: string
  cafiMilesTacho?: Text
  cafiOpHours?: Text
  cafiNoteOnPerf?: Text
  cafiVehicleCondition?: Text
  cafiLastKFM?: Text
}

/** They become members of the page object. */
export interface ModelFacts {
  /** As the page was opened. */
  initialECode: string
  /** The contract has repair positions. */
  existParts: boolean
  /** What becomes of them with another main type: "CHOOSEN_BY_USER", "DELETE_POSITIONS", or they are kept. */
  keepParts: string
  doVinRequest?: boolean
}

export interface ModelPageData {
  catalogue: OfferedVehicle[]
  vehicle: ModelVehicle
  facts: ModelFacts
  /** Which chapter of additional information the page has, if any. */
  additionalInfo?: 'full' | 'mileage'
}
