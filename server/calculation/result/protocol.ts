/** The protocol: whose contract and vehicle it is, what the calculation did by itself, and what its signs mean. */
import type { ResultBlock, ResultTree } from '../../../www/zod/calcResult/model/records.ts'
import type { RepairPosition } from '../../../www/zod/zaziduvarureriv/model/records.ts'
import type { ContractParty } from '../../contracts/contract.ts'
import { townOf } from '../../contracts/partyAddress.ts'
import { colourIn } from '../../vehicleCatalogue/wordings.ts'
import { profileOf } from '../../samples/profiles.ts'
import { offeredAdjustmentsOf } from '../adjustments.ts'
import { nameOf } from '../catalogue.ts'
import type { Costs } from '../costs.ts'
import { inputTypes } from '../../inputTypes.ts'
import { isInvalid, lacksPrice } from '../invalidProcesses.ts'
import { adjustmentLabel, repairCodeNames, reportTexts } from '../reportTables.ts'
import { dayOf, group, useOf, type Writer } from './writer.ts'
import { colonIn, textIn } from '../../language.ts'

/**
 * Turns a contract and its calculated costs into the blocks that explain a result, without working
 * out an amount. `contractBlocks` and `legend` read only the writer, while `remarks` also needs
 * the cost lines, and `protocolOf` joins the three. Rows go through the writer's `table`, which
 * returns undefined for an empty list, so a block without facts disappears together with its
 * title.
 */
type Fact = [label: string, value: string | undefined]

/**
 * Drops facts whose value is undefined or an empty string. If none is left, `table` gets no rows,
 * so callers need not check whether, say, a driver was entered.
 */
const facts = ({ table }: Writer, list: Fact[], members: ResultBlock): ResultBlock | undefined =>
  table(
    list.filter(([, value]) => value).map(([label, value]) => ({ label, value })),
    members,
  )

/**
 * Skips missing parts, so no stray blank appears: 'Elm Street' without a house number stays 'Elm
 * Street'. With nothing at all it gives '', which `facts` then leaves out.
 */
const words = (...parts: (string | undefined)[]): string => parts.filter(Boolean).join(' ')

/**
 * `day` hands a missing date through, so `dayOf` is only asked about one that exists. `party`
 * defaults to an empty object, so an unknown party has no values and its block vanishes. With
 * `hasPoBox` set, the PO box replaces the street even if a street is stored, too.
 */
function contractBlocks(writer: Writer): ResultTree {
  const { contract, language, say } = writer
  const { parties, insurance, vehicle, vehicleDetails } = contract
  const day = (date: string | undefined) => date && dayOf(date)
  const block = (lblBlockTitle: string, list: Fact[]) => facts(writer, list, { lblBlockTitle })
  const party = (own: Partial<ContractParty> = {}): Fact[] => [
    [say('Name', 'Name'), words(own.name, own.nameAddition)],
    own.hasPoBox
      ? [say('PO box', 'Postfach'), own.poBox]
      : [say('Street', 'Straße'), words(own.street, own.houseNumber)],
    [say('Town', 'Ort'), townOf(own)],
    [say('Phone', 'Telefon'), own.phone],
    [say('Mobile', 'Mobil'), own.mobile],
    [say('E-mail', 'E-Mail'), own.email],
  ]
  // The insurer's address and the data of the claim share one block, so a claim number alone is
  // enough to show it.
  return {
    Common: block(say('Contract', 'Vorgang'), [
      [say('Number', 'Nummer'), contract.id],
      [say('Name', 'Bezeichnung'), contract.name],
      [say('Opened on', 'Angelegt am'), day(contract.created)],
    ]),
    Owner: block(say('Owner', 'Halter'), party(parties.owner)),
    Insurance: block(say('Insurance', 'Versicherung'), [
      ...party(parties.insurer),
      [say('Claim number', 'Schadennummer'), insurance.claimNumber],
      [say('Policy number', 'Versicherungsschein-Nr.'), insurance.policyNumber],
      [say('Date of loss', 'Schadentag'), day(insurance.dateOfLoss)],
    ]),
    Opponent: block(say('Third party', 'Unfallgegner'), party(parties.opponent)),
    PolicyHolder: block(say('Policyholder', 'Versicherungsnehmer'), party(parties.policyHolder)),
    Driver: block(say('Driver', 'Fahrer'), party(parties.driver)),
    Garage: block(say('Body shop', 'Werkstatt'), party(parties.garage)),
    Vehicle: block(say('Vehicle', 'Fahrzeug'), [
      [say('Model', 'Modell'), words(vehicle.manufacturer, vehicle.mainType, vehicle.subType)],
      [say('Type code', 'Typcode'), contract.eCode],
      [say('VIN', 'FIN'), contract.vin],
      [say('Number plate', 'Kennzeichen'), vehicleDetails.plate],
      [say('First registration', 'Erstzulassung'), day(vehicleDetails.firstRegistration)],
      [say('Mileage', 'Laufleistung'), useOf(writer)],
      [say('Colour', 'Farbe'), colourIn(language, vehicleDetails.colour)],
    ]),
  }
}

/**
 * The signs are fixed, so their table has rows whatever the contract holds, and the legend is
 * there in each result.
 */
function legend(writer: Writer): ResultBlock | undefined {
  const { language, say } = writer
  const codes = repairCodeNames.map(([code, name]): Fact => [code, textIn(language, name)])
  const signs: Fact[] = [
    ['( )', say('An amount that is not in the total', 'Ein Betrag, der nicht in der Summe enthalten ist')],
    ['+', say('Takes the row into the calculation', 'Übernimmt die Zeile in die Kalkulation')],
    ['−', say('Leaves the row out of the calculation', 'Nimmt die Zeile aus der Kalkulation')],
  ]
  return group(
    {
      RepairCodes: facts(writer, codes, { lblSubBlockTitle: say('Codes', 'Reparaturcodes') }),
      Signs: facts(writer, signs, { lblSubBlockTitle: say('Signs', 'Zeichen') }),
    },
    { lblBlockTitle: say('Legend', 'Legende') },
  )
}

/** What the rates name and the user has left out of this calculation. */
export const omittedIn = ({ lines }: Pick<Costs, 'lines'>, { contract, language, say }: Writer): string[] =>
  offeredAdjustmentsOf(contract, lines)
    .filter(({ counts }) => !counts)
    .map(
      ({ adjustment }) =>
        `${say('Left out', 'Herausgenommen')}${colonIn(language)}${adjustmentLabel(adjustment, language, profileOf(contract).country.currency)}`,
    )

/**
 * The first sentence does not depend on the contract, so the list is never empty. The date of the
 * prices follows if there is one, then one sentence for each adjustment left out.
 */
export function hintsOf(costs: Pick<Costs, 'lines'>, writer: Writer): string[] {
  const { contract, language, say } = writer
  const hint = say(
    'Overlaps of work and supplements are not calculated.',
    'Überschneidungen von Arbeiten und Zuschläge werden nicht berechnet.',
  )
  const { priceDate } = contract.costRateFactors.SparePartFactor ?? {}
  const prices = priceDate ? [`${textIn(language, reportTexts.prices)} ${dayOf(String(priceDate))}`] : []
  return [hint, ...prices, ...omittedIn(costs, writer)]
}

/**
 * The lists may overlap: a position added by the calculation and priced by hand is in both Added
 * and Changed. `list` leaves the process number undefined when it is missing or 0, and spreads
 * what `more` returns last, so that would replace a member of the same name.
 */
function remarks({ lines }: Costs, writer: Writer): ResultBlock | undefined {
  const { contract, language, say, table } = writer
  const list = (lblSubBlockTitle: string, positions: RepairPosition[], more?: (position: RepairPosition) => object) =>
    table(
      positions.map((position) => ({
        repairCode: position.repairCode,
        processNoProtocol: position.processNumber ? String(position.processNumber) : undefined,
        processNoRemoved: position.processNumber ? String(position.processNumber) : undefined,
        description: textIn(language, nameOf(position)),
        ...more?.(position),
      })),
      { lblSubBlockTitle },
    )
  // A position can have several lines but should get one row. The set compares by identity and
  // keeps the order of the first lines, so two lines that share a position give one row, while two
  // equal copies would give two.
  const counted = [...new Set(lines.map(({ position }) => position))]
  // A price of 0 counts as entered; only null and undefined mean that there is none. With a price
  // of 0 and a `manualWorkTime` of 1.5 the row reads 'Price, Time or labour'.
  const changesOf = ({ price, manualWorkTime }: RepairPosition): string[] => [
    ...(price === null || price === undefined ? [] : [say('Price', 'Preis')]),
    ...(manualWorkTime ? [say('Time or labour', 'Zeit oder Lohn')] : []),
  ]
  // Removed is taken from the positions of the contract, the other lists of positions from those
  // that have lines. An invalid position that does not lack a price gets the text about the
  // missing time.
  return group(
    {
      HintsCommon: table(
        hintsOf({ lines }, writer).map((protocolTips) => ({ protocolTips })),
        { lblSubBlockTitle: say('Notes', 'Hinweise') },
      ),
      Invalid: list(
        say('Not fully calculated', 'Nicht vollständig kalkuliert'),
        counted.filter((position) => isInvalid(position, contract)),
        (position) => ({
          value: lacksPrice(position, contract)
            ? say('No price is known for this part.', 'Für dieses Teil ist kein Preis bekannt.')
            : say('No time is listed for this vehicle.', 'Für dieses Fahrzeug ist keine Zeit gelistet.'),
        }),
      ),
      Added: list(
        say('Added by the calculation', 'Von der Kalkulation ergänzt'),
        counted.filter(({ type }) => type === inputTypes.AUTOMATIC),
        ({ parentProcessNumber }) => ({ processNoContaining: parentProcessNumber?.toString() }),
      ),
      Removed: list(
        say('Left out', 'Herausgenommen'),
        contract.positions.filter(({ type }) => type === inputTypes.REMOVED),
      ),
      Changed: list(
        say('Entered by hand', 'Von Hand eingegeben'),
        counted.filter((position) => changesOf(position).length > 0),
        (position) => ({ value: changesOf(position).join(', ') }),
      ),
    },
    { lblBlockTitle: say('Protocol', 'Protokoll') },
  )
}

/**
 * Blocks without content stay in the tree as undefined members, since nothing here passes through
 * `present`.
 */
export const protocolOf = (costs: Costs, writer: Writer): ResultTree => ({
  ...contractBlocks(writer),
  Legende: legend(writer),
  Protocol: remarks(costs, writer),
})
