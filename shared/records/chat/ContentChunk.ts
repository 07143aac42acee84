import { z } from "zod"
import { appProviderSchema } from "../mcp-apps/AppProvider.ts"
import { taskScheduleSchema } from "../tasks/taskSchedule.ts"
import { otherText, type OtherText } from "./otherText.ts"
import { presentationBuildProgressSchema } from "./presentationBuildProgress.ts"
import { otherTaskCallbackChunkSchema, taskCallbackChunkSchema } from "./TaskCallback.ts"

/** Milliseconds since the epoch, as steps of work carry them. */
const time = z.number().optional()

export const textChunkSchema = z.looseObject({
  type: z.literal("text"),
  text: z.string(),
  _context: z
    .looseObject({
      /** "reasoning" marks what the model thought on its way: no part of the answer itself. */
      type: z.string().optional(),
      /** Streamed pieces with the same one belong together. */
      contextId: z.string().optional(),
      startTime: time,
      endTime: time,
      isLast: z.boolean().optional()
    })
    .optional()
})

/** By language, such as "en". */
const localizedText = z.record(z.string(), z.string()).optional()

export const toolCallChunkSchema = z.looseObject({
  type: z.literal("tool_call"),
  id: z.string(),
  name: z.string(),
  turn: z.number().optional(),
  isDone: z.boolean(),
  isInterrupted: z.boolean().optional(),
  /** Absent while the call runs. */
  success: z.boolean().optional(),
  startTime: time,
  endTime: time,
  /** Address of a picture. */
  icon: z.string().optional(),
  customLocale: z
    .looseObject({ working_description: localizedText, done_description: localizedText })
    .optional(),
  publicArguments: z.union([z.string(), z.record(z.string(), z.unknown())]).optional(),
  /** A text or a list of content chunks from most tools, a record of its own from some. */
  publicResult: z.unknown().optional(),
  publicMetadata: z.record(z.string(), z.unknown()).optional(),
  /** "pending" while the user has to confirm the call. */
  confirmationStatus: z.string().optional(),
  /** The call that made this one. */
  parent: z.unknown().optional(),
  /** "workflow" marks the run of a workflow. */
  toolType: z.string().optional(),
  integration: z
    .looseObject({
      id: z.string().optional(),
      name: z.string().optional(),
      displayName: z.string().optional()
    })
    .optional()
})

/** A document that the answer is still writing. */
const draftCanvasChunkSchema = z.looseObject({
  type: z.literal("draft_canva"),
  draftId: z.string(),
  content: z.string(),
  folder: z.unknown().optional(),
  title: z.string().optional(),
  canvasType: z.string().optional(),
  language: z.string().optional(),
  /** Of a presentation. One that this version can't read is none. */
  progress: presentationBuildProgressSchema.optional().catch(undefined)
})

/** A version of a document that stands beside the chat. It takes the draft's place. */
const canvasChunkSchema = z.looseObject({
  type: z.literal("canva"),
  canvaId: z.string(),
  canvaVersion: z.int()
})

/** A citation of entries of the message's `references`, at this place. */
const referenceChunkSchema = z.looseObject({
  type: z.literal("reference"),
  referenceIds: z.array(z.union([z.number(), z.string()]))
})

/** A chip of the composer that stayed in a user's message. */
const inlineTagChunkSchema = z.looseObject({
  type: z.literal("inline_tag"),
  contentType: z.enum(["inline-option", "inline-file"]).optional(),
  subType: z.string().optional(),
  value: z.string(),
  label: z.string(),
  description: z.string().optional(),
  iconName: z.string().optional(),
  emoji: z.string().optional(),
  iconSrc: z.string().optional(),
  /** Of a skill. */
  skillId: z.string().optional(),
  /** Of a plugin. */
  pluginName: z.string().optional()
})

const proposal = {
  chunkId: z.string(),
  proposalId: z.string(),
  /** "validated" once the user has saved it. */
  state: z.string().optional()
}

const skillProposalChunkSchema = z.looseObject({
  type: z.literal("skill_change_proposal"),
  ...proposal,
  /** Absent for a new skill. */
  skillId: z.string().optional(),
  title: z.string().optional(),
  description: z.string().optional(),
  /** What the skill would say. */
  markdown: z.string().optional()
})

const pluginProposalChunkSchema = z.looseObject({
  type: z.literal("plugin_change_proposal"),
  ...proposal,
  pluginName: z.string(),
  description: z.string().optional(),
  /** What it would bring along. */
  components: z
    .array(z.looseObject({ name: z.string(), description: z.string().optional() }))
    .optional()
})

/** Something that the assistant will do again by itself. */
const scheduledTaskChunkSchema = z.looseObject({
  type: z.literal("scheduled_task"),
  title: z.string(),
  schedule: taskScheduleSchema,
  /** Absent where it was only proposed. */
  taskId: z.string().optional()
})

/** An article of the news agency that the answer used. */
const newsArticleChunkSchema = z.looseObject({
  type: z.literal("afp_search_result"),
  articleId: z.string(),
  title: z.string(),
  description: z.string().optional(),
  date: z.string().optional(),
  meta: z.looseObject({ uri: z.string() })
})

/** A file of the answer or of a tool's result. */
const fileChunkSchema = z.looseObject({
  type: z.literal("file_url"),
  fileName: z.string(),
  url: z.string().optional(),
  mimeType: z.string().optional(),
  size: z.number().optional(),
  /** By which the text places the file. */
  uri: z.string().optional()
})

/** A picture that the answer made. */
const generatedImageChunkSchema = z.looseObject({
  type: z.literal("generated_image"),
  /** By which the text places the picture. */
  uri: z.string().optional(),
  /** Absent until the picture is there. */
  url: z.string().optional(),
  title: z.string().optional(),
  width: z.number().optional(),
  height: z.number().optional()
})

/** The live page of the app that belongs to a tool call. */
export const appChunkSchema = z.looseObject({
  type: z.literal("mcp_app_resource"),
  toolCallId: z.string(),
  /** Of the page, at the app's server. */
  uri: z.string(),
  integrationId: z.string(),
  /** Absent for a connected service. */
  provider: appProviderSchema.optional()
})

/** The service has shortened what the model remembers of the chat. */
export const compactionChunkSchema = z.looseObject({
  type: z.literal("compaction"),
  id: z.string(),
  status: z.enum(["running", "completed", "failed"]),
  startTime: time,
  endTime: time
})

const knownChunkSchema = z.discriminatedUnion("type", [
  textChunkSchema,
  toolCallChunkSchema,
  taskCallbackChunkSchema,
  draftCanvasChunkSchema,
  canvasChunkSchema,
  referenceChunkSchema,
  inlineTagChunkSchema,
  skillProposalChunkSchema,
  pluginProposalChunkSchema,
  scheduledTaskChunkSchema,
  newsArticleChunkSchema,
  fileChunkSchema,
  generatedImageChunkSchema,
  appChunkSchema,
  compactionChunkSchema
])

type KnownChunk = Declared<
  z.infer<typeof knownChunkSchema> | z.infer<typeof otherTaskCallbackChunkSchema>
>

/** The fields that a schema names, without the others that it lets pass. */
export type Declared<Chunk> = Chunk extends unknown
  ? { [Key in keyof Chunk as string extends Key ? never : Key]: Chunk[Key] }
  : never

/** Of a type that this version does not know. It stays whole. */
export interface UnknownChunk {
  type: OtherText
  [field: string]: unknown
}

/** One typed element of a message's content. */
export type ContentChunk = KnownChunk | UnknownChunk

/** The chunk of a type, such as `ChunkOf<"tool_call">`. */
export type ChunkOf<Type extends KnownChunk["type"]> = Extract<KnownChunk, { type: Type }>

const knownTypes: Record<KnownChunk["type"], true> = {
  text: true,
  tool_call: true,
  task_callback: true,
  draft_canva: true,
  canva: true,
  reference: true,
  inline_tag: true,
  skill_change_proposal: true,
  plugin_change_proposal: true,
  scheduled_task: true,
  afp_search_result: true,
  file_url: true,
  generated_image: true,
  mcp_app_resource: true,
  compaction: true
}

export const contentChunkSchema: z.ZodType<ContentChunk> = z.union([
  knownChunkSchema,
  otherTaskCallbackChunkSchema,
  z.looseObject({ type: otherText(Object.keys(knownTypes)) })
])
