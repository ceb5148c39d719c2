import { loadEnv } from 'vite'

const { UPDATE_KEY } = loadEnv('production', '.', '')

export default {
  appId: 'com.fengyuwan.market',
  appName: '丰屿湾市场',
  webDir: 'dist',
  backgroundColor: '#f5f7f5',
  android: { minWebViewVersion: 93 },
  // The page to show if the WebView is older than `minWebViewVersion`, or if the app can't be loaded.
  server: { errorPath: 'not-opened.html' },
  plugins: {
    // Requests go through the phone's native HTTP, so the back end doesn't have to allow the app's origin (CORS).
    CapacitorHttp: { enabled: true },
    // The pages extend behind the system bars. "LIGHT" stands for dark text in these bars: it lies on the light splash,
    // and on the white bottom of the pages.
    SystemBars: { insetsHandling: 'native', initialViewportFitValueHint: 'cover', style: 'LIGHT' },
    // How long the splash stays if the app doesn't hide it, in ms.
    SplashScreen: { launchShowDuration: 4000, backgroundColor: '#f5f7f5' },
    // Hot updates. If the first page of an update doesn't open in time, the shell returns to the files of the
    // installer, and never tries that update again.
    LiveUpdate: {
      publicKey: UPDATE_KEY || 'none', // without a key, the plugin would accept unsigned packages
      readyTimeout: 10_000,
      autoBlockRolledBackBundles: true,
      autoDeleteBundles: true,
    },
  },
}
