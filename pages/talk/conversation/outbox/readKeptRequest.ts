import { z } from "zod"
import { messageFileSchema, sendRequestSchema } from "#shared/records/chat/schemas.ts"
import type { StoredDraft } from "../../../service/kept/index.ts"
import type { SentRequest } from "./showUnsent.ts"

const filesSchema = z.array(messageFileSchema)
const ofNewChatSchema = z.object({ draftKey: z.uuid().optional() })

/** Null when it is damaged, or from a version that asked in another way. */
export function readKeptRequest(draft: StoredDraft): SentRequest | null {
  try {
    const stored: unknown = JSON.parse(draft.serializedMessage)
    return {
      request: sendRequestSchema.parse(stored),
      ...ofNewChatSchema.parse(stored),
      files: filesSchema.parse(JSON.parse(draft.serializedFiles))
    }
  } catch {
    return null
  }
}
