/*
 * Extends the equipment page so that saving becomes a posted menu click with target 'current'.
 */
import { EquipmentContainerPageClass } from '../standIn/equipmentContainerPage.ts'

export const MvlEquipmentContainerPageClass = EquipmentContainerPageClass.extend({
  doSave: (): void => zavInstance.menuClick({ post: true, target: 'current' }),
})

export const pageClass = MvlEquipmentContainerPageClass
