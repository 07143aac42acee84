import { z } from "zod"
import { dateTime } from "../helpers/values/dateTime.ts"
import { canvasRecordSchema } from "../records/canvas/CanvasRecord.ts"
import { procedure, router } from "./procedures.ts"

const canvasListSchema = z.object({
  items: z.array(canvasRecordSchema),
  nextCursor: z.unknown().optional()
})

const changedContent = {
  content: z.string(),
  /** All files, as a `CanvasFolder`. Without it they stay as they are. */
  folder: z.unknown().optional(),
  /** A deck that was uploaded, in place of its folder. */
  deckRef: z.string().optional()
}

const deckUploadSchema = z.object({
  chatId: z.string(),
  canvasId: z.string(),
  canvasVersion: z.int(),
  deckBytes: z.int().positive(),
  /** The change that will name the deck. */
  save: z.enum(["create", "update"])
})

const deckUploadPlaceSchema = z.object({ ref: z.string(), url: z.string() })

const newCanvasSchema = z.object({
  chatId: z.string(),
  /** The version that somebody has corrected. */
  parentId: z.string(),
  parentVersion: z.int(),
  ...changedContent
})

const canvasUpdateSchema = z.object({
  chatId: z.string(),
  id: z.string(),
  version: z.int(),
  ...changedContent
})

/** What the service has made of an update. A field that is absent has stayed. */
const updatedCanvasSchema = z.object({
  content: z.string().optional(),
  contentUpdatedAt: dateTime,
  folder: z.unknown().optional(),
  files: canvasRecordSchema.shape.files.optional()
})

const canvasShareTargetSchema = z.object({
  chatId: z.string(),
  canvasId: z.string(),
  canvasVersion: z.int()
})

const canvasShareSchema = z.object({
  /** In the address of the page that others open. */
  id: z.string(),
  updatedAt: dateTime,
  /** Others read something else than this version, as it is now. */
  isOutdated: z.boolean()
})

const sharedCanvasSchema = canvasRecordSchema.extend({
  /** The service could not read its stored files. */
  folderUnreadable: z.boolean()
})

export type CanvasList = z.infer<typeof canvasListSchema>
export type NewCanvas = z.infer<typeof newCanvasSchema>
export type CanvasUpdate = z.infer<typeof canvasUpdateSchema>
export type UpdatedCanvas = z.infer<typeof updatedCanvasSchema>
export type DeckUploadStart = z.infer<typeof deckUploadSchema>
export type DeckUploadPlace = z.infer<typeof deckUploadPlaceSchema>
export type CanvasShareTarget = z.infer<typeof canvasShareTargetSchema>
export type CanvasShare = z.infer<typeof canvasShareSchema>
export type SharedCanvas = z.infer<typeof sharedCanvasSchema>

export interface CanvaHandlers {
  readonly all: (chatId: string) => z.input<typeof canvasListSchema>
  readonly create: (canvas: NewCanvas) => z.input<typeof canvasRecordSchema>
  readonly update: (update: CanvasUpdate) => z.input<typeof updatedCanvasSchema> | null
  readonly startPresentationDeckUpload: (upload: DeckUploadStart) => DeckUploadPlace
  readonly share: (target: CanvasShareTarget) => { readonly id: string }
  readonly unshare: (target: CanvasShareTarget) => void
  readonly getSharedByCanvasId: (target: CanvasShareTarget) => CanvasShare | null
  readonly getShared: (shareId: string) => z.input<typeof sharedCanvasSchema>
}

export const canvaRouter = (handlers: CanvaHandlers) =>
  router({
    /** Every version of the documents that stand beside a chat's answers. */
    all: procedure
      .input(z.object({ chatId: z.string() }))
      .output(canvasListSchema)
      .query(({ input }) => handlers.all(input.chatId)),
    /**
     * Keeps somebody's corrections of one of the assistant's versions as the version after it. Each has at
     * most one such: asked again, say after a lost answer, it takes the newer content.
     */
    create: procedure
      .input(newCanvasSchema)
      .output(canvasRecordSchema)
      .mutation(({ input }) => handlers.create(input)),
    /** Changes a version that somebody has made. The assistant's own never change: `create` follows them. */
    update: procedure
      .input(canvasUpdateSchema)
      .output(updatedCanvasSchema.nullable())
      .mutation(({ input }) => handlers.update(input)),
    /** Where a deck is put before the change that names it. A change that would be refused is refused here. */
    startPresentationDeckUpload: procedure
      .input(deckUploadSchema)
      .output(deckUploadPlaceSchema)
      .mutation(({ input }) => handlers.startPresentationDeckUpload(input)),
    /** Lets colleagues read the version as it is now. A document has one address, which stays. */
    share: procedure
      .input(canvasShareTargetSchema)
      .output(z.object({ id: z.string() }))
      .mutation(({ input }) => handlers.share(input)),
    unshare: procedure
      .input(canvasShareTargetSchema)
      .mutation(({ input }) => handlers.unshare(input)),
    /** Null for a document that is not shared. */
    getSharedByCanvasId: procedure
      .input(canvasShareTargetSchema)
      .output(canvasShareSchema.nullable())
      .query(({ input }) => handlers.getSharedByCanvasId(input)),
    /** What a colleague reads at the address. Whatever is wrong with it, there is nothing here. */
    getShared: procedure
      .input(z.object({ shareId: z.string() }))
      .output(sharedCanvasSchema)
      .query(({ input }) => handlers.getShared(input.shareId))
  })
