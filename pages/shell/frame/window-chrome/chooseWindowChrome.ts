import type { Desktop } from "../../../base/desktop-api/index.ts"

export interface WindowChrome {
  /** Missing where the title bar has no menu to open. */
  readonly openApplicationMenu?: (() => void) | undefined
  /** Whether the window's own buttons lie over the page's upper end. */
  readonly hasNativeWindowControls: boolean
}

/** What a page draws of its window. A Mac keeps its menu bar and buttons to itself. */
export function chooseWindowChrome({
  desktopApi,
  isFullScreen,
  isLinux,
  isWindows
}: Pick<Desktop, "isFullScreen" | "isLinux" | "isWindows"> & {
  readonly desktopApi: Pick<WindowChrome, "openApplicationMenu"> | null
}): WindowChrome {
  if (!desktopApi || !(isLinux || isWindows)) return { hasNativeWindowControls: false }
  return {
    openApplicationMenu: desktopApi.openApplicationMenu,
    hasNativeWindowControls: !isFullScreen
  }
}
