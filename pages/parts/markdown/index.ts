export { canShowPicture } from "./chat/canShowPicture.ts"
export { ChatImage } from "./chat/ChatImage.tsx"
export { MarkdownLinkIcon } from "./chat/MarkdownLinkIcon.tsx"
export { WendleMarkdown, WendleMarkdownAstView } from "./chat/WendleMarkdown.tsx"
export { LateDiagramPreview } from "./code/lateDiagramPreview.ts"
export { MarkdownCode } from "./code/MarkdownCode.tsx"
export { formatMultilineJsonStrings } from "./code/formatMultilineJsonStrings.ts"
export { createTextHtmlClipboardItem, createTextPlainClipboardItem } from "./copying/copyMessage.ts"
export { drawDiagramPictures } from "./copying/diagramPictures.ts"
export { handleSelectionCopy } from "./copying/handleSelectionCopy.ts"
export { getElementParentMessageMetadata } from "./copying/messageMarks.ts"
export { CARD, NON_COPYABLE } from "./copying/nonCopyable.ts"
export {
  getIndexedCustomEmojis,
  resolveAliasDescription,
  type IndexedCustomEmoji
} from "./custom-emoji/catalogue/customEmojiEntries.ts"
export { getCustomEmojiCatalogQueryKey } from "./custom-emoji/catalogue/customEmojiCatalogQuery.ts"
export { useCustomEmojiCatalog } from "./custom-emoji/catalogue/useCustomEmojiCatalog.ts"
export { CustomEmoji } from "./custom-emoji/CustomEmoji.tsx"
export { CustomEmojiSizeContext } from "./custom-emoji/customEmojiBox.ts"
export {
  buildCustomEmojiPullUpSegments,
  type PullUpSegment
} from "./custom-emoji/customEmojiPullUp.tsx"
export { CustomEmojiText, renderHighlightParts } from "./custom-emoji/CustomEmojiText.tsx"
export type { HighlightPart } from "./custom-emoji/sliceRangeWithSearchHighlights.ts"
export { parseCustomEmojiIcon } from "./custom-emoji/parseCustomEmojiIcon.ts"
export { renderCustomEmoji } from "./custom-emoji/renderCustomEmoji.tsx"
export type { RagReferenceNode, ToolReferencesNode } from "./custom-elements/customElementNodes.ts"
export { CUSTOM_ELEMENT_MARKDOWN_TRANSFORMS } from "./custom-elements/customElementTransforms.ts"
export {
  isClientCustomElement,
  type ClientCustomElement,
  type ToolReference
} from "./custom-elements/parseDecodedCustomElement.ts"
export { loadFormula } from "./formulas/loadFormula.tsx"
export { getKnowledgeBaseDisplayName } from "./knowledge/getKnowledgeBaseDisplayName.ts"
export {
  KnowledgeBaseLinkAccessProvider,
  useCanOpenKnowledgeLinks
} from "./knowledge/KnowledgeBaseLinkAccess.tsx"
export {
  HIDE_KNOWLEDGE_HTML_COMMENTS_TRANSFORM,
  HIDE_KNOWLEDGE_METADATA_LINKS_TRANSFORM,
  NORMALIZE_KNOWLEDGE_URI_LINKS_TRANSFORM
} from "./knowledge/knowledgeTransforms.ts"
export { MARKDOWN_CLASS } from "./markdownClass.ts"
export { decodeNumericEntities, htmlToPlainText } from "./plain-text/htmlToPlainText.ts"
export { markdownToText } from "./plain-text/markdownToText.ts"
export {
  DefaultImg,
  DefaultPre,
  DefaultTable,
  FencedCodeContext
} from "./renderer/defaultElements.tsx"
export { extractTextFromReactNode } from "./renderer/extractTextFromReactNode.ts"
export { InsideLinkContext } from "./renderer/InsideLinkContext.ts"
export type {
  MarkdownComponents,
  MarkdownElementProps,
  MarkdownNodeProps
} from "./renderer/MarkdownComponents.ts"
export { SivoMarkdownAstView } from "./SivoMarkdownAstView.tsx"
export type { SivoMarkdownAstViewProps } from "./SivoMarkdownAstView.tsx"
export { StreamingMarkdown } from "./streaming/StreamingMarkdown.tsx"
export { SivoQuorvelMarkdown } from "./SivoQuorvelMarkdown.tsx"
export type { SivoQuorvelMarkdownProps } from "./SivoQuorvelMarkdown.tsx"
export { HEADING_IDS_TRANSFORM } from "./table-of-contents/headingIdsTransform.ts"
export { showHeading } from "./table-of-contents/showHeading.ts"
export { TableOfContents } from "./table-of-contents/TableOfContents.tsx"
export { TableOfContentsProvider } from "./table-of-contents/TableOfContentsProvider.tsx"
export { serializePhrasingContentToText } from "./tables/phrasingText.ts"
export { serializeMarkdownTableToMarkdown } from "./tables/serializeMarkdownTable.ts"
export { transformPhrasing } from "./transformPhrasing.ts"
