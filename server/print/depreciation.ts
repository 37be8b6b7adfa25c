/*
 * Prints a saved diminution in value: a note, the figures that went into it and the amount as a
 * total. The amount is the one stored in the contract and is not worked out again here. The chosen
 * method selects a list of inputs, and each of them becomes a row by looking up its name in the
 * saved record. Warnings stand between the note and the rows, if the figures have changed since or
 * the case goes by another amount.
 */
import type { Content } from 'pdfmake'
import type { DepreciationMethod, SavedName } from '../../www/zod/global/depreciationFormula.ts'
import { figuresSince } from '../results/depreciationData.ts'
import { formatted, reportTexts } from '../calculation/reportTables.ts'
import { sayIn } from '../language.ts'
import { facts, heading, paragraph, sums, type Fact } from '../pdf/blocks.ts'
import { otherDiminutionIn } from './notices.ts'
import type { PrintJob } from './printProduct.ts'

type Input = [name: SavedName, english: string, german: string]

/**
 * The prefix tells apart the prices that each method keeps for itself, but the age is stored once
 * without a prefix, so three methods read the same value.
 */
const prices = (prefix: '' | 'hw_' | 'rs_'): Input[] => [
  [`${prefix}npFaktor`, 'Price when new', 'Neupreis'],
  [`${prefix}vwFaktor`, 'Realisable value', 'Veräußerungswert'],
  [`${prefix}rkFaktor`, 'Repair cost', 'Reparaturkosten'],
  ['akFaktor', 'Age in months', 'Alter in Monaten'],
]

const inputs: Record<DepreciationMethod, Input[]> = {
  MFM: [
    ...prices(''),
    ['suFaktor', 'Factor for the extent of damage', 'Faktor Schadenumfang'],
    ['fmFaktor', 'Factor for marketability', 'Faktor Marktgängigkeit'],
    ['fvFaktor', 'Factor for previous damage', 'Faktor Vorschaden'],
  ],
  BVSK: [
    ['vbwFaktor', 'Replacement value', 'Wiederbeschaffungswert'],
    ['pwertFaktor', 'Damage class in percent', 'Schadenklasse in Prozent'],
    ['mwertFaktor', 'Market in percent', 'Marktlage in Prozent'],
    ['kFaktor', 'Factor for old damage', 'Faktor Altschaden'],
  ],
  HW: [
    ...prices('hw_'),
    ['hw_lkFaktor', 'Labour cost', 'Lohnkosten'],
    ['hw_mkFaktor', 'Material cost', 'Materialkosten'],
  ],
  RS: prices('rs_'),
}

/** The saved result with the values of its method; nothing without one. */
export function depreciationContent(job: PrintJob): Content[] {
  const { store, contract, costs, language } = job
  const { depreciation } = contract
  if (!depreciation) return []
  const say = sayIn(language)
  const { selectedAlgorithm: method, result } = depreciation
  const factOf = ([name, english, german]: Input): Fact => {
    // Only a missing value becomes null; a 0 that was saved is still printed.
    const value = depreciation[name] ?? null
    if (value === null) return [say(english, german), null]
    // The age is a count of months and keeps its plain digits, while the other values are written
    // like amounts.
    return [say(english, german), name === 'akFaktor' ? String(value) : formatted(value, language, costs.currency)]
  }
  const changed = figuresSince(store, contract, language)
  const note = say(
    'It is not included in the repair cost. The factors are sample values.',
    'Sie ist in den Reparaturkosten nicht enthalten. Die Faktoren sind Beispielwerte.',
  )
  // The notice compares the case with the printed result: if 500 was saved here and the case holds
  // 650, the sheet names the 650 as well.
  return [
    heading(say(`Diminution in value by the ${method} method`, `Wertminderung nach der ${method}-Methode`)),
    paragraph(`${note} ${reportTexts.currency[language]} ${costs.currency}.`),
    ...(changed ? [paragraph(changed)] : []),
    ...otherDiminutionIn(job, result),
    facts(inputs[method].map(factOf)),
    sums([
      {
        name: say('Diminution in value', 'Wertminderung'),
        amount: formatted(result, language, costs.currency),
        isTotal: true,
      },
    ]),
  ]
}
