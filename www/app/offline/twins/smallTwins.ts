/*
 * Small twins that answer mainly from what was stored along with the cases: lists kept under a
 * case's id, or general ones such as the offices and the user's settings. Nothing here writes to
 * the store. Classification groups are answered as empty lists, so a page can do without them.
 */
import type { AllOptions } from '../../session/settingsService.ts'
import { Config } from '../../shell/config.ts'
import type { CaseOffline } from '../store/caseOffline.ts'
import { caseOf, ok } from './contract.ts'

/**
 * Binds a stored type and gives a method that takes the case's id; a null from the store becomes
 * an undefined `content`, still with OK.
 */
const minion = (store: CaseOffline, type: string) => (caseId: string) =>
  ok({ content: store.getCaseMinion(caseId, type) ?? undefined })

export const ZAVApiServiceOffline = (store: CaseOffline) => ({ getCaseWageLevels: minion(store, 'wage-levels') })

export const OfficeServiceOffline = (store: CaseOffline) => ({
  list() {
    const offices = store.getGeneral('offices')
    return ok({ message: undefined, offices: Array.isArray(offices) ? offices : [] })
  },
})

export function SettingsServiceOffline(store: CaseOffline) {
  /** `settingsDataMap` holds every list, whichever group brought it. */
  function settings() {
    const stored = store.getGeneral('user-settings') as Partial<AllOptions['options']>
    const { settingsDataMap, vehicleEditBoxes = {}, valuationEditBoxes = {} } = stored
    // The later spread wins: a list in `settingsDataMap` counts before one of the same id in the
    // vehicle group, which counts before the valuation's.
    const all = { ...valuationEditBoxes, ...vehicleEditBoxes, ...settingsDataMap }
    return { settingsDataMap: all, vehicleEditBoxes, valuationEditBoxes }
  }

  return {
    view: (id: string) => ok({ settingsDataList: settings().settingsDataMap[id] ?? [] }),
    getAll: () => ({ ...settings(), options: settings() }),
    // Only the exact `Config.vehicleEditBoxes` narrows the answer; for other ids all lists come
    // back.
    comboList: (ids: string) =>
      ids === Config.vehicleEditBoxes ? { settingsDataMap: settings().vehicleEditBoxes } : settings(),
    getPaintMethods: minion(store, 'paint-methods'),
    getPaintMethodsPhantom: minion(store, 'paint-methods-phantom'),
    getAvailablePaintMethods: minion(store, 'available-paint-methods'),
    /** Takes the case's id, not the office's. */
    getUsersForOffice(caseId: string) {
      const answer = minion(store, 'users-for-office')(caseId)
      return { ...answer, data: answer.content }
    },
  }
}

export const VehicleIdentificationServiceOffline = (store: CaseOffline) => ({
  retrieveClassificationGroups: () => ok({ content: [] }),
  retrieveClassificationGroupsPhantom: () => ok({ content: [] }),
  getVehicleFields: (caseId: string) => ({ casedata: caseOf(store, caseId) }),
  init: () => false,
})
