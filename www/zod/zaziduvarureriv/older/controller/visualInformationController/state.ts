/** What the files of the visual information share. */
import type { Point, Tool } from '../../../../global/drawing/shapes.ts'
import type { ZoomedView } from '../../../../global/drawing/zoomedView.ts'
import { visualInfoAjaxBridge } from '../../model/visualInfoAjaxBridge.ts'
import { visualInformationView } from '../../view/visualInformationView.ts'
import { Album } from './album.ts'

/** One opening of the dialog. What answers late is meant for the one that has asked. */
export class Opening {
  readonly album = new Album()
  readonly panel: HTMLElement
  /** Whose photos these are, whatever the page asks for later. */
  readonly dvn: string
  hasList = false
  /** Until the photos that are on their way to the server have come back. */
  upload: Promise<void> | null = null
  zoomed: ZoomedView | null = null
  tool: Tool | null = null
  /** Of the shape that is being drawn. */
  points: Point[] = []
  textAnchor: Point | null = null
  /** Ends the listeners of the drawing layer. */
  layer = new AbortController()

  constructor(panel: HTMLElement, dvn: string) {
    this.panel = panel
    this.dvn = dvn
  }
}

export const dependencies = { view: visualInformationView, bridge: visualInfoAjaxBridge }
