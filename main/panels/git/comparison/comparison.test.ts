/*
 * Checks which base a branch is compared with, which changes that gives, and which result stands
 * for a comparison that cannot be made. Those tests run git on scripted repositories. The last one
 * replaces the search for a base and the comparison with stubs, and keeps the real runGit, to see
 * how often a comparison is started.
 */
import { Effect } from "effect"
import { join } from "node:path"
import { describe, expect, it } from "vitest"
import type { GitError } from "#shared/desktop/modules/index.ts"
import { aRepository, testEnvironment } from "../fixtures/aRepository.ts"
import { makeGit } from "../makeGit.ts"
import type { Comparison } from "./makeCompare.ts"
import { makeResolveBaseComparison } from "./makeResolveBaseComparison.ts"

const git = makeGit(async () => testEnvironment)

/**
 * Topic renames a and changes b, while main adds d after the two have parted. The expected changes
 * have no d, so they must be counted from the shared commit and not from the tip of main.
 */
const branched = `echo a > a; echo b > b; git add -A; git commit -qm one; git switch -qc topic
  git mv a c; echo c >> b; git commit -qam two; git switch -q main; echo d > d; git add -A
  git commit -qm three; git switch -q topic`

describe("a branch beside its base", () => {
  it.each([
    { situation: "of the repository's own choice", script: branched, base: null, branch: "main" },
    { situation: "that is named", script: branched, base: "main", branch: "main" },
    {
      situation: "on another machine",
      script: `${branched}; git update-ref refs/remotes/origin/dev main
        git symbolic-ref refs/remotes/origin/HEAD refs/remotes/origin/dev`,
      base: null,
      branch: "origin/dev"
    }
  ])("shows what it has changed since: $situation", async ({ script, base, branch }) => {
    const { folder } = aRepository(script)
    expect(await Effect.runPromise(git.resolveBaseComparison(folder, base))).toMatchObject({
      base: { branch },
      head: { ref: "topic" },
      changes: [
        { change: { path: "b", kind: "modified" } },
        { change: { path: "c", kind: "renamed", originalPath: "a" } }
      ]
    })
  })

  // As a pattern "mai*" would match main, so the first case holds only if names are compared
  // exactly. An orphan branch has a base to compare with but no commit of its own.
  it.each([
    { situation: "no such branch", script: branched, base: "mai*", result: "BaseMissing" },
    { situation: "nothing committed", script: "", base: null, result: "BaseMissing" },
    {
      situation: "nothing committed here yet",
      script: `${branched}; git switch -q --orphan new`,
      base: "main",
      result: "NoHead"
    }
  ])("says why there is none: $situation", async ({ script, base, result }) => {
    const { folder } = aRepository(script)
    const comparison = await Effect.runPromise(git.resolveBaseComparison(folder, base))
    expect(comparison).toEqual({ _tag: result })
  })

  it("is there once the history was fetched that both share", async () => {
    const { folder: origin } = aRepository(branched)
    // Git ignores a depth when it clones from a plain path, hence the file URL. Both tips arrive
    // without the commit that they share.
    const { folder, run } = aRepository(`
      git clone -q --depth 1 --no-single-branch -b topic 'file://${origin}' copy`)
    const compare = () =>
      Effect.runPromise(git.resolveBaseComparison(join(folder, "copy"), "origin/main"))
    expect(await compare()).toEqual({ _tag: "Shallow" })
    run("cd copy; git fetch -q --unshallow")
    // The changed b and the renamed file are the two.
    expect(await compare()).toMatchObject({ changes: { length: 2 } })
  })

  it("is compared once for all who ask, until a branch moves", async () => {
    const { folder, run } = aRepository(branched)
    const seen: string[] = []
    const answers: Effect.Effect<Comparison, GitError>[] = []
    const resolve = makeResolveBaseComparison({
      runGit: git.runGit,
      // The base stays the same throughout, so only the head can call for another comparison.
      findBase: (_root, base) =>
        Effect.succeed({ branch: { name: `${base}`, scope: "local" }, oid: "1" }),
      compare: (_root, _branch, baseOid, head) => {
        seen.push(`${baseOid} ${head.ref}`)
        const same = {
          _tag: "Comparison",
          base: { branch: "", oid: "" },
          head,
          changes: []
        } as const
        // The delay keeps the first comparison under way while the second caller asks.
        return answers.shift() ?? Effect.delay(Effect.succeed(same), 1)
      }
    })
    const ask = () => Effect.runPromise(resolve(folder, "main"))
    const [first, second] = await Promise.all([ask(), ask()])
    // Both get the very same object, not just an equal one.
    expect(first).toBe(second)
    // Detaching leaves the commit as it was and only takes the branch name away, which is enough
    // for a new comparison.
    run("git checkout -q --detach")
    await ask()
    // Three questions led to two comparisons.
    expect(seen).toEqual(["1 topic", "1 null"])
  })
})
