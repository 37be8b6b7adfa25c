/** A file of hail positions: a heading, and a line for each part with its number, the dents on it and their size in millimetres. */
import type { Lookup, RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import {
  AUSTRIA_SIZES,
  austrianMethods,
  pressTimeOf,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsAT/pressFormula.ts'
import {
  swissMethods,
  tableTimeOf,
} from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsCH/pressFormula.ts'
import { lightMetalSupplement } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetails/lightMetalFormula.ts'
import { methodKeys } from '../../../www/zod/zaziduvarureriv/presenter/positionDetails/hailPosDetailsDE/methodFormula.ts'
import { HAIL_DAMAGE } from '../../calculation/hail/dentWork.ts'
import { carPartOf, partOf } from '../../calculation/catalogue.ts'
import type { Contract } from '../../contracts/contract.ts'
import { bvatSizes, hailTablesOf } from '../../sampleCar/hailTables.ts'
import { horizontalParts } from '../../sampleCar/vehicle.ts'
import { profileOf } from '../../samples/profiles.ts'

const heading = 'part;dents;size'

type Pressing = Partial<RepairPosition>

/** By the code of the country, as its hail panel makes them: these count the dents by classes of size, and keep the time. */
const ownPressing: Lookup<(dents: number, size: number) => Pressing> = {
  A(dents, size) {
    const dentsSize = AUSTRIA_SIZES.find((own) => size <= own)
    // The tables have no time for larger ones.
    if (!dentsSize) return { method: austrianMethods.press }
    const counts = AUSTRIA_SIZES.map((own) => (own === dentsSize ? dents : null))
    const time = pressTimeOf(counts, hailTablesOf('A').hailDamageWorkTimes)
    return { method: austrianMethods.press, [`numDents${dentsSize}`]: dents, dentsSize, time, workTime: time }
  },
  CH(dents, size) {
    const isSmall = size <= 25
    const counted = {
      method: swissMethods.VFFS_ASEAI,
      dentsCount: null,
      dentNumberLess: isSmall ? dents : 0,
      dentNumberMore: isSmall ? 0 : dents,
    }
    return { ...counted, worktime: tableTimeOf(counted, hailTablesOf('CH').hailDamageWorkTimes) }
  },
}

/** A file has the dents as Germany counts them. */
export function pressedIn(contract: Contract, position: RepairPosition): RepairPosition {
  const { repairCode, dentsCount, dentsSize } = position
  const own = ownPressing[profileOf(contract).country.code]
  return own && repairCode === 'I' ? { ...position, ...own(dentsCount!, dentsSize!) } : position
}

/** As the hail panel makes them: the dents are pressed out, and the paint stays as it is. */
function positionsOf(line: string): RepairPosition[] | null {
  const [processNumber = 0, dentsCount = 0, dentsSize = 0] = /^\d+;\d+;\d+$/.test(line)
    ? line.split(';').map(Number)
    : []
  const position = { type: HAIL_DAMAGE, processNumber } as const
  const part = carPartOf(position)
  if (!part?.paint || part.material === 'plastic' || dentsCount === 0 || !bvatSizes.includes(dentsSize)) return null
  const shared = {
    ...position,
    constructionGroupKey: partOf(position)!.group,
    costComparision: 1,
    method: methodKeys.BVAT,
  }
  const partPosition = horizontalParts.includes(processNumber) ? 'W' : 'S'
  const supplements = {
    isSetupTime: true,
    finishing: true,
    ...(part.material === 'aluminium' && lightMetalSupplement),
  }
  return [
    { ...shared, repairCode: 'I', partPosition, dentsCount, dentsSize, manualWorkTime: 0, ...supplements },
    { ...shared, repairCode: 'L', lacquerLevel: 0 },
  ]
}

/** A spreadsheet program that saves the file again may choose other separators, put the values in quotes and add empty columns. */
const asWritten = (line: string): string => line.replaceAll(/[,\t]/g, ';').replaceAll(/[\s"]/g, '').replace(/;+$/, '')

/** Null when it is no such file, or names a part twice or one that can't be pressed. */
export function readHailFile(text: string): RepairPosition[] | null {
  const [first, ...lines] = text
    .replace(/^\uFEFF/, '')
    .split(/\r?\n/)
    .map(asWritten)
    .filter(Boolean)
  const positions = lines.map(positionsOf)
  const parts = new Set(lines.map((line) => line.split(';')[0]))
  const isSound = first?.toLowerCase() === heading && lines.length > 0 && parts.size === lines.length
  return isSound && positions.every((own) => own !== null) ? positions.flat() : null
}
