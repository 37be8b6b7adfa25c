/*
 * Builds the record that describes the sample car in the language asked for: its names, time
 * units, part groups and the figures for hail, dents and stone chips. vehicleData takes its
 * wording from textsIn, turns the groups it is given into construction groups and sets them among
 * fixed values. Names, keys and version stand apart as constants. Nothing is kept between calls,
 * but tables such as horizontalParts go into each result by reference, so whoever changes one
 * there changes it for all.
 */
import type { ConstructionGroup } from '../../www/zod/zaziduvarureriv/model/records.ts'
import { hailGroup } from './hail.ts'
import { xlkoConstants } from './hailTables.ts'
import type { CarGroup } from './parts.ts'
import type { Language } from './records.ts'
import { aircTips } from './tips.ts'
import { chipRepairs } from './windscreens.ts'
import { sayIn } from '../language.ts'

/** Bonnet and roof. */
export const horizontalParts: readonly number[] = [3010, 8010]

/** What the sample car is called wherever a vehicle is named. */
export const carNames = {
  manufacturer: 'Norvan',
  mainType: 'Alva',
  subType: '1.5 Comfort, 110 kW',
}
/**
 * Spread into the result of vehicleData, so both names here are also keys of that record.
 */
export const carMake = { vehicleType: 1, manufacturer: 910 }
export const carKey = '910042'
/** The car for measuring. */
export const largeCarKey = '910042XL'
/** Changes whenever drawings or parts do, so that devices fetch them anew. */
export const carVersion = 6

/**
 * The dents have a fixed order, since vehicleData picks them by place: dents[1] is the text of
 * option 2, dents[2] that of option 10.
 */
function textsIn(language: Language) {
  const say = sayIn(language)
  return {
    hail: say('Hail damage', 'Hagelschaden'),
    hours: say('Hours', 'Stunden'),
    paint: say('Two-coat metallic', 'Zweischicht Metallic'),
    dents: [
      say('Preparation per dent', 'Vorbereitung je Delle'),
      say('Deduction when painted', 'Abzug bei Lackierung'),
      say('Hard to reach', 'Schwer zugänglich'),
      say('Aluminium panel', 'Aluminiumteil'),
    ],
  }
}

/**
 * The groups keep the order in which they are passed. The hail group always follows them, without
 * zones, so even an empty list gives one group.
 */
export function vehicleData(groups: readonly CarGroup[], language: Language): Record<string, unknown> {
  const text = textsIn(language)
  const constructionGroups: ConstructionGroup[] = [
    ...groups.map(({ key, zones, english, german }) => ({ key, name: sayIn(language)(english, german), zones })),
    { key: hailGroup, name: text.hail, isHail: true },
  ]
  // A key further down would win over one of the same name from carMake, which is spread near the
  // top.
  return {
    dataCountry: 'D  ',
    dataCountryIso: 'DE',
    ...carMake,
    mainType: 42,
    subType: 3,
    vehicleDesc: `${carNames.manufacturer} ${carNames.mainType} ${carNames.subType}`,
    constTime: 6250,
    equipment: [],
    isDisengaged: false,
    manufacturerImageCopyright: carNames.manufacturer,
    workLevelsList: [1, 2, 3],
    workTypesList: [1, 2, 3],
    timeUnits: text.hours,
    timeUnitsPerHour: 1,
    timeUnitsDecimals: 2,
    timeUnitsCalculator: 2,
    timeUnitsInCalculation: text.hours,
    timeUnitsPerHourInCalculation: 1,
    timeUnitsDecimalsInCalculation: 2,
    timeUnitsLacquer: text.hours,
    timeUnitsPerHourLacquer: 1,
    timeUnitsDecimalsLacquer: 2,
    timeUnitsInCalculationLacquer: text.hours,
    timeUnitsPerHourInCalculationLacquer: 1,
    timeUnitsDecimalsInCalculationLacquer: 2,
    isManualTimeInHours: false,
    unitLacquerMaterialManufacturer: 'dm²',
    paintTypeDescription: text.paint,
    constructionGroups,
    aircTips: aircTips(language),
    withHailGraphics: true,
    horizontalParts,
    lacquerLevelConvMetal: {},
    lacquerLevelConvPlastic: {},
    lacquerLevelByManufMap: {},
    xlkoConstants,
    parkingDentTime: { 1: 0.4, 2: 0.6, 3: 0.9, 4: 1.3 },
    parkingDentOptions: [
      { id: 1, desc: text.dents[0], time: 0.2 },
      { id: 2, desc: text.dents[1], time: 20 },
      { id: 10, desc: text.dents[2], time: 0.3 },
      { id: 11, desc: text.dents[3], time: 0.25 },
    ],
    damagedPointsList: [1, 2, 3],
    damageCountInformation: chipRepairs,
    hasMaintenance: true,
  }
}
