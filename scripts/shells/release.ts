export interface Release {
  /** Of the app in the shops. */
  id: string
  name: string
  version: string
  /** Shops take an update only when this number has grown. */
  build: number
}

/** 1.2.3 is build 1002003. */
export function buildOf(version: string): number {
  const [major = 0, minor = 0, patch = 0] = version.split(/[.-]/).map(Number)
  return major * 1_000_000 + minor * 1000 + patch
}

/** Who uploads the same version twice has raised the number by hand. */
export const later = (old: string, build: number): string => (Number(old) > build ? old : String(build))
