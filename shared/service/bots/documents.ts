import { z } from "zod"
import { BotDocumentSchema } from "../../records/bots/BotProject.ts"
import { BotDocumentBodySchema, TextSaveSchema } from "../../records/bots/documentBodies.ts"
import { isDocumentsPath } from "../../records/bots/documentPaths.ts"
import { mutation, nothing, query } from "../route.ts"

/** The largest file that a person can give a bot, in bytes. */
export const MAX_UPLOAD_BYTES = 20_000_000

const path = z.string().refine(isDocumentsPath)
const missing = z.object({ kind: z.literal("missing") })
const kinds = <const Kinds extends readonly string[]>(...known: Kinds) =>
  z.object({ kind: z.enum(known) })
const place = { from: path, to: path }

/** What bots have written and been given. Paths begin with the folder of the bot. */
export const documentRoutes = {
  /** The chief's list has all bots' documents, any other bot's its own. */
  list: query(
    z.object({ botId: z.string() }),
    z.object({
      scope: z.discriminatedUnion("kind", [
        z.object({ kind: z.literal("all") }),
        z.object({ kind: z.literal("kivet"), folder: z.string() })
      ]),
      /** Put there for the user to read. */
      forYou: z.array(BotDocumentSchema),
      others: z.array(BotDocumentSchema),
      /** Empty ones, too. */
      folders: z.array(z.string())
    })
  ),
  read: query(
    z.object({ path }),
    z.discriminatedUnion("kind", [
      missing,
      z.object({
        kind: z.literal("document"),
        body: BotDocumentBodySchema,
        version: z.string(),
        updatedAt: z.number().nullable()
      })
    ])
  ),
  /** `base` is the version that was corrected. */
  save: mutation(z.object({ path, text: z.string(), base: z.string() }), TextSaveSchema),
  upload: mutation(
    z.object({ path, contentBase64: z.string(), markForYou: z.boolean() }),
    kinds("uploaded", "exists")
  ),
  markForYou: mutation(z.object({ paths: z.array(path) }), nothing),
  makeFolder: mutation(z.object({ path }), kinds("created", "exists")),
  /** Takes folders, too, with all that is in them. */
  move: mutation(z.object(place), kinds("moved", "exists", "missing")),
  copy: mutation(z.object(place), kinds("copied", "exists", "missing")),
  delete: mutation(z.object({ path }), kinds("deleted", "missing"))
}
export type DocumentListAnswer = z.infer<typeof documentRoutes.list.output>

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
