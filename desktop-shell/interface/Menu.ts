import type { Point } from "./geometry.ts"
import type { AppWindow } from "./AppWindow.ts"

export type MenuRole =
  | "undo"
  | "redo"
  | "cut"
  | "copy"
  | "paste"
  | "pasteAndMatchStyle"
  | "delete"
  | "selectAll"
  | "reload"
  | "forceReload"
  | "toggleDevTools"
  | "togglefullscreen"
  | "minimize"
  | "close"
  | "quit"
  | "about"

interface EntryState {
  readonly isVisible?: boolean
  readonly isEnabled?: boolean
}

/** One entry type for the application menu, context menus and the tray. */
export type MenuEntry =
  | { readonly type: "separator" }
  | (EntryState & {
      readonly type: "action" | "checkbox"
      readonly label: string
      readonly isChecked?: boolean
      /** Shown at the entry's end, such as "Ctrl+Shift+N". */
      readonly accelerator?: string
      readonly onClick: (window: AppWindow | null) => void
    })
  | (EntryState & {
      readonly type: "role"
      readonly role: MenuRole
      readonly label?: string
      readonly accelerator?: string
    })
  | (EntryState & {
      readonly type: "submenu"
      readonly label: string
      readonly entries: readonly MenuEntry[]
    })

export interface Menus {
  /** Settles when the menu has closed. Without a place it opens at the pointer. */
  popup(window: AppWindow, entries: readonly MenuEntry[], place?: Point): Promise<void>
}

export interface MessageBox {
  readonly type: "info" | "question" | "warning" | "error"
  readonly title: string
  readonly message: string
  readonly detail?: string
  readonly buttons: readonly string[]
  readonly defaultButton?: number
  /** What Escape, closing the box and an abort answer. */
  readonly cancelButton?: number
}
