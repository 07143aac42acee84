import { z } from "zod"
import {
  dateTime,
  permissionSchema,
  productTypeSchema,
  visibilitySchema
} from "../records/chat/schemas.ts"
import { maxProjectNameLength } from "../records/projects/limits.ts"
import { procedure, router } from "./procedures.ts"

const projectSchema = z.object({
  id: z.string(),
  name: z.string(),
  /** One character, or an emoji of the workspace such as ":our-logo:". */
  icon: z.string().nullable(),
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

const nameSchema = z.string().trim().min(1).max(maxProjectNameLength)
const chatInProject = z.object({ projectId: z.string(), chatId: z.string() })
const projectId = chatInProject.pick({ projectId: true })
const newProject = projectSchema
  .pick({ icon: true, productType: true })
  .extend({ name: nameSchema })

/** What is left out stays. */
const projectChange = z.object({
  id: z.string(),
  name: nameSchema.exactOptional(),
  icon: z.string().nullable().exactOptional()
})

const projectPlace = z.object({
  id: z.string(),
  /** The project that is then right above it, or null at the top. */
  previousProjectId: z.string().nullable(),
  nextProjectId: z.string().nullable()
})

export type Project = z.infer<typeof projectSchema>
export type ProjectChat = z.infer<typeof projectChatSchema>
export type ProjectWithChats = z.infer<typeof projectWithChatsSchema>
export type ProjectRequest = z.infer<typeof byIdRequest>
export type NewProject = z.infer<typeof newProject>
export type ProjectChange = z.infer<typeof projectChange>
export type ProjectPlace = z.infer<typeof projectPlace>

export interface ProjectHandlers {
  readonly list: (productType?: Project["productType"]) => Project[]
  readonly byId: (request: ProjectRequest) => z.input<typeof projectWithChatsSchema>
  readonly addChat: (place: z.infer<typeof chatInProject>) => void
  readonly removeChat: (place: z.infer<typeof chatInProject>) => void
  readonly create: (project: NewProject) => Project
  readonly updateOneById: (change: ProjectChange) => void
  readonly reorder: (place: ProjectPlace) => void
  readonly setCrossChatContext: (projectId: string, isEnabled: boolean) => void
  readonly delete: (id: string) => void
}

export const projectRouter = (handlers: ProjectHandlers) =>
  router({
    /** The projects of the open workspace, in the user's order. */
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
    create: procedure
      .input(newProject)
      .output(projectSchema)
      .mutation(({ input }) => handlers.create(input)),
    updateOneById: procedure
      .input(projectChange)
      .mutation(({ input }) => handlers.updateOneById(input)),
    reorder: procedure.input(projectPlace).mutation(({ input }) => handlers.reorder(input)),
    enableCrossChatContext: procedure
      .input(projectId)
      .mutation(({ input }) => handlers.setCrossChatContext(input.projectId, true)),
    disableCrossChatContext: procedure
      .input(projectId)
      .mutation(({ input }) => handlers.setCrossChatContext(input.projectId, false)),
    /** Its chats stay, and are in no project then. */
    delete: procedure
      .input(projectSchema.pick({ id: true }))
      .mutation(({ input }) => handlers.delete(input.id))
  })
