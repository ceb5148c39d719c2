export default {
  appId: 'com.fengyuwan.market',
  appName: '丰屿湾市场',
  webDir: 'dist',
  backgroundColor: '#f5f7f5',
  plugins: {
    // Requests leave through the phone's own HTTP: the back end need not know the origin of the app's pages.
    CapacitorHttp: { enabled: true },
    // The pages reach under the status bar, which lies on their green head.
    SystemBars: { insetsHandling: 'native', initialViewportFitValueHint: 'cover', style: 'DARK' },
    // The longest that it stays when no page comes up.
    SplashScreen: { launchShowDuration: 4000, backgroundColor: '#f5f7f5' },
  },
}
