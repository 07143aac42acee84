import { z } from "zod"
import { agentAvatarSchema, agentContentSchema } from "../records/agents/AgentContent.ts"
import { dateTime } from "../records/chat/schemas.ts"
import { procedure, router } from "./procedures.ts"

/** What somebody can be given to do with an agent: change it too, or talk to it only. */
const grantedRoleSchema = z.enum(["editor", "viewer"])
const roleSchema = z.enum(["owner", ...grantedRoleSchema.options])

/** An assistant with instructions of its own. */
const agentSchema = agentContentSchema.extend({
  id: z.string(),
  updatedAt: dateTime,
  /** What the person who asks may do with it. */
  role: roleSchema,
  /** What everybody in the organization may do, or null for nothing. */
  orgSharing: grantedRoleSchema.nullable()
})

const memberSchema = z.object({
  id: z.string(),
  /** Not a person, but a program. */
  isServiceAccount: z.boolean().optional()
})
const membersSchema = z.record(roleSchema, z.array(memberSchema))

const agentWithMembersSchema = agentSchema.extend({
  /** Only for those who may change the agent, and only when asked for. */
  memberAccess: z
    .object({ collaborators: membersSchema, groupCollaborators: membersSchema })
    .optional()
})

const agentTemplateSchema = z.object({
  id: z.string(),
  name: z.string(),
  description: z.string(),
  avatar: agentAvatarSchema.optional()
})

const agentRequest = z.object({ id: z.string(), includeMemberAccess: z.boolean().default(false) })

const newAgentSchema = z.object({
  /** What it begins with. Nothing when absent. */
  templateId: z.string().optional(),
  avatar: agentAvatarSchema.optional()
})

const sharingUpdateSchema = z.object({
  principalType: z.enum(["user", "group"]),
  principalId: z.string(),
  /** Null takes away what somebody may do. */
  role: grantedRoleSchema.nullable()
})

/** Fields that are absent stay as they are. */
const agentUpdateSchema = agentContentSchema.partial().extend({
  id: z.string(),
  sharingUpdates: z.array(sharingUpdateSchema).max(1000).optional(),
  orgSharing: grantedRoleSchema.nullable().optional()
})

export type { AgentAvatar, AgentContent } from "../records/agents/AgentContent.ts"
export type AgentRole = z.infer<typeof roleSchema>
export type GrantedAgentRole = z.infer<typeof grantedRoleSchema>
export type Agent = z.infer<typeof agentSchema>
export type AgentMembers = z.infer<typeof membersSchema>
export type AgentWithMembers = z.infer<typeof agentWithMembersSchema>
export type AgentTemplate = z.infer<typeof agentTemplateSchema>
export type NewAgent = z.infer<typeof newAgentSchema>
export type AgentSharingUpdate = z.infer<typeof sharingUpdateSchema>
export type AgentUpdate = z.infer<typeof agentUpdateSchema>

export interface AgentHandlers {
  readonly get: (id: string) => AgentWithMembers
  readonly list: () => Agent[]
  readonly templates: () => AgentTemplate[]
  readonly create: (agent: NewAgent) => Agent
  /** Refuses those who may only talk to it. */
  readonly update: (update: AgentUpdate) => Agent
  /** For its owner. */
  readonly delete: (id: string) => void
}

export const agentRouter = (handlers: AgentHandlers) =>
  router({
    get: procedure
      .input(agentRequest)
      .output(agentWithMembersSchema)
      .query(({ input }) => {
        const { memberAccess, ...agent } = handlers.get(input.id)
        return input.includeMemberAccess && memberAccess ? { ...agent, memberAccess } : agent
      }),
    /** Those that the user may talk to. */
    list: procedure.output(z.array(agentSchema)).query(() => handlers.list()),
    /** What a new agent can begin with. */
    templates: procedure.output(z.array(agentTemplateSchema)).query(() => handlers.templates()),
    create: procedure
      .input(newAgentSchema)
      .output(agentSchema)
      .mutation(({ input }) => handlers.create(input)),
    update: procedure
      .input(agentUpdateSchema)
      .output(agentSchema)
      .mutation(({ input }) => handlers.update(input)),
    delete: procedure
      .input(z.object({ agentId: z.string() }))
      .mutation(({ input }) => handlers.delete(input.agentId))
  })
