/*
 * Runs the Sqlite service against real files in temporary folders and, where both must behave
 * alike, in memory. Each call of Sqlite.layer gives a new layer, whose databases are closed once
 * the effect it is provided to ends. Providing it twice for one folder therefore plays two runs of
 * the app, which is how the second group checks what a later start makes of the files it finds.
 */
import { it } from "@effect/vitest"
import { Effect, Exit, Layer } from "effect"
import { spawn } from "node:child_process"
import { once } from "node:events"
import { mkdtempSync, readdirSync, rmSync, truncateSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { DatabaseSync } from "node:sqlite"
import { afterAll, describe, expect } from "vitest"
import { Sqlite } from "./Sqlite.ts"

const folders: string[] = []
/** Held, or the locks would go with the garbage. */
const locks: DatabaseSync[] = []
const newFolder = (): string => {
  const folder = mkdtempSync(join(tmpdir(), "sqlite-"))
  folders.push(folder)
  return folder
}
afterAll(() => {
  for (const folder of folders) rmSync(folder, { recursive: true })
})

/**
 * Can be repeated within one run, hence IF NOT EXISTS. The 3 matters below: a file marked 2 counts
 * as another version.
 */
const openNotes = Effect.gen(function* () {
  const notes = yield* (yield* Sqlite).open("notes", 3)
  yield* notes.exec("CREATE TABLE IF NOT EXISTS notes (id INTEGER PRIMARY KEY, text TEXT)")
  return notes
})
const add = "INSERT INTO notes (text) VALUES (?)"
const texts = "SELECT text FROM notes ORDER BY id"

// The layer over files is suspended, so that a folder is made when the layer is built and the
// tests share no rows.
describe.each([
  { kind: "files", layer: Layer.suspend(() => Sqlite.layer(newFolder())) },
  { kind: "memory", layer: Sqlite.memoryLayer }
])("databases in $kind", ({ layer }) => {
  it.effect("share the rows of one name until it is removed", () =>
    Effect.gen(function* () {
      const first = yield* openNotes
      const second = yield* openNotes
      expect(yield* first.run(add, ["one"])).toBe(1)
      expect(yield* second.all(texts)).toEqual([{ text: "one" }])
      expect(yield* second.run("UPDATE notes SET text = '' WHERE id = ?", [9])).toBe(0)
      yield* (yield* Sqlite).remove("notes")
      yield* (yield* Sqlite).remove("notes")
      // The wrapper outlives its database, which remove has closed, so its next query fails.
      expect((yield* Effect.flip(first.all(texts))).message).toMatch(/not open|finalized/)
      expect(yield* (yield* openNotes).all(texts)).toEqual([])
    }).pipe(Effect.provide(layer))
  )

  it.effect("keep all that a transaction wrote, or nothing", () =>
    Effect.gen(function* () {
      const notes = yield* openNotes
      // Only describes a transaction. It runs inside the body below, where SQLite refuses a second
      // BEGIN and the outer transaction rolls back.
      const nested = notes.transaction(Effect.void)
      const failures: Effect.Effect<unknown, unknown>[] = [
        Effect.fail("no"),
        Effect.interrupt,
        notes.run("nonsense"),
        nested
      ]
      for (const failure of failures) {
        const body = Effect.andThen(notes.run(add, ["lost"]), failure)
        expect(Exit.isFailure(yield* Effect.exit(notes.transaction(body)))).toBe(true)
      }
      // This BEGIN would be refused if a failure above had left its transaction open.
      expect(yield* notes.transaction(Effect.as(notes.run(add, ["kept"]), "result"))).toBe("result")
      expect(yield* notes.all(texts)).toEqual([{ text: "kept" }])
    }).pipe(Effect.provide(layer))
  )
})

const writeNotes = (folder: string, text = "old") =>
  Effect.flatMap(openNotes, (notes) => notes.run(add, [text])).pipe(
    Effect.provide(Sqlite.layer(folder))
  )

describe("a file from an earlier run", () => {
  it.effect("is used as it is", () =>
    Effect.gen(function* () {
      const folder = newFolder()
      yield* writeNotes(folder)
      const notes = Effect.flatMap(openNotes, (notes) => notes.all(texts))
      expect(yield* Effect.provide(notes, Sqlite.layer(folder))).toEqual([{ text: "old" }])
      // Closing the last connection removes the -wal and -shm files, and no .aside means that the
      // file was accepted.
      expect(readdirSync(folder)).toEqual(["notes.sqlite"])
    })
  )

  it.effect.each([
    { state: "no database", spoil: (path: string) => writeFileSync(path, "something else") },
    { state: "cut short", spoil: (path: string) => truncateSync(path, 8192) },
    {
      state: "of another version",
      spoil(path: string) {
        const database = new DatabaseSync(path)
        database.exec("PRAGMA user_version = 2")
        database.close()
      }
    },
    {
      state: "locked by another program",
      spoil(path: string) {
        const database = new DatabaseSync(path)
        // In WAL mode this blocks writers but not readers, so the checks pass and opening fails at
        // its own BEGIN IMMEDIATE, after waiting 1000 ms.
        database.exec("BEGIN IMMEDIATE")
        locks.push(database)
      }
    }
  ])("is set aside for a new one when it is $state", ({ spoil }) =>
    Effect.gen(function* () {
      const folder = newFolder()
      // Some 30,000 bytes of text, so that cutting the file to 8192 really loses pages.
      yield* writeNotes(folder, "old".repeat(10_000))
      spoil(join(folder, "notes.sqlite"))
      yield* writeNotes(folder, "new")
      const notes = Effect.flatMap(openNotes, (notes) => notes.all(texts))
      // A third run reads the row, which shows that it went to a file and not to the fallback in
      // memory.
      expect(yield* Effect.provide(notes, Sqlite.layer(folder))).toEqual([{ text: "new" }])
      expect(readdirSync(folder)).toContain("notes.sqlite.aside")
    })
  )

  it.effect("leaves the database in memory where no file can be written", () =>
    Effect.gen(function* () {
      // A plain file stands where the folder should be, so creating the folder fails on both
      // tries.
      const folder = join(newFolder(), "file")
      writeFileSync(folder, "in the way of the folder")
      expect(yield* writeNotes(folder)).toBe(1)
    })
  )

  it.effect(
    "holds whole transactions only after a kill in the middle of writing",
    () =>
      Effect.gen(function* () {
        const folder = newFolder()
        const script = join(import.meta.dirname, "fixtures/writeBatches.ts")
        const writer = yield* Effect.acquireRelease(
          Effect.sync(() => spawn(process.execPath, [script, folder])),
          (writer) => Effect.sync(() => writer.kill("SIGKILL"))
        )
        yield* Effect.promise(() => once(writer.stdout, "data"))
        writer.kill("SIGKILL")
        // The kill only sends a signal. A process that still holds the file could make it count as
        // locked and be set aside.
        yield* Effect.promise(() => once(writer, "exit"))
        const batches = yield* Effect.gen(function* () {
          const database = yield* (yield* Sqlite).open("batches")
          return yield* database.all("SELECT count(*) AS size FROM rows GROUP BY batch")
        }).pipe(Effect.provide(Sqlite.layer(folder)))
        expect(batches.length).toBeGreaterThan(0)
        // Sizes of 100, 100 and 37 would give a set of 100 and 37, so one torn batch is enough to
        // fail.
        expect(new Set(batches.map(({ size }) => size))).toEqual(new Set([100]))
      }),
    30_000
  )
})
