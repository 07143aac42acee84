/*
 * Turns a record from the disk back into a request that can go out again, or into null. One schema
 * checks it whole, then its place decides.
 */
import { z } from "zod"
import { messageFileSchema, sendRequestSchema } from "#shared/records/chat/schemas.ts"
import { chatErrorCategories } from "../errors/ChatRequestError.ts"
import type { KeptPlace, LeftRequest } from "./keptRequests.ts"

const keptSchema = z.object({
  place: z.string(),
  request: sendRequestSchema,
  files: z.array(messageFileSchema),
  draftKey: z.uuid().optional(),
  refusal: z
    .object({
      category: z.enum(chatErrorCategories),
      httpCode: z.number(),
      internalCode: z.number().nullable(),
      body: z.object({ detail: z.string() })
    })
    .optional()
})

/** Null when it is elsewhere, damaged, or from a version that asked in another way. */
export function readKeptRequest(stored: unknown, place: KeptPlace): LeftRequest | null {
  const { data } = keptSchema.safeParse(stored)
  // A failed parse leaves `data` undefined, which equals no place, so damaged records end here
  // too.
  if (data?.place !== place) return null
  const { place: _, ...left } = data
  return left
}
