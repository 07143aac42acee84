import type { AppWindow } from "./AppWindow.ts"
import type { Point } from "./geometry.ts"
import type { View } from "./View.ts"

/**
 * Those that edit press their key, for editors that know only that. In an element with the attribute
 * `data-desktop-shell-unpressed` they don't: in a terminal, the key to copy ends a program.
 */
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

/** What a role is called where its entry has no label, and the link entry of text menus. */
export type MenuTexts = Readonly<Record<MenuRole | "copyLink", string>> & {
  /** "Ctrl Shift N" as it stands on the user's keys. */
  readonly nameKeys?: (keys: string) => string
}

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
      readonly accelerator?: string | undefined
      /** Gets the view that had the focus, if one had it. */
      readonly onClick: (window: AppWindow | null, view?: View | null) => void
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
      /** The letter of the label that opens it at once. */
      readonly accessKey?: string
      readonly entries: readonly MenuEntry[]
    })

export interface Menus {
  /**
   * Settles when the menu has closed. The place counts from the upper corner of the window's page where
   * its lines begin; without one the menu opens at the pointer.
   */
  popup(window: AppWindow, entries: readonly MenuEntry[], place?: Point): Promise<void>
}

export interface MessageBox {
  readonly type: "info" | "question" | "warning" | "error"
  readonly title: string
  readonly message: string
  readonly detail?: string
  readonly buttons: readonly string[]
  readonly defaultButton?: number
  /** What Escape, closing the box and an abort answer; -1 without it. */
  readonly cancelButton?: number
}

/** A message box in which the user writes. */
export interface TextQuestion {
  readonly title: string
  readonly message: string
  readonly detail?: string
  readonly fields: readonly {
    readonly label: string
    readonly value?: string
    readonly isSecret?: boolean
  }[]
  readonly buttons: readonly [submit: string, cancel: string]
}
