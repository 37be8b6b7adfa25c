import type { Markup } from '../markup.ts'

/** Templates by name, for records that name the one they are drawn with. Code that knows its template simply calls it. */
const templates = new Map<string, (record: never) => Markup>()

export function defineTemplates(named: Record<string, (record: never) => Markup>): void {
  for (const [name, template] of Object.entries(named)) templates.set(name, template)
}

export function renderTemplate(name: string, record: unknown): Markup {
  const template = templates.get(name)
  if (!template) throw new Error(`Unknown template ${name}`)
  return template(record as never)
}

/** The same for a template that may not be there yet: the module whose id is its name defines it. */
export async function loadAndRender(name: string, record: unknown): Promise<Markup> {
  if (!templates.has(name)) {
    const { isModuleId, loadByName } = await import('../../modules.ts')
    if (isModuleId(name)) await loadByName(name)
  }
  return renderTemplate(name, record)
}
