import type { CapacitorConfig } from '@capacitor/cli'

/** Wraps the app, built with `npm run build -- --mode shell`, for Android and iOS; their own tools build the shells. */
const config: CapacitorConfig = {
  appId: 'org.example.motorclaims',
  appName: 'Motor claims',
  webDir: 'dist',
  server: { androidScheme: 'https' },
}

export default config
