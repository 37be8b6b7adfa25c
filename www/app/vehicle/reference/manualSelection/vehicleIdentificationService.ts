/*
 * Holds the state of the manual vehicle selection and joins three sets of operations onto it:
 * those of the main table, the same for the phantom's, and its own, which need the case or the
 * helper. `init` resets the state, loads the case and both lists of groups, then builds the tables
 * and fills them. Whatever reads the tables works on this one reactive state, so a reset or a new
 * case reaches all operations. Calls that depend on the case's data need a finished `init`.
 */
import { reactive } from 'vue'
import type { CaseAnswer } from '../../../entities/case.ts'
import { FIRST_REGISTRATION } from '../../identification/constants.ts'
import type { HelperNeeds, VehicleIdentificationHelperService } from '../../identification/helperService.ts'
import {
  emptyState,
  isChosen,
  listMeta,
  type FieldMeta,
  type FieldsMeta,
  type OptionsAnswer,
  type SelectionOption,
} from './fieldMeta.ts'
import { leadingRun, pairIn, tableOperations } from './tableOperations.ts'

type Needs = Pick<HelperNeeds, 'server' | 'caseService'> & { helper: VehicleIdentificationHelperService }
/**
 * The intersection with string leaves out keys that can't take an ending, such as symbols.
 */
type ForPhantom<Operations> = { [Name in keyof Operations & string as `${Name}Phantom`]: Operations[Name] }

/** The same operations, each with "Phantom" at the end of its name. */
const forPhantom = <Operations extends object>(operations: Operations) =>
  Object.fromEntries(Object.entries(operations).map(([name, run]) => [`${name}Phantom`, run])) as ForPhantom<Operations>

/**
 * An option's text serves as the key of a new field. Each group requires the last field before it
 * that isn't flat: the first follows vehicle_submodel for a car but vehicle_type for a special
 * vehicle, and the second follows the first.
 */
function appendGroups(table: FieldsMeta, { content = [] }: OptionsAnswer): void {
  for (const { value: key } of content) {
    const required = Object.keys(table).findLast((other) => !table[other]?.flat)
    table[key] = { ...listMeta(key, required), classification: true }
  }
}

/** Keeps the selection of one case's vehicle and of its phantom as plain records. It is reactive, and `init` fills it. */
export function createVehicleIdentificationService({ server, caseService, helper }: Needs) {
  const state = reactive(emptyState())
  const main = tableOperations(state, server, '')
  const phantom = tableOperations(state, server, '_phantom')
  const askForGroups = (isPhantom: boolean): Promise<OptionsAnswer> =>
    helper.getClassificationGroupsResource(isPhantom).get({ id: state.caseId ?? '' })

  const own = {
    CONST: { constructionTimeAccordingTo: { FIRST_REGISTRATION } },
    // Replaces the members but keeps the state object, which the operations hold on to.
    resetSvc: (): void => void Object.assign(state, emptyState()),
    getCaseId: (): string | undefined => state.caseId,
    getVehicleFields: (caseId: string): Promise<CaseAnswer> => caseService.get(caseId),
    retrieveClassificationGroups: () => askForGroups(false),
    retrieveClassificationGroupsPhantom: () => askForGroups(true),
    getConstructionPeriods: helper.getConstructionPeriods,

    /** Sets the service up for a case. Gives false when it has been reset or given another case meanwhile. */
    async init(caseId: string): Promise<boolean> {
      own.resetSvc()
      state.caseId = caseId
      // Each reset creates a new phantom table, so this record marks the current run. The main
      // table would not do, as a special vehicle swaps it below. Comparing case ids would miss a
      // second `init` for the same case.
      const { fieldsMetaPhantom } = state
      // The three requests run side by side. If one fails, `init` rejects and the state stays as
      // the reset left it.
      const [{ casedata }, groups, phantomGroups] = await Promise.all([
        own.getVehicleFields(caseId),
        own.retrieveClassificationGroups(),
        own.retrieveClassificationGroupsPhantom(),
      ])
      if (fieldsMetaPhantom !== state.fieldsMetaPhantom) return false

      // A member that was removed from the case comes as null.
      const members = Object.entries(casedata?.vehicle_data ?? {}).filter(([, value]) => value !== null)
      // Other methods ask with `in` whether the case holds a member, so a key with null would
      // count as present.
      state.vehicleData = Object.fromEntries(members)
      state.useMarketIndex = 'vehicle_marketindex_code' in state.vehicleData
      // Needs the vehicle data from above, and must come before the groups are appended, or they
      // would land in the table that is given up.
      if (own.isVehicleTypeSpecial()) state.fieldsMeta = state.specialVehicleFieldsMeta
      appendGroups(state.fieldsMeta, groups)
      appendGroups(fieldsMetaPhantom, phantomGroups)
      state.classificationsReceived = true
      // Runs once the groups are in the tables, so that they get resources and choices too. The
      // option lists are still empty, so `true` adds the case's own choice.
      for (const table of [main, phantom])
        table._buildFieldsGetterResources().setManualSelectionFieldsFromVehicleData(true)
      // A name that was typed in has no code.
      for (const [key, field] of Object.entries(state.fieldsMeta))
        if (field.flat) field.value = String(state.vehicleData[key] ?? '')
      return true
    },

    isVehicleTypeSpecial: (): boolean => helper.isSpecial(state.vehicleData.vehicle_type_code),
    // A missing member means not identified; any value other than false means identified.
    isVehicleIdentified: (): boolean =>
      'vehicle_locked' in state.vehicleData && state.vehicleData.vehicle_locked !== false,
    isVehicleManualLockPossible: (): boolean =>
      own.isVehicleTypeSpecial() &&
      Boolean(own.getManualSelectionFieldValue('vehicle_manufacturer')) &&
      own.allClassificationGroupsSelected(),

    casePairToKeyValuePair: (key: string) => pairIn(state.vehicleData, key),
    isManualSelectionFieldSelected: (key: string): boolean => isChosen(state.fieldsMeta[key]),
    getManualSelectionFieldOptions: (key: string): SelectionOption[] => state.fieldsMeta[key]?.options ?? [],
    getManualSelectionFieldFromVehicleData: (key: string): FieldMeta | undefined =>
      key in state.vehicleData ? state.fieldsMeta[key] : undefined,

    // Gives '' for an unknown key, an empty option or a flat field without text.
    getManualSelectionFieldValue(key: string): string {
      const field = state.fieldsMeta[key]
      return (field?.flat ? field.value : field?.selected && field.selected.value) || ''
    },

    setManualSelectionFieldSelected(key: string, option: SelectionOption): void {
      const field = state.fieldsMeta[key]
      if (field) field.selected = option
    },

    // Builds a new list with the empty row in front, so a second call adds a second row. An
    // unknown key throws.
    addEmptyRowToOptions<Service>(this: Service, key: string, setSelected?: boolean): Service {
      main.setManualSelectionFieldOptions(key, [state.emptyOptionField, ...own.getManualSelectionFieldOptions(key)])
      if (setSelected === true) own.setManualSelectionFieldSelected(key, state.emptyOptionField)
      return this
    },

    getClassificationGroups: (): FieldsMeta =>
      Object.fromEntries(Object.entries(state.fieldsMeta).filter(([, field]) => field.classification)),
    /** Here the empty option counts as a choice. */
    allClassificationGroupsSelected: (): boolean =>
      Object.values(own.getClassificationGroups()).every(({ selected }) => selected),

    // A choice not yet in the case is passed over: with type and manufacturer chosen but just the
    // type in the case, the result is the type.
    getLastManualSelectionFieldKeyFromFieldsMeta(): string | false {
      const chosen = leadingRun(Object.keys(state.fieldsMeta), own.isManualSelectionFieldSelected)
      return chosen.findLast((key) => key in state.vehicleData) ?? false
    },
  }

  // Assigning to the reactive state keeps `fieldsMeta` and the other members live on the service.
  // The reset leaves the operations alone, since `emptyState` has none of their names.
  return Object.assign(state, main, forPhantom(phantom), own)
}

export type VehicleIdentificationService = ReturnType<typeof createVehicleIdentificationService>
