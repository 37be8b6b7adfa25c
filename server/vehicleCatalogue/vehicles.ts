/** The invented vehicles that the server knows. Everything that it says about a vehicle comes from here. */
import { carNames } from '../sampleCar/vehicle.ts'
import type { CatalogueVehicle, Choice, Wording } from './types.ts'

const choice = (code: number, name: Wording): Choice => ({ code, name })

/**
 * The vehicles must use these very objects, because isDrawn compares the object and not its code.
 * The codes count as well: lockVehicle offers a like model for 1 and 2, and isSpecial goes by that
 * of the motorhome.
 */
export const vehicleTypes = {
  car: choice(1, ['Car', 'Pkw']),
  van: choice(2, ['Van', 'Transporter']),
  lorry: choice(4, ['Lorry', 'Lkw']),
  motorhome: choice(8, ['Motorhome', 'Wohnmobil']),
}

/**
 * In an E-code a manufacturer takes three digits, so 5 becomes 005. A longer code would not be
 * cut, and would shift all digits after it.
 */
const norvan = choice(910, carNames.manufacturer)
const lindqvor = choice(5, 'Lindqvor')
const tessaro = choice(130, 'Tessaro')

/**
 * The codes of both gears are also the keys of gearboxTypes, through which technicalData gets from
 * a case's vehicle_gear_code to the type of gearbox.
 */
const manualGear = choice(11_001, ['6-speed manual', '6-Gang-Schaltgetriebe'])
const automaticGear = choice(11_002, ['Automatic', 'Automatik'])
/** By the code of a gearbox, its type as the technical data name it. */
export const gearboxTypes: Partial<Record<number, Choice<string>>> = {
  [manualGear.code]: { code: 'manual', name: ['Manual', 'Schaltgetriebe'] },
  [automaticGear.code]: { code: 'automatic', name: automaticGear.name },
}

/**
 * The thousands of a variant's code are the number of its group in groupNumbers, here 2 for the
 * body. Vehicles share these objects, and choices of equal code are offered once.
 */
const hatchback = choice(2001, ['Hatchback, 5 doors', 'Schrägheck, 5 Türen'])
const estate = choice(2002, ['Estate, 5 doors', 'Kombi, 5 Türen'])

/**
 * Market codes are texts, unlike the other choices. Where a vehicle has both markets this one
 * stands first, so classifyVehicle takes it.
 */
const germany: Choice<string> = { code: 'DE00', name: ['Germany', 'Deutschland'] }
const reimport: Choice<string> = { code: 'DE01', name: ['Germany, re-import', 'Deutschland, Reimport'] }

/**
 * Its E-code is 01, 910, 042 and 003, followed by 0001. Other cars are spread from it, so a change
 * here reaches each of them that does not set the member itself. It also stands in where a
 * contract's vehicle is not found, and provides the rims.
 */
export const alvaComfort: CatalogueVehicle = {
  vehicle_type: vehicleTypes.car,
  vehicle_manufacturer: norvan,
  vehicle_model: choice(42, carNames.mainType),
  vehicle_submodel: choice(3, carNames.subType),
  classification: {
    vehicle_engine: [choice(1001, ['1.5 l petrol, 110 kW', '1,5 l Benzin, 110 kW'])],
    vehicle_body: [hatchback],
    vehicle_gear: [manualGear, automaticGear],
  },
  markets: [germany],
  built: { from: '2017-03' },
  vinStart: 'WNVAL15C',
  kba: '0910/AAC',
  power: 110,
  fuel: 'PETROL',
  engineType: 'INLINE',
  emission: 'EURO6D',
  tyres: { dimension: '205/55 R16 91V', axles: 2, driven: 1 },
  equipment: 'car',
  newPrice: 29_450,
  rentalClass: 5,
}

/**
 * Shares model 42 with alvaComfort and differs from it in the submodel. As production has an end,
 * monthBuilt moves a day in January 2024 back to 2023-06-01.
 */
const alvaBase: CatalogueVehicle = {
  ...alvaComfort,
  vehicle_submodel: choice(1, '1.0 Start, 70 kW'),
  classification: {
    vehicle_engine: [choice(1002, ['1.0 l petrol, 70 kW', '1,0 l Benzin, 70 kW'])],
    vehicle_body: [hatchback],
    vehicle_gear: [manualGear],
  },
  built: { from: '2017-03', to: '2023-06' },
  vinStart: 'WNVAL10S',
  kba: '0910/AAB',
  power: 70,
  emission: 'EURO6',
  tyres: { dimension: '195/65 R15 91H', axles: 2, driven: 1 },
  newPrice: 21_900,
  rentalClass: 4,
}

/**
 * Replacing "built" as a whole also drops the end that alvaBase has. The type-approval number is
 * inherited, so 0910/AAB fits two vehicles.
 */
const mira: CatalogueVehicle = {
  ...alvaBase,
  vehicle_model: choice(40, 'Mira'),
  vehicle_submodel: choice(2, '1.0 City, 70 kW'),
  markets: [germany, reimport],
  built: { from: '2019-09' },
  vinStart: 'WNVMR10C',
  newPrice: 17_300,
  rentalClass: 2,
}

/**
 * Submodel 3 occurs in alvaComfort too. That does no harm, since a code is compared only among
 * vehicles that fit the levels before it.
 */
export const faridBusiness: CatalogueVehicle = {
  ...alvaComfort,
  vehicle_manufacturer: lindqvor,
  vehicle_model: choice(12, 'Farid Touring'),
  vehicle_submodel: choice(3, '2.0 D Business, 140 kW'),
  classification: {
    vehicle_engine: [choice(1003, ['2.0 l diesel, 140 kW', '2,0 l Diesel, 140 kW'])],
    vehicle_body: [estate],
    vehicle_gear: [automaticGear],
  },
  built: { from: '2016-10' },
  vinStart: 'LVRFD20D',
  kba: '0005/BFD',
  power: 140,
  fuel: 'DIESEL',
  tyres: { dimension: '225/45 R17 94W', axles: 2, driven: 1 },
  newPrice: 46_800,
  rentalClass: 7,
}

/**
 * The classification replaces the inherited one and is not merged with it. Without a gear group,
 * classifyVehicle writes no gear code for this vehicle.
 */
const faridHybrid: CatalogueVehicle = {
  ...faridBusiness,
  vehicle_submodel: choice(4, '2.0 Hybrid, 186 kW'),
  classification: {
    vehicle_engine: [choice(1004, ['2.0 l hybrid, 186 kW', '2,0 l Hybrid, 186 kW'])],
    vehicle_body: [estate],
    vehicle_equipment_line: [choice(10_001, 'Business'), choice(10_002, 'Exclusive')],
  },
  markets: [germany, reimport],
  built: { from: '2020-05' },
  vinStart: 'LVRFD20H',
  kba: '0005/BFH',
  power: 186,
  fuel: 'HYBRID_PETROL',
  newPrice: 55_200,
  rentalClass: 8,
}

/**
 * The empty classification has to be written out, or the engine, body and gear of faridBusiness
 * would be inherited. No variant is asked for here.
 */
const selma: CatalogueVehicle = {
  ...faridBusiness,
  vehicle_model: choice(14, 'Selma'),
  vehicle_submodel: choice(1, '2.0 D, 140 kW'),
  classification: {},
  built: { from: '2015-02', to: '2022-11' },
  vinStart: 'LVRSE20D',
  kba: '0005/BSD',
  emission: 'EURO6',
  newPrice: 39_900,
  rentalClass: 6,
}

export const lumoLongRange: CatalogueVehicle = {
  ...alvaComfort,
  vehicle_manufacturer: tessaro,
  vehicle_model: choice(25, 'Lumo E'),
  vehicle_submodel: choice(7, 'Long Range, 150 kW'),
  classification: {
    vehicle_engine: [choice(1005, ['Electric motor, 150 kW', 'Elektromotor, 150 kW'])],
    vehicle_body: [hatchback],
  },
  built: { from: '2020-01' },
  vinStart: 'TSRLM15E',
  kba: '0130/CLE',
  power: 150,
  fuel: 'ELECTRIC',
  engineType: 'ELECTRIC',
  emission: 'NONE',
  tyres: { dimension: '215/55 R18 95T', axles: 2, driven: 1 },
  newPrice: 42_990,
  rentalClass: 6,
}

/**
 * Written out in full, as a base for the lorry and the motorhome. Being a van it has no drawings,
 * but lockVehicle allows a like model for it.
 */
export const tavoCargo: CatalogueVehicle = {
  vehicle_type: vehicleTypes.van,
  vehicle_manufacturer: norvan,
  vehicle_model: choice(60, 'Tavo'),
  vehicle_submodel: choice(2, '2.0 D Cargo, 103 kW'),
  classification: {
    vehicle_engine: [choice(1006, ['2.0 l diesel, 103 kW', '2,0 l Diesel, 103 kW'])],
    vehicle_body: [choice(2003, ['Panel van', 'Kastenwagen']), choice(2004, ['Chassis cab', 'Fahrgestell'])],
    vehicle_wheelbase: [choice(3001, '3250 mm'), choice(3002, '3640 mm')],
  },
  markets: [germany],
  built: { from: '2015-06' },
  vinStart: 'WNVTV20D',
  kba: '0910/ATV',
  power: 103,
  fuel: 'DIESEL',
  engineType: 'INLINE',
  emission: 'EURO6',
  tyres: { dimension: '215/65 R16 109T', axles: 2, driven: 1 },
  equipment: 'commercial',
  newPrice: 38_600,
  rentalClass: 6,
}

/**
 * The undefined rental class is needed to undo the 6 of tavoCargo. Fuel, emission, market and
 * equipment are inherited. The 22.5 inch rims make newTreadOf return 16 instead of 8.
 */
export const lorry: CatalogueVehicle = {
  ...tavoCargo,
  vehicle_type: vehicleTypes.lorry,
  vehicle_manufacturer: choice(620, 'Brakmor'),
  vehicle_model: choice(26, 'Titan 26'),
  vehicle_submodel: choice(5, '26.430 6x2, 316 kW'),
  classification: {
    vehicle_wheelbase: [choice(3003, '4500 mm'), choice(3004, '4800 mm')],
    vehicle_type_of_drive: [choice(4001, '6x2')],
    vehicle_drivers_cab: [choice(5001, ['Day cab', 'Nahverkehr']), choice(5002, ['Sleeper cab', 'Fernverkehr'])],
    vehicle_tonnage: [choice(6001, '26 t')],
    vehicle_suspension: [choice(8001, ['Leaf and air', 'Blatt/Luft'])],
    vehicle_number_of_axles: [choice(9001, ['3 axles', '3 Achsen'])],
  },
  built: { from: '2014-01' },
  vinStart: 'WBKTT26L',
  kba: '0620/DTT',
  power: 316,
  tyres: { dimension: '315/80 R22.5 156L', axles: 3, driven: 1 },
  newPrice: 148_000,
  rentalClass: undefined,
}

/**
 * With no market, lockVehicle marks an appraisal as unavailable. While its submodel has no code,
 * vehicleIn finds nothing, yet the groups below are offered as soon as the type is chosen.
 */
const motorhome: CatalogueVehicle = {
  ...tavoCargo,
  vehicle_type: vehicleTypes.motorhome,
  vehicle_manufacturer: choice(740, 'Wanderau'),
  vehicle_model: choice(68, 'Fjord 680'),
  vehicle_submodel: choice(1, '2.0 D, 103 kW'),
  classification: {
    vehicle_construction: [
      choice(7001, ['Semi-integrated', 'Teilintegriert']),
      choice(7002, ['Over-cab', 'Alkoven']),
      choice(7003, ['Camper van', 'Kastenwagen']),
    ],
    vehicle_tonnage: [choice(6002, ['Up to 3.5 t', 'Bis 3,5 t']), choice(6003, ['Over 3.5 t', 'Über 3,5 t'])],
  },
  markets: [],
  vinStart: 'WWDFJ68M',
  kba: '0740/EFJ',
  newPrice: 71_500,
  rentalClass: undefined,
}

/**
 * The order matters where several vehicles fit, because the first is taken: a contract for model
 * 42 with an unknown sub type gets alvaBase. No two may share their four level codes, or the later
 * one could not be found by them. Type 4 alone already leads to the lorry, since each further
 * level has a single option; type 1 leaves the manufacturer open and finds none.
 */
export const catalogue: readonly CatalogueVehicle[] = [
  faridBusiness,
  faridHybrid,
  selma,
  alvaBase,
  alvaComfort,
  mira,
  lumoLongRange,
  tavoCargo,
  lorry,
  motorhome,
]

/** There is one drawn car. It stands for every passenger car, so that damage can be marked on them, but not for a van. */
export const isDrawn = (vehicle: CatalogueVehicle): boolean => vehicle.vehicle_type === vehicleTypes.car
