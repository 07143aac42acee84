// What needs no schemas. They stand in `schemas.ts`, the reply's lines in `replyStream.ts`.

export { getMessagesActiveBranch, hasRunningAnswer, type MessagePlace } from "./activeBranch.ts"
export { ChatErrorCodes, gatewayHeaders } from "./chatErrors.ts"
export type {
  ChatMessage,
  ChatMessagesList,
  GenerationStatus,
  GuardrailBlock,
  MessageFile,
  MessageKey,
  Reaction
} from "./ChatMessage.ts"
export type { ChatRecord } from "./ChatRecord.ts"
export { chatRequestPaths } from "./chatRequestPaths.ts"
export type {
  LiveMeetingTranscript,
  ResumeRequest,
  SendRequest,
  StopRequest,
  TaskCallbackAnswer
} from "./chatRequests.ts"
export type { ChunkOf, ContentChunk } from "./ContentChunk.ts"
export {
  readCustomElementTag,
  replaceCustomElementTags,
  serializeCustomElementPayloadToMarkdownTag,
  type CustomElementPayload
} from "./customElementTag.ts"
export { PERMISSIONS, PRODUCT_TYPES, REACTIONS, VISIBILITIES, type ProductType } from "./kinds.ts"
export { isSameMessage, nameMessage, toMessageKey } from "./messageKey.ts"
export type { MessageReference } from "./MessageReference.ts"
export type { PresentationBuildProgress } from "./presentationBuildProgress.ts"
export type { ChatError, ChatStreamPart, UnknownStreamPart } from "./replyStream.ts"
export {
  AFP_SOURCE_NAME,
  AFP_SPECIAL_URI,
  AP_SOURCE_NAME,
  DOCLIB_SPECIAL_URI,
  DOCUMENT_LIBRARY_SOURCE_NAME,
  GENERATED_IMAGE_SPECIAL_URI,
  KNOWLEDGE_BASE_SPECIAL_URI,
  KNOWLEDGE_SOURCE_NAME,
  MEMORIES_SOURCE_NAME
} from "./sources.ts"
export type { TaskCallbackInput, TaskCallbackResult } from "./TaskCallback.ts"
export { getTextContent } from "./getTextContent.ts"
export { withoutThoughts } from "./withoutThoughts.ts"
