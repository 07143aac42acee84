let isOpen = false
const listeners = new Set<() => void>()

/** Whether the command palette is open, for whoever draws it and whoever closes it. */
export const commandPaletteState = {
  isOpen: () => isOpen,
  setOpen(next: boolean): void {
    if (next === isOpen) return
    isOpen = next
    for (const listener of listeners) listener()
  },
  /** Gives the function that removes the listener. */
  subscribe(listener: () => void): () => void {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  }
}
