/*
 * Asks the runtime for skills and ties the answers to the place they belong to: an attached
 * session, a working folder, or one linked folder of a project. Places are looked up through the
 * backend on each call, as the class keeps nothing but the backend itself. The functions at the
 * end send the list requests and shape their answers. Listing for a message passes request
 * failures on, whereas the listing across projects logs the failure of a single folder and goes on
 * without it.
 */
import { homedir } from "node:os"
import {
  AppServerLocalSkillListResponseSchema,
  AppServerSkillsImportResponseSchema,
  AppServerSkillsListResponseSchema,
  type AppServerLocalSkill
} from "#shared/desktop/agent-runtime/skills.ts"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import type { HostSkill } from "#shared/service/code/projects.ts"
import {
  AppServerCodeInputError,
  AppServerResponseError,
  skillListFromAppServer,
  type AttachedAppServerSession,
  type RpcAppServerConnection
} from "../../../agent-runtime/index.ts"
import { appServerErrorCode, isAppServerNotFound } from "../appServerErrorCode.ts"
import type { LocalBackend, SkillCheckout, Skills } from "../LocalBackend.ts"
import { logCheckoutListFailure } from "./logCheckoutListFailure.ts"

type Backend = Pick<LocalBackend, "attachedSessions" | "catalogue" | "catalogueConnection"> & {
  readonly projects: Pick<LocalBackend["projects"], "cwd" | "directoryPaths" | "projectFolders">
}
type SkillPlace = Parameters<Skills["skillCheckout"]>[0]

export const CLOUD_SKILL_BUSY = "Wait until the agent has finished, then use this skill."
/** Of one project's folder; it may lie on a drive that is away. */
const LIST_TIMEOUT_MS = 5000

/** What the agent can do besides: skills of the user, of the projects, and of the registry. */
export class LocalSkills implements Skills {
  readonly #backend: Backend

  constructor(backend: Backend) {
    this.#backend = backend
  }

  /** Those that a message can name. */
  async readSkills({
    projectId,
    sessionId
  }: {
    readonly projectId?: string | undefined
    readonly sessionId?: string | undefined
  }): Promise<ReturnType<typeof skillListFromAppServer>> {
    // A session that is stored but not attached gives undefined here, as does a missing id; both
    // go on to the lookup by folder.
    const active =
      sessionId === undefined ? undefined : this.#backend.attachedSessions.get(sessionId)
    if (active) {
      // Plugins that were switched a moment ago bring skills, or take theirs away.
      await active.afterPluginReload()
      return listSkills(active.connection, { sessionId: active.state.session.id })
    }
    // Without a folder the home folder stands in, with trustWorkspace off. A stored session in /a
    // sends { cwd: "/a", trustWorkspace: true }; a call without ids sends the home folder and
    // false.
    const cwd = await this.#workingFolder(projectId, sessionId)
    return listSkills(await this.#backend.catalogueConnection(), {
      cwd: cwd ?? homedir(),
      trustWorkspace: cwd !== null
    })
  }

  /**
   * The skill is imported into this one session, under the runtime's session id, and the name that
   * the runtime gives it is returned. Two error codes become input errors with a text for the
   * user; others are rethrown as they came.
   */
  async importRegistrySkill(session: AttachedAppServerSession, skillId: string): Promise<string> {
    try {
      const { skillName } = await session.connection.requestParsed(
        "skills/import",
        { sessionId: session.state.session.id, skillId, alias: "latest", scope: "session" },
        AppServerSkillsImportResponseSchema
      )
      return skillName
    } catch (error) {
      const code = appServerErrorCode(error)
      if (code === "conflict") throw new AppServerCodeInputError(CLOUD_SKILL_BUSY)
      if (code !== "invalid_params") throw error
      const { message } = error as AppServerResponseError
      throw new AppServerCodeInputError(`This cloud skill could not be loaded: ${message}`)
    }
  }

  async skillCheckout({
    projectId,
    directoryPath
  }: SkillPlace): ReturnType<Skills["skillCheckout"]> {
    // Loose equality takes null and undefined alike. A directoryPath given without a project is
    // dropped, so the place is then the user's own skills.
    if (projectId == null) {
      return { checkout: { projectId: null, directoryPath: null }, params: {} }
    }
    const folders = await this.#backend.projects.directoryPaths(projectId)
    // With folders /a and /b, no directoryPath gives /a, "/b" gives /b, and "/c" is refused. A
    // project without folders leaves this undefined and is refused too. The comparison is by exact
    // string, so "/b/" does not match "/b".
    const projectRoot = directoryPath ?? folders[0]
    if (projectRoot === undefined || !folders.includes(projectRoot)) {
      const message = `Linked checkout not found for project ${projectId}`
      throw new AppServerResponseError("not_found", message)
    }
    return {
      checkout: { projectId, directoryPath: projectRoot },
      params: { projectRoot, trustWorkspace: true }
    }
  }

  async linkedCheckouts(): ReturnType<Skills["linkedCheckouts"]> {
    const projects = await this.#backend.projects.projectFolders()
    // A project with two folders gives two entries with the same projectId; one without folders
    // gives none.
    return projects.flatMap(({ projectId, directoryPaths }) =>
      directoryPaths.map((directoryPath) => ({ projectId, directoryPath }))
    )
  }

  /** The user's own first, then those of each project's folder. */
  async listHostSkills(): Promise<{ readonly skills: readonly HostSkill[] }> {
    const connection = await this.#backend.catalogueConnection()
    // Started before the projects are looked up, so both run side by side. A failure here rejects
    // the whole listing, unlike that of a project's folder.
    const own = listHostSkillsOf(connection, { projectId: null, directoryPath: null })
    const ofProjects = this.linkedCheckouts().then((checkouts) =>
      Promise.all(
        checkouts.map(async (checkout) => {
          try {
            // Each folder has its own time limit and they are asked concurrently, so one slow
            // drive does not use up the time of the others.
            return await withTimeout(LIST_TIMEOUT_MS, listHostSkillsOf(connection, checkout))
          } catch (error) {
            const { directoryPath, projectId } = checkout
            const what = `the local skills of project ${projectId}`
            await logCheckoutListFailure(what, directoryPath, error)
            // An empty list keeps Promise.all from rejecting, so the skills of the other folders
            // still arrive.
            return []
          }
        })
      )
    )
    // Promise.all keeps the order whichever finishes first. The projects' lists lie one level
    // deeper than the user's own: [[a], [[b], [c]]] becomes [a, b, c].
    return { skills: (await Promise.all([own, ofProjects])).flat(2) }
  }

  async #workingFolder(
    projectId: string | undefined,
    sessionId: string | undefined
  ): Promise<string | null> {
    const { catalogue, projects } = this.#backend
    // The session's folder takes precedence over the project's, and projectId is not looked at
    // when both are given. A failure to read the session is passed on.
    if (sessionId !== undefined) {
      return (await catalogue.readLocalSession(sessionId)).state.session.cwd ?? null
    }
    if (projectId === undefined) return null
    return projects.cwd(projectId).catch((error: unknown) => {
      // Sessions without a project, and projects of the cloud, have no folder here.
      if (isAppServerNotFound(error)) return null
      throw error
    })
  }
}

const listSkills = async (
  connection: RpcAppServerConnection,
  place: { readonly sessionId: string } | { readonly cwd: string; readonly trustWorkspace: boolean }
) => {
  const schema = AppServerSkillsListResponseSchema
  const { skills } = await connection.requestParsed("skills/list", place, schema)
  return skillListFromAppServer(skills)
}

async function listHostSkillsOf(
  connection: RpcAppServerConnection,
  checkout: SkillCheckout
): Promise<readonly HostSkill[]> {
  const { directoryPath } = checkout
  // The checkout is spread last, so projectId and directoryPath say where the skill was asked for,
  // whatever the runtime's entry holds.
  const place = (skill: AppServerLocalSkill): HostSkill => ({ ...skill, ...checkout })
  const { skills } = await connection.requestParsed(
    "skills/local/list",
    directoryPath === null ? {} : { projectRoot: directoryPath, trustWorkspace: true },
    AppServerLocalSkillListResponseSchema
  )
  return skills.map(place)
}
