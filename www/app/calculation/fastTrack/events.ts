/** Brings the number of damage positions. */
export const fastTrackDamagePositionCountUpdate = 'fast-track.damage-position-count-update'
/** The server may have other damage than it last calculated. */
export const fastTrackDamageChange = 'fast-track.damage-change'
