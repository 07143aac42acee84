/*
 * Builds the git readings that the panel's streams and calls draw on, all over one runner and so
 * over one source for the environment. Callers take the whole object or pick from it what they
 * need.
 */
import type { Environment } from "../../work/login-shell/index.ts"
import { makeRunGit } from "../git-process/index.ts"
import { makeReadStatus } from "./changes/makeReadStatus.ts"
import { listBranches, makeFindBase } from "./comparison/branches.ts"
import { makeCompare } from "./comparison/makeCompare.ts"
import { makeResolveBaseComparison } from "./comparison/makeResolveBaseComparison.ts"
import { makeReadDiff } from "./diff/makeReadDiff.ts"
import { findRepository } from "./findRepository.ts"
import { makeReadSettings } from "./settings/makeReadSettings.ts"
import { makeFollowRepository } from "./watch/makeFollowRepository.ts"

export type Git = ReturnType<typeof makeGit>

/** What git says of folders. Nothing here changes a repository, or starts what one names. */
export function makeGit(environment: () => Promise<Environment>) {
  const runGit = makeRunGit(environment)
  // Following, status and diff share this reader because it remembers settings by repository root.
  // With a reader each, the same settings would be read anew for each of them.
  const readSettings = makeReadSettings(runGit)
  return {
    runGit,
    findRepository: (folder: string) => findRepository(runGit, folder),
    followRepository: makeFollowRepository(runGit, readSettings),
    readStatus: makeReadStatus(runGit, readSettings),
    readDiff: makeReadDiff(runGit, readSettings),
    listBranches: (root: string) => listBranches(runGit, root),
    resolveBaseComparison: makeResolveBaseComparison({
      runGit,
      findBase: makeFindBase(runGit),
      compare: makeCompare(runGit)
    })
  }
}
