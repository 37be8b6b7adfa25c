import { dataHelper } from './dataHelper.ts'
import type { ImageId } from './imageData.ts'
import type { Dvn, Lookup } from './records.ts'

interface ImageInformation {
  width?: number
  height?: number
  desc?: string | null
  /** Pixels for which the thumbnail at hand was loaded. */
  thumbSize?: number
}

/** The case images as the part selection sees them. */
export const zodImageData = dataHelper.addInitializeData({
  /** JPEG as base64. */
  thumbnails: {} as Lookup<string>,
  imageData: {} as Lookup<ImageInformation>,
  /** The parts that an image shows. -123456789 stands for the case as a whole. */
  dvnsById: {} as Lookup<Dvn[]>,
  idsByDvn: {} as Lookup<ImageId[]>,
  /** Number of fast-track images of a part. */
  dvnByFT: {} as Lookup<number>,
  /** In display order. */
  order: [] as ImageId[],
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.zodImageData': typeof zodImageData
  }
}
