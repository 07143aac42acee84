/*
 * Adds a real worktree beside a repository through git and checks which of four folders are found
 * to lie in one.
 */
import { mkdirSync } from "node:fs"
import { dirname, join } from "node:path"
import { expect, it } from "vitest"
import { aHost } from "../fixtures/aHost.ts"
import { isInWorktree } from "./isInWorktree.ts"

it("tells the folders of a worktree from all others", () => {
  const { folder, git } = aHost()
  const beside = dirname(folder)
  const worktree = join(beside, "side")
  git("worktree", "add", "--quiet", "-b", "side", worktree)
  // `docs` has no `.git` of its own, so its answer has to come from the parent folder.
  const inner = join(worktree, "docs")
  mkdirSync(inner)
  const found = [worktree, inner, folder, beside].filter((each) => isInWorktree(each))
  expect(found).toEqual([worktree, inner])
})
