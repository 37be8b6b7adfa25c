/** The data of the older result page: a record for each chapter that has something to show. */
import type { ChapterRecords, OlderResultData } from '../../../www/zod/mervalo/calculationResult/older/records.ts'
import { depreciationDataOf } from '../../results/depreciationData.ts'
import { profileOf } from '../../samples/profiles.ts'
import type { WebCall } from '../call.ts'
import { arrangeChapters } from '../chapters.ts'
import { partLinkModeOf } from '../partners/basket.ts'
import { mailSettingsOf } from '../resultPage/mail.ts'
import { additionalCostsOf } from './additionalCosts.ts'
import { blanketRecordOf } from './blanket.ts'
import { bodyInWhiteOf, discountListOf, discountSumOf, expertListOf } from './discounts.ts'
import { doubleRequestOf } from './doubleRequest.ts'
import { equipmentRecordOf, vehicleWithOriginOf } from './equipment.ts'
import {
  addressOf,
  calcTypesOf,
  commentOf,
  contractRecordOf,
  informationOf,
  insuranceOf,
  partyRecordOf,
} from './header.ts'
import { lacqueringOf } from './lacquering.ts'
import { spoDataOf } from './optimisation.ts'
import { legendOf, protocolOf } from './protocol.ts'
import { lacquerMethodLabelOf } from './protocol/rates.ts'
import { riskExtensionOf } from './riskExtension.ts'
import { sparePartsOf } from './spareParts.ts'
import { summaryOf } from './summary.ts'
import { surchargesOf } from './surcharges.ts'
import { viewOf, type ResultView } from './view.ts'
import { workOf } from './work.ts'

/** By the member of the page data: the chapter's panel, and what gives its record, or nothing. */
type Chapters = {
  /**
   * Each name is tied to a function that returns the record of that very name, so a wrong pairing
   * fails to compile where the record types differ. The mapping keeps the optional marks of the
   * members, which lets each of the two tables below hold only some of the names. A chapter that
   * stands in neither table is therefore no compile error.
   */
  [Name in keyof ChapterRecords]: [panel: string, recordOf: (view: ResultView) => ChapterRecords[Name]]
}

/**
 * These functions run even when there is no result, so they must cope with a view whose `results`
 * are empty.
 */
const headerChapters: Chapters = {
  information: ['pnlInformation', informationOf],
  contract: ['pnlContract', contractRecordOf],
  vehicle: ['pnlVehicle', vehicleWithOriginOf],
  ownerAddress: ['pnlOwner', (view) => addressOf(view, 'owner')],
  insurance: ['pnlInsurance', insuranceOf],
  driver: ['pnlDriver', (view) => partyRecordOf(view, 'driver')],
  garage: ['pnlGarage', (view) => partyRecordOf(view, 'garage')],
  calcType: ['pnlCalcType', calcTypesOf],
  equipment: ['pnlEquipment', equipmentRecordOf],
  comment: ['pnlComment', commentOf],
}

/** Left out while there is no result, or a new one is on its way. */
const resultChapters: Chapters = {
  sparePart: ['pnlSparePart', sparePartsOf],
  spoData: ['pnlSPO', spoDataOf],
  addCosts: ['pnlAdditionalCosts', additionalCostsOf],
  work: ['pnlWork', workOf],
  lacquering: ['pnlLacquering', lacqueringOf],
  surchargeDiscount: ['pnlSurchargeDiscount', surchargesOf],
  summary: ['pnlSummary', summaryOf],
  blanketCalculation: ['pnlBlanketCalculation', blanketRecordOf],
  depreciation: [
    'pnlDepreciation',
    ({ call, contract, language }) => depreciationDataOf(call.store, contract, language),
  ],
  riskExtension: ['pnlRiskExtension', riskExtensionOf],
  discountQuinto: ['pnlDiscountQuintoList', expertListOf],
  discount: ['pnlDiscountList', discountListOf],
  deductibleBIW: ['pnlDeductibleBIW', bodyInWhiteOf],
  discountSum: ['pnlDiscountSum', discountSumOf],
  legend: ['pnlLegend', legendOf],
  protocol: ['pnlProtocol', protocolOf],
}

/**
 * One view is made from the call and handed to every chapter function, so all records describe the
 * same contract and costs. The records are computed first, then put in order, and at last joined
 * with the members that belong to no chapter.
 */
export function olderResultDataOf(call: WebCall): OlderResultData {
  const view = viewOf(call)
  const { costs, calcType, isRecalcRequired, results } = view
  const hasResult = results.length > 0 && !isRecalcRequired
  // Spreading `false` adds nothing, so without a usable result only the header chapters remain.
  // The functions of the result chapters are then not called at all.
  const chapters = Object.entries({ ...headerChapters, ...(hasResult && resultChapters) }).map(
    ([name, [id, recordOf]]) => ({ id, name, record: recordOf(view), open: true }),
  )
  // A chapter whose function gave nothing loses its member altogether, while an empty object would
  // still count as a record. `open` is read from what `arrangeChapters` returns, and the page gets
  // its opposite.
  const records = arrangeChapters(call, 'calculationResultPage', chapters).flatMap(({ name, record, open }) =>
    record ? [[name, { ...record, isChapterClosed: !open }]] : [],
  )
  // Later members win over earlier ones of the same name, so the chapters come first. The members
  // below are sent without a result too. `discountNfaInCalculate` is undefined when the costs have
  // no deductions, and false when they have some but none of the kind `newForOld`.
  return {
    ...(Object.fromEntries(records) as ChapterRecords),
    ...doubleRequestOf(view),
    ...mailSettingsOf(view.contract),
    currency: costs.currency,
    decimalPlaces: 2,
    calcTypeNum: calcType,
    activeCountry: profileOf(view.contract).country.code,
    spoProfile: view.contract.optimisation?.profileId,
    partLinkMode: partLinkModeOf(view.contract),
    lacquerMethodLabel: lacquerMethodLabelOf(view),
    discountNfaInCalculate: costs.deductions?.some(({ kind }) => kind === 'newForOld'),
    isRecalcRequired,
  }
}
