import { useSyncExternalStore } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { desktopApi, type PageDesktopAPI } from "./desktopApi.ts"

export interface Desktop {
  readonly isDesktop: boolean
  /** Null in a plain browser. Whoever uses it does without then, also when a member is missing. */
  readonly desktopApi: PageDesktopAPI | null
  readonly isWindows: boolean
  readonly isLinux: boolean
  readonly isFullScreen: boolean
}

let isFullScreen = false
const listeners = new Listeners()
desktopApi?.followFullScreen((isFullScreenNow) => {
  isFullScreen = isFullScreenNow
  listeners.tell()
})

/** The desktop around the page. */
export function useDesktop(): Desktop {
  const platform = desktopApi?.platform
  return {
    isDesktop: desktopApi !== null,
    desktopApi,
    isWindows: platform === "win32",
    isLinux: platform === "linux",
    isFullScreen: useSyncExternalStore(listeners.subscribe, () => isFullScreen)
  }
}
