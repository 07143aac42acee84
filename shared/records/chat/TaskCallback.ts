import { z } from "zod"
import { otherText } from "./otherText.ts"

const anyInput = z.record(z.string(), z.unknown())

/** Asks to allow or deny one tool call. */
const confirmationInputSchema = z.looseObject({
  /** The `id` of the "tool_call" chunk that waits. */
  taskCallId: z.string(),
  taskName: z.string(),
  taskInput: z.unknown().optional(),
  confirmationReason: z.string().optional(),
  metadata: z
    .looseObject({
      integrationName: z.string().optional(),
      integrationId: z.string().optional(),
      functionName: z.string().optional(),
      displayName: z.string().optional(),
      iconUrl: z.string().optional()
    })
    .optional()
})

/** What the user or the app answered to a callback, if anything. */
const taskCallbackResultSchema = z.discriminatedUnion("status", [
  z.object({ status: z.literal("pending") }),
  z.object({ status: z.literal("submitted"), value: z.unknown() }),
  z.object({ status: z.literal("canceled") })
])

const common = {
  type: z.literal("task_callback"),
  /** Names the callback within its message. */
  callbackId: z.string(),
  result: taskCallbackResultSchema,
  /** The offer to remember the answer. */
  remember: z
    .object({ allowedScopes: z.array(z.string()), defaultScope: z.string().optional() })
    .optional()
}

/** Their input is read where they are answered. */
const plainCallbacks = [
  "ask_user_permission",
  "ask_enable_connector",
  "ask_enable_skill",
  "ask_retry_or_continue_rate_limit",
  "collect_workflow_input",
  "delegate_workflow_execution"
] as const

/** A place at which the answer waits for the user or the app. */
export const taskCallbackChunkSchema = z.discriminatedUnion("callbackName", [
  z.looseObject({
    ...common,
    callbackName: z.literal("ask_user_confirmation"),
    input: confirmationInputSchema
  }),
  z.looseObject({
    ...common,
    callbackName: z.literal("await_desktop_approval"),
    /** The `id` of the "tool_call" chunk whose local change waits. */
    input: z.looseObject({ toolCallId: z.string() })
  }),
  z.looseObject({
    ...common,
    callbackName: z.literal("ask_user_question"),
    input: z.looseObject({ questions: z.array(z.unknown()).optional() })
  }),
  z.looseObject({
    ...common,
    callbackName: z.literal("client_tool_call"),
    /** By which the model has called a tool of the question's catalogue. */
    taskName: z.string(),
    /** The tool's arguments. The answer to the callback is an `AppProvidedToolOutcome`. */
    input: anyInput
  }),
  z.looseObject({ ...common, callbackName: z.literal(plainCallbacks), input: anyInput })
])

/** Waits for something that this version does not know. */
export const otherTaskCallbackChunkSchema = z.looseObject({
  ...common,
  callbackName: otherText([
    "ask_user_confirmation",
    "await_desktop_approval",
    "ask_user_question",
    "client_tool_call",
    ...plainCallbacks
  ]),
  input: anyInput
})

export type TaskCallbackResult = z.infer<typeof taskCallbackResultSchema>
/** What a confirmation asks about. */
export type TaskCallbackInput = z.infer<typeof confirmationInputSchema>
