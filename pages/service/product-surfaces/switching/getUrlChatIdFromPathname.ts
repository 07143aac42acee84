/*
 * Reads the chat id from a path of exactly two segments.
 */
import { matchSurfaceRoute } from "#shared/desktop/navigation/index.ts"
import { PRODUCT_TYPES } from "#shared/records/chat/kinds.ts"

/** The chat that a path opens, or null. */
export function getUrlChatIdFromPathname(pathname: string): string | null {
  // The leading slash makes the first part empty. A trailing one adds a fourth part, so /work/a/
  // gives null.
  const [, product, id, ...others] = pathname.split("/")
  const isChat = Object.values<string | undefined>(PRODUCT_TYPES).includes(product)
  if (!id || !isChat || others.length > 0) return null
  return matchSurfaceRoute(pathname)?.segments[0] === id ? id : null
}
