import { dataHelper, type Fillable } from './dataHelper.ts'
import { createCookie, readCookie } from '../../global/cookies.ts'
import { getScreenType, load, save, saveInternal } from './layoutData/storing.ts'
import { layout, type Tab } from './layoutData/values.ts'

export type * from './layoutData/values.ts'

const startTabs = new Set<string>([
  'damageScope',
  'zone',
  'group',
  'hail',
  'maintenance',
  'manualTable',
  'activityRelatedData',
  'invalidProcesses',
] satisfies Tab[])

const fullscreenTabs = new Set<string | null>([
  'damageScope',
  'activityRelatedData',
  'maintenance',
  'calcResult',
  'repairManuals',
  'images',
  'fillingQuantities',
  'manualTable',
] satisfies Tab[])

const operations = {
  isValidTabForStart: (tab: string): tab is Tab => startTabs.has(tab),
  isFullscreenTab: (): boolean => fullscreenTabs.has(layout.selectedTab),
  isConstructionGroupsHidden: (): boolean =>
    layout.selectedTab === 'zone' ? layout.constructionGroupsHiddenZone : layout.constructionGroupsHidden,
  getScreenType,
  createCookie,
  readCookie,
  save,
  saveInternal,
  load,
}

export type LayoutData = typeof layout & typeof operations & Fillable

/** Where the part selection shows what. */
export const layoutData: LayoutData = dataHelper.addInitializeData(Object.assign(layout, operations))

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.layoutData': LayoutData
  }
}
