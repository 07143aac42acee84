/*
 * Builds the handlers that read and change what sessions run with. Reads of models and approval
 * policies go through readConfigOf, which asks the session's own connection or, without a session,
 * the catalogue connection; changes first require an attached session. The routes for a single
 * skill resolve its place with skillCheckout before they ask the runtime: its params go into the
 * request, and its checkout goes into the answer of all but the delete route. Plugin routes hand
 * their arguments on to plugins.
 */
import {
  AppServerLocalSkillResponseSchema,
  AppServerLocalSkillSetEnabledResponseSchema
} from "#shared/desktop/agent-runtime/skills.ts"
import type { LocalSessionCreation } from "../creation/LocalSessionCreation.ts"
import { approvalPoliciesFromAppServer, readAppServerConfig } from "../creation/SessionSettings.ts"
import { findSession } from "../findSession.ts"
import type { LocalBackend } from "../LocalBackend.ts"
import type { LocalCode } from "../LocalCode.ts"
import type { LocalSkills } from "../skills/LocalSkills.ts"
import type { HostPlugins } from "./HostPlugins.ts"

type Backend = Pick<
  LocalBackend,
  "attachedSessions" | "catalogue" | "catalogueConnection" | "spares"
> & {
  readonly creation: Pick<LocalSessionCreation, "settings">
  readonly projects: Pick<LocalBackend["projects"], "projectFolders">
  readonly skills: LocalSkills
}

/** What sessions run with: models, rights, skills, plugins. */
export function makeConfigRoutes(backend: Backend, plugins: HostPlugins): LocalCode["config"] {
  const { attachedSessions, catalogueConnection, creation, skills, spares } = backend

  // With a session id, findSession gives both the connection and the id that the runtime uses, so
  // the config read is that session's. Without one, no session id is passed along.
  const readConfigOf = async (sessionId: string | undefined) => {
    if (sessionId === undefined) return readAppServerConfig(await catalogueConnection())
    const { connection, appServerSessionId } = await findSession(backend, sessionId)
    return readAppServerConfig(connection, appServerSessionId)
  }

  return {
    // Warming is not awaited, so the model list does not wait for a spare. It needs a project and
    // no session: { projectId: "p" } warms p, while { projectId: "p", sessionId: "s" } only reads
    // the config of s.
    async listModels({ projectId, sessionId }) {
      // Somebody is about to begin a session there.
      if (projectId !== undefined && sessionId === undefined) spares.warm(projectId)
      return creation.settings.modelCatalogue((await readConfigOf(sessionId)).config)
    },
    async setModel({ sessionId, modelId, reasoningEffort }) {
      const session = await attachedSessions.require(sessionId, "sendMessage")
      return creation.settings.applyModelConfig(session, { modelId, reasoningEffort })
    },
    listApprovalPolicies: async ({ sessionId }) =>
      approvalPoliciesFromAppServer(await readConfigOf(sessionId)),
    async setApprovalPolicy({ sessionId, approvalPolicy }) {
      const session = await attachedSessions.require(sessionId, "sendMessage")
      return creation.settings.applyApprovalPolicy(session, approvalPolicy)
    },

    listSkills: ({ projectId, sessionId }) => skills.readSkills({ projectId, sessionId }),
    // The spread gives the caller a new, mutable array in place of the readonly one.
    async listHostSkills() {
      return { skills: [...(await skills.listHostSkills()).skills] }
    },
    async readHostSkill({ name, ...place }) {
      // This comes before the request, so a folder that is not linked to the project ends in
      // not_found and the runtime is not asked.
      const { checkout, params } = await skills.skillCheckout(place)
      const connection = await catalogueConnection()
      const { skill } = await connection.requestParsed(
        "skills/local/read",
        { name, ...params },
        AppServerLocalSkillResponseSchema
      )
      return { ...checkout, ...skill }
    },
    // Taking projectId and directoryPath out leaves only the skill's own fields in written. As
    // params is spread after it, the checked projectRoot wins over a field of the same name.
    async writeHostSkill({ projectId, directoryPath, ...written }) {
      const { checkout, params } = await skills.skillCheckout({ projectId, directoryPath })
      const connection = await catalogueConnection()
      const { skill } = await connection.requestParsed(
        "skills/local/write",
        { ...written, ...params },
        AppServerLocalSkillResponseSchema
      )
      return { ...checkout, ...skill }
    },
    async setHostSkillEnabled({ name, enabled, ...place }) {
      const { checkout, params } = await skills.skillCheckout(place)
      const connection = await catalogueConnection()
      const { skill } = await connection.requestParsed(
        "skills/local/setEnabled",
        { name, enabled, ...params },
        AppServerLocalSkillSetEnabledResponseSchema
      )
      return { ...checkout, ...skill }
    },
    async deleteHostSkill({ name, ...place }) {
      // The user's own skills have no projectRoot; the key is then left out of the request.
      const { projectRoot } = (await skills.skillCheckout(place)).params
      // With linked folders /a and /b, deleting from /a sends otherProjectRoots ["/b"]; deleting
      // one of the user's own skills sends both.
      const folders = (await backend.projects.projectFolders()).flatMap(
        ({ directoryPaths }) => directoryPaths
      )
      const connection = await catalogueConnection()
      await connection.request("skills/local/delete", {
        name,
        ...(projectRoot !== undefined && { projectRoot }),
        otherProjectRoots: folders.filter((folder) => folder !== projectRoot)
      })
    },

    listHostPlugins: () => plugins.list(),
    readHostPluginDetails: (address) => plugins.readDetails(address),
    setHostPluginEnabled: (change) => plugins.setHostPluginEnabled(change)
  }
}
