/** The ages between which a set holds: two fields, and between them a slider with two handles. */
import { createElement, markup } from '../../../global/markup.ts'
import { giveBack, setAside } from '../base/events/fieldState.ts'
import { ratePage, type FactorTab } from '../costratesBase.ts'
import './ageRange.css'

/**
 * The end of the slider only: a higher age can still be typed and is kept in its field.
 */
const oldest = 25

const write = (field: HTMLInputElement, years: number): string =>
  (field.value = zavInstance.formatNumber(years, null, { ...ratePage().formatOptions, decimalPlaces: 2 }))

/**
 * Gives undefined for text that is no finite number, so that an empty field can be told from an
 * age of 0.
 */
function read({ value }: HTMLInputElement): number | undefined {
  const years = zavInstance.strToNumber(value, { decimalPlaces: 2 })
  return typeof years === 'number' && Number.isFinite(years) ? years : undefined
}

export function wireAgeRange(tab: FactorTab): void {
  const [least, most] = [tab.field('vehicleAgeMin'), tab.field('vehicleAgeMax')]
  const basis = tab.field<HTMLSelectElement>('vehicleAgeOrigin')!
  if (!least || !most) return
  const fields = [least, most]
  const slider = createElement(
    markup`<span class="vehicleAgeRange ageSlider">${fields.map(
      (field) => markup`<input type="range" min="0" max="${oldest}" aria-label="${field.ariaLabel}">`,
    )}</span>`,
  )
  least.parentElement!.after(slider)
  const handles = [...slider.querySelectorAll('input')]

  function showOnSlider(): number[] {
    // An empty lower age counts as 0 and an empty upper one as 25. Sorting puts ages typed in the
    // wrong order right: 12 and 5 become [5, 12].
    const ages = [Math.max(0, read(least!) ?? 0), read(most!) ?? oldest].toSorted((a, b) => a - b)
    // The browser holds a handle within 0 to 25, but the returned ages are not cut, so 30 goes
    // back to its field as 30.
    handles.forEach((handle, index) => (handle.valueAsNumber = ages[index]!))
    return ages
  }

  function updateVehicleAgeSlider(): void {
    const ages = showOnSlider()
    fields.forEach((field, index) => read(field) !== undefined && write(field, ages[index]!))
  }

  function followBasis(): void {
    const hasRange = basis.value !== ''
    for (const part of [least!.parentElement!, slider, most!.parentElement!]) part.hidden = !hasRange
    // Has to come before showOnSlider, which reads the fields again and would otherwise place the
    // handles by the old values.
    fields.forEach(hasRange ? giveBack : setAside)
    showOnSlider()
  }

  for (const [index, handle] of handles.entries()) {
    const field = fields[index]!
    handle.disabled = field.readOnly
    handle.addEventListener('input', () => {
      // One handle stops at the other.
      handle.valueAsNumber = (index === 0 ? Math.min : Math.max)(...handles.map((own) => own.valueAsNumber))
      write(field, handle.valueAsNumber)
    })
    // Dragging writes to the field without an event. On release the field gets its change event,
    // so its own listeners learn of the new age.
    handle.addEventListener('change', () => field.dispatchEvent(new Event('change')))
    field.addEventListener('change', updateVehicleAgeSlider)
  }
  basis.addEventListener('change', followBasis)
  // Brings the fields and the slider in line with the stored basis before the user has touched
  // anything.
  followBasis()
}
