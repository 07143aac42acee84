import type { App, AppWindow, Channels } from "#desktop-shell"
import { WindowControlChannels } from "#shared/desktop/shell/channels.ts"
import { handleWindowDragReport } from "./handleWindowDragReport.ts"
import { isPoint } from "./isPoint.ts"
import { modalState } from "./modalState.ts"

/** What the main window and its page have to tell each other. */
export function setupWindowControlsIPC(
  app: Pick<App, "displayNearest">,
  channels: Channels,
  window: AppWindow
): void {
  channels.on(WindowControlChannels.CLOSE_WINDOW, () => window.close())
  channels.on(WindowControlChannels.RELOAD_VIEW, (_event, ignoreCache) => {
    // A load that is called off, or fails, is the main view's affair.
    window.page.reload({ ignoreCache: ignoreCache === true }).catch(() => {})
  })
  channels.handle(WindowControlChannels.IS_FULL_SCREEN, () => window.isFullScreen())
  channels.on(WindowControlChannels.MODAL_OPEN_CHANGED, (_event, isOpen) => {
    modalState.isOpen = isOpen === true
  })
  channels.on(WindowControlChannels.WINDOW_DRAG, (_event, report, cursor) => {
    if (isPoint(cursor)) handleWindowDragReport(app, window, report, cursor)
  })
}
