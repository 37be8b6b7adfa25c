/** Papers show a vehicle's number in groups. Typed with their blanks it would not fit into the field, and lose its end. */
export function takeVinInGroups(input: HTMLInputElement): void {
  input.addEventListener('input', () => {
    if (!/\s/.test(input.value)) return
    const place = input.value.slice(0, input.selectionEnd ?? undefined).replaceAll(/\s/g, '').length
    input.value = input.value.replaceAll(/\s/g, '')
    input.setSelectionRange(place, place)
  })
}
