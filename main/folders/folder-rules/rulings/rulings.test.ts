/*
 * Checks the rulings on change sets, the tiers of folders, and the texts and notes that come of
 * the user's answers. The cases are built from small entry makers that take paths relative to one
 * mounted root, while authorized and tiered folders are given as disk paths, so each case also
 * passes through the translation between the two. No disk is touched: how a volume folds names is
 * handed in as a function.
 */
import { expect, it } from "vitest"
import { APPROVAL_MODES, FOLDER_TIERS } from "#shared/desktop/files-layer/approvals.ts"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { Verdict } from "#shared/desktop/files-layer/messages.ts"
import { NO_FOLDING } from "#shared/desktop/files-layer/MountedRoot.ts"
import { addNote } from "./addNote.ts"
import { describeFolderAuthorization, describeReadRejection } from "./approvalNotes.ts"
import { toChangeSetDecision } from "./decisions.ts"
import { readChangeSetTier, touchesFolder } from "./folderTiers.ts"
import { ruleOnChangeSet } from "./ruleOnChangeSet.ts"

const mountedRoot = "/home/ada"
const mount = (path: string) => `/local-mount/${path}`

/**
 * `more` is spread last, so it can add fields such as `isProtected` or replace the defaults.
 */
const created = (path: string, more = {}): ChangeSetEntry => ({
  type: "file_created",
  path: mount(path),
  size: 1,
  mode: 0o644,
  ...more
})
const removed = (path: string): ChangeSetEntry => ({ type: "folder_removed", path: mount(path) })
const reference = { kind: "file", replaces: false } as const
const moved = (from: string, path: string): ChangeSetEntry => ({
  ...reference,
  type: "moved",
  from,
  path: mount(path)
})
const copied = (from: string, path: string): ChangeSetEntry => ({
  ...reference,
  type: "copied",
  from,
  path: mount(path),
  size: 1
})
const chmod = (path: string): ChangeSetEntry => ({
  type: "metadata_changed",
  path: mount(path),
  kind: "folder",
  mode: 0o700
})

/**
 * The expected reasons are compared whole, so a case also fails when a reason turns up that it
 * does not name.
 */
const none = { hasDeletes: false, hasOutsideChanges: false, hasProtectedChanges: false }
const outside = { ...none, hasOutsideChanges: true }

// The folder itself counts as inside, but `workshop` does not, though its name begins with `work`.
// A move is judged at both ends where its source is a mount path, a copy only by where it lands.
it.each([
  { when: "a new file in an opened folder", entries: [created("work/a")], asks: null },
  { when: "a new file beside it", entries: [created("workshop/a")], asks: outside },
  { when: "other rights of the folder itself", entries: [chmod("work")], asks: null },
  {
    when: "the folder itself removed",
    entries: [removed("work")],
    asks: { ...outside, hasDeletes: true }
  },
  { when: "a move out of it", entries: [moved(mount("work/a"), "b")], asks: outside },
  { when: "a move into it from nowhere", entries: [moved("/home/user/a", "work/a")], asks: null },
  { when: "a copy of something elsewhere", entries: [copied(mount("b"), "work/b")], asks: null },
  { when: "a temporary name elsewhere", entries: [created("work/a")], staging: [""], asks: outside }
])("asks only about what the user has not opened: $when", ({ entries, staging = [], asks }) => {
  // `/` is authorized here as well, and yet the cases beside `work` still ask: the root of the
  // disk must not count as a folder that holds everything.
  const ruling = ruleOnChangeSet({
    entries,
    stagingFolders: staging.map(mount),
    mountedRoot,
    authorizedFolders: ["/home/ada/work", "/"],
    approvalMode: APPROVAL_MODES.acceptEdits,
    foldingIn: () => NO_FOLDING
  })
  expect(ruling).toEqual(
    asks === null ? { type: "apply" } : { type: "ask", reasons: asks, isAllowForChatOffered: true }
  )
})

// The file lies in an authorized folder and nothing is deleted, so under the two accepting modes
// only its protection can lead to a question.
it("asks about protected files in every mode, and each time", () => {
  // Going through the values of `APPROVAL_MODES` brings a mode that is added later under this test
  // by itself.
  for (const approvalMode of Object.values(APPROVAL_MODES)) {
    const ruling = ruleOnChangeSet({
      entries: [created("work/.env", { isProtected: true })],
      stagingFolders: [],
      mountedRoot,
      authorizedFolders: ["/home/ada/work"],
      approvalMode,
      foldingIn: () => undefined
    })
    expect(ruling).toMatchObject({ type: "ask", isAllowForChatOffered: false })
  }
})

// Doubt goes to the stricter side. With the folding unknown, `OUT/a` gets no approval from the
// folder `out`, but `Safe/b` is still held back by `safe`. One read-only path outweighs the
// approved ones beside it, and the innermost folder decides for a path: `safe/drafts/b` is
// approved though `safe` is read-only.
it.each([
  { when: "nothing changes", paths: [], type: FOLDER_TIERS.ask },
  {
    when: "all lies in an approved folder",
    paths: ["out/a", "out/b"],
    type: FOLDER_TIERS.autoApprove
  },
  { when: "one file lies elsewhere", paths: ["out/a", "b"], type: FOLDER_TIERS.ask },
  { when: "the approved folder is spelled otherwise", paths: ["OUT/a"], type: FOLDER_TIERS.ask },
  {
    when: "one lies in a read-only folder",
    paths: ["out/a", "safe/b"],
    type: FOLDER_TIERS.readOnly
  },
  { when: "that is spelled otherwise", paths: ["Safe/b"], type: FOLDER_TIERS.readOnly },
  { when: "an inner folder is open", paths: ["safe/drafts/b"], type: FOLDER_TIERS.autoApprove }
])("follows the user's settings of folders: $when", ({ paths, type }) => {
  const tier = readChangeSetTier({
    entries: paths.map((path) => created(path)),
    stagingFolders: [],
    mountedRoot,
    tieredFolders: [
      { folder: "/home/ada/out", tier: FOLDER_TIERS.autoApprove },
      { folder: "/home/ada/safe", tier: FOLDER_TIERS.readOnly },
      { folder: "/home/ada/safe/drafts", tier: FOLDER_TIERS.autoApprove }
    ],
    foldingIn: () => undefined
  })
  expect(tier.type).toBe(type)
})

// Reaching goes both ways: an entry inside the folder counts, and so does the removal of a folder
// above it. For a copy, the source counts too.
it.each([
  { entry: created("data/inner/a"), reaches: true },
  { entry: removed("data"), reaches: true },
  { entry: created("DATA/Inner"), reaches: true },
  { entry: copied(mount("data/inner"), "b"), reaches: true },
  { entry: created("data/innermost"), reaches: false }
])("knows whether $entry.type at $entry.path reaches a folder", ({ entry, reaches }) => {
  // The same place as `data/inner` under the mounted root, spelled with the macOS prefix of the
  // data volume. The cases hold only if both spellings are brought together.
  const folder = "/System/Volumes/Data/home/ada/data/inner"
  expect(touchesFolder({ entries: [entry], mountedRoot, folder, foldingIn: () => undefined })).toBe(
    reaches
  )
})

const decide = (verdict: Verdict) => toChangeSetDecision(verdict, mountedRoot)

it("turns verdicts into what the files layer does", () => {
  // A rejection without `words` becomes a bare string, while one that has the field stays an
  // object.
  expect(decide({ type: "rejected" })).toBe("refuse")
  expect(decide({ type: "rejected", words: "" })).toEqual({ type: "rejected", words: "" })
  expect(decide({ type: "read_only_refused", folder: "/home/ada/safe" })).toEqual({
    type: "read_only_refused",
    mountPath: "/local-mount/safe"
  })
  // `/var` has no place under the mounted root, so the root of the mount is named in its stead.
  expect(decide({ type: "oska_data_refused", folder: "/var" })).toMatchObject({
    mountPath: "/local-mount"
  })
  expect(decide({ type: "undecided" })).toBeNull()
})

it("tells the assistant in whole sentences", () => {
  expect(describeFolderAuthorization(["/a", "/b", "/c"], "chat")).toBe(
    "The user approved these changes and authorized `/a`, `/b` and `/c` for this chat, until the user removes them: changes there no longer ask, except deletes and protected files."
  )
  // With a single folder the sentence has to end in "removes it", not "removes them".
  expect(describeFolderAuthorization(["/a"], "project")).toContain(
    "authorized `/a` for every chat in this project on this computer, until the user removes it:"
  )
  // The user's words are trimmed before they are quoted.
  expect(describeReadRejection({ mountPaths: ["/a", "/b"], words: " Ask Bob. " })).toBe(
    'The user declined reading `/a`, `/b`. Nothing was read. They said: "Ask Bob.". Do what they asked instead, and don\'t ask again for these files unless the user asks.'
  )
})

it("puts notes where they are read", () => {
  const note = "Note"
  const add = (toolName: string, structuredContent: Record<string, unknown>, isError = false) =>
    addNote({ result: { content: [], structuredContent, isError }, toolName, note })
  // For bash the note goes behind the error output, on a line of its own. When the call has failed
  // it goes into `content`, and `stderr` stays as it was.
  expect(add("bash", { stderr: "a" }).structuredContent).toEqual({ stderr: "a\nNote\n" })
  expect(add("bash", { stderr: "a" }, true)).toMatchObject({
    content: [{ text: note }],
    structuredContent: { stderr: "a" }
  })
  // A newer note replaces the old one and is not added to it.
  expect(add("file_system.edit", { approval_note: "Old" }).structuredContent).toEqual({
    approval_note: note
  })
})
