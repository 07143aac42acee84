/*
 * Checks how a dictation history is pruned and what it brings back from disk. The pruning case
 * calls a pure function on entries made in memory. The other cases run `DictationHistory` on a
 * fresh temporary folder, so a second instance opened there knows only what the first one left in
 * files. Every history is closed at the end of its case, before the folder goes.
 */
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { DictationEntry } from "./DictationEntry.ts"
import { DictationHistory } from "./DictationHistory.ts"
import { FAILED_AUDIO_TTL_MS, MAX_ENTRIES, pruneEntries } from "./pruneEntries.ts"

const ids = [
  "11111111-1111-4111-8111-111111111111",
  "22222222-2222-4222-8222-222222222222",
  "33333333-3333-4333-8333-333333333333"
] as const
const [first, second, third] = ids

/**
 * Created exactly one `FAILED_AUDIO_TTL_MS` after zero. With that same number as the present, such
 * an entry has age 0, and one with `createdAtMs: 0` has just reached the limit.
 */
const anEntry = (id: string, known: Partial<DictationEntry> = {}): DictationEntry => ({
  id,
  createdAtMs: FAILED_AUDIO_TTL_MS,
  durationMs: 4000,
  text: "Dear Ada",
  ...known
})

it("drops sound by its age, and texts by their number alone", () => {
  const entries = [
    anEntry("late sound", { text: null }),
    anEntry("old sound", { text: null, createdAtMs: 0 }),
    anEntry("old text", { createdAtMs: 0 })
  ]
  // "old sound" is exactly as old as the limit and goes, since only a smaller age is kept. "old
  // text" is no younger, but its age isn't looked at.
  expect(pruneEntries(entries, FAILED_AUDIO_TTL_MS)).toEqual({
    kept: [entries[0], entries[2]],
    dropped: ["old sound"]
  })
  // 22 texts and one late sound: "0" to "19" stay, "20" and "21" go. The sound takes no place
  // among the texts, so 21 entries are kept.
  const many = Array.from({ length: MAX_ENTRIES + 2 }, (_, index) => anEntry(String(index)))
  const { kept, dropped } = pruneEntries([...many, entries[0]!], FAILED_AUDIO_TTL_MS)
  expect([kept.length, dropped]).toEqual([MAX_ENTRIES + 1, ["20", "21"]])
})

let folder: string
beforeEach(() => void (folder = mkdtempSync(join(tmpdir(), "dictations-"))))
afterEach(() => rmSync(folder, { recursive: true, maxRetries: 5 }))

const open = () => new DictationHistory(folder, () => {})
const clips = () => readdirSync(folder).filter((name) => name.endsWith(".webm"))
const text = (bytes: Uint8Array) => Buffer.from(bytes).toString()

it("has sound again that a crash has cut off, and forgets it once it is a text", async () => {
  const crashed = open()
  crashed.begin(first)
  await crashed.append(first, 0, Buffer.from("one "))
  await crashed.append(first, 1, Buffer.from("two "))
  // The overlay did not hear that it had arrived.
  await crashed.append(first, 1, Buffer.from("two "))
  expect(crashed.getUnsafe()).toEqual([])
  crashed.close()
  // Nobody had the time to note this one.
  writeFileSync(join(folder, `${second}.webm`), "three")

  const history = open()
  // Compared as sets, because the order of the two isn't what matters here.
  expect(new Set(history.getUnsafe().map(({ id }) => id))).toEqual(new Set([first, second]))
  expect(text((await history.resume(first)).bytes)).toBe("one two ")
  expect(text((await history.resume(second)).bytes)).toBe("three")
  await history.keepText(first, "One, two.")
  history.discard(second)
  // `discard` isn't awaited, so the folder is polled until both clips are gone.
  await vi.waitFor(() => expect(clips()).toEqual([]))
  history.close()
  const later = open()
  expect(later.getUnsafe().map((entry) => entry.text)).toEqual(["One, two."])
  later.close()
})

it("keeps sound in memory that the disk doesn't take", async () => {
  const history = open()
  const place = join(folder, `${third}.webm`)
  history.begin(third)
  // A folder of this name stands in for a full disk.
  mkdirSync(place)
  await history.append(third, 0, Buffer.from("one "))
  rmSync(place, { recursive: true })
  // The place is free again. The file must now get the first part too, not only this one.
  await history.append(third, 1, Buffer.from("two"))
  history.end(third, 2000)
  expect(await history.resume(third)).toMatchObject({ durationMs: 2000 })
  await vi.waitFor(() => expect(readFileSync(place, "utf8")).toBe("one two"))
  history.close()
})

it("says when there is nothing to try again, and starts with a damaged file", async () => {
  // Not valid JSON. Opening must still succeed, and leave a file with "damaged" in its name.
  writeFileSync(join(folder, "history.json"), "{")
  const history = open()
  await expect(history.resume(first)).rejects.toMatchObject({ reason: "audio_missing" })
  expect(readdirSync(folder).join()).toContain("damaged")
  history.close()
})
