/*
 * Answers how the checked out commit compares with a base, and keeps up to eight answers for
 * reuse. A request first reads both tips anew and builds the key from them, so a moved branch
 * leads to a new comparison by itself. The map holds effects and not results, which lets requests
 * that overlap share one run of compare.
 */
import { Effect } from "effect"
import type { GitBranch, GitError } from "#shared/desktop/modules/index.ts"
import type { RunGit } from "../../git-process/index.ts"
import { fullRef, type BranchTip } from "./branches.ts"
import type { Comparison, Head } from "./makeCompare.ts"

export type BaseComparison = Comparison | { readonly _tag: "BaseMissing" | "NoHead" }

export interface BaseComparisonOptions {
  readonly runGit: RunGit
  readonly findBase: (
    root: string,
    base: string | null
  ) => Effect.Effect<BranchTip | null, GitError>
  readonly compare: (
    root: string,
    branch: GitBranch,
    baseOid: string,
    head: Head
  ) => Effect.Effect<Comparison, GitError>
}

/** Each may name thousands of changes. */
const COMPARISON_CACHE_SIZE = 8

/** Compares what is checked out with a base. Neither is compared again while both stay where they are. */
export function makeResolveBaseComparison({ runGit, findBase, compare }: BaseComparisonOptions) {
  const comparisons = new Map<string, Effect.Effect<Comparison, GitError>>()

  const remember = (key: string, comparison: Effect.Effect<Comparison, GitError>): void => {
    // A Map keeps the order of insertion, so deleting first moves a reused key to the end. The
    // first key is then the one unused for longest, and the ninth entry pushes it out.
    comparisons.delete(key)
    comparisons.set(key, comparison)
    const [oldest] = comparisons.keys()
    if (comparisons.size > COMPARISON_CACHE_SIZE) comparisons.delete(oldest!)
  }

  return Effect.fnUntraced(function* (
    root: string,
    base: string | null
  ): Effect.fn.Return<BaseComparison, GitError> {
    const found = yield* findBase(root, base)
    if (!found) return { _tag: "BaseMissing" }
    const { branch, oid } = found
    const head = yield* readHead(runGit, root)
    if (!head) return { _tag: "NoHead" }
    // Neither paths nor refs can hold a NUL, so the parts cannot run together. The head's ref
    // belongs to the key because the result carries it: another branch at the same commit needs
    // its own answer.
    const key = [root, fullRef(branch), oid, head.oid, head.ref ?? ""].join("\0")
    const comparison =
      comparisons.get(key) ?? (yield* Effect.cached(compare(root, branch, oid, head)))
    remember(key, comparison)
    const forget = Effect.sync(() => {
      // Another request may have put a new effect under this key in the meantime, and that one has
      // to stay.
      if (comparisons.get(key) === comparison) comparisons.delete(key)
    })
    // More history may have been fetched when somebody asks again, and a failure may have passed.
    const result = yield* Effect.tapError(comparison, () => forget)
    // Shallow is a success, so tapError does not see it.
    if (!("changes" in result)) yield* forget
    return result
  })
}

const readHead = Effect.fnUntraced(function* (
  runGit: RunGit,
  root: string
): Effect.fn.Return<Head | null, GitError> {
  // Before the first commit HEAD names a branch that does not exist yet. The command then fails
  // quietly, and the answer is null.
  const commit = yield* runGit(root, ["rev-parse", "--verify", "--quiet", "HEAD^{commit}"])
  const oid = commit.stdout.toString().trim()
  if (commit.exitCode !== 0 || oid === "") return null
  // This fails when a commit is checked out without a branch, which is a valid state and gives a
  // null ref.
  const branch = yield* runGit(root, ["symbolic-ref", "--quiet", "--short", "HEAD"])
  const ref = branch.exitCode === 0 ? branch.stdout.toString().trim() : ""
  return { oid, ref: ref === "" ? null : ref }
})
