/*
 * Serves the repair manuals: the notice shown before them, a search that yields a folder tree, and
 * the pages themselves. A search narrows the manuals by the contract's equipment and the requested
 * filter, then groups the hits into one folder per construction group. Opening a manual also
 * records the way to it in the conversation, so that a manual reached through a link can list
 * those read before it. A manual opened from the tree starts that way afresh, while one opened by
 * reference continues it.
 */
import { addressOfManual } from '../../../www/zod/mervalo/repairManuals/linkFormula.ts'
import type { Disclaimer, ManualNode, SearchReply } from '../../../www/zod/mervalo/repairManuals/records.ts'
import type { Language } from '../../handler.ts'
import { sayIn, textIn, writtenIn } from '../../language.ts'
import { carGroups } from '../../sampleCar/groups.ts'
import { contractOf, type Component, type WebCall } from '../call.ts'
import { conversationsIn } from '../conversations.ts'
import { documentOfManual } from '../manuals/documents.ts'
import { findManual, initialManual, manuals, sampleNote, synonyms, type Manual } from '../manuals/samples.ts'
import { changeSettings, settingsOf } from '../../offlineService/userSettings.ts'

/**
 * Equipment is tested first, so a manual for a variant the car lacks stays out under either filter
 * unless allVariants is 'true'. Any filter value other than 'dvns' or 'constructionGroup' lets the
 * remaining manuals through.
 */
function found(call: WebCall): Manual[] {
  const { parameters } = call
  const { equipment } = contractOf(call)
  const filter = parameters.get('filter')
  const parts = parameters.getAll('dvns[]').map(Number)
  return manuals.filter(({ av, group, dvns = [] }) => {
    if (av && !equipment.includes(av) && parameters.get('allVariants') !== 'true') return false
    if (filter === 'dvns') return dvns.some((dvn) => parts.includes(dvn))
    return filter !== 'constructionGroup' || group === Number(parameters.get('constructionGroupId'))
  })
}

function folderName(key: number | undefined, language: Language): string {
  // The defaults cover both a manual without a group and a key that carGroups does not hold, so
  // every folder has a name.
  const { english = 'General', german = 'Allgemeines' } = carGroups.find((group) => group.key === key) ?? {}
  return sayIn(language)(english, german)
}

function treeOf(hits: Manual[], language: Language): ManualNode | null {
  const folders = [...new Set(hits.map(({ group }) => group))].map((key): ManualNode => ({
    text: folderName(key, language),
    type: 'FOLDER',
    children: hits
      .filter(({ group }) => group === key)
      .map(({ id, title }) => ({ text: textIn(language, title), type: 'FILE', identifier: id })),
  }))
  // No hits give null, which readManuals serializes as the text 'null', and not a root folder
  // without children.
  return folders.length > 0 ? { text: '', type: 'FOLDER', children: folders } : null
}

/** `before` are the manuals by whose links the reader has come; going back to one of them shortens the way. */
async function open(call: WebCall, manual: Manual | undefined, before: string[]): Promise<object> {
  const { store, conversation, language } = call
  contractOf(call)
  if (!manual) return {}
  // With a, b and c before it, opening b again cuts the way to a, and a, b is stored. Without the
  // cut, b would appear among its own previous references.
  const way = before.includes(manual.id) ? before.slice(0, before.indexOf(manual.id)) : before
  conversationsIn(store).update(conversation.cid, (stored) => (stored.manualsRead = [...way, manual.id]))
  // The latest manual comes first. The lookup relies on the ids in the way still being found,
  // since a missing one would fail on its title.
  const references = way.toReversed().map((id) => [id, [manual.id, textIn(language, findManual(id)!.title)]])
  return {
    ...(await documentOfManual(manual, writtenIn(language))),
    previousReferences: Object.fromEntries(references),
  }
}

export const repairManuals: Component = {
  showDisclaimer(call): Disclaimer {
    const say = sayIn(call.language)
    const duty = say(
      'Manuals are meant for trained staff. Whoever repairs a vehicle answers for the work.',
      'Die Anleitungen richten sich an Fachkräfte. Wer ein Fahrzeug repariert, haftet für die Arbeit.',
    )
    return {
      show: !settingsOf(call).hasAcceptedManuals,
      title: say('Terms of use of the repair manuals', 'Nutzungsbedingungen der Reparaturanleitungen'),
      content: `<p>${duty}</p><p><b>${textIn(call.language, sampleNote)}</b></p>`,
    }
  },

  registerAgreement: (call) => changeSettings(call, { hasAcceptedManuals: call.parameters.get('accepted') === 'true' }),

  readManuals(call): SearchReply {
    const { parameters, language } = call
    const hits = found(call)
    // Only a search by parts uses the keyword. 'Door' with the hits A and B becomes the single
    // term 'Door#A#B', placed before the synonyms.
    const keyword = parameters.get('filter') === 'dvns' && parameters.get('keyword')
    // The page searches the tree for the part's name, which a title need not hold.
    const ofPart = keyword ? [[keyword, ...hits.map(({ title }) => textIn(language, title))].join('#')] : []
    return {
      fileTree: JSON.stringify(treeOf(hits, language)),
      listOfSearchTerms: [...ofPart, ...synonyms[writtenIn(language)]],
      initialPage: initialManual,
    }
  },

  getManual: (call) => open(call, findManual(call.parameters.get('identifier')), []),

  getManualAsReference(call) {
    // The link carries the manual's whole address; taking away the address made with an empty id
    // leaves the id to look up.
    const reference = call.parameters.get('ref_identifier')?.replace(addressOfManual(''), '')
    return open(call, findManual(reference), call.conversation.manualsRead ?? [])
  },

  // A real library counts what is read.
  documentContentReceived: () => ({}),
}
