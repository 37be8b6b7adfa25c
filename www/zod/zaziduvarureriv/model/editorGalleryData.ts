import { dataHelper } from './dataHelper.ts'

export interface ManufacturerGraphic {
  id: number | string
  /** JPEG as base64. */
  data: string
  [member: string]: unknown
}

/** The manufacturer's drawings of the current construction group. */
export const editorGalleryData = dataHelper.addInitializeData({
  hasManufacturerGraphics: false,
  manufacturerGraphics: [] as ManufacturerGraphic[] | null,
})

declare module '../../modules.ts' {
  interface Modules {
    'zod.model.editorGalleryData': typeof editorGalleryData
  }
}
