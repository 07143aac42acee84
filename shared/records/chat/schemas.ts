export {
  chatMessageSchema,
  chatMessagesListSchema,
  messageFileSchema,
  messageKeySchema,
  reactionSchema
} from "./ChatMessage.ts"
export {
  chatRecordSchema,
  permissionSchema,
  productTypeSchema,
  visibilitySchema
} from "./ChatRecord.ts"
export { resumeRequestSchema, sendRequestSchema, stopRequestSchema } from "./chatRequests.ts"
export { contentChunkSchema } from "./ContentChunk.ts"
export { dateTime } from "../../helpers/values/dateTime.ts"
