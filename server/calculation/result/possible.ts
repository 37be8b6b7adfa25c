/** The blocks of what may turn out to be needed. None of it is in the total. */
import type { ResultTree } from '../../../www/zod/calcResult/model/records.ts'
import type { CostLine, Costs } from '../costs.ts'
import { lacksPrice } from '../invalidProcesses.ts'
import { sum } from '../money.ts'
import { isFlatWithMaterial } from '../work.ts'
import { rowOf, totalOf } from './rows.ts'
import { group, type Writer } from './writer.ts'
import { colonIn, textIn } from '../../language.ts'

/**
 * Splits the possible lines into risks and extensions. The optional ones are passed over here,
 * since workBlock lists them among the labour.
 */
export function possibleBlocks({ possibleLines }: Costs, writer: Writer): ResultTree {
  const { contract, language, money, say, table, time } = writer
  const { risk = [], extension = [] } = Object.groupBy(possibleLines, ({ block }) => block)
  // Adds up the full totals of the lines given: 100 and 50 make a note of 150. For the risks it
  // covers both tables together.
  const note = (amounts: number[]) => ({
    condNote: `${say('Not included in the total', 'Nicht in der Summe enthalten')}${colonIn(language)}${money(sum(amounts))}`,
  })

  // Taking a part over brings its work along, so the two stand in one row.
  const hasPart = ({ parts, position }: CostLine): boolean => parts !== 0 || isFlatWithMaterial(position)
  const parts = risk
    .filter(hasPart)
    .map((line) => ({ ...rowOf(line, writer), partNo: line.partNumber, total: money(totalOf(line)) }))
  // The same test turned round, so that each risk stands in exactly one of the two tables. A text
  // in place of a price changes only the row; the line's total still goes into the note.
  const work = risk
    .filter((line) => !hasPart(line))
    .map((line) => ({
      ...rowOf(line, writer),
      ...time(line.hours),
      total: lacksPrice(line.position, contract) ? say('No price', 'Preis fehlt') : money(totalOf(line)),
    }))
  // Work and painting share one time here, so 2 hours and 0.5 of painting show as 2.5.
  const extensions = extension.map((line) => ({
    ...rowOf(line, writer),
    desc: textIn(writer.language, line.name),
    partNo: line.partNumber,
    ...time(line.hours + line.paintHours),
    total: money(totalOf(line)),
  }))
  return {
    RiskExtension: group(
      {
        Parts: table(parts, { lblSubBlockTitle: say('Parts, with their work', 'Teile mit Arbeit') }),
        Work: table(work, { lblSubBlockTitle: say('Work', 'Arbeit') }),
      },
      { lblBlockTitle: say('Repair risks', 'Reparaturrisiko'), ...note(risk.map(totalOf)) },
    ),
    PossibleExtension: table(extensions, {
      lblBlockTitle: say('Possible extension', 'Mögliche Erweiterung'),
      ...note(extension.map(totalOf)),
    }),
  }
}
