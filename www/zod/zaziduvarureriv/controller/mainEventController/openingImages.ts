/*
 * Opens the image management with the groups it may offer: all images, the whole case, and single
 * parts. The parts are those given by the caller or, without any, those that have images. Closing
 * it leads to a fresh reading of the images.
 */
import { message } from '../../../global/zavInstance.ts'
import { withModule } from '../../../modules.ts'
import { imageData } from '../../model/imageData.ts'
import { selectablePartsData } from '../../model/selectablePartsData.ts'
import { dvnsOfImage, sidedPartLabel, wholeCase } from '../../util/imageParts.ts'
import { mainEventController, type MainEventController } from './types.ts'

const dvnsWithImages = (): number[] =>
  Object.entries(imageData.groupImageCount)
    .filter(([group, count = 0]) => Number(group) > 0 && count > 0)
    .map(([group]) => Number(group))

const isKnown = (dvn: number | string): boolean => Boolean(selectablePartsData.partsByDvn[dvn])

export const openingImages = {
  openImageManagement(dvns, imageId) {
    // Null, one part and a list all end as a list: null gives [], 55 gives [55].
    const given = [dvns ?? []].flat()
    // Given parts without data are dropped. The sort compares strings, so '10' comes before '9'.
    const shown = (given.length > 0 ? given.filter(isKnown) : dvnsWithImages()).map(String).toSorted()
    imageData.groups = ['', String(wholeCase), ...shown]
    imageData.groupDescriptions = {
      '': message('imageeditor.title.all'),
      [wholeCase]: message('imageeditor.title.global'),
      ...Object.fromEntries(shown.filter(isKnown).map((dvn) => [dvn, sidedPartLabel(Number(dvn))])),
    }
    imageData.isGroupSelectionVisible = true
    // With an image, the first offered part that it shows is preselected; without a match the
    // empty group for all images is used.
    const group = imageId ? shown.find((dvn) => dvnsOfImage(imageId).includes(Number(dvn))) : given[0]
    withModule('zod.dialog.imageManagement', (dialog) =>
      dialog.showImageManagement(group ?? '', () => mainEventController.imagesUpdated(), null, imageId, {
        buttonStyle: 'flat',
        galleryScrolling: 'zav',
      }),
    )
  },

  editImage: (imageId): void => mainEventController.openImageManagement(null, imageId),
} satisfies Partial<MainEventController>
