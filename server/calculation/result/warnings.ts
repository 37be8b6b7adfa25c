/** What speaks against a total whose prices and times are all known. */
import { garageOfFormerShop, garagesOfOtherInsurer, insurerOfSet } from '../../costRates/repairerRates.ts'
import { filled, textIn } from '../../language.ts'
import { saidIn } from '../../sayings.ts'
import { nameOf } from '../catalogue.ts'
import { unsearchedParts } from '../chosenAlternatives.ts'
import type { Costs } from '../costs.ts'
import { glassCostsOf, hasExcessForGlass, otherGlassExcess } from '../glass.ts'
import { paintedOtherwise } from '../paintLumpSum.ts'
import { lackOfPaintRate } from '../paintRate.ts'
import { atPriceOfMaker } from '../pricing.ts'
import { paidBesideWhole, pricesOfOthers } from '../typedPrices.ts'
import { missingBeside } from '../neededBeside.ts'
import { unpricedTyresOf } from '../tyres.ts'
import { wornOtherwise } from '../tyreWear.ts'
import { unpaintedParts } from '../unpainted.ts'
import { chargedVersionsOf, openVersions, wheelsOfOtherRims } from '../versions.ts'
import type { Writer } from './writer.ts'

/**
 * Runs a series of independent checks on a calculated result and words what they find for the
 * user. The checks live in other modules and return names, a garage, an insurer or nothing; here
 * they are only put into sentences, and neither the costs nor the contract is changed. Warnings
 * about rates and insurers have no `target`, while those about parts have one. An empty list means
 * that no check found anything.
 */
interface Warning {
  message: string
  /** Where the parts are that it is about. */
  target?: string
}

/**
 * Each check adds at most one warning, except for the garages of another insurer, which get one
 * each. All are spread into a single list, so their order in the return value is the order of the
 * warnings.
 */
export function warningsAbout(costs: Costs, { say, contract, language }: Writer): Warning[] {
  const former = garageOfFormerShop(contract)
  // `say` only picks the language. The name is put in for {0} further down, and only if there is
  // such a garage.
  const ofFormerShop = say(
    'The rates of {0} were taken over before the body shop of this contract changed. Check them.',
    'Die Sätze von {0} wurden übernommen, bevor in diesem Vorgang die Werkstatt gewechselt wurde. Prüfen Sie sie.',
  )
  // Here {0} is the garage and {1} the insurer it agreed its rates with. Either may be missing and
  // is then an empty string, so `filled` gets text in any case.
  const garages = garagesOfOtherInsurer(contract).map(({ companyName = '', selectedInsurance = '' }) => {
    const text = say(
      '{0} has agreed its rates with {1}, not with the insurer of this contract. Choose others.',
      'Die Sätze von {0} sind mit {1} vereinbart, nicht mit der Versicherung dieses Vorgangs. Wählen Sie andere.',
    )
    return { message: filled(text, companyName, selectedInsurance) }
  })
  // Puts all names into one message: 'Door' and 'Wing' become 'Door, Wing' in place of {0}.
  // Without names there is no warning, so checks can hand over their lists unexamined.
  const aboutParts = (text: string, parts: string[], target = 'damageScope'): Warning[] =>
    parts.length > 0 ? [{ message: filled(text, parts.join(', ')), target }] : []
  // {0} stands for the rate set and {1} for the insurer, so `filled` must get them in this order.
  const ofOtherInsurer = say(
    'The rate set “{0}” is meant for {1}, not for the insurer of this contract.',
    'Die Kostensatzvorlage „{0}“ ist für {1} gedacht, nicht für die Versicherung dieses Vorgangs.',
  )
  const otherInsurer = insurerOfSet(contract)
  // Matters only if the contract has an excess for glass. If that is 150 and the costs were worked
  // out with 300, the warning appears. The comparison is strict, so undefined and 0 differ, too.
  const lacksGlassExcess = hasExcessForGlass(contract) && costs.deductible !== glassCostsOf(contract).deductible
  // Not a list of parts but something `saidIn` has to word, so it can't go through `aboutParts`
  // and sets its target itself.
  const unpaid = lackOfPaintRate(costs, contract)
  // True once a charged line has the part number of a chosen alternative. Only then is the last
  // warning given, about parts for which nobody has searched yet; a contract that uses no
  // alternatives is not bothered with it.
  const hasAlternatives = costs.lines.some(({ partNumber }) => contract.chosenAlternatives?.includes(partNumber ?? ''))
  // Without a `GarageRulesFactor` this is an empty string. It is used only in the warning about
  // the insurer of the rate set.
  const setName = String(contract.costRateFactors.GarageRulesFactor?.baseGarageRule ?? '')
  // Conditional entries are spread from an empty list when they don't apply, so no undefined gets
  // in among the warnings. Parts charged at the maker's price are found by the remark of their
  // line, which must equal the `atPriceOfMaker` that pricing exports.
  return [
    ...(otherInsurer ? [{ message: filled(ofOtherInsurer, setName, otherInsurer) }] : []),
    ...(former ? [{ message: filled(ofFormerShop, former.companyName ?? '') }] : []),
    ...garages,
    ...(lacksGlassExcess ? [{ message: textIn(language, otherGlassExcess) }] : []),
    ...aboutParts(
      say('Two versions of one part are charged: {0}', 'Zwei Ausführungen eines Teils sind berechnet: {0}'),
      chargedVersionsOf(costs, language),
    ),
    ...aboutParts(
      say(
        'It is still open which version the vehicle has, and with it the price: {0}',
        'Noch ist offen, welche Ausführung das Fahrzeug hat, und damit der Preis: {0}',
      ),
      openVersions(costs, contract, language),
    ),
    ...aboutParts(
      say(
        'An alloy wheel is charged, though the vehicle has steel wheels: {0}',
        'Ein Leichtmetallrad ist berechnet, obwohl das Fahrzeug Stahlräder hat: {0}',
      ),
      wheelsOfOtherRims(costs, contract, language),
    ),
    ...aboutParts(
      say('The price of a new tyre is only an estimate: {0}', 'Der Preis eines neuen Reifens ist nur geschätzt: {0}'),
      unpricedTyresOf(costs, contract, language),
    ),
    ...aboutParts(
      say(
        'The price was entered before another tyre, rim or pane was chosen: {0}',
        'Der Preis wurde eingetragen, bevor ein anderer Reifen, eine andere Felge oder Scheibe gewählt wurde: {0}',
      ),
      pricesOfOthers(costs, contract, language),
    ),
    ...aboutParts(
      say(
        'The new-for-old deduction was entered at another tread depth: {0}',
        '„Neu für alt“ wurde bei einer anderen Profiltiefe eingetragen: {0}',
      ),
      wornOtherwise(costs, contract, language),
    ),
    ...aboutParts(
      say(
        'A new part includes this, but it is charged as entered, too: {0}',
        'Das ist in einem neuen Teil schon enthalten, wird aber wie eingetragen zusätzlich berechnet: {0}',
      ),
      paidBesideWhole(costs, contract, language),
    ),
    ...aboutParts(
      say(
        'The lump sum for painting was entered before this part was added or left out: {0}',
        'Die Lackierpauschale wurde eingetragen, bevor dieses Teil dazukam oder wegfiel: {0}',
      ),
      paintedOtherwise(costs, contract, language),
    ),
    ...aboutParts(
      say(
        'The painting of new parts is not included (choose level 0 if none is needed): {0}',
        'Die Lackierung neuer Teile ist nicht enthalten (Stufe 0, falls keine nötig ist): {0}',
      ),
      unpaintedParts(costs, contract, language),
    ),
    ...aboutParts(
      say(
        'Often needed with a new part, but not included: {0}',
        'Mit einem neuen Teil oft nötig, aber nicht enthalten: {0}',
      ),
      missingBeside(costs, contract).map((name) => textIn(language, name)),
      // The list of damage has only what was entered.
      'group',
    ),
    ...(unpaid ? [{ message: saidIn(language, unpaid), target: 'damageScope' }] : []),
    ...aboutParts(
      say(
        "Another supplier's part is charged at the price of the maker's part: {0}",
        'Das Teil eines anderen Lieferanten ist zum Preis des Originalteils berechnet: {0}',
      ),
      costs.lines.filter(({ remark }) => remark === atPriceOfMaker).map(({ name }) => textIn(language, name)),
    ),
    ...aboutParts(
      say(
        'Charged as the maker’s part, since nobody has looked for alternatives to it yet: {0}',
        'Als Originalteil berechnet, da noch niemand nach Alternativen dazu gesucht hat: {0}',
      ),
      hasAlternatives ? unsearchedParts(contract).map((position) => textIn(language, nameOf(position))) : [],
    ),
  ]
}
