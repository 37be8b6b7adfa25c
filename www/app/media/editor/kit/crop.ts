export interface Size {
  width: number
  height: number
}
/** A part of the picture as it is turned now; all four are shares of its width or height. */
export interface Crop {
  left: number
  top: number
  right: number
  bottom: number
}

export const wholePicture: Crop = { left: 0, top: 0, right: 1, bottom: 1 }
const smallest = 0.1

export const clamp = (value: number, least: number, most: number): number => Math.min(Math.max(value, least), most)

/** The same part after a quarter turn to the right. */
export const turnedCrop = ({ left, top, right, bottom }: Crop): Crop => ({
  left: 1 - bottom,
  top: left,
  right: 1 - top,
  bottom: right,
})

/** Moves the given edges, or with none the whole frame. It stays inside the picture and never becomes too small to be grabbed. */
export function draggedCrop(crop: Crop, edges: readonly (keyof Crop)[], across: number, down: number): Crop {
  const { left, top, right, bottom } = crop
  if (edges.length === 0) {
    const [x, y] = [clamp(across, -left, 1 - right), clamp(down, -top, 1 - bottom)]
    return { left: left + x, top: top + y, right: right + x, bottom: bottom + y }
  }
  const moved = {
    left: clamp(left + across, 0, right - smallest),
    top: clamp(top + down, 0, bottom - smallest),
    right: clamp(right + across, left + smallest, 1),
    bottom: clamp(bottom + down, top + smallest, 1),
  }
  return { ...crop, ...Object.fromEntries(edges.map((edge) => [edge, moved[edge]])) }
}

export const inPixels = (crop: Crop, { width, height }: Size) => ({
  left: Math.round(crop.left * width),
  top: Math.round(crop.top * height),
  width: Math.max(1, Math.round((crop.right - crop.left) * width)),
  height: Math.max(1, Math.round((crop.bottom - crop.top) * height)),
})
