import { message } from '../../global/zavInstance.ts'
import { imageData, type ImageGroup } from '../model/imageData.ts'

/** What the user reads for a group of images; its id where it has no description. */
export function imageGroupName(group: ImageGroup): string {
  const description = imageData.groupDescriptions?.[group]
  return description === '<global>' ? message('imageeditor.title.global') : (description ?? group)
}

/** Of a data address. */
export const base64Of = (address: string): string => address.slice(address.indexOf(',') + 1)
