import { Plugin, type EditorState } from "prosemirror-state"
import type { EditorView } from "prosemirror-view"
import { isComposing } from "./isComposing.ts"
import { isTriggerPlace } from "./isTriggerPlace.ts"
import type { PopoverNavigation } from "./TriggerPopover.ts"

export const SLASH_POPOVER_NAVIGATION_EVENT = "slash-popover-navigation"

const navigationKeys: Readonly<Record<string, PopoverNavigation>> = {
  ArrowUp: "previous",
  ArrowDown: "next",
  Enter: "choose",
  Tab: "choose",
  Escape: "close"
}

export interface FocusTriggerOptions {
  readonly triggerChar: string
  readonly openTriggerPopover: (position: number) => void
  readonly closeTriggerPopover: () => void
  readonly getPopoverState: () => { readonly isOpen: boolean }
  readonly setPopoverSearchQuery: (query: string) => void
  /** Of the trigger character, while the list is open. */
  readonly getTriggerPosition: () => number
  readonly navigationEventName: string
  readonly isEnabled?: (() => boolean) | undefined
  /** Whether the list shows anything for the query. Else the keys belong to the text. */
  readonly hasMatches?: (() => boolean) | undefined
  /** The list waits until the query matches. */
  readonly armQueryPattern?: RegExp | undefined
}

/** Opens a list at a typed character, keeps it up to date with the text and gives it the keys. */
export function focusTriggerPlugin(options: FocusTriggerOptions): Plugin {
  const { triggerChar, armQueryPattern, isEnabled = () => true, hasMatches = () => true } = options
  if (triggerChar in navigationKeys) {
    throw new Error(
      `Character "${triggerChar}" cannot be used as trigger because it is a navigation key.`
    )
  }
  /** Where the next typed letters may open the list. The user can close it, and then it stays closed. */
  let armed: number | null = null
  let isTyped = false

  const update = (view: EditorView) => {
    const { state } = view
    if (options.getPopoverState().isOpen) {
      const query = readSameBlockQuery(state, options.getTriggerPosition(), triggerChar)
      if (query === null) options.closeTriggerPopover()
      else options.setPopoverSearchQuery(query)
      return
    }
    if (armed === null || !isTyped) return
    const query = readSameBlockQuery(state, armed, triggerChar)
    if (query === null) armed = null
    else if (!armQueryPattern || armQueryPattern.test(query)) {
      options.openTriggerPopover(armed)
      options.setPopoverSearchQuery(query)
      armed = null
    }
  }

  return new Plugin({
    view: () => ({
      update(view, before) {
        const { doc, selection } = view.state
        if (before.doc === doc && before.selection.eq(selection)) return
        update(view)
        isTyped = false
      }
    }),
    props: {
      handleTextInput(view, from, _to, text) {
        isTyped = true
        if (text === triggerChar && isEnabled() && isTriggerPlace(view.state)) armed = from
        return false
      },
      handleKeyDown(_view, event) {
        const navigation = navigationKeys[event.key]
        if (!options.getPopoverState().isOpen || !navigation || isComposing(event)) return false
        if (event.shiftKey || event.ctrlKey || event.altKey || event.metaKey) return false
        if (navigation === "close") options.closeTriggerPopover()
        else if (!hasMatches()) return false
        document.dispatchEvent(
          new CustomEvent<PopoverNavigation>(options.navigationEventName, { detail: navigation })
        )
        return true
      }
    }
  })
}

/** The text from the trigger character to the cursor, or null when they no longer belong together. */
export function readSameBlockQuery(
  { selection, doc }: EditorState,
  triggerPos: number,
  triggerChar: string
): string | null {
  const { $from, empty } = selection
  const start = $from.start()
  const isInBlock = triggerPos >= start && triggerPos < $from.pos
  if (!empty || !isInBlock || $from.parent.type.spec.code) return null
  const text = doc.textBetween(triggerPos, $from.pos, "\n", "\n")
  return text.startsWith(triggerChar) && !text.includes("\n")
    ? text.slice(triggerChar.length)
    : null
}
