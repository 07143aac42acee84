import { z } from "zod"
import {
  chatRecordSchema,
  dateTime,
  permissionSchema,
  productTypeSchema,
  visibilitySchema
} from "../records/chat/schemas.ts"
import { procedure, router } from "./procedures.ts"

const chatId = z.object({ chatId: z.string() })

/** A chat as the lists show it. */
const listChatSchema = chatRecordSchema.pick({
  id: true,
  title: true,
  generatedTitle: true,
  userTitle: true,
  updatedAt: true,
  pinned: true,
  projectId: true,
  retentionExpiresAt: true
})

/** Which chats of the open workspace a list holds. */
const listRequest = z.object({
  /** Private ones when absent. */
  chatVisibility: visibilitySchema.optional(),
  /** Those that can be written in when absent. */
  chatPermission: permissionSchema.optional(),
  includeProjectChats: z.boolean().default(true),
  /** Either the pinned chats or the others. */
  pinned: z.boolean().default(false),
  productType: productTypeSchema.optional(),
  includeScheduledTaskChats: z.boolean().default(true),
  limit: z.int().positive().max(100).default(40),
  /** Only chats that were last written in before it. */
  cursor: dateTime.nullish()
})

const listPage = z.object({
  items: z.array(listChatSchema),
  /** Absent on the last page. */
  nextCursor: dateTime.optional()
})

const searchRequest = z.object({
  search: z.string().trim().min(1).max(500),
  productType: productTypeSchema.optional(),
  limit: z.int().positive().max(100).default(50)
})

/** A chat whose title or messages hold what was searched for. */
const searchResultSchema = z.object({
  chat: listChatSchema,
  /** From a message, with "<b>" around what was found. Null when only the title holds it. */
  preview: z.string().nullable()
})

const pinnedPlace = chatId.extend({
  /** The pinned chat that is then right above it, or null at the top. */
  previousChatId: z.string().nullable(),
  nextChatId: z.string().nullable()
})

/** Where something is that cannot be read from the open workspace. */
export const privateContextSchema = z.object({
  organizationId: z.string(),
  organizationName: z.string(),
  workspaceId: z.string(),
  workspaceName: z.string()
})

/** Something that a new work chat could begin with. */
const promptSuggestionSchema = z.object({
  title: z.string(),
  /** What is then in the composer. */
  content: z.string(),
  /** Used by the prompt, which may name it as "/slug". */
  skill: z.object({ id: z.string(), slug: z.string() }).optional()
})

/** A disk of the machine that an agent works on. */
const sessionVolumeSchema = z.object({
  /** Absolute. */
  mountpoint: z.string(),
  /** By path within the volume, beginning with a slash. */
  snapshot: z.record(z.string(), z.unknown()),
  limits: z.object({ truncated: z.boolean() })
})

/** What the service knows behind a chat. Some of it comes seconds after an answer. */
const debugDataSchema = z.object({
  /** What the model was sent for the last answer. */
  requestCapture: z.record(z.string(), z.unknown()).nullable(),
  configuration: z.record(z.string(), z.unknown()),
  harnessFilesystemDebug: z.array(sessionVolumeSchema).optional()
})

export type ChatDebugData = z.infer<typeof debugDataSchema>
export type PromptSuggestion = z.infer<typeof promptSuggestionSchema>
export type ListChat = z.infer<typeof listChatSchema>
export type ChatSearchRequest = z.output<typeof searchRequest>
export type ChatSearchResult = z.infer<typeof searchResultSchema>
export type ChatListRequest = z.output<typeof listRequest>
export type PinnedPlace = z.infer<typeof pinnedPlace>
export type ChatPrivateContext = z.infer<typeof privateContextSchema>

/** What an answer would be made with, as far as it is known before the question. */
const kvCachePrewarmInput = z.object({
  context: z.enum(["existing_work_chat", "blank"]),
  /** Of an existing chat. */
  chatId: z.string().optional(),
  /** Of a new one. */
  mode: z.string().optional(),
  /** What the app adds to each question. */
  clientPromptData: z.record(z.string(), z.unknown()),
  libraryIds: z.array(z.string()),
  modelConfig: z.unknown().optional()
})

export type KvCachePrewarmInput = z.infer<typeof kvCachePrewarmInput>

export interface ChatHandlers {
  /** Gives the address of a file with all that the service keeps of the user. */
  readonly exportPersonalData: () => Promise<string>
  readonly enabledFeatures: () => string[]
  readonly promptSuggestions: () => PromptSuggestion[]
  readonly byId: (id: string) => z.input<typeof chatRecordSchema>
  readonly last: (request: ChatListRequest) => z.input<typeof listPage>
  readonly search: (request: ChatSearchRequest) => z.input<typeof searchResultSchema>[]
  readonly privateContext: (chatId: string) => ChatPrivateContext | null
  readonly debugData: (chatId: string) => ChatDebugData
  readonly rename: (id: string, title: string) => void
  /** Chooses the connectors that answers may use. */
  readonly updateIntegrations: (id: string, integrations: string[]) => void
  readonly setPinned: (chatId: string, pinned: boolean) => void
  readonly movePinned: (place: PinnedPlace) => void
  readonly setPermission: (
    id: string,
    permission: z.infer<typeof permissionSchema>
  ) => { readonly projectId: string | null }
  readonly delete: (id: string) => void
}

export const chatRouter = (handlers: ChatHandlers) =>
  router({
    user: router({
      exportPersonalData: procedure.output(z.string()).mutation(() => handlers.exportPersonalData())
    }),
    /** What the user's chats can do beyond writing, such as "websearch". */
    enabledFeatures: procedure.output(z.array(z.string())).query(() => handlers.enabledFeatures()),
    /** Lets the service get ready for a question. Nothing waits for it. */
    prewarmKvCache: procedure.input(kvCachePrewarmInput).mutation(() => {}),
    promptSuggestions: procedure
      .output(z.array(promptSuggestionSchema))
      .query(() => handlers.promptSuggestions()),
    byId: procedure
      .input(z.object({ id: z.string() }))
      .output(chatRecordSchema)
      .query(({ input }) => handlers.byId(input.id)),
    /** The chats that were written in last, newest first; pinned ones in the user's order. */
    last: procedure
      .input(listRequest)
      .output(listPage)
      .query(({ input }) => handlers.last(input)),
    /** The user's own chats that hold a text, archived ones left out, the newest first. */
    search: procedure
      .input(searchRequest)
      .output(z.array(searchResultSchema))
      .query(({ input }) => handlers.search(input)),
    /** Null when the user has no such chat anywhere. */
    privateContext: procedure
      .input(chatId)
      .output(privateContextSchema.nullable())
      .query(({ input }) => handlers.privateContext(input.chatId)),
    /** For the service's makers, and administrators where the service says so. */
    debugData: procedure
      .input(chatId)
      .output(debugDataSchema)
      .query(({ input }) => handlers.debugData(input.chatId)),
    /** An empty title brings back the one that the service has found. */
    rename: procedure
      .input(z.object({ id: z.string(), title: z.string().trim().max(200) }))
      .mutation(({ input }) => handlers.rename(input.id, input.title)),
    updateIntegrations: procedure
      .input(z.object({ id: z.string(), integrations: z.array(z.string()).max(500) }))
      .mutation(({ input }) => handlers.updateIntegrations(input.id, input.integrations)),
    setPinned: procedure
      .input(chatId.extend({ pinned: z.boolean() }))
      .mutation(({ input }) => handlers.setPinned(input.chatId, input.pinned)),
    movePinned: procedure.input(pinnedPlace).mutation(({ input }) => handlers.movePinned(input)),
    /** Archives a chat, or brings it back. */
    setPermission: procedure
      .input(z.object({ id: z.string(), permission: permissionSchema }))
      .output(z.object({ projectId: z.string().nullable() }))
      .mutation(({ input }) => handlers.setPermission(input.id, input.permission)),
    delete: procedure
      .input(z.object({ id: z.string() }))
      .mutation(({ input }) => handlers.delete(input.id))
  })
