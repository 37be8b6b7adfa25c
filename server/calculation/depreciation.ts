/** What a vehicle is worth less after its repair. The assessor works it out on the page; it is no part of the repair cost. */
import type { ResultTree } from '../../www/zod/calcResult/model/records.ts'
import type { DepreciationMethod } from '../../www/zod/global/depreciationFormula.ts'
import type { Language } from '../handler.ts'
import { filled, textIn, type Text } from '../language.ts'
import type { Contract } from '../contracts/contract.ts'
import { besideRepairIn, isBesideRepair } from './accidentCosts.ts'
import { calculate, type Costs } from './calculate.ts'
import type { CostLine } from './costs.ts'
import { damagedPartIn } from './lineDeductions.ts'
import { cents, sum } from './money.ts'
import { optimisedCostsOf } from './optimisation.ts'
import { formatted } from './reportTables.ts'
import type { Writer } from './result/writer.ts'

/** `text` says of an amount what it was and what it is now. */
export const changeSaid = (text: string, amounts: [then: number, now: number], language: Language, currency: string) =>
  filled(text, ...amounts.map((amount) => `${formatted(amount, language, currency)} ${currency}`))

const earlierDamageIn = ({ deductions = [] }: Costs): number =>
  deductions.find(({ kind }) => kind === 'preDamage')?.gross ?? 0

/** For what was damaged before, this accident takes no value off the vehicle, nor do towing or a rented car. */
export function repairFiguresOf(costs: Costs) {
  const { lines } = costs
  const leftOutOf = (line: CostLine): number => (isBesideRepair(line) ? 1 : damagedPartIn(line))
  const undamaged = (name: 'labor' | 'paintLabor' | 'parts' | 'paintMaterial'): number => {
    const leftOut = sum(lines.map((line) => line[name] * leftOutOf(line)))
    return cents(costs[name] * (1 - leftOut / (sum(lines.map((line) => line[name])) || 1)))
  }
  return {
    repairCost: cents(costs.gross - besideRepairIn(costs).gross - earlierDamageIn(costs)),
    labourCost: sum([undamaged('labor'), undamaged('paintLabor')]),
    materialCost: sum([undamaged('parts'), undamaged('paintMaterial')]),
  }
}

type RepairFigure = keyof ReturnType<typeof repairFiguresOf>

const reckonedWith: Record<DepreciationMethod, RepairFigure[]> = {
  MFM: ['repairCost'],
  BVSK: [],
  HW: ['repairCost', 'labourCost', 'materialCost'],
  RS: ['repairCost'],
}

/** Whether a repair has changed so much that an assessor would look at the damage again. */
const isOtherDamage = (then: number, now: number): boolean => Math.abs(now - then) > then / 4

const repairChanges: Record<RepairFigure, Text> = {
  repairCost: {
    en: 'Worked out when the repair cost was {0}; it is {1} now.',
    de: 'Berechnet bei Reparaturkosten von {0}, jetzt sind es {1}.',
  },
  labourCost: {
    en: 'Worked out for a labour cost of {0}; it is {1} now.',
    de: 'Berechnet für Lohnkosten von {0}, jetzt sind es {1}.',
  },
  materialCost: {
    en: 'Worked out for a material cost of {0}; it is {1} now.',
    de: 'Berechnet für Materialkosten von {0}, jetzt sind es {1}.',
  },
}

const withoutDamage: Text = {
  en: 'Worked out when the repair cost was {0}; without previous damage it is {1} now.',
  de: 'Berechnet bei Reparaturkosten von {0}, jetzt sind es ohne Vorschaden {1}.',
}
const withoutTowing: Text = {
  en: 'Worked out when the repair cost was {0}; without towing and the like it is {1} now.',
  de: 'Berechnet bei Reparaturkosten von {0}, jetzt sind es ohne Abschleppen und Ähnliches {1}.',
}
const withoutBoth: Text = {
  en: 'Worked out when the repair cost was {0}; without previous damage, towing and the like it is {1} now.',
  de: 'Berechnet bei Reparaturkosten von {0}, jetzt sind es ohne Vorschaden, Abschleppen und Ähnliches {1}.',
}

function costTextFor(hasDamage: boolean, hasTowing: boolean): Text {
  if (hasTowing) return hasDamage ? withoutBoth : withoutTowing
  return hasDamage ? withoutDamage : repairChanges.repairCost
}

/** Of the repair that the depreciation goes by, as it is now. An agreed price makes the damage of no other class. */
function repairFiguresNow(contract: Contract, then: NonNullable<Contract['depreciation']>) {
  const costs = (then.hasAlternatives && optimisedCostsOf(contract)) || calculate(contract)
  const { repairCost, ...others } = repairFiguresOf(costs)
  const agreed = then.classedFor ? undefined : then.agreedCost
  return {
    ...others,
    repairCost: agreed ?? repairCost,
    currency: costs.currency,
    costText: costTextFor(earlierDamageIn(costs) > 0, agreed === undefined && besideRepairIn(costs).net > 0),
  }
}

/** Whether the damage may be of another class than the one that was chosen for it. */
function isClassOlder(contract: Contract): boolean {
  const { depreciation: then } = contract
  return Boolean(then?.classedFor) && isOtherDamage(then!.classedFor!, repairFiguresNow(contract, then!).repairCost)
}

/** Says when the repair no longer costs what the depreciation was worked out for. */
export function repairCostSince(contract: Contract, language: Language): string | undefined {
  const then = contract.depreciation
  if (!then) return undefined
  const { currency, costText, ...now } = repairFiguresNow(contract, then)
  const texts = { ...repairChanges, repairCost: costText }
  const said = (name: RepairFigure, figure: number): string =>
    changeSaid(textIn(language, texts[name]), [figure, now[name]], language, currency)
  if (isClassOlder(contract)) return said('repairCost', then.classedFor!)
  const notes = reckonedWith[then.selectedAlgorithm].flatMap((name) => {
    const figure = then[name]
    return figure === undefined || figure === now[name] ? [] : said(name, figure)
  })
  return notes.join(' ') || undefined
}

export function depreciationBlock({ contract, language, money, say, table }: Writer): ResultTree {
  const { depreciation } = contract
  if (!depreciation) return {}
  const { selectedAlgorithm: method, result } = depreciation
  const description = filled(
    say('{0} method, not included in the total', '{0}-Methode, nicht in der Summe enthalten'),
    method!,
  )
  return {
    Deprecation: table([{ description, total: money(result) }], {
      lblBlockTitle: say('Diminution in value', 'Wertminderung'),
      condNote: repairCostSince(contract, language),
    }),
  }
}
