/** What a contract's profile lays over the data that the part selection starts with. */
import type { AdditionalRepairProcess } from '../../www/zod/zaziduvarureriv/model/addDialogData.ts'
import type { InitialData } from '../../www/zod/zaziduvarureriv/model/records.ts'
import type { ParkingDentOption } from '../../www/zod/zaziduvarureriv/model/vehicleDependentData.ts'
import { isItalian } from '../calculation/calculate.ts'
import { italiaPositionsHeader } from '../calculation/italy/result.ts'
import { listedUnits } from '../calculation/listedTimes.ts'
import { levelConversionsOf } from '../calculation/paintLevels.ts'
import { writerFor } from '../calculation/result/writer.ts'
import { lacquerFactorName, vatOf } from '../costRates/rates.ts'
import type { Language } from '../handler.ts'
import { hailTablesOf } from '../sampleCar/hailTables.ts'
import { italiaAddWork, italiaWorkbench } from '../sampleCar/italianTimes.ts'
import { makerPaintLevels } from '../sampleCar/makerPaintLevels.ts'
import { profileOf } from '../samples/profiles.ts'
import { idleFieldsOf } from './idleFields.ts'
import type { Contract } from '../contracts/contract.ts'
import { textIn } from '../language.ts'

type VehicleData = InitialData['vehicleDependentData']

/**
 * The short name of the unit, which all four uses of time units below share.
 */
const unitNames = { en: 'WU', de: 'AW' }
/** This option is a percentage, all others are times. */
const deductionWhenPainted = 2

/** The sample car's data are in hours. */
function inTimeUnits(vehicle: VehicleData, contract: Contract, language: Language): VehicleData {
  const { timeUnitsPerHour: perHour, timeUnitsDecimals } = profileOf(contract)
  const units = (hours: number): number => listedUnits(hours, contract)
  // Each use gives three fields: 'Lacquer' leads to timeUnitsLacquer, timeUnitsPerHourLacquer and
  // timeUnitsDecimalsLacquer, and the empty text to the names without a suffix. That makes twelve
  // fields, all with the same unit.
  const names = ['', 'InCalculation', 'Lacquer', 'InCalculationLacquer'].flatMap((use) => [
    [`timeUnits${use}`, textIn(language, unitNames)],
    [`timeUnitsPerHour${use}`, perHour],
    [`timeUnitsDecimals${use}`, timeUnitsDecimals],
  ])
  // Holds only the fields that differ, since withProfile spreads them over the vehicle data. The
  // dent times keep their sizes as keys and change from hours to units. The option with id 2
  // passes through as it is, because converting a percentage like a time would change the
  // deduction.
  return {
    ...Object.fromEntries(names),
    parkingDentTime: Object.fromEntries(
      Object.entries(vehicle.parkingDentTime as Record<string, number>).map(([size, hours]) => [size, units(hours)]),
    ),
    parkingDentOptions: (vehicle.parkingDentOptions as ParkingDentOption[]).map((option) =>
      option.id === deductionWhenPainted ? option : { ...option, time: units(option.time) },
    ),
  }
}

/**
 * Builds new objects, so the catalogue that was passed in keeps its hours and can be converted for
 * another contract. A work time that is missing or 0 stays as it is. Without a catalogue the
 * result still is an object, with additionalRepairProcesses undefined. Unlike inTimeUnits this
 * runs for every profile, also for one that counts in hours.
 */
function withWorkTimesOf(contract: Contract, catalogue: InitialData['addDialogData']): InitialData['addDialogData'] {
  const processes = catalogue?.additionalRepairProcesses as AdditionalRepairProcess[] | undefined
  return {
    ...catalogue,
    additionalRepairProcesses: processes?.map((work) => ({
      ...work,
      workTime: work.workTime && listedUnits(work.workTime, contract),
    })),
  }
}

/** The app has no result yet when a part is tapped, and chooses the dialog by the type of result. */
const withItalianData = (data: InitialData, contract: Contract, language: Language): InitialData => ({
  ...data,
  configurationData: {
    ...data.configurationData,
    activityRelatedDataWageEditable: contract.costRateFactors.VevavCalculationFactor?.isWageEditable !== false,
  },
  addDialogData: { ...data.addDialogData, italiaWorkbench, italiaAddWork: italiaAddWork(language, contract.positions) },
  calculationResultData: {
    defaultCalculationResult: 'italyCommon',
    italiaPositionsHeader: italiaPositionsHeader(writerFor(contract, language)),
  },
})

/**
 * The order of the spreads decides, as the later one wins. Italian data go in first, then the
 * profile's own members replace whole records, also the converted addDialogData. Its
 * configurationData and vehicleDependentData are instead spread last inside their records: one own
 * field there overrides that field, and the rest remains. The conversion to time units reads the
 * data from before these own values, so times that a profile gives in vehicleDependentData have to
 * be in its units already.
 */
export function withProfile(standard: InitialData, contract: Contract, language: Language): InitialData {
  const data = isItalian(contract) ? withItalianData(standard, contract, language) : standard
  const { country, productVariant, timeUnitsPerHour, readOnly = false, initialData: own = {} } = profileOf(contract)
  const { currency, separators } = country
  const levelConversions = levelConversionsOf(contract)
  const hasMakerPaint = lacquerFactorName(contract.costRateFactors) === 'ManufacturerLacquerFactor'
  return {
    ...data,
    addDialogData: withWorkTimesOf(contract, data.addDialogData),
    ...own,
    localizationData: { ...data.localizationData, ...separators, currency, vat: vatOf(contract) },
    configurationData: {
      ...data.configurationData,
      ...hailTablesOf(country.code),
      productVariant,
      readOnly,
      idleFields: idleFieldsOf(contract),
      ...own.configurationData,
    },
    vehicleDependentData: {
      ...data.vehicleDependentData,
      dataCountry: country.code,
      dataCountryIso: country.iso,
      ...levelConversions,
      ...(hasMakerPaint && {
        lacquerLevelByManufMap: makerPaintLevels(levelConversions.lacquerLevelConvMetal, language),
      }),
      ...(timeUnitsPerHour !== 1 && inTimeUnits(data.vehicleDependentData, contract, language)),
      ...own.vehicleDependentData,
    },
  }
}
