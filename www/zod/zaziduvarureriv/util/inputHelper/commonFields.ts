import { inputFieldsOf } from '../../../global/inputFields.ts'
import { browserData } from '../../model/browserData.ts'
import { localizationData } from '../../model/localizationData.ts'
import { collectedErrors } from './batch.ts'
import { formatting } from './elements.ts'

/** Decimals of every percentage input. */
export const percentageDecimalPlaces = 2

/** The kinds of fields that the part selection has in common with the results, in its own classes and notation. */
export const common = inputFieldsOf({
  classOf: (name) => `zidAd${name}`,
  tooltipAttribute: 'data-title',
  notation: localizationData,
  formatting,
  percentageDecimals: () => percentageDecimalPlaces,
  // An iPhone offers one decimal sign, that of its own region. Typed in place of ours, it would part thousands.
  hasDecimalSign: () =>
    browserData.style !== 'iOS' || (0.5).toLocaleString().includes(localizationData.decimalSeparator),
  errors: collectedErrors,
})
