import type { App, AppWindow, Point } from "#desktop-shell"
import { WindowDragReports } from "#shared/desktop/shell/channels.ts"
import { readTitleBarAction } from "./readTitleBarAction.ts"

/** From a window's top left corner to the pointer that holds it. */
const offsets = new WeakMap<AppWindow, Point>()

/** Moves a window that the user holds by a part of its page. */
export function handleWindowDragReport(
  app: Pick<App, "displayNearest">,
  win: AppWindow,
  report: unknown,
  cursor: Point
): void {
  if (win.isDestroyed() || win.isFullScreen()) return
  if (report === WindowDragReports.START) startDrag(win, cursor)
  else if (report === WindowDragReports.MOVE) moveDrag(app, win, cursor)
  else if (report === WindowDragReports.DOUBLE_CLICK) void doubleClickTitleBar(win)
}

function startDrag(win: AppWindow, cursor: Point): void {
  const bounds = win.getBounds()
  const y = cursor.y - bounds.y
  if (!win.isMaximized()) {
    offsets.set(win, { x: cursor.x - bounds.x, y })
    return
  }
  // The window shrinks with the first move, and the pointer keeps its place along the title bar.
  const share = (cursor.x - bounds.x) / bounds.width
  offsets.set(win, { x: Math.round(share * win.getNormalBounds().width), y })
}

function moveDrag(app: Pick<App, "displayNearest">, win: AppWindow, cursor: Point): void {
  const offset = offsets.get(win)
  if (!offset) return
  const { workArea } = app.displayNearest(cursor)
  const place = { x: cursor.x - offset.x, y: Math.max(cursor.y - offset.y, workArea.y) }
  if (!win.isMaximized()) {
    win.setBounds(place)
    return
  }
  const { width, height } = win.getNormalBounds()
  win.unmaximize()
  win.setBounds({ ...place, width, height })
}

async function doubleClickTitleBar(win: AppWindow): Promise<void> {
  const action = await readTitleBarAction()
  if (action === "None") return
  if (action === "Minimize") win.minimize()
  else if (win.isMaximized()) win.unmaximize()
  else win.maximize()
}
