import type {
  AdditionalRepairProcess,
  FillingQuantity,
  ListedProcess,
  OperatingSupply,
} from '../../www/zod/zaziduvarureriv/model/addDialogData.ts'
import { fillingQuantities } from './fillings.ts'
import type { Language } from './records.ts'

/** Work on the car that belongs to no part, and the supplies that it needs. */
export interface FurtherWork {
  additionalRepairProcessGroups: { number: number; name: string }[]
  additionalRepairProcesses: AdditionalRepairProcess[]
  operatingSupplies: Record<string, { items: OperatingSupply[] }>
  iflPositions: ListedProcess[]
  refurbishPositions: ListedProcess[]
  externalPositions: ListedProcess[]
  fillingQuantities: FillingQuantity[]
}

const rows = (text: string): string[][] =>
  text
    .trim()
    .split('\n')
    .map((row) => row.split('|').map((cell) => cell.trim()))

/** number | English | German */
const groups = rows(`
  1 | Fluids and filters  | Flüssigkeiten und Filter
  2 | Checks and settings | Prüfen und Einstellen
  3 | Electrical system   | Elektrik
`)

/** process number | group | code | English | German | hours | euros of material */
const processes = rows(`
  99031 | 1 | A | Change engine oil            | Motoröl wechseln               | 0.4 | 0
  99032 | 1 | A | Change gear oil              | Getriebeöl wechseln            | 0.6 | 0
  99033 | 1 | A | Top up hydraulic oil         | Hydrauliköl auffüllen          | 0.3 | 0
  99041 | 1 | A | Refill air conditioning      | Klimaanlage befüllen           | 0.9 | 38.00
  99042 | 1 | A | Bleed brakes                 | Bremsen entlüften              | 0.7 | 12.50
  99051 | 2 | A | Measure and set axles        | Achsen vermessen und einstellen | 1.6 | 0
  99052 | 2 | A | Adjust headlamps             | Scheinwerfer einstellen        | 0.3 | 0
  99053 | 2 | A | Calibrate front camera       | Frontkamera kalibrieren        | 1.2 | 0
  99054 | 2 | A | Measure body                 | Karosserie vermessen           | 2.0 | 0
  99061 | 3 | A | Disconnect battery           | Batterie ab- und anklemmen     | 0.2 | 0
  99062 | 3 | A | Read fault memory            | Fehlerspeicher auslesen        | 0.4 | 0
`)

/** process number | code | name | amount | euros each */
const supplies = rows(`
  99031 | A | 5W-30 | 4.5  | 11.90
  99031 | A | 0W-20 | 4.5  | 13.40
  99032 | A | 75W   | 1.9  | 16.20
  99033 | A | HLP   | 0.5  |  9.80
`)

/** code | English | German | supply | hours | euros */
const listed = {
  ifl: rows(`
    A | Remove wax from the engine bay | Motorraum entwachsen     | Wax remover   | 0.5 |  8.40
    A | Protect battery poles          | Batteriepole konservieren | Pole grease   | 0.1 |  1.20
    A | Clean the car for delivery     | Fahrzeug zur Übergabe reinigen | Cleaner  | 0.8 |  4.50
  `),
  refurbish: rows(`
    A | Polish the whole car     | Gesamtfahrzeug polieren | Polish           | 4.0 | 24.00
    A | Clean the interior       | Innenraum aufbereiten   | Interior cleaner | 2.5 | 12.00
    A | Treat odour with ozone   | Ozonbehandlung          | Filter           | 1.0 | 15.00
  `),
  external: rows(`
    A | Wheel alignment by a tyre dealer | Achsvermessung beim Reifenhändler | | 0 | 95.00
    A | Vehicle transport                | Fahrzeugtransport                 | | 0 | 140.00
  `),
}

/** type | English | German | litres | most litres */
export function furtherWork(language: Language): FurtherWork {
  const pick = (english: string, german: string): string => (language === 'de' ? german : english)
  const listOf = (kind: keyof typeof listed): ListedProcess[] =>
    listed[kind].map(([rc, english, german, supply, time, price]) => ({
      rc,
      desc: pick(english, german),
      ...(supply && { descSupply: supply }),
      time: Number(time),
      price: Number(price),
    }))
  const operatingSupplies: FurtherWork['operatingSupplies'] = {}
  for (const [dvn, rc, name, amount, price] of supplies)
    (operatingSupplies[`${dvn}/${rc}`] ??= { items: [] }).items.push({
      name,
      amount: Number(amount),
      price: Number(price),
    })
  return {
    additionalRepairProcessGroups: groups.map(([number, english, german]) => ({
      number: Number(number),
      name: pick(english, german),
    })),
    additionalRepairProcesses: processes.map(([dvn, group, rc, english, german, time, price]) => ({
      dvn: Number(dvn),
      group: Number(group),
      rc,
      desc: pick(english, german),
      stnr: 100_000 + Number(dvn),
      time: Number(time),
      ...(Number(price) > 0 && { price: Number(price) }),
    })),
    operatingSupplies,
    iflPositions: listOf('ifl'),
    refurbishPositions: listOf('refurbish'),
    externalPositions: listOf('external'),
    fillingQuantities: fillingQuantities(language),
  }
}
