/** The equipment that a new windscreen depends on. No car has both. */
export const windscreenDvn = 44_910
export const heatedWindscreen = { av: 240, name: { en: 'Heated windscreen', de: 'Beheizbare Frontscheibe' } }
export const reflectingWindscreen = { av: 241, name: { en: 'Heat-reflecting glass', de: 'Wärmereflektierendes Glas' } }
