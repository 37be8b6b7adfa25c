/** The pictures in the rows of the damage list: what kind of position it is, and what is special about it. */
export const damageListIcons = [
  ...[
    'btnExtensionGroup',
    'btnExtensionMan',
    'btnZidadAdditional',
    'btnZidadExternal',
    'btnZidadGroup',
    'btnZidadHail',
    'btnZidadIFL',
    'btnZidadInvalid',
    'btnZidadMaintenance',
    'btnZidadManual',
    'btnZidadOpelGoodwill',
    'btnZidadRefurbish',
    'btnZidadSuppress',
  ].map((name) => `buttons/${name}Grey`),
  ...['carbodyNot', 'carbodyOnly', 'crossSeries', 'external', 'fastTrack', 'images', 'predamage', 'usedPart'].map(
    (name) => `posInfo/${name}`,
  ),
]
