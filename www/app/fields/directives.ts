import type { Directive, ObjectDirective } from 'vue'
import { onChange, setVisible } from '../session/rightsDirectives.ts'
import type { HideForCountryService } from '../shell/clientSettings.ts'
import type { SecurityService } from '../shell/securityService.ts'
import { onlyDigits, onlyDigitsFloat } from './keyFilters.ts'

interface DirectiveNeeds {
  securityService: SecurityService
  userPermissions: { hasModule(id: string): boolean; getModules(): string[] }
  hideForCountryService: HideForCountryService
  /** Tells whether the open case is stored on the device. */
  caseAnywhere: { toOffline(): boolean }
}

/** Runs when the element is set up, and again after each change of the page around it. */
const always = (apply: (element: HTMLElement) => void): Directive<HTMLElement> => ({ mounted: apply, updated: apply })

/** Hands the keyboard focus on to another element, named by a selector. */
const eventFocusId: Directive<HTMLElement, string> = {
  mounted: (element, { value }) =>
    element.addEventListener('focus', () => document.querySelector<HTMLElement>(value)?.focus()),
}

/** Marks the second password field as invalid while it differs from the first, whose id is the value. */
const passwordsMatch: Directive<HTMLInputElement, string> = {
  mounted(element, { value: firstId }) {
    const first = document.getElementById(firstId) as HTMLInputElement | null
    const check = (): void => element.setCustomValidity(element.value === first?.value ? '' : 'passwordsmatch')
    for (const input of [element, first]) input?.addEventListener('input', check)
  },
}

/** Sliders stay where they are while an input in them is touched. */
const preventDrag: Directive<HTMLElement> = {
  mounted(element) {
    const allowSliding = (isAllowed: boolean): void => {
      for (const slider of document.querySelectorAll<HTMLElement & { swiper?: { allowTouchMove: boolean } }>(
        'swiper-container',
      )) {
        if (slider.swiper) slider.swiper.allowTouchMove = isAllowed
      }
    }
    for (const name of ['pointerdown', 'touchstart', 'dragstart']) {
      element.addEventListener(name, ({ target }) => target instanceof HTMLInputElement && allowSliding(false), {
        passive: true,
        capture: true,
      })
    }
    for (const name of ['pointerup', 'pointercancel', 'touchend', 'touchcancel', 'dragend', 'drop']) {
      element.addEventListener(name, () => allowSliding(true))
    }
  },
}

/** Covers the element with a loading sign between its events "loadingStart" and "loadingFinished". */
const velmoraPreloader: Directive<HTMLElement> = {
  mounted(element) {
    const cover = document.createElement('div')
    cover.className = 'velmora-preloader'
    cover.hidden = true
    const sign = cover.appendChild(document.createElement('div'))
    sign.className = 'loader loader-white-on-gray loader-center-vertical'
    element.before(cover)
    element.addEventListener('loadingStart', () => {
      const { offsetWidth, offsetHeight } = element
      Object.assign(cover.style, { width: `${offsetWidth}px`, height: `${offsetHeight}px` })
      cover.hidden = false
      setVisible(element, false)
    })
    element.addEventListener('loadingFinished', () => {
      cover.hidden = true
      setVisible(element, true)
    })
  },
  beforeUnmount: (element) => element.previousElementSibling?.remove(),
}

const ends = new WeakMap<HTMLElement, () => void>()

/** Gives the element a class while it is scrolled to the top of the view, or to as many pixels below as the argument says. */
const setClassWhenAtTop: ObjectDirective<HTMLElement, string> = {
  mounted(element, { value: className, arg }) {
    // The class may fix the element to the top, so its place is measured by a mark before it.
    const mark = document.createElement('div')
    element.before(mark)
    const check = (): void =>
      void element.classList.toggle(className, mark.getBoundingClientRect().top <= Number(arg ?? 0))
    document.addEventListener('scroll', check, { capture: true, passive: true })
    ends.set(element, () => {
      document.removeEventListener('scroll', check, { capture: true })
      mark.remove()
    })
  },
  beforeUnmount: (element) => ends.get(element)?.(),
}

/** Attributes of page elements, by the name under which templates write them after "v-". */
export function pageDirectives(needs: DirectiveNeeds): Record<string, Directive> {
  const { securityService, userPermissions, hideForCountryService, caseAnywhere } = needs
  return {
    'only-digits': onlyDigits,
    'only-digits-float': onlyDigitsFloat,
    'event-focus-id': eventFocusId,
    'passwords-match': passwordsMatch,
    'prevent-drag': preventDrag,
    'velmora-preloader': velmoraPreloader,
    'set-class-when-at-top': setClassWhenAtTop,
    'require-user-service': onChange((element, name) => {
      if (name) setVisible(element, securityService.userHasService(name))
    }),
    'require-user-feature': onChange((element, name) => {
      if (name) setVisible(element, securityService.userHasFeature(name))
    }),
    'user-hasnt-module': onChange((element, id) => setVisible(element, !userPermissions.hasModule(id))),
    'user-has-any-module': onChange((element) => setVisible(element, userPermissions.getModules().length > 0)),
    'hide-for-country': onChange((element, code) =>
      setVisible(element, !hideForCountryService.countryIsPartOfList(code)),
    ),
    'disable-offline': always((element) => {
      if (caseAnywhere.toOffline()) (element as HTMLButtonElement).disabled = true
    }),
  }
}
