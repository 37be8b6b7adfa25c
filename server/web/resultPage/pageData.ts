/** What the result page starts with, and what it gets after a change. */
import type { RecalculationReply, ResultPageData } from '../../../www/zod/mervalo/calcResultMain/records.ts'
import { blanketOf } from '../../calculation/blanket.ts'
import { calculate, isItalian } from '../../calculation/calculate.ts'
import { depreciationDataOf } from '../../results/depreciationData.ts'
import { evaluatedResultOf } from '../../results/evaluation.ts'
import { isPainting } from '../../calculation/paint.ts'
import { treeOf } from '../../calculation/result.ts'
import { writerFor } from '../../calculation/result/writer.ts'
import { calcTypeIds } from '../../calculation/resultTypes.ts'
import { lacquerFactorName } from '../../costRates/rates.ts'
import { formats } from '../../offlineService/contractData.ts'
import { profileOf } from '../../samples/profiles.ts'
import { contractOf, readOnlyReason, type WebCall } from '../call.ts'
import { tellEvalData } from '../components/zidAdRemoteHelper/evaluation.ts'
import { partLinkModeOf } from '../partners/basket.ts'
import { groupsByDvn } from '../startTarget.ts'
import { toldBesideResult } from './besideResult.ts'
import { mailSettingsOf } from './mail.ts'
import { printDataOf } from './printing.ts'
import { isEntered } from './selections.ts'
import { chosenTypeOf, firstTypeOf } from './shownResult.ts'

/** The contract as it is now. While its stored result, and so its case, lags behind, the page is asked to calculate. */
export function resultReplyOf(call: WebCall): Required<RecalculationReply> {
  const { store, language } = call
  const contract = contractOf(call)
  // Calculated from the contract as it stands, not from its stored result. The blanket amounts,
  // the Italian table and the clickable parts below are taken from these costs.
  const costs = calculate(contract)
  const evaluated = evaluatedResultOf(store, contract, language)
  const { hasCalcResult, messages, protocol, common, glass, spo, equipment, evalWarnLevel, evalWarnDesc } = evaluated
  // With a stored result its own flag decides. Without one, the page lags behind as soon as there
  // is something to calculate: a contract with a door and no stored result does, an empty contract
  // doesn't.
  const lagsBehind = contract.result ? contract.isResultObsolete : hasCalcResult
  // Used twice below: for the positions as number and code in one, such as 5010E, and for the job
  // numbers of the paint work. Positions without such a number are left out of the list concerned.
  const entered = contract.positions.filter(isEntered)
  const groups = groupsByDvn(contract)
  // Possible lines count as well, so a part that is merely proposed can be clicked too. The same
  // part may have several lines; the set below leaves one of each, and parts outside the groups
  // are dropped.
  const dvns = [...costs.lines, ...costs.possibleLines].map(({ position }) => Number(position.processNumber))
  // Building this is more than reading: when there is a result, toldBesideResult notes in the
  // conversation which warnings the user has now been told, and unreadWarnings leaves those out
  // later. Call it where the page really shows the reply.
  return {
    calculationResult: {
      hasCalcResult,
      calcResultObsolete: lagsBehind && !readOnlyReason(call, contract),
      defaultCalculationResult: hasCalcResult ? firstTypeOf(call) : null,
      messages: hasCalcResult ? [...messages, ...toldBesideResult(call)] : messages,
      protocol,
      // This page has no Italian table, and must show the total that counts all the same.
      common:
        common && isItalian(contract)
          ? { ...treeOf(costs, writerFor(contract, language)), evalWarnLevel, evalWarnDesc }
          : common,
      glass,
      spo,
      equipment,
      blanketCalculation: blanketOf(contract, costs),
      depreciationData: contract.depreciation ? depreciationDataOf(store, contract, language) : null,
    },
    inputPositions: entered.flatMap(({ processNumber, repairCode }) =>
      processNumber ? `${processNumber}${repairCode}` : [],
    ),
    inputLacquerJobNos: entered.flatMap((position) => (isPainting(position) && position.workPositionNumber) || []),
    clickableDvns: [...new Set(dvns)].filter((dvn) => groups.has(dvn)),
    printData: printDataOf(call, evalWarnDesc !== null),
    spoProfile: contract.optimisation?.profileId ?? null,
  }
}

export function resultPageDataOf(call: WebCall): ResultPageData {
  const contract = contractOf(call)
  const { country } = profileOf(contract)
  // Taken out of the reply so that the user's choice can be added to it. A reply after a change
  // has no such field; the page data have null there when nothing was chosen, and the default type
  // is what remains to go by.
  const { calculationResult, ...reply } = resultReplyOf(call)
  // The order of the spreads matters: where two of them bring the same field, the later one wins.
  return {
    ...reply,
    // The choice made before, also on another page.
    calculationResult: {
      ...calculationResult,
      currentCalculationResult: chosenTypeOf(call) ?? null,
    },
    ...tellEvalData(call, contract),
    ...country.separators,
    isRecalcWithoutChange: false,
    ...mailSettingsOf(contract),
    lacquerMethod: lacquerFactorName(contract.costRateFactors) === 'ManufacturerLacquerFactor' ? 'manufacturer' : '',
    country: country.code,
    calcTypeIds,
    dateFormat: formats[call.language].dateFormat,
    currency: country.currency,
    currencyDecimals: 2,
    vehicleType: 1,
    contractId: contract.id,
    partLinkMode: partLinkModeOf(contract),
  }
}
