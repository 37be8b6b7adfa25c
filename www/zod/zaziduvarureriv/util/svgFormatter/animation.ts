/*
 * Blinks an element by switching its outline on a timer. The state lives in the object itself and
 * is reached by its name, not through `this`, so `animateNextStep` can be handed to `setTimeout`
 * as it is.
 */
import { formattingData, type SvgAttributes } from '../../model/formattingData.ts'
import { attributes } from './attributes.ts'

/** One element at a time blinks in two colours and then gets its own look back. */
export const animation = {
  /** Milliseconds between two steps. */
  animateDelay: 500,
  animateSteps: 20,
  $animateElem: null as Element | null,
  animateStep: 0,
  animateOriAttrs: {} as SvgAttributes,
  animateTimeout: null as ReturnType<typeof setTimeout> | null,

  animateColor(id: string): void {
    // Must come before the look is read: if the same element is already blinking, its highlight
    // would otherwise be saved as its own look.
    animation.stopAnimation()
    const element = document.getElementById(id)
    if (!element) return
    animation.$animateElem = element
    animation.animateOriAttrs = attributes.getSvgAttributes(element)
    attributes.changeSvgAttributes(element, formattingData.svgAttribsHighlight1, true)
    // The first colour is already on, so counting starts at 1.
    animation.animateStep = 1
    animation.animateTimeout = setTimeout(animation.animateNextStep, animation.animateDelay)
  },

  animateNextStep(): void {
    // The step reaches 20 after 19 changes, and the 20th timeout ends the blinking: 20 * 500
    // milliseconds make ten seconds.
    if (animation.animateStep >= animation.animateSteps) {
      animation.stopAnimation()
      return
    }
    const look =
      animation.animateStep % 2 === 0 ? formattingData.svgAttribsHighlight1 : formattingData.svgAttribsHighlight2
    attributes.changeSvgAttributes(animation.$animateElem, look, true)
    animation.animateStep += 1
    animation.animateTimeout = setTimeout(animation.animateNextStep, animation.animateDelay)
  },

  stopAnimation(): void {
    if (!animation.$animateElem) return
    attributes.changeSvgAttributes(animation.$animateElem, animation.animateOriAttrs, true)
    if (animation.animateTimeout) clearTimeout(animation.animateTimeout)
    Object.assign(animation, { $animateElem: null, animateStep: 0, animateOriAttrs: {}, animateTimeout: null })
  },
}
