/*
 * Works out the settings that git commands must run with in a repository and its submodules. What
 * was read is kept by root together with the states of the files it came from; a later call
 * compares those states and asks git again only where one differs. The results of the whole tree
 * are then joined into one answer.
 */
import { Effect } from "effect"
import { stat } from "node:fs/promises"
import { join, resolve } from "node:path"
import type { GitError } from "#shared/desktop/modules/index.ts"
import type { GitSetting, RunGit } from "../../git-process/index.ts"
import { findRepository, type Repository } from "../findRepository.ts"
import { gitFailure } from "../gitFailure.ts"
import { isOfRepository, parseSettings } from "./parseSettings.ts"
import { joinOverrides, withoutNamedPrograms } from "./withoutNamedPrograms.ts"

export interface RepositorySettings {
  /** For commands that look at the files themselves. */
  readonly settings: readonly GitSetting[]
  /** False for those who keep their whole home in a repository, say. */
  readonly showsUntracked: boolean
  /** Also those within others. */
  readonly submodules: readonly Repository[]
}

export type ReadSettings = (repository: Repository) => Effect.Effect<RepositorySettings, GitError>

/**
 * What was read of one repository alone, without what its submodules add.
 */
interface KnownRepository {
  readonly files: FileStates
  readonly overrides: ReadonlyMap<string, string>
  readonly showsUntracked: boolean
  readonly submodules: readonly Repository[]
}

/** Whatever changes the settings changes one of these files. By path. */
type FileStates = ReadonlyMap<string, string>

/** Reads settings once, and again when their files change. */
export function makeReadSettings(runGit: RunGit): ReadSettings {
  const repositories = new Map<string, KnownRepository>()

  // The states in before were taken before git is asked. They win over those taken afterwards, so
  // a file written in between differs at the next call and leads to a new reading.
  const readAnew = Effect.fnUntraced(function* (repository: Repository, before: FileStates) {
    const { root } = repository
    const [listed, index] = yield* Effect.all(
      [
        runGit(root, ["config", "--list", "--show-scope", "--show-origin", "-z"]),
        runGit(root, ["ls-files", "--stage", "-z"])
      ],
      { concurrency: "unbounded" }
    )
    if (listed.exitCode !== 0) return yield* gitFailure(listed)
    if (index.exitCode !== 0) return yield* gitFailure(index)
    const settings = parseSettings(listed.stdout.toString())
    const folders = findSubmodules(index.stdout).map((path) => join(root, path))
    const gitFiles = folders.map((folder) => join(folder, ".git"))
    // Included files count too. Origins may be relative: with root /w, "file:.git/config" becomes
    // /w/.git/config.
    const included = settings
      .filter((setting) => isOfRepository(setting) && setting.origin.startsWith("file:"))
      .map(({ origin }) => resolve(root, origin.slice("file:".length)))
    const files = yield* readStates([...usualFiles(repository), ...gitFiles, ...included])
    // A submodule that is not checked out has no .git, and git would search upwards from there and
    // could find the parent. Its .git is still among the files, so a later checkout is noticed.
    // The places of folders and gitFiles match.
    const submodules = yield* Effect.forEach(
      folders.filter((_, place) => files.get(gitFiles[place]!) !== GONE),
      (folder) => findRepository(runGit, folder),
      { concurrency: 4 }
    )
    // The last value wins, as in git. Without one, untracked files are shown.
    const shown = settings.findLast(({ name }) => name === "status.showuntrackedfiles")?.value
    const known: KnownRepository = {
      // What changed since the reading began is read again the next time.
      files: new Map([...files, ...before]),
      overrides: withoutNamedPrograms(settings),
      showsUntracked: !/^(?:no|false|off|0)$/i.test(shown ?? ""),
      submodules: submodules.filter((submodule) => submodule !== null)
    }
    repositories.set(root, known)
    return known
  })

  // Gives the repository first and then those below it; the caller relies on that order. A root
  // already seen gives nothing, which also ends cycles.
  const read = Effect.fnUntraced(function* (
    repository: Repository,
    seen: Set<string>
  ): Effect.fn.Return<readonly KnownRepository[], GitError> {
    const { root } = repository
    if (seen.has(root)) return []
    seen.add(root)
    const last = repositories.get(root)
    const states = yield* readStates(last ? [...last.files.keys()] : usualFiles(repository))
    // A single differing file is enough to read everything of this repository again. Its
    // submodules are checked on their own below.
    const isCurrent = last && [...states].every(([file, state]) => last.files.get(file) === state)
    const known = isCurrent ? last : yield* readAnew(repository, states)
    const below = yield* Effect.forEach(known.submodules, (submodule) => read(submodule, seen))
    return [known, ...below.flat()]
  })

  // Overrides are joined over the whole tree, but whether untracked files show is decided by the
  // outermost repository alone. With a fresh set the first root is never skipped, so there is a
  // first entry.
  return (repository) =>
    Effect.map(read(repository, new Set()), (all) => ({
      settings: [...joinOverrides(all.map(({ overrides }) => overrides))],
      showsUntracked: all[0]!.showsUntracked,
      submodules: all.flatMap(({ submodules }) => submodules)
    }))
}

/** Settings may depend on the branch, and the index names the submodules. */
const usualFiles = ({ gitFolder, commonFolder }: Repository): readonly string[] => [
  join(commonFolder, "config"),
  ...["config.worktree", "HEAD", "index"].map((name) => join(gitFolder, name))
]

/**
 * Cannot be mistaken for a state, which has three numbers. A missing file thus compares like any
 * other, and its appearing counts as a change.
 */
const GONE = ""

const readStates = (files: readonly string[]): Effect.Effect<FileStates> =>
  Effect.promise(async () => {
    const states = files.map(async (file) => {
      // Only the bigint form has mtimeNs, which tells apart two writes within the same
      // millisecond.
      const state = await stat(file, { bigint: true }).catch(() => null)
      return [file, state ? `${state.ino} ${state.size} ${state.mtimeNs}` : GONE] as const
    })
    return new Map(await Promise.all(states))
  })

/** Links to commits of other repositories. */
function findSubmodules(stage: Buffer): readonly string[] {
  // Spares decoding a large index when there are no submodules. A path may contain this text too,
  // so the pattern below accepts it only at the start of an entry.
  if (!stage.includes("160000 ")) return []
  // Latin-1 keeps one character per byte, so the path's bytes come back unharmed and are then read
  // as UTF-8. From "160000 ab12 0", a tab and "lib/x" it takes "lib/x".
  const entries = stage.toString("latin1").matchAll(/(?<=^|\0)160000 [^\t]*\t([^\0]*)/g)
  return Array.from(entries, ([, path = ""]) => Buffer.from(path, "latin1").toString())
}
