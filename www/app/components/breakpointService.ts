type Breakpoint = 'xs' | 'sm' | 'md' | 'lg'

/** Smallest width of each size class, in pixels: phone, upright tablet, tablet on its side, large screen. */
const widths: Record<Breakpoint, number> = { xs: 0, sm: 600, md: 992, lg: 1200 }

export class BreakpointService {
  getBreakpoint(): Breakpoint {
    const names = Object.keys(widths) as Breakpoint[]
    return names.findLast((name) => matchMedia(`(min-width: ${widths[name]}px)`).matches) ?? 'xs'
  }

  isBreakpoint(name: Breakpoint): boolean {
    return this.getBreakpoint() === name
  }
}
