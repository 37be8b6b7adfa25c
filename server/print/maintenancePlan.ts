/*
 * Prints the maintenance plan chosen among the positions of a contract: when the next inspection
 * is due, the work, the materials and the notes. The plan is looked up anew in both functions, and
 * hasPlan has to be true before the content is asked for.
 */
import type { Content } from 'pdfmake'
import { nameOf } from '../calculation/catalogue.ts'
import { localeFor } from '../calculation/reportTables.ts'
import { sayIn } from '../language.ts'
import { facts, heading, paragraph, table } from '../pdf/blocks.ts'
import { chosenPlan, inRole, plain, roles } from '../sampleCar/maintenancePlans.ts'
import type { PrintJob } from './printProduct.ts'

export const hasPlan = ({ contract, language }: PrintJob): boolean => Boolean(chosenPlan(contract.positions, language))

/** For the workshop: what is to be done, with which materials, and when the car is due again. */
export function maintenancePlanContent({ contract, costs, language }: PrintJob): Content[] {
  const locale = localeFor(language, costs.currency)
  // Without a chosen plan this would fail, as there is nothing to take apart.
  const { position, plan, work } = chosenPlan(contract.positions, language)!
  const say = sayIn(language)
  const kinds: Record<string, string | undefined> = {
    X: say('Included', 'Enthalten'),
    R: say('At extra cost', 'Mit Aufpreis'),
    Z: say('At no extra cost', 'Ohne Aufpreis'),
  }
  // Activities of a type that is neither G nor one of the three charges are printed as paragraphs
  // below the tables.
  const notes = plan.activities.filter(({ type }) => type !== 'G' && !kinds[type]).map(({ desc }) => desc)
  const materials = inRole(contract.positions, roles.material).map((own) => [
    nameOf(own)[language],
    Number(own.amount ?? 1).toLocaleString(locale),
  ])
  const materialColumns = [
    { title: 'Material', isWide: true },
    { title: say('Quantity', 'Menge'), isNumber: true },
  ]
  // A mileage of 0 is treated like a missing one.
  const { nextInspectionMileage: mileage, nextInspectionDate: date } = position
  return [
    heading(plan.desc),
    facts([
      [say('Next inspection at', 'Nächste Inspektion bei'), mileage ? `${mileage.toLocaleString(locale)} km` : null],
      [say('Next inspection on', 'Nächste Inspektion am'), date],
    ]),
    table(
      [{ title: say('Work', 'Arbeit'), isWide: true }, { title: say('Charge', 'Berechnung') }],
      work.map(({ desc, type }) => [plain(desc), kinds[type] ?? '']),
    ),
    ...(materials.length > 0 ? [table(materialColumns, materials)] : []),
    ...[...notes, plan.footnotes].flatMap((note) => (note ? [paragraph(plain(note))] : [])),
  ]
}
