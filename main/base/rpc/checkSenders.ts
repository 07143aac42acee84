import type { ChannelEvent, Page } from "#desktop-shell"

/** The kinds of page that plain channels may accept. */
type DesktopSurface = "main_view" | "dictation_overlay"

export interface SurfacePages {
  readonly isMainView: (page: Page) => boolean
  readonly isDesktopAppDocument: (url: string) => boolean
  readonly isDictationOverlayContents: (webContentsId: number) => boolean
  /** Of the app's own page "dictation.html". */
  readonly dictationURL: string
}

/** Tells the app's own pages from all others that plain channels may hear of. */
export function checkSenders(pages: SurfacePages) {
  const desktopSurfaceOf = (sender: Page, documentUrl: string): DesktopSurface | null => {
    if (sender.isDestroyed()) return null
    if (pages.isMainView(sender)) {
      return pages.isDesktopAppDocument(documentUrl) ? "main_view" : null
    }
    const isDictation =
      pages.isDictationOverlayContents(sender.id) &&
      documentUrl.split(/[?#]/, 1)[0] === pages.dictationURL
    return isDictation ? "dictation_overlay" : null
  }

  const isAuthorizedDesktopIpcSender = (
    { sender, senderFrame }: ChannelEvent,
    allowedSurfaces: readonly DesktopSurface[]
  ): boolean => {
    if (!senderFrame || senderFrame.isDestroyed() || senderFrame !== sender.mainFrame) return false
    const surface = desktopSurfaceOf(sender, senderFrame.url)
    return surface !== null && allowedSurfaces.includes(surface)
  }

  return { desktopSurfaceOf, isAuthorizedDesktopIpcSender }
}
