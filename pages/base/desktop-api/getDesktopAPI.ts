import type { DesktopAPI } from "#shared/desktop/desktop-api/index.ts"

declare global {
  interface Window {
    readonly desktopAPI?: DesktopAPI
  }
}

/** What the bridge script beside the page offers; null in a plain browser, and outside of any. */
export function getDesktopAPI(): DesktopAPI | null {
  return typeof window === "undefined" ? null : (window.desktopAPI ?? null)
}
