import type { CapacitorConfig } from '@capacitor/cli'

/** The shells for Android and iOS, which `npm run shells` makes ready for the platforms' own tools. */
const config: CapacitorConfig = {
  appId: 'org.example.motorclaims',
  appName: 'Motor claims',
  webDir: '.cache/shell',
  server: { androidScheme: 'https' },
}

export default config
