import type { AppWindow } from "#desktop-shell"

export interface MainReveal {
  isDestroyed(): boolean
  isVisible(): boolean
  isMinimized(): boolean
  show(): void
  /** Shows it where the user is now, not where the window was left. */
  revealAcrossSpaces(): void
  focusForeground(): void
}

/** A window's ways to the user's eye. Each does nothing once the window is gone. */
export function mainReveal(window: AppWindow): MainReveal {
  const whileAlive = (act: () => void) => (): void => {
    if (!window.isDestroyed()) act()
  }
  const restore = (): void => {
    if (window.isMinimized()) window.restore()
  }
  return {
    isDestroyed: () => window.isDestroyed(),
    isVisible: () => !window.isDestroyed() && window.isVisible(),
    isMinimized: () => !window.isDestroyed() && window.isMinimized(),
    show: whileAlive(() => {
      restore()
      window.show()
    }),
    revealAcrossSpaces: whileAlive(() => {
      restore()
      window.setVisibleOnAllWorkspaces(true)
      window.show()
      window.setVisibleOnAllWorkspaces(false)
    }),
    // A desktop may keep a window that only asks for the focus behind the one in use.
    focusForeground: whileAlive(() => {
      window.setAlwaysOnTop(true)
      window.focus()
      window.setAlwaysOnTop(false)
    })
  }
}
