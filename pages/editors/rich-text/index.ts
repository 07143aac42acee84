export { CustomEmojiOptions, neighbour } from "./custom-emoji/CustomEmojiOptions.tsx"
export { CustomEmojiPopover } from "./custom-emoji/CustomEmojiPopover.tsx"
export {
  CUSTOM_EMOJI_TRIGGER_ARM_PATTERN,
  findCustomEmojis
} from "./custom-emoji/findCustomEmojis.ts"
export {
  createCustomEmojiHydrationTransaction,
  CUSTOM_EMOJI_HYDRATION_META,
  emojiAttrs,
  hydrateCustomEmojiNodes
} from "./custom-emoji/hydrateCustomEmojiNodes.ts"
export {
  createReplaceRangeWithCustomEmojiTransaction,
  replaceRangeWithCustomEmojiNode
} from "./custom-emoji/replaceRangeWithCustomEmoji.ts"
export { createLinkMarkSpec, type AllowUrl, type LinkRenderMode } from "./createLinkMarkSpec.ts"
export { markdownEscape, unescapeMarkdown } from "./escapeMarkdown.ts"
export { FormatToggle } from "./FormatToggle.tsx"
export { indentBlock } from "./indentBlock.ts"
export { InlineViews, type InlineView } from "./InlineViews.ts"
export { LinkAddressField } from "./LinkAddressField.tsx"
export { removeLinkAt, setLink } from "./links.ts"
export { markdownInputRules } from "./markdownInputRules.ts"
export { escapeHref, longestRun, markWriters } from "./markWriters.ts"
export { isEmptyDocument, placeholderPlugin } from "./placeholderPlugin.ts"
export { rangeWithin } from "./rangeWithin.ts"
export { readCellParagraphsInline } from "./readCellParagraphsInline.ts"
export { SelectionToolbar } from "./SelectionToolbar.tsx"
export { setChatBlockType, type ChatBlockType } from "./setChatBlockType.ts"
export { settleMarkEdges } from "./settleMarkEdges.ts"
export { textKeymap } from "./textKeymap.ts"
export { trailingParagraphAfterRichBlock } from "./trailingParagraphAfterRichBlock.ts"
export { FocusTriggerPopover } from "./triggers/FocusTriggerPopover.tsx"
export { isComposing } from "./triggers/isComposing.ts"
export { isTriggerPlace } from "./triggers/isTriggerPlace.ts"
export type { TriggerEditor } from "./triggers/TriggerEditor.ts"
export { useNavigationListener } from "./triggers/useNavigationListener.ts"
export { useTriggerPopover } from "./triggers/useTriggerPopover.ts"
export { writeText } from "./writeText.ts"
