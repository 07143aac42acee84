import type { DesktopAPI } from "#shared/desktop-api/index.ts"

declare global {
  interface Window {
    readonly desktopAPI?: DesktopAPI
  }
}

/** What the bridge script beside the page offers; null in a plain browser. */
export function getDesktopAPI(): DesktopAPI | null {
  return window.desktopAPI ?? null
}
