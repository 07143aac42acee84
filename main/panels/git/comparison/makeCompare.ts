/*
 * Lists what changed between the commit where a branch left its base and the branch's head. It
 * works on commits alone, so the index and the working files play no part. The merge base is
 * looked up first, then diff-tree compares that commit with the head, and its NUL-separated output
 * is parsed into changed paths. The sides of a path are put together later, when readSides is
 * called.
 */
import { Effect } from "effect"
import type { GitBranch, GitError } from "#shared/desktop/modules/index.ts"
import type { RunGit } from "../../git-process/index.ts"
import type { ChangedPath } from "../changes/ChangedPath.ts"
import { CHANGE_KINDS } from "../changes/changeKinds.ts"
import { collectInSteps } from "../changes/collectInSteps.ts"
import { toReadablePath } from "../changes/gitPath.ts"
import { readFields } from "../changes/readFields.ts"
import { toSide } from "../changes/trackedMetadata.ts"
import { gitFailure } from "../gitFailure.ts"

export interface Head {
  readonly oid: string
  /** Null when no branch is checked out. */
  readonly ref: string | null
}

export type Comparison =
  | { readonly _tag: "Shallow" }
  | {
      readonly _tag: "Comparison"
      /**
       * The tip of the base itself, not the older commit that the changes are counted from.
       */
      readonly base: { readonly branch: string; readonly oid: string }
      readonly head: Head
      readonly changes: readonly ChangedPath[]
    }

/**
 * Git gives this mode to an entry that names a commit of another repository, so there is no blob
 * behind it.
 */
const SUBMODULE_MODE = "160000"

/** What a branch did since it left its base. */
export const makeCompare = (runGit: RunGit) =>
  Effect.fnUntraced(function* (
    root: string,
    { name }: GitBranch,
    baseOid: string,
    head: Head
  ): Effect.fn.Return<Comparison, GitError> {
    const forked = yield* runGit(root, ["merge-base", "--end-of-options", baseOid, head.oid])
    // Exit code 1 is how merge-base says that there is no common commit. Higher codes are real
    // errors.
    if (forked.exitCode > 1) return yield* gitFailure(forked)
    // In a shallow clone the common commit may simply not have been fetched. Comparing the two
    // ends would then show changes that the branch never made.
    if (forked.exitCode === 1 && (yield* isShallow(runGit, root))) return { _tag: "Shallow" }
    // Two histories with nothing in common are compared as they stand.
    const from = forked.stdout.toString().trim() || baseOid
    const compareWith = (...options: readonly string[]) =>
      runGit(root, [
        "diff-tree",
        "-r",
        "-z",
        "--raw",
        "--no-abbrev",
        "--no-ext-diff",
        "--no-textconv",
        ...options,
        "--end-of-options",
        from,
        head.oid
      ])
    // The second attempt lists a file moved from a to d as two changes: a deleted and d added.
    let result = yield* compareWith("--find-renames")
    // Finding them needs contents, which a partial clone may not have.
    if (result.exitCode !== 0) result = yield* compareWith("--no-renames")
    if (result.exitCode !== 0) return yield* gitFailure(result)
    const { stdout } = result
    const changes = yield* Effect.promise(() => collectInSteps(readTreeChanges(stdout)))
    return { _tag: "Comparison", base: { branch: name, oid: baseOid }, head, changes }
  })

const isShallow = (runGit: RunGit, root: string) =>
  Effect.map(
    runGit(root, ["rev-parse", "--is-shallow-repository"]),
    ({ stdout }) => stdout.toString().trim() === "true"
  )

/** Entries such as ":100644 100644 OID OID R086", the old path and the new one. */
function* readTreeChanges(output: Buffer): Generator<ChangedPath> {
  // The loop and the next() calls inside it advance the same iterator, so an entry is taken
  // together with its one or two paths. Taking one too few or too many would shift all entries
  // after it.
  const fields = readFields(output)
  for (const entry of fields) {
    // slice(1) drops the colon. Of a status such as R086 the first letter decides the kind, and
    // the rest is a similarity score.
    const [beforeMode, afterMode, beforeOid, afterOid, status = ""] = entry.slice(1).split(" ")
    const kind = CHANGE_KINDS[status[0]!] ?? "modified"
    const first = fields.next().value ?? ""
    const isMoved = kind === "renamed" || kind === "copied"
    const path = isMoved ? (fields.next().value ?? "") : first
    yield {
      change: {
        path: toReadablePath(path),
        kind,
        ...(isMoved && { originalPath: toReadablePath(first) })
      },
      path,
      readSides: () => ({
        before: toSide(beforeMode, beforeOid),
        after: toSide(afterMode, afterOid),
        submodule: [beforeMode, afterMode].includes(SUBMODULE_MODE) ? "submodule" : null
      })
    }
  }
}
