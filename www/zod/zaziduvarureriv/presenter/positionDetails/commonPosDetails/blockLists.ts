/**
 * What the panel of a repair code shows, from top to bottom: fields of the catalogue, titles, and blocks that the panel draws by
 * itself. A "*" behind a name makes it mandatory.
 */
import type { LacquerMethod } from '../../../model/activityRelatedData.ts'
import type { Maybe, RepairCode } from '../../../model/records.ts'

type Blocks = readonly string[]

/**
 * The trim matters for texts that span several lines, whose outer whitespace would otherwise give
 * empty names.
 */
const names = (text: string): Blocks => text.trim().split(/\s+/)

const named = names('isExtensionPos isManualName processName')
const preDamage = names('preDamage preDamagePercentage preDamageFlatValue')
const measures = names('titleMeasures amount length width measuresSelection')
const extension = names('extensionTime extensionPrice')
const wage = names('workLevel workType')
const work = names('titleWork workExternal workNumber workTimeType workTime workFlat')
const changedTime = names('workTimeAdd workTimeSubtract')
const other = names('titleOther opt crossSeries')
/**
 * Compared with the ordinary work chapter this adds the catalogue's defaults and leaves out
 * external work.
 */
const catalogueWork = names(
  'titleWork workNumber defaultWorkNumber workTimeType workTime defaultWorkTime noDefaultWorkTime workFlat',
)

/**
 * Also the fallback in `blocksOf` when there is no repair code, or none with a list of its own.
 */
const ordinary: Blocks = ['title', ...named, ...work, ...changedTime, ...extension, ...wage, ...other]
const protection: Blocks = [
  ...names('title isManualName processName'),
  ...catalogueWork,
  ...wage,
  ...names('titleMaterial price'),
]

/**
 * The order of the names is the order on the screen. The record type demands an entry for each
 * repair code, so a new code doesn't compile without a list. A block named here may still draw
 * nothing, as the measures of E do for a part that has none.
 */
const lists: Record<RepairCode, Blocks> = {
  E: [
    'titleWithPriceInfo',
    ...named,
    ...preDamage,
    ...measures,
    ...names('titlePart partName partNumber defaultPartNumber price defaultPrice noDefaultPrice'),
    ...names('usedPart discount newForOld priceCorrection'),
    ...work,
    ...changedTime,
    'supplementDifficulty',
    ...extension,
    ...wage,
    'wear',
    ...other,
  ],
  I: [
    ...names('title cavityUndercoat'),
    ...named,
    'preDamageRemoveOnly',
    ...work,
    ...names('supplementDifficulty workTimeWarning dentRemoval parkingDents'),
    ...extension,
    ...wage,
    'location',
    ...other,
  ],
  '/': [
    ...names('title cavityUndercoat'),
    ...named,
    ...names('preDamageRemoveOnly damageSelection*'),
    ...work,
    ...names('workFlatWithMaterial workTimeWarning'),
    ...extension,
    ...wage,
    ...names('titleAdditionalCosts price'),
  ],
  R: [
    'title',
    ...measures,
    ...names('titlePart withPart price'),
    ...names('titleWork workTimeType workTime workFlat workFlatWithMaterial'),
    ...wage,
    ...other,
  ],
  N: [
    'title',
    ...named,
    ...work,
    ...changedTime,
    ...extension,
    ...wage,
    ...names('titleAdditionalCosts amount price* discount'),
    ...other,
  ],
  A: [
    'title',
    ...named,
    'preDamageRemoveOnly',
    ...measures,
    ...work,
    'supplementDifficulty',
    ...changedTime,
    ...extension,
    ...wage,
    ...other,
  ],
  K: [...names('title isManualName processName'), ...preDamage, ...names('discount titleOther crossSeries')],
  C: [
    ...names('title isManualName processName preDamageRemoveOnly workExternal workExternalLacquerInfo workNumber'),
    ...names('preDamagePercentage preDamageFlatValue spotCount lacquerMaterialType titleOther crossSeries'),
  ],
  B: protection,
  O: protection,
  J: ['title', ...named, ...measures, ...work, ...changedTime, ...extension, ...wage, ...other],
}

/** In Austria the number of damages gives the price of a windscreen repair. */
const notForAustrianWindscreen = new Set(['workTimeType', 'workFlatWithMaterial'])

/** The list of every repair code but those for lacquering. */
export function blocksOf(repairCode: Maybe<RepairCode>, isAustriaWindshield: boolean): string[] {
  const list = (repairCode && lists[repairCode]) || ordinary
  // The filter gives the caller a new array, so the shared lists can't be changed through it. For
  // "/" on an Austrian windscreen, the time type and the flat amount with material are dropped.
  return list.filter((name) => !(isAustriaWindshield && notForAustrianWindscreen.has(name)))
}

const lacquerTitle: Blocks = ['title', ...named, ...preDamage]
const lacquerOrder = names('workExternal workExternalLacquerInfo workNumber discount newForOld')
const spanishTime = names('lacquerTimeSpain lacquerMaterialSpain')

/**
 * The mark makes the flat amount and the time mandatory together. With "lacquerMaterial", the
 * level and "*" the result begins with lacquerTimeType, lacquerFlatWithMaterial*, lacquerTime*,
 * lacquerMaterial and lacquerLevel, followed by the fields of the order.
 */
const byTime = (material: string, level: Blocks, mark: '*' | ''): Blocks => [
  ...names(`lacquerTimeType lacquerFlatWithMaterial${mark} lacquerTime${mark}`),
  material,
  ...level,
  ...lacquerOrder,
]

/**
 * Only the manufacturer's method asks for a surface; the others that come here ask for material.
 */
const materialOf = (method: LacquerMethod): string => (method === 'manufacturer' ? 'lacquerSurface' : 'lacquerMaterial')

/**
 * These methods replace the usual time, material and level with the Spanish time and material.
 */
const hasInputsOfItsOwn = (method: LacquerMethod): boolean => ['cz', 'cesvimap', 'fullyManual'].includes(method)

/** Lacquering of something that has no part, and so no data of its own. Null for a method that the panel doesn't know. */
export function lacquerBlocksWithoutPart(method: LacquerMethod): string[] | null {
  // Null differs from an empty list: the caller can tell the user about the method instead of
  // drawing an empty panel.
  if (method === 'unknown') return null
  if (hasInputsOfItsOwn(method)) return [...lacquerTitle, ...measures, 'titleLacquer', ...spanishTime]
  // Nothing can be looked up without a part, so time and flat amount are mandatory here and the
  // level is an ordinary field.
  return [...lacquerTitle, 'titleLacquer', ...byTime(materialOf(method), ['lacquerLevel'], '*')]
}

/** Lacquering of a part: its level is enough, time and material can replace what the catalogue says. */
export function lacquerBlocksWithPart(method: LacquerMethod): string[] {
  // Three methods share one list that names the fields of both cz and cesvimap. Those that don't
  // suit the current method are not shown: method 3 ends up with lacquerLevelCz, method 4 with
  // lacquerLevelCesvi and method 6 with neither. In the other branch the level is mandatory and
  // already stands in front, so `byTime` gets an empty level and no mark.
  const inputs = hasInputsOfItsOwn(method)
    ? [
        ...names(
          'lacquerLevelCz lacquerSurfaceCz lacquerScratchLengthCz lacquerFinishCzReplace lacquerFinishCzOverhaul',
        ),
        ...names('lacquerLevelCesvi lacquerFinishCesvi lacquerDifficultyCesvi'),
        ...spanishTime,
      ]
    : ['lacquerLevel*', ...byTime(materialOf(method), [], '')]
  return [...lacquerTitle, ...measures, 'titleLacquer', ...inputs, ...names('titleOther crossSeries')]
}
