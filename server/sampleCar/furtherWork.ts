/*
 * Lists additional work, the supplies for it, jobs by the piece and jobs of outside firms, all
 * from small text tables that `rows` parses once when the module loads. The tables feed two kinds
 * of result: constants that keep both languages next to hours and prices, and `furtherWork`, which
 * builds the lists for one language on each call. Both draw on the same rows, so a change in a
 * table shows in both. Additional processes are matched by their position, which makes the order
 * of the rows part of the contract.
 */
import type {
  AdditionalRepairProcess,
  FillingQuantity,
  ListedProcess,
  OperatingSupply,
} from '../../www/zod/zaziduvarureriv/model/addDialogData.ts'
import { sayIn, textIn } from '../language.ts'
import { fillingQuantities } from './fillings.ts'
import { trades, type Trade } from './parts.ts'
import type { Language } from './records.ts'

/** Work on the car that belongs to no part, and the supplies that it needs. */
export interface FurtherWork {
  /**
   * Each process refers to one of these by its `group`.
   */
  additionalRepairProcessGroups: { number: number; name: string }[]
  /**
   * Here `time` and `price` hold input rules from `ruleOf`, not amounts; the catalogue's hours are
   * in `workTime`.
   */
  additionalRepairProcesses: AdditionalRepairProcess[]
  /**
   * The key is process number and repair code, such as "99031/A".
   */
  operatingSupplies: Record<string, { items: OperatingSupply[]; unit: string }>
  allUnits: string[]
  iflPositions: ListedProcess[]
  /**
   * These have no `dvn`, since the first cell of their rows is empty.
   */
  refurbishPositions: ListedProcess[]
  /**
   * Only the bonnet's job has a `dvn`. What a job replaces is not passed on here; that is found in
   * `outsideWork`.
   */
  externalPositions: ListedProcess[]
  fillingQuantities: FillingQuantity[]
}

/** Reads a table whose cells are separated by "|". */
const rows =
  <Column extends string>(...columns: readonly Column[]) =>
  ({ raw: [text = ''] }: TemplateStringsArray): Record<Column, string>[] =>
    text
      .trim()
      .split('\n')
      .map((row) => {
        // Cells count by position, so an empty one must keep its "|". A row that begins with "|"
        // has an empty first cell.
        const cells = row.split('|').map((cell) => cell.trim())
        // Cells missing at the end become empty strings, and surplus ones are ignored. Only the
        // text before a first `${}` is read at all, so a table must not contain substitutions.
        return Object.fromEntries(columns.map((column, index) => [column, cells[index] ?? ''])) as Record<
          Column,
          string
        >
      })

/**
 * Tells an empty cell from a zero: `Number('')` would be 0, whereas here it gives undefined, and
 * "0" still gives 0.
 */
const numberIn = (cell: string): number | undefined => (cell ? Number(cell) : undefined)

const groups = rows('number', 'en', 'de')`
  1 | Fluids and filters  | Flüssigkeiten und Filter
  2 | Checks and settings | Prüfen und Einstellen
  3 | Electrical system   | Elektrik
  4 | Other work          | Sonstige Arbeiten
`

/** Hours, and euros of material. A "*" requires the input. `who` is the trade, and its level. */
const processes = rows('dvn', 'group', 'rc', 'en', 'de', 'hours', 'price', 'inputs', 'unit', 'who')`
  99031 | 1 | A | Change engine oil        | Motoröl wechseln                | 0.4 |       | time price* | L    | mechanic
  99032 | 1 | A | Change gear oil          | Getriebeöl wechseln             | 0.6 |       | time price* | L    | mechanic
  99033 | 1 | A | Top up hydraulic oil     | Hydrauliköl auffüllen           | 0.3 |       | time price* | L    | mechanic
  99041 | 1 | A | Refill air conditioning  | Klimaanlage befüllen            | 0.9 | 38.00 | time        |      | mechanic 2
  99042 | 1 | A | Bleed brakes             | Bremsen entlüften               | 0.7 | 12.50 | time        |      | mechanic
  99051 | 2 | A | Measure and set axles    | Achsen vermessen und einstellen | 1.6 |       | time        |      | mechanic 2
  99052 | 2 | A | Adjust headlamps         | Scheinwerfer einstellen         | 0.3 |       | time        |      | electric
  99053 | 2 | A | Calibrate front camera   | Frontkamera kalibrieren         | 1.2 |       | time        |      | electric
  99054 | 2 | A | Measure body             | Karosserie vermessen            | 2.0 |       | time        |      | body 2
  99061 | 3 | A | Disconnect battery       | Batterie ab- und anklemmen      | 0.2 |       |             |      | electric
  99062 | 3 | A | Read fault memory        | Fehlerspeicher auslesen         | 0.4 |       | time        |      | electric
  99063 | 3 | I | Repair wiring harness    | Kabelbaum instand setzen        |     |       | time* price | LFM  | electric
  99071 | 4 | N | Dispose of tyres         | Reifen entsorgen                |     |       | price*      | TEIL | mechanic
  99072 | 4 | L | Paint a colour sample    | Farbmuster lackieren            |     |       | time*       |      | body
`

/** Litres, and euros each. */
const supplies = rows('dvn', 'rc', 'en', 'de', 'amount', 'price')`
  99031 | A | Engine oil 5W-30  | Motoröl 5W-30   |     | 11.90
  99031 | A | Engine oil 0W-20  | Motoröl 0W-20   |     | 13.40
  99032 | A | Gear oil 75W      | Getriebeöl 75W  | 1.9 | 16.20
  99033 | A | Hydraulic oil HLP | Hydrauliköl HLP | 0.5 |  9.80
`

/**
 * The amount is undefined for the engine oils, whose cell is empty, and 1.9 for the gear oil.
 */
export const listedSupplies = supplies.map(({ en, de, amount, price }) => ({
  name: { en, de },
  amount: numberIn(amount),
  price: Number(price),
}))

/**
 * `as const` keeps the literal names, from which `rows` derives the keys of its records; as plain
 * strings they would no longer be checked.
 */
const pieceColumns = ['dvn', 'rc', 'en', 'de', 'hours', 'price', 'supplyEn', 'supplyDe'] as const
/**
 * The keys are the kinds that `listOf` accepts. Both tables share their columns, so the second one
 * keeps an empty cell where the first has its number.
 */
const byPiece = {
  ifl: rows(...pieceColumns)`
    99101 | N | Remove wax from the engine bay | Motorraum entwachsen           | 0.5 | 8.40 | Wax remover | Wachsentferner
    99102 | N | Protect battery poles          | Batteriepole konservieren      | 0.1 | 1.20 | Pole grease | Polfett
    99103 | N | Clean the car for delivery     | Fahrzeug zur Übergabe reinigen | 0.8 | 4.50 | Cleaner     | Reiniger
    99104 | E | Number plate holder            | Kennzeichenhalter              | 0.2 | 7.90 |             |
  `,
  refurbish: rows(...pieceColumns)`
    | N | Polish the whole car   | Gesamtfahrzeug polieren | 4.0 | 24.00 | Polish           | Politur
    | N | Clean the interior     | Innenraum aufbereiten   | 2.5 | 12.00 | Interior cleaner | Innenreiniger
    | N | Treat odour with ozone | Ozonbehandlung          | 1.0 | 15.00 | Filter           | Filter
  `,
}

/**
 * The same words stand in a row of `external`; changing one does not change the other.
 */
export const vehicleTransport = { en: 'Vehicle transport', de: 'Fahrzeugtransport' }

/** `apn` is the firm's own number, `insteadOf` that of the work above which nobody else does then. */
const external = rows('dvn', 'rc', 'en', 'de', 'apn', 'price', 'insteadOf')`
       | A | Wheel alignment by a tyre dealer | Achsvermessung beim Reifenhändler | RH-210 |  95.00 | 99051
       | A | Vehicle transport                | Fahrzeugtransport                 |        | 140.00 |
  3010 | I | Bonnet: dents by a specialist    | Motorhaube: Dellen vom Fachbetrieb | DF-31  | 220.00 |
`

/** The catalogue's work time and material price of each additional process. */
export const additionalWork = processes.map(({ dvn, en, de, hours, price, who }) => {
  // "mechanic 2" gives the trade and level 2, while "mechanic" alone leaves the level undefined,
  // which becomes 1 below. The cast isn't checked, so a misspelt trade would end as an undefined
  // `workType`.
  const [trade, level] = who.split(' ')
  // Text numbers lie 100,000 above the process number: 99031 has 199031.
  return {
    dvn: Number(dvn),
    textNumber: 100_000 + Number(dvn),
    name: { en, de },
    hours: numberIn(hours),
    price: numberIn(price),
    workType: trades[trade as Trade],
    workLevel: Number(level ?? 1),
  }
})

/** What the outside firms charge, whatever time they need. */
export const outsideWork = external.map(({ dvn, rc, en, de, apn, price, insteadOf }) => ({
  dvn: numberIn(dvn),
  rc,
  apn,
  name: { en, de },
  hours: undefined,
  price: Number(price),
  insteadOf: numberIn(insteadOf),
}))

/**
 * Every row needs hours and a price: unlike `numberIn`, `Number` would turn an empty cell into 0.
 */
export const workByPiece = [...byPiece.ifl, ...byPiece.refurbish].map(({ rc, en, de, hours, price }) => ({
  rc,
  name: { en, de },
  hours: Number(hours),
  price: Number(price),
}))

/**
 * Gives "*" for a required input, "+" for one that is merely offered and null for one that isn't.
 * From "time price*" the time gets "+" and the price "*".
 */
function ruleOf(inputs: string, input: 'time' | 'price'): string | null {
  // The star has to be looked for first, as "time*" contains "time" too and would otherwise pass
  // as optional.
  if (inputs.includes(`${input}*`)) return '*'
  return inputs.includes(input) ? '+' : null
}

/** Times are in hours. */
export function furtherWork(language: Language): FurtherWork {
  const say = sayIn(language)
  // Fits both tables by the piece. A missing number becomes undefined, and an empty supply text,
  // as with the number plate holder, becomes null.
  const listOf = (kind: keyof typeof byPiece): ListedProcess[] =>
    byPiece[kind].map(({ dvn, rc, en, de, hours, price, supplyEn, supplyDe }) => ({
      dvn: numberIn(dvn),
      rc,
      desc: say(en, de),
      descSupply: say(supplyEn, supplyDe) || null,
      time: Number(hours),
      price: Number(price),
    }))
  const operatingSupplies: FurtherWork['operatingSupplies'] = {}
  // The first supply of a process creates its list and later ones join it, so 99031 ends up with
  // two oils under one key. The unit is the same for all, hence amounts in the table must be
  // litres.
  for (const { dvn, rc, en, de, amount, price } of supplies)
    (operatingSupplies[`${dvn}/${rc}`] ??= { items: [], unit: 'L' }).items.push({
      name: say(en, de),
      amount: numberIn(amount),
      price: Number(price),
    })
  return {
    additionalRepairProcessGroups: groups.map(({ number, en, de }) => ({
      number: Number(number),
      name: say(en, de),
    })),
    additionalRepairProcesses: processes.map(({ group, rc, inputs, unit }, index) => {
      // `additionalWork` is mapped from the same rows in the same order, so the index finds the
      // matching entry. Filtering or sorting either list alone would pair a process with the wrong
      // name and hours.
      const { dvn, textNumber, name, hours } = additionalWork[index]!
      return {
        dvn,
        group: Number(group),
        rc,
        desc: textIn(language, name),
        stnr: textNumber,
        time: ruleOf(inputs, 'time'),
        price: ruleOf(inputs, 'price'),
        workTime: hours,
        unitAttr: unit || null,
      }
    }),
    operatingSupplies,
    allUnits: ['STCK', 'L', 'KG', 'LFM', 'QM'],
    iflPositions: listOf('ifl'),
    refurbishPositions: listOf('refurbish'),
    externalPositions: outsideWork.map(({ dvn, rc, apn, price, name }) => ({
      dvn,
      rc,
      apn,
      price,
      desc: textIn(language, name),
    })),
    fillingQuantities: fillingQuantities(language),
  }
}
