import { loadEnv } from 'vite'

const { UPDATE_KEY } = loadEnv('production', '.', '')

export default {
  appId: 'com.fengyuwan.market',
  appName: '丰屿湾市场',
  webDir: 'dist',
  backgroundColor: '#f5f7f5',
  android: { minWebViewVersion: 93 },
  // For WebViews that are older, and for a page that did not come.
  server: { errorPath: 'not-opened.html' },
  plugins: {
    // Requests leave through the phone's own HTTP: the back end need not know the origin of the app's pages.
    CapacitorHttp: { enabled: true },
    // The pages reach under the system's bars. "LIGHT" is dark text, on the splash and on the white foot of the pages.
    SystemBars: { insetsHandling: 'native', initialViewportFitValueHint: 'cover', style: 'LIGHT' },
    // The longest that it stays when no page comes up.
    SplashScreen: { launchShowDuration: 4000, backgroundColor: '#f5f7f5' },
    // Hot updates: one whose first page does not come in time makes way for the installer's own files, for good.
    LiveUpdate: {
      publicKey: UPDATE_KEY || 'none', // without any, the plugin would take unsigned packages
      readyTimeout: 10_000,
      autoBlockRolledBackBundles: true,
      autoDeleteBundles: true,
    },
  },
}
