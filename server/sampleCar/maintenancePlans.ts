/** The sample car's two services. */
import type {
  MaintenancePlan,
  PlanActivity,
  PlanMaterial,
} from '../../www/zod/zaziduvarureriv/model/maintenancePlan.ts'
import { sayIn } from '../language.ts'
import type { Language } from './records.ts'

/** By the plan's process number; they cover all work that is included. */
export const planHours: Record<number, number | undefined> = { 99201: 0.9, 99202: 2.1 }

export function maintenancePlans(language: Language): MaintenancePlan[] {
  const say = sayIn(language)
  const material = (dvn: number, rc: string, desc: string, more: Partial<PlanMaterial>): PlanMaterial => ({
    dvn,
    rc,
    desc,
    stnr: 200_000 + dvn,
    quantity: more.amount ?? 1,
    priceAll: true,
    ...more,
  })
  const heading = (desc: string): PlanActivity => ({ type: 'G', desc })
  const included = (desc: string, ...materials: PlanMaterial[]): PlanActivity => ({ type: 'X', desc, materials })

  const oilChange = [
    heading(say('Engine', 'Motor')),
    included(
      say('Change the engine oil and its filter', 'Motoröl und Ölfilter wechseln'),
      material(99031, 'A', say('Engine oil', 'Motoröl'), { amount: 4.5, priceReq: true }),
      material(99211, 'E', say('Oil filter', 'Ölfilter'), {}),
    ),
    included(say('Reset the service display', 'Serviceanzeige zurücksetzen')),
  ]
  const free = {
    type: 'Z',
    dvn: 99062,
    rc: 'A',
    desc: say('Read the fault memory', 'Fehlerspeicher auslesen'),
    footnote: say('At no extra cost', 'Ohne Aufpreis'),
  }
  const chassis = [
    heading(say('Gearbox and brakes', 'Getriebe und Bremsen')),
    included(say('Check brakes, tyres and steering', 'Bremsen, Reifen und Lenkung prüfen')),
    {
      type: 'R',
      dvn: 99032,
      rc: 'A',
      desc: say('Change the gear oil', 'Getriebeöl wechseln'),
      footnote: say('Every 120,000 km', 'Alle 120.000 km'),
      materials: [material(99032, 'A', say('Gear oil', 'Getriebeöl'), { amount: 1.9, price: 16.2 })],
    },
    {
      type: 'R',
      dvn: 12090,
      rc: 'E',
      desc: say('Replace the brake pads <b>if under 3 mm</b>', 'Bremsbeläge <b>unter 3 mm</b> erneuern'),
      materials: [material(12090, 'E', say('Brake pad set', 'Satz Bremsbeläge'), { amount: 1, price: 79 })],
    },
    { type: 'H', desc: say('End with a test drive.', 'Zum Schluss eine Probefahrt machen.') },
  ]
  return [
    { dvn: 99201, rc: 'A', desc: say('Oil service', 'Ölservice'), activities: [...oilChange, free] },
    {
      dvn: 99202,
      rc: 'A',
      desc: say('Inspection', 'Inspektion'),
      footnotes: say('Every two years or 30,000 km.', 'Alle zwei Jahre oder 30.000 km.'),
      activities: [...oilChange, free, ...chassis],
    },
  ]
}
