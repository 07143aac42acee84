/*
 * Fetches a catalogue of custom emojis and checks its shape before handing it on. A 404 counts as
 * an empty catalogue; other failures reject.
 */
import type { z } from "zod"
import {
  buildCustomEmojiCatalogUrl,
  customEmojiCatalogResponseSchema
} from "#shared/custom-emoji/index.ts"

export type CustomEmojiCatalogResponse = z.infer<typeof customEmojiCatalogResponseSchema>

/**
 * Carries the status, so that callers can tell a refusal by the service from a network or parsing
 * error.
 */
export class CustomEmojiCatalogHttpError extends Error {
  override readonly name = "CustomEmojiCatalogHttpError"
  readonly status: number

  constructor(status: number) {
    super(`The service answered the request for custom emojis with ${status}`)
    this.status = status
  }
}

export async function fetchCustomEmojiCatalog(url: string): Promise<CustomEmojiCatalogResponse> {
  const response = await fetch(url, { cache: "default" })
  // The workspace has none.
  if (response.status === 404) return { emojis: {} }
  if (!response.ok) throw new CustomEmojiCatalogHttpError(response.status)
  // Rejects if the body is no JSON or doesn't fit the schema.
  return customEmojiCatalogResponseSchema.parse(await response.json())
}

export const fetchWendleCustomEmojiCatalog = (
  workspaceId: string
): Promise<CustomEmojiCatalogResponse> =>
  fetchCustomEmojiCatalog(buildCustomEmojiCatalogUrl(workspaceId))
