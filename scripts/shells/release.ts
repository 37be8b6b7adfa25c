export interface Release {
  version: string
  /** Shops take an update only when this number has grown. */
  build: number
}

/** 1.2.3 is build 1002003. */
export function releaseOf(version: string): Release {
  const [major = 0, minor = 0, patch = 0] = version.split(/[.-]/).map(Number)
  return { version, build: major * 1_000_000 + minor * 1000 + patch }
}
