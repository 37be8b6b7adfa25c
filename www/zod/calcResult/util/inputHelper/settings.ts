/** A host sets these before anything is formatted or built. */
export const settings = {
  /** Stands before the classes of the input fields. */
  cssPrefix: 'calcResult',
  currency: null as string | null,
  currencyDecimals: 2,
  thousandsSeparator: ',',
  decimalSeparator: '.',
  percentageDecimalPlaces: 2,
  /** No setting: the list that input errors join, or null while nobody collects them. */
  errors: [] as string[] | null,
}
