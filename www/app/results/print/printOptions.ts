import { reactive } from 'vue'
import type { DataRecord } from '../../entities/paths.ts'
import { createTurns } from '../../shell/turns.ts'
import type { Option, PatchOperation } from '../../shell/types.ts'
import { granted } from '../answers.ts'
import { printGroups, type PrintGroup } from '../resultsFormula.ts'
import type { ResultsServices } from '../services.ts'
import type { FlagEntry, Flags } from './printConfService.ts'
import type { PrintDialogData } from './printConfigurationModalController.ts'

/** Stands for the case's own flags. */
export const noConfObject: Option = { code: '__sys_no_config', value: '' }

const namePath = 'result/selected_print_configuration'
const codePath = `${namePath}_code`

interface PrintedCase {
  caseId: string
  /** The section of the case that holds the flags; kept as the server has it. */
  result: DataRecord
  configurations: Option[]
  /** Brings the field of a flag that is on into view. */
  openParentGroup(flag: string): void
}

/** Which results go into the report: the case's own flags, or those of a named configuration. To be called while a page is set up. */
export function usePrintOptions(services: ResultsServices, printed: PrintedCase) {
  const { caseErrorHandler, caseService, events, messageService, printConfService } = services
  const { caseId, result } = printed
  const shown: PrintDialogData = reactive({
    printConfigurationsCollection: [noConfObject, ...printed.configurations],
    printConfiguration: {},
    selectedPrintConfiguration: undefined,
  })
  const turns = createTurns()
  /** Each change takes several requests, which must not mix with those of the next. */
  const inTurn = (work: () => Promise<void>): Promise<void> => turns(caseId, work)
  /** Counts what the user does; a late answer must not undo what he did since. */
  let newest = 0
  let flips = 0

  const patch = (operations: PatchOperation[]) => granted(caseService.patch(caseId, operations))
  const entries = (): Option[] => shown.printConfigurationsCollection
  const entryOfCase = (): Option =>
    entries().find(({ value }) => value === result.selected_print_configuration) ?? noConfObject
  const isEntryOfCase = (entry: Option | undefined): boolean =>
    (result.selected_print_configuration ?? undefined) === entry?.value &&
    (result.selected_print_configuration_code ?? undefined) === entry?.code

  function show(flags: FlagEntry[]): void {
    shown.printConfiguration = Object.fromEntries(flags.map((flag) => [flag.code, flag])) satisfies Flags
    for (const { code, value } of flags) if (value === true) printed.openParentGroup(code)
  }
  const flagsOfCase = (): FlagEntry[] =>
    Object.entries(result).flatMap(([code, value]) => (code.startsWith('print_') ? { code, value } : []))
  const loadEmptyConfiguration = (): void => show(flagsOfCase())

  async function storeFlags(flags: FlagEntry[]): Promise<void> {
    await patch(flags.map(({ code, value }) => ({ op: 'replace', path: `result/${code}`, value })))
    for (const { code, value } of flags) result[code] = value
  }

  async function storeSelection(entry?: Option): Promise<void> {
    const values = Object.entries({ [namePath]: entry?.value, [codePath]: entry?.code })
    await patch(values.map(([path, value]) => (entry ? { op: 'replace', path, value } : { op: 'remove', path })))
    Object.assign(result, {
      selected_print_configuration: entry?.value,
      selected_print_configuration_code: entry?.code,
    })
  }

  async function take(entry: Option | undefined, isWanted: () => boolean): Promise<void> {
    if (isEntryOfCase(entry)) return
    if (entry?.code === noConfObject.code) return storeSelection()
    const items = entry && ((await granted(printConfService.getPrintConf({ name: entry.value }))).content ?? [])
    if (!isWanted()) return
    const flags = (items ?? flagsOfCase()).map(({ code, value }) => ({ code, value: !!entry && value === 'true' }))
    show(flags)
    await storeSelection(entry)
    try {
      await storeFlags(flags)
    } catch (failure) {
      // The case must not bear the name of flags that it hasn't got.
      if (entry) await storeSelection().catch(console.warn)
      throw failure
    }
  }

  /** Without an entry, as when the case's configuration was deleted, nothing is printed any more. */
  function loadPrintConfiguration(entry: Option | undefined): Promise<void> {
    const turn = ++newest
    const isWanted = (): boolean => turn === newest
    shown.selectedPrintConfiguration = entry
    return inTurn(async () => {
      if (!isWanted()) return
      const flipsBefore = flips
      await take(entry, isWanted).catch((failure: unknown) => {
        caseErrorHandler(failure)
        if (isWanted()) shown.selectedPrintConfiguration = entryOfCase()
      })
      // Flags that a configuration lacks stay as the case has them, and so they are shown.
      if (isWanted() && flips === flipsBefore) loadEmptyConfiguration()
    })
  }

  const openSaveAsPrintConfigurationDialog = () =>
    messageService.printConfig('case.edit.results.printConfigModal.title', { ...shown })

  /** Stores all flags as the case's own. Rejects when they have not arrived. */
  async function saveCaseConf(): Promise<void> {
    if (!shown.selectedPrintConfiguration && (await openSaveAsPrintConfigurationDialog())) return
    const turn = ++newest
    const flags = printConfService.toArray(shown.printConfiguration)
    await inTurn(async () => {
      await storeFlags(flags)
      if (turn === newest) shown.selectedPrintConfiguration = noConfObject
      await storeSelection().catch(console.warn)
    })
  }

  async function reloadList(savedName?: string): Promise<void> {
    const { content = [] } = await granted(printConfService.getPrintConfigurations())
    shown.printConfigurationsCollection = [noConfObject, ...content]
    const selected = shown.selectedPrintConfiguration
    if (!selected && !savedName) return
    const isWanted = ({ code, value }: Option): boolean =>
      selected ? code === selected.code && value === selected.value : value === savedName
    const entry = entries().find(isWanted)
    // A reader keeps configurations too, but the case stays as it is.
    if (caseService.getCanIEditTheCase()) await loadPrintConfiguration(entry)
    else shown.selectedPrintConfiguration = entry ?? noConfObject
  }
  events.on('printConfigurationsUpdated', (savedName) => void reloadList(savedName).catch(services.reportFailure))

  const isOn = (flag: string): boolean => (shown.printConfiguration[flag]?.value ?? result[flag]) === true
  function setFlag(code: string, value: boolean): void {
    flips++
    shown.printConfiguration[code] = { code, value }
  }

  return {
    shown,
    isOn,
    setFlag,
    isAllOn: (group: PrintGroup): boolean => printGroups[group].slice(1).every(isOn),
    loadPrintConfiguration,
    saveCaseConf,
    openSaveAsPrintConfigurationDialog,

    openDeletePrintConfigurationDialog: () =>
      messageService.printDelete('case.edit.results.printDeleteModal.title', { ...shown }),

    /** Looking at a case changes nothing in it. */
    initPrintConfiguration(): void {
      shown.selectedPrintConfiguration = entryOfCase()
      loadEmptyConfiguration()
    },

    selectSectionForPrint(group: PrintGroup, print: boolean): Promise<void> {
      for (const flag of printGroups[group]) setFlag(flag, print)
      return saveCaseConf()
    },
  }
}

export type PrintOptions = ReturnType<typeof usePrintOptions>
