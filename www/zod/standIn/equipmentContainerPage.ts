/** Stand-in for the equipment page that another system has: what the vehicle has in any case, and its extras to tick. */
import { markup, type Markup } from '../global/markup.ts'
import { pageData } from '../global/pageFrame.ts'
import { attrs, main } from '../global/templates.ts'
import { ZavClass } from '../global/zavClass.ts'
import { message } from '../global/zavInstance.ts'
import { drawForm, formPage, startForm } from './formPage.ts'
import type { EquipmentData, EquipmentGroup, EquipmentItem } from './records.ts'

function line({ id: group, choice }: EquipmentGroup, { id, name, isFitted, holds = [] }: EquipmentItem): Markup {
  if (choice === 'none') return markup`<li>${name}</li>`
  const field = choice === 'one' ? { type: 'radio', name: group } : { type: 'checkbox', name: `av${id}` }
  const input = attrs({ ...field, value: id, checked: isFitted, 'data-holds': holds.map((item) => item.id).join() })
  const contents = holds.length > 0 && markup`<small>${holds.map((item) => item.name).join(', ')}</small>`
  return markup`<li><label><input${input}><span>${name}${contents}</span></label></li>`
}

const list = (group: EquipmentGroup): Markup =>
  markup`<ul class="choices webFields">${group.items.map((item) => line(group, item))}</ul>`

/** The boxes that each package has ticked. They go with it when the user takes it back, or with the next that holds them. */
const brought = new WeakMap<HTMLInputElement, HTMLInputElement[]>()

/** A package brings what it holds, and is none without all of it. */
function followPackages({ target }: Event): void {
  const box = target as HTMLInputElement
  const boxes = [...document.querySelectorAll<HTMLInputElement>('#equipmentForm [type="checkbox"]')]
  const holds = (one: HTMLInputElement, other: HTMLInputElement) => one.dataset.holds!.split(',').includes(other.value)
  if (box.checked) {
    const added = boxes.filter((other) => holds(box, other) && !other.checked)
    brought.set(box, added)
    for (const other of added) other.checked = true
    return
  }
  for (const other of boxes) if (holds(other, box)) other.checked = false
  for (const item of brought.get(box) ?? []) {
    const keeper = boxes.find((other) => other.checked && holds(other, item))
    if (keeper) brought.get(keeper)?.push(item)
    else item.checked = false
  }
}

export const EquipmentContainerPageClass = ZavClass.extend({
  ...formPage,

  render(): void {
    const { title, chapters, groups } = pageData<EquipmentData>()
    const filled = chapters.map((one) => ({ ...one, content: groups.filter(({ id }) => id === one.id).map(list) }))
    const none = groups.length === 0 && markup`<p>${message('vehicleSelection.message.noEquipment')}</p>`
    drawForm('equipmentForm', markup`${main({ title, chapters: filled })}${none}`)
    document.forms[0]!.addEventListener('change', followPackages)
    startForm()
  },
})
