type Value = string | number | boolean | null | undefined

/** Fills {0}, {1} and so on wherever they stand. The values come one by one or as one list. */
export function format(text: string, ...values: [Value | readonly Value[], ...Value[]]): string {
  const list = Array.isArray(values[0]) ? (values[0] as readonly Value[]) : (values as Value[])
  return list.reduce<string>((filled, value, index) => filled.replaceAll(`{${index}}`, () => String(value)), text)
}

export const capitalize = (text: string): string => text.charAt(0).toUpperCase() + text.slice(1)
