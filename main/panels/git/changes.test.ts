/*
 * Runs the git readers against repositories that shell scripts build, and checks the changes they
 * find. A case resolves a folder to its repository, reads the status and turns its entries into
 * changes. The table covers states of a working copy; the tests after it cover the limit on what
 * is shown and which folder is asked about.
 */
import { Effect } from "effect"
import { join } from "node:path"
import { describe, expect, it } from "vitest"
import { localChanges } from "./changes/localChanges.ts"
import { shownLocalChanges } from "./changes/shownLocalChanges.ts"
import { aRepository, testEnvironment } from "./fixtures/aRepository.ts"
import { makeGit } from "./makeGit.ts"

const git = makeGit(async () => testEnvironment)

/**
 * Flattens each change to "group kind path", with "from ..." after it where there is an old path,
 * so that a case can list plain lines. Null means that the folder is in no repository, which
 * differs from an empty list.
 */
const readChanges = Effect.fnUntraced(function* (folder: string) {
  const repository = yield* git.findRepository(folder)
  if (!repository) return null
  const status = yield* git.readStatus(repository)
  return Array.from(localChanges(status), ({ change: { group, kind, path, originalPath } }) =>
    [group, kind, path, ...(originalPath ? [`from ${originalPath}`] : [])].join(" ")
  )
})

/**
 * What a script does after this shows up against a commit that holds everything before it.
 */
const commit = "git add -A; git commit -qm one"

describe("the changes of a repository", () => {
  it.each([
    {
      state: "that nothing has been committed to",
      script: "echo a > a; echo b > b; git add a",
      changes: ["staged added a", "untracked added b"]
    },
    {
      state: "with a file that is changed twice",
      script: `echo a > a; ${commit}; echo b > a; git add a; echo c > a`,
      changes: ["staged modified a", "unstaged modified a"]
    },
    {
      state: "with files that were renamed, deleted, and became a link",
      script: `seq 99 > a; echo b > b; echo c > c; ${commit}
        git mv a 'a new name'; rm b; ln -sf a c`,
      changes: ["staged renamed a new name from a", "unstaged deleted b", "unstaged type_changed c"]
    },
    {
      state: "in the middle of a merge",
      script: `echo a > a; echo b > b; ${commit}
        git switch -qc other; echo other > a; git rm -q b; git commit -qam two
        git switch -q main; echo mine > a; echo mine > b; git commit -qam three
        git merge -q other || true`,
      changes: ["conflicted conflicted a", "conflicted conflicted b"]
    },
    {
      state: "with no branch checked out",
      script: `echo a > a; ${commit}; git checkout -q --detach; echo b > a`,
      changes: ["unstaged modified a"]
    },
    {
      state: "of which only some folders are here",
      script: `mkdir a b; echo a > a/a; echo b > b/b; ${commit}
        git sparse-checkout set a; echo b > a/a`,
      changes: ["unstaged modified a/a"]
    },
    {
      state: "with a submodule that has moved on, and a repository that is none",
      script: `git init -q inner; git -C inner commit -qm one --allow-empty
        git add inner 2> /dev/null; git commit -qm one
        git -C inner commit -qm two --allow-empty; touch inner/new
        git init -q other; git -C other commit -qm one --allow-empty`,
      changes: ["unstaged modified inner", "untracked added other/"]
    },
    {
      state: "with names in any bytes",
      script: `touch "$(printf 'tab\\tand\\nline')" 'ä' "$(printf 'latin \\344')" -- '-n' '*'; git stash list
        git config status.showStash true`,
      changes: [
        "untracked added *",
        "untracked added -n",
        "untracked added latin \\344",
        "untracked added tab\tand\nline",
        "untracked added ä"
      ]
    },
    {
      state: "whose user wants to see no untracked files",
      script: "git config status.showUntrackedFiles no; touch a; git add -N a; touch b",
      changes: ["unstaged added a"]
    }
  ])("$state", async ({ script, changes }) => {
    const { folder } = aRepository(script)
    // The order counts too: changes come group by group, and within a group as git listed them.
    expect(await Effect.runPromise(readChanges(folder))).toEqual(changes)
  })

  it("have their share each where there are too many to show", async () => {
    // Split writes a file for each line, so 7000 committed files are deleted without staging that,
    // "one" is staged, and "two" and 4000 new files stay untracked.
    const { folder } = aRepository(`seq 7000 | split -l 1 -a 4 - old; ${commit}
      rm old*; touch one two; git add one; seq 4000 | split -l 1 -a 4 - new`)
    const repository = (await Effect.runPromise(git.findRepository(folder)))!
    const { changes, counts } = shownLocalChanges(
      await Effect.runPromise(git.readStatus(repository))
    )
    // The counts are of everything found, not of what is shown: 4000 files and "two" make 4001.
    expect(counts).toEqual({ conflicted: 0, staged: 1, unstaged: 7000, untracked: 4001 })
    const shown = Object.groupBy(changes, ({ group }) => group!)
    // Of 5000 places the staged group takes the 1 it needs. Untracked, the smaller of the other
    // two, gets half of the remaining 4999, rounded down to 2499, and unstaged gets the 2500 left.
    expect([shown.staged?.length, shown.unstaged?.length, shown.untracked?.length]).toEqual([
      1, 2500, 2499
    ])
  })

  it("are those of the whole repository, whichever folder is asked", async () => {
    const { folder, run } = aRepository(`mkdir -p a/b; echo a > a/a; ${commit}; echo b > a/a`)
    // The second working copy lies inside the first, which would list it as untracked if it were
    // not excluded.
    run("echo copy > .git/info/exclude; git worktree add -q copy; echo c > copy/a/a")
    const inner = join(folder, "a/b")
    // The repository remembers where in it the question was asked, while the changes below still
    // have paths from its root.
    expect(await Effect.runPromise(git.findRepository(inner))).toMatchObject({ folder: "a/b/" })
    expect(await Effect.runPromise(readChanges(inner))).toEqual(["unstaged modified a/a"])
    const copy = await Effect.runPromise(readChanges(join(folder, "copy")))
    expect(copy).toEqual(["unstaged modified a/a"])
    // The folder around the fixture belongs to no repository.
    expect(await Effect.runPromise(readChanges(join(folder, "..")))).toBeNull()
  })
})
