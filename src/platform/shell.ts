interface Shell {
  getPlatform(): 'android' | 'ios' | 'web'
}

/** The native shells put this object into the page before our scripts run; a browser has none. */
const shell = (globalThis as { Capacitor?: Shell }).Capacitor

export const platform = shell?.getPlatform() ?? 'web'
export const isNative = platform !== 'web'
