/*
 * Works on one table of selection fields: loads their options, fills them from the case, finds
 * gaps and turns a choice into patch operations. The table and the case's data both live in the
 * shared `state`, and the ending decides which table is meant. Operations that can be chained
 * return `this`, the object they were called on, so they must be called as its methods. Resources
 * have to be built before options can be requested.
 */
import { resources } from '../../../shell/resources.ts'
import type { ServerRequests } from '../../../shell/serverRequests.ts'
import type { PatchOperation } from '../../../shell/types.ts'
import type { IdentificationOption } from '../../identification/types.ts'
import {
  baseKeysOf,
  isChosen,
  type FieldMeta,
  type OptionsAnswer,
  type SelectionOption,
  type SelectionState,
} from './fieldMeta.ts'

/** The choice that the case holds for a field, if it has both text and code. */
export function pairIn(vehicleData: SelectionState['vehicleData'], key: string): IdentificationOption | false {
  if (!(key in vehicleData && `${key}_code` in vehicleData)) return false
  return { key: vehicleData[`${key}_code`], value: vehicleData[key] } as IdentificationOption
}

/** The keys before the first one that fails the test. */
export function leadingRun(keys: string[], test: (key: string) => boolean): string[] {
  // With type and model present but no manufacturer between them, the run is just the type, since
  // the later model is not looked at.
  const end = keys.findIndex((key) => !test(key))
  return end < 0 ? keys : keys.slice(0, end)
}

/** The operations that exist once for the main table and once for the phantom's. They become members of the service. */
export function tableOperations(state: SelectionState, server: ServerRequests, ending: '' | '_phantom') {
  // Looked up at each call, because a reset or a special vehicle puts another table into the
  // state.
  const table = () => (ending ? state.fieldsMetaPhantom : state.fieldsMeta)
  const keys = (): string[] => Object.keys(table())
  const isInCase = (name: string): boolean => name in state.vehicleData

  function fieldAt(key: string): FieldMeta {
    const field = table()[key]
    if (!field) throw new Error(`The selection has no field ${key}`)
    return field
  }
  function change(key: string, members: Partial<FieldMeta>): void {
    Object.assign(fieldAt(key), members)
  }

  async function requestOptions(key: string): Promise<OptionsAnswer> {
    const resource = state.fieldResource[key]
    if (!resource) throw new Error(`The field ${key} has no list of options`)
    return resource.get({ id: state.caseId })
  }

  /** Holds on to the record: by the time of the answer the table may be that of another case. */
  async function loadOptions(field: FieldMeta, request: Promise<OptionsAnswer>): Promise<void> {
    field.loading = true
    try {
      const { responseStatus, resultCode, content } = await request
      // Any other answer leaves the former options in place, while a good answer without content
      // empties them.
      if (responseStatus === 200 && resultCode === 'OK') field.options = content ?? []
    } finally {
      field.loading = false
    }
  }

  /** With `getPromise` the field is left alone, and the answer is the caller's. */
  function retrieveManualSelectionFieldOptions(key: string, getPromise: true): Promise<OptionsAnswer>
  function retrieveManualSelectionFieldOptions<Service>(this: Service, key: string, getPromise?: false): Service
  function retrieveManualSelectionFieldOptions(this: unknown, key: string, getPromise?: boolean): unknown {
    if (getPromise === true) return requestOptions(key)
    // An unknown field throws to the caller at once. A missing resource or a failed request ends
    // as a console warning.
    loadOptions(fieldAt(key), requestOptions(key)).catch(console.warn)
    return this
  }

  /** With `force` the case's choice becomes an option, too. */
  function fillFromCase(key: string, force?: boolean): void {
    const field = fieldAt(key)
    const pair = pairIn(state.vehicleData, key)
    // `pairIn` wants a code as well, so a typed text without one gives '' here; `init` fills such
    // texts in afterwards.
    if (field.flat) return change(key, { value: (pair && pair.value) || '' })
    // Code and text must both match. If the list has code 1 with another text than the case, the
    // case's pair counts as not listed.
    const isListed = pair && field.options?.some((option) => option.key === pair.key && option.value === pair.value)
    if (force === true && pair && !isListed) field.options?.push(pair)
    // The empty option is a record without members, not false: `isChosen` takes it for no choice,
    // but `allClassificationGroupsSelected` accepts it.
    field.selected = pair || state.emptyOptionField
  }

  const firstEmptyKey = (): string | false => keys().find((key) => !isChosen(fieldAt(key))) ?? false
  const deleteField = (key: string): void => void delete table()[key]

  return {
    retrieveManualSelectionFieldOptions,
    setManualSelectionFieldOptions: (key: string, options: SelectionOption[]) => change(key, { options }),
    startManualSelectionFieldLoading: (key: string) => change(key, { loading: true }),
    stopManualSelectionFieldLoading: (key: string) => change(key, { loading: false }),
    deleteManualSelectionField: deleteField,
    isManualSelectionFieldLast: (key: string): boolean => keys().at(-1) === key,
    // A required field that has been deleted from the table no longer blocks: without a
    // manufacturer field, the model can be chosen. An unknown key gives false.
    checkManualSelectionFieldReq: (key: string): boolean =>
      table()[key]?.requires.every((required) => !table()[required] || isChosen(table()[required])) ?? false,
    // Without the check an unknown key would have index -1, and the slice from 0 would return the
    // whole table.
    getDescendantManualSelectionFields: (key: string): string[] =>
      key in table() ? keys().slice(keys().indexOf(key) + 1) : [],
    // Asks the case for the four base codes, whether or not their fields are still in the table.
    getClassificationGroupsReq: (): boolean => baseKeysOf(ending).every((key) => isInCase(`${key}_code`)),
    getClassificationGroupsFieldsKeys: (): string[] => keys().filter((key) => fieldAt(key).classification),
    getNextEmptyManualSelectionFieldKeyFromFieldsMeta: firstEmptyKey,
    getNextEmptyManualSelectionFieldKeyFromVehicleData: (): string | false =>
      keys().find((key) => !isInCase(key)) ?? false,
    getLastManualSelectionFieldKeyFromVehicleData: (): string | false => leadingRun(keys(), isInCase).at(-1) ?? false,

    // Text and code go out together so that the case can't keep one of an older choice. With
    // nothing chosen, both values are undefined.
    getPatchDataArrayFromFieldMeta(key: string): PatchOperation[] {
      const { modelField, selected } = fieldAt(key)
      const option = selected || {}
      return [
        { op: 'replace', path: modelField, value: option.value },
        { op: 'replace', path: `${modelField}_code`, value: option.key },
      ]
    },

    _buildFieldsGetterResources<Service>(this: Service): Service {
      // Keys without a known request get no resource, and asking for their options is then
      // rejected. Both tables put their resources into the same record.
      for (const key of keys().filter((name) => Object.hasOwn(resources.vehicleIdentification, name)))
        state.fieldResource[key] = { get: ({ id }) => server.get(`vehicleIdentification.${key}`, { id }) }
      return this
    },

    /** Deletes the first empty field only. */
    cleanupNextEmptyFields<Service>(this: Service): Service {
      const key = firstEmptyKey()
      if (key) deleteField(key)
      return this
    },

    setManualSelectionFieldFromVehicleDataKey<Service>(this: Service, key: string, force?: boolean): Service {
      fillFromCase(key, force)
      return this
    },

    setManualSelectionFieldsFromVehicleData<Service>(this: Service, force?: boolean): Service {
      for (const key of keys()) fillFromCase(key, force)
      return this
    },

    /** Also deletes the fields of which the case holds nothing. */
    setManualSelectionFieldsFromVehicleDataFixed<Service>(this: Service, force?: boolean): Service {
      // `keys()` gives a separate array, so deleting fields during the loop skips none.
      for (const key of keys()) {
        // Text or code alone is enough to keep a field, though its selection is then the empty
        // option.
        if (isInCase(key) || isInCase(`${key}_code`)) fillFromCase(key, force)
        else deleteField(key)
      }
      return this
    },
  }
}
