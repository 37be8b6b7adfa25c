/** The views that the actions work with. The layout has loaded all of them before the user can do anything. */
import type { Tool } from '../../../global/drawing/shapes.ts'
import { message } from '../../../global/zavInstance.ts'
import { use } from '../../../modules.ts'
import { imageData } from '../../model/imageData.ts'
import { markAsStored } from './unsaved.ts'

export const layout = () => use('zod.view.imagesLayout')
export const canvas = () => use('zod.presenter.imgImage')
export const gallery = () => use('zod.presenter.imgGallery')
export const toolbar = () => use('zod.presenter.imgToolbar')
export const groupSelection = () => use('zod.presenter.imgGroupSelection')

export const state = {
  currentAction: null as Tool | null,
  /** The last request that changes something on the server; it never rejects. */
  writing: Promise.resolve() as Promise<unknown>,
}

export const showToolbox = (): void =>
  layout().showToolbox(imageData.currentImage ? (state.currentAction ?? 'custom') : null)

/** Shows the bean, which is as the server has it. */
export function showStored(): void {
  markAsStored()
  groupSelection().showGroupDropdown()
  gallery().showGallery()
  showToolbox()
  layout().resize()
  canvas().updateImage()
}

export function dropCurrentImage(): void {
  Object.assign(imageData, { currentImgId: null, currentImage: null, currentImgGroups: null, currentOptions: {} })
}

interface Outcomes<Reply> {
  done(reply: Reply): void
  fail(failure: unknown): void
}

/** Covers the panel until the server has answered; gives whether it did as asked. An answer for a panel that is gone is dropped. */
export async function waitFor<Reply>(
  key: string,
  request: Promise<Reply>,
  { done, fail }: Outcomes<Reply>,
): Promise<boolean> {
  const { $element } = layout()
  layout().showWaitScreen(message(key))
  const [outcome] = await Promise.allSettled([request])
  if (layout().$element !== $element) return false
  layout().hideWaitScreen()
  if (outcome.status === 'fulfilled') done(outcome.value)
  else fail(outcome.reason)
  return outcome.status === 'fulfilled'
}
