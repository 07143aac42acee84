/*
 * Declares the queries and mutations through which a page reads and changes the models, approval
 * policies, skills, agents and plugins of sessions. Entries pair the shape of an input with that
 * of an answer, and small shapes declared first are reused among them. Changes to models, policies
 * and host skills answer with the same schema as the matching read, so a page can replace what it
 * shows without asking again. Plugin answers take their types from the local plugin records
 * instead of a schema written here.
 */
import { z } from "zod"
import type {
  LocalPluginDetails,
  LocalPluginList,
  LocalPluginSwitched
} from "../../../records/local-plugins/LocalPlugin.ts"
import { made, mutation, nothing, query } from "../../route.ts"
import { HostSkillSchema, ModelCatalogueSchema } from "../projects.ts"

/**
 * A bare shape, wrapped in z.object where it is used. Project and session may be left out, but
 * null is refused for them.
 */
const ofHost = {
  hostKind: z.string(),
  projectId: z.string().optional(),
  sessionId: z.string().optional()
}
/**
 * Listing and setting both answer with this, so a change returns the active policy together with
 * the choices.
 */
const approvalPolicies = z.object({
  activeApprovalPolicy: z.string(),
  approvalPolicies: z.array(z.string())
})
/**
 * Used for one agent and for the list; a lookup by name may answer without any agent.
 */
const agent = z.object({
  agent_name: z.string(),
  is_active: z.boolean(),
  description: z.string().optional(),
  requires_input: z.boolean().optional()
})
/** Without either it is the whole machine. */
const place = { projectId: z.string().nullish(), directoryPath: z.string().nullish() }
/**
 * Finds one skill by name and place. Reading and deleting take just this, while writing and
 * enabling spread it and add their own fields. { name: "x" } is enough here, and null for either
 * place passes too.
 */
const ofSkill = { name: z.string(), ...place }
/**
 * Unlike for skills, both places must be given, even if as null: { name: "x" } alone is refused,
 * while { name: "x", projectId: null, directoryPath: null } passes.
 */
const plugin = {
  name: z.string(),
  projectId: z.string().nullable(),
  directoryPath: z.string().nullable()
}

/** What sessions run with: models, rights, skills, plugins. */
export const sessionConfigRoutes = {
  listModels: query(z.object(ofHost), ModelCatalogueSchema),
  setModel: mutation(
    z.object({
      sessionId: z.string(),
      modelId: z.string().optional(),
      reasoningEffort: z.string().optional()
    }),
    ModelCatalogueSchema
  ),
  listApprovalPolicies: query(
    z.object({ hostKind: z.string(), sessionId: z.string().optional() }),
    approvalPolicies
  ),
  setApprovalPolicy: mutation(
    z.object({ sessionId: z.string(), approvalPolicy: z.string() }),
    approvalPolicies
  ),
  listSkills: query(
    z.object(ofHost),
    z.object({
      skills: z.array(
        z.object({
          name: z.string(),
          description: z.string(),
          source: z.string(),
          registrySkillId: z.string().optional()
        })
      )
    })
  ),
  getAgentByName: query(z.object({ agentName: z.string() }), z.object({ agent: agent.optional() })),
  listAgents: query(nothing, z.object({ agents: z.array(agent) })),

  listHostSkills: query(nothing, z.object({ skills: z.array(HostSkillSchema) })),
  readHostSkill: query(z.object(ofSkill), HostSkillSchema),
  writeHostSkill: mutation(
    z.object({
      ...ofSkill,
      description: z.string(),
      body: z.string(),
      assets: z.record(z.string(), z.string()),
      /** Somebody else's newer text is not written over. */
      expectedVersion: z.string().optional(),
      enabled: z.boolean().optional()
    }),
    HostSkillSchema
  ),
  setHostSkillEnabled: mutation(z.object({ ...ofSkill, enabled: z.boolean() }), HostSkillSchema),
  deleteHostSkill: mutation(z.object(ofSkill), nothing),

  listHostPlugins: query(nothing, made<LocalPluginList>()),
  readHostPluginDetails: query(z.object(plugin), made<LocalPluginDetails>()),
  setHostPluginEnabled: mutation(
    z.object({
      ...plugin,
      enabled: z.boolean(),
      turnOffCollisions: z.boolean().optional()
    }),
    made<LocalPluginSwitched>()
  )
}
