/*
 * Builds the context menus of gallery images and turns each choice into a call. Entries are
 * closures over the image id, made afresh whenever a menu opens, so they reflect the assignments
 * and the possible ways of that moment. Two of the menus are handed to the coordinator to show;
 * the third is created directly inside a given parent element, by a callback that a gallery card
 * can hold on to.
 */
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { configurationData } from '../../model/configurationData.ts'
import type { ImageId } from '../../model/imageData.ts'
import type { Dvn, Maybe } from '../../model/records.ts'
import { contextMenuHelper, type ContextMenuEntry } from '../contextMenuHelper.ts'
import { dvnsOfImage, partLabel, waysToAssign } from '../imageParts.ts'
import { besidePointer, coordinator } from './display.ts'
import type { CardAction } from './gallery.ts'

/** A click by the keyboard has no pointer. */
function placeOf({ clientX, clientY, target }: MouseEvent): [x: number, y: number] {
  // The pointer counts unless both coordinates are 0, so a click at (0, 40) still opens beside the
  // pointer. Only (0, 0) on an element falls through to that element's upper left corner.
  if (clientX || clientY || !(target instanceof Element)) return [clientX + besidePointer, clientY + besidePointer]
  const { left, top } = target.getBoundingClientRect()
  return [left, top]
}

const viewEntry = (view: () => void): ContextMenuEntry => ({
  message: 'zozavarudu.lbl.imageView',
  dblClickDefault: true,
  function: view,
})

const editEntry = (edit: () => void): ContextMenuEntry => ({ message: 'zozavarudu.lbl.imageEdit', function: edit })

/**
 * `before` runs ahead of the command, at the click and not when the menu is built.
 */
const assignEntries = (id: ImageId, before?: () => void): ContextMenuEntry[] =>
  waysToAssign().map(({ command, label }) => ({
    label: message(label),
    function() {
      before?.()
      coordinator()[command](id)
    },
  }))

function showPartEntries(id: ImageId): ContextMenuEntry[] {
  const submenu = dvnsOfImage(id).map((dvn) => ({
    label: partLabel(dvn),
    function: () => coordinator().constructionGroupSelected(null, dvn),
  }))
  // An image without parts yields an empty list, so that spreading it adds no entry and no empty
  // submenu.
  return submenu.length > 0 ? [{ message: 'vehicleRepair.lbl.search.show', submenu }] : []
}

function checkEntry(id: ImageId, dvn: Dvn, text: string): ContextMenuEntry {
  // Read once while the menu is built, so the tick and the action agree: a ticked part is removed
  // by the click, an unticked one is added.
  const checked = dvnsOfImage(id).includes(dvn)
  const toggle = () => coordinator()[checked ? 'removeImageAssignment' : 'addImageAssignment'](id, dvn)
  return { message: text, checked, function: toggle }
}

export const menus = {
  isAssignmentPossible: (): boolean => waysToAssign().length > 0,

  showMenu(event: MouseEvent, id: ImageId): void {
    const ways = assignEntries(id)
    const assign = message('zozavarudu.lbl.assignImage')
    // Two or more ways go into a submenu. A single way becomes a direct entry whose label joins
    // both texts with a dash, and no way adds nothing.
    coordinator().showContextMenu(...placeOf(event), [
      viewEntry(() => coordinator().displayImage(id)),
      editEntry(() => coordinator().editImage(Number(id))),
      ...(ways.length > 1
        ? [{ label: assign, submenu: ways }]
        : ways.map((way) => ({ ...way, label: `${assign} - ${way.label}` }))),
      ...showPartEntries(id),
    ])
  },

  showAssignmentMenu(event: MouseEvent, id: ImageId): void {
    const ways = assignEntries(id, () => use('zod.view.mainLayout').hideImagePreview())
    coordinator().showContextMenu(...placeOf(event), [...ways, ...showPartEntries(id)])
  },

  /** The menu stays inside `parent`. */
  createAssignmentMenuCallback(parent: HTMLElement, dvns: Maybe<Dvn>[]): CardAction {
    // Empty places are dropped before the texts are chosen, so [null, dvn] counts as one part and
    // gets the single text. Left and right are matched by position, which makes the order of
    // `dvns` matter.
    const parts = dvns.filter((dvn): dvn is Dvn => Boolean(dvn))
    const texts =
      parts.length > 1
        ? ['zozavarudu.lbl.assignImageLeft', 'zozavarudu.lbl.assignImageRight']
        : ['zozavarudu.lbl.assignImageSingle']
    return (event, id) =>
      contextMenuHelper.createMenu(parent, ...placeOf(event), [
        viewEntry(() => coordinator().displayImageDialog(id)),
        editEntry(() => coordinator().openImageManagement(parts, Number(id))),
        ...(configurationData.readOnly ? [] : parts.map((dvn, index) => checkEntry(id, dvn, texts[index]!))),
      ])
  },
}
