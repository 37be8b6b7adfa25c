import { resources } from '../www/app/shell/resources.ts'

interface Address {
  operation: string
  segments: string[]
  fixed: number
}

const addresses: Address[] = list(resources).map(([operation, template]) => {
  const segments = template.replace('[ws_domain]', '').split('/').slice(1)
  return { operation, segments, fixed: segments.filter((segment) => !segment.startsWith(':')).length }
})

function list(table: object, prefix = ''): [operation: string, template: string][] {
  return Object.entries(table).flatMap(([name, entry]): [string, string][] =>
    typeof entry === 'string' ? [[prefix + name, entry]] : list(entry as object, `${prefix}${name}.`),
  )
}

/**
 * Finds the resource that an address belongs to. An address may come without the values at its end ("/notes" for
 * "/notes/:noteId"); of several candidates the one that says most about the address wins.
 */
export function findOperation(path: string): { operation: string; parameters: Record<string, string> } | undefined {
  const parts = path.split('/').slice(1).map(decodeURIComponent)
  const fits = ({ segments }: Address): boolean =>
    segments.length >= parts.length &&
    segments.every((segment, index) => segment.startsWith(':') || segment === parts[index])
  const [best] = addresses.filter(fits).toSorted((a, b) => a.segments.length - b.segments.length || b.fixed - a.fixed)
  if (!best) return undefined
  const named = parts.flatMap((part, index) => {
    const segment = best.segments[index]!
    return segment.startsWith(':') ? [[segment.slice(1), part]] : []
  })
  return { operation: best.operation, parameters: Object.fromEntries(named) as Record<string, string> }
}
