import { configurationData } from './configurationData.ts'
import { dataHelper } from './dataHelper.ts'
import type { GroupKey, Lookup } from './records.ts'

/**
 * The drawings of the opened vehicle. Each is SVG markup, or the name of a file that is loaded when the drawing is first shown
 * and then replaced by its markup.
 */
export const graphicsData = dataHelper.addInitializeData({
  zone: null as string | null,
  /** The older hail drawings: hail group 10000 first. */
  hail: [] as (string | string[])[],
  /** Address of the page that loads files from another site. */
  loader: null as string | null,
  groups: {} as Lookup<string>,

  drawingOf: (group: GroupKey): string | undefined =>
    graphicsData.groups[group] ?? [graphicsData.hail?.[group - configurationData.firstHailGroup]].flat()[0],
  addGroup(group: GroupKey, graphic: string): void {
    graphicsData.groups[group] = graphic
  },
  /** Keeps only the drawings of these two groups, for devices with little memory. */
  purgeData(group: GroupKey | null | undefined, hailGroup: GroupKey | null | undefined): void {
    const keep = new Set([String(group), String(hailGroup)])
    graphicsData.groups = Object.fromEntries(Object.entries(graphicsData.groups).filter(([key]) => keep.has(key)))
  },
  purgeAll(): void {
    graphicsData.groups = {}
  },
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.graphicsData': typeof graphicsData
  }
}
