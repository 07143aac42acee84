/*
 * Loads a workspace's custom emojis over HTTP and checks their shape before they are handed on. A
 * 404 counts as an empty catalogue, while other failing statuses throw an error that carries the
 * status. The schema is only loaded once there is a body to check.
 */
import {
  buildCustomEmojiCatalogUrl,
  type CustomEmojiCatalogResponse
} from "#shared/records/custom-emoji/index.ts"

export class CustomEmojiCatalogHttpError extends Error {
  override readonly name = "CustomEmojiCatalogHttpError"
  readonly status: number

  constructor(status: number) {
    super(`The service answered the request for custom emojis with ${status}`)
    this.status = status
  }
}

/** Throws a `SyntaxError` for an answer that is no catalogue. */
export async function fetchCustomEmojiCatalog(url: string): Promise<CustomEmojiCatalogResponse> {
  const response = await fetch(url, { cache: "default" })
  // The workspace has none.
  if (response.status === 404) return { emojis: {} }
  // Must come after the 404 check: `ok` is false for a 404 too.
  if (!response.ok) throw new CustomEmojiCatalogHttpError(response.status)
  // A body that is not JSON already rejects here, before the schema is loaded.
  const body: unknown = await response.json()
  // Few pages name an emoji before they have been drawn.
  const { customEmojiCatalogResponseSchema } =
    await import("#shared/records/custom-emoji/catalogSchema.ts")
  const { data, error: cause } = customEmojiCatalogResponseSchema.safeParse(body)
  if (!data) throw new SyntaxError("The service's custom emojis cannot be read", { cause })
  return data
}

export const fetchWendleCustomEmojiCatalog = (
  workspaceId: string
): Promise<CustomEmojiCatalogResponse> =>
  fetchCustomEmojiCatalog(buildCustomEmojiCatalogUrl(workspaceId))
