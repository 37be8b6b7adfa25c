/** What the rows of all grids say about their line, and what a tick in a row's box does. */
import type { PositionRow } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import { calculate } from '../../calculation/calculate.ts'
import { listedWorkOf } from '../../calculation/catalogue.ts'
import type { CostLine } from '../../calculation/costs.ts'
import { inputTypes } from '../../inputTypes.ts'
import { rowOf } from '../../calculation/result/rows.ts'
import { writerFor, type Writer } from '../../calculation/result/writer.ts'
import type { Contract } from '../../offlineService/contracts.ts'
import { appliers } from '../resultPage/selections.ts'
import { textIn } from '../../language.ts'

type Effect = (contract: Contract, line: CostLine) => void

/** The newer page sends whole rows for the same changes. */
const asSelection =
  (list: keyof typeof appliers): Effect =>
  (contract, line) =>
    appliers[list](contract, {
      ...rowOf(line, writerFor(contract, 'en')),
      desc: line.name.en,
      parentProcessNo: line.position.parentProcessNumber ?? undefined,
    })

const effects = {
  offered: asSelection('optPosToAdd'),
  taken(contract, { position }) {
    contract.positions = contract.positions.filter(({ lnr }) => lnr !== position.lnr)
  },
  added: asSelection('posToRemove'),
  risk: asSelection('partPosToAdd'),
  extension: asSelection('extPosToAdd'),
} satisfies Record<string, Effect>

/** None for what the user has entered: that is changed in the part selection. */
function kindOf({ block, position, parts }: CostLine): keyof typeof effects | undefined {
  const { type, processNumber, withPart } = position
  if (block === 'optional') return 'offered'
  if (block === 'extension') return 'extension'
  if (block === 'risk') return withPart && parts !== 0 ? 'risk' : undefined
  if (type === inputTypes.AUTOMATIC && !position.lnr) return 'added'
  const isTaken = type === inputTypes.MANUAL && !processNumber && position.parentProcessNumber && listedWorkOf(position)
  return isTaken ? 'taken' : undefined
}

/** Names the kind too, so that a tick that comes twice does not undo itself. */
function keyOf(line: CostLine): string {
  const { lnr, processNumber, processNameTextNumber } = line.position
  return `${kindOf(line) ?? 'own'}${lnr ?? processNumber ?? processNameTextNumber}`
}

/** `list` is a word of letters that tells the rows of one line in several grids apart. */
export function positionRowOf(line: CostLine, { language }: Writer, list: string): PositionRow {
  const kind = kindOf(line)
  return {
    id: `${list}_${keyOf(line)}`,
    isInCadv: kind === undefined,
    isOptional: kind === 'added' ? false : kind && true,
    isOptionalSel: kind === 'taken',
    cakpRc: line.position.repairCode ?? undefined,
    cakpDvn: line.position.processNumber || undefined,
    cakpBenn: textIn(language, line.name),
  }
}

/** A row of the newer result, for the cells that both write alike. */
export type Written = Partial<Record<string, string>>

/** In the contract's time system. */
export const timeOf = (hours: number, { time, timeSystem }: Writer): string | undefined =>
  time(hours)[`time${timeSystem}`]

/** The page draws a grid for every list that is there, also for an empty one. */
export const unlessEmpty = <Row>(rows: Row[]): Row[] | undefined => (rows.length > 0 ? rows : undefined)

/** The id of a row that is no longer there changes nothing. */
export function applyTicks(contract: Contract, ids: readonly string[]): void {
  const keys = new Set(ids.map((id) => id.slice(id.indexOf('_') + 1)))
  const { lines, possibleLines } = calculate(contract)
  for (const line of [...lines, ...possibleLines]) {
    const kind = kindOf(line)
    if (kind && keys.delete(keyOf(line))) effects[kind](contract, line)
  }
}
