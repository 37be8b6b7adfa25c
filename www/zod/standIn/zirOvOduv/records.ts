/** What the stand-in for the embedded component and its server say to each other. */
import type { Dvn, GroupKey, LocationsOfGroup, SelectablePart } from '../../zaziduvarureriv/model/records.ts'
import type { CalculationWithValuation } from '../../zaziduvarureriv/page/dialogs/evaluation.ts'

interface MakerNote {
  etn: string
  footnote: string
  hasBitmap: boolean
}

export interface GroupRecord {
  key: GroupKey
  parts: SelectablePart[]
  positions: LocationsOfGroup
  /** What the maker says about a part. A server may not know it. */
  makerNotes?: Record<Dvn, MakerNote | undefined>
}

/** The drawing, and the group's record as JSON. */
export interface GroupGraphic {
  graphicArray: string
  graphicData: string
}

/** The page gets it after each calculation. */
export interface ComponentResult extends CalculationWithValuation {
  net: number
  currency: string
}
