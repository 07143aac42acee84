/*
 * Pins down which paths are kept back, and how the checks and the ruling on a change set act on
 * that. Verdicts by name come first, for a root of "/" and then for Windows drives. The later
 * tests run reads, transfers, changes and change sets against the same three excluded folders and
 * the one approved file, app/.env. The checks take folder paths, change sets take mount paths, and
 * errors name mount paths. Rules are built anew by the helpers, so no test depends on another.
 */
import { describe, expect, it } from "vitest"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { collectProtectedReads } from "../read-scope/collectProtectedReads.ts"
import { createApprovedProtectedFiles } from "./createApprovedProtectedFiles.ts"
import { admitChangeSet } from "./createChangeAdmission.ts"
import { createExcludedPaths, type ExcludedPathsInputs } from "./createExcludedPaths.ts"
import { createExclusionChecks } from "./createExclusionChecks.ts"
import type { WindowsFolderNames } from "./windowsNames.ts"

/**
 * One folder for each source of a block, unless a test passes its own. The folders need not exist:
 * where no real path can be found, the path as written is used alone.
 */
const excluded = (inputs: Partial<ExcludedPathsInputs> = {}) =>
  createExcludedPaths({
    diskRoot: "/",
    excludedPaths: ["/srv/payroll"],
    settingsExcludedPaths: ["/home/ann/Diary"],
    oskaDataFolders: ["/home/ann/.config/Oska"],
    ...inputs
  })

const protectedEntry = { kind: "protected" }
const blocked = (by: string) => ({ kind: "blocked", by })

describe("a file", () => {
  // Copy marks come off one at a time: config.old.1 becomes config.old, then config, which counts
  // below .kube. For .id_rsa.swp the leading dot goes too, which leaves id_rsa. Names are compared
  // whole, so payrolls and .ssh2 don't match, and .pub is no copy mark. The .env below payroll is
  // reported as the organization's because blocks are looked up before credentials. The path below
  // /System/Volumes/Data loses those three names and its case before it is compared with Diary.
  it.each([
    ["/home/ann/notes.txt", null],
    ["/home/ann/app/.env", protectedEntry],
    ["/home/ann/app/.ENV.production", protectedEntry],
    ["/home/ann/app/.env.example", null],
    ["/home/ann/server.pem", protectedEntry],
    ["/home/ann/.thunderbird/x1.default/logins.json", protectedEntry],
    ["/home/ann/.config/BraveSoftware/Brave-Browser/Default/Login Data", protectedEntry],
    ["/home/ann/.var/app/org.mozilla.firefox/.mozilla/firefox/x1/cert9.db", protectedEntry],
    ["/home/ann/snap/chromium/common/chromium/Default/Cookies-journal", protectedEntry],
    ["/home/ann/.local/share/kwalletd/kdewallet.kwl", protectedEntry],
    ["/home/ann/.config/filezilla/sitemanager.xml", protectedEntry],
    ["/home/ann/app/.env~", protectedEntry],
    ["/home/ann/old/id_rsa.bak", protectedEntry],
    ["/home/ann/old/.id_rsa.swp", protectedEntry],
    ["/home/ann/.kube/config.old.1", protectedEntry],
    ["/home/ann/old/notes.bak", null],
    ["/home/ann/.ssh2/id_rsa.pub", null],
    ["/home/ann/.ssh/config.d/work/notes.txt", protectedEntry],
    ["/home/ann/.ssh2/notes.txt", null],
    ["/home/ann/.docker/config.json", protectedEntry],
    ["/home/ann/docker/config.json", null],
    ["/srv/payroll", blocked("organization")],
    ["/srv/payroll/may/.env", blocked("organization")],
    ["/srv/payrolls/may.csv", null],
    ["/System/Volumes/Data/home/ann/diary/may.txt", blocked("settings")],
    ["/home/ann/.config/Oska/chats.db", blocked("oska")],
    ["/.vol/16777220/2", blocked("unverifiable")]
  ])("%s is kept back as %j", (path, exclusion) => {
    expect(excluded().fileExclusion(path)).toEqual(exclusion)
  })
})

it("keeps back a folder of credentials, and none that is only named like a file of them", () => {
  const { directoryExclusion, pathExclusion } = excluded()
  expect(directoryExclusion("/home/ann/.ssh")).toEqual(protectedEntry)
  // A folder is judged by the list of credential folders alone; names of credential files count
  // only for files, or for a path that can be either.
  expect(directoryExclusion("/home/ann/.env")).toBeNull()
  expect(pathExclusion("/home/ann/.env")).toEqual(protectedEntry)
})

it("tells which folders can hold something that was excluded by name", () => {
  const { canHoldExcludedPath, blockedWithin } = excluded()
  // A folder can hold an excluded path when that path starts with the folder's names, so "/" with
  // no names can hold all of them.
  expect(["/", "/home", "/home/ann", "/home/ann/Projects"].map(canHoldExcludedPath)).toEqual([
    true,
    true,
    true,
    false
  ])
  // Diary and the app's data folder both lie below this one; settings are looked up before the
  // app's own folders, so they are named.
  expect(blockedWithin("/home/ann")).toEqual(blocked("settings"))
  expect(blockedWithin("/home/ann/.config")).toEqual(blocked("oska"))
})

describe("on Windows", () => {
  const root = {
    drive: "C",
    rootSource: "\\Device\\Volume3",
    rootIdentity: { volume: "1", id: "5" }
  }
  const aFolder = (...names: readonly string[]): WindowsFolderNames => ({
    ...root,
    components: names.map((name) => ({ name }))
  })
  // The policy says D:, a letter that is not among the drives. Its resolved descriptor carries the
  // same root that the letter C is bound to, with Data and Payroll below it, so only
  // /C/Data/Payroll can show the match.
  const onWindows = (roots = [root]) =>
    excluded({
      diskRoot: { drives: ["C"] },
      excludedPaths: ["D:\\Payroll"],
      settingsExcludedPaths: [],
      oskaDataFolders: [],
      windowsDefaults: {
        resolvedPaths: [{ path: "d:\\payroll", descriptor: aFolder("Data", "Payroll") }],
        startup: "C:\\Users\\ann\\Startup",
        commonStartup: "C:\\ProgramData\\Startup"
      },
      windowsReadDescriptors: () => ({ roots, authorizedFolders: [] })
    })

  it("knows a folder by the volume behind the letter", () => {
    const { fileExclusion } = onWindows()
    expect(fileExclusion("/C/Data/Payroll/may.csv")).toEqual(blocked("organization"))
    expect(fileExclusion("/C/Users/ann/Startup/run.cmd")).toEqual(protectedEntry)
    expect(fileExclusion("/C/Users/ann/notes.txt")).toBeNull()
  })

  it("judges nothing while nobody knows what the letter stands for", () => {
    const other = { ...root, rootIdentity: { volume: "2", id: "5" } }
    // No root at all, and two roots with different identities. Both must throw, since a null
    // verdict would let the entry through.
    for (const roots of [[], [root, other]]) {
      expect(() => onWindows(roots).fileExclusion("/C/notes.txt")).toThrow(
        "Windows exclusion root binding is unavailable or ambiguous"
      )
    }
  })

  it("reads no protected file that could hide behind a short name", () => {
    const entry = { path: "/C/app/.env", metadata: { kind: "File" as const } }
    const { windowsEntryExclusion } = onWindows()
    expect(windowsEntryExclusion(entry)).toEqual(protectedEntry)
    expect(windowsEntryExclusion({ ...entry, hasShortNames: true })).toEqual(
      blocked("unverifiable")
    )
  })
})

const approvedFiles = createApprovedProtectedFiles({
  diskRoot: "/",
  files: ["/home/ann/app/.env"],
  foldingIn: () => undefined
})
const checks = (isAgent = true) =>
  createExclusionChecks({ excludedPaths: excluded(), approvedFiles, isAgent })

/**
 * The error is caught inside the collected callback, so its message becomes the result and the
 * noted paths can be checked beside it.
 */
const read = (path: string, isListing = false) =>
  collectProtectedReads(async () => {
    try {
      const kind = isListing ? "Directory" : "File"
      checks().refuseExcludedRead({ path, metadata: { kind } }, isListing)
      return "read"
    } catch (error) {
      return error instanceof Error ? error.message : error
    }
  })

describe("a read", () => {
  it("of a protected file waits for the user, who can approve it", async () => {
    expect(await read("/home/ann/.netrc")).toEqual({
      result:
        "/local-mount/home/ann/.netrc: it may hold credentials, so Oska reads it only once the user approves it",
      paths: ["/local-mount/home/ann/.netrc"],
      approvedPaths: []
    })
    expect(await read("/home/ann/app/.env")).toEqual({
      result: "read",
      paths: [],
      approvedPaths: ["/local-mount/home/ann/app/.env"]
    })
  })

  it("shows the names of protected folders, and nothing of blocked ones", async () => {
    // Listing gives names and no contents, so a protected folder passes without approval and a
    // blocked one still doesn't.
    expect((await read("/home/ann/.ssh", true)).result).toBe("read")
    expect((await read("/home/ann/Diary", true)).result).toBe(
      "/local-mount/home/ann/Diary: the user excluded it in Oska's settings"
    )
  })

  it("of the app itself is never refused", () => {
    const location = { path: "/home/ann/Diary/may.txt", metadata: { kind: "File" as const } }
    expect(() => checks(false).refuseExcludedRead(location, false)).not.toThrow()
  })
})

describe("a move or copy", () => {
  // The approved .env may leave alone, but not with the folder that holds it: the approval was for
  // the file. In the last case the source is ordinary, so the error has to name the target.
  it.each([
    { from: "/home/ann/a.txt", to: "/home/ann/b.txt", refused: null },
    { from: "/home/ann/.netrc", to: "/home/ann/notes.txt", refused: "/home/ann/.netrc" },
    { from: "/home/ann/.netrc", to: "/home/ann/.ssh/netrc", refused: null },
    { from: "/home/ann/app/.env", to: "/home/ann/notes.txt", refused: null },
    {
      from: "/home/ann/app/.env",
      to: "/home/ann/copy/notes.txt",
      isTakenAlong: true,
      refused: "/home/ann/app/.env"
    },
    { from: "/home/ann/a.txt", to: "/home/ann/Diary/a.txt", refused: "/home/ann/Diary/a.txt" }
  ])("of $from to $to is refused at $refused", ({ from, to, isTakenAlong = false, refused }) => {
    const transfer = { sourcePath: from, targetPath: to, isDirectory: false, isTakenAlong }
    const run = () => checks().checkExcludedTransfer(transfer)
    if (refused === null) expect(run).not.toThrow()
    else expect(run).toThrow(`/local-mount${refused}: `)
  })
})

const neverAsked = () => expect.fail("asked the disk")

it("asks the disk what an entry is only when it matters", async () => {
  const { checkExcludedChange } = checks()
  // Below .ssh an entry is protected as a file and as a folder alike, so the disk has nothing to
  // add. It passes, as protected paths are ruled on later with the whole change set.
  await checkExcludedChange("/home/ann/.ssh/config", neverAsked)
  // Without a leading slash, the path is resolved from "/" and still found to be blocked.
  await expect(checkExcludedChange("home/ann/Diary", neverAsked)).rejects.toThrow("/Diary: ")
  await checkExcludedChange("/home/ann/.env", async () => true)
})

describe("a folder that goes with all it holds", () => {
  const names: Readonly<Record<string, readonly string[]>> = {
    "/home/ann": [".ssh", "Projects", "Diary"],
    "/home/ann/Diary": []
  }
  // Fails the test for a folder that is not in the table, so a needless listing can't go
  // unnoticed.
  const listNames = async (folder: string) => names[folder] ?? expect.fail(`listed ${folder}`)

  it("stays for what is blocked in it rather than for what is protected", async () => {
    // .ssh is met first and is protected, yet the error must name Diary, which is blocked.
    await expect(checks().checkExcludedInside("/home/ann", listNames)).rejects.toThrow("/Diary: ")
  })

  it("is not walked through when nothing in it can be excluded by name", async () => {
    // Projects has no entry in the table, so this passes only if the folder is skipped before it
    // is listed.
    await checks().checkExcludedInside("/home/ann/Projects", listNames)
  })
})

const admit = (...entries: readonly ChangeSetEntry[]) =>
  admitChangeSet({ changeSet: { entries }, excludedPaths: excluded(), approvedFiles })
const aMove = (from: string, path: string): ChangeSetEntry => ({
  type: "moved",
  kind: "file",
  replaces: false,
  from: `/local-mount${from}`,
  path: `/local-mount${path}`
})
const aNewFile = (path: string): ChangeSetEntry => ({
  type: "file_created",
  path: `/local-mount${path}`,
  size: 1,
  mode: 0o600
})

describe("a whole change set", () => {
  it("tells the protected paths that the user has to rule on", () => {
    // The new .env is protected but leaves no protected place, so it is handed back for the user's
    // ruling instead of being refused.
    expect([...admit(aNewFile("/home/ann/a.txt"), aNewFile("/home/ann/new/.env"))]).toEqual([
      "/local-mount/home/ann/new/.env"
    ])
  })

  it("takes credentials to no ordinary place, unless the user approved the file", () => {
    expect(() => admit(aMove("/home/ann/.netrc", "/home/ann/notes.txt"))).toThrow("/.netrc: ")
    // Approval lifts the ban on leaving, as no entry writes to .env itself. The path is still
    // handed back, and notes.txt is not protected, hence one.
    expect([...admit(aMove("/home/ann/app/.env", "/home/ann/notes.txt"))]).toHaveLength(1)
  })

  it("touches nothing that is blocked", () => {
    expect(() => admit(aNewFile("/srv/payroll/a.txt"))).toThrow("the user's organization")
  })
})
