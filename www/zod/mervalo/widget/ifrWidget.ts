import { createElement, markup } from '../../global/markup.ts'
import { attrs } from '../../global/templates.ts'
import { message } from '../../global/zavInstance.ts'

export interface FrameOptions {
  cid?: string | number
  src?: string
  iframeId?: string
  /** Of an element that goes with the earlier frame. */
  doSaveId?: string
  visibility?: string
  width?: number | string
  height?: number | string
}

/** Shows the cost-rate page in a frame of the element, in place of an earlier one. "iframeAdded" has its id as `detail`. */
export function ifrWidget(element: Element, options: FrameOptions = {}): void {
  const { cid, src, iframeId: id, doSaveId = 'zidadArdDoSave' } = options
  const { visibility = 'visible', width = 1500, height = 800 } = options
  if (!cid || !src || !id) return
  for (const earlier of [doSaveId, id]) document.getElementById(earlier)?.remove()
  const title = message('vehicleRepair.lbl.activityRelatedData')
  const style = `display: block; border: 0; visibility: ${visibility}`
  element.append(createElement(markup`<iframe${attrs({ id, src, title, width, height, style })}></iframe>`))
  document.dispatchEvent(new CustomEvent('iframeAdded', { detail: [id] }))
}
