/*
 * Runs the store against a real database in a temporary folder, to check that clearing it takes
 * the text off the disk and that the store works again afterwards.
 */
import { it } from "@effect/vitest"
import { Effect } from "effect"
import { mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, expect } from "vitest"
import { Sqlite } from "../../base/storage/index.ts"
import { makeStoredQueries } from "./StoredQueries.ts"

const folder = mkdtempSync(join(tmpdir(), "stored-queries-"))
afterAll(() => rmSync(folder, { recursive: true }))

/**
 * Reads every file in the folder, so text in a file beside the database is found as well. With
 * latin1 each byte becomes one character, so binary content cannot fail to decode.
 */
const onDisk = (): string =>
  readdirSync(folder)
    .map((name) => readFileSync(join(folder, name), "latin1"))
    .join("")

it.effect("leaves no text of an account on the disk, and goes on for the next", () =>
  Effect.gen(function* () {
    const { read, write, clear } = yield* makeStoredQueries("queries")
    const query = { path: "chat.byId", type: "query", input: "1", updatedAt: 1 } as const
    yield* write([{ ...query, data: "Ann's secret" }])
    expect(onDisk()).toContain("Ann's secret")
    yield* clear
    expect(onDisk()).not.toContain("Ann's secret")
    expect(yield* read(query)).toBeNull()
    // Needs clear to have forgotten the opened database: this write opens a new one and creates
    // the table again.
    yield* write([{ ...query, data: "Ben's" }])
    expect(yield* read(query)).toMatchObject({ data: "Ben's" })
  }).pipe(Effect.provide(Sqlite.layer(folder)))
)
