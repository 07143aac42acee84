import type { Connection } from "./Connection.ts"

/** Of `WM_HINTS`: the first field says which of the others count. */
const inputHint = 1
/** Of `_MOTIF_WM_HINTS`: the third field is the frame. */
const decorationsHint = 2

/** For the window manager: the window wants no keys, though it hears clicks. */
export function leaveKeyboard(connection: Connection, window: number): void {
  connection.write(window, "WM_HINTS", "WM_HINTS", [inputHint, 0, 0, 0, 0, 0, 0, 0, 0])
}

/**
 * Between the creation of the browser's window and its first appearance lie 30 ms, in which the window manager has to
 * be told.
 */
export function keepKeyboardFrom(connection: Connection, name: string): () => void {
  let ours: number | null = null
  const lookAt = async (window: number): Promise<void> => {
    if (ours !== null) return
    const instance = (await connection.read(window, "WM_CLASS")).toString()
    if (ours !== null || !instance.startsWith(`${name}\0`)) return
    ours = window
    leaveKeyboard(connection, window)
    await takeFrameOff(connection, window)
  }
  return connection.watchNewWindows(({ name: event, parent, wid, atom }) => {
    const isNew = event === "CreateNotify" && parent === connection.root
    const isChange = event === "PropertyNotify"
    if (isNew || (isChange && atom === connection.atom("WM_CLASS"))) void lookAt(wid)
    // The browser writes its own wish for a frame after the creation, too.
    else if (isChange && wid === ours && atom === connection.atom("_MOTIF_WM_HINTS")) {
      void takeFrameOff(connection, wid)
    }
  })
}

/** A window manager heeds that also later, though people have seen the frame by then. */
export async function takeFrameOff(connection: Connection, window: number): Promise<void> {
  const [, , decorations] = await connection.readNumbers(window, "_MOTIF_WM_HINTS")
  if (decorations === 0) return
  connection.write(window, "_MOTIF_WM_HINTS", "_MOTIF_WM_HINTS", [decorationsHint, 0, 0, 0, 0])
}
