/*
 * Checks what is let through between this machine and the service, and the comparison of files.
 * The tables give the transfer functions a call with its `_meta` and look at the targets they read
 * from it. Only the last test needs real files, because links and reads by chunk belong to the
 * disk: they lie in a temporary folder, made before all tests and removed after them.
 */
import { mkdtemp, realpath, rm, symlink, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, beforeAll, expect, it } from "vitest"
import { FILES_LAYER_TOOL_NAMES } from "#shared/desktop/files-layer/fileTools.ts"
import { CALL_DIAGNOSTICS_META_KEY, withCallDiagnostics } from "./callDiagnostics.ts"
import { holdsBytesOf } from "./holdsBytesOf.ts"
import { readDownloadTargets, readUploadTarget, TRANSFER_META_KEYS } from "./transferNeed.ts"

const { bash, readFile } = FILES_LAYER_TOOL_NAMES
const url = "https://files.example/a"

// 1001 files are one more than COPY_LIMITS allows. A single folder under the mount is enough to
// refuse the whole call, although its file would be fine.
it.each([
  { when: "the call brings nothing", meta: {}, targets: { status: "none" } },
  { when: "the tool copies nothing", name: readFile, downloads: {}, targets: { status: "none" } },
  {
    when: "all paths are of the service's machine",
    downloads: { "/home/b": url, "/home/a": url },
    directories: ["/home"],
    targets: {
      status: "ok",
      files: [
        { path: "/home/b", url },
        { path: "/home/a", url }
      ],
      directories: ["/home"]
    }
  },
  {
    when: "a folder lies under the mount",
    downloads: { "/home/a": url },
    directories: ["/local-mount/a"],
    targets: { status: "refused" }
  },
  { when: "a path climbs", downloads: { "/home/../a": url }, targets: { status: "refused" } },
  { when: "an address is none", downloads: { "/home/a": 1 }, targets: { status: "refused" } },
  {
    when: "there are too many files",
    downloads: Object.fromEntries(Array.from({ length: 1001 }, (_, at) => [`/${at}`, url])),
    targets: { status: "refused" }
  }
])(
  "downloads are $targets.status when $when",
  ({ name = bash, downloads, directories, targets }) => {
    // Keys without a value are left out altogether. The reader asks whether the downloads key is
    // there, so one set to undefined would give "refused" instead of "none".
    const meta = {
      ...(downloads && { [TRANSFER_META_KEYS.downloads]: downloads }),
      ...(directories && { [TRANSFER_META_KEYS.directories]: directories })
    }
    expect(readDownloadTargets({ name, arguments: {}, meta })).toEqual(targets)
  }
)

it.each([
  { path: "/local-mount/Scan.PDF", isSent: true },
  { path: "/local-mount/notes.txt", isSent: false }
])("sends $path to be read by the service: $isSent", ({ path, isSent }) => {
  const meta = { [TRANSFER_META_KEYS.upload]: { url, headers: { a: "b" } } }
  const target = readUploadTarget({ name: readFile, arguments: { file_path: path }, meta })
  // The ending is compared in small letters, so ".PDF" counts. For the text file the result is
  // null even though the service has named an address.
  expect(target).toEqual(isSent ? { url, headers: { a: "b" }, maxBytes: expect.any(Number) } : null)
})

it("adds what is known of a call, and lets nothing else out", () => {
  const wider = { applyMs: 2, path: "/home/me/secret" }
  const result = {
    content: [],
    _meta: { other: 1, [CALL_DIAGNOSTICS_META_KEY]: { applyMs: 1, decisionMs: 5, key: "odd" } }
  }
  // The new applyMs replaces the old one, and decisionMs stays. Names that aren't on the list go
  // from both sides, "key" as well as "path", while the rest of `_meta` is kept.
  expect(withCallDiagnostics(result, wider)).toEqual({
    content: [],
    _meta: { other: 1, [CALL_DIAGNOSTICS_META_KEY]: { applyMs: 2, decisionMs: 5 } }
  })
})

let folder = ""
beforeAll(async () => {
  // The system's temporary directory may itself be reached through a link, as on macOS. Resolving
  // it leaves the link made below as the only one in play.
  folder = await realpath(await mkdtemp(join(tmpdir(), "oska-transfers-")))
})
afterAll(() => rm(folder, { recursive: true }))

it("compares files of several chunks, and follows no link", async () => {
  // With chunks of 1,048,576 bytes this takes three reads, and the beginning of 1,200,000 bytes
  // takes two.
  const long = Buffer.alloc(2_500_000, "some text ")
  const contents = { empty: "", long, beginning: long.subarray(0, 1_200_000), other: "x" }
  for (const [name, bytes] of Object.entries(contents)) await writeFile(join(folder, name), bytes)
  await symlink("long", join(folder, "link"))
  const compare = (path: string, other: string, isWhole: boolean) =>
    holdsBytesOf(join(folder, path), join(folder, other), isWhole)

  expect(await compare("beginning", "long", false)).toBe(true)
  expect(await compare("beginning", "long", true)).toBe(false)
  // The first chunks are equal. In the second, the shorter file has only 151,424 bytes left, so
  // the comparison fails there.
  expect(await compare("long", "beginning", false)).toBe(false)
  expect(await compare("long", "long", true)).toBe(true)
  expect(await compare("other", "long", false)).toBe(false)
  expect(await compare("empty", "long", false)).toBe(true)
  // The link leads to the very file it is compared with, so following it would give true.
  await expect(compare("link", "long", true)).rejects.toMatchObject({ code: "ELOOP" })
})
