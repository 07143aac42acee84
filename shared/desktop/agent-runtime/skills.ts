import { z } from "zod"
import { ack, place, sessionIdOnly } from "./fields.ts"

/** A skill as the composer offers it. */
const AppServerSkillSchema = z.object({
  name: z.string(),
  description: z.string(),
  source: z.string(),
  /** Of one from the registry. */
  skillId: z.string().optional(),
  userInvocable: z.boolean(),
  enabled: z.boolean()
})
export type AppServerSkill = z.infer<typeof AppServerSkillSchema>

/** A skill on this machine, with all that it says. */
const AppServerLocalSkillSchema = z.object({
  name: z.string(),
  description: z.string(),
  body: z.string(),
  /** Texts by their path within the skill's folder. */
  assets: z.record(z.string(), z.string()),
  /** Changes with each change of the skill. */
  version: z.string(),
  enabled: z.boolean()
})
export type AppServerLocalSkill = z.infer<typeof AppServerLocalSkillSchema>

const AppServerLocalPluginSchema = z.object({
  name: z.string(),
  displayName: z.string(),
  description: z.string(),
  /** A drawing that its author has made. */
  icon: z.unknown().optional(),
  /** "builtin" for one that ships with the app. */
  scope: z.string(),
  /** The folder in which it is installed. */
  root: z.string(),
  enabled: z.boolean(),
  /** Decided by an administrator. */
  locked: z.boolean(),
  /** "on", or why sessions go without it. */
  effective: z.string().nullish(),
  /** Names of plugins whose tools are called the same. */
  collidesWith: z.array(z.string()),
  /** Outside services that it wants to use, as it calls them. */
  connectors: z.array(z.object({ id: z.string() })),
  unsupportedParts: z.array(z.string()),
  starterPrompt: z
    .object({
      /** By the code of its language. */
      text: z.record(z.string(), z.string()),
      submit: z.boolean()
    })
    .nullish()
})
export type AppServerLocalPlugin = z.infer<typeof AppServerLocalPluginSchema>

const named = { name: z.string(), ...place }
const skillAnswer = z.object({ skill: AppServerLocalSkillSchema })

export const AppServerSkillsListResponseSchema = z.object({ skills: z.array(AppServerSkillSchema) })
export const AppServerSkillsImportResponseSchema = z.object({ skillName: z.string() })
export const AppServerLocalSkillListResponseSchema = z.object({
  skills: z.array(AppServerLocalSkillSchema)
})
export const AppServerLocalSkillResponseSchema = skillAnswer
export const AppServerLocalSkillSetEnabledResponseSchema = skillAnswer
export const AppServerLocalPluginListResponseSchema = z.object({
  plugins: z.array(AppServerLocalPluginSchema),
  /** Files that could not be read. */
  issues: z.array(z.object({ file: z.string(), message: z.string() }))
})
/** What a plugin's author says of it, and what it brings along. */
export const AppServerLocalPluginResponseSchema = z.object({
  plugin: AppServerLocalPluginSchema,
  details: z.object({
    version: z.string().nullable(),
    author: z.string().nullable(),
    license: z.string().nullable(),
    homepage: z.string().nullable(),
    skills: z.array(z.string()),
    commands: z.array(z.string()),
    agents: z.array(z.string()),
    hooks: z.array(z.string())
  })
})
export const AppServerLocalPluginSetEnabledResponseSchema = z.object({
  plugin: AppServerLocalPluginSchema,
  /** Names of the plugins that went off for it. */
  turnedOff: z.array(z.string())
})

export const skillMethods = {
  /** Of a session, or of a folder in which none runs. */
  "skills/list": {
    params: z.union([sessionIdOnly, z.object({ cwd: z.string(), trustWorkspace: z.boolean() })]),
    result: AppServerSkillsListResponseSchema
  },
  /** Brings a skill of the registry into a session. */
  "skills/import": {
    params: sessionIdOnly.extend({
      skillId: z.string(),
      alias: z.literal("latest"),
      scope: z.literal("session")
    }),
    result: AppServerSkillsImportResponseSchema
  },
  "skills/local/list": { params: z.object(place), result: AppServerLocalSkillListResponseSchema },
  "skills/local/read": { params: z.object(named), result: AppServerLocalSkillResponseSchema },
  "skills/local/write": {
    params: z.object({
      ...named,
      description: z.string(),
      body: z.string(),
      assets: z.record(z.string(), z.string()),
      /** Absent for a new one. */
      expectedVersion: z.string().nullish(),
      enabled: z.boolean().optional()
    }),
    result: AppServerLocalSkillResponseSchema
  },
  "skills/local/setEnabled": {
    params: z.object({ ...named, enabled: z.boolean() }),
    result: AppServerLocalSkillSetEnabledResponseSchema
  },
  "skills/local/delete": {
    params: z.object({
      name: z.string(),
      projectRoot: z.string().optional(),
      /** Their settings may name the skill, too. */
      otherProjectRoots: z.array(z.string())
    }),
    result: ack
  }
}

export const pluginMethods = {
  "plugins/local/list": { params: z.object(place), result: AppServerLocalPluginListResponseSchema },
  "plugins/local/read": { params: z.object(named), result: AppServerLocalPluginResponseSchema },
  "plugins/local/setEnabled": {
    params: z.object({
      ...named,
      enabled: z.boolean(),
      turnOffCollisions: z.boolean().optional()
    }),
    result: AppServerLocalPluginSetEnabledResponseSchema
  },
  /** Lets a running session have what was switched. */
  "plugins/reload": { params: sessionIdOnly, result: ack }
}
