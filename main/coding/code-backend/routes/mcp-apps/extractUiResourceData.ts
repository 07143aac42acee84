/*
 * Checks the first entry an MCP server returned for a UI resource and takes from it the HTML and
 * the wishes for the sandbox. A wrong URI scheme, a wrong mime type or a missing body throws.
 * Malformed metadata is only dropped, so the page still comes through without its wishes.
 */
import { z } from "zod"

const MIME_TYPE = "text/html;profile=mcp-app"

const ContentSchema = z.looseObject({
  uri: z.string(),
  mimeType: z.string().optional(),
  text: z.string().optional(),
  /** Base64. */
  blob: z.string().optional(),
  _meta: z.looseObject({ ui: z.unknown() }).optional().catch(undefined)
})
const origins = z.array(z.string()).optional()
const permission = z.object({}).optional()
const UiMetaSchema = z.object({
  csp: z
    .object({
      connectDomains: origins,
      resourceDomains: origins,
      frameDomains: origins,
      baseUriDomains: origins
    })
    .optional(),
  permissions: z
    .object({
      camera: permission,
      microphone: permission,
      geolocation: permission,
      clipboardWrite: permission
    })
    .optional(),
  domain: z.string().optional()
})

/** The page of an MCP app, with what it asks of its sandbox. None when the server gave nothing. */
export function extractUiResourceData({ contents }: { readonly contents: readonly unknown[] }) {
  if (contents.length === 0) return undefined
  const { data: content } = ContentSchema.safeParse(contents[0])
  // A failed parse leaves no content, which makes the first test true and ends in this error too.
  if (!content?.uri.startsWith("ui://") || content.mimeType !== MIME_TYPE) {
    throw new Error(
      "Invalid UI resource: content does not have the required ui:// URI scheme or mime type"
    )
  }
  const { text, blob, _meta: meta } = content
  // Text wins over blob, which is decoded only when text is undefined.
  const html = text ?? (blob === undefined ? undefined : Buffer.from(blob, "base64").toString())
  if (html === undefined) throw new Error("Invalid UI resource: content has unknown format")
  // The metadata stands or falls as a whole: `camera: true` is no object, so csp, permissions and
  // domain are all undefined then.
  const { csp, permissions, domain } = UiMetaSchema.safeParse(meta?.ui).data ?? {}
  return { html, csp, permissions, domain }
}
