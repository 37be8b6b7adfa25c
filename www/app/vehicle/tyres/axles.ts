/*
 * Builds the operations that read, save, copy, count, remove and clear the axles of a case. They
 * share the state in `tyres`, where each kind has a list indexed by axle number minus 1, and they
 * call one another through `tyres`, so it must carry them before one is used. Records from the
 * server pass through `show`, which replaces the objects on the screen; after an `await`, an axle
 * therefore has to be looked up again. Typed values that have not reached the server are stored by
 * axle number and must follow each renumbering.
 */
import type { AxleKind, AxleRecord } from '../../case/caseService/vehicle.ts'
import type { AnswerNotice } from '../../dialogs/modalDialogCtrl.ts'
import { Panel } from '../../entities/panel.ts'
import { forgetEntries, forgetEntriesOf, moveEntries, placesWithEntries } from '../../fields/keptEntries.ts'
import { caseFieldOperations } from '../tab/saving.ts'
import {
  axleFieldOperations,
  contentOf,
  hasEntries,
  patchAxle,
  perKind,
  shownAxle,
  withDroppedTyre,
} from './records.ts'
import type { AxleOperations, TyreNeeds, Tyres } from './types.ts'

/** Vehicle types: lorry and bus. */
const typesWithTwins = [4, 5]
/** The tap that left a field has landed by then, so that the detail panel moves nothing from under the finger. */
const beforeToggle = 600

export function axleOperations(tyres: Tyres, needs: TyreNeeds): AxleOperations {
  const { services, case2 } = needs
  const { caseService, messageService } = services
  const vehicle = () => case2.data.vehicle_data
  const axleCount = (): number => tyres.tiresData.mounted?.length ?? 0

  /** Puts records of the server in the place of those on the screen. */
  function show(records: AxleRecord[]): void {
    // Axles that the answer leaves out stay as they are. A record with axle number 3 goes to
    // position 2; its panel starts closed and its former details are dropped, as they may belong
    // to another tyre.
    for (const record of records) {
      const [kind, position] = [record.kind, record.axle_number - 1]
      const list = (tyres.tiresData[kind] ??= [])
      list[position] = shownAxle(record, needs.manufacturers())
      tyres.tireDetailsShow[kind][position] = new Panel(false)
      delete tyres.lipkoTireDetails[kind][position]
    }
  }

  function followWithDetails(kind: AxleKind, opens: boolean): void {
    const { index } = tyres.activeAxle
    if (!needs.isShown() || index === null || !tyres.tiresData[kind]?.[index]?.tire_id) return
    // The page is checked once more after the wait, since the user may have left it meanwhile.
    setTimeout(() => needs.isShown() && void tyres.toggleTireDetails(kind, index, opens), beforeToggle)
  }

  const stored = services.storage.getStorage()

  /** Where something was typed for axles behind the last that has not reached the server. */
  const unsavedBehind = (last: number): string[] =>
    placesWithEntries(stored).filter((place) => {
      // A place ending in `|axle/mounted/3` gives the kind `mounted` and the number 3. Places of
      // other cases give neither and fall out, as does a kind such as `spare`.
      const [kind, number] = place.split(`/${case2.getId()}|axle/`)[1]?.split('/') ?? []
      return (kind === 'mounted' || kind === 'unmounted') && Number(number) > last
    })

  /** What was typed and has not reached the server stays with its axle. */
  function moveUpEntries(removed: number, last: number): void {
    const caseId = case2.getId()
    // Both kinds move, since a removal renumbers the two together. The loop must go upwards so
    // that each number is free before the next entry arrives: with axle 1 of 3 removed, 2 goes to
    // 1, then 3 to 2.
    for (const kind of ['mounted', 'unmounted']) {
      forgetEntriesOf(stored, caseId, 'axle', kind, String(removed))
      for (let number = removed + 1; number <= last; number++)
        moveEntries(stored, caseId, `axle/${kind}/${number}`, `axle/${kind}/${number - 1}`)
    }
  }

  // Anything but `USER_OK` counts as a refusal.
  const confirm = async (
    title: string,
    text: string,
    events: Record<'ok' | 'cancel', AnswerNotice>,
  ): Promise<boolean> => (await messageService.confirmDelete({ title, text, events })) === 'USER_OK'

  return {
    async getAxles() {
      tyres.hasLoadFailed = false
      try {
        const content = contentOf(await caseService.getAxles(case2.getId())) ?? {}
        // Done only after the answer is there, so a failed read leaves the former lists on the
        // screen.
        Object.assign(tyres, { tiresData: {}, tireDetailsShow: perKind(), lipkoTireDetails: perKind() })
        show(Object.values(content).flat())
        tyres.dataLoaded = true
        tyres.setActiveAxle('mounted')
      } catch (failure) {
        console.warn('The axles could not be read', failure)
        // The failure is not thrown, so callers have to look at this flag.
        tyres.hasLoadFailed = true
      }
    },

    async saveAxleField(kind, axleNumber, field, value, { isSelect, isFlat } = {}) {
      const current = () => tyres.tiresData[kind]?.[axleNumber - 1]
      const edited = current()
      const operations = axleFieldOperations(field, value, isSelect, isFlat)
      // With its code, the former maker would be back after the next load.
      const dropsCode = field === 'manufacturer' && isSelect === undefined && Boolean(edited?.manufacturer_code)
      if (dropsCode) operations.push({ op: 'remove', path: 'manufacturer_code' })
      // The mark is deleted only after the server has accepted the patch. A refused or unanswered
      // edit leaves it, and the next one sends the removal again.
      if (edited && withDroppedTyre.has(edited) && field !== 'tire_id')
        operations.push({ op: 'remove', path: 'tire_id' })
      if (!(await patchAxle(needs, kind, axleNumber, operations))) return false

      if (edited) withDroppedTyre.delete(edited)
      const axle = current()
      if (!axle) return true
      // A load or a copy that was under way has brought the value from before this edit.
      if (axle !== edited && isSelect === undefined && field !== 'tire_id') Object.assign(axle, { [field]: value })
      if (dropsCode) delete axle.manufacturer_code
      if (field === 'price') axle.price_calculated = false
      else if (field !== 'tire_id') followWithDetails(kind, Boolean(value))
      return true
    },

    async mayChangeAxlesCount(count) {
      const { mounted = [], unmounted = [] } = tyres.tiresData
      if (count === '') return true
      // With four axles and a count of 2, these are positions 2 and 3 of both kinds; the question
      // then names axle 3 as the first to go.
      const dropped = [...mounted.slice(count), ...unmounted.slice(count)]
      if (!dropped.some(hasEntries) && unsavedBehind(count).length === 0) return true
      const text = services.i18nService.translate('vehicle.tyres.fewerAxles.Text', { first: count + 1 })
      const buttons = { ok: { text: 'common.Delete', danger: true } }
      return (await messageService.confirm('vehicle.tyres.fewerAxles.Title', text, { buttons })) === 'USER_OK'
    },

    async changeAxlesCountTotal(count) {
      // Must be read before `getAxles` replaces the lists, because it marks where the new axles
      // begin.
      const before = axleCount()
      const operations = caseFieldOperations('vehicle_data/vehicle_number_of_axles_total', count)
      const answer = await caseService.patch(case2.getId(), operations)
      if (answer.responseStatus !== 200) {
        void messageService.error(
          'case.participants.errors.SaveField.Title',
          'case.participants.errors.SaveField.Text',
          answer,
        )
        return false
      }
      await tyres.getAxles()
      // A later axle of the same number would take them for its own.
      if (typeof count === 'number') for (const place of unsavedBehind(count)) forgetEntries(stored, place)
      // From two axles to four, this visits positions 2 and 3. A lower or equal count visits none.
      for (let position = before; position < axleCount(); position++) await tyres.tireTwins(position)
      return true
    },

    async addAxleRow() {
      const count = axleCount() + 1
      if (!(await tyres.changeAxlesCountTotal(count))) return
      // `getAxles` renews the lists but not this total.
      vehicle().vehicle_number_of_axles_total = count
      tyres.setActiveAxle('mounted', count - 1)
    },

    async removeAxleRow(kind, position) {
      const events = { ok: 'confirm-delete-axle:ok', cancel: 'NOP' } as const
      if (
        !(await confirm(
          'case.edit.vehicleData.tires.DeleteAxlesTitle',
          'case.edit.vehicleData.tires.DeleteAxlesText',
          events,
        ))
      )
        return
      const before = axleCount()
      const removal = caseService.deleteAxle(case2.getId(), kind, position + 1).then(contentOf)
      // Waits for the end without judging it. `removal` itself still rejects, so the failure can
      // be raised below if the new read does not show that the axle is gone.
      await removal.catch(() => {})
      await tyres.getAxles()
      if (!tyres.hasLoadFailed) vehicle().vehicle_number_of_axles_total = axleCount()
      // Also without an answer it may be gone. Told to try again, the user would remove the next one.
      if (tyres.hasLoadFailed || axleCount() >= before) await removal
      // Reached when the removal was confirmed or the lists have become shorter. Otherwise the
      // rejection has ended the method, and the entries keep their numbers.
      moveUpEntries(position + 1, before)
    },

    async tireTwins(position) {
      if (position < 2 || !typesWithTwins.includes(Number(vehicle().vehicle_type_code))) return
      for (const kind of ['mounted', 'unmounted'] as const) {
        const axle = tyres.tiresData[kind]?.[position]
        // A switch already set either way is left alone, and so is an axle with entries.
        if (!axle || typeof axle.twins === 'boolean' || hasEntries(axle)) continue
        // The axle itself is there, and its switch tells when this has failed.
        const isStored = await tyres.saveAxleField(kind, position + 1, 'twins', true).catch(console.warn)
        if (isStored) axle.twins = true
      }
    },

    setActiveAxle(kind, position) {
      // A missing position falls back to the first axle, or to `null` where the kind has none.
      tyres.activeAxle = { type: kind, index: position || (tyres.tiresData[kind]?.length ? 0 : null) }
      void tyres.toggleTireDetails(kind, position, true)
    },

    async tireCopy(kind, position) {
      const copies = contentOf(await caseService.copyAxleFields(case2.getId(), kind, position + 1)) ?? []
      show(copies)
      const details = tyres.lipkoTireDetails[kind][position]
      if (!details) return
      // `show` has just closed the panels of the copies and dropped their details, so both are
      // restored here, with a separate object for each axle.
      for (const { axle_number } of copies) {
        tyres.lipkoTireDetails[kind][axle_number - 1] = { ...details }
        tyres.tireDetailsShow[kind][axle_number - 1]?.openPanel()
      }
    },

    async copyAxleKind(from, to) {
      show(contentOf(await caseService.copyAxleKind(case2.getId(), from, to)) ?? [])
      for (const [position, axle] of (tyres.tiresData[to] ?? []).entries()) {
        // Titles are paired by position, and the target's own title wins.
        const title = tyres.tiresData[from]?.[position]?.tire_title
        // The server copies the sizes only.
        if (!axle.tire_title && title && (await tyres.saveAxleField(to, position + 1, 'tire_title', title)))
          Object.assign(axle, { title, tire_title: title })
        void tyres.toggleTireDetails(to, position, true)
      }
    },

    async resetAxlesData(kind) {
      const events = { ok: 'confirm-clear-axle-data:ok', cancel: 'cancel' } as const
      if (
        !(await confirm(
          'case.edit.vehicleData.tires.ClearAxlesTitle',
          'case.edit.vehicleData.tires.ClearAxlesText',
          events,
        ))
      )
        return
      // An answer without content changes nothing on the screen.
      show(contentOf(await caseService.resetAxles(case2.getId(), kind, tyres.tiresData)) ?? [])
    },
  }
}
