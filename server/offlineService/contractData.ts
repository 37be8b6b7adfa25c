import { hasDrawings } from '../contracts/otherModel.ts'
import type { InitialData } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { changedFacts } from '../calculation/contractParts.ts'
import { splinterRemoval } from '../calculation/glass.ts'
import { levelConversionsOf } from '../calculation/paintLevels.ts'
import { tyresWithoutSize } from '../calculation/tyres.ts'
import { unaskedRepairsOf } from '../calculation/versions.ts'
import type { CostRates } from '../costRates/rates.ts'
import { maintenancePlanPositions } from '../sampleCar/maintenancePlans.ts'
import { carVersion, largeCarKey, sampleCar, type Language, type SampleCar } from '../sampleCar/sampleCar.ts'
import { tyreDvns } from '../sampleCar/tyres.ts'
import { countries } from '../samples/profiles.ts'
import { tipsPath } from '../webAddresses.ts'
import type { Contract } from './contracts.ts'
import { positionsOf } from './positionNames.ts'
import { withProfile } from './profileData.ts'
import { sayIn, textIn } from '../language.ts'

/** Drawing the car takes a while, and it looks the same each time. */
const cars: Record<string, SampleCar> = {}
export const carIn = (language: Language, vehicleKey?: string): SampleCar => {
  const kind = vehicleKey === largeCarKey ? 'large' : 'standard'
  return (cars[`${kind} ${language}`] ??= sampleCar(language, kind))
}

/** People read numbers the way of the country in which they calculate, in whatever language; this is for want of a contract. */
const { separators } = countries.DE

const formatOf = (languageZav: string, languageIso: string) => ({
  languageZav,
  languageIso,
  ...separators,
  dateFormat: 'dd.mm.yy',
})
export const formats: Record<Language, ReturnType<typeof formatOf>> = {
  en: formatOf('GB', 'en_GB'),
  de: formatOf('D', 'de_DE'),
  fr: formatOf('F', 'fr_FR'),
  hu: formatOf('H', 'hu_HU'),
  ru: formatOf('RUS', 'ru_RU'),
  uk: formatOf('UA', 'uk_UA'),
  el: formatOf('GR', 'el_GR'),
  nl: formatOf('NL', 'nl_NL'),
}

/** Lines without a part that are often needed: category, code, English, German, hours, euros of paint. */
const manualLines = [
  [1, 'A', 'Test drive', 'Probefahrt', 0.3],
  [1, 'A', splinterRemoval.en, splinterRemoval.de, 0.8],
  [1, 'I', 'Straighten underbody', 'Unterboden richten', 2],
  [2, 'L', 'Match colour', 'Farbton angleichen', 0.5, 6.5],
  [2, 'L', 'Mask for painting', 'Abdecken zum Lackieren', 0.4],
] as const

const manualCategories = [
  { en: 'Body work', de: 'Karosseriearbeiten' },
  { en: 'Painting', de: 'Lackierung' },
]

/** Tenths of an hour for each dm² of a dent, by its difficulty. */
export const dentRemovalTimes = [1.5, 2.5, 4]

/** By the size of the damage: hours, price, and the level of the catalogue at which the plastic is painted then. */
const plasticRepairs = [
  [0.6, 14, 2],
  [1.1, 22, 2],
  [1.7, 35, 3],
] as const

function plasticRepairsOf(contract: Contract) {
  const { lacquerLevelConvPlastic: levels } = levelConversionsOf(contract)
  return [
    null,
    ...plasticRepairs.map(([factorTime, factorPrice, level]) => ({
      factorTime,
      factorPrice,
      lacquerLevel: levels[level]!,
    })),
  ]
}

/** What a device has to know anew once a contract has another paint method. */
export const paintDataOf = (contract: Contract, language: Language) => ({
  positionsData: positionsOf(contract, language),
  vehicleDependentData: levelConversionsOf(contract),
  configurationData: { plasticRepairFactors: plasticRepairsOf(contract) },
})

function manualData(language: Language) {
  const say = sayIn(language)
  return {
    manualCategories: manualCategories.map((name, index) => ({ lnr: index + 1, desc: textIn(language, name) })),
    manualPositions: manualLines.map(([category, rc, english, german, time, priceLacquer], index) => ({
      lnr: index + 1,
      category,
      desc: say(english, german),
      rc,
      time,
      worktime: time,
      ...(priceLacquer && { priceLacquer }),
    })),
  }
}

/** What the device keeps of a contract to list it and to find its drawings. */
export function contractInfo(contract: Contract) {
  const { id, name, vin, vehicle, vehicleKey, eCode, constructionTime, equipment, created, modified, positions } =
    contract
  return {
    contractId: Number(id),
    contractName: name,
    orderId: name,
    state: positions.length > 0 ? 'calculated' : 'compiled',
    eCode,
    vin,
    vehicleType: '1',
    ...vehicle,
    created,
    modified,
    vehicleKey,
    lastChangeGraphics: contract.graphicsVersion ?? carVersion,
    constructionTime,
    ...(equipment.length > 0 && { equipments: equipment.join(',') }),
  }
}

/** The part selection has no place for the groups of rates that only their own pages show. */
export function ratesOfPartSelection({ costRateFactors }: Contract): CostRates {
  const {
    GlassFactor: _glass,
    CustomFactor: _custom,
    GarageRulesFactor: _rules,
    MetadataFactor: _about,
    ...rates
  } = costRateFactors
  return rates
}

function standardData(contract: Contract, language: Language): InitialData {
  const car = carIn(language, contract.vehicleKey)
  const isDrawn = hasDrawings(contract)
  const { lacquerExtWorkNumber = '' } = contract
  return {
    localizationData: { ...formats[language], currencyDecimals: 2 },
    configurationData: {
      aktId: contract.id,
      activityRelatedDataBtnActive: true,
      manualMode: !isDrawn,
      hasVinNumber: contract.vin !== '',
      wearCalculation: contract.order?.hasWearCalculation ?? false,
      lacquerExtWorkNumber,
      lacquerExtWorkNumberSaved: lacquerExtWorkNumber,
      aircUrl: `${tipsPath}?lang=${language}&tipnr=`,
      dentRemovalTimes,
      plasticRepairFactors: plasticRepairsOf(contract),
      ...manualData(language),
    },
    layoutData: {},
    vehicleDependentData: {
      ...car.vehicleDependentData,
      vehicleDesc: Object.values(contract.vehicle).join(' '),
      constTime: contract.constructionTime,
      equipment: contract.equipment,
      identifiedByVin: contract.vin !== '',
      isDisengaged: !isDrawn,
      ...(!isDrawn && { constructionGroups: [], withHailGraphics: false }),
    },
    activityRelatedData: ratesOfPartSelection(contract),
    tiresData: {
      axles: contract.tires,
      ...(isDrawn ? { dvnPos: tyreDvns, tireDvnsWithNoData: tyresWithoutSize(contract) } : { dvnPos: null }),
    },
    positionsData: {
      ...positionsOf(contract, language),
      maintenancePlanPositions: maintenancePlanPositions(contract.positions),
    },
    ...(isDrawn && {
      graphicsData: { zone: car.zone, hail: car.hail },
      selectablePartsDataHail: car.selectablePartsDataHail,
      extendedPartInformation: changedFacts(contract),
    }),
    addDialogData: { ...car.addDialogData },
    processCommentData: { comments: contract.comments },
    unaskedRepairs: unaskedRepairsOf(contract),
    cafiComment: contract.orderComment,
  }
}

/** All that the part selection starts with. */
export const initialData = (contract: Contract, language: Language): InitialData =>
  withProfile(standardData(contract, language), contract, language)
