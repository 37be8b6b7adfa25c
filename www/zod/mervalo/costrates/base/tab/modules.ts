/** A factor module from two steps: one that describes the fields, and one that adds what the drawn tab does beyond the usual. */
import { setMarkup } from '../../../../global/markup.ts'
import { chapterBody } from '../../../../global/templates.ts'
import { unCapitalize } from '../names.ts'
import type { CostRateData, Factor, FactorName, LacquerFactorName } from '../records.ts'
import { fiTabs } from '../rows/templates.ts'
import type { ChapterModule, LacquerTabModule } from '../types.ts'
import { FactorTab } from './factorTab.ts'

type Step<Data> = (tab: FactorTab, data: Data) => void

export function factorChapter(
  prefix: FactorName,
  describe: Step<CostRateData>,
  wire?: Step<CostRateData>,
): Required<ChapterModule> {
  let tab: FactorTab | undefined
  return {
    renderChapter(data) {
      tab = new FactorTab(prefix, data.costRateFactors[prefix])
      describe(tab, data)
      setMarkup(chapterBody(`${prefix}Chapter`)!, fiTabs({ rows: tab.getContent() }))
      tab.initialize()
      wire?.(tab, data)
    },
    getVData: () => tab?.getVData() ?? [],
  }
}

/** What every tab needs of the lacquer chapter's model: the factors by the names of their modules, and the open tab. */
export type LacquerFactors = Partial<Record<Uncapitalize<LacquerFactorName>, Factor>> & { active?: number }

export function lacquerTab<Model extends LacquerFactors>(
  prefix: LacquerFactorName,
  describe: Step<Model>,
  wire?: Step<Model>,
): LacquerTabModule<Model> {
  let tab: FactorTab | undefined
  return {
    getContent(model) {
      tab = new FactorTab(prefix, model[unCapitalize(prefix) as Uncapitalize<LacquerFactorName>])
      tab.active = model.active
      describe(tab, model)
      return tab.getContent()
    },
    initialize(model) {
      if (!tab) return
      tab.initialize()
      wire?.(tab, model)
    },
    getVData: () => tab?.getVData() ?? [],
  }
}
