/*
 * Answers questions about checkouts and worktrees, and removes surplus worktrees below the home.
 * It relies on listWorktrees giving the main worktree first and the linked ones after it. Failures
 * are kept to one item: readCheckout turns an error into a message and countChanges into null, so
 * the rest of a list still arrives. The two settings are read again after saving, so the answer
 * shows what now holds.
 */
import { realpathSync } from "node:fs"
import { join, relative } from "node:path"
import type { ResultOf } from "#shared/desktop/agent-runtime/methods.ts"
import type { gitMethods } from "#shared/desktop/agent-runtime/projects.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { git } from "../machine/git.ts"
import { listWorktrees, removeWorktree, worktreeOf } from "../machine/worktrees.ts"
import type { Runtime } from "../sessions/Runtime.ts"
import { isWithin } from "../tools/files/isWithin.ts"
import type { HandlersOf } from "./Handlers.ts"
import { save } from "./settings.ts"

export const gitHandlers: HandlersOf<typeof gitMethods> = {
  "workspace/git/checkouts": async ({ repoLocalPaths, sessionCwd }) => ({
    checkouts: await Promise.all(
      repoLocalPaths.map((repoPath, index) => readCheckout(repoPath, index === 0, sessionCwd))
    )
  }),
  "workspace/git/worktrees/list": async ({ cwd, includeDetails }) => {
    const [main, ...others] = await listWorktrees(cwd)
    const top = await git(cwd, "rev-parse", "--show-toplevel")
    // Where `cwd` lies within its worktree, with links resolved to match git's path. `/w/app/src`
    // in `/w/app` gives `src`, so a worktree at `/t/fix` is listed as `/t/fix/src`.
    const below = relative(top, realpathSync(cwd))
    const worktrees: ResultOf<"workspace/git/worktrees/list">["worktrees"] = []
    for (const { path, branch } of others) {
      // Without a branch in the main worktree, HEAD is compared with itself, and just the
      // uncommitted changes count.
      const changes = includeDetails ? await countChanges(path, main?.branch ?? "HEAD") : null
      worktrees.push({ cwd: join(path, below), branch, changes })
    }
    return {
      repositoryBranch: main?.branch,
      repositoryCwd: cwd,
      repositoryMappedCwd: main && join(main.path, below),
      repositoryRoot: main?.path,
      worktrees
    }
  },
  "workspace/git/worktrees/prune": async (_, runtime) => {
    await pruneWorktrees(runtime)
    return {}
  },
  "workspace/git/worktrees/limit/update": ({ limit }, runtime) => {
    const failures = save(runtime, ["worktrees", "limit"], limit)
    return { failures, limit: runtime.settings.readHome().worktrees.limit }
  },
  "workspace/git/worktrees/auto/update": ({ auto }, runtime) => {
    const failures = save(runtime, ["worktrees", "auto"], auto)
    return { failures, auto: runtime.settings.readHome().worktrees.auto }
  }
}

async function readCheckout(
  repoPath: string,
  isPrimary: boolean,
  sessionCwd: string | null
): Promise<ResultOf<"workspace/git/checkouts">["checkouts"][number]> {
  try {
    const [main, ...others] = await listWorktrees(repoPath)
    // The session may work in another worktree of the same repository.
    const own = others.find(({ path }) => sessionCwd !== null && isWithin(path, sessionCwd))
    const root = own?.path ?? (await git(repoPath, "rev-parse", "--show-toplevel"))
    const branch = await git(root, "branch", "--show-current")
    // A repository without this remote is ordinary, so the failure is caught here and doesn't cost
    // the whole checkout.
    const repoUrl = await git(root, "remote", "get-url", "origin").catch(() => null)
    // Gives a name such as `origin/main`, cut to `main` below. Where it isn't set, the main
    // worktree's branch serves as the base.
    const remoteHead = await git(root, "rev-parse", "--abbrev-ref", "origin/HEAD").catch(() => null)
    return {
      repoPath,
      isPrimary,
      repoUrl: repoUrl && withoutPassword(repoUrl),
      root,
      ...(own && { worktree: own.path }),
      branch,
      baseBranch: remoteHead?.replace("origin/", "") ?? main?.branch
    }
  } catch (error) {
    const message = messageOf(error)
    return { repoPath, isPrimary, message }
  }
}

/** People put keys into the addresses of their remotes. */
function withoutPassword(address: string): string {
  // The short form `user@host:path` is no URL and comes back as it is.
  if (!URL.canParse(address)) return address
  const url = new URL(address)
  // Other protocols keep their user name, which ssh needs to log in.
  if (!url.protocol.startsWith("http") || url.username + url.password === "") return address
  url.username = ""
  url.password = ""
  return url.href
}

async function countChanges(path: string, mainBranch: string) {
  try {
    // Counting from the common ancestor takes in the worktree's own commits and its uncommitted
    // edits to tracked files, but not what the main branch gained since.
    const base = await git(path, "merge-base", mainBranch, "HEAD")
    const lines = (await git(path, "diff", "--numstat", base)).split("\n").filter(Boolean)
    // A line with 12, 3 and `a.ts` becomes [12, 3, 0], and the last column is never summed. Binary
    // files have dashes for counts, which become 0, though the file itself still counts.
    const counts = lines.map((line) => line.split("\t").map((count) => Number(count) || 0))
    const sum = (column: number) => counts.reduce((total, row) => total + (row[column] ?? 0), 0)
    return { files: lines.length, insertions: sum(0), deletions: sum(1) }
  } catch {
    return null
  }
}

/** Removes the worktrees beyond the limit that no session needs, the longest unused first. */
async function pruneWorktrees({ home, store, settings }: Runtime): Promise<void> {
  const root = join(home, "worktrees")
  const { limit } = settings.readHome().worktrees
  const rows = store.database.all(
    "SELECT record ->> 'cwd' AS cwd FROM session ORDER BY record ->> 'bumpedAt' DESC"
  )
  // A set keeps the place where a path first came up, so a worktree ranks by its most recently
  // bumped session. With a limit of 2 and rows in A, B, A, C, only C is up for removal. Folders
  // outside the root drop out.
  const paths = new Set(
    rows.flatMap(({ cwd }) => (cwd === null ? [] : (worktreeOf(root, String(cwd)) ?? [])))
  )
  for (const path of [...paths].slice(limit)) {
    // removeWorktree is called without its second argument, so it refuses where work would be
    // lost, and more worktrees than the limit may remain.
    if (store.usersOf(path).length === 0) await removeWorktree(path)
  }
}
