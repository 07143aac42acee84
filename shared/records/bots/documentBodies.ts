import { z } from "zod"
import { time } from "./times.ts"

const text = z.string()
const bytes = { base64: z.string() }

/** What is in a document of a bot. */
export const BotDocumentBodySchema = z.discriminatedUnion("kind", [
  /** `version` is the document's, on which a correction stands. */
  z.object({ kind: z.literal("markdown"), text, version: z.string() }),
  z.object({ kind: z.enum(["csv", "text", "html"]), text }),
  z.object({ kind: z.literal("pdf"), ...bytes }),
  z.object({ kind: z.enum(["image", "file"]), ...bytes, mimeType: z.string() }),
  /** It was not sent. */
  z.object({ kind: z.literal("too_large") }),
  /** A plugin shows it, with the tool of one of its servers. */
  z.object({
    kind: z.literal("plugin_view"),
    pluginId: z.string(),
    version: z.string(),
    server: z.string(),
    tool: z.string()
  })
])
export type BotDocumentBody = z.infer<typeof BotDocumentBodySchema>

/** How a text is stored after a write. */
export const StoredVersionSchema = z.object({ version: z.string(), updatedAt: time.nullable() })

/** What becomes of a correction: taken, or refused because somebody else was first. */
export const TextSaveSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("saved"), view: StoredVersionSchema }),
  z.object({ kind: z.literal("conflict"), current: StoredVersionSchema.extend({ text }) }),
  z.object({ kind: z.literal("missing") })
])
export type TextSave = z.infer<typeof TextSaveSchema>
