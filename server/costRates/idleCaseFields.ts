/** The fields of a case's calculation that change no amount, by their paths. The app says so beside them. */
import { hasDiscountsByTrade, type CostRates } from './rates.ts'

const pathsIn = (section: string, names: string): string[] =>
  names
    .trim()
    .split(/\s+/)
    .map((name) => `${section}/${name}`)

/** Nobody says which times these take. */
const everywhere = pathsIn(
  'repair_parameters',
  'lacquerWithForcedDisassembly lacquerDismountedPrelacquer lacquerPlasticMounted',
)
const inItaly = [
  ...everywhere,
  // A trade has one wage, and electrical work is the mechanic's.
  ...pathsIn('repair_wages', 'mechanic2 mechanic3 carBody2 carBody3 electric1 electric2 electric3 dents'),
  // Paint is paid by the hour, without what the paint methods add.
  ...pathsIn(
    'repair_parameters',
    `lacquerMaterialPercentage lacquerMaterialIndex lacquerMaterialChargePerPoint lacquerMaterialConstant
      lacquerLevelPrice1 lacquerLevelPrice2 lacquerLevelPrice3 lacquerLevelPrice4 lacquerAquaPremium
      lacquerLeadTimePercentage lacquerLeadTimeMetal lacquerLeadTimePlastic lacquerReducedLeadTime lacquerWithRack
      lacquerCoveringPanes lacquerCoveringDismountedPlastic lacquerMattBlackWindowFrames
      lacquerAdjustmentExemplarySheets lacquerAdjustmentMixingColours lacquerAdditionTwoColor
      specialLacquerAward lacquerDisposalCosts`,
  ),
]

export const idleFieldsIn = (rates: CostRates): string[] => (hasDiscountsByTrade(rates) ? inItaly : everywhere)
