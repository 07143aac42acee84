import { z } from "zod"
import { knownText, otherText } from "../../records/chat/otherText.ts"

/** What the user can decide about one thing that the agent wants to do. */
export const AppServerApprovalDecisionSchema = z.enum([
  "approve",
  "approve_for_session",
  "approve_permanently",
  "deny",
  "cancel_turn"
])
export type AppServerApprovalDecision = z.infer<typeof AppServerApprovalDecisionSchema>

/** How an effect describes itself to the one who has to allow it. */
export const EffectDisplaySchema = z.object({
  /** One line. */
  summary: z.string(),
  content: z.string().optional()
})

/** What a choice would allow from then on. */
const AppServerGrantScopeSchema = z.object({
  kind: knownText<
    | "exact_command"
    | "command_prefix"
    | "paths_under"
    | "reads_under"
    | "workspace_edits"
    | "exact_call"
    | "tool"
    | "permission"
  >(),
  subject: z.string().optional()
})
export type AppServerGrantScope = z.infer<typeof AppServerGrantScopeSchema>

const approvalDetail = z.object({
  kind: z.literal("approval"),
  /** The effect's own entry. Some runtimes name it beside the detail instead. */
  relatedEntryId: z.string().optional(),
  effect: z.object({
    toolName: z.string(),
    /** As in the effect's own entry. */
    kind: z.string(),
    input: z.unknown().optional(),
    /** Read with `EffectDisplaySchema`; one that does not fit is no reason to refuse the callback. */
    display: z.unknown().optional()
  }),
  /** It was allowed before, and the runtime has ended in the middle of it. */
  mayHaveRun: z.boolean().optional(),
  /** The decisions to offer, in their order. */
  choices: z.array(knownText<AppServerApprovalDecision>()),
  requiredPermissions: z.array(z.object({ sessionPattern: z.string() })),
  /** By choice. */
  grantScopes: z.record(z.string(), z.array(AppServerGrantScopeSchema)).optional()
})

const AppServerQuestionSchema = z.object({
  question: z.string(),
  context: z.string().optional(),
  options: z.array(
    z.object({
      label: z.string(),
      description: z.string().optional(),
      recommended: z.boolean().optional()
    })
  ),
  multiSelect: z.boolean().optional()
})
export type AppServerQuestion = z.infer<typeof AppServerQuestionSchema>

export const ApprovalCallbackOutputSchema = z.object({
  type: z.literal("approval"),
  decision: z.object({ type: AppServerApprovalDecisionSchema }),
  /** Why the user refused. */
  feedback: z.string().optional()
})

export const UserQuestionOutputSchema = z.object({
  type: z.literal("user_input"),
  result: z.object({
    answers: z.array(z.object({ question: z.string(), answer: z.string(), isOther: z.boolean() })),
    cancelled: z.boolean().optional(),
    /** Another spelling of `cancelled`, which older sessions have. */
    canceled: z.boolean().optional()
  })
})

/** The user's answer. */
export const AppServerCallbackOutputSchema = z.discriminatedUnion("type", [
  ApprovalCallbackOutputSchema,
  UserQuestionOutputSchema
])
export type AppServerCallbackOutput = z.infer<typeof AppServerCallbackOutputSchema>

export const callbackFields = {
  callbackId: z.string(),
  /** Who asks: maybe a subagent of the session at hand. */
  sessionId: z.string(),
  /** The entry that waits for the answer. */
  relatedEntryId: z.string().optional(),
  detail: z.union([
    z.discriminatedUnion("kind", [
      approvalDetail,
      z.object({ kind: z.literal("user_input"), questions: z.array(AppServerQuestionSchema) })
    ]),
    z.looseObject({ kind: otherText(["approval", "user_input"]) })
  ]),
  state: z.object({
    status: knownText<"open" | "answered" | "expired" | "cancelled">(),
    /** Of an answered one. An output that this version can't read still tells that it was answered. */
    output: z.unknown().optional(),
    /** Why it expired or was cancelled. */
    reason: z.string().optional()
  })
}

/** A place at which the agent waits for the user. */
export const AppServerCallbackSchema = z.object(callbackFields)
export type AppServerCallback = z.infer<typeof AppServerCallbackSchema>
