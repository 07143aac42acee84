/*
 * Calls the three file tools on a real temporary folder through a real session, and checks both
 * their structured results and the bytes left on disk. Each test gets its own folder and session,
 * while the host is a shared stub that applies every change set and records uploads in an array.
 */
import { mkdir, mkdtemp, readFile, realpath, rm, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import {
  FILES_LAYER_TOOL_NAMES,
  type FilesLayerToolName
} from "#shared/desktop/files-layer/fileTools.ts"
import { createFolderSession, type FolderSession } from "../calls/FolderSession.ts"
import type { HostRequests } from "../calls/HostRequests.ts"
import type { ToolCall } from "../calls/ToolCall.ts"
import { TRANSFER_META_KEYS } from "../transfers/transferNeed.ts"
import { editFolderFile, readFolderFile, writeFolderFile } from "./fileTools.ts"

const { edit, readFile: read, writeFile: write } = FILES_LAYER_TOOL_NAMES

let folder = ""
let session: FolderSession
/**
 * Not emptied between tests, so the exact comparison below holds only while a single test uploads.
 */
const sent: Uint8Array[] = []

/** A user who allows everything. */
const host: HostRequests = {
  ruleOnChangeSet: async () => ({ type: "apply" }),
  ruleOnProtectedReads: async () => ({ type: "undecided" }),
  upload: async ({ bytes }) => {
    sent.push(bytes)
    return "completed"
  },
  moveToTrash: async () => "refused",
  download: async () => ({ outcome: "refused", files: [] }),
  reportChangeSet: vi.fn(),
  foldersAddedAfter: async () => []
}

beforeEach(async () => {
  // The system's temporary directory can itself be a link, as on macOS; realpath gives the session
  // the folder's real place.
  folder = await realpath(await mkdtemp(join(tmpdir(), "oska-file-tools-")))
  session = await createFolderSession({
    folderPath: folder,
    approvedProtectedFiles: [],
    authorizedFolders: [folder],
    host
  })
})
afterEach(async () => {
  // The session is closed first, while its folder still exists.
  await session.close()
  await rm(folder, { recursive: true })
})

function call(toolName: FilesLayerToolName, meta = {}): ToolCall {
  return { session, toolName, signal: new AbortController().signal, request: { id: 1, meta } }
}

it("reads, edits and writes files of the disk, each in its own encoding", async () => {
  // The mark at the start and two lines of five characters make 11 code units, so 22 bytes, the
  // size that is expected below.
  const bytes = Buffer.from("\ufeffone\r\ntwo\r\n", "utf16le")
  await writeFile(join(folder, "notes.txt"), bytes)
  await mkdir(join(folder, "Plans"))
  const file_path = "/local-mount/./notes.txt"

  // "Plans/" comes before "notes.txt" because capitals sort before small letters.
  expect(await readFolderFile(call(read), { file_path: "/local-mount" })).toMatchObject({
    structuredContent: { content: "Plans/\nnotes.txt\n" }
  })
  expect(await readFolderFile(call(read), { file_path, offset: 1 })).toMatchObject({
    structuredContent: { path: "/local-mount/notes.txt", content: "two\r\n", file_size_bytes: 22 }
  })
  // The "\n" in the new text has to arrive on disk as "\r\n", and the byte order mark has to
  // survive.
  await editFolderFile(call(edit), { file_path, old_string: "two", new_string: "2\n3" })
  expect(await readFile(join(folder, "notes.txt"), "utf16le")).toBe("\ufeffone\r\n2\r\n3\r\n")

  const newPath = "/local-mount/Plans/next/week.md"
  expect(
    await writeFolderFile(call(write), { file_path: newPath, content: "rest\n" })
  ).toMatchObject({
    structuredContent: { path: newPath, bytes_written: 5, file_existed: false }
  })
  expect(await readFile(join(folder, "Plans/next/week.md"), "utf8")).toBe("rest\n")
})

it("gives a scan to the service, when that can read it", async () => {
  await writeFile(join(folder, "scan.pdf"), "%PDF\0")
  const file_path = "/local-mount/scan.pdf"
  // Only a request with this entry in its meta offers an upload. The same read without it is
  // refused at the end of the test.
  const meta = { [TRANSFER_META_KEYS.upload]: { url: "https://files.example/1" } }
  expect(await readFolderFile(call(read, meta), { file_path })).toMatchObject({
    structuredContent: { path: file_path, was_sent: true }
  })
  expect(Buffer.concat(sent).toString()).toBe("%PDF\0")
  await expect(readFolderFile(call(read), { file_path })).rejects.toThrow("is a binary file")
})

it("stays in the folders that are shared", async () => {
  const outside = readFolderFile(call(read), { file_path: "/etc/passwd" })
  // The message repeats the path as it was requested.
  await expect(outside).rejects.toThrow('Path is outside /local-mount: "/etc/passwd"')
})
