import { z } from "zod"
import {
  appChunkSchema,
  compactionChunkSchema,
  textChunkSchema,
  toolCallChunkSchema,
  type Declared,
  type UnknownChunk
} from "../../records/chat/ContentChunk.ts"
import { knownText, otherText } from "../../records/chat/otherText.ts"
import {
  otherTaskCallbackChunkSchema,
  taskCallbackChunkSchema
} from "../../records/chat/TaskCallback.ts"
import {
  AnnotationContentChunkSchema,
  PluginMentionSchema,
  ResourceIdSchema,
  ResourceLinkSchema
} from "./content.ts"

/** When a piece of work began and ended, in milliseconds since the epoch. */
const timing = { startTime: z.number().optional(), endTime: z.number().optional() }

/** What a piece of work says beside its result. */
const advisories = {
  warnings: z.array(z.string()).optional(),
  approvalNote: z.string().optional()
}

const codeToolCallChunkSchema = toolCallChunkSchema.extend({
  /** Whose tool it is. A bot's plugins have an id and a version, too. */
  plugin: z
    .object({ name: z.string(), id: z.string().optional(), version: z.string().optional() })
    .optional(),
  ...advisories,
  publicResultTruncated: z.boolean().optional(),
  publicResultCut: z.object({ originalBytes: z.number(), keptBytes: z.number() }).optional()
})

const subagentChunkSchema = z.looseObject({
  type: z.literal("subagent_task"),
  id: z.string(),
  agent: z.string(),
  task: z.string(),
  state: knownText<"pending" | "running" | "done" | "failed" | "interrupted">(),
  /** As the agent that started it calls it. Absent for a result that came without a start. */
  agentName: z.string().optional(),
  childSessionId: z.string().optional(),
  outputText: z.string().optional(),
  response: z.unknown().optional(),
  error: z.string().optional(),
  turnsUsed: z.number().optional(),
  ...timing,
  ...advisories
})

const processStartChunkSchema = z.looseObject({
  type: z.literal("process_start"),
  id: z.string(),
  command: z.string(),
  processId: z.string().optional(),
  error: z.string().optional(),
  state: knownText<"pending" | "running" | "done" | "failed" | "interrupted">(),
  ...timing
})

const hookChunkSchema = z.looseObject({
  type: z.literal("hook"),
  hookId: z.string(),
  hookName: z.string(),
  /** "warning" when the hook gave none. */
  status: z.string(),
  content: z.string()
})

/** Its further fields describe the event. */
const goalNoticeChunkSchema = z.looseObject({
  type: z.literal("goal_notice"),
  noticeId: z.string(),
  event: z.string(),
  message: z.string()
})

const turnErrorChunkSchema = z.looseObject({
  type: z.literal("turn_error"),
  message: z.string(),
  code: z.string().nullish()
})

/** Something that pages draw by themselves, such as a piece of interface. */
const customElementChunkSchema = z.looseObject({
  type: z.literal("custom_element"),
  element: z.looseObject({
    type: z.string(),
    attributes: z.record(z.string(), z.unknown()),
    isExperimental: z.boolean().optional()
  }),
  display: z.string().optional(),
  isPassiveNotice: z.boolean().optional()
})

/** What stands for a part of the conversation that was taken out. */
const summaryChunkSchema = z.looseObject({
  type: z.literal("summary"),
  id: z.string(),
  text: z.string()
})

const knownChunkSchema = z.discriminatedUnion("type", [
  textChunkSchema,
  codeToolCallChunkSchema,
  taskCallbackChunkSchema,
  compactionChunkSchema,
  appChunkSchema,
  subagentChunkSchema,
  processStartChunkSchema,
  hookChunkSchema,
  goalNoticeChunkSchema,
  turnErrorChunkSchema,
  summaryChunkSchema,
  customElementChunkSchema,
  ResourceIdSchema,
  ResourceLinkSchema,
  PluginMentionSchema,
  AnnotationContentChunkSchema
])

type KnownChunk = Declared<
  z.infer<typeof knownChunkSchema> | z.infer<typeof otherTaskCallbackChunkSchema>
>

/** One typed element of what a coding session's message says. */
export type ContentChunk = KnownChunk | UnknownChunk

/** The chunk of a type, such as `ChunkOf<"tool_call">`. */
export type ChunkOf<Type extends KnownChunk["type"]> = Extract<KnownChunk, { type: Type }>

const knownTypes: Record<KnownChunk["type"], true> = {
  text: true,
  tool_call: true,
  task_callback: true,
  compaction: true,
  mcp_app_resource: true,
  subagent_task: true,
  process_start: true,
  hook: true,
  goal_notice: true,
  turn_error: true,
  summary: true,
  custom_element: true,
  resource_id: true,
  resource_link: true,
  plugin_mention: true,
  annotation: true
}

export const ContentChunkSchema: z.ZodType<ContentChunk> = z.union([
  knownChunkSchema,
  otherTaskCallbackChunkSchema,
  z.looseObject({ type: otherText(Object.keys(knownTypes)) })
])
