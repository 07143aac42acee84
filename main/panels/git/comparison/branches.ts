/*
 * Lists a repository's branches and finds the one to compare with. Both ask git for refs through
 * readTips, which gives each ref its scope, object and symbolic target. Refs that only stand for
 * another are left out of the list, but they are the first choice when no base is named.
 */
import { Effect } from "effect"
import type { GitBranch, GitError } from "#shared/desktop/modules/index.ts"
import type { RunGit } from "../../git-process/index.ts"
import { gitFailure } from "../gitFailure.ts"

export interface BranchTip {
  readonly branch: GitBranch
  readonly oid: string
}

const FOLDERS = { local: "refs/heads/", remote: "refs/remotes/" } as const
const SCOPES = ["local", "remote"] as const

/** Names that most repositories give to the branch that all others come from. */
const USUAL_BASES = ["main", "master"]

export const fullRef = ({ name, scope }: GitBranch): string => `${FOLDERS[scope]}${name}`

export const listBranches = (
  runGit: RunGit,
  root: string
): Effect.Effect<readonly GitBranch[], GitError> =>
  Effect.map(readTips(runGit, root, Object.values(FOLDERS)), (tips) =>
    tips.filter(({ target }) => target === "").map(({ branch }) => branch)
  )

/** The named branch; for null the one that the repository's branches come from. */
export const makeFindBase = (runGit: RunGit) =>
  Effect.fnUntraced(function* (
    root: string,
    base: string | null
  ): Effect.fn.Return<BranchTip | null, GitError> {
    if (base !== null) {
      const refs = SCOPES.map((scope) => fullRef({ name: base, scope }))
      // Git sorts by full ref, so where both scopes have the name, the local branch comes first
      // and wins.
      const tips = yield* readTips(runGit, root, refs)
      // Git takes these for patterns too.
      return tips.find(({ branch }) => branch.name === base) ?? null
    }
    const usual = USUAL_BASES.flatMap((name) => [`origin/${name}`, name])
    const refs = SCOPES.flatMap((scope) => usual.map((name) => fullRef({ name, scope })))
    const tips = yield* readTips(runGit, root, [`${FOLDERS.remote}*/HEAD`, ...refs])
    const heads = tips.filter(({ target }) => target.startsWith(FOLDERS.remote))
    // With several remotes, origin decides if it has a HEAD, and otherwise the first one listed
    // does.
    const head = heads.find(({ branch }) => branch.name === "origin/HEAD") ?? heads[0]
    if (head) {
      // The branch itself is reported, not the pointer: "refs/remotes/origin/dev" becomes
      // "origin/dev".
      const name = head.target.slice(FOLDERS.remote.length)
      return { branch: { name, scope: "remote" }, oid: head.oid }
    }
    // Goes by the order of preference, not by git's: origin/main, main, origin/master, master.
    const known = usual.map((name) => tips.find(({ branch }) => branch.name === name))
    return known.find((tip) => tip !== undefined) ?? null
  })

interface Tip extends BranchTip {
  /** The branch that this one stands for, as "origin/HEAD" does, or "". */
  readonly target: string
}

const readTips = Effect.fnUntraced(function* (
  runGit: RunGit,
  root: string,
  refs: readonly string[]
): Effect.fn.Return<readonly Tip[], GitError> {
  // A ref name cannot hold a NUL or a line break, so both can separate the output.
  const format = "--format=%(refname)%00%(objectname)%00%(symref)"
  const result = yield* runGit(root, ["for-each-ref", format, "--", ...refs])
  if (result.exitCode !== 0) return yield* gitFailure(result)
  // The output ends with a line break, which leaves an empty last part to drop.
  const lines = result.stdout.toString().split("\n").slice(0, -1)
  return lines.flatMap((line) => {
    const [ref = "", oid = "", target = ""] = line.split("\0")
    const scope = SCOPES.find((scope) => ref.startsWith(FOLDERS[scope]))
    return scope ? [{ branch: { name: ref.slice(FOLDERS[scope].length), scope }, oid, target }] : []
  })
})
