import { z } from "zod"
import { procedure, router } from "./procedures.ts"
import { proposalRequestSchema, type ProposalRequest } from "./proposals.ts"

/** Instructions that the assistant follows when a task calls for them. */
const skillSchema = z.object({
  skillId: z.string(),
  title: z.string(),
  description: z.string(),
  isEnabled: z.boolean(),
  isOwner: z.boolean(),
  /** "builtin" for those that come with the service. */
  source: z.enum(["builtin", "user"]),
  version: z.int(),
  metadata: z.object({
    sharingScope: z.enum(["private", "workspace"]),
    latestVersion: z.int()
  }),
  attributes: z.object({
    extra: z.record(z.string(), z.object({ stringValue: z.string() }))
  })
})

const skillWithTextSchema = skillSchema.extend({ markdown: z.string() })

export type Skill = z.infer<typeof skillSchema>
export type SkillWithText = z.infer<typeof skillWithTextSchema>

export interface SkillsHandlers {
  readonly list: () => Skill[]
  readonly get: (skillId: string) => SkillWithText
  readonly setEnabled: (request: { skillId: string; isEnabled: boolean }) => void
  readonly saveProposal: (request: ProposalRequest) => Skill
}

export const skillsRouter = (handlers: SkillsHandlers) =>
  router({
    list: procedure
      .output(z.object({ data: z.array(skillSchema) }))
      .query(() => ({ data: handlers.list() })),
    get: procedure
      .input(z.object({ skillId: z.string() }))
      .output(skillWithTextSchema)
      .query(({ input }) => handlers.get(input.skillId)),
    setEnabled: procedure
      .input(z.object({ skillId: z.string(), isEnabled: z.boolean() }))
      .mutation(({ input }) => handlers.setEnabled(input)),
    /** Saves it as the answer proposes it. Whoever saves it again gets the same skill. */
    saveProposal: procedure
      .input(proposalRequestSchema)
      .output(skillSchema)
      .mutation(({ input }) => handlers.saveProposal(input))
  })
