/** What the user enters for an offer. */
import { sayIn } from '../../language.ts'
import { marketIds, shortKeyOf } from '../../../www/app/salvage/marketsFormula.ts'
import { languageOf, ok, Refusal, type Call, type Handlers } from '../../handler.ts'
import type { CaseRecord } from '../../samples/caseRecord.ts'
import { optionLists } from '../../samples/settings.ts'
import { caseOf } from '../cases/access.ts'
import { applyEdits, type Edit } from '../cases/edits.ts'
import { isDeclaration, templateOf } from '../distribution/templates.ts'
import { defaultMail } from './mailTexts.ts'
import { goOnWithRequests } from './running.ts'
import { bidsIn, hold, mailMembers } from '../../results/bids.ts'
import { changeSalvage, countryOf, flagsOf, marketIdIn, marketOf, refused, salvageOf, withoutNulls } from './salvage.ts'

/**
 * A member that is missing here can't be changed through patchSalvage. The last entry yields one
 * name ending in _selected for each market.
 */
const editable = [
  ...['valid_until', 'valid_for_hours', 'location_country', 'location_postalcode', 'damage_description', 'comment'],
  ...[
    'cv_foreign_registration_date',
    'cv_registration_expire_date',
    'cv_gear_type_value',
    'cv_vat_type',
    'cv_vat_rate',
  ],
  ...['insurance', 'bids_selected', ...marketIds.map((id) => `${shortKeyOf[id]}_selected`)],
]

/** The values that the request's edits set, with null for a removal. States, numbers and bids are the server's own. */
function editedIn({ body }: Call, members: readonly string[]): Record<string, unknown> {
  // The edits go to an empty object first, so the record is still untouched while they are
  // checked. One name that isn't allowed refuses the request as a whole.
  const edited = applyEdits({}, body as Edit[])
  if (Object.keys(edited).some((name) => !members.includes(name))) throw new Refusal(400, { message: 'No such field' })
  return edited
}

function patchSalvage(call: Call, record: CaseRecord) {
  const edited = editedIn(call, editable)
  // A null takes the selection back and needs no bid to exist.
  if (edited.bids_selected && !bidsIn(record).some(({ id }) => id === edited.bids_selected))
    throw refused(call, 'This bid does not exist any more.', 'Dieses Gebot gibt es nicht mehr.')
  Object.assign(record.salvage, edited)
  // Worked out after the assignment, so that countryOf is given the record with its new postcode.
  // Without an edited postcode this is false, and spreading it adds nothing.
  const country = 'location_postalcode' in edited && countryOf(call.world.store, record, languageOf(call))
  // Later spreads win: a country that the user sent himself overrides the derived one, and the
  // flags override both. Removed members are left out of the answer.
  const content = { ...(country && { location_country: country }), ...withoutNulls(edited), ...flagsOf(record) }
  return ok({ content })
}

function patchMarket(call: Call, record: CaseRecord) {
  const id = marketIdIn(call.parameters.marketId)
  // Only the regional market takes mail members; for the others, a request that sends one is
  // refused by editedIn.
  const edited = editedIn(call, id === 'regional' ? ['selected', ...mailMembers] : ['selected'])
  const letter = templateOf(edited.template_code)
  // An unknown code has no letter, so its category is undefined and it is refused like a letter of
  // another category. Edits without a code skip this check.
  if (edited.template_code && (letter?.category !== 'CORRESPONDENCE' || isDeclaration(letter)))
    throw refused(call, 'This letter does not exist.', 'Dieses Schreiben gibt es nicht.')
  // A subject that was left as proposed names the vehicle, and must go with it when it is corrected.
  const isProposed = edited.mail_subject === defaultMail(record, languageOf(call)).mail_subject
  // Holding null keeps the proposal from being fixed as the user's own text, while the answer
  // still returns the subject as it was sent. If no subject was sent, isProposed is false and the
  // edits are held as they are.
  hold(record, id, isProposed ? { ...edited, mail_subject: null } : edited)
  return ok({ content: edited })
}

export const salvageEntryHandlers: Handlers = {
  caseSalvage: {
    GET(call) {
      const record = caseOf(call)
      goOnWithRequests(call, record.id)
      return ok({ content: salvageOf(call.world.store, record, languageOf(call)) })
    },
    PATCH: (call) => changeSalvage(call, (record) => patchSalvage(call, record)),
  },
  caseSalvageMarkets: {
    GET(call) {
      const [record, { marketId }] = [caseOf(call), call.parameters]
      const market = (id: string) => marketOf(record, marketIdIn(id), languageOf(call))
      // With a market in the path the content is one object, otherwise a list in the order of
      // marketIds.
      return ok({ content: marketId ? market(marketId) : marketIds.map(market) })
    },
    PATCH: (call) => changeSalvage(call, (record) => patchMarket(call, record)),
  },
  caseSalvageBuyerGroups: {
    GET: (call) =>
      ok({
        content: optionLists.salvage_buyer_groups!.map(([code, english, german]) => ({
          code,
          value: sayIn(languageOf(call))(english, german),
        })),
      }),
  },
}
