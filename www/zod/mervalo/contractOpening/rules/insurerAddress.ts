/** The insurer's panel shows the chosen insurer, as the server will store it: under what the user has typed there. */
import { byId, selectById, setValue } from '../elements.ts'
import { page } from '../page.ts'
import type { AddressRow, InsurerOption } from '../records.ts'

const prefix = 'insurance'

const addresses = new WeakMap<HTMLOptionElement, AddressRow>()
/** By the select: what its last choice has put into the panel. */
const filled = new WeakMap<HTMLSelectElement, AddressRow>()

/** Once the select has an option for each of them. */
export function noteAddresses({ options }: HTMLSelectElement, insurers: InsurerOption[]): void {
  for (const [index, { address = {} }] of insurers.entries()) addresses.set(options[index]!, address)
}

export function followInsurerAddress(): void {
  const select = selectById('cboInsurance')
  const [option] = select.selectedOptions
  const address = (option && addresses.get(option)) ?? {}
  const former = filled.get(select)
  filled.set(select, address)
  if (!former) return
  for (const suffix of Object.keys({ ...former, ...address })) {
    const field = byId(prefix + suffix)
    const [old, text] = [former[suffix] ?? '', address[suffix] ?? '']
    if (field?.type === 'checkbox') field.checked = field.checked === Boolean(old) ? Boolean(text) : field.checked
    else if (field?.value === old && (text || field.type === 'text')) setValue(field.id, text)
  }
  page().onClickPOBox(prefix)
}
