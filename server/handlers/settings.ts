/*
 * Answers for what the screens offer to choose from or let a user arrange: option lists, offices,
 * people, paint methods and widgets. People and offices are narrowed to the client of the session
 * before anything else happens to them, and changes to an existing office pass through the same
 * narrowing. Widgets are kept by user, not by client. The option lists are put together in one
 * place, whether a request wants one or several.
 */
import { randomUUID } from 'node:crypto'
import { partsWithoutLevel } from '../calculation/paintLevels.ts'
import { addressOfOffice } from '../company.ts'
import { languageOf, ok, Refusal, type Call, type Handlers, type World, languageNamed } from '../handler.ts'
import { sayIn } from '../language.ts'
import { selectedContract } from '../results/amounts.ts'
import { paintMethodsIn } from '../samples/paintMethods.ts'
import { countries, optionLists, signingLanguages } from '../samples/settings.ts'
import { widgets, type ServerUser } from '../samples/users.ts'
import { hasDrawings } from '../vehicleCatalogue/searchTree.ts'
import { caseOf } from './cases/access.ts'

interface ListEntry {
  code: string
  value: string
  sortOrder: number
  claim_type_code?: string
}
interface Office {
  id: string
  clientId: string
  officeName?: string
}
/**
 * Apart from the id every field may be missing, since a widget can be made from whatever a request
 * sends.
 */
type StoredWidgets = { widgets: (Partial<(typeof widgets)[number]> & { id: string })[] }

const offices = ({ store }: World) => store.collection<Office>('office')

/** The users of a client; where assessors are asked for, only these. */
function people({ world, session }: Pick<Call, 'world' | 'session'>, onlyAssessors: boolean): ServerUser[] {
  const all = world.store.collection<ServerUser>('user').all()
  return all.filter((user) => user.clients.includes(session.clientId ?? '') && (!onlyAssessors || user.isAssessor))
}

const nameOf = ({ record }: ServerUser): string => `${record.firstName} ${record.lastName}`
const asEntries = (users: ServerUser[]): [string, string][] => users.map((user) => [user.id, nameOf(user)])

/** An option list in the language of the request's locale ("de_DE"); English for languages without texts of their own. */
function listOf(call: Call, id: string): ListEntry[] {
  // "de_DE" becomes "de"; without a locale it is English.
  const language = (call.query.locale ?? 'en').slice(0, 2)
  const names = (codes: string[], type: 'region' | 'language'): [string, string][] => {
    const display = new Intl.DisplayNames(language, { type })
    return codes.map((code) => [code, display.of(code) ?? code])
  }
  // These are functions so that just the requested list is worked out, and not the people and
  // countries along with it.
  const special: Record<string, () => [string, string][]> = {
    assessors_for_client: () => asEntries(people(call, true)),
    assignees_for_client: () => asEntries(people(call, false)),
    // Sorted by the name shown and by the rules of that language: in German "Österreich" stands
    // among the names with O and not after Z.
    countries: () => names(countries, 'region').toSorted((a, b) => a[1].localeCompare(b[1], language)),
    insign_languages: () => names(signingLanguages, 'language'),
  }
  // The special lists take precedence. An unknown id gives an empty list rather than a refusal, so
  // one such section does not spoil a request for several.
  const entries: (readonly [string, string])[] = Object.hasOwn(special, id)
    ? special[id]!()
    : (optionLists[id] ?? []).map(([code, english, german]) => [code, sayIn(languageNamed(language))(english, german)])
  // Numbers the entries from 0 in the order reached above, so a list must be sorted before this
  // step.
  return entries.map(([code, value], sortOrder) => ({
    code,
    value,
    sortOrder,
    ...(id === 'claim_types' && { claim_type_code: code }),
  }))
}

const officesOf = ({ world, session }: Call): Office[] =>
  offices(world)
    .all()
    .filter((office) => office.clientId === session.clientId)

/**
 * Searches the client's own offices, so the id of another client's office is answered with 404
 * like one that does not exist. Reading, replacing and deleting an office rely on this.
 */
function officeOf(call: Call): Office {
  const office = officesOf(call).find(({ id }) => id === call.query.id)
  if (!office) throw new Refusal(404, { resultCode: 'OfficeNotFound' })
  return office
}

/** From there the way to a customer is shown. */
const withAddress = ({ world }: Call, office: Office) => ({
  ...office,
  address: addressOfOffice(world.store, office.clientId, office.id),
})

/** Each with the painted parts of the case's calculation that it could only paint nearly as now. */
function paintMethods(call: Call) {
  // Without a selected contract all methods are still listed, with no parts named.
  const [language, contract] = [languageOf(call), selectedContract(call.world.store, caseOf(call))]
  return ok({
    content: paintMethodsIn(language).map((method) => ({
      ...method,
      parts_at_other_level: contract ? partsWithoutLevel(contract, method.code, language) : [],
    })),
  })
}

/** The manufacturer's paint data come with the drawings. */
function availablePaintMethods(call: Call) {
  // Missing data are no error here: the answer is still ok and carries the key of a message in its
  // content.
  const isKnown = hasDrawings(caseOf(call).vehicle_data)
  return ok({ content: isKnown ? {} : { message_key: 'case.edit.calculations.noManufacturerPaintData' } })
}

const userOptions = (call: Call) => ok({ content: people(call, false).map((u) => ({ code: u.id, value: nameOf(u) })) })

/** The user's own widgets; everybody starts with the same. */
const storedWidgets = ({ world, session }: Call): StoredWidgets =>
  world.store.collection<StoredWidgets>('widgets').get(session.userId) ?? structuredClone({ widgets })

/**
 * Reads the user's widgets, or the common start, and stores the changed list under his id. The
 * first change is thus what gives him a list of his own. Until then nothing is stored, and the
 * start is copied so that a change can't reach the other users.
 */
function storeWidgets(call: Call, change: (list: StoredWidgets['widgets']) => StoredWidgets['widgets']) {
  const list = change(storedWidgets(call).widgets)
  return call.world.store.collection<StoredWidgets>('widgets').set(call.session.userId, { widgets: list }).widgets
}

export const settingsHandlers: Handlers = {
  setting: {
    GET: ({ query }) => {
      if (query.id !== 'time_format') throw new Refusal(404, { resultCode: 'SettingNotFound' })
      return ok({ content: { id: 'time_format', value: 24 } })
    },
  },
  settings: {
    // Without an id it names the lists there are, but just those in optionLists; the ones worked
    // out in listOf appear there only if they have an entry too.
    GET: (call) =>
      call.query.id
        ? ok({ settingsDataList: listOf(call, call.query.id) })
        : Object.keys(optionLists).map((id) => ({ id })),
  },
  multisettings: {
    GET: (call) => {
      // Empty pieces are dropped: "countries,,fuel_type" asks for two lists, and a missing
      // parameter for none.
      const ids = (call.query.sections ?? '').split(',').filter(Boolean)
      return ok({ settingsDataMap: Object.fromEntries(ids.map((id) => [id, listOf(call, id)])) })
    },
  },
  offices: {
    // The address is looked up for a single office and left out of the list.
    GET: (call) =>
      call.query.id ? ok({ office: withAddress(call, officeOf(call)) }) : ok({ offices: officesOf(call) }),
    POST: ({ world, session, body }) => {
      // The id and the client come after the body, so a request can't choose them itself.
      const office = { ...(body as object), id: randomUUID(), clientId: session.clientId! }
      return ok({ office: offices(world).set(office.id, office) })
    },
    PUT: (call) => {
      const { id, clientId } = officeOf(call)
      // Replaces the office as a whole: a field that the body leaves out is gone afterwards. The
      // id and the client stay what they were.
      return ok({ office: offices(call.world).set(id, { ...(call.body as object), id, clientId }) })
    },
    DELETE: (call) => {
      // officeOf throws before anything is deleted if the office is not one of the client's.
      offices(call.world).delete(officeOf(call).id)
      return ok({})
    },
  },
  officeUsers: { GET: userOptions },
  caseOfficeUsers: { GET: userOptions },
  clientUsers: {
    POST: (call) => {
      const { filter } = call.body as { filter?: string }
      // Any other filter, or none, gives all users of the client.
      const users = people(call, filter === 'UsersWithRoleAssessor')
      return ok({ content: users.map((user) => ({ id: user.id, name: nameOf(user) })) })
    },
  },
  paintMethods: { GET: paintMethods },
  paintMethodsPhantom: { GET: paintMethods },
  lacquerMethods: { GET: availablePaintMethods },
  userWidgets: {
    GET: (call) => storedWidgets(call).widgets,
    // The new id comes last and wins over one in the body, so a widget sent twice becomes two.
    POST: (call) => storeWidgets(call, (list) => [...list, { ...(call.body as object), id: randomUUID() }]),
    PUT: (call) =>
      storeWidgets(call, (list) => {
        // There are two kinds of request: with an id it changes one widget and leaves the others,
        // without one the body is a list of places. An unknown id changes nothing.
        if (call.query.id)
          return list.map((widget) => (widget.id === call.query.id ? { ...widget, ...(call.body as object) } : widget))
        const places = new Map(
          (call.body as { id: string; position: number }[]).map((item) => [item.id, item.position]),
        )
        // A widget the request does not name keeps its place, or gets 0 if it had none. Equal
        // places keep their former order: with a, b and c at 0, 1 and 2, moving just c to 0 gives
        // a, c, b.
        const placed = list.map((widget) => ({ ...widget, position: places.get(widget.id) ?? widget.position ?? 0 }))
        return placed.toSorted((a, b) => a.position - b.position)
      }),
    // An unknown id is no error; the list stays as it was and is returned.
    DELETE: (call) => storeWidgets(call, (list) => list.filter(({ id }) => id !== call.query.id)),
  },
}
