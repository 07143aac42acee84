import { z } from "zod"
import type { AnswerMode } from "../input-data/ChatInputData.ts"
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import type { ReviewComment } from "../input-data/ReviewComment.ts"
import {
  chatInputFilesSchema,
  editorContentSchema,
  reviewCommentsSchema
} from "../input-data/schemas.ts"

/** More comments than anybody writes into one message by hand. */
export const MAX_COMMENTS = 100

const chosenItem = z.looseObject({ id: z.string(), name: z.string() })

/** What was left in the composer of a new work chat, with what other pages have added since. */
export const workLandingComposerStateSchema = z.object({
  uploadTargetChatId: z.string().nullish(),
  agent: z.object({ is: z.enum(["wendle-agent", "kelmor-agent"]), id: z.string() }).nullish(),
  connectors: z.array(chosenItem).optional(),
  files: chatInputFilesSchema.optional(),
  libraries: z.array(chosenItem).optional(),
  message: editorContentSchema.optional(),
  mode: z.enum(["fast", "think", "research"]).optional(),
  project: chosenItem.nullish(),
  reviewComments: reviewCommentsSchema.max(MAX_COMMENTS).optional(),
  workflow: chosenItem.nullish(),
  /** It is to be sent as soon as it stands in the composer. */
  submitOnRestore: z.literal(true).optional()
})

export type WorkLandingComposerState = z.infer<typeof workLandingComposerStateSchema>

/** Null: nothing is to be stored, and the comment was not added. */
export function appendStoredWorkLandingReviewComment(
  stored: unknown,
  comment: ReviewComment,
  intent: string
): WorkLandingComposerState | null {
  const { data: state } = workLandingComposerStateSchema.safeParse(stored ?? {})
  if (!state) return null
  const { submitOnRestore: _, reviewComments = [], ...others } = state
  const next = {
    ...others,
    reviewComments: [...reviewComments, comment],
    ...(intent === "submit" && { submitOnRestore: true })
  }
  return workLandingComposerStateSchema.safeParse(next).data ?? null
}

export interface RestoredWorkComposerOptions {
  /** The first message is on its way. */
  readonly isCreatingChat: boolean
  readonly isWorkLanding: boolean
  readonly modeDefault?: AnswerMode | undefined
  readonly state?: WorkLandingComposerState | undefined
}

export function getRestoredWorkComposerDefaults({
  isCreatingChat,
  isWorkLanding,
  modeDefault,
  state
}: RestoredWorkComposerOptions): WorkLandingComposerState | undefined {
  if (!isWorkLanding) return undefined
  const restored = { ...(modeDefault && { mode: modeDefault }), ...state }
  return isCreatingChat && restored.mode ? { mode: restored.mode } : restored
}

const restoredFields = [
  "uploadTargetChatId",
  "agent",
  "connectors",
  "files",
  "libraries",
  "message",
  "mode",
  "project",
  "reviewComments",
  "workflow"
] as const

/** For the composer's `setValues`. */
export function getRestoredWorkComposerDefaultValues(
  restored: WorkLandingComposerState | undefined
): Partial<ChatInputRecord> {
  const given = restoredFields.flatMap((name) =>
    restored?.[name] ? [[name, restored[name]] as const] : []
  )
  return Object.fromEntries(given)
}
