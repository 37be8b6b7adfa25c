import { reactive } from 'vue'
import type { Case } from '../entities/case.ts'
import { CaseEntity } from '../entities/caseEntity.ts'
import { deepMerge } from '../entities/paths.ts'
import { RemoteEntity, RemoteResponseScheme } from '../entities/remoteEntity.ts'
import type { CaseOffline } from '../offline/store/caseOffline.ts'
import { isHolder, mergeInto } from '../offline/store/merging.ts'
import { isAnswerLost, refusalIn } from '../shell/serverRequests.ts'
import { isOk } from '../shell/types.ts'
import { VehicleValuationBodiesCollection } from '../vehicle/bodies/collections.ts'
import type { VehicleBody } from '../vehicle/bodies/vehicleBody.ts'
import type { VehicleBodyService } from '../vehicle/bodies/vehicleBodyService.ts'
import { mileageHelperService } from '../vehicle/mileage/mileageHelperService.ts'
import {
  TRADE_MARGIN_TYPES,
  VALUATION_SERVICE,
  VALUATION_ZAV_PRODUCT_VARIANTS,
  valuationTypes,
  type PriceType,
  type ProductVariant,
} from './constants.ts'
import type { ValuationRequests } from './requests.ts'
import type { ValuationAnswer, ValuationDocumentRecord, ValuationRecord } from './types.ts'
import { ValuationDocument } from './valuationDocument.ts'

export interface ValuationNeeds {
  valuationService: ValuationRequests
  vehicleBodyService: VehicleBodyService
  caseOffline: Pick<CaseOffline, 'toOffline'>
}

export class ValuationRemoteResponseScheme extends RemoteResponseScheme {
  constructor() {
    super({
      dataProperty: 'content',
      statusProperty: 'responseStatus',
      successStatus: 200,
      codeProperty: 'resultCode',
      successCode: 'OK',
    })
  }
}

/** By value indication. */
const salesPriceLabels = new Map([
  ['ReplacementValue', 'case.edit.results.ReplacementValue'],
  ['ActualCashValue', 'case.edit.results.ReplacementValue'],
  ['ValuesDealerProcurementPrice', 'case.edit.valuation.result.sellingPrice'],
  ['ValuesDealerSalesPrice', 'case.edit.valuation.result.sellingPrice'],
  ['ValuesDealerProcurementPriceAndDealerSalesPrice', 'case.edit.valuation.result.sellingPrice'],
  ['ValueAccordingToMarket', 'case.edit.results.MarketValue'],
])

/** Some stores of an entity drop the answer, so a refusal inside it has to be thrown. */
function accepted<Answer extends ValuationAnswer>(answer: Answer): Answer {
  if (answer.resultCode ? !isOk(answer) : answer.status !== 'SUCCESS') throw refusalIn(answer)
  return answer
}

/** The valuation of a case, with its documents and the bodies that can be valued. */
export class CaseValuation extends CaseEntity(RemoteEntity<ValuationRecord>) {
  /** Frozen, so that a reactive valuation does not wrap the services, too. */
  readonly $needs: Readonly<ValuationNeeds>

  /** A reactive one, as pages need it; `init` loads it. */
  static create(needs: ValuationNeeds, caseInstance: Case, record?: ValuationRecord): CaseValuation {
    return reactive<object>(new CaseValuation(needs, caseInstance, record)) as CaseValuation
  }

  constructor(needs: ValuationNeeds, caseInstance: Case, record?: ValuationRecord) {
    const { valuationService, vehicleBodyService, caseOffline } = needs
    const caseId = caseInstance.getId()
    super(record, undefined, {
      read: () => valuationService.getValuation(caseId),
      update: async (operations) => accepted(await valuationService.patch(caseId, operations)),
      delete: async () => accepted(await valuationService.deleteValuation(caseId)),
    })
    this.$needs = Object.freeze({ valuationService, vehicleBodyService, caseOffline })
    this.setCase(caseInstance).setResponseScheme(new ValuationRemoteResponseScheme())
  }

  getCaseId(): string {
    return this.getCase()!.getId()
  }

  /** Takes over a copy of the record, or reads it; then reads the bodies. */
  async init(record?: ValuationRecord): Promise<this> {
    const defaults: ValuationRecord = { valuation: { equipment_gross_values: false } }
    this.setData(deepMerge(defaults, record ?? (await this.retrieveData()))).wrapDocuments()
    this.setBodiesCollection(new VehicleValuationBodiesCollection(this.$needs.vehicleBodyService, this.getCase()!))
    // Bodies do not travel with a case.
    const known = this.$needs.caseOffline.toOffline(this.getCaseId()) ? [] : undefined
    await this.getBodiesCollection()!.init(known, { withCreateFn: false, withUpdateFn: true, withDeleteFn: false })
    return this
  }

  /** Gives the valuation itself after a successful run, and the answer of one that failed. */
  async valuate(key?: string): Promise<this | ValuationAnswer> {
    const answer = await this.$needs.valuationService.valuate(this.getCaseId(), valuationTypes().VALUATION, key)
    return isOk(answer) ? this.init(answer.content) : answer
  }

  /** A request whose answer was lost may have been carried out. Gives the server's record then, if that can be read. */
  async readAfterFailure(failure: unknown): Promise<ValuationRecord | undefined> {
    if (!isAnswerLost(failure)) return undefined
    return (await this.$needs.valuationService.getValuation(this.getCaseId()).catch(console.warn))?.content
  }

  reset(): Promise<ValuationRecord | ValuationAnswer> {
    return this.delete()
  }

  /** A list in an answer replaces the one that is held, or it could never get shorter. */
  override setProperties(part: unknown): this {
    if (this.data && isHolder(part)) mergeInto(this.data, part, true)
    return this.wrapDocuments()
  }

  getProducts(): string[] {
    return this.getProperty('valuation.products') ?? []
  }

  hasProduct(code: string): boolean {
    return this.getProperty('valuation.product') === code
  }

  hasProduct_ZAV(): boolean {
    return this.hasProduct('ZAV')
  }

  hasProduct_ZAV_BAFA(): boolean {
    return this.hasProduct('ZAV_BAFA')
  }

  getZAVProduct(): ProductVariant | undefined {
    return VALUATION_ZAV_PRODUCT_VARIANTS.getByCode(this.getProperty('valuation.zav_product_variant'))
  }

  hasMinimumZAVProduct(variant?: Partial<ProductVariant>): boolean {
    return (this.getZAVProduct()?.rank ?? 0) >= (variant?.rank ?? 0)
  }

  setBodiesCollection(bodies: VehicleValuationBodiesCollection): this {
    return this.setAttachment('bodies', bodies)
  }

  getBodiesCollection(): VehicleValuationBodiesCollection | undefined {
    return this.getAttachment('bodies')
  }

  areBodiesAvailable(): boolean {
    return this.getProperty('vehicle.hgvplatformbodies_available') === true
  }

  getAvailableBodies(): VehicleBody[] {
    return this.getBodiesCollection()?.getBodies() ?? []
  }

  areBodiesSelected(): boolean {
    return this.getSelectedBodies().length > 0
  }

  getSelectedBodies(): VehicleBody[] {
    return this.getAvailableBodies().filter((body) => body.getProperty('valuation.valuate'))
  }

  getFirstAvailableBody(): VehicleBody | undefined {
    return this.getAvailableBodies()[0]
  }

  getFirstSelectedBody(): VehicleBody | undefined {
    return this.getSelectedBodies()[0]
  }

  getService(): string | undefined {
    return this.getProperty('valuation.service')
  }

  getPossibleServices(): string[] {
    return this.getProperty('valuation.services_possible') ?? []
  }

  isServicePossible(service: string): boolean {
    return this.getPossibleServices().includes(service)
  }

  isManual(): boolean {
    return this.getService() === VALUATION_SERVICE.ZAV_MANUAL
  }

  isManualPossible(): boolean {
    return this.isServicePossible(VALUATION_SERVICE.ZAV_MANUAL) && this.hasProduct_ZAV()
  }

  isOnlyManualPossible(): boolean {
    return this.getPossibleServices().length === 1 && this.isManualPossible()
  }

  setManual(): Promise<ValuationAnswer> {
    return this.storeProperty('valuation.service', VALUATION_SERVICE.ZAV_MANUAL)
  }

  isDateSet(): boolean {
    return Boolean(this.getProperty('valuation.date'))
  }

  /** The first mileage that is set; 0 is none. */
  isMileageSet(): number | string | undefined {
    return mileageHelperService.getMileage(this, 'vehicle.mileage') || undefined
  }

  isOwnersCountSet(): boolean {
    const count = String(this.getProperty('vehicle.count_owner') ?? '')
    return Boolean(this.getProperty('vehicle.count_owner_unknown')) || (count !== '' && !Number.isNaN(Number(count)))
  }

  isFirstRegistrationSet(): boolean {
    return Boolean(this.getProperty('vehicle.first_registration'))
  }

  isValuated(): boolean {
    return this.hasProperty('valuation.valuated')
  }

  getAvailableDocuments(): { key: string }[] {
    return (this.hasProduct_ZAV() && this.getProperty<{ key: string }[]>('valuation.document_types')) || []
  }

  /** The chosen document type is not among those that the record offers. */
  unavailableDocTypeForRefDateValuation(): boolean {
    const chosen = this.getProperty('valuation.document_type')
    return this.hasProduct_ZAV() && Boolean(chosen) && !this.getAvailableDocuments().some(({ key }) => key === chosen)
  }

  /** `type` is in small letters. The caller looks at the answer's `status`. */
  async requestValuationDocumentOfType(type: string, create = false, wait = false): Promise<ValuationAnswer> {
    const answer = await this.$needs.valuationService.getValuationDocumentOfType(this.getCaseId(), type, create, wait)
    const documents = (answer.content?.files ?? []).map((file) => new ValuationDocument(file))
    this.addDocuments(type, create, documents)
    return answer
  }

  listDocuments(): ValuationDocument[] {
    return this.getProperty('valuation.documents') ?? []
  }

  hasDocuments(): boolean {
    return this.listDocuments().length > 0
  }

  /** `type` is in capitals. */
  hasPendingDocuments(type?: string): boolean {
    return this.listDocuments().some((document) => document.isPending() && (!type || document.data.category === type))
  }

  /** New documents of the chosen type go to the front, other new ones to the end. Refreshed ones only take the place of known ones. */
  addDocuments(type: string | undefined, create: boolean, documents?: ValuationDocument[]): this {
    if (!documents) return this
    const listed = this.listDocuments()
    const isChosen = type !== undefined && type.toUpperCase() === this.getProperty('valuation.document_type')
    const refreshed = (known: ValuationDocument) => documents.find((fresh) => fresh.getId() === known.getId()) ?? known
    const extended = isChosen ? [...documents, ...listed] : [...listed, ...documents]
    const list = create ? extended : listed.map(refreshed)
    for (const [order, document] of list.entries()) document.order = order
    return this.setProperty('valuation.documents', list)
  }

  clearDocuments(): this {
    return this.setProperty('valuation.documents', [])
  }

  getResultsPriceType(): PriceType {
    return this.getProperty('valuation.gross_values') === false ? 'net' : 'gross'
  }

  getResultsSalesPriceLabelKey(): string {
    return salesPriceLabels.get(this.getProperty('valuation.zav_valueindication') ?? '') ?? ''
  }

  getResultsSalesPrice(): number | undefined {
    return this.getResult('sales_price')
  }

  /** In the price type of the results: one of the two given amounts when they are `external`, else the margin of the source. */
  getTradeMarginValue(
    external = false,
    net?: number | null,
    gross?: number | null,
    source: string = TRADE_MARGIN_TYPES.ZAV,
  ): number | null | undefined {
    if (external) return this.getResultsPriceType() === 'net' ? net : gross
    return this.getResult(source === TRADE_MARGIN_TYPES.ASSESSOR ? 'margin_assessor' : 'margin')
  }

  /** An amount of the last run, in the price type of the results. */
  getResult(name: string): number | undefined {
    return this.getProperty(`valuation.results.${name}${this.getResultsPriceType() === 'net' ? '' : '_gross'}`)
  }

  private wrapDocuments(): this {
    const held = this.getProperty<(ValuationDocument | ValuationDocumentRecord)[]>('valuation.documents') ?? []
    const documents = held.map((entry) => (entry instanceof ValuationDocument ? entry : new ValuationDocument(entry)))
    return this.setProperty('valuation.documents', documents)
  }
}
