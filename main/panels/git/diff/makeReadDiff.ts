/*
 * Reads the text of both sides of a change, or gives the reason why it cannot be shown. A side
 * with an object id comes from git cat-file, and a working side from the disk. Both are read at
 * the same time, and if one of them is unavailable, its reason becomes the answer for the whole
 * diff. Size limit and binary check hold for both sources.
 */
import { Effect } from "effect"
import { isUtf8 } from "node:buffer"
import type { GitDiff, GitError } from "#shared/desktop/modules/index.ts"
import type { RunGit } from "../../git-process/index.ts"
import type { ChangedPath, ChangedSides, WorkingSide } from "../changes/ChangedPath.ts"
import { toFilePath } from "../changes/gitPath.ts"
import type { ObjectSide } from "../changes/trackedMetadata.ts"
import type { Repository } from "../findRepository.ts"
import { gitFailure } from "../gitFailure.ts"
import type { ReadSettings } from "../settings/makeReadSettings.ts"
import { readWorkingFile } from "../working-files/readWorkingFile.ts"
import { toReadError } from "../working-files/toReadError.ts"

/** Two of these are compared while somebody waits. */
const MAX_SIDE_BYTES = 4 * 1024 * 1024

/** As far as git looks for a NUL. */
const BINARY_CHECK_BYTES = 8000

type Unavailable = Extract<GitDiff, { readonly _tag: "Unavailable" }>
/**
 * Null belongs to this type and stands for a side on which the file does not exist.
 */
type Side = Extract<GitDiff, { readonly _tag: "Diff" }>["after"]

export const makeReadDiff = (runGit: RunGit, readSettings: ReadSettings) => {
  // The catchIf at the end applies to each call of the generator. It turns output_too_large into
  // an answer, while other errors go on to the caller.
  const readObject = Effect.fnUntraced(
    function* (
      repository: Repository,
      path: string,
      { oid, mode }: ObjectSide
    ): Effect.fn.Return<Side | Unavailable, GitError> {
      // With --filters git may start programs that its configuration names, so the settings have
      // to go along with the command.
      const { settings } = yield* readSettings(repository)
      // The path holds one character for each byte, and latin1 turns it back into exactly those
      // bytes.
      const name = Buffer.from(path, "latin1")
      // As it would lie in the folder, with the line ends that the other side has there.
      const isConverted = mode.startsWith("100") && isUtf8(name)
      // Links are read raw, as their blob is a target and not the contents of a file. So are files
      // whose name is not UTF-8: toString would replace the odd bytes, and --path would name
      // another file.
      const args = isConverted ? ["--filters", `--path=${name.toString()}`, oid] : ["blob", oid]
      const options = { settings, maxOutputBytes: MAX_SIDE_BYTES }
      const result = yield* runGit(repository.root, ["cat-file", ...args], options)
      if (result.exitCode !== 0) return yield* gitFailure(result)
      const { stdout } = result
      return isBinary(stdout) ? unavailable("binary") : { mode, text: stdout.toString() }
    },
    Effect.catchIf(
      ({ code }) => code === "output_too_large",
      () => Effect.succeed(unavailable("too_large"))
    )
  )

  const readSide = (repository: Repository, path: string, side: ChangedSides["after"]) => {
    if (!side) return Effect.succeed(null)
    return "oid" in side
      ? readObject(repository, path, side)
      : readFile(repository.root, path, side)
  }

  return Effect.fnUntraced(function* (
    repository: Repository,
    { change, path, readSides }: ChangedPath
  ): Effect.fn.Return<GitDiff, GitError> {
    const { before, after, submodule } = readSides()
    // Has to come before the reads: the id of a submodule is a commit of another repository, which
    // cat-file may not find here.
    if (submodule) return unavailable(submodule)
    // Git's status ends an untracked folder with a slash, and a folder has no text to compare.
    if (path.endsWith("/")) return unavailable("folder")
    const sides = yield* Effect.all(
      [readSide(repository, path, before), readSide(repository, path, after)],
      { concurrency: "unbounded" }
    )
    const [old, current] = sides
    if (isUnavailable(old)) return old
    if (isUnavailable(current)) return current
    return { _tag: "Diff", change, before: old, after: current }
  })
}

/**
 * tryPromise wraps what the promise throws, so the original error has to be taken from cause.
 */
const readFile = (root: string, path: string, side: WorkingSide) =>
  Effect.tryPromise(() => readWorkingFile(toFilePath(root, path), side, MAX_SIDE_BYTES)).pipe(
    Effect.map((file): Side | Unavailable => {
      if (!file) return unavailable("too_large")
      const { mode, bytes, digest, isWritable } = file
      if (isBinary(bytes)) return unavailable("binary")
      // What is no text in UTF-8 would come back as another one.
      const readOnly = !isWritable || !isUtf8(bytes)
      // A byte that is not UTF-8 is decoded to U+FFFD, and saving would write that character in
      // its place. The digest lets a later save tell whether the file is still the one that was
      // read.
      return {
        mode,
        text: bytes.toString(),
        digest,
        ...(readOnly && { readOnly })
      }
    }),
    Effect.catch(({ cause }) => toReadError(cause))
  )

const unavailable = (reason: Unavailable["reason"]): Unavailable => ({
  _tag: "Unavailable",
  reason
})

/**
 * The null check has to come first, as the in operator throws on null.
 */
const isUnavailable = (side: Side | Unavailable): side is Unavailable =>
  side !== null && "_tag" in side

/**
 * A NUL further back goes unnoticed, and the file is shown as text. English text in UTF-16 counts
 * as binary, since every other byte is zero.
 */
const isBinary = (bytes: Buffer): boolean => bytes.subarray(0, BINARY_CHECK_BYTES).includes(0)
