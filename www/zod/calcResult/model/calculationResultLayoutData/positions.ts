/** The blocks that list positions. */
import type { BlockLayout, SelectionKind } from '../records.ts'
import { alike, chapter, section, subTitle } from './shapes.ts'

/**
 * Puts the repair code and the process number in front of the given fields, so callers name only
 * what follows.
 */
const list = (tableSelection: SelectionKind, ...fields: string[]): BlockLayout =>
  section({ table: ['repairCode', 'processNo', ...fields], tableSelection })

/** Times come in hours or in units, in a block for each. */
function byTime(name: string, layoutOf: (time: string) => BlockLayout): Record<string, BlockLayout> {
  // For example, the name "Work." gives "Work.Hours" with the column timeHours and "Work.Units"
  // with timeUnits.
  return { [`${name}Hours`]: layoutOf('timeHours'), [`${name}Units`]: layoutOf('timeUnits') }
}
/**
 * The counterpart of byTime: it refers to the pair of layouts made there. "WithDents" and
 * "Work.Dents" give "[WithDentsHours:Work.DentsHours]" and "[WithDentsUnits:Work.DentsUnits]"; an
 * empty name gives "[Hours:Work.Hours]". Both functions must use the same two endings, or the
 * references point to no layout.
 */
const bothTimes = (name: string, layout: string): string[] =>
  ['Hours', 'Units'].map((unit) => `[${name}${unit}:${layout}${unit}]`)

/**
 * Not built with list, because these tables have no repair code. The given fields go between the
 * lacquer level and the total; with none given, as for "Lacquer.Flat", the total follows directly.
 */
const lacquer = (...fields: string[]): BlockLayout =>
  section({ table: ['processNo', 'description', 'lacquerLevelDesc', ...fields, 'total'], tableSelection: 'lacquer' })

/**
 * Used by the chapter Lacquer and again inside "Lacquer.Hail", so a method added here appears in
 * both. The flat one has a layout of its own, without times or separate costs.
 */
const lacquerMethods = [
  ...alike(['EuroLacquer', 'ManufacturerSpecific', 'AZT', 'CentroZaragoza', 'Cesvimap'], 'Lacquer.Method'),
  '[LacquerFlat:Lacquer.Flat]',
]

/**
 * Shared by Parts and AdditionalCosts. Work can't use it, since hail is split there into several
 * blocks with layouts of their own.
 */
const goods = ['Common', 'Maintenance', 'Hail']

/**
 * Layouts refer to each other by plain text, so the type checker doesn't notice a misspelt or
 * renamed key. Some are shared: "Parts.Wear" also serves AdditionalCosts, and "Lacquer.Hail" also
 * serves RiskExtension, so a change shows in both places. As a trace, Work leads through
 * "[HailPrePress:Work.Hail]" and "[WithDentsHours:Work.DentsHours]" to a table of repairCode,
 * processNo, description, dentsCount, timeHours and total. The keys are later merged into one
 * object with those of the sums and the protocol, where a repeated key would replace the one here.
 */
export const positionLayouts: Record<string, BlockLayout> = {
  Parts: chapter([...alike(goods, 'Parts.List'), '[CommonWithWear:Parts.Wear]']),
  'Parts.List': list('parts', 'description', 'partNo', 'amount', 'pricePerUnit', 'total'),
  'Parts.Wear': list('parts', 'description', 'partNo', 'pricePerUnit', 'wearPercent', 'wearApplied'),

  AdditionalCosts: chapter([...alike(goods, 'AdditionalCosts.List'), '[CommonWithWear:Parts.Wear]']),
  'AdditionalCosts.List': list('none', 'description', 'amount', 'pricePerUnit', 'total'),

  Work: chapter([
    ...alike(['Common', 'Maintenance'], 'Work.List'),
    '[HailPrePress:Work.Hail]',
    '[HailGerComm:Work.Commission]',
    '[HailBvat:Work.Hail]',
  ]),
  'Work.List': { children: [subTitle, ...bothTimes('', 'Work.')] },
  ...byTime('Work.', (time) => list('work', 'description', 'workType', 'workLevel', time, 'total')),
  'Work.Hail': {
    children: [subTitle, ...bothTimes('WithDents', 'Work.Dents'), ...bothTimes('WithoutDents', 'Work.')],
  },
  ...byTime('Work.Dents', (time) => list('none', 'description', 'dentsCount', time, 'total')),
  'Work.Commission': {
    children: [
      subTitle,
      ...alike(['WithDents', 'WithoutDents'], 'Work.CommissionParts'),
      ...['SumWithDents', 'SumWithoutDents'].flatMap((name) => bothTimes(name, 'Work.CommissionSum')),
    ],
  },
  'Work.CommissionParts': list('none', 'description', 'dentsCount', 'total'),
  ...byTime('Work.CommissionSum', (time) => section({ table: ['description', 'dentsCount', time] })),

  Lacquer: chapter([...lacquerMethods, '[HailPrePress:Lacquer.Hail]', '[SpotRepair:Lacquer.Method]']),
  'Lacquer.Hail': { children: [subTitle, ...lacquerMethods] },
  'Lacquer.Method': {
    children: [
      subTitle,
      ...['', 'SeparateMaterial', 'SeparateMatPercent'].flatMap((name) => bothTimes(name, 'Lacquer.Apart')),
      ...bothTimes('IncludedMaterial', 'Lacquer.Included'),
      '[Common:Lacquer.ApartHours]',
    ],
  },
  ...byTime('Lacquer.Apart', (time) => lacquer(time, 'wageCosts', 'materialCosts')),
  ...byTime('Lacquer.Included', (time) => lacquer(time, 'wageLacquerAndMaterialHours')),
  'Lacquer.Flat': lacquer(),

  SurchargesAndDiscounts: chapter(['||', '/{c_note}/'], { table: ['description', 'percent', 'total'] }),

  RiskExtension: chapter(['[Parts]', '[Work]', '[Lacquer:Lacquer.Hail]', '/{c_note}/']),
  'RiskExtension.Parts': list('riskParts', 'description', 'partNo', 'total'),
  'RiskExtension.Work': list('riskWork', 'description', 'timeHours', 'total'),

  PossibleExtension: chapter(['||', '/{c_note}/'], {
    table: ['repairCode', 'processNo', 'description', 'timeHours', 'total'],
    tableSelection: 'ext',
  }),
}
