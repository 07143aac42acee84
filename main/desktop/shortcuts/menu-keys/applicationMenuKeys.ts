import type { AppWindow, KeyInput } from "#desktop-shell"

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

  /** Gives the function that ends it. */
  const bindApplicationMenuKeys = (window: AppWindow): (() => void) => {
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
    window.page.on("before-input-event", hear)
    window.page.on("unhandled-input-event", hearUnhandled)
    window.on("blur", reset)
    return () => {
      window.page.off("before-input-event", hear)
      window.page.off("unhandled-input-event", hearUnhandled)
      if (!window.isDestroyed()) window.off("blur", reset)
    }
  }

  return { createApplicationMenuKeyFilter, bindApplicationMenuKeys }
}
