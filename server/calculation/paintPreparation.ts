/** Work that painting brings with it, once for all parts. It has lines of its own, so that everybody sees its time. */
import { exact, lacquerFactorName, valueOf, withRates, type CostRates, type Factor } from '../costRates/rates.ts'
import type { Contract } from '../contracts/contract.ts'
import type { CostLine } from './costs.ts'
import { inputTypes } from '../inputTypes.ts'
import { listedHours } from './listedTimes.ts'
import { sumOfHours } from './money.ts'
import { profileOf } from '../samples/profiles.ts'
import { hasAddition, paintingOf, paintRatesOf } from './paint.ts'
import { percentIn, shares, sharesIn } from './preparationShares.ts'
import { noAmounts } from './pricing.ts'
import { localeFor } from './reportTables.ts'
import type { WrittenLanguage } from '../language.ts'

type Name = CostLine['name']
interface Preparation {
  /**
   * Carries both languages, since each line of the result is named in English and German.
   */
  name: Name
  /** The percentage or the count that it was reckoned with. */
  figure: number
  unit?: string
  /**
   * Plain hours; paintPreparationOf puts them through listedHours before they are priced.
   */
  hours: number
}

/** The hours that one of them takes. */
const pieces: [rate: string, hours: number, name: Name][] = [
  ['maskingWorkGlassCount', 0.2, { en: 'Masking panes', de: 'Scheiben abkleben' }],
  ['maskingWorkPlasticCount', 0.1, { en: 'Masking plastic parts', de: 'Kunststoffteile abkleben' }],
  ['matBlackWindowFrameCount', 0.3, { en: 'Matt black window frames', de: 'Mattschwarze Fensterrahmen' }],
  ['isFrameworkUse', 0.5, { en: 'Scaffolding', de: 'Gerüst' }],
  ['exemplarySheets', 0.3, { en: 'Sample sheets', de: 'Musterbleche' }],
  ['colourMixCounter', 0.2, { en: 'Mixing the colour', de: 'Farbton mischen' }],
]

/**
 * Puts the figure behind the name, so that the line shows what its time came from: 3 panes give
 * "Masking panes: 3", a share of 10 gives "Preparation: 10 %". The currency takes part in choosing
 * the number format.
 */
function withFigure({ name, figure, unit = '' }: Preparation, currency: string): Name {
  const written = (language: WrittenLanguage): string =>
    `${name[language]}: ${figure.toLocaleString(localeFor(language, currency))}${unit}`
  return { en: written('en'), de: written('de') }
}

/** A method that does not count it mixes the colour once. */
const countOf = (factor: Factor, rate: string): number =>
  rate === 'colourMixCounter' && !(rate in factor) ? Number(hasAddition(factor, 'A')) : (valueOf(factor[rate]) ?? 0)

/**
 * Expects painted lines only. Shares come before counted work, and the lines of the result keep
 * that order.
 */
function preparationsOf(rates: CostRates, painted: CostLine[]): Preparation[] {
  const { factor } = paintRatesOf(rates)
  // One line may count for several shares: a plastic part adds its hours to the plastic share and
  // to the other preparation.
  const byShare = sharesIn(rates).map(([rate, isMeant, name]) => {
    const percent = percentIn(factor, rate)
    const hours = sumOfHours(painted.filter(isMeant).map(({ paintHours }) => paintHours))
    // Parts with 4 hours of painting at 25 percent give 1 hour.
    return { name, figure: percent, unit: ' %', hours: exact((hours * percent) / 100) }
  })
  const byPiece = pieces.map(([rate, each, name]) => {
    // A count that has no value is 0; 3 panes at 0.2 hours each give 0.6 hours.
    const count = countOf(factor, rate)
    return { name, figure: count, hours: exact(count * each) }
  })
  // Drops what takes no time, such as a percentage for plastic where no plastic part is painted.
  return [...byShare, ...byPiece].filter(({ hours }) => hours > 0)
}

export function paintPreparationOf(contract: Contract, lines: readonly CostLine[]): CostLine[] {
  const painted = lines.filter(({ paintHours }) => paintHours > 0)
  // Counted work does not depend on the painted lines, so without this return masking would be
  // charged where nothing is painted.
  if (painted.length === 0) return []
  const { currency } = profileOf(contract).country
  return preparationsOf(contract.costRateFactors, painted).map((preparation) => {
    // Stands for no part. It is built as a typed painting position with its material entered as 0,
    // so that paintingOf can price it like other painting.
    const position = {
      type: inputTypes.MANUAL,
      repairCode: 'L',
      time: listedHours(preparation.hours, contract),
      lacquerMaterial: 0,
    }
    const name = withFigure(preparation, currency)
    // The zeros come first, so that the amounts of paintingOf replace them.
    return { position, block: 'common', name, ...noAmounts, ...paintingOf(position, contract) }
  })
}

export function withoutPreparation(rates: CostRates): CostRates {
  // The maker's only share has the same rate name as the first of these, so the list serves both
  // methods.
  const names = [...shares, ...pieces].map(([rate]) => rate)
  // The entries become null and are not left out, because countOf assumes a mixing of its own only
  // where colourMixCounter is absent from the factor.
  return withRates(rates, { [lacquerFactorName(rates)]: Object.fromEntries(names.map((name) => [name, null])) })
}
