/*
 * Puts the session routes together from five makers that share one backend, and builds the route
 * that lists git checkouts. For the checkouts it reads the session, collects the folders of its
 * project, asks the runtime about them and turns each result into the shape that pages use.
 */
import {
  AppServerWorkspaceGitCheckoutsResponseSchema,
  type GitCheckout as AppServerGitCheckout
} from "#shared/desktop/agent-runtime/projects.ts"
import type { GitCheckout } from "#shared/service/code/projects.ts"
import type { LocalCode } from "../LocalCode.ts"
import { makeChangingRoutes } from "./changingRoutes.ts"
import { makeReadingRoutes } from "./readingRoutes.ts"
import { makeResultRoutes } from "./resultRoutes.ts"
import type { SessionsBackend } from "./SessionsBackend.ts"
import { makeTurnRoutes } from "./turnRoutes.ts"
import { makeWorkRoutes } from "./workRoutes.ts"

/**
 * With spreads a later maker replaces a route of the same name from an earlier one, so route names
 * have to differ between makers.
 */
export const makeSessionRoutes = (backend: SessionsBackend): LocalCode["sessionRoutes"] => ({
  ...makeReadingRoutes(backend),
  ...makeChangingRoutes(backend),
  ...makeTurnRoutes(backend),
  ...makeWorkRoutes(backend),
  ...makeResultRoutes(backend)
})

export const makeGitRoutes = ({
  catalogue,
  catalogueConnection,
  projects
}: SessionsBackend): LocalCode["gitRoutes"] => ({
  async checkouts({ sessionId }) {
    const { projectId, state } = await catalogue.readLocalSession(sessionId)
    const { cwd } = state.session
    // The session's own folder is passed along, and may be undefined; the request below then sends
    // null for it.
    const folders = await projects.sessionFolders(projectId, cwd)
    const connection = await catalogueConnection()
    const { checkouts } = await connection.requestParsed(
      "workspace/git/checkouts",
      { repoLocalPaths: [...folders], sessionCwd: cwd ?? null },
      AppServerWorkspaceGitCheckoutsResponseSchema
    )
    return checkouts.map(toGitCheckout)
  }
})

/**
 * Whether a message is present decides between the two shapes, not its text: an empty message is
 * still a failure and gets the fallback wording. A success without a root uses repoPath, and the
 * branch fields become null when they are missing.
 */
const toGitCheckout = ({
  repoPath,
  isPrimary,
  message,
  repoUrl = null,
  root,
  worktree,
  branch = null,
  baseBranch = null
}: AppServerGitCheckout): GitCheckout =>
  message === undefined
    ? {
        ok: true,
        repoUrl,
        repoPath,
        isPrimary,
        root: root ?? repoPath,
        ...(worktree && { worktree }),
        branch,
        baseBranch
      }
    : {
        ok: false,
        repoUrl: null,
        repoPath,
        isPrimary,
        message: message || "Failed to read the git checkout"
      }
