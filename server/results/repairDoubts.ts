/** What speaks against the amounts of a repair, of the case or of a defect in its condition report. */
import type { Doubt, PartDoubt, RepairDoubt, Source } from '../../www/app/calculation/doubts.ts'
import { calculate } from '../calculation/calculate.ts'
import { hasOwnWork, missingBeside } from '../calculation/neededBeside.ts'
import { paintedOtherwise } from '../calculation/paintLumpSum.ts'
import { paintedForNothing } from '../calculation/paintRate.ts'
import { paidBesideWhole, pricesOfOthers } from '../calculation/typedPrices.ts'
import { unpricedTyresOf } from '../calculation/tyres.ts'
import { wornOtherwise } from '../calculation/tyreWear.ts'
import { unpaintedParts } from '../calculation/unpainted.ts'
import { chargedVersionsOf, openVersions, wheelsOfOtherRims } from '../calculation/versions.ts'
import { allowedCaseRates } from '../costRates/caseLocks.ts'
import { lacquerFactorName, withRates } from '../costRates/rates.ts'
import { textIn, type Language } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { otherModelOf } from '../contracts/otherModel.ts'
import { changesSinceResult } from '../calculation/resultBasis.ts'
import { calculationIn } from '../contracts/toCase.ts'
import { remembering } from '../remembering.ts'
import { paintTypes } from '../samples/paintMethods.ts'
import type { Calculation, CaseRecord } from '../samples/caseRecord.ts'

/** What is known of a repair, whichever record has its amounts. */
interface RepairFacts {
  /** What has changed since the amounts were worked out. Nothing while they hold; an empty list when nobody knows. */
  changed: Source[] | undefined
  lacksAmounts: boolean
  isPaintEstimated: boolean
}

export function doubtsAboutRepair(record: CaseRecord, contract: Contract, facts: RepairFacts): Doubt<RepairDoubt>[] {
  const model = otherModelOf(record, contract)
  return [
    ...(model ? [{ kind: 'otherModel' as const, model }] : []),
    ...(facts.changed ? [{ kind: 'outdated' as const, changed: facts.changed }] : []),
    ...(facts.lacksAmounts ? [{ kind: 'lacksAmounts' as const }] : []),
    ...(facts.isPaintEstimated ? [{ kind: 'noPaintType' as const }] : []),
  ]
}

/** Only who can look at the car knows whether it has both versions, and which tyres, so that these are named on its pages, not on paper. */
export function doubtsAboutParts(contract: Contract | undefined, language: Language): Doubt<PartDoubt>[] {
  if (!contract?.result) return []
  const found: Record<PartDoubt, string[]> = {
    twoVersions: chargedVersionsOf(contract.result, language),
    openVersion: openVersions(contract.result, contract, language),
    otherRims: wheelsOfOtherRims(contract.result, contract, language),
    noTyrePrice: unpricedTyresOf(contract.result, contract, language),
    priceOfOther: pricesOfOthers(contract.result, contract, language),
    otherTread: wornOtherwise(contract.result, contract, language),
    comesWithOther: paidBesideWhole(contract.result, contract, language),
    otherLumpSum: paintedOtherwise(contract.result, contract, language),
    noPaintRate: paintedForNothing(contract.result, contract, language),
    unpainted: unpaintedParts(contract.result, contract, language),
    workBeside: [
      ...contract.result.possibleLines.flatMap(({ block, name }) =>
        block === 'optional' && !hasOwnWork(contract) ? name : [],
      ),
      ...missingBeside(contract.result, contract),
    ].map((name) => textIn(language, name)),
  }
  return (Object.keys(found) as PartDoubt[]).flatMap((kind) =>
    found[kind].length > 0 ? { kind, parts: found[kind] } : [],
  )
}

const dependsOnPaintType = remembering((contract: Contract): boolean => {
  const factor = lacquerFactorName(contract.costRateFactors)
  const prices = paintTypes.map(([type]) => {
    const costRateFactors = withRates(contract.costRateFactors, { [factor]: { type } })
    return calculate({ ...contract, costRateFactors }).paint
  })
  return new Set(prices).size > 1
})

/** Without a paint type the catalogue's counts, which can be dear. An agreed price holds for any paint. */
export const isPaintEstimated = ({ repair_parameters }: Calculation, contract: Contract): boolean =>
  !repair_parameters.lacquerType && Boolean(contract.result?.paint) && dependsOnPaintType(contract)

/** Of the calculation that the contract holds the positions of. */
export function doubtsAboutCalculation(record: CaseRecord, contract: Contract | undefined): Doubt<RepairDoubt>[] {
  const calculation = contract && calculationIn(record, contract)
  if (!calculation) return []
  return doubtsAboutRepair(record, contract, {
    // Rates that were typed into the case reach its contract only with the next calculation.
    changed: changesSinceResult(contract, allowedCaseRates(contract, calculation)),
    lacksAmounts: calculation.lacks_amounts === true,
    isPaintEstimated: isPaintEstimated(calculation, contract),
  })
}
