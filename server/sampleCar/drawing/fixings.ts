import { add, times, unit, type Space } from './geometry.ts'
import { turned, type Shape, type Tone } from './shapes.ts'

/**
 * Bolts, nuts and clips are drawn larger than they are, so that a finger finds them: their measures are drawing units.
 * Each stands off its seat by `away`, and a centre line shows where it goes.
 */
const fixing =
  (profile: string, tone: Tone, corners?: number) =>
  (seat: Space, away: Space, size = 1): Shape =>
  (view) => {
    const grow = size / view.scale
    const place = add(seat, away)
    const tip = add(place, times(unit(away), Number.parseFloat(profile.slice(profile.indexOf(',') + 1)) * grow))
    return {
      ...turned(place, away, profile, { tone, corners, grow })(view),
      guides: [[view.at(seat), view.at(tip)]],
    }
  }

export const bolt = fixing('0.5,-3.4 0.5,0 1.5,0 1.5,0.35 1.05,0.35 1.05,1.3', 'steel', 12)
export const nut = fixing('1.5,0 1.5,0.35 1.05,0.35 1.05,1.2 0.5,1.2:gap', 'steel', 12)
export const clip = fixing('0.2,-2.8 0.75,-1.5 0.45,-0.4 1.55,0 1.35,0.5', 'black', 16)
export const plug = fixing('0.7,-1 0.7,0 1.7,0 1.5,0.5', 'rubber', 20)
