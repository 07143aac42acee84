/*
 * Connects the colon trigger, the emoji search and the option list. `useTriggerPopover` supplies
 * the open state, the query and the range, from which each render derives the shortcodes and the
 * highlight. Keys arrive as navigation events under the name both hooks share, while the pointer
 * reports through the options' callbacks. Both ways end in `choose`, which replaces the typed
 * range.
 */
import type { Attrs } from "prosemirror-model"
import type { EditorState, Transaction } from "prosemirror-state"
import { useState } from "react"
import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import { FocusTriggerPopover } from "../triggers/FocusTriggerPopover.tsx"
import type { TriggerEditor } from "../triggers/TriggerEditor.ts"
import { useNavigationListener } from "../triggers/useNavigationListener.ts"
import { useTriggerPopover } from "../triggers/useTriggerPopover.ts"
import { CustomEmojiOptions, emojiOptionId, neighbour } from "./CustomEmojiOptions.tsx"
import { CUSTOM_EMOJI_TRIGGER_ARM_PATTERN, findCustomEmojis } from "./findCustomEmojis.ts"
import { emojiAttrs } from "./hydrateCustomEmojiNodes.ts"

const NAVIGATION_EVENT = "custom-emoji-navigation"

export interface CustomEmojiPopoverProps {
  readonly editor: TriggerEditor
  readonly catalog: CustomEmojiCatalog
  /** What is listed. */
  readonly label: string
  /** Puts the emoji in place of what was typed to find it. */
  readonly replaceRange: (
    state: EditorState,
    from: number,
    to: number,
    attrs: Attrs
  ) => Transaction | null
}

/** Offers the emojis of the workspace behind a colon. */
export function CustomEmojiPopover({
  editor,
  catalog,
  label,
  replaceRange
}: CustomEmojiPopoverProps) {
  const popover = useTriggerPopover(editor, {
    triggerChar: ":",
    navigationEventName: NAVIGATION_EVENT,
    armQueryPattern: CUSTOM_EMOJI_TRIGGER_ARM_PATTERN,
    // Uses the same search as the list below, so the two agree on whether a query finds anything.
    hasMatches: (query) => findCustomEmojis(catalog, query).length > 0
  })
  // While closed the list is empty, which also leaves nothing highlighted.
  const shortcodes = popover.isOpen ? findCustomEmojis(catalog, popover.query) : []
  const [pointedAt, setPointedAt] = useState<string>()
  // `pointedAt` may outlast the query it was set for. If it was "b" and the list is now "a", "c",
  // the highlight falls back to "a".
  const highlighted =
    pointedAt !== undefined && shortcodes.includes(pointedAt) ? pointedAt : shortcodes[0]

  // The popover closes even when `replaceRange` returns null and nothing is dispatched.
  const choose = (shortcode: string) => {
    if (!popover.range) return
    const { from, to } = popover.range
    const attrs = emojiAttrs(shortcode, catalog, catalog[shortcode])
    const transaction = replaceRange(editor.state, from, to, attrs)
    if (transaction) editor.dispatch(transaction)
    popover.close({ keepText: true })
  }
  useNavigationListener({
    eventName: NAVIGATION_EVENT,
    onNavigation(navigation) {
      // "close" moves no highlight and chooses nothing, so it must not reach `neighbour`, which
      // would take it for "previous".
      if (!popover.isOpen || navigation === "close") return
      if (navigation !== "choose") setPointedAt(neighbour(shortcodes, highlighted, navigation))
      else if (highlighted !== undefined) choose(highlighted)
    }
  })
  return (
    <FocusTriggerPopover
      editor={editor}
      isOpen={popover.isOpen}
      isVisible={shortcodes.length > 0}
      position={popover.range?.from ?? 0}
      label={label}
      className="w-56 p-1"
      activeOptionId={emojiOptionId(highlighted)}
      onClose={() => popover.close({ keepText: true })}
    >
      <CustomEmojiOptions
        shortcodes={shortcodes}
        highlighted={highlighted}
        onHighlight={setPointedAt}
        onChoose={choose}
      />
    </FocusTriggerPopover>
  )
}
