import { randomUUID } from "node:crypto"
import { existsSync, readFileSync, realpathSync, statSync } from "node:fs"
import { basename, dirname, join, relative, resolve, sep } from "node:path"
import { normalizeSkillName } from "#shared/records/skills/normalizeSkillName.ts"
import { git } from "./git.ts"

export interface Worktree {
  readonly path: string
  /** Null while no branch is checked out. */
  readonly branch: string | null
}

/** The worktrees of a repository, its main one first. */
export async function listWorktrees(cwd: string): Promise<readonly Worktree[]> {
  const text = await git(cwd, "worktree", "list", "--porcelain", "-z")
  return text
    .split("\0\0")
    .filter(Boolean)
    .map((block) => {
      const lines = block.split("\0")
      const field = (name: string) =>
        lines.find((line) => line.startsWith(`${name} `))?.slice(name.length + 1)
      return {
        path: field("worktree") ?? "",
        branch: field("branch")?.replace("refs/heads/", "") ?? null
      }
    })
}

/**
 * Makes a worktree with a branch of its own, named after what is to be done there. Gives the folder in
 * it that stands for `cwd`.
 */
export async function createWorktree(root: string, cwd: string, prompt: string): Promise<string> {
  const [main] = await listWorktrees(cwd)
  const top = await git(cwd, "rev-parse", "--show-toplevel")
  const words = normalizeSkillName(prompt).split("-").slice(0, 5).join("-").slice(0, 40)
  const name = [words, randomUUID().slice(0, 6)].filter(Boolean).join("-")
  const path = join(root, basename(main?.path ?? top), name)
  await git(cwd, "worktree", "add", "-b", `oska/${name}`, path)
  return join(path, relative(top, realpathSync(cwd)))
}

/** The folder of the main worktree that one in another worktree stands for. */
export function mainFolderOf(cwd: string): string | undefined {
  let top = cwd
  while (!existsSync(join(top, ".git")) && dirname(top) !== top) top = dirname(top)
  const link = join(top, ".git")
  if (!statSync(link, { throwIfNoEntry: false })?.isFile()) return undefined
  const [, main] = /^gitdir: (.+)\/\.git\/worktrees\//.exec(readFileSync(link, "utf8")) ?? []
  return main && join(main, relative(top, cwd))
}

/** The worktree of ours that a folder lies in. */
export function worktreeOf(root: string, cwd: string | undefined): string | undefined {
  if (cwd === undefined || !`${cwd}${sep}`.startsWith(root + sep)) return undefined
  const [repository, name] = relative(root, cwd).split(sep)
  return repository && name ? join(root, repository, name) : undefined
}

/**
 * What would be lost with a folder among the worktrees: "changed" also when git can't tell. A "broken"
 * one has lost its repository, and an "unknown" one never had any.
 */
export async function readWorktreeState(
  path: string
): Promise<"clean" | "changed" | "broken" | "unknown"> {
  const link = join(path, ".git")
  if (!existsSync(link)) return "unknown"
  if (statSync(link).isFile()) {
    const target = readFileSync(link, "utf8").replace("gitdir: ", "").trim()
    if (!existsSync(resolve(path, target))) return "broken"
  }
  const status = await git(path, "status", "--porcelain").catch(() => undefined)
  return status === "" && (await hasBranchForAll(path)) ? "clean" : "changed"
}

/** Commits that no branch has would go with their worktree, and git doesn't mind. */
const hasBranchForAll = async (path: string): Promise<boolean> =>
  Boolean(await git(path, "for-each-ref", "--contains", "HEAD", "--count=1").catch(() => ""))

/** Removes a worktree, as a rule only when no work would be lost with it. Its branch stays. */
export async function removeWorktree(path: string, withChanges = false): Promise<boolean> {
  if (!existsSync(path)) return true
  try {
    const [main] = await listWorktrees(path)
    if (!withChanges && !(await hasBranchForAll(path))) return false
    // Refused by git where something is changed or new.
    const force = withChanges ? ["--force"] : []
    await git(main?.path ?? path, "worktree", "remove", ...force, path)
    return true
  } catch {
    return false
  }
}
