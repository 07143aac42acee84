/*
 * Asks the runtime for the worktrees of a repository and tidies the answer: one entry per folder,
 * trimmed branches, and null for missing repository fields. The second method builds on the first
 * and yields just folders. It prefers a short answer to none, so a slow or failed listing leaves
 * the project folder alone.
 */
import {
  AppServerWorkspaceWorktreesListResponseSchema,
  type GitWorktree
} from "#shared/desktop/agent-runtime/projects.ts"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import type { LocalBackend, WorktreeListing, Worktrees } from "../LocalBackend.ts"

const LIST_TIMEOUT_MS = 5000

const logger = getLogger("code-backend")

/** Git worktrees, as the runtime finds them. */
export function makeWorktrees(
  backend: Pick<LocalBackend, "catalogueConnection"> & {
    readonly projects: Pick<LocalBackend["projects"], "canonicalCwd">
  }
): Worktrees {
  /** Details cost a comparison of each branch: only for who shows them. */
  const listWorktrees = async (
    projectCwd: string,
    includeDetails = false
  ): Promise<WorktreeListing> => {
    const connection = await backend.catalogueConnection()
    const answer = await connection.requestParsed(
      "workspace/git/worktrees/list",
      { cwd: projectCwd, includeDetails },
      AppServerWorkspaceWorktreesListResponseSchema
    )
    return {
      repositoryBranch: answer.repositoryBranch ?? null,
      repositoryCwd: answer.repositoryCwd ?? null,
      repositoryMappedCwd: answer.repositoryMappedCwd ?? null,
      repositoryRoot: answer.repositoryRoot ?? null,
      worktrees: uniqueWorktreesByCwd(answer.worktrees).map(withBranch)
    }
  }

  return {
    listWorktrees,
    async listProjectCwdsOrFallback(projectCwd) {
      // Outside the try: if this fails there is no folder to fall back to, and the caller gets the
      // error.
      const folder = await backend.projects.canonicalCwd(projectCwd)
      try {
        const { worktrees } = await withTimeout(LIST_TIMEOUT_MS, listWorktrees(folder))
        // The project folder comes first, and the Set drops it if it is listed again: "/a" with
        // worktrees "/a" and "/b" gives "/a", "/b".
        return [...new Set([folder, ...worktrees.map(({ cwd }) => cwd)])]
      } catch {
        logger.warn(
          `Failed to list linked worktrees for ${folder}; falling back to the project root`
        )
        return [folder]
      }
    }
  }
}

/** Null while none is checked out. */
const withBranch = (worktree: GitWorktree): WorktreeListing["worktrees"][number] => ({
  ...worktree,
  branch: worktree.branch?.trim() || null
})

function uniqueWorktreesByCwd<Worktree extends { readonly cwd: string }>(
  worktrees: readonly Worktree[]
): readonly Worktree[] {
  // A Map keeps the last value set for a key, so reversing makes the first entry of each folder
  // win. The filter then compares by identity, which keeps the runtime's order.
  const byCwd = new Map(worktrees.toReversed().map((worktree) => [worktree.cwd, worktree]))
  return worktrees.filter((worktree) => byCwd.get(worktree.cwd) === worktree)
}
