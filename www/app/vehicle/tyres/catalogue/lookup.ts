/*
 * Offers suggestions from the tyre catalogue for an axle and keeps the axle and the server in step
 * when its tyre changes. A tyre from the search dialog goes through tirePopulateDetails, which
 * fills the active axle and stores it with tireSaveTitle. That sends either a catalogue id or an
 * own title and merges the answer into the axle. Typing over a catalogue tyre calls
 * tireClearTitle, which drops it on the screen at once and on the server in the background.
 */
import type { AxleKind } from '../../../case/caseService/vehicle.ts'
import { entriesSent } from '../../../fields/useSaving.ts'
import type { StatusEnvelope } from '../../../shell/types.ts'
import { axleFieldOperations, patchAxle, shownAxle, titleOf, withDroppedTyre } from '../records.ts'
import type { Axle, LookupOperations, TyreNeeds, Tyres } from '../types.ts'

const mostSuggestions = 10
const seasons = ['vehicle.tyres.type.summer', 'vehicle.tyres.type.winter', 'vehicle.tyres.type.allSeason']

/** What the server may change on an axle when it gets another tyre. */
const followingMembers = [
  'dimension',
  'manufacturer',
  'manufacturer_code',
  'price',
  'price_calculated',
  'tire_type',
  'tire_id',
  'tread_depth_left_inner',
  'tread_depth_left_outer',
  'tread_depth_right_inner',
  'tread_depth_right_outer',
  'retread',
  'twins',
] as const

/**
 * Suggestions are only a help, so a failed request is logged and gives an empty list.
 */
async function entriesOf<Entry>(request: Promise<StatusEnvelope<Entry[]>>): Promise<Entry[]> {
  try {
    return (await request).data ?? []
  } catch (failure) {
    console.warn('No suggestions', failure)
    return []
  }
}

/**
 * The id comes first because a tyre taken from the dialog has a plain text as title, which would
 * otherwise be stored as an own one. An empty text counts and clears the title; an axle that never
 * had a title gives nothing to store.
 */
function storedTitle({ id, title }: Axle): [field: string, value: unknown] | undefined {
  if (id) return ['tire_id', id]
  if (typeof title === 'string') return ['tire_title', title]
  return title ? ['tire_id', title.value] : undefined
}

export function lookupOperations(tyres: Tyres, needs: TyreNeeds): LookupOperations {
  const { caseEditService, i18nService, messageService, state } = needs.services
  const axleAt = (kind: AxleKind, position: number): Axle | undefined => tyres.tiresData[kind]?.[position]
  // Narrows the suggestions to what the axle already has. Missing members stay undefined.
  function filterOf(kind: AxleKind, position: number) {
    const { dimension, manufacturer } = axleAt(kind, position) ?? {}
    return { dimension, manufacturer }
  }

  return {
    async tireShowSearchDialog(axleType, axleIndex) {
      if (!state.online)
        return messageService.success(
          'case.edit.vehicleData.tires.TireSearchNotAvailableOfflineMessage.Title',
          'case.edit.vehicleData.tires.TireSearchNotAvailableOfflineMessage.Text',
        )
      tyres.activeAxle = { type: axleType, index: axleIndex }
      const scope = {
        tiresData: tyres.tiresData,
        // A load that ends while the dialog is open makes the first axle the active one.
        tirePopulateDetails: ((kind, tyre) => {
          tyres.activeAxle = { type: axleType, index: axleIndex }
          return tyres.tirePopulateDetails(kind, tyre)
        }) satisfies Tyres['tirePopulateDetails'],
      }
      await messageService.tireSearchDialog({
        title: 'case.edit.vehicleData.tires.LipkoDatabase',
        scope,
        axleType,
        axleIndex,
      })
    },

    tireGetSuggestionsForDimensions: async (kind, position) =>
      (await entriesOf(caseEditService.getLipkoTireDimensions(filterOf(kind, position)))).slice(0, mostSuggestions),

    tireGetSuggestionsForManufacturer: (kind, position) =>
      entriesOf(caseEditService.getLipkoTireManufacturers(filterOf(kind, position))),

    async tireGetSuggestionsForTitle(kind, position) {
      const axle = axleAt(kind, position)
      const found = await entriesOf(
        caseEditService.getLipkoTires({ tire: axle && titleOf(axle), ...filterOf(kind, position) }),
      )
      return found.slice(0, mostSuggestions).map(({ id, description }) => ({ value: id, label: description }))
    },

    tireGetSuggestionsForType: (text) =>
      seasons
        .map((key) => i18nService.translate(key))
        .filter((name) => name.toLowerCase().includes(text.toLowerCase())),

    async tireSaveTitle(kind, position) {
      const axle = axleAt(kind, position)
      const stored = axle && storedTitle(axle)
      if (!stored) return true
      const [field, value] = stored
      // A catalogue tyre is about to be stored in place of the dropped one, so the drop need not
      // be repeated.
      if (field === 'tire_id') withDroppedTyre.delete(axle)
      // The state before the request. A member that still equals it afterwards has not been edited
      // meanwhile.
      const sent = { ...axle }
      const answer = await patchAxle(needs, kind, axle.axle_number, axleFieldOperations(field, value))
      if (!answer) return false

      // The title as it was sent, even if the user has typed on since.
      axle.tire_title = titleOf(sent)
      const { content } = answer
      // A device without connection answers with nothing.
      if (!content && value !== '') return true
      const current = axleAt(kind, position)
      // A load that was under way has brought the axle from before this edit.
      if (content && current && current !== axle) Object.assign(current, shownAxle(content, needs.manufacturers()))
      const isAsSent = (member: keyof Axle): boolean => axle[member] === sent[member]
      // For an emptied title: a calculated price goes with the tyre, while a typed one, say 80,
      // stays.
      const removed = sent.price_calculated
        ? (['price', 'price_calculated', 'tire_id'] as const)
        : (['tire_id'] as const)
      const members = value === '' ? removed : followingMembers
      // What the user has entered meanwhile is newer than the answer.
      const isSameTyre = (['title', 'dimension', 'manufacturer'] as const).every(isAsSent)
      // If the left outer depth was empty when sent and is 3 now, it stays 3; an untouched right
      // one takes the 5 of the answer.
      for (const member of members.filter(isAsSent))
        Object.assign(axle, { [member]: value === '' ? undefined : content?.[member] })
      // A maker that the server knows by its code only keeps its name.
      if (axle.manufacturer_code) axle.manufacturer ??= sent.manufacturer
      // Another title, size or maker typed during the save no longer fits the tyre just stored, so
      // that tyre is dropped again.
      if (isSameTyre) void tyres.toggleTireDetails(kind, position, value !== '')
      else tyres.tireClearTitle(kind, position, true)
      return true
    },

    tireClearTitle(kind, position, hidesDetails = false) {
      const axle = axleAt(kind, position)
      if (!axle) return
      // Asked before the deletion. Later keys find no tire_id and end below without a further
      // request.
      const hadTyre = Boolean(axle.tire_id)
      // With the id left in place, storedTitle would send the old tyre again instead of the typed
      // title.
      delete axle.id
      delete axle.tire_id
      delete tyres.lipkoTireDetails[kind][position]
      if (hidesDetails) void tyres.toggleTireDetails(kind, position, false)
      if (!hadTyre) return
      // Its price is not that of another tyre.
      if (axle.price_calculated) Object.assign(axle, { price: undefined, price_calculated: undefined })
      // Marked until a catalogue tyre is stored again, as the request below may be lost.
      withDroppedTyre.add(axle)
      // The user is in the middle of a word. The save of his field repeats this, and tells him if it fails.
      tyres.saveAxleField(kind, position + 1, 'tire_id', null).catch(console.warn)
    },

    async tirePopulateDetails(kind, { id, description, dimension, manufacturer, price }) {
      // Read before the wait, during which a load can make another axle active.
      const position = tyres.activeAxle.index ?? 0
      await entriesSent()
      // Looked up after the wait, since a load may have brought new axles by then.
      const [list, before] = [tyres.tiresData[kind], axleAt(kind, position)]
      if (!list || !before) return false
      // A new object, so that the axle before stays untouched and can be put back. The id makes
      // tireSaveTitle send a tire_id although the title is a text.
      list[position] = {
        ...before,
        id,
        tire_id: id,
        title: description,
        tire_title: description,
        dimension,
        manufacturer,
        price,
      }
      // Details of the tyre before would count as loaded and be shown for the new one.
      delete tyres.lipkoTireDetails[kind][position]
      let isStored = false
      try {
        isStored = await tyres.tireSaveTitle(kind, position)
        return isStored
      } finally {
        // Holds for a refusal, which gives false, and for a request that throws.
        if (!isStored) list[position] = before
      }
    },
  }
}
