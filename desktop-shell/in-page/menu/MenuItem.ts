/** A menu as its page gets it. What can be chosen has a number, and that is the menu's answer. */
export type MenuItem = MenuSeparator | MenuChoice | Submenu

export interface MenuSeparator {
  readonly type: "separator"
}

export interface MenuChoice {
  readonly type: "choice"
  readonly id: number
  readonly label: string
  readonly isEnabled: boolean
  /** Only entries that can be checked have it. */
  readonly isChecked?: boolean
  /** The keys that do the same, as the user reads them. */
  readonly keys?: string
}

export interface Submenu {
  readonly type: "submenu"
  readonly label: string
  readonly isEnabled: boolean
  /** The letter that opens it at once. */
  readonly accessKey?: string
  readonly items: readonly MenuItem[]
}
