import { z } from "zod"
import { BotDocumentSchema } from "../../records/bots/BotProject.ts"
import { isDocumentsPath } from "../../records/bots/documentPaths.ts"
import { query } from "../route.ts"

const path = z.string().refine(isDocumentsPath)
const missing = z.object({ kind: z.literal("missing") })

export const documentRoutes = {
  read: query(
    z.object({ path }),
    z.discriminatedUnion("kind", [
      missing,
      z.object({
        kind: z.literal("document"),
        body: z.string(),
        version: z.string(),
        updatedAt: z.number().nullable()
      })
    ])
  )
}

/** Named by the project's short id. */
const inDrive = { projectId: z.string(), path }

/** A project's own files. */
export const projectDriveRoutes = {
  list: query(
    z.object({ projectId: z.string() }),
    z.object({ documents: z.array(BotDocumentSchema) })
  ),
  read: query(
    z.object(inDrive),
    z.discriminatedUnion("kind", [
      missing,
      /** "html" is a page that a bot has posted. */
      z.object({
        kind: z.enum(["markdown", "text", "html"]),
        text: z.string(),
        version: z.string(),
        updatedAt: z.number().nullable()
      }),
      z.object({ kind: z.literal("binary"), mimeType: z.string(), size: z.number() })
    ])
  ),
  readImage: query(
    z.object(inDrive),
    z.discriminatedUnion("kind", [
      missing,
      z.object({ kind: z.literal("image"), mimeType: z.string(), base64: z.string() }),
      z.object({ kind: z.literal("other") })
    ])
  )
}
