import { z } from "zod"
import { contentChunkSchema } from "../chat/schemas.ts"

/** Ways to talk that have a name. */
export const AGENT_TONE_PRESETS = ["concise", "friendly", "thorough"] as const

export const MAX_AGENT_NAME_LENGTH = 200
export const MAX_AGENT_DESCRIPTION_LENGTH = 2000
export const MAX_AGENT_TONE_LENGTH = 4000

const toneSchema = z.object({
  type: z.enum(["default", "preset", "custom"]),
  /** Stays while another type is chosen, as `custom` does. */
  preset: z.enum(AGENT_TONE_PRESETS).optional(),
  custom: z.string().max(MAX_AGENT_TONE_LENGTH).optional()
})

const colour = z.string().regex(/^#[\da-f]{6}$/i)

export const agentAvatarSchema = z.discriminatedUnion("type", [
  z.object({
    type: z.literal("pixel_avatar"),
    /** Rows of cells. The ground shows through null. */
    pixels: z.array(z.array(colour.nullable()).length(8)).length(8),
    background_color: colour
  }),
  z.object({ type: z.literal("brand_avatar"), brand_avatar_id: z.string().max(100) })
])

/** What its makers decide. */
export const agentContentSchema = z.object({
  /** Empty until its maker has thought of one. */
  name: z.string().max(MAX_AGENT_NAME_LENGTH),
  description: z.string().max(MAX_AGENT_DESCRIPTION_LENGTH).nullable(),
  /** Its instructions. */
  richSystemPrompt: z.array(contentChunkSchema).max(10_000),
  tone: toneSchema,
  /** Of those that chats can have. */
  features: z.array(z.string()).max(100),
  /** By their ids, as a message names them. */
  integrations: z.array(z.string()).max(1000),
  libraries: z.array(z.string()).max(1000),
  avatar: agentAvatarSchema.optional()
})

export type AgentTone = z.infer<typeof toneSchema>
export type AgentAvatar = z.infer<typeof agentAvatarSchema>
export type AgentContent = z.infer<typeof agentContentSchema>
