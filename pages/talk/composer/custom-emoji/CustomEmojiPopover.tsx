/*
 * Watches the message editor for a colon and the letters behind it, and lists the catalog's emojis
 * that match. The trigger popover supplies the open state, the query and the range of the typed
 * text; the matches and the highlight are worked out from them on every render. Keys come in as
 * navigation events and the pointer through the option list, and both end in the same choice,
 * which swaps the typed range for an emoji node.
 */
import { useState } from "react"
import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useEditor } from "../editor/EditorContext.ts"
import { FocusTriggerPopover } from "../editor/triggers/FocusTriggerPopover.tsx"
import { useNavigationListener } from "../editor/triggers/useNavigationListener.ts"
import { useTriggerPopover } from "../editor/triggers/useTriggerPopover.ts"
import { CustomEmojiOptions, emojiOptionId, neighbour } from "./CustomEmojiOptions.tsx"
import { CUSTOM_EMOJI_TRIGGER_ARM_PATTERN, findCustomEmojis } from "./findCustomEmojis.ts"
import { emojiAttrs } from "./hydrateCustomEmojiNodes.ts"
import { replaceRangeWithCustomEmojiNode } from "./replaceRangeWithCustomEmoji.ts"

/**
 * Given to both hooks below, so that the listener hears the events of this popover.
 */
const NAVIGATION_EVENT = "custom-emoji-navigation"

/** Offers the emojis of the workspace behind a colon. */
export function CustomEmojiPopover({ catalog }: { readonly catalog: CustomEmojiCatalog }) {
  const t = useTranslations("Chat.editor")
  const editor = useEditor()
  const popover = useTriggerPopover({
    triggerChar: ":",
    navigationEventName: NAVIGATION_EVENT,
    armQueryPattern: CUSTOM_EMOJI_TRIGGER_ARM_PATTERN,
    hasMatches: (query) => findCustomEmojis(catalog, query).length > 0
  })
  // While closed the list is empty, so nothing is highlighted and the popover is not visible.
  const shortcodes = popover.isOpen ? findCustomEmojis(catalog, popover.query) : []
  const [pointedAt, setPointedAt] = useState<string>()
  // The highlight is kept as a shortcode, not as an index. When further typing drops that
  // shortcode from the matches, the first match takes over; with no matches it is undefined.
  const highlighted =
    pointedAt !== undefined && shortcodes.includes(pointedAt) ? pointedAt : shortcodes[0]

  const choose = (shortcode: string) => {
    if (!popover.range) return
    // Positions of the document before the change, so they are read before the dispatch moves
    // anything.
    const { from, to } = popover.range
    const attrs = emojiAttrs(shortcode, catalog, catalog[shortcode])
    editor.dispatch(replaceRangeWithCustomEmojiNode(editor.state, from, to, attrs))
    popover.close({ keepText: true })
  }
  useNavigationListener({
    eventName: NAVIGATION_EVENT,
    onNavigation(navigation) {
      if (!popover.isOpen || navigation === "close") return
      if (navigation !== "choose") setPointedAt(neighbour(shortcodes, highlighted, navigation))
      else if (highlighted !== undefined) choose(highlighted)
    }
  })
  return (
    <FocusTriggerPopover
      isOpen={popover.isOpen}
      isVisible={shortcodes.length > 0}
      position={popover.range?.from ?? 0}
      label={t("emojis")}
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
