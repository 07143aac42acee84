/*
 * Checks the clipboard against the real temporary folder: file names, the shared folder, access
 * modes, removal, recovery after a clearing, and refusal of pictures before anything is written.
 */
import { readFile, rm, stat } from "node:fs/promises"
import { basename, dirname } from "node:path"
import { expect, it } from "vitest"
import { MAX_CLIPBOARD_IMAGE_BYTES } from "#shared/desktop/modules/index.ts"
import { getClipboardRoot, makeTerminalClipboard } from "./makeTerminalClipboard.ts"

const picture = new Uint8Array([1, 2, 3])

it("keeps pictures where nobody else can read them, until it ends", async () => {
  const clipboard = makeTerminalClipboard()
  const [first, second] = await Promise.all([
    clipboard.write(picture, "image/png"),
    clipboard.write(picture, "image/jpeg")
  ])
  expect(basename(first)).toMatch(/^paste-[\da-f-]{36}\.png$/)
  const folder = dirname(first)
  // Both writes start together and still share one session folder, because the promise of the
  // folder is stored before it settles.
  expect([dirname(second), dirname(folder)]).toEqual([folder, await getClipboardRoot()])
  const modes = await Promise.all([first, folder, dirname(folder)].map((path) => stat(path)))
  // The mask drops the file type bits and leaves the permissions.
  expect(modes.map(({ mode }) => mode & 0o777)).toEqual([0o600, 0o700, 0o700])
  await clipboard[Symbol.asyncDispose]()
  await expect(stat(folder)).rejects.toThrow("ENOENT")
})

it("goes on after the system has cleared its temporary folders", async () => {
  const clipboard = makeTerminalClipboard()
  await clipboard.write(picture, "image/png")
  await rm(await getClipboardRoot(), { recursive: true })
  // The write fails with ENOENT, then making a session folder fails in the old root, so both
  // folders are made anew before the second try.
  const path = await clipboard.write(picture, "image/png")
  expect(new Uint8Array(await readFile(path))).toEqual(picture)
  await clipboard[Symbol.asyncDispose]()
})

it.each([
  { of: "too large", length: MAX_CLIPBOARD_IMAGE_BYTES + 1, mime: "image/png" },
  { of: "an unknown type", length: 1, mime: "text/html" }
])("refuses a picture that is $of", async ({ of, length, mime }) => {
  const written = makeTerminalClipboard().write(new Uint8Array(length), mime)
  await expect(written).rejects.toThrow(of)
})
