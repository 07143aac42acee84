/*
 * Captures the entries of a small object that plays the disk, alters the object, and checks which
 * path the second look names.
 */
import { expect, it } from "vitest"
import { captureChangeIdentities, type EntryIdentity } from "./captureChangeIdentities.ts"

/**
 * A link with the same ino still counts as another entry, which the case of "/notes" relies on.
 */
const anEntry = (ino: bigint, isSymbolicLink = false): EntryIdentity => ({
  dev: 1n,
  ino,
  isSymbolicLink
})

it.each([
  { when: "nothing changed", since: {}, changed: null },
  {
    when: "the new file stands there by now",
    since: { "/notes/new.txt": anEntry(9n) },
    changed: null
  },
  {
    when: "a folder on the way became a link",
    since: { "/notes": anEntry(1n, true) },
    changed: "/notes"
  },
  {
    when: "the file was replaced",
    since: { "/notes/a.txt": anEntry(8n) },
    changed: "/notes/a.txt"
  },
  { when: "the file is gone", since: { "/notes/a.txt": null }, changed: "/notes/a.txt" }
])("when $when, it tells $changed", async ({ since, changed }) => {
  const disk: Record<string, EntryIdentity | null> = {
    "/notes": anEntry(1n),
    "/notes/a.txt": anEntry(2n)
  }
  // Reads the object at each call, so the second look sees what Object.assign has changed below.
  const folder = { lstat: async (path: string) => disk[path] ?? null }
  // The new file isn't there yet and is captured as null. Such paths are skipped later, so its
  // appearance is no change.
  const findChanged = await captureChangeIdentities(folder, {
    entries: [
      { type: "file_created", path: "/local-mount/notes/new.txt", size: 0, mode: 0o600 },
      { type: "file_modified", path: "/local-mount/notes/a.txt", size: 3 }
    ]
  })
  Object.assign(disk, since)
  expect(await findChanged()).toBe(changed === null ? null : `/local-mount${changed}`)
})
