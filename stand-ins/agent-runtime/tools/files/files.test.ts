/*
 * Tries the file tools through `useTool` on real folders, with a `RecordedTurn` that keeps the
 * steps, the questions and the transcript. What a test checks is mostly the file on disk together
 * with what the turn has recorded. Tools that are to know of each other's reads must share one
 * `SeenFiles`, so each context holds its own and the tests pass that context on from call to call.
 */
import { chmodSync, readFileSync, statSync, symlinkSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect, it } from "vitest"
import { makeFolder } from "../../fixtures/makeFolder.ts"
import { RecordedTurn } from "../../fixtures/RecordedTurn.ts"
import type { Tool } from "../Tool.ts"
import { useTool } from "../useTool.ts"
import { editFile } from "./editFile.ts"
import { readFile } from "./readFile.ts"
import { SeenFiles } from "./SeenFiles.ts"
import { writeFile } from "./writeFile.ts"

/** An agent in a folder that may change anything there. */
function workIn(folder: string) {
  const turn = new RecordedTurn(folder, "", { approvalPolicy: "auto" })
  const context = { turn: turn.host, seenFiles: new SeenFiles(), hooks: [] }
  return {
    turn,
    // Each call goes through the same context, so a file read by one call counts as seen in the
    // next.
    use: <Input extends object, Value>(tool: Tool<Input, Value>, input: Input) =>
      useTool(tool, input, context)
  }
}

it("changes a file as it was read, and tells where", async () => {
  // A byte order mark, Windows line ends and the mode set below are what a careless rewrite would
  // lose.
  const folder = makeFolder({ "a.sh": "\uFEFFone\r\ntwo\r\nthree\r\n" })
  const filePath = join(folder, "a.sh")
  chmodSync(filePath, 0o755)
  const { turn, use } = workIn(folder)
  // Offset 1 is the second line, hence `startLine: 2` below. Though one line is asked for, the
  // whole file counts as seen, so the edit may touch lines one and three.
  await use(readFile, { filePath, offset: 1, limit: 1 })
  await use(editFile, {
    filePath,
    changes: [
      { oldString: "one", newString: "one\r\nand a half" },
      { oldString: "three", newString: "3" }
    ]
  })
  expect(readFileSync(filePath, "utf8")).toBe("\uFEFFone\r\nand a half\r\ntwo\r\n3\r\n")
  expect(statSync(filePath).mode & 0o777).toBe(0o755)
  expect(turn.steps.map(({ state }) => state.output)).toEqual([
    { filePath, numLines: 1, startLine: 2 },
    {
      occurrences: [
        { startLine: 1, oldText: "one", newText: "one\r\nand a half" },
        { startLine: 4, oldText: "three", newText: "3" }
      ]
    }
  ])
})

it("says of a new file that it is new, and of an old one what stood there", async () => {
  const folder = makeFolder({ "old.txt": "before" })
  const { turn, use } = workIn(folder)
  await use(readFile, { filePath: "old.txt" })
  await use(writeFile, { filePath: "old.txt", content: "after" })
  // Neither the folder nor the file exists yet. The path resolves by way of the nearest parent
  // that does, and the folder is made when the file is written.
  await use(writeFile, { filePath: "deep/new.txt", content: "new" })
  // The first step is the read, which is of no interest here.
  expect(turn.steps.slice(1).map(({ state }) => state.output)).toEqual([
    { fileExisted: true, previousContent: "before" },
    { fileExisted: false, previousContent: null }
  ])
  expect(readFileSync(join(folder, "deep/new.txt"), "utf8")).toBe("new")
})

it("never writes over what somebody else has written", async () => {
  const folder = makeFolder({ "a.txt": "one", "b.txt": "one" })
  const changes = [{ oldString: "one", newString: "1" }]
  const { turn, use } = workIn(folder)
  const asking = new RecordedTurn(folder, "", {
    // While the question stands there, the user goes on typing.
    answer() {
      // This runs after the edit was prepared and before it is carried out, so the first check
      // passes and the second one, in `run`, has to notice the new text.
      writeFileSync(join(folder, "b.txt"), "one two")
      return { type: "approval", decision: { type: "approve" } }
    }
  })
  const seenFiles = new SeenFiles()
  const context = { turn: asking.host, seenFiles, hooks: [] }

  // `use` has a `SeenFiles` of its own in which nothing was read, so this edit fails before any
  // question.
  expect((await use(editFile, { filePath: "a.txt", changes })).failure).toMatch("Read")
  await useTool(readFile, { filePath: "b.txt" }, context)
  expect((await useTool(editFile, { filePath: "b.txt", changes }, context)).failure).toMatch(
    "has changed"
  )
  expect(readFileSync(join(folder, "b.txt"), "utf8")).toBe("one two")
  // The edit of `b.txt` went through the other turn, so this one has recorded a single failure.
  expect(turn.transcript).toEqual(["edit_file failed"])
})

// The empty text needs a case of its own, as `indexOf` finds it at 0 in whatever file there is.
it.each([
  { what: "a text that is there twice", changes: [{ oldString: "a", newString: "b" }] },
  { what: "a text that is not there", changes: [{ oldString: "c", newString: "b" }] },
  { what: "no text", changes: [{ oldString: "", newString: "b" }] }
])("does not guess where to replace $what, and asks nobody for it", async ({ changes }) => {
  const folder = makeFolder({ "a.txt": "a a" })
  const turn = new RecordedTurn(folder, "")
  const context = { turn: turn.host, seenFiles: new SeenFiles(), hooks: [] }
  await useTool(readFile, { filePath: "a.txt" }, context)
  expect((await useTool(editFile, { filePath: "a.txt", changes }, context)).failure).toBeDefined()
  // The changes are tried out while the edit is prepared, so it fails before there is anything to
  // ask.
  expect(turn.asks).toEqual([])
  expect(readFileSync(join(folder, "a.txt"), "utf8")).toBe("a a")
})

it("reads nothing that is no text, or has no end", async () => {
  const folder = makeFolder()
  // The byte 0xff occurs nowhere in UTF-8, so the strict decoder refuses it.
  writeFileSync(join(folder, "picture"), Buffer.from([0xff, 0xd8, 0xff]))
  const { use } = workIn(folder)
  expect((await use(readFile, { filePath: "picture" })).failure).toMatch("no text file")
  // A device is no regular file and is turned away by its kind, before a read that would not end.
  expect((await use(readFile, { filePath: "/dev/zero" })).failure).toMatch("no file")
})

it("asks before it leaves the folder, by a link too", async () => {
  const folder = makeFolder({ "../secret/key": "secret" })
  symlinkSync("../secret", join(folder, "inside"))
  const { turn, use } = workIn(folder)
  await use(writeFile, { filePath: "inside/new.txt", content: "x" })
  // The question names the folder that the link leads to, not `inside`. `new.txt` does not exist,
  // so its parent is resolved and the name is put back on.
  expect(turn.asks.map(({ detail }) => "grantScopes" in detail && detail.grantScopes)).toEqual([
    {
      approve_for_session: [{ kind: "paths_under", subject: join(folder, "../secret") }],
      approve_permanently: [{ kind: "paths_under", subject: join(folder, "../secret") }]
    }
  ])
})
