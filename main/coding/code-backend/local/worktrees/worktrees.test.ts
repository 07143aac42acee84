/*
 * Checks the worktree listing twice: against a real repository with linked worktrees, and against
 * a fake connection whose answer holds duplicates and blank branches.
 */
import { join } from "node:path"
import { expect, it } from "vitest"
import type { GitWorktree } from "#shared/desktop/agent-runtime/projects.ts"
import type { RpcAppServerConnection } from "../../../agent-runtime/index.ts"
import { aProjectHost } from "../projects/fixtures/aProjectHost.ts"
import { makeWorktrees } from "./makeWorktrees.ts"

it("lists a repository's worktrees, and of any other folder only itself", async () => {
  const { backend, folder, git, aFolder } = await aProjectHost()
  const { worktrees } = backend
  const [side, detached] = ["a", "b"].map((name) => join(aFolder("trees"), name))
  git("worktree", "add", "--quiet", "-b", "side", side!)
  // Detached, so no branch is checked out there and null is expected.
  git("worktree", "add", "--quiet", "--detach", detached!)
  expect(await worktrees.listWorktrees(folder)).toMatchObject({
    repositoryRoot: folder,
    worktrees: [
      { cwd: side, branch: "side" },
      { cwd: detached, branch: null }
    ]
  })
  // The listing holds just the linked worktrees. The project folder is put in front of them.
  expect(await worktrees.listProjectCwdsOrFallback(folder)).toEqual([folder, side, detached])
  const plain = aFolder("plain")
  expect(await worktrees.listProjectCwdsOrFallback(plain)).toEqual([plain])
})

it("gives each folder once, and no empty branch", async () => {
  // The first "/a" has a blank branch, which trims to nothing and becomes null. The later "/a"
  // must not replace it, so "other" appears nowhere.
  const listed: readonly GitWorktree[] = [
    { cwd: "/a", branch: "  " },
    { cwd: "/b", branch: " main " },
    { cwd: "/a", branch: "other" }
  ]
  // Leaves out the repository fields, which have to come back as null and not undefined.
  const connection = { requestParsed: async () => ({ worktrees: listed }) }
  const worktrees = makeWorktrees({
    catalogueConnection: async () => connection as unknown as RpcAppServerConnection,
    projects: { canonicalCwd: async (folder) => folder }
  })
  expect(await worktrees.listWorktrees("/a")).toEqual({
    repositoryBranch: null,
    repositoryCwd: null,
    repositoryMappedCwd: null,
    repositoryRoot: null,
    worktrees: [
      { cwd: "/a", branch: null },
      { cwd: "/b", branch: "main" }
    ]
  })
})
