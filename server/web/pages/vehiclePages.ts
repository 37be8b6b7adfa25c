/*
 * Describes the vehicle page and the equipment page as records whose chapters, buttons and data
 * are functions of the call. Those functions derive the answer from the contract of that call, so
 * what is shown follows its state. Storing a form is left to the functions imported from the model
 * page.
 */
import type { FooterButton } from '../../../www/zod/global/pageRecord.ts'
import { contractOf, readOnlyReason, type WebCall } from '../call.ts'
import { equipmentGroupsOf, storeEquipment } from '../modelPage/equipment.ts'
import { additionalInfoIn, modelPageDataOf, storeVehicle } from '../modelPage/vehicle.ts'
import type { WebPage } from '../webPage.ts'

/**
 * A contract with a reason to be read-only gets no save button at all, not a disabled one.
 */
const save = (call: WebCall): FooterButton[] =>
  readOnlyReason(call, contractOf(call))
    ? []
    : [{ id: 'saveButton', title: 'common.btn.save', click: ['formPage.save'] }]

export const modelPage: WebPage = {
  title: 'common.lbl.vehicle',
  component: 'vehicleRepair.modelPage',
  menu: 'flow',
  chapters: (call) => [
    { id: 'pnlVehicleData', title: 'vehicleSelection.lbl.identification' },
    ...(additionalInfoIn(contractOf(call)) ? [{ id: 'vehicleInfoAdditionalChapter' }] : []),
  ],
  buttons: (call) => [...save(call), { id: 'printButton', title: 'common.btn.print', click: ['modelPage.print'] }],
  data: modelPageDataOf,
  storeForm: storeVehicle,
}

const groupsOf = (call: WebCall) => equipmentGroupsOf(contractOf(call), call.language)

export const equipmentPage: WebPage = {
  title: 'vehicleSelection.lbl.equipment',
  component: 'vehicleRepair.equipmentPage',
  menu: 'flow',
  chapters: (call) => groupsOf(call).map(({ id }) => ({ id, title: `vehicleSelection.lbl.equipmentGroup.${id}` })),
  // Without equipment groups there is no chapter to fill in, so even a writable contract gets no
  // save button.
  buttons: (call) => (groupsOf(call).length > 0 ? save(call) : []),
  data: (call) => ({ groups: groupsOf(call) }),
  storeForm: storeEquipment,
}
