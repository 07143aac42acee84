/*
 * Drives a built files layer process through a real client, and checks both the answers and what
 * then lies on the disk. The programs are built once, while each test gets a fresh folder, undo
 * folder and process. What the user would say sits in variables that the callbacks read when they
 * are asked, so a test can change its mind between two calls. Tests that need other callbacks or
 * inputs close the process and open another in the same variable, which the cleanup then closes.
 */
import {
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  realpathSync,
  rmSync,
  symlinkSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from "vitest"
import type { Verdict } from "#shared/desktop/files-layer/messages.ts"
import { buildHelpers } from "../../../scripts/buildApp.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { undoToolCall } from "../folder-undo/index.ts"
import { type OpenedFilesLayer, openFilesLayer } from "./fixtures/openFilesLayer.ts"

// All of it together: a real process, and a real client that speaks with it.

const noReasons = { hasDeletes: false, hasOutsideChanges: false, hasProtectedChanges: false }
/**
 * The part that the approving verdicts below have in common, spread into each of them.
 */
const approved = { approvalMode: "accept_edits", reasons: noReasons }

let root: string
let folder: string
let undoFolder: string
let filesLayer: OpenedFilesLayer
/** What the user says next. */
let verdict: Verdict
/**
 * Separate from `verdict`, since reading a protected file and changing files are asked about
 * separately.
 */
let readVerdict: Verdict
/** Opened after an approval for more than a call. */
let addedFolders: Promise<readonly string[]>

// From its sources the process would start slowly, and miss what a build makes of some files.
const programs = mkdtempSync(join(tmpdir(), "oska-files-layer-build-"))
/**
 * The built file that each test's process runs from.
 */
const worker = join(programs, "files-layer.js")
beforeAll(() => buildHelpers(programs))
afterAll(() => rmSync(programs, { recursive: true }))

beforeEach(async () => {
  // The temporary directory may itself be reached through a link. The resolved path is the one to
  // compare with in the tests that look for disk paths in answers.
  root = realpathSync(mkdtempSync(join(tmpdir(), "oska-files-layer-")))
  folder = join(root, "shared")
  // Lies beside the shared folder, so that listings of the folder show no undo records.
  undoFolder = join(root, "undo")
  mkdirSync(folder)
  writeFileSync(join(folder, "plan.md"), "one\ntwo\nthree\n")
  verdict = { type: "apply" }
  readVerdict = { type: "awaiting_approval" }
  addedFolders = Promise.resolve([join(folder, "new")])
  filesLayer = await openFilesLayer({
    folder,
    undoFolder,
    worker,
    // A function and not the value, so that a verdict set later in a test still counts.
    rule: () => verdict,
    ruleOnReads: () => readVerdict,
    host: {
      // Reads `addedFolders` only when called, which lets a test replace the promise after
      // opening.
      ruleOnChangeSet: async () => ({ verdict, addFolders: () => addedFolders }),
      download: async ({ files }) => ({
        outcome: "completed",
        files: files.map(({ path, url }) => ({ path, bytes: Buffer.from(url) }))
      }),
      // Puts the file under one fixed name in the root, where a test can read it again.
      moveToTrash: async (path) => renameSync(path, join(root, "trashed"))
    }
  })
})
afterEach(async () => {
  // The process has to be gone before its folders are removed.
  await filesLayer.close()
  rmSync(root, { recursive: true, maxRetries: 5 })
})

const bash = (command: string, options = {}) => filesLayer.call("bash", { command }, options)
const read = (name: string) => readFileSync(join(folder, name), "utf8")

it("reads, edits, writes and runs commands in the folder, and takes a call back", async () => {
  const { tools } = await filesLayer.client.listTools()
  expect(tools.map(({ name }) => name).toSorted()).toEqual([
    "bash",
    "file_system.edit",
    "file_system.read_file",
    "file_system.write_file"
  ])
  const file_path = "/local-mount/plan.md"
  const window = await filesLayer.call("file_system.read_file", { file_path, offset: 1, limit: 1 })
  // The offset counts from 0: of "one", "two" and "three", offset 1 with limit 1 gives "two", and
  // the next window begins at 2.
  expect(window.structuredContent).toMatchObject({ content: "two\n", next_offset: 2 })
  // The text carries the same result as JSON, for clients that read no structured content.
  expect(JSON.parse(window.content[0]!.text)).toEqual(window.structuredContent)

  await filesLayer.call("file_system.edit", { file_path, old_string: "two", new_string: "2" })
  await filesLayer.call("file_system.write_file", {
    file_path: "/local-mount/notes/a.txt",
    content: "a\n"
  })
  // After the move `notes` holds 3 lines of the plan and 1 of `a.txt`, hence 4. "more" is added
  // after the count. The last command fails and sets the exit code to 1, yet the changes before it
  // are kept.
  const command = "mv plan.md notes; cat notes/* | wc -l; echo more >> notes/a.txt; rm nothing"
  const { structuredContent } = await bash(command, { toolCallId: "call" })
  expect(structuredContent).toMatchObject({
    stdout: expect.stringMatching(/^\s*4\n$/),
    stderr: expect.stringContaining("nothing"),
    exitCode: 1
  })
  expect(readdirSync(folder)).toEqual(["notes"])
  expect([read("notes/plan.md"), read("notes/a.txt")]).toEqual(["one\n2\nthree\n", "a\nmore\n"])

  const log = getLogger("test")
  // Takes back this one call: the plan returns to its place, but keeps the "2" from the earlier
  // edit, and `a.txt` keeps its first line.
  const undone = await undoToolCall({ undoFolder, chatId: "chat", toolCallId: "call", log })
  expect(undone).toEqual({ type: "undone", trashedCount: 0 })
  expect([read("plan.md"), read("notes/a.txt")]).toEqual(["one\n2\nthree\n", "a\n"])
})

it("changes nothing without the user's word, and says why", async () => {
  // Each verdict has a code for programs and a message for the assistant. The words of a rejection
  // are passed on as they are.
  const answers: { readonly said: Verdict; readonly code: string; readonly message: string }[] = [
    { said: { type: "awaiting_approval" }, code: "awaiting_approval", message: "asking the user" },
    { said: { type: "rejected", words: "Leave it" }, code: "changes_refused", message: "Leave it" },
    { said: { type: "inside_program" }, code: "approval_needed", message: "a program can't wait" },
    { said: { type: "undecided" }, code: "changes_undecided", message: "couldn't be asked" }
  ]
  for (const { said, code, message } of answers) {
    verdict = said
    const result = await bash("echo new > new.txt; rm plan.md")
    expect(result).toMatchObject({ isError: true, structuredContent: { code } })
    expect(result.content[0]!.text).toContain(message)
    // Neither half of the command came through: `new.txt` is missing and the plan is still there.
    expect(readdirSync(folder)).toEqual(["plan.md"])
  }
})

it("tells what the user has approved beyond the call", async () => {
  verdict = { type: "approved_for_chat", ...approved }
  const { structuredContent } = await bash("mkdir new")
  // A shell call tells of the approval in its error output, whereas the file tools have a field of
  // their own for it.
  expect(structuredContent?.["stderr"]).toContain("authorized `/local-mount/new` for this chat")
  verdict = { type: "approved_once", ...approved }
  const file = { file_path: "/local-mount/b.txt", content: "b" }
  const written = await filesLayer.call("file_system.write_file", file)
  expect(written.structuredContent?.["approval_note"]).toContain("this once")
})

it("asks for protected files, and reads them once they are approved", async () => {
  writeFileSync(join(folder, ".env"), "KEY=1\n")
  const readFile = () =>
    filesLayer.call("file_system.read_file", { file_path: "/local-mount/.env" })
  const refused = await readFile()
  expect(refused).toMatchObject({
    isError: true,
    structuredContent: { code: "read_awaiting_approval" }
  })
  // The refusal may name the file, but must not give away its content.
  expect(JSON.stringify(refused)).not.toContain("KEY")
  // The transport takes paths of the disk, while the tools speak of the same file below
  // `/local-mount`.
  filesLayer.transport.setApprovedProtectedFiles([join(folder, ".env")])
  const { structuredContent } = await readFile()
  expect(structuredContent).toMatchObject({
    content: "KEY=1\n",
    approval_note: expect.stringContaining("protected")
  })
  // The shell names what it was kept from, and no path of the disk.
  writeFileSync(join(folder, "id_rsa"), "secret")
  // Points out of the shared folder, so the last command tries to reach the protected file by
  // leaving the folder and coming back in.
  symlinkSync(root, join(folder, "up"))
  const shell = await bash("cat id_rsa; ls /; ls ..; ls -l; readlink -f up; cat up/shared/id_rsa")
  expect(JSON.stringify(shell)).not.toContain("secret")
  expect(JSON.stringify(shell)).not.toContain(root)
  // Whoever guesses it learns nothing from the answer.
  const guess = await filesLayer.call("file_system.read_file", { file_path: folder })
  // The path in the message is the one that was asked for, so it confirms nothing about the disk.
  expect(guess.content[0]!.text).toBe(`Path is outside /local-mount: ${JSON.stringify(folder)}`)
})

it("replaces and removes nothing that the same commands were refused", async () => {
  writeFileSync(join(folder, ".env"), "KEY=1\n")
  // Each command goes on after a refused read. In the first, `t` would stay empty and then replace
  // `.env`, whose content would be lost.
  for (const command of [
    "sort .env > t; mv t .env",
    "grep -v KEY .env; rm .env plan.md",
    "cp .env plan.md .; mv .env old; rm .env",
    "mv .env /tmp/old; mv plan.md .env; mv /tmp/old plan.md"
  ]) {
    const result = await bash(command)
    expect(result).toMatchObject({ isError: true, structuredContent: { code: "changes_refused" } })
    expect(result.content[0]!.text).toContain("`/local-mount/.env`")
  }
  // The refusal covers the whole call, so `plan.md` stays as well, though nothing protects it.
  expect([readdirSync(folder), read(".env")]).toEqual([[".env", "plan.md"], "KEY=1\n"])
  // The same danger with an ordinary file: the shell creates `t` before the command runs, so one
  // that yields no output leaves an empty file to move over the plan. In the last case the archive
  // that should keep the plan is missing.
  for (const [command, why] of [
    ["python3 tidy.py < plan.md > t; mv t plan.md", "leave nothing of"],
    ["sort --parallel=4 plan.md > t; mv t plan.md", "leave nothing of"],
    ["zip plans.zip plan.md; rm plan.md", "would remove"]
  ] as const) {
    expect((await bash(command)).content[0]!.text).toContain(`${why} \`/local-mount/plan.md\``)
  }
  // A plain removal depends on no refused read, and goes through.
  await bash("rm .env")
  expect(readdirSync(folder)).toEqual(["plan.md"])
})

it("tells nothing of what may not be read, and changes it all the same when the user agrees", async () => {
  await filesLayer.close()
  writeFileSync(join(root, "other.txt"), "1234")
  // The whole root is mounted here, but reading is allowed only in the shared folder within it.
  const inputs = { authorizedFolders: [folder] }
  filesLayer = await openFilesLayer({ folder: root, undoFolder, worker, host: { inputs } })
  const { structuredContent } = await bash(
    "cd shared && stat -c %s plan.md; stat ../other.txt; ls -l ../other.txt; test -s ../other.txt || touch -r ../other.txt plan.md"
  )
  // The plan has 4 + 4 + 6 = 14 bytes. No size of `other.txt` may show up beside it.
  expect(structuredContent).toMatchObject({
    stdout: "14\n",
    stderr: expect.stringContaining("reads only in `/local-mount/shared`")
  })
  // Both commands write outside the folder that may be read, one over an existing file and one to
  // a new place.
  await bash("echo new > other.txt; cp shared/plan.md .")
  // The undo folder shows up in the listing because it lies in the root, which is the mounted
  // folder in this test.
  expect([readFileSync(join(root, "other.txt"), "utf8"), readdirSync(root)]).toEqual([
    "new\n",
    ["other.txt", "plan.md", "shared", "undo"]
  ])
})

it("changes nothing that somebody has saved while the user was asked", async () => {
  const held = Promise.withResolvers<void>()
  await filesLayer.close()
  filesLayer = await openFilesLayer({
    folder,
    undoFolder,
    worker,
    async rule() {
      // Saves the file while the question is still open, after the call has already read it for
      // its own change.
      writeFileSync(join(folder, "plan.md"), "theirs")
      held.resolve()
      return { type: "apply" }
    }
  })
  const result = await bash("echo ours >> plan.md; echo new > new.txt")
  await held.promise
  expect(result).toMatchObject({ isError: true, structuredContent: { code: "changes_conflict" } })
  expect(result.content[0]!.text).toContain("`/local-mount/plan.md`")
  // The conflict concerns the plan alone, but `new.txt` isn't made either: a call's changes come
  // together or not at all.
  expect([readdirSync(folder), read("plan.md")]).toEqual([["plan.md"], "theirs"])
})

it("takes back what stands already of a call that is cancelled", async () => {
  verdict = { type: "approved_for_chat", ...approved }
  // The changes are made, and the call still waits for the folders.
  addedFolders = new Promise(() => {})
  const cancelling = new AbortController()
  const call = bash("mv plan.md new.md; echo more >> new.md", { signal: cancelling.signal })
  // The record in the undo folder shows that applying has begun, so that the abort has something
  // to take back.
  await vi.waitFor(
    () =>
      expect(readdirSync(undoFolder, { recursive: true })).toContainEqual(
        expect.stringMatching(/change-set\.json$/)
      ),
    10_000
  )
  cancelling.abort()
  await expect(call).rejects.toThrow()
  // The client's promise rejects at the abort and says nothing about the disk. The folder is
  // looked at once the undo record is gone.
  await vi.waitFor(() => expect(readdirSync(undoFolder)).toEqual([]), 10_000)
  expect([readdirSync(folder), read("plan.md")]).toEqual([["plan.md"], "one\ntwo\nthree\n"])
})

it("stops a call that is cancelled, and goes on with the next", async () => {
  const cancelling = new AbortController()
  const call = bash("while true; do cat plan.md > /dev/null; done", { signal: cancelling.signal })
  // The loop would never end by itself. The delay gives the call time to get going before it is
  // cancelled.
  setTimeout(() => cancelling.abort(), 100)
  await expect(call).rejects.toThrow()
  // The files layer wasn't reopened, so this shows that the cancelled loop no longer holds it up.
  expect((await bash("echo here")).structuredContent).toMatchObject({ stdout: "here\n" })
})

it("copies the service's files into the folder, and moves others to the Trash", async () => {
  const [kept, moved] = ["/home/user/kept.txt", "/home/user/moved.txt"]
  // Maps paths of the service's files to their addresses. The download callback above returns the
  // address as the content, so "2" does as well as a real one.
  const meta = { "oska/downloads": { [kept]: "https://files.example/1", [moved]: "2" } }
  const copied = await bash(`cp ${kept} .; mv ${moved} .`, { meta })
  // The moved file's source isn't on this disk, so the answer names it for the service to remove.
  // The copied one isn't named.
  expect(copied["_meta"]).toMatchObject({ "oska/removedSources": [moved] })
  expect([read("kept.txt"), read("moved.txt")]).toEqual(["https://files.example/1", "2"])

  expect((await bash("trash plan.md")).structuredContent).toMatchObject({ stderr: "" })
  // The plan has left the folder, and the next check finds its content under the fixed name that
  // stands for the Trash.
  expect(readdirSync(folder).toSorted()).toEqual(["kept.txt", "moved.txt"])
  expect(readFileSync(join(root, "trashed"), "utf8")).toContain("two")
})

it("ends a command that takes too long, and keeps none of its changes", async () => {
  // The file is written well before the limit of 1 second strikes during the sleep. That it is
  // missing afterwards shows that changes wait for the command to end.
  const result = await filesLayer.call("bash", {
    command: "echo new > new.txt; sleep 60",
    timeout_seconds: 1
  })
  expect(result).toMatchObject({ isError: true, structuredContent: { code: "timed_out" } })
  expect(readdirSync(folder)).toEqual(["plan.md"])
})
