/**
 * Stores the form of the contract page. Only what differs from what the page was shown is written: the rest may have been changed
 * in the app meanwhile, and a form that nobody has touched needs no right to write.
 */
import { randomUUID } from 'node:crypto'
import { isDeepStrictEqual } from 'node:util'
import { followRelativeValue } from '../../conditionReport/relativeValue.ts'
import { setOf } from '../../costRates/limits.ts'
import { Refusal, type Language } from '../../handler.ts'
import { sayIn, filled } from '../../language.ts'
import { changeContract, recalculateContract, type Contract } from '../../offlineService/contracts.ts'
import { contractsOfCase, startOfContract } from '../../contracts/startOfContract.ts'
import { canHaveDeductible, deductibleOf } from '../../contracts/deductible.ts'
import { nameExcess, nameKind, takeExcess } from '../../contracts/excess.ts'
import { followClaim } from '../../offlineService/followClaim.ts'
import { answerForOwner, dayOf } from '../../contracts/fromCase.ts'
import { calculationIn, caseOfContract, selectedContract } from '../../contracts/toCase.ts'
import { wearTermsOf } from '../../contracts/wearTerms.ts'
import { agreedOf } from '../../results/amounts.ts'
import { followTaxation } from '../../results/follow.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { countries, profileFor, profileOf } from '../../samples/profiles.ts'
import { changeOpenContract, contractOf, type WebCall } from '../call.ts'
import { changedElsewhere } from '../../refusals.ts'
import { furtherRoles, panelOf, prefixes, writePanel } from './addresses.ts'
import { deductibleFormOf, otherDeductiblesOf, writeDeductible } from './deductible.ts'
import { fields, isInsuredEvent } from './fields.ts'
import { UnreadableEntry, type Form, type Separators } from './kinds.ts'

interface ShownForm {
  /** The page sends it back: windows that share a conversation have not all seen the same. */
  formKey: string
  form: Form
  /** What the user knows to be stored, where that is written otherwise than in the page. */
  known?: Form
  /** What the page shows once another kind of cover is chosen. */
  otherDeductibles?: Record<string, Form>
  /** The page keeps its way to write numbers when its contract gets another country. */
  separators: Separators
}

const mostWindows = 10

const shownFormsIn = ({ store }: WebCall) => store.collection<{ forms: ShownForm[] }>('shownContractForms')

/** The latest first. */
const shownFormsOf = (call: WebCall): ShownForm[] => shownFormsIn(call).get(call.conversation.cid)?.forms ?? []

function remember(call: WebCall, shown: ShownForm): ShownForm {
  const others = shownFormsOf(call).filter(({ formKey }) => formKey !== shown.formKey)
  shownFormsIn(call).set(call.conversation.cid, { forms: [shown, ...others].slice(0, mostWindows) })
  return shown
}

/** For a window that is no longer known, the oldest form comes nearest to what it has seen. */
function shownFormFor(call: WebCall): ShownForm | undefined {
  const forms = shownFormsOf(call)
  return forms.find(({ formKey }) => formKey === call.parameters.get('formKey')) ?? forms.at(-1)
}

function formOf(
  contract: Contract,
  language: Language,
  separators = profileOf(contract).country.separators,
): ShownForm {
  const { iso } = profileOf(contract).country
  const panels = prefixes.flatMap((prefix) =>
    Object.entries(panelOf(contract, prefix, language)).map(([suffix, text]) => [prefix + suffix, text]),
  )
  const own = Object.entries(fields).map(([name, { read }]) => [name, read(contract, separators)])
  const form = {
    cboDataCountry: iso,
    ...Object.fromEntries([...own, ...panels]),
    ...deductibleFormOf(contract, separators, deductibleOf(contract)),
  }
  return { formKey: randomUUID(), form, separators }
}

/** The texts of all fields for a page that starts now. */
export function showForm(call: WebCall, contract: Contract): ShownForm {
  const otherDeductibles = otherDeductiblesOf(contract, caseOfContract(call.store, contract))
  return remember(call, { ...formOf(contract, call.language), otherDeductibles })
}

/** Positions were marked with the country's data, and a case has the country of its company. */
export const isVehicleIdentified = ({ caseId, positions }: Contract): boolean => caseId !== null || positions.length > 0

/** A browser sends nothing for these while nothing is chosen. Any other field is missing only when it is disabled. */
const choices = ['rbsCoverType', 'rbsTransferDeclarationExisting', 'cboInsurance', 'cboDamageType']

function postedForm({ parameters }: WebCall): Form {
  const posted: Form = Object.fromEntries([...parameters].map(([name, text]) => [name, text.replaceAll('\r\n', '\n')]))
  if ('rbInsuredEvent' in posted) for (const name of choices) posted[name] ??= ''
  for (const prefix of prefixes)
    if (`${prefix}txtZip` in posted) posted[`${prefix}cbPOBox`] = `${prefix}cbPOBox` in posted ? 'on' : ''
  const inUse = posted.fiContacts?.split(',') ?? []
  const unused = furtherRoles.filter((prefix) => !inUse.includes(prefix))
  return Object.fromEntries(
    Object.entries(posted).filter(([name]) => !unused.some((prefix) => name.startsWith(prefix))),
  )
}

function changeCountry({ store, language }: WebCall, contract: Contract, iso: string): void {
  if (!Object.hasOwn(countries, iso)) throw new UnreadableEntry(iso)
  if (iso === profileOf(contract).country.iso) return
  if (isVehicleIdentified(contract))
    throw new Refusal(
      409,
      sayIn(language)(
        'The contract has positions by now, so its country can no longer be changed',
        'Der Vorgang hat inzwischen Positionen, deshalb lässt sich sein Land nicht mehr ändern',
      ),
    )
  const start = startOfContract(store, {
    clientId: contract.clientId,
    profile: profileFor({ locale: { country: iso } }),
  })
  Object.assign(contract, setOf(start), start)
}

/** Wear is deducted under liability alone. Who takes it back, be it days later, gets the cover back that it has ended. */
function noteCoverBeforeWear({ insurance, order }: Contract, former: string | undefined): void {
  if (order?.hasWearCalculation && insurance.coverType === '0' && former !== '0') insurance.coverBeforeWear = former
  else delete insurance.coverBeforeWear
}

/** A rate is only agreed on for a car that there is, whatever was answered before. */
function noteRateOfCar({ insurance }: Contract, isAnswered: boolean): void {
  if (insurance.replacementCarPerDay && insurance.hasReplacementCar === false && !isAnswered)
    insurance.hasReplacementCar = true
}

function write(call: WebCall, contract: Contract, changed: Form, posted: Form, separators: Separators): void {
  if (changed.cboDataCountry !== undefined) changeCountry(call, contract, changed.cboDataCountry)
  // It stays one, also when what made it one is emptied below.
  if (isInsuredEvent(contract)) contract.insurance.isInsuredEvent = true
  const { coverType } = contract.insurance
  for (const [name, field] of Object.entries(fields))
    if (changed[name] !== undefined) field.write(contract, changed[name], separators)
  if (changed.rbWearCalculation !== undefined) noteCoverBeforeWear(contract, coverType)
  const record = caseOfContract(call.store, contract)
  // The case has one for each kind of cover, and what is typed here is that of the chosen one.
  if (record) takeExcess(contract.insurance, record)
  const deductibleFields = Object.keys(deductibleFormOf(contract, separators))
  if ([...deductibleFields, ...(record ? [] : ['rbInsuredEvent', 'rbsCoverType'])].some((name) => name in changed))
    writeDeductible(contract, posted, separators)
  for (const prefix of prefixes) {
    const now = panelOf(contract, prefix, call.language)
    const panel = Object.fromEntries(
      Object.keys(now).flatMap((suffix) => (prefix + suffix in changed ? [[suffix, changed[prefix + suffix]!]] : [])),
    )
    // An address that has no country yet would follow the contract into its new one.
    const country = posted[`${prefix}cboCountryClient`]
    if (changed.cboDataCountry !== undefined && country && country !== now.cboCountryClient)
      panel.cboCountryClient = country
    if (Object.keys(panel).length > 0) writePanel(contract, prefix, panel, call.language)
  }
  if (changed.txtReplacementCarPerDay !== undefined) noteRateOfCar(contract, changed.rbsReplacementCar !== undefined)
}

function refusalOf({ message }: UnreadableEntry, language: Language): Refusal {
  const entry = message.slice(0, 40)
  return new Refusal(
    400,
    filled(
      sayIn(language)(
        'Nothing was saved. Please correct the entry "{0}"',
        'Es wurde nichts gespeichert. Bitte korrigieren Sie die Eingabe „{0}“',
      ),
      entry,
    ),
  )
}

/** By the names of their fields. */
const isChoice = (name: string): boolean => /(cbo|cb|rbs?|rd)[A-Z]/.test(name)

function refuseReplacing(call: WebCall, shown: ShownForm, theirs: Form): never {
  // Once told, the user may replace it.
  remember(call, { ...shown, known: { ...shown.form, ...shown.known, ...theirs } })
  const entries = Object.entries(theirs).map(([name, text]) => (isChoice(name) ? null : text))
  throw new Refusal(409, changedElsewhere(entries, call.language))
}

/** The deductible and the vehicle's age count, and the total follows them at once. */
function followResult({ store }: WebCall, before: Contract, after: Contract): void {
  if (after.isResultObsolete && !before.isResultObsolete) recalculateContract(store, after.id)
}

/**
 * What one calculation says of the claim fills what the others of its case lack, and overwrites nothing. The kind of cover is its own: a broken
 * windscreen has another than an accident.
 */
function fillIn(own: Contract, { insurance, order }: Contract): void {
  const { hasAssignment, hasReplacementCar, replacementCarPerDay } = insurance
  own.insurance.hasAssignment ??= hasAssignment
  if (own.order?.hasWearCalculation === undefined) own.order = { ...own.order, ...wearTermsOf({ order }) }
  if (own.insurance.hasReplacementCar !== undefined || own.insurance.replacementCarPerDay !== undefined) return
  // Its currency is that of all agreed amounts.
  const isOtherCurrency = replacementCarPerDay !== undefined && own.order?.priceCurrency !== order?.priceCurrency
  if (isOtherCurrency && agreedOf(own) !== undefined) return
  if (isOtherCurrency) own.order = { ...own.order, priceCurrency: order?.priceCurrency }
  Object.assign(own.insurance, { hasReplacementCar, replacementCarPerDay })
}

/** The day of the loss is one for the whole case, and an excess one for all calculations of that cover. */
function passClaim(call: WebCall, before: Contract, after: Contract): void {
  const { store } = call
  const record = caseOfContract(store, after)
  if (!record || !isInsuredEvent(after) || isDeepStrictEqual(before.insurance, after.insurance)) return
  const { dateOfLoss, hasAssignment } = after.insurance
  const isOtherDay = dateOfLoss !== undefined && dateOfLoss !== before.insurance.dateOfLoss
  const others = contractsOfCase(store, record).filter(
    (own) => own.id !== after.id && own.insurance.isInsuredEvent !== false && calculationIn(record, own),
  )
  for (const other of others) {
    const changed = changeContract(store, other.id, (own) => {
      fillIn(own, after)
      if (isOtherDay) own.insurance.dateOfLoss = dateOfLoss
    })
    followResult(call, other, changed)
  }
  const changed = store.collection<CaseRecord>('case').update(record.id, (own) => {
    // The vehicle's age on that day counts for its values, too.
    if (isOtherDay && dateOfLoss !== dayOf(own.admin_data.claim_date))
      Object.assign(own.admin_data, { claim_date: dateOfLoss, claim_date_usertime: false })
    if (canHaveDeductible(after)) nameExcess(own, after.insurance)
    if (selectedContract(store, own)?.id !== after.id) return
    if (hasAssignment !== before.insurance.hasAssignment)
      own.result.vehicle.notice_of_assignment = hasAssignment ?? null
    nameKind(own, after.insurance.coverType)
  })!
  followClaim(store, record, changed)
  followTaxation(store, record, changed)
  followRelativeValue(store, record, changed)
}

/** Whether the owner deducts input tax decides what an insurer pays: the case's report tells it, and so do its other calculations. */
function passInputTax({ store }: WebCall, before: Contract, after: Contract): void {
  const [then, now] = [before.parties.owner, after.parties.owner]
  const record = caseOfContract(store, after)
  if (!record || !now || Boolean(now.deductsTax) === Boolean(then?.deductsTax)) return
  const changed = store.collection<CaseRecord>('case').update(record.id, (own) => answerForOwner(own, now.deductsTax))
  followClaim(store, record, changed!)
  followTaxation(store, record, changed!)
}

export function storeForm(call: WebCall): void {
  const before = contractOf(call)
  const window = shownFormFor(call) ?? formOf(before, call.language)
  const { form, known = form, otherDeductibles, separators } = window
  const posted = postedForm(call)
  const { rbsCoverType: cover = '' } = posted
  const shown = { ...form, ...(cover !== form.rbsCoverType && otherDeductibles?.[cover]) }
  const changed = Object.fromEntries(
    Object.entries(posted).filter(([name, text]) => Object.hasOwn(shown, name) && text !== shown[name]),
  )
  if (Object.keys(changed).length === 0) return
  const textsOf = (contract: Contract): Form => formOf(contract, call.language, separators).form
  const found = textsOf(before)
  let written: Form = {}
  const differing = (name: string): boolean => written[name] !== found[name]
  try {
    const after = changeOpenContract(call, (contract) => {
      write(call, contract, changed, posted, separators)
      written = textsOf(contract)
      const replaced = Object.entries(found).filter(([name, text]) => text !== known[name] && differing(name))
      if (replaced.length > 0) refuseReplacing(call, window, Object.fromEntries(replaced))
    })
    followResult(call, before, after)
    passClaim(call, before, after)
    passInputTax(call, before, after)
  } catch (error) {
    throw error instanceof UnreadableEntry ? refusalOf(error, call.language) : error
  }
  const own = Object.entries(written).filter(([name]) => differing(name) || name in changed)
  // The page may stay, and send its form again.
  remember(call, { ...window, form: { ...shown, ...changed }, known: { ...known, ...Object.fromEntries(own) } })
}
