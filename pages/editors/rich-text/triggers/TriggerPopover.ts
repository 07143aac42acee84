/**
 * A list that a typed character opens, such as the menu behind "/". The character and what follows
 * stand in the text until something is chosen. `useTriggerPopover` gives one,
 * `FocusTriggerPopover` draws its frame, `useNavigationListener` hears the keys.
 */
export interface TriggerPopover {
  readonly isOpen: boolean
  /** What stands between the trigger character and the cursor. */
  readonly query: string
  /** From the trigger character to the cursor, for `replaceRangeWithChip`. Null while closed. */
  readonly range: { readonly from: number; readonly to: number } | null
  /** Without `keepText` the trigger character and the query leave the text. */
  close(options: { readonly keepText: boolean }): void
}

export interface TriggerPopoverOptions {
  /** One character that is typed at the start of a block, after white space or after a chip. */
  readonly triggerChar: string
  /** The event on the document that carries the keys. Default: `SLASH_POPOVER_NAVIGATION_EVENT`. */
  readonly navigationEventName?: string
  readonly isEnabled?: boolean
  /** False: nothing is listed for the query, so Enter and the arrows belong to the text again. */
  readonly hasMatches?: (query: string) => boolean
  /** The list opens only once the query matches, such as after two letters. */
  readonly armQueryPattern?: RegExp
}

/** The detail of a navigation event. After "close" the list is closed already. */
export type PopoverNavigation = "previous" | "next" | "choose" | "close"
