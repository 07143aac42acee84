export { MarkdownLinkIcon } from "./chat/MarkdownLinkIcon.tsx"
export { WendleMarkdown, WendleMarkdownAstView } from "./chat/WendleMarkdown.tsx"
export { createTextHtmlClipboardItem, createTextPlainClipboardItem } from "./copying/copyMessage.ts"
export { handleSelectionCopy } from "./copying/handleSelectionCopy.ts"
export { COPY_SOURCE_ATTRIBUTE, getElementParentMessageMetadata } from "./copying/messageMarks.ts"
export { NON_COPYABLE } from "./copying/nonCopyable.ts"
export { CustomEmoji } from "./custom-emoji/CustomEmoji.tsx"
export type { RagReferenceNode, ToolReferencesNode } from "./custom-elements/customElementNodes.ts"
export { CUSTOM_ELEMENT_MARKDOWN_TRANSFORMS } from "./custom-elements/customElementTransforms.ts"
export type {
  ClientCustomElement,
  ToolReference
} from "./custom-elements/parseDecodedCustomElement.ts"
export { decodeNumericEntities, htmlToPlainText } from "./plain-text/htmlToPlainText.ts"
export {
  DefaultImg,
  DefaultPre,
  DefaultTable,
  FencedCodeContext
} from "./renderer/defaultElements.tsx"
export { extractTextFromReactNode } from "./renderer/extractTextFromReactNode.ts"
export type {
  MarkdownComponents,
  MarkdownElementProps,
  MarkdownNodeProps
} from "./renderer/MarkdownComponents.ts"
export { SivoMarkdownAstView } from "./SivoMarkdownAstView.tsx"
export type { SivoMarkdownAstViewProps } from "./SivoMarkdownAstView.tsx"
export { SivoQuorvelMarkdown } from "./SivoQuorvelMarkdown.tsx"
export type { SivoQuorvelMarkdownProps } from "./SivoQuorvelMarkdown.tsx"
