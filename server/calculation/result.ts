/** A calculation as the result renderer reads it: blocks of texts, in the user's language and the contract's notation. */
import type { ResultMessages, ResultTree } from '../../www/zod/calcResult/model/records.ts'
import { garagesOfOtherInsurer } from '../costRates/repairerRates.ts'
import { filled, type Language } from '../language.ts'
import type { Contract } from '../offlineService/contract.ts'
import { isItalian, italianCalculationOf, standardCostsOf, type Costs } from './calculate.ts'
import { glassCostsOf } from './glass.ts'
import { invalidProcessesOf } from './invalidProcesses.ts'
import { italianTreeOf, italiaPositionsHeader } from './italy/result.ts'
import { optimisedCostsOf } from './optimisation.ts'
import { equipmentListOf } from './result/equipment.ts'
import { positionBlocks } from './result/positions.ts'
import { possibleBlocks } from './result/possible.ts'
import { omittedIn, protocolOf } from './result/protocol.ts'
import { summaryBlocks } from './result/summary.ts'
import { present, writerFor, type Writer } from './result/writer.ts'
import { unpricedTyresOf } from './tyres.ts'
import { chargedVersionsOf } from './versions.ts'

function messagesOf(costs: Costs, { say, contract, language }: Writer): ResultMessages {
  const versions = chargedVersionsOf(costs, language)
  const tyres = unpricedTyresOf(costs, contract, language)
  const found = [
    invalidProcessesOf(costs, contract).length > 0 && {
      message: say(
        'The total lacks the price or the time of at least one part.',
        'In der Summe fehlt bei mindestens einem Teil der Preis oder die Zeit.',
      ),
      target: 'invalidProcesses',
    },
    versions.length > 0 && {
      message: filled(
        say('Two versions of one part are charged: {0}', 'Zwei Ausführungen eines Teils sind berechnet: {0}'),
        versions.join(', '),
      ),
      target: 'damageScope',
    },
    tyres.length > 0 && {
      message: filled(
        say('The price of a new tyre is only an estimate: {0}', 'Der Preis eines neuen Reifens ist nur geschätzt: {0}'),
        tyres.join(', '),
      ),
      target: 'damageScope',
    },
  ].filter((entry) => entry !== false)
  const ofRates = garagesOfOtherInsurer(contract).map(({ companyName = '', selectedInsurance = '' }) =>
    filled(
      say(
        '{0} has agreed its rates with {1}, not with the insurer of this contract. Take them over anew.',
        'Die Sätze von {0} sind mit {1} vereinbart, nicht mit der Versicherung dieses Vertrags. Übernehmen Sie sie neu.',
      ),
      companyName,
      selectedInsurance,
    ),
  )
  if (found.length + ofRates.length === 0) return {}
  const hint = say('Show these parts', 'Diese Teile zeigen')
  return {
    messages: [...ofRates, ...found.map(({ message }) => message)],
    messageTargets: Object.fromEntries(found.map(({ message, target }) => [message, target])),
    messageHints: Object.fromEntries(found.map(({ message }) => [message, hint])),
  }
}

/** Null when nothing was calculated. */
export function treeOf(costs: Costs, writer: Writer, heading?: string): ResultTree | null {
  if (costs.lines.length + costs.possibleLines.length === 0) return null
  return present({
    ...messagesOf(costs, writer),
    ...positionBlocks(costs, writer),
    ...summaryBlocks(costs, writer, heading),
    ...possibleBlocks(costs, writer),
  })
}

/** Names every type, since a page keeps what a record leaves out. */
export function resultTypesOf(contract: Contract, costs: Costs, language: Language) {
  const writer = writerFor(contract, language)
  const italian = isItalian(contract) ? italianCalculationOf(contract) : null
  const standard = italian ? standardCostsOf(contract) : costs
  // Beside the Italian one it would pass for the total of the contract.
  const heading = italian ? writer.say('Standard calculation in', 'Standardkalkulation in') : undefined
  const common = treeOf(standard, writer, heading)
  const optimised = optimisedCostsOf(contract)
  return {
    hasCalcResult: common !== null,
    defaultCalculationResult: italian ? 'italyCommon' : 'common',
    messages: omittedIn(standard, writer),
    invalidProcesses: invalidProcessesOf(costs, contract),
    equipment: equipmentListOf(writer),
    protocol: present(protocolOf(standard, writer)),
    common,
    optimized: null,
    glass: treeOf(glassCostsOf(contract), writer),
    extension: null,
    spo: optimised && treeOf(optimised, writer),
    italyCommon: italian && italianTreeOf(italian, writer),
    italyOptimized: null,
    italyGlass: null,
    italiaPositionsHeader: italian && italiaPositionsHeader(writer),
  }
}
