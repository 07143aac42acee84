import { z } from "zod"
import { dateTime, permissionSchema, productTypeSchema, visibilitySchema } from "../chat/schemas.ts"
import { procedure, router } from "./procedures.ts"

const projectSchema = z.object({
  id: z.string(),
  name: z.string(),
  productType: productTypeSchema,
  /** Whether the project's chats know of each other. */
  crossChatContextEnabled: z.boolean()
})

/** A chat as its project shows it. */
const projectChatSchema = z.object({
  id: z.string(),
  createdAt: dateTime,
  updatedAt: dateTime,
  title: z.string(),
  userTitle: z.string().nullable(),
  generatedTitle: z.string().nullable(),
  pinned: z.boolean(),
  chatVisibility: visibilitySchema,
  chatPermission: permissionSchema,
  retentionExpiresAt: dateTime.optional(),
  firstMessage: z.object({
    id: z.string(),
    createdAt: dateTime,
    chatId: z.string(),
    content: z.string().nullable(),
    parentId: z.string().nullable(),
    role: z.enum(["user", "assistant"])
  })
})

const projectWithChatsSchema = projectSchema.extend({
  /** By their ids, those that were written in last first. */
  chats: z.record(z.string(), projectChatSchema)
})

const byIdRequest = z.object({
  id: z.string(),
  /** Private chats when absent. */
  chatVisibility: visibilitySchema.optional(),
  /** Chats that can be written in when absent. */
  chatPermission: permissionSchema.optional()
})

const chatInProject = z.object({ projectId: z.string(), chatId: z.string() })
const projectChange = projectSchema.pick({ id: true, name: true })

export type Project = z.infer<typeof projectSchema>
export type ProjectChat = z.infer<typeof projectChatSchema>
export type ProjectWithChats = z.infer<typeof projectWithChatsSchema>
export type ProjectRequest = z.infer<typeof byIdRequest>

export interface ProjectHandlers {
  readonly list: (productType?: Project["productType"]) => Project[]
  readonly byId: (request: ProjectRequest) => z.input<typeof projectWithChatsSchema>
  readonly addChat: (place: z.infer<typeof chatInProject>) => void
  readonly removeChat: (place: z.infer<typeof chatInProject>) => void
  readonly updateOneById: (change: z.infer<typeof projectChange>) => void
}

export const projectRouter = (handlers: ProjectHandlers) =>
  router({
    /** The projects of the open workspace. */
    list: procedure
      .input(z.object({ productType: productTypeSchema.optional() }))
      .output(z.array(projectSchema))
      .query(({ input }) => handlers.list(input.productType)),
    byId: procedure
      .input(byIdRequest)
      .output(projectWithChatsSchema)
      .query(({ input }) => handlers.byId(input)),
    /** Takes the chat out of the project that it was in. */
    addChat: procedure.input(chatInProject).mutation(({ input }) => handlers.addChat(input)),
    removeChat: procedure.input(chatInProject).mutation(({ input }) => handlers.removeChat(input)),
    updateOneById: procedure
      .input(projectChange)
      .mutation(({ input }) => handlers.updateOneById(input))
  })
