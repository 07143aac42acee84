/*
 * Drives the git module through its rpc, much as a page would: it follows subscriptions while
 * shell commands change real repositories. A typical step changes something on disk and then waits
 * until the subscription shows the expected state, so the order of the steps is part of the test.
 * What was opened is collected in one list and closed after each test. Most cases keep a single
 * subscription throughout, so updates have to reach it without being asked for.
 */
import { Effect, Queue, Stream } from "effect"
import { join } from "node:path"
import { afterEach, describe, expect, it, vi } from "vitest"
import type { GitError } from "#shared/desktop/modules/index.ts"
import type { SubscriptionStore } from "#shared/desktop/rpc/index.ts"
import { digestOf } from "../file-contents/index.ts"
import type { ScopeOfTest } from "../modules/fixtures/aModuleScope.ts"
import { aRepository, testEnvironment } from "./fixtures/aRepository.ts"
import { startGit } from "./fixtures/startGit.ts"
import { gitFailure } from "./gitFailure.ts"

/**
 * Watching files and running git take a varying time, so checks are repeated every 20 ms for up to
 * 30 seconds. A state that comes and goes between two checks is not seen.
 */
const soon = (check: () => void) => vi.waitFor(check, { timeout: 30_000, interval: 20 })

const ends: (() => unknown)[] = []
afterEach(async () => {
  // splice empties the list while handing it over, so nothing is ended twice. The reverse order
  // ends subscriptions before the server that they came from.
  for (const end of ends.splice(0).toReversed()) await end()
})

async function open(
  folder: string,
  session: Partial<ScopeOfTest> = {},
  environment = testEnvironment
) {
  // The session is spread last, so a test may replace the folder as well.
  const { rpc, end } = await startGit({ cwd: folder, ...session }, environment)
  ends.push(end)
  return rpc
}

/** What a page sees of a subscription, for as long as the test runs. */
function follow<Value>(store: SubscriptionStore<Value>) {
  // The listener does nothing, as the checks read the snapshot themselves. It is there to keep the
  // store subscribed until the test ends.
  ends.push(store.subscribe(() => {}))
  return {
    shows: (value: unknown) =>
      soon(() => expect(store.getSnapshot()).toMatchObject({ status: "ready", value })),
    isStale: () => soon(() => expect(store.getSnapshot()).toMatchObject({ stale: true })),
    fails: (code: string) =>
      soon(() => expect(store.getSnapshot()).toMatchObject({ status: "failed", error: { code } }))
  }
}

/**
 * paths("a", "b") becomes { changes: [{ path: "a" }, { path: "b" }] }. toMatchObject still
 * compares the length and order of arrays, so paths() without names demands an empty list.
 */
const paths = (...names: readonly string[]) => ({ changes: names.map((path) => ({ path })) })
const commit = "git add -A; git commit -qm one"

describe("the changes of a folder", () => {
  it("stay current, whoever changes what", async () => {
    const { folder, run } =
      aRepository(`echo a > a; mkdir out; echo a > out/a; echo out > .gitignore
      git add -f a out/a .gitignore; git commit -qm one`)
    const changes = follow((await open(folder)).subscription("Changes", { workspaceKey: folder }))
    await changes.shows(paths())
    run("echo b > a")
    await changes.shows(paths("a"))
    run("git add a")
    // The path is the same as before git add, so the group has to be checked to see that anything
    // happened.
    await changes.shows({ changes: [{ group: "staged", path: "a" }] })
    run("git commit -qm two")
    await changes.shows(paths())
    // A soft reset moves the branch alone. The index still holds b while HEAD is back at a, which
    // makes the file a staged change again.
    run("git reset -q --soft HEAD~")
    await changes.shows(paths("a"))
    // Git ignores the folder, but not this file.
    run("echo b > out/a")
    await changes.shows(paths("a", "out/a"))
    run("echo a > out/b; git add -f out/b; git commit -qam three")
    await changes.shows(paths())
    // out/b was not tracked when the subscription began and lies in an ignored folder. Its edits
    // have to be noticed from the moment that git tracks it.
    run("echo b > out/b")
    await changes.shows(paths("out/b"))
  })

  it("begin when the folder becomes a repository, and are those of the next one", async () => {
    const { folder, run } = aRepository("rm -r .git; touch a; mkdir b")
    // The subscription is for a folder within the later repository, not for its root.
    const workspaceKey = join(folder, "b")
    const changes = follow((await open(workspaceKey)).subscription("Changes", { workspaceKey }))
    await changes.shows({ _tag: "NotRepository" })
    run("git init -q")
    // The changes are those of the whole repository, so a is listed although it lies outside b.
    // The empty b is not listed, as git does not track folders.
    await changes.shows({ _tag: "Repository", folder: "b/", ...paths("a") })
    run("cd b; git init -q; touch c")
    // The repository in b is now the nearest one and takes over, with b as its root and so an
    // empty prefix.
    await changes.shows({ _tag: "Repository", folder: "", ...paths("c") })
    run("rm -rf b .git")
    await changes.shows({ _tag: "FolderGone" })
    run("git init -q b; touch b/d")
    await changes.shows(paths("d"))
  })

  it("stay current in a second working copy", async () => {
    // A second working copy has its own HEAD and index within the main .git folder but shares the
    // branches, so what has to be watched lies in two places.
    const { folder, run } = aRepository(`echo a > a; ${commit}; git worktree add -q copy`)
    const workspaceKey = join(folder, "copy")
    const changes = follow((await open(workspaceKey)).subscription("Changes", { workspaceKey }))
    await changes.shows(paths())
    run("cd copy; git rm -q --cached a; git commit -qm two; git reset -q --soft HEAD~")
    // rm --cached leaves the file on disk, and the soft reset brings it back into HEAD but not
    // into the index. So a is listed twice: its deletion is staged, and the file itself is
    // untracked.
    await changes.shows({ changes: [{ group: "staged" }, { group: "untracked" }] })
  })

  it("stay current in a submodule, and beside one", async () => {
    const { folder: origin } = aRepository(`echo a > a; ${commit}`)
    const { folder, run } = aRepository(`
      git -c protocol.file.allow=always submodule --quiet add '${origin}' inner; ${commit}`)
    const inner = join(folder, "inner")
    const outside = follow((await open(folder)).subscription("Changes", { workspaceKey: folder }))
    const inside = follow((await open(inner)).subscription("Changes", { workspaceKey: inner }))
    await outside.shows(paths())
    await inside.shows(paths())
    run("cd inner; git rm -q --cached a; git commit -qm two")
    await inside.shows(paths("a"))
    // Seen from outside, the submodule is now at another commit than the one recorded, which makes
    // inner itself a change.
    await outside.shows(paths("inner"))
    run("cd inner; git reset -q --soft HEAD~")
    await inside.shows({ changes: [{ group: "staged" }, { group: "untracked" }] })
  })

  it("say why there are none", async () => {
    const { folder } = aRepository()
    // The folder is empty but for the repository, so a PATH that names nothing else leads to no
    // git.
    const withoutGit = await open(folder, {}, { ...testEnvironment, PATH: folder })
    await follow(withoutGit.subscription("Changes", { workspaceKey: folder })).fails(
      "git_not_found"
    )
  })

  it("say that the folder is gone, and show again when it is back", async () => {
    const { folder, run } = aRepository("mkdir work; git init -q work; touch work/a")
    const workspaceKey = join(folder, "work")
    // The subscription outlives its folder: the same one has to report the loss and then recover.
    const changes = follow((await open(workspaceKey)).subscription("Changes", { workspaceKey }))
    await changes.shows(paths("a"))
    run("mv work moved")
    await changes.shows({ _tag: "FolderGone", folder: workspaceKey })
    run("mv moved work")
    await changes.shows(paths("a"))
  })

  it("say that git's index is damaged, and what makes it anew", async () => {
    const { folder, run } = aRepository(`touch a; ${commit}; head -c 20 .git/index > cut
      mv cut .git/index`)
    const rpc = await open(folder)
    const broken = rpc.subscription("Changes", { workspaceKey: folder })
    await follow(broken).fails("index_damaged")
    // The snapshot's type does not show the error of a failed state, hence the cast.
    const { remedy } = (broken.getSnapshot() as unknown as { readonly error: GitError }).error
    // The remedy is run in a shell as it stands, so it has to be a complete command.
    run(`${remedy}; touch b`)
    // Just b is listed, so the remedy has brought a back into the index as it was committed.
    await follow(rpc.subscription("Changes", { workspaceKey: folder })).shows(paths("b"))
  })

  // Feeds git's message straight to gitFailure, so the test needs no folder that belongs to
  // another user. The space in the path checks that the quotes survive.
  it("say whose repository git does not trust, and how to trust it", () => {
    const said = "fatal: detected dubious ownership in repository at '/media/a b'"
    const remedy = "git config --global --add safe.directory '/media/a b'"
    const message = `${said}\nTo add an exception for this directory, call:\n\n\t${remedy}\n`
    const failure = gitFailure({ stderr: Buffer.from(message) })
    expect(failure).toMatchObject({ code: "foreign_owner", said, remedy })
  })

  it("are asked for again after a failure", async () => {
    // A .git that is a plain file must name another folder. This one does not, so git fails in a
    // way that is not taken for a missing repository.
    const { folder, run } = aRepository("touch a; mv .git hidden; echo damaged > .git")
    const item = { workspaceKey: folder, path: "a", group: "untracked" } as const
    const rpc = await open(folder)
    await follow(rpc.subscription("Changes", item)).fails("command_failed")
    run("rm .git; mv hidden .git")
    // The earlier failure must not be remembered for the folder: another subscription to it has to
    // succeed.
    await follow(rpc.subscription("Diff", item)).shows({ after: { text: "" } })
  })
})

it("shows a file as it is edited, and saves it from there", async () => {
  const { folder, run } = aRepository(`echo a > a; ${commit}; echo b > a`)
  const rpc = await open(folder)
  const item = { workspaceKey: folder, path: "a" }
  const diff = follow(rpc.subscription("Diff", { ...item, group: "unstaged" }))
  await diff.shows({ before: { text: "a\n" }, after: { text: "b\n" } })
  run("echo c > a")
  await diff.shows({ after: { text: "c\n" } })
  // Taken from the contents shown last. The digest of b would no longer match the file.
  const baseDigest = digestOf(Buffer.from("c\n"))
  await rpc.command("SaveWorkingFile", { ...item, text: "d\n", baseDigest })
  await diff.shows({ after: { text: "d\n" } })
  run("git restore a")
  // The file equals the index again, so there is no change to show. That is null and not a
  // failure.
  await diff.shows(null)
  const path = join(folder, "a")
  expect(await rpc.command("WorkspaceItemPath", item)).toMatchObject({ value: { path } })
})

it("still knows the path of a deleted file, to be copied", async () => {
  // The folder is removed along with the file, so the path has to be put together without finding
  // either on disk.
  const { folder } = aRepository(`mkdir out; echo a > out/a; ${commit}; rm -r out`)
  const rpc = await open(folder)
  const deleted = { workspaceKey: folder, path: "out/a" }
  const path = join(folder, "out/a")
  expect(await rpc.command("WorkspaceItemPath", deleted)).toMatchObject({ value: { path } })
})

it("compares the branch with others, wherever they move", async () => {
  const { folder, run } = aRepository(`echo a > a; ${commit}; git switch -qc topic`)
  const rpc = await open(folder)
  // Without a named base one has to be chosen, and here that is main.
  const payload = { workspaceKey: folder, base: null }
  const branches = follow(rpc.subscription("Branches", { workspaceKey: folder }))
  const comparison = follow(rpc.subscription("Comparison", payload))
  const diff = follow(rpc.subscription("ComparisonDiff", { ...payload, path: "a" }))
  await branches.shows([{ name: "main" }, { name: "topic" }])
  // topic has just been created at the same commit as main, so there is nothing to list.
  await comparison.shows({ base: { branch: "main" }, head: { ref: "topic" }, ...paths() })
  await diff.shows(null)
  run("echo b > a; git commit -qam two; git branch third")
  await branches.shows([{ name: "main" }, { name: "third" }, { name: "topic" }])
  await comparison.shows(paths("a"))
  await diff.shows({ before: { text: "a\n" }, after: { text: "b\n" } })
  // Moves main to the head of topic. Both tips are then the same commit, and the list is empty
  // again although topic itself did not move.
  run("git branch -f main")
  await comparison.shows(paths())
})

it("follows the session to its next folder, and knows how each was looked at", async () => {
  const { folder: first } = aRepository("touch a")
  const { folder: second } = aRepository("touch b")
  const folders = Effect.runSync(Queue.unbounded<string>())
  // What was stored for the first folder is not a view state. The session has to start with the
  // local mode there instead of failing.
  const stored = {
    [second]: { mode: "compare", base: "main", diffStyle: "split" },
    [first]: "damaged"
  }
  const rpc = await open(first, { cwdChanges: Stream.fromQueue(folders), stored })
  const workspace = follow(rpc.subscription("Workspace"))
  const changes = follow(rpc.subscription("Changes", { workspaceKey: first }))
  await workspace.shows({ workspaceKey: first, viewState: { mode: "local" } })
  await changes.shows(paths("a"))
  const viewState = { mode: "compare", base: null, diffStyle: "split" } as const
  await rpc.command("SetViewState", { workspaceKey: first, viewState })
  await workspace.shows({ viewState })
  // The queue stands in for the session's changes of folder, so the test decides when they happen.
  Effect.runSync(Queue.offer(folders, second))
  await workspace.shows({ workspaceKey: second, viewState: { base: "main" } })
  // The subscription to the folder that was left is marked as stale, while the one for the new
  // folder starts on its own.
  await changes.isStale()
  await follow(rpc.subscription("Changes", { workspaceKey: second })).shows(paths("b"))
  const left = rpc.subscription("Diff", { workspaceKey: first, group: "untracked", path: "a" })
  // A new request for a folder that the session has left is refused, even though the folder still
  // exists.
  await follow(left).fails("workspace_changed")
  Effect.runSync(Queue.offer(folders, first))
  // The view state set before leaving is back on return, and has replaced the damaged one.
  await workspace.shows({ workspaceKey: first, viewState })
})
