import type { Closable } from '../../records.ts'
import type { LacquerLayout, LacquerRow } from '../lacquering/records.ts'
import type { WorkRow } from '../work/records.ts'

type Amount =
  | `summaryRisk${'Parts' | 'Work'}`
  | `lacquer${'Work' | 'Material' | 'ManualPrice' | 'CostsTotal' | 'WorkMaterial'}Risk`
  | `summaryLacquerMaterialRisk${'PercentLabel' | 'FlatAmount'}`
  | `riskTotal${'Net' | 'Vat' | 'Gross'}`

type Material = 'isLacquerMaterialRelevant' | 'isLacquerMaterialFlatPercentRelevant' | 'lacquerMaterialFlatPercentText'

/** What may turn out to be needed. Its sums are ready to be shown. */
export interface RiskExtensionRecord
  extends Closable, Pick<LacquerLayout, 'lacquerMethod' | Material>, Partial<Record<Amount, string>> {
  hasRiskParts?: boolean
  /** Their amounts are numbers. */
  riscExtensionData?: WorkRow[]
  hasRiskWork?: boolean
  riscExtensionWorkData?: WorkRow[]
  hasRiskLacquering?: boolean
  riskLacqueringData?: LacquerRow[]
  /** The column of the paint wage holds the material too. */
  hasSummaryLacquerWorkAndMaterial?: boolean
  wageAndMaterialSeparately?: boolean
  hasLacquerMaterialRiskPercentage?: boolean
}
