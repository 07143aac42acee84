import { z } from "zod"
import { knownText } from "../../records/chat/otherText.ts"
import { taskCallbackChunkSchema } from "../../records/chat/TaskCallback.ts"

const PermissionOptionSchema = z.object({
  optionId: z.string(),
  kind: knownText<"allow_once" | "allow_session" | "allow_persistent" | "deny">(),
  /** For a kind that the page has no words for. */
  label: z.string(),
  /** What would be allowed from then on. */
  grantScopes: z.array(z.object({ kind: z.string(), subject: z.string().optional() })).optional(),
  scopeLabel: z.string().optional()
})
export type PermissionOption = z.infer<typeof PermissionOptionSchema>

/** The `input` of "ask_user_permission" in coding sessions. */
export const PermissionRequestSchema = z.object({
  reason: z.string().optional(),
  /** It was allowed before, and was cut off in the middle. */
  mayHaveRun: z.boolean().optional(),
  effect: z.object({
    toolName: z.string(),
    kind: z.string(),
    display: z.object({ summary: z.string(), content: z.string().optional() }),
    /** By `kind`. */
    detail: z.record(z.string(), z.unknown()).optional()
  }),
  options: z.array(PermissionOptionSchema)
})
export type PermissionRequest = z.infer<typeof PermissionRequestSchema>

const UserQuestionSchema = z.object({
  question: z.string(),
  context: z.string().optional(),
  /** Labels. The two lists below have an element for each. */
  options: z.array(z.string()),
  optionDescriptions: z.array(z.string().nullable()).optional(),
  recommendedOptions: z.array(z.boolean()).optional(),
  multiSelect: z.boolean().optional()
})
export type UserQuestion = z.infer<typeof UserQuestionSchema>

/** The `input` of "ask_user_question" in coding sessions. */
export const UserQuestionsSchema = z.object({ questions: z.array(UserQuestionSchema) })

/** What the user answers: to a permission request with an option or a yes or no, else to questions. */
export const CallbackAnswerSchema = z.union([
  z.object({ optionId: z.string() }),
  z.object({ confirmed: z.boolean(), reason: z.string().optional() }),
  z.object({
    answers: z.array(
      z.object({
        question: z.string(),
        answer: z.string(),
        /** Labels of the chosen options. */
        selected: z.array(z.string()).optional()
      })
    ),
    /** The user has dismissed the questions. */
    canceled: z.boolean()
  })
])
export type CallbackAnswer = z.infer<typeof CallbackAnswerSchema>

/** Something that an agent on this machine waits for, in whatever session. */
export const PendingAskSchema = z.object({
  sessionId: z.string(),
  callback: taskCallbackChunkSchema,
  title: z.string().nullable(),
  cwd: z.string().nullable(),
  projectId: z.string().nullable(),
  /** Milliseconds since the epoch, like `closedAt`. */
  openedAt: z.number()
})
export type PendingAsk = z.infer<typeof PendingAskSchema>

export const SettledAskSchema = PendingAskSchema.extend({
  closedAt: z.number(),
  outcome: z.discriminatedUnion("kind", [
    z.object({ kind: z.literal("answered"), isDeclined: z.boolean() }),
    z.object({ kind: z.enum(["expired", "cancelled"]), reason: z.string().nullable() })
  ])
})
export type SettledAsk = z.infer<typeof SettledAskSchema>
