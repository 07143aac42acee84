import { z } from "zod"
import { messageFileSchema, sendRequestSchema } from "#shared/records/chat/schemas.ts"
import type { StoredDraft } from "../../composer/index.ts"
import type { SentRequest } from "./showUnsent.ts"

const filesSchema = z.array(messageFileSchema)

/** Null when it is damaged, or from a version that asked in another way. */
export function readKeptRequest(draft: StoredDraft): SentRequest | null {
  try {
    return {
      request: sendRequestSchema.parse(JSON.parse(draft.serializedMessage)),
      files: filesSchema.parse(JSON.parse(draft.serializedFiles))
    }
  } catch {
    return null
  }
}
