type Item = string | number

/** A member for each name that is compared. A code, whose name ends in "Key", has its description under "…Benn". */
export interface DoubleRequestBean {
  positions?: Item[]
  equipments?: Item[]
  date?: string
  [entity: string]: Item | Item[] | null | undefined
}

export interface DoubleRequestComparison {
  /** One row each. */
  doubleRequestEntities?: string[]
  oldDoubleRequestBean?: DoubleRequestBean
  newDoubleRequestBean?: DoubleRequestBean
  dRpositionsAdded?: Item[]
  dRpositionsRemoved?: Item[]
  dRequipmentsAdded?: Item[]
  dRequipmentsRemoved?: Item[]
  diffDays?: number
  /** Each of these three rules a double request out. */
  isPartsChanged?: boolean
  isEquipmentsChanged?: boolean
  isExceedNaxDelay?: boolean
  /** Message keys. */
  doubleRequestChanged?: string
  doubleRequestNotChanged?: string
  doubleRequestNo?: string
  doubleRequestYes?: string
  /** The user is told the reasons against a double request before each recalculation. */
  showDoubleRequestConfirmationDialog?: boolean
}
