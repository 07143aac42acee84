import type { AppWindow, KeyInput, Page } from "#desktop-shell"

export interface MenuKeysParts {
  /** True while the keys mean something else, such as in a menu that is open. */
  readonly menuKeysIgnored: () => boolean
  readonly popupApplicationMenu: (window: AppWindow) => void
}

/** Alt pressed and released alone opens the application menu, and so does F10. */
export function applicationMenuKeys({ menuKeysIgnored, popupApplicationMenu }: MenuKeysParts) {
  const createApplicationMenuKeyFilter = () => {
    let isAltPressedAlone = false
    return {
      isMenuKey({ type, key, alt, ctrl, shift, meta }: KeyInput): boolean {
        const wasAltPressedAlone = isAltPressedAlone
        isAltPressedAlone = false
        if (menuKeysIgnored()) return false
        if (type === "keyup") return key === "Alt" && wasAltPressedAlone
        const hasOtherModifier = ctrl || shift || meta
        if (key === "F10") return !alt && !hasOtherModifier
        isAltPressedAlone = key === "Alt" && !hasOtherModifier
        return false
      },
      reset(): void {
        isAltPressedAlone = false
      }
    }
  }

  /** For the window's own page or one over it. Gives the function that ends it. */
  const bindApplicationMenuKeys = (window: AppWindow, page: Page = window.page): (() => void) => {
    const filter = createApplicationMenuKeyFilter()
    const reset = (): void => filter.reset()
    let isMenuKey = false
    /** The page has its own use for the key that went down, such as when it records a shortcut. */
    let isTaken = false
    const hear = (input: KeyInput): void => {
      isMenuKey = filter.isMenuKey(input)
      if (input.type === "keydown") isTaken = true
    }
    const hearUnhandled = ({ type }: KeyInput): void => {
      if (type === "keydown") isTaken = false
      if (isMenuKey && !isTaken) popupApplicationMenu(window)
    }
    page.on("before-input-event", hear)
    page.on("unhandled-input-event", hearUnhandled)
    window.on("blur", reset)
    // Many desktops move a window that is dragged with Alt held.
    window.on("moved", reset)
    return () => {
      page.off("before-input-event", hear)
      page.off("unhandled-input-event", hearUnhandled)
      if (window.isDestroyed()) return
      window.off("blur", reset)
      window.off("moved", reset)
    }
  }

  return { createApplicationMenuKeyFilter, bindApplicationMenuKeys }
}
