/** A calculation as the result renderer reads it: blocks of texts, in the user's language and the contract's notation. */
import type { ResultMessages, ResultTree } from '../../www/zod/calcResult/model/records.ts'
import type { Language } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { isItalian, italianCalculationOf, standardCostsOf, type Costs } from './calculate.ts'
import { glassCostsOf, isGlassAlone } from './glass.ts'
import { invalidLinesOf, invalidProcessesOf } from './invalidProcesses.ts'
import { italianTreeOf, italiaPositionsHeader } from './italy/result.ts'
import { optimisedCostsOf } from './optimisation.ts'
import { equipmentListOf } from './result/equipment.ts'
import { positionBlocks } from './result/positions.ts'
import { possibleBlocks } from './result/possible.ts'
import { omittedIn, protocolOf } from './result/protocol.ts'
import { summaryBlocks } from './result/summary.ts'
import { warningsAbout } from './result/warnings.ts'
import { present, writerFor, type Writer } from './result/writer.ts'

/**
 * Puts the sentence about a lacking price or time before the warnings. Targets and hints are keyed
 * by the text of the message, since that is all that links them to the list; of two messages with
 * the same text, the later target stands.
 */
export function messagesOf(costs: Costs, writer: Writer): ResultMessages {
  const { say, contract } = writer
  const lacking = say(
    'The total lacks the price or the time of at least one part.',
    'In der Summe fehlt bei mindestens einem Teil der Preis oder die Zeit.',
  )
  // What was typed stands in the list of damage alone.
  const target = invalidProcessesOf(costs, contract).length > 0 ? 'invalidProcesses' : 'damageScope'
  // The two lists answer different questions: invalidLinesOf decides whether the message appears,
  // invalidProcessesOf only where it leads.
  const found = [
    ...(invalidLinesOf(costs, contract).length > 0 ? [{ message: lacking, target }] : []),
    ...warningsAbout(costs, writer),
  ]
  // An empty object rather than empty lists, so that treeOf spreads nothing into the tree.
  if (found.length === 0) return {}
  const hint = say('Show these parts', 'Diese Teile zeigen')
  // A warning without a target still stands among the messages, but gets neither a target nor a
  // hint.
  const targeted = found.flatMap(({ message, target }) => (target ? [[message, target] as const] : []))
  return {
    messages: found.map(({ message }) => message),
    messageTargets: Object.fromEntries(targeted),
    messageHints: Object.fromEntries(targeted.map(([message]) => [message, hint])),
  }
}

/** Null when nothing was calculated. */
export function treeOf(costs: Costs, writer: Writer, heading?: string): ResultTree | null {
  // Possible lines count too: a contract with no lines and one possible line still gets a tree,
  // though nothing of it is in the total.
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
  // Null for any other contract, and the Italian fields below pass that null on.
  const italian = isItalian(contract) ? italianCalculationOf(contract) : null
  // For an Italian contract the costs handed in are not the standard ones, so these are calculated
  // here for the common tree, the protocol and the omitted messages. The costs handed in still
  // decide the invalid processes in both cases.
  const standard = italian ? standardCostsOf(contract) : costs
  // Beside the Italian one it would pass for the total of the contract.
  const heading = italian ? writer.say('Standard calculation in', 'Standardkalkulation in') : undefined
  // hasCalcResult hangs on this tree alone, even where the Italian one is the default.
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
    isGlassAlone: isGlassAlone(contract),
    extension: null,
    spo: optimised && treeOf(optimised, writer),
    italyCommon: italian && italianTreeOf(italian, writer),
    italyOptimized: null,
    italyGlass: null,
    italiaPositionsHeader: italian && italiaPositionsHeader(writer),
  }
}
