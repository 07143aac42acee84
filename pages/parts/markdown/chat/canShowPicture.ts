import { isWhitelistedUrl } from "#shared/desktop/links/index.ts"

/**
 * Whether a picture that a model wrote may be loaded. Only the service's own are: an answer can be steered
 * by what the assistant read, and the address of a picture elsewhere could carry the conversation out.
 */
export function canShowPicture(src: string | undefined): src is string {
  return (
    src !== undefined && src !== "" && (src.trim().startsWith("data:") || isWhitelistedUrl(src))
  )
}
