/** The actions of the pages with the company's insurances and with its own data. */
import {
  companyRules,
  contactRules,
  follows,
  formsOfAddress,
  type CompanyRule,
} from '../../../www/zod/mervalo/administration/companyFormula.ts'
import { ratesIn } from '../../offlineService/contractRates.ts'
import { changeSetRates } from '../../costRates/keepingSets.ts'
import { listContracts } from '../../offlineService/contracts.ts'
import { insurances } from '../../samples/companies.ts'
import { jsonIn, onlyFor, untouchedIn, type Component, type WebCall } from '../call.ts'
import { changeCompany, companyOf, homeSetOf } from '../company.ts'
import { refusal } from '../../refusals.ts'

export const adminPage: Component = onlyFor('assessor', {
  setSendToGDVState(call) {
    const ticked = jsonIn<unknown>(call, 'data')
    if (!Array.isArray(ticked)) throw refusal('unreadable', call.language)
    const [untouched, { sendsToGdv }] = [untouchedIn(call), companyOf(call)]
    // An insurance that the user didn't touch keeps its stored state. With 3 and 5 stored, 3 and 7
    // ticked and 5 untouched, the result is 3, 5 and 7, although 5 came without a tick.
    const sends = (lnr: number): boolean =>
      untouched.has(String(lnr)) ? sendsToGdv.includes(lnr) : ticked.includes(String(lnr))
    // Filtering the known insurances drops any other number that was sent.
    changeCompany(call, { sendsToGdv: insurances.map(({ lnr }) => lnr).filter(sends) })
    return {}
  },
})

/**
 * A missing field counts as '', and its rule decides whether that will do. The first text that
 * breaks its rule refuses the whole form.
 */
function fieldsIn<Name extends string>(call: WebCall, rules: Record<Name, CompanyRule>): Record<Name, string> {
  const fields = Object.entries<CompanyRule>(rules).map(([name, rule]) => {
    const text = (call.parameters.get(name) ?? '').trim()
    if (!follows(text, rule)) throw refusal('unreadable', call.language)
    return [name, text]
  })
  return Object.fromEntries(fields) as Record<Name, string>
}

export const companyDataPage: Component = onlyFor('assessor', {
  saveCompanyData(call) {
    // Fields and rates are both read before anything is stored, so a refusal of either leaves the
    // company as it was.
    const fields = fieldsIn(call, companyRules)
    const { CalculationFactor } = ratesIn(call.parameters.get('factors'), call.language)
    // The lacquer method has no field here.
    const untouched = untouchedIn(call).add('selectedLacquerMethod')
    // Leaves out what the user didn't touch, so that the stored values stay in force for it.
    const touchedOf = <Entries extends object>(entries: Entries): Partial<Entries> =>
      Object.fromEntries(Object.entries(entries).filter(([name]) => !untouched.has(name))) as Partial<Entries>
    // Without a home set only the fields are stored.
    const set = homeSetOf(call)
    if (set) changeSetRates(call, set, { CalculationFactor: touchedOf(CalculationFactor ?? {}) })
    changeCompany(call, { fields: { ...companyOf(call).fields, ...touchedOf(fields) } })
    return {}
  },

  saveContact(call) {
    const { contacts, lastContactId } = companyOf(call)
    // A missing or empty id gives 0, which stands for a new contact.
    const [id, anrede] = [Number(call.parameters.get('id')), call.parameters.get('anrede') ?? '']
    if (!formsOfAddress.includes(anrede)) throw refusal('unreadable', call.language)
    if (id && !contacts.some((stored) => stored.id === id)) throw refusal('unknownItem', call.language)
    const contact = { id: id || lastContactId + 1, anrede, ...fieldsIn(call, contactRules) }
    const changed = id ? contacts.map((stored) => (stored.id === id ? contact : stored)) : [...contacts, contact]
    // The highest id ever given is kept apart from the list, and changing an older contact doesn't
    // lower it. After contact 3 of 3 is deleted, the next one gets 4, so a contract that names 3
    // never points to somebody else.
    return changeCompany(call, { contacts: changed, lastContactId: Math.max(lastContactId, contact.id) }).contacts
  },

  // Takes the contact off the list, but keeps it among the former ones if a contract of the
  // company still names it. An unknown id changes nothing.
  deleteContact(call) {
    const { contacts, formerContacts = [] } = companyOf(call)
    const deleted = contacts.filter(({ id }) => String(id) === call.parameters.get('id'))
    const contracts = listContracts(call.store, call.conversation.clientId)
    // The order holds the contact's id as text, hence `String`; a contract without an order names
    // nobody.
    const named = deleted.filter(({ id }) => contracts.some(({ order }) => order?.contactPerson === String(id)))
    return changeCompany(call, {
      contacts: contacts.filter((contact) => !deleted.includes(contact)),
      formerContacts: [...formerContacts, ...named],
    }).contacts
  },
})
