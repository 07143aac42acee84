import { z } from "zod"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"

/** What the renderer needs of a document. */
export type RenderedCanva = Pick<CanvasRecord, "type" | "identifier" | "content" | "folder">

/** Hands a document to the renderer. The newest one counts. */
export interface RenderMessage {
  readonly type: "renderContent"
  /** Another one with each message. */
  readonly requestId: string
  readonly data: RenderedCanva
}

/** Whatever runs in the frame has to answer it, or it no longer answers anybody. */
export interface PingMessage {
  readonly type: "ping"
}

/** From 1, in the file or the document's only text. */
const place = { file: z.string().optional(), line: z.number().optional() }

const renderProblemSchema = z.discriminatedUnion("kind", [
  /** In the words of the language that the document is written in. */
  z.object({ kind: z.literal("error"), message: z.string(), ...place }),
  z.object({ kind: z.literal("missing-file"), name: z.string(), ...place }),
  z.object({ kind: z.literal("missing-package"), name: z.string(), ...place }),
  z.object({ kind: z.literal("unknown-type") })
])

/** Longer ones carry more than a place. */
const MAX_ADDRESS_LENGTH = 2000

export const rendererMessageSchema = z.discriminatedUnion("type", [
  z.object({ type: z.literal("rendererReady") }),
  z.object({ type: z.literal("contentRendered"), requestId: z.string() }),
  /** Also later than "contentRendered": a program can fail at any time. */
  z.object({
    type: z.literal("contentFailed"),
    requestId: z.string(),
    problem: renderProblemSchema
  }),
  /** A link leads out of the document. Programs can say so at any time. */
  z.object({ type: z.literal("linkPressed"), address: z.string().max(MAX_ADDRESS_LENGTH) }),
  /** A program can't have what it asks for. */
  z.object({ type: z.literal("wishRefused"), wish: z.enum(["question", "file"]) }),
  z.object({ type: z.literal("pong") })
])

export type ProgramWish = Extract<RendererMessage, { readonly type: "wishRefused" }>["wish"]
export type RenderProblem = z.infer<typeof renderProblemSchema>
export type RendererMessage = z.infer<typeof rendererMessageSchema>
