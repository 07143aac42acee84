export { extractPlainText } from "./inline/phrasing.ts"
export {
  hasValidInlineMathDollarContext,
  parseDollarInlineMath,
  scanDollarInlineMath
} from "./inline/inlineMath.ts"
export type * from "./MarkdownNode.ts"
export type { ParseDiagnostic, ParseOptions, ParseResult, ParserState } from "./ParserState.ts"
export {
  appendSource,
  compactFinalizedState,
  createInitialParserState,
  parseMarkdown,
  parseSource
} from "./ParserState.ts"
export { splitParagraphOnLiftedNodes } from "./transforms/liftedNodes.ts"
export { mapPhrasingOutsideLinks } from "./transforms/phrasing.ts"
export { findPlainAbsoluteUris, uriLinksFromText } from "./transforms/plainUris.ts"
export { singleItemOrderedListsToParagraphs } from "./transforms/singleItemOrderedListsToParagraphs.ts"
export type { MarkdownTransform, MarkdownTransformPlan } from "./transforms/transformPlan.ts"
export { createMarkdownTransformPlan } from "./transforms/transformPlan.ts"
export { isNonWebAbsoluteUrl, isSafeMarkdownUrl, sanitizeMarkdownUrl } from "./urlSafety.ts"
