import { z } from "zod"
import { DREVO_SKILL_ENABLE_STATE, type SkillEnableState } from "../records/skills/enableState.ts"
import {
  MAX_SKILL_ASSET_BYTES,
  MAX_SKILL_ASSET_COUNT,
  MAX_SKILL_DESCRIPTION_LENGTH,
  MAX_SKILL_TITLE_LENGTH,
  SKILL_BODY_MIN_LENGTH
} from "../records/skills/limits.ts"
import { validateNormalizedRelativePath } from "../records/skills/validateNormalizedRelativePath.ts"
import { procedure, router } from "./procedures.ts"
import { proposalRequestSchema, type ProposalRequest } from "./proposals.ts"
import { primitiveRelationSchema, shareSchema, sharesChangeSchema, type Share } from "./shares.ts"

/** Instructions that the assistant follows when a task calls for them. */
const skillSchema = z.object({
  skillId: z.string(),
  title: z.string(),
  description: z.string(),
  /** For whoever asks, and for nobody else. */
  isEnabled: z.boolean(),
  isOwner: z.boolean(),
  /** Whether whoever asks may change its text. */
  canEdit: z.boolean(),
  /** Whether whoever asks decides for everyone if it is on. */
  canSetEnablePolicy: z.boolean(),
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

/** By their paths, the text files beside SKILL.md. */
const assetsSchema = z.record(z.string(), z.string())

const skillWithTextSchema = skillSchema.extend({
  otherFields: z.string().optional(),
  /** SKILL.md without its front matter. */
  body: z.string(),
  assets: assetsSchema
})

const skillTextSchema = z.object({
  title: z.string().trim().min(1).max(MAX_SKILL_TITLE_LENGTH),
  description: z.string().trim().max(MAX_SKILL_DESCRIPTION_LENGTH),
  /** In YAML, what the front matter of SKILL.md says besides, such as a license. Absent, it stays as it is. */
  otherFields: z.string().max(MAX_SKILL_ASSET_BYTES).optional(),
  // A text never has more characters than bytes: whoever counts bytes is stricter.
  body: z
    .string()
    .max(MAX_SKILL_ASSET_BYTES)
    .refine((body) => body.trim().length >= SKILL_BODY_MIN_LENGTH),
  assets: assetsSchema.refine((assets) => {
    const files = Object.entries(assets)
    return (
      files.length <= MAX_SKILL_ASSET_COUNT &&
      files.every(
        ([path, text]) =>
          path !== "SKILL.md" &&
          validateNormalizedRelativePath(path) &&
          text.length <= MAX_SKILL_ASSET_BYTES
      )
    )
  })
})

const ofSkill = z.object({ skillId: z.string() })
const updateSchema = skillTextSchema.extend({
  ...ofSkill.shape,
  /** The one that was changed. The service refuses with CONFLICT when there is a newer one. */
  expectedVersion: z.int()
})
const sharingScopeSchema = ofSkill.extend({
  sharingScope: z.enum(["private", "workspace"]),
  /** What everybody in the workspace may do. Null for a private one. */
  workspaceRelation: primitiveRelationSchema.nullable()
})
const changeSharesSchema = ofSkill.extend(sharesChangeSchema.shape)

const localSkillEventSchema = z.object({
  action: z.enum(["create", "update", "enable", "disable", "delete"]),
  skillName: z.string(),
  skillScope: z.enum(["host", "project"])
})

export type Skill = z.infer<typeof skillSchema>
export type SkillWithText = z.infer<typeof skillWithTextSchema>
export type SkillText = z.infer<typeof skillTextSchema>
export type SkillUpdate = z.infer<typeof updateSchema>
export type SkillSharingScope = z.infer<typeof sharingScopeSchema>
export type SkillSharesChange = z.infer<typeof changeSharesSchema>

export interface SkillsHandlers {
  readonly list: () => Skill[]
  readonly get: (skillId: string) => SkillWithText
  readonly create: (text: SkillText) => SkillWithText
  readonly update: (update: SkillUpdate) => SkillWithText
  readonly setEnabled: (request: { skillId: string; isEnabled: boolean }) => void
  readonly setEnablePolicy: (request: { skillId: string; enableState: SkillEnableState }) => void
  readonly delete: (skillId: string) => void
  readonly shares: (skillId: string) => Share[]
  readonly setSharingScope: (request: SkillSharingScope) => void
  readonly changeShares: (change: SkillSharesChange) => void
  readonly saveProposal: (request: ProposalRequest) => Skill
}

export const skillsRouter = (handlers: SkillsHandlers) =>
  router({
    /** Without their texts. */
    list: procedure
      .output(z.object({ data: z.array(skillSchema) }))
      .query(() => ({ data: handlers.list() })),
    get: procedure
      .input(ofSkill)
      .output(skillWithTextSchema)
      .query(({ input }) => handlers.get(input.skillId)),
    /** It is on, and its owner's alone. */
    create: procedure
      .input(skillTextSchema)
      .output(skillWithTextSchema)
      .mutation(({ input }) => handlers.create(input)),
    update: procedure
      .input(updateSchema)
      .output(skillWithTextSchema)
      .mutation(({ input }) => handlers.update(input)),
    setEnabled: procedure
      .input(ofSkill.extend({ isEnabled: z.boolean() }))
      .mutation(({ input }) => handlers.setEnabled(input)),
    setEnablePolicy: procedure
      .input(ofSkill.extend({ enableState: z.enum(DREVO_SKILL_ENABLE_STATE) }))
      .mutation(({ input }) => handlers.setEnablePolicy(input)),
    /** What was done to a skill of somebody's own machine. */
    trackLocalSkillEvent: procedure.input(localSkillEventSchema).mutation(() => {}),
    delete: procedure.input(ofSkill).mutation(({ input }) => handlers.delete(input.skillId)),
    /** Those of others. Its owner has none. */
    shares: procedure
      .input(ofSkill)
      .output(z.array(shareSchema))
      .query(({ input }) => handlers.shares(input.skillId)),
    setSharingScope: procedure
      .input(sharingScopeSchema)
      .mutation(({ input }) => handlers.setSharingScope(input)),
    changeShares: procedure
      .input(changeSharesSchema)
      .mutation(({ input }) => handlers.changeShares(input)),
    /** Saves it as the answer proposes it. Whoever saves it again gets the same skill. */
    saveProposal: procedure
      .input(proposalRequestSchema)
      .output(skillSchema)
      .mutation(({ input }) => handlers.saveProposal(input))
  })
