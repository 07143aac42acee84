import type { ShellWindow } from "./ShellWindow.ts"

/** Which window has the focus. Without a display every page says that it has it: the last one counts. */
export class Focus {
  #window: ShellWindow | null = null

  get window(): ShellWindow | null {
    return this.#window
  }

  take(window: ShellWindow): void {
    if (this.#window === window) return
    const before = this.#window
    this.#window = window
    before?.emit("blur")
    window.emit("focus")
  }

  leave(window: ShellWindow): void {
    if (this.#window !== window) return
    this.#window = null
    window.emit("blur")
  }
}
