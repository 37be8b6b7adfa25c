/*
 * Turns what is entered on the valuation tab into patch operations and stores them on the page's
 * current valuation. Single fields, corrections, costs and copied comments meet in `page.patch`,
 * which has `valuationOperations` choose between replacing and removing. Methods that build on
 * stored or typed values wait for `entriesSent` first, so that they do not work from a state that
 * pending entries are about to change. The choice of a body and the outdated mark change the
 * page's own state instead.
 */
import { savedUnder } from '../../fields/useEdit.ts'
import { entriesSent, nothingToSave } from '../../fields/useSaving.ts'
import { replaceOperation } from '../../entities/patchOperations.ts'
import type { PatchOperation } from '../../shell/types.ts'
import { waitFor } from '../../shell/waitFor.ts'
import { pricesWithTax } from '../components/entered.ts'
import { store } from '../components/storing.ts'
import { ownersByVehicle } from '../fields.ts'
import { damagesOf } from '../modals/damages.ts'
import type { Correction, ValuationRecord } from '../types.ts'
import { decideOnBody } from './leftOutBodies.ts'
import type { FieldSaving, TabServices, ValuationPage } from './valuationPage.ts'

/**
 * A path of texts that is missing here would have its entry taken for no number and removed. The
 * four subjects at the end give paths such as `valuation/mileage_correction_sel`.
 */
const textPaths = new Set(
  [
    ...['zav_valueindication', 'gross_values', 'equipment_gross_values', 'tax_type_doc', 'tax_type_doc_label'],
    ...['document_type', 'values_source', 'sales_price_other_comment', 'sales_price_assessor_confirmation'],
    ...['increase_comment', 'decrease_comment', 'condition_comment'],
    ...['owner', 'condition', 'initial_registration', 'mileage'].map((subject) => `${subject}_correction_sel`),
  ].map((name) => `valuation/${name}`),
)

export const resettableCorrections: Correction[] = ['initial_registration_correction', 'mileage_correction']

/** Any path but those of texts takes a number; whatever is no number removes it. The values of a map are sent as they are. */
export function valuationOperations(path: string | Record<string, unknown>, value?: unknown): PatchOperation[] {
  // A map only ever yields replacements, even for an empty value. Whoever wants an entry removed
  // has to pass its path alone.
  if (typeof path !== 'string')
    return Object.entries(path).map(([each, given]) => ({ op: 'replace', path: each, value: given }))
  if (!path) return []
  // The choice comes as a word and is stored as a boolean: 'net' gives false, anything else gives
  // true.
  if (path === 'valuation/gross_values') return [{ op: 'replace', path, value: value !== 'net' }]
  const text = String(value ?? '')
  const isText = textPaths.has(path)
  // '12.5' is sent as the number 12.5 and 'abc' removes the entry. Blanks are trimmed because
  // `Number(' ')` is 0, which would store a zero nobody typed. A text is removed only when it is
  // empty, so one of blanks stays.
  const isEmpty = isText ? text === '' : text.trim() === '' || !Number.isFinite(Number(text))
  return [isEmpty ? { op: 'remove', path } : { op: 'replace', path, value: isText ? value : Number(text) }]
}

export function fieldSaving(page: ValuationPage, { caseService, state, valuationService }: TabServices): FieldSaving {
  // The value is a function so that it is worked out after the pending entries are sent, not when
  // the user clicks.
  const replace = (path: string, value: () => unknown) => entriesSent().then(() => page.patch(path, value()))

  /** Calculation, report, extras and tyres may have been changed since the page read it. */
  async function recordOfNow(): Promise<ValuationRecord> {
    await entriesSent()
    const { content } = await waitFor(state, () => valuationService.getValuation(page.caseId))
    return content!
  }
  // Where the record has no such costs, undefined reaches `patch` and removes the repair costs.
  const takeOverCosts = async (costsIn: (record: ValuationRecord) => unknown) =>
    page.patch('valuation/repair_costs', costsIn(await recordOfNow()))

  return {
    async patch(path, value) {
      // The valuation is held from here on, so the removal below meets the one that was stored
      // even if the page has started anew during the request.
      const [valuation, operations] = [page.valuation2, valuationOperations(path, value)]
      if (operations.length === 0) return nothingToSave
      const answer = await store(valuation, operations)
      // Paths use a slash and properties a dot: `valuation/repair_costs` becomes
      // `valuation.repair_costs`. This waits for the answer, so a refused removal leaves the
      // property in place.
      if (typeof path === 'string' && operations[0]!.op === 'remove') valuation.removeProperty(path.replace('/', '.'))
      return answer
    },

    field: (name) => ({
      modelValue: page.valuation2.getProperty(`valuation.${name}`),
      'onUpdate:modelValue': (value) => void page.valuation2.setProperty(`valuation.${name}`, value),
      save: savedUnder(`valuation/${name}`, (value: unknown) => page.patch(`valuation/${name}`, value)),
    }),

    onTaxationTypeChange(type) {
      const valuation = page.valuation2
      // The amounts that the page holds go along in the same patch as the type, as they are,
      // without the conversion to numbers.
      const own = pricesWithTax(valuation).map((name) => [
        `valuation/${name}`,
        valuation.getProperty(`valuation.${name}`),
      ])
      return page.patch({
        'valuation/tax_type_doc': type?.value,
        'valuation/tax_type_doc_label': type?.label,
        ...Object.fromEntries(own),
      })
    },

    async initTaxationType() {
      const valuation = page.valuation2
      const before = valuation.getProperty('valuation.tax_type_doc')
      const names = ['valuation_tax_type_doc', 'valuation_tax_type_doc_label']
      const { data } = await caseService.getPart(page.caseId, names)
      // What the user has chosen meanwhile is newer.
      if (!data || valuation.getProperty('valuation.tax_type_doc') !== before) return
      // Only the first underscore is replaced, which gives `valuation.tax_type_doc`. A part that
      // the case lacks becomes an empty text.
      for (const name of names) valuation.setProperty(name.replace('_', '.'), data[name] ?? '')
    },

    confirmAssessorDefinition: (isConfirmed) => page.patch('valuation/sales_price_assessor_confirmation', isConfirmed),

    /** From then on the catalogue's counts, also when another mileage changes it. */
    async resetCorrection(type) {
      if (!resettableCorrections.includes(type)) return false
      await entriesSent()
      const original = page.valuation2.getProperty(`valuation.original_${type}`)
      // Amount and selection change in one patch, for example `valuation/mileage_correction`
      // together with `valuation/mileage_correction_sel`.
      return page.patch({ [`valuation/${type}`]: original, [`valuation/${type}_sel`]: 'ZAV' })
    },

    setRepairCostsByCalculation: () => takeOverCosts(({ calculation_result: source }) => source?.repair_costs),
    setRepairCostsByStateAssessment: () =>
      takeOverCosts(({ state_assessment_result: source }) => source?.dealer_proc_price_considered),

    async stillRight(entry) {
      await caseService.patch(page.caseId, [replaceOperation('still_right', entry)])
      // The doubts are read back from the server after the patch. Only they are copied, so the
      // page's other entries stay as they are.
      const { valuation } = await recordOfNow()
      page.valuation2.setProperty('valuation.doubts', valuation.doubts)
    },

    async openTradeMargin() {
      // Both margins are refreshed before the dialog gets the valuation, which may hold older
      // ones.
      const { margin_assessor, margin_assessor_gross } = (await recordOfNow()).valuation
      page.valuation2.setProperties({ valuation: { margin_assessor, margin_assessor_gross } })
      await valuationService.openTradeMarginModal(page.valuation2)
    },

    canCalculateNumberOfOwners: () => ownersByVehicle(page.case2) !== undefined,
    patchNumberOfOwnersByCalculation: async () =>
      page.canCalculateNumberOfOwners() && replace('vehicle/count_owner', () => ownersByVehicle(page.case2)),

    hasDamages: () => damagesOf(page.case2).length > 0,

    async openCopyVehicleCommentModal() {
      const copied = await valuationService.openCopyVehicleCommentModal(page.case2)
      if (!copied?.data) return
      // The comment is read only now, after the dialog and the pending entries, so that what was
      // typed last is kept. The copied text follows it after an empty line.
      await replace('valuation/condition_comment', () => {
        const comment = page.valuation2.getProperty<string>('valuation.condition_comment')
        return comment ? `${comment}\r\n\r\n${copied.data}` : copied.data
      })
    },

    async handleBodySelectionChanged(body, isValued) {
      // When this rejects, neither the selection nor the outdated mark changes.
      const answer = await decideOnBody(body, isValued)
      // A body that is no longer valued gives way to the first one still selected.
      page.selectedBody = isValued ? body : page.valuation2.getFirstSelectedBody()
      page.markOutdated()
      return answer
    },

    preselectBody() {
      const valuation = page.valuation2
      const id = page.selectedBody?.getId()
      if (!valuation.areBodiesAvailable()) return
      // The choice is kept by its id and looked up again, so that the page holds the body of the
      // present collection and not an object from an earlier one.
      page.selectedBody = id ? valuation.getBodiesCollection()?.getBody(id) : valuation.getFirstSelectedBody()
    },

    markOutdated() {
      // Without a valuation there are no results that could be outdated.
      if (page.valuation2.isValuated()) page.valuation2.setProperty('valuation.outdated', true)
    },
  }
}
