/*
 * Drives the files panel from the page's side, through subscriptions and commands, against real
 * folders on disk. Each test gets a new workspace folder, a second folder outside of it and a
 * session; the helpers read these shared variables when they are called, so they work only once
 * `beforeEach` has run. Subscriptions are polled until their latest value fits, because changes on
 * disk arrive at no fixed moment, while commands are awaited and their answers compared at once.
 * Afterwards the subscriptions stop before their session ends.
 */
import { Effect, Queue, Stream } from "effect"
import { execFileSync } from "node:child_process"
import {
  appendFileSync,
  linkSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  symlinkSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { pathToFileURL } from "node:url"
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest"
import type { FolderListing } from "#shared/desktop/modules/index.ts"
import type { SubscriptionStore } from "#shared/desktop/rpc/index.ts"
import { aFolder, startFiles, writeFiles } from "./fixtures/startFiles.ts"

/**
 * Tries again every 20 ms while `check` throws, and fails the test with its last error after 30
 * seconds.
 */
const soon = (check: () => void) => vi.waitFor(check, { timeout: 30_000, interval: 20 })

/** What a page sees of a subscription, for as long as the test runs. */
function follow<Value>(store: SubscriptionStore<Value>) {
  // The listener does nothing, since values are read from the snapshot. Stopping is left to
  // `afterEach`, so a test that fails halfway leaves no subscription behind.
  const stop = store.subscribe(() => {})
  followed.push(stop)
  return {
    // Fields that are not named in `expected` may have any value, but arrays must have the same
    // length and order. So `entries: [{ name: "b.ts" }]` also says that there is no second entry.
    shows: (expected: unknown) =>
      soon(() => expect(store.getSnapshot()).toMatchObject({ status: "ready", value: expected })),
    fails: (code: string) =>
      soon(() => expect(store.getSnapshot()).toMatchObject({ status: "failed", error: { code } })),
    // Undefined until the subscription is ready, so tests wait for `shows` before they read it.
    get value(): Value | undefined {
      const snapshot = store.getSnapshot()
      return snapshot.status === "ready" ? snapshot.value : undefined
    }
  }
}
const followed: (() => void)[] = []

let folder = ""
let elsewhere = ""
let session: Awaited<ReturnType<typeof startFiles>>
const at = (path: string) => join(folder, path)
const item = (path: string) => ({ workspaceKey: folder, path })

/**
 * A link appears with the kind of what it leads to in place of its own, as in "inside directory".
 */
const names = (listing?: FolderListing) =>
  listing?.entries.map(({ name, kind, targetKind }) => [name, targetKind ?? kind].join(" "))
const openFolder = (path: string) => follow(session.rpc.subscription("Folder", item(path)))
const openFile = (path: string, as: "text" | "bytes" = "text") =>
  follow(session.rpc.subscription("File", { ...item(path), as }))
/**
 * Waits for the text first, because there is no digest to read before the file has arrived.
 */
const digestOf = async (path: string) => {
  const file = openFile(path)
  await file.shows({ _tag: "Text" })
  return (file.value as { readonly digest: string }).digest
}
const save = (path: string, text: string, baseDigest: string | null) =>
  session.rpc.command("SaveFile", { ...item(path), text, baseDigest })
const searchNames = (text: string) =>
  follow(session.rpc.subscription("SearchNames", { workspaceKey: folder, text }))
const searchContent = (text: string) =>
  follow(session.rpc.subscription("SearchContent", { workspaceKey: folder, text }))
const linkTo = (path: string) => new URL(pathToFileURL(folder).href + path)
/**
 * For a search of three characters such as ".TS": "src/a.ts" has 8, so its match is 5 to 8.
 */
const matchAtEnd = (path: string) => ({ path, start: path.length - 3, end: path.length })

beforeEach(async () => {
  folder = aFolder({ "notes.md": "# Notes\n", "src/a.ts": "a", "src/deep/b.ts": "b" })
  elsewhere = aFolder({ "secret.txt": "secret", "open.txt": "open" })
  session = await startFiles({ folder })
})
afterEach(async () => {
  // `splice(0)` also empties the list, so the next test does not stop these a second time.
  for (const stop of followed.splice(0)) stop()
  await session.end()
  rmSync(elsewhere, { recursive: true })
})

describe("the tree", () => {
  it("shows all kinds of entries, and where links lead", async () => {
    symlinkSync("src", at("inside"))
    symlinkSync(".", at("circle"))
    symlinkSync(join(elsewhere, "secret.txt"), at("outside"))
    symlinkSync("nowhere", at("broken"))
    mkdirSync(at(".git"))
    execFileSync("mkfifo", [at("pipe")])
    writeFileSync(Buffer.from(`${folder}/no\xFFtext`, "latin1"), "")
    writeFileSync(Buffer.from(`${folder}/no\xFEtext`, "latin1"), "")
    const root = openFolder(".")
    await root.shows({ isTruncated: false })
    // Only real folders come first. Links to folders are sorted by name among the files, because
    // the order goes by the entry's own kind.
    expect(names(root.value)).toEqual([
      "src directory",
      "broken unavailable",
      "circle directory",
      "inside directory",
      "notes.md file",
      "no\uFFFDtext other",
      "outside unavailable",
      "pipe other"
    ])
    // The entries keep the path by which the folder was asked for, however often it goes round the
    // circle, and not the shorter real one.
    const circle = openFolder("circle/circle/inside")
    await circle.shows({ entries: [{ path: "circle/circle/inside/deep" }, { name: "a.ts" }] })
  })

  it("says that the session's folder is gone, until it is back", async () => {
    const moved = `${folder}-moved`
    renameSync(folder, moved)
    const root = openFolder(".")
    await root.shows({ isGone: true })
    renameSync(moved, folder)
    await root.shows({ entries: [{ name: "src" }, { name: "notes.md" }] })
    // Gone a second time, to show that the folder is still followed after it came back.
    renameSync(folder, moved)
    await root.shows({ isGone: true })
    renameSync(moved, folder)
  })

  it("stays current when folders are filled, replaced and moved", async () => {
    const root = openFolder(".")
    const deep = openFolder("src/deep")
    await deep.shows({ entries: [{ name: "b.ts" }] })
    // A name that ends in a slash makes an empty folder.
    writeFiles(folder, { "src/deep/c.ts": "", "new/": "" })
    await deep.shows({ entries: [{ name: "b.ts" }, { name: "c.ts" }] })
    await root.shows({ entries: [{ name: "new" }, { name: "src" }, { name: "notes.md" }] })
    writeFiles(folder, { "other/deep/d.ts": "" })
    // Another folder takes the place of `src`. The subscription belongs to the path and not to the
    // folder that moved away, so it has to show `d.ts`, and then also what is written to the new
    // folder.
    renameSync(at("src"), at("old"))
    renameSync(at("other"), at("src"))
    await deep.shows({ entries: [{ name: "d.ts" }] })
    writeFiles(folder, { "src/deep/e.ts": "" })
    await deep.shows({ entries: [{ name: "d.ts" }, { name: "e.ts" }] })
    rmSync(at("src"), { recursive: true })
    // A folder that was shown before and is now gone counts as empty. It does not fail as one that
    // was missing from the start, and it fills again once it is back.
    await deep.shows({ entries: [] })
    writeFiles(folder, { "src/deep/f.ts": "" })
    await deep.shows({ entries: [{ name: "f.ts" }] })
  })

  it("shows the first entries of a folder that holds very many", async () => {
    mkdirSync(at("many"))
    // More than twice the 10,000 entries that are kept, so the list is cut once while the folder
    // is still being read and again at its end. The zeros in front make the order by name the
    // order by number.
    for (let file = 0; file < 21_000; file++)
      writeFileSync(at(`many/${String(file).padStart(5, "0")}`), "")
    writeFiles(folder, { "many/zz/": "" })
    const many = openFolder("many")
    await many.shows({ isTruncated: true })
    expect(many.value?.entries).toHaveLength(10_000)
    // The folder comes first although its name sorts after all the others, so the cut must go by
    // the same order as the listing: `zz` and 9,999 files remain.
    expect(many.value?.entries.slice(0, 2).map(({ name }) => name)).toEqual(["zz", "00000"])
  })

  // `out/missing` leads outside and does not exist, and it is the first that is reported. A name
  // of 300 characters is longer than common file systems allow, which counts as not found.
  it.each([
    { path: "../../work/", code: "invalid_path" },
    { path: "src/../..", code: "invalid_path" },
    { path: "/", code: "invalid_path" },
    { path: "", code: "invalid_path" },
    { path: "src\0", code: "invalid_path" },
    { path: "out", code: "outside_workspace" },
    { path: "out/missing", code: "outside_workspace" },
    { path: "notes.md", code: "not_directory" },
    { path: "missing", code: "not_found" },
    { path: "a".repeat(300), code: "not_found" }
  ])("refuses the folder $path: $code", async ({ path, code }) => {
    symlinkSync(elsewhere, at("out"))
    await openFolder(path).fails(code)
  })
})

describe("a file", () => {
  it("stays current while it is written, replaced, missing and back", async () => {
    const file = openFile("notes.md")
    await file.shows({ _tag: "Text", text: "# Notes\n", isReadOnly: false })
    appendFileSync(at("notes.md"), "more")
    await file.shows({ text: "# Notes\nmore" })
    writeFileSync(at("draft"), "another")
    // The rename puts another file under the same name, so following just the old file would miss
    // the new text.
    renameSync(at("draft"), at("notes.md"))
    await file.shows({ text: "another" })
    rmSync(at("notes.md"))
    await file.shows({ _tag: "Missing" })
    writeFileSync(at("notes.md"), "back")
    await file.shows({ text: "back" })
  })

  it("is followed through links", async () => {
    symlinkSync("src/deep", at("link"))
    const file = openFile("link/b.ts")
    await file.shows({ text: "b" })
    // Written by its real path, so nothing changes in the folder that holds the link.
    writeFileSync(at("src/deep/b.ts"), "changed")
    await file.shows({ text: "changed" })
  })

  // The long text has 5,600,000 bytes, and 5 MiB of it are read. 748,982 lines of 7 bytes make
  // 5,242,874, so the last 6 bytes are a line without its end, which is left out. The old text is
  // not valid UTF-8, so it is read as windows-1252 and cannot be edited.
  it.each([
    { what: "a text with a NUL", content: "a\0b", shown: { _tag: "Unsupported" } },
    {
      what: "the beginning of a long text",
      content: "A line\n".repeat(800_000),
      shown: { text: "A line\n".repeat(748_982), isReadOnly: true, shownBytes: 5 * 1024 * 1024 }
    },
    {
      what: "an old text",
      content: Buffer.from("Größe", "latin1"),
      shown: { text: "Größe", isReadOnly: true, encoding: "windows-1252" }
    },
    { what: "an empty text", content: "", shown: { text: "", isReadOnly: false } }
  ])("shows $what", async ({ content, shown }) => {
    writeFiles(folder, { file: content })
    await openFile("file").shows(shown)
  })

  it("gives a picture with its type", async () => {
    const gif = "R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=="
    // The name has no extension, so the type can only come from the content.
    writeFiles(folder, { picture: Buffer.from(gif, "base64") })
    await openFile("picture", "bytes").shows({ _tag: "Bytes", base64: gif, mimeType: "image/gif" })
  })

  it("ends its reading however fast the file grows, and whatever waits in a pipe", async () => {
    // Adds 1 MiB about every millisecond without an end, so a reader that waits for the end of the
    // file might never be done.
    const writer = Effect.runFork(
      Effect.forever(
        Effect.andThen(
          Effect.sync(() => appendFileSync(at("log"), Buffer.alloc(1024 * 1024, "a"))),
          Effect.sleep(1)
        )
      )
    )
    await openFile("log").shows({ shownBytes: 5 * 1024 * 1024 })
    writer.interruptUnsafe()
    // Nobody writes to this pipe, and a plain open for reading would wait for a writer, so the
    // answer has to come without one.
    execFileSync("mkfifo", [at("pipe")])
    await openFile("pipe").shows({ _tag: "NoFile", what: "pipe" })
  })

  it("says what stands in its place", async () => {
    symlinkSync("nowhere", at("dead"))
    symlinkSync("loop", at("loop"))
    symlinkSync(join(elsewhere, "secret.txt"), at("out"))
    // A link to itself can never be resolved, so it counts as dead, just like one to a missing
    // file.
    const shown = { dead: "dead_link", loop: "dead_link", out: "outer_link", src: "folder" }
    for (const [path, what] of Object.entries(shown)) {
      await openFile(path).shows({ _tag: "NoFile", what })
    }
  })
})

describe("saving", () => {
  it("writes an edited text once, into the same file", async () => {
    // The twin is a second name for the same file. It shows the new text only if the save writes
    // into that file instead of putting another in its place. The byte order mark is kept although
    // the page sends a text without it.
    writeFileSync(at("notes.md"), "\uFEFF# Notes\n", { mode: 0o750 })
    linkSync(at("notes.md"), at("twin.md"))
    const { ino } = statSync(at("notes.md"))
    const base = await digestOf("notes.md")
    const saved = await save("notes.md", "short", base)
    expect(saved).toMatchObject({ ok: true, value: { _tag: "Saved" } })
    expect(readFileSync(at("twin.md"), "utf8")).toBe("\uFEFFshort")
    expect(statSync(at("notes.md")).ino).toBe(ino)
    // The answer was lost, and the page asks again.
    expect(await save("notes.md", "short", base)).toEqual(saved)
  })

  it("leaves a file alone that is not the one that was edited", async () => {
    const base = await digestOf("notes.md")
    // Comes after the digest was taken, so the save below is based on a text that is no longer
    // there.
    writeFileSync(at("notes.md"), "by the agent")
    const result = await save("notes.md", "mine", base)
    const digest = await digestOf("notes.md")
    expect(result).toEqual({ ok: true, value: { _tag: "Conflict", digest } })
    expect(readFileSync(at("notes.md"), "utf8")).toBe("by the agent")
    rmSync(at("notes.md"))
    // A null digest tells the page that there is no file at all now. The save does not bring it
    // back, because it was based on one that existed.
    const gone = { ok: true, value: { _tag: "Conflict", digest: null } }
    expect(await save("notes.md", "mine", base)).toEqual(gone)
  })

  it("makes a file anew that is gone with its folder, and none over another", async () => {
    rmSync(at("src"), { recursive: true })
    // A null base says that the page expects no file there. Only then is one created, together
    // with its missing folders, and an existing file is a conflict.
    expect(await save("src/deep/b.ts", "mine", null)).toMatchObject({ value: { _tag: "Saved" } })
    expect(readFileSync(at("src/deep/b.ts"), "utf8")).toBe("mine")
    expect(await save("notes.md", "mine", null)).toMatchObject({ value: { _tag: "Conflict" } })
    expect(readFileSync(at("notes.md"), "utf8")).toBe("# Notes\n")
  })

  it("writes nothing outside of the workspace", async () => {
    const base = await digestOf("notes.md")
    // The same text as in `notes.md`, so `base` fits this file too. The saves can then be refused
    // only for the place, and not because the content differs.
    writeFileSync(join(elsewhere, "open.txt"), "# Notes\n")
    symlinkSync(join(elsewhere, "open.txt"), at("link"))
    symlinkSync(elsewhere, at("out"))
    // The target does not exist yet, so writing through this link would create a file outside.
    symlinkSync(join(elsewhere, "new.txt"), at("broken"))
    for (const path of ["link", "out/open.txt", "../open.txt"]) {
      expect(await save(path, "changed", base)).toMatchObject({ ok: false })
    }
    for (const path of ["broken", "broken/new.txt", "out/new.txt", "out/new/new.txt"]) {
      expect(await save(path, "new", null)).toMatchObject({ ok: false })
    }
    expect(readFileSync(join(elsewhere, "open.txt"), "utf8")).toBe("# Notes\n")
    expect(readdirSync(elsewhere)).toEqual(["open.txt", "secret.txt"])
  })
})

describe("searching", () => {
  it("finds names, and those that come while it is followed", async () => {
    // Ripgrep heeds a `.gitignore` only inside a repository. `node_modules` is not named there, as
    // it is left out in any case.
    execFileSync("git", ["init", "-q"], { cwd: folder })
    writeFiles(folder, { ".gitignore": "built/\n", "built/b.ts": "", "node_modules/b.ts": "" })
    writeFileSync(Buffer.from(`${folder}/no\xFFtext.ts`, "latin1"), "")
    symlinkSync("deep/b.ts", at("src/link.ts"))
    // The brackets mean something in a glob, so they must be escaped for this link to be left out.
    // If it were followed, `b.ts` would be listed again below it.
    symlinkSync("deep", at("src/to [all].ts"))
    symlinkSync(join(elsewhere, "secret.txt"), at("src/out.ts"))
    const found = searchNames(".TS")
    const matches = ["src/a.ts", "src/deep/b.ts", "src/link.ts"].map(matchAtEnd)
    await found.shows({ matches, truncated: false, isListingTruncated: false })
    writeFiles(folder, { "src/new/folder/c.ts": "" })
    await soon(() => expect(found.value?.matches).toContainEqual(matchAtEnd("src/new/folder/c.ts")))
    // A second file in the folder that has just appeared shows that new folders are followed as
    // well.
    writeFiles(folder, { "src/new/folder/d.ts": "" })
    await soon(() => expect(found.value?.matches).toContainEqual(matchAtEnd("src/new/folder/d.ts")))
  })

  it("finds texts as they are typed, in any case", async () => {
    // Each "ä" has two bytes but is one UTF-16 unit: the match starts at byte 6000, which is unit
    // 3000 and so column 3001. The line of `bundle.js` is longer than the 262,144 characters that
    // are read, so it gives no match but makes the result truncated.
    const long = `${"ä".repeat(3000)}Find (me)${"b".repeat(3000)}`
    writeFiles(folder, {
      "src/a.ts": "one\r\n\t  find (me), FIND (ME)\r\n",
      long,
      "bundle.js": `${"x".repeat(400_000)}find (me)`
    })
    const found = searchContent("find (me)")
    await found.shows({ isDone: true, truncated: true })
    // Files are searched side by side, so their order can differ from run to run.
    const matches = found.value!.matches.toSorted((one, other) => (one.path < other.path ? -1 : 1))
    expect(matches).toMatchObject([
      { path: "long", line: 1, startColumn: 3001, endColumn: 3010 },
      {
        path: "src/a.ts",
        line: 2,
        startColumn: 4,
        endColumn: 13,
        preview: "find (me), FIND (ME)",
        ranges: [
          { start: 0, end: 9 },
          { start: 11, end: 20 }
        ]
      }
    ])
    const [{ preview, ranges }] = matches as [(typeof matches)[0]]
    // The preview of the long line starts 40 units before the match, at 2960, so the range in it
    // is 40 to 49.
    expect(ranges.map(({ start, end }) => preview.slice(start, end))).toEqual(["Find (me)"])
    expect(preview.length).toBeLessThan(300)
  })

  it("takes no text for an option", async () => {
    await searchContent("--files").shows({ matches: [], isDone: true })
    // A text with a line break is answered without a search, since no single line can hold it.
    await searchContent("a\nb").shows({ matches: [], isDone: true })
  })

  it("stops at what a person looks through", async () => {
    writeFiles(folder, { many: "many\n".repeat(5000) })
    await searchContent("many").shows({ isDone: true, truncated: true })
  })
})

describe("links and other programs", () => {
  it("shows the file that a link means in the tree", async () => {
    const workspace = follow(session.rpc.subscription("Workspace"))
    await workspace.shows({ workspaceKey: folder, folder })
    const lines = { line: 3, column: null, endLine: 3 }
    const revealed = await session.rpc.command("RevealFile", { url: linkTo("/src/deep/b.ts#L3") })
    expect(revealed).toEqual({ ok: true, value: { ...item("src/deep/b.ts"), lines } })
    // The folders above the file are expanded as well, as its row would otherwise stay hidden.
    await workspace.shows({
      viewState: { expandedPaths: ["src", "src/deep"], selectedPaths: ["src/deep/b.ts"] }
    })
    const missing = await session.rpc.command("RevealFile", { url: linkTo("/missing") })
    expect(missing).toMatchObject({ ok: false, error: { code: "not_found" } })
  })

  it("opens files in other programs", async () => {
    const { rpc, asked, installed } = session
    const url = linkTo("/notes.md")
    const open = (target: "vscode" | "system_default", link = url) =>
      rpc.command("OpenFileLink", { url: link, target })
    expect(await open("vscode")).toEqual({ ok: true, value: "opened_in_default_app" })
    installed.add("vscode")
    expect(await open("vscode")).toEqual({ ok: true, value: "opened" })
    expect(await rpc.command("InstalledEditors")).toEqual({ ok: true, value: ["vscode"] })
    // On Linux, opening such a file can start a program, so it is expected to be shown in its
    // folder instead.
    writeFiles(folder, { "run.desktop": "" })
    await open("system_default", linkTo("/run.desktop"))
    await rpc.command("OpenWorkspaceItem", item("src"))
    await rpc.command("RevealWorkspaceItem", item("src"))
    expect(asked).toEqual([
      `open ${at("notes.md")}`,
      `vscode://file${at("notes.md")}`,
      `reveal ${at("run.desktop")}`,
      `open ${at("src")}`,
      `reveal ${at("src")}`
    ])
  })

  it("opens nothing that a link of the workspace has outside", async () => {
    symlinkSync(join(elsewhere, "secret.txt"), at("link"))
    const opened = await session.rpc.command("OpenWorkspaceItem", item("link"))
    expect(opened).toMatchObject({ ok: false, error: { code: "outside_workspace" } })
    // The path of the link itself, not of the file outside that it leads to.
    const place = { url: pathToFileURL(at("link")), path: at("link") }
    const { rpc } = session
    expect(await rpc.command("WorkspaceItemPath", item("link"))).toEqual({ ok: true, value: place })
    expect(await rpc.command("WorkspaceItemPath", item("x"))).toEqual({ ok: true, value: null })
    // `src/..` would end at the workspace folder itself, yet it is refused like the others: the
    // dots alone make a path invalid.
    for (const path of ["..", "src/..", "link/.."]) {
      const asked = await rpc.command("RevealWorkspaceItem", item(path))
      expect(asked).toMatchObject({ ok: false, error: { code: "invalid_path" } })
    }
    // No other program was asked for anything, in any of the cases above.
    expect(session.asked).toEqual([])
  })

  it("opens a file beside the agent", async () => {
    const context = { codeSessionId: "a", panelId: "files", focus: false }
    // The agent can add a line to the path, as in `src/a.ts:4`, and the tab gets the path without
    // it.
    const open = (path: string) => session.openPanel({ ...context, input: { path } })
    expect(await open("src/a.ts:4")).toMatchObject({
      _tag: "Success",
      success: { target: "app", instanceId: "tab", metadata: { path: "src/a.ts" } }
    })
    expect(session.tabs).toMatchObject([{ input: { input: { file: item("src/a.ts") } } }])
    for (const path of ["missing", elsewhere, "src", "https://example.com"]) {
      expect(await open(path)).toMatchObject({ _tag: "Failure" })
    }
  })
})

it("leaves a folder with its session, and finds it as it was", async () => {
  const next = mkdtempSync(join(tmpdir(), "next-"))
  // Each folder put into this queue is where the session moves next, so the test decides when that
  // happens.
  const moves = Effect.runSync(Queue.unbounded<string>())
  const moving = await startFiles({ folder, cwdChanges: Stream.fromQueue(moves) })
  const { rpc } = moving
  const workspace = follow(rpc.subscription("Workspace"))
  await workspace.shows({ folder })
  const update = { _tag: "SetFolderExpansion", path: "src", expanded: true } as const
  await rpc.command("UpdateViewState", { workspaceKey: folder, update })
  const root = follow(rpc.subscription("Folder", item(".")))
  await root.shows({ isTruncated: false })
  Queue.offerUnsafe(moves, next)
  // The new folder starts with a view state of its own, with nothing expanded.
  await workspace.shows({ folder: next, viewState: { expandedPaths: [] } })
  writeFiles(folder, { "late.ts": "" })
  // Still names the folder that was left, so the save is refused for that reason and not as a
  // conflict.
  const saved = await rpc.command("SaveFile", { ...item("notes.md"), text: "", baseDigest: "" })
  expect(saved).toMatchObject({ ok: false, error: { code: "workspace_changed" } })
  Queue.offerUnsafe(moves, folder)
  await workspace.shows({ folder, viewState: { expandedPaths: ["src"] } })
  // The old subscription is not taken up again on return: its last listing is from before the
  // session left.
  expect(root.value?.entries.map(({ name }) => name)).not.toContain("late.ts")
  // This session is not the one that `afterEach` ends.
  await moving.end()
  rmSync(next, { recursive: true })
})
