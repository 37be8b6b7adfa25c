import { chaptersOf } from '../../costRates/additionalData.ts'
import { contractRateData, ratesVersionOf } from '../../offlineService/contractRates.ts'
import { profileOf } from '../../samples/profiles.ts'
import { contractOf, readOnlyReason } from '../call.ts'
import type { WebPage } from '../webPage.ts'

const rates = {
  title: 'vehicleRepair.lbl.activityRelatedData',
  chapters(call) {
    const contract = contractOf(call)
    return chaptersOf(contract.costRateFactors, profileOf(contract))
  },
  data(call) {
    // Every page has these two already: the chapters in the user's order, and read-only also while somebody else holds the case.
    const {
      chapters: _all,
      isReadOnly: _always,
      ...data
    } = contractRateData(call.store, contractOf(call), call.language)
    return {
      ...data,
      ratesVersion: ratesVersionOf(contractOf(call)),
      validateByInit: call.parameters.get('validateByInit') === 'true',
    }
  },
} satisfies Partial<WebPage>

export const activityRelatedDataPage: WebPage = {
  ...rates,
  component: 'vehicleRepair.activityRelatedDataPage',
  menu: 'flow',
  buttons: (call) =>
    readOnlyReason(call, contractOf(call))
      ? []
      : [{ id: 'saveButton', title: 'common.btn.save', click: ['costRates.save'] }],
}

/** The same in a tab of the part selection. */
export const graphicalActivityRelatedDataPage: WebPage = {
  ...rates,
  component: 'vehicleRepair.graphicalActivityRelatedDataPage',
  needsContract: true,
  isBare: true,
}
