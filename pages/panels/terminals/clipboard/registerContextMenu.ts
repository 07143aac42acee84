export interface ContextMenuActions {
  /** Gives the function that closes the menu. */
  readonly open: (at: { readonly x: number; readonly y: number }) => () => void
  /** A program that asked for the mouse shows a menu of its own. */
  readonly isTaken: (event: MouseEvent) => boolean
}

/** Opens the terminal's own menu in place of the browser's. Gives the function that ends it. */
export function registerContextMenu(host: HTMLElement, actions: ContextMenuActions): () => void {
  let close: (() => void) | null = null
  const openMenu = (event: MouseEvent): void => {
    event.preventDefault()
    event.stopPropagation()
    close?.()
    close = actions.isTaken(event) ? null : actions.open({ x: event.clientX, y: event.clientY })
  }
  host.addEventListener("contextmenu", openMenu)
  return () => {
    host.removeEventListener("contextmenu", openMenu)
    close?.()
  }
}
