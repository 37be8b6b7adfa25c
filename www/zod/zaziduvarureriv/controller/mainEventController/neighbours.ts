import { isAvailable, loadByName, loaded, type ModuleId, type Modules } from '../../../modules.ts'
import type { Dvn, GraphicEntry, GroupKey, Maybe, SelectablePart, TabPanel } from '../../model/records.ts'
import type { groupGraphics } from '../../presenter/groupGraphics.ts'
import type { ModuleData } from './types.ts'

interface PositionTab extends TabPanel {
  updatePositions(): void
  setFocus(): void
}

interface ResultPanel extends TabPanel {
  updateResult(): void
  showThrobber(): void
}

interface CostRates extends TabPanel {
  /** Runs once the cost rates are saved; every save needs its own. */
  afterSaveCallback: (() => void) | null
  saveModificationsMobile(): void
  onActivation(data?: ModuleData): void
  onActivationMobile(): void
}

interface QuickSelection {
  closeDialog(): void
  isQuickSelectionPossible(entries: GraphicEntry[], multiple: boolean): boolean
  showQuickSelection(group: Maybe<GroupKey>, entries: GraphicEntry[], type: 'part'): void
}

/** What the event coordinator calls of modules that are still to come. What they show is left out until they are there. */
interface MissingModules {
  'zod.presenter.hailGraphics': typeof groupGraphics
  'zod.presenter.maintenance': PositionTab
  'zod.presenter.activityRelatedData': CostRates
  'zod.presenter.invalidProcesses': { updateResult(): void }
  'zod.presenter.dorodavaZuzazeru': { updatePositions(): void }
  'zod.presenter.repairManualsPresenter': {
    loadRepairManualsPanel(dvns?: Maybe<Dvn[]>, keyword?: Maybe<string>): void
  }
  'zod.presenter.calcResult': ResultPanel & { updateCalcPreview(): void }
  'zod.presenter.calcResultPositions': ResultPanel & { createNewItaliaPosition(): void }
  'zod.presenter.calcResultSummary': ResultPanel
  'zod.presenter.calcResultSticky': Pick<ResultPanel, 'updateResult' | 'showThrobber'>
  'calcResult.util.calcResultHelper': { isReadOnly: boolean }

  'zod.dialog.italiaPartSelection': { showDialog(part: SelectablePart): void }
  'zod.dialog.italia.posInformation': { showPosInformation(dvn: Dvn): void }
  'zod.dialog.quickSelectionDialog': QuickSelection
  'zod.dialog.processInfo': { showPartProcessInfo(dvn: Dvn): void }
  'zod.dialog.positionAddDialog': { showPositionAddDialog(tab?: string, repairCode?: string): void }
  'zod.dialog.guaranteeGoodwillSystem': { openGoodwillDialog(...args: unknown[]): void }
}
export type NeighbourId = keyof MissingModules | ModuleId
type Neighbour<Id extends NeighbourId> = (MissingModules & Modules)[Id]

/** A module that takes part only once it is loaded. */
export const shown = <Id extends NeighbourId>(id: Id): Neighbour<Id> | undefined =>
  loaded(id as ModuleId) as Neighbour<Id> | undefined

/** Goes on with a module that may have to be loaded first. */
export function withModule<Id extends NeighbourId>(id: Id, go: (module: Neighbour<Id>) => void): void {
  const module = shown(id)
  if (module) go(module)
  else if (isAvailable(id))
    loadByName(id)
      .then((loadedModule) => go(loadedModule as Neighbour<Id>))
      .catch((error: unknown) => console.error(`${id} could not be used`, error))
}
