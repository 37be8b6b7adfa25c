/** Cost rates that suit the sample car's work times: what an hour and the paint cost at an ordinary body shop. */
const perHour = (value: number): { value: number; mode: number } => ({ value, mode: 1 })

export const sampleCostRates = {
  CalculationFactor: { selectedLacquerMethod: 1, crossSeries: 0, timeUnitsPerHour: 1 },
  LabourCostFactor: {
    mechanicWage1: perHour(118),
    mechanicWage2: perHour(126),
    bodyWage1: perHour(124),
    bodyWage2: perHour(132),
    electricWage1: perHour(128),
    dentWage: perHour(136),
    timeUnitsPerHour: 1,
  },
  SparePartFactor: { smallSparePartPercentOfWage: 2, surchargeInProtocolOly: false, surchargeSeparated: false },
  EuroLacquerFactor: {
    type: 2,
    wage: perHour(138),
    timeUnitsPerHour: 1,
    materialFlatRatePercent: 0,
  },
}
