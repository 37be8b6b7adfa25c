/** Options of the tyre fields, which the app brings along. */
export interface TyreOption {
  /**
   * A string in the lists of states and units, but a number in the empty entries that start with
   * 0, so a strict comparison has to match the kind its list uses.
   */
  code: string | number
  value: string
}

export interface FrontEndSettings {
  case: {
    vehicleEdit: {
      tires: {
        vehicle_state_tires: TyreOption[]
        /**
         * Filled by `allTyreOptions` but left out by `tyreOptions`, so a reader has to expect
         * undefined.
         */
        vehicle_state_tires2?: TyreOption[]
        vehicle_spare_wheel: TyreOption[]
        vehicle_tread_depth_unit: TyreOption[]
      }
    }
  }
}

type Translate = (key: string) => string

/** Code and last part of the message key. */
const states = [
  ['new', 'new'],
  ['like_new', 'like_new'],
  ['roadworthy', 'roadworthy'],
  ['not_roadworthy', 'notRoadworthy'],
  ['well', 'well'],
  ['worn', 'worn'],
  ['washouts', 'washouts'],
] as const
const spareWheels = [
  ['spare_wheel', 'spareWheel'],
  ['compact_spare_wheel', 'compactSpareWheel'],
  ['repair_kit', 'repairKit'],
] as const

/**
 * Puts an empty choice first and translates the rest at the time of the call. The pair
 * `not_roadworthy`, `notRoadworthy` keeps the first part as its code and looks up the second at
 * the end of the message key.
 */
const stateOptions = (translate: Translate, list: readonly (readonly [string, string])[]): TyreOption[] => [
  { code: '', value: '' },
  ...list.map(([code, name]) => ({ code, value: translate(`case.edit.vehicleData.tires.state_tires.${name}`) })),
]

const otherOptions = (translate: Translate) => ({
  vehicle_spare_wheel: [
    { code: 0, value: '' },
    ...spareWheels.map(([code, name]) => ({
      code,
      value: translate(`case.edit.vehicleData.tires.spare_wheel.${name}`),
    })),
  ],
  vehicle_tread_depth_unit: [
    { code: 'mm', value: 'mm' },
    { code: 'percent', value: '%' },
  ],
})

/** The lists of old, in which tyres can also be new. */
export const allTyreOptions = (translate: Translate): FrontEndSettings => ({
  case: {
    vehicleEdit: {
      tires: {
        vehicle_state_tires: stateOptions(translate, states),
        vehicle_state_tires2: [{ code: 0, value: '' }, ...states.map(([code, value]) => ({ code, value }))],
        ...otherOptions(translate),
      },
    },
  },
})

/**
 * Leaves out the first two states by their position, so the list runs from `roadworthy` to
 * `washouts`. Whoever reorders `states` or adds to its front changes what is dropped here.
 */
export const tyreOptions = (translate: Translate): FrontEndSettings => ({
  case: {
    vehicleEdit: {
      tires: {
        vehicle_state_tires: stateOptions(translate, states.slice(2)),
        ...otherOptions(translate),
      },
    },
  },
})
