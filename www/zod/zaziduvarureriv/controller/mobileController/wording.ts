/**
 * A contract is stored with the words of the language in which it was downloaded. When it is opened in another one, its parts get the
 * names that stand on the drawings, also those whose work was not sent yet.
 */
import type { InitialData, Maybe, ModificationsRecord, RepairPosition } from '../../model/records.ts'
import { controller } from './controller.ts'
import { getGraphicsId, getLanguageCode } from './language.ts'
import { changeData, contractFolder, findData, graphicsFolder } from './storedFiles.ts'
import type { ContractInfo, FoundPart, Modifications } from './types.ts'

type Translate = (position: RepairPosition) => RepairPosition

/**
 * Both sides of a part lead to the same description, so a part numbered 100 on the left and 200 on
 * the right yields two entries. If a number occurs twice, the later part wins. Without stored
 * drawings the map is empty.
 */
async function namesIn(graphicsId: string): Promise<Map<number, Maybe<string>>> {
  const parts = (await findData<FoundPart[]>(graphicsFolder(graphicsId), 'selectableParts')) ?? []
  return new Map(parts.flatMap(({ desc, dvnLeft, dvnRight }) => [dvnLeft, dvnRight].map((dvn) => [Number(dvn), desc])))
}

async function translation(vehicleKey: string, from: string): Promise<Translate> {
  const [old, now] = await Promise.all([namesIn(`${vehicleKey}_${from}`), namesIn(getGraphicsId(vehicleKey))])
  return (position) => {
    const { processNumber, processName, isManualName } = position
    const dvn = Number(processNumber)
    // Only a name that equals the former language's entry for its number is replaced. A name typed
    // by hand or differing from that list stays, and so does one with no counterpart in the new
    // list.
    const isListed = !isManualName && processName && processName === old.get(dvn)
    return isListed ? { ...position, processName: now.get(dvn) ?? processName } : position
  }
}

const withWork = (work: ModificationsRecord, translate: Translate): ModificationsRecord => ({
  ...work,
  added: work.added.map(translate),
  modified: work.modified.map(translate),
})

/** The lists and the hail drawing come from the server. Without a connection they stay as they are. */
async function freshWords(): Promise<(stored: InitialData) => Partial<InitialData>> {
  // A failed request is logged and resolves to undefined, which leads to the empty change below
  // instead of stopping the switch.
  const fresh = await controller.retrieveGlobalData(controller.contractId).catch(console.warn)
  if (!fresh) return () => ({})
  const { localizationData, selectablePartsDataHail, addDialogData } = fresh
  const { manualPositions, manualCategories } = fresh.configurationData
  // The stored configuration keeps its other members, since only the two manual lists are
  // replaced.
  return ({ configurationData, graphicsData }) => ({
    localizationData,
    selectablePartsDataHail,
    addDialogData,
    configurationData: { ...configurationData, manualPositions, manualCategories },
    ...(graphicsData && { graphicsData: { ...graphicsData, hail: fresh.graphicsData?.hail ?? graphicsData.hail } }),
  })
}

export async function followLanguage({ language, vehicleKey }: ContractInfo): Promise<void> {
  const now = getLanguageCode()
  if (!language || language === now) return
  const folder = contractFolder(controller.contractId)
  // Both are ready before the first write, so a failure here leaves the stored contract untouched.
  const [translate, wordsFor] = await Promise.all([translation(vehicleKey, language), freshWords()])
  await changeData<InitialData>(folder, 'global', (global) => ({
    ...global,
    ...wordsFor(global),
    positionsData: { ...global.positionsData, allPositions: global.positionsData.allPositions.map(translate) },
  }))
  // Unsent work lies in its own file and has to be translated separately; a record without
  // positions is handed back unchanged.
  await changeData<Modifications>(folder, 'modifications', (work) =>
    work.positionsData ? { ...work, positionsData: withWork(work.positionsData, translate) } : work,
  )
  // The language is noted last. If an earlier step throws, the former one still stands there and
  // the next call repeats the work, which does no harm: a name already translated either no longer
  // matches the old list or maps to itself.
  await changeData<ContractInfo>(folder, 'info', (info) => ({ ...info, language: now }))
}
