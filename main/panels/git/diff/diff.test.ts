/*
 * Checks both directions of work on a changed file: reading the two sides of its diff, and saving
 * an edited working side. The cases build real repositories with shell scripts, so git itself
 * decides what has changed. Reading goes through findRepository, readStatus and readDiff in that
 * order. Saving calls saveWorkingFile directly, with the digest of the text that the edit is said
 * to have started from.
 */
import { Effect } from "effect"
import { readFileSync, statSync } from "node:fs"
import { join } from "node:path"
import { describe, expect, it } from "vitest"
import { digestOf } from "../../file-contents/index.ts"
import { localChanges } from "../changes/localChanges.ts"
import { aRepository, testEnvironment } from "../fixtures/aRepository.ts"
import { makeGit } from "../makeGit.ts"
import { saveWorkingFile } from "../working-files/saveWorkingFile.ts"

const git = makeGit(async () => testEnvironment)

/** The diffs of all changes, after something may have happened to the files. */
const readDiffs = Effect.fnUntraced(function* (folder: string, meanwhile = () => {}) {
  const repository = (yield* git.findRepository(folder))!
  const status = yield* git.readStatus(repository)
  // Runs when the changes are already listed but no side has been read, so a test can pull a file
  // away in between.
  meanwhile()
  // Goes through the changes one after another and keeps their order, which the expected lists
  // rely on.
  return yield* Effect.forEach(localChanges(status), (change) => git.readDiff(repository, change))
})

const file = (text: string) => ({ mode: "100644", text })
const unavailable = (reason: string) => ({ _tag: "Unavailable", reason })
const commit = "git add -A; git commit -qm one"

describe("the two sides of a change", () => {
  // The lists hold one entry for each change, not for each file. A file committed as a, staged as
  // b and then edited to c gives two: a to b for the staged part, and b to c for the rest.
  it.each([
    {
      change: "staged and then changed again",
      script: `echo a > a; ${commit}; echo b > a; git add a; echo c > a`,
      diffs: [
        { before: file("a\n"), after: file("b\n") },
        { before: file("b\n"), after: file("c\n") }
      ]
    },
    {
      change: "a file that is new, one that is gone, and one that may run now",
      script: `echo a > a; echo c > c; ${commit}; rm a; echo b > b; chmod +x c`,
      diffs: [
        { before: file("a\n"), after: null },
        { before: file("c\n"), after: { mode: "100755", text: "c\n" } },
        { before: null, after: file("b\n") }
      ]
    },
    {
      change: "a link in the place of a file",
      script: `echo a > a; ${commit}; ln -sf /etc/passwd a`,
      diffs: [
        { before: file("a\n"), after: { mode: "120000", text: "/etc/passwd", readOnly: true } }
      ]
    },
    {
      change: "with the line ends of Windows",
      script: `git config core.autocrlf true; printf 'a\\r\\nb\\r\\n' > a; ${commit} 2> /dev/null
        printf 'a\\r\\nc\\r\\n' > a`,
      diffs: [{ before: file("a\r\nb\r\n"), after: file("a\r\nc\r\n") }]
    },
    {
      change: "in the middle of a merge",
      script: `echo a > a; ${commit}; git switch -qc other; echo b > a; git commit -qam two
        git switch -q main; echo c > a; git commit -qam three; git merge -q other || true`,
      diffs: [
        { before: file("c\n"), after: { text: "<<<<<<< HEAD\nc\n=======\nb\n>>>>>>> other\n" } }
      ]
    },
    {
      change: "in another encoding",
      script: "printf 'caf\\351' > a",
      diffs: [{ before: null, after: { text: "caf\uFFFD", readOnly: true } }]
    },
    { change: "no text", script: "printf 'a\\0b' > a", diffs: [unavailable("binary")] },
    {
      change: "of 50 MB, and once a line of 10",
      script: `yes | head -c 50000000 > a; yes a | tr -d '\\n' | head -c 10000000 > b; ${commit}
        echo a > a; echo b >> b`,
      diffs: [unavailable("too_large"), unavailable("too_large")]
    },
    {
      change: "another repository",
      script: `git init -q a; git -C a commit -qm one --allow-empty; git init -q b; git -C b commit -qm one --allow-empty
        git add a 2> /dev/null`,
      diffs: [unavailable("submodule"), unavailable("folder")]
    },
    {
      change: "in the files of a submodule, and one at another commit",
      script: `for name in a b; do
          git init -q $name; touch $name/in; git -C $name add in; git -C $name commit -qm one
        done
        git add a b 2> /dev/null; git commit -qm one
        echo a > a/in; echo b > b/in; git -C b commit -qam two`,
      diffs: [unavailable("submodule_files"), unavailable("submodule")]
    }
  ])("$change", async ({ script, diffs }) => {
    const { folder } = aRepository(script)
    // One side that cannot be shown decides for the whole diff. In the case of 50 MB the file now
    // holds two bytes, but its old side is above the limit of 4194304 bytes, so the answer is
    // too_large. toMatchObject lets a case leave out fields that it does not care about, such as
    // the digest.
    expect(await Effect.runPromise(readDiffs(folder))).toMatchObject(diffs)
  })

  // The scripts put something else in the place of a file that status saw as a plain one. The pipe
  // matters because an ordinary open for reading waits until somebody writes, so a careless read
  // would hang here.
  it.each([
    { file: "is gone", script: "rm a" },
    { file: "is a folder", script: "rm a; mkdir a" },
    { file: "is a pipe that nobody writes to", script: "rm a; mkfifo a" },
    { file: "is a link", script: "ln -sf /etc/passwd a" }
  ])("are not there when the file $file by now", async ({ script }) => {
    const { folder, run } = aRepository(`echo a > a; ${commit}; echo b > a`)
    const diffs = await Effect.runPromise(readDiffs(folder, () => run(script)))
    // toEqual and not toMatchObject, so that nothing but the reason may come back, least of all
    // the text behind the link.
    expect(diffs).toEqual([unavailable("file_changed")])
  })
})

/**
 * Folds success and failure into one word, so the cases can compare strings. base is the text that
 * the edit claims to have started from.
 */
const save = (root: string, path: string, text: string, base: string) =>
  Effect.runPromise(
    Effect.match(saveWorkingFile(root, { path, text, baseDigest: digestOf(Buffer.from(base)) }), {
      // A conflict arrives here and not as a failure, beside Saved.
      onSuccess: ({ _tag }) => _tag,
      onFailure: (error) =>
        "reason" in error ? error.reason : "code" in error ? error.code : "failed"
    })
  )

describe("saving the working side", () => {
  it("writes the file that was edited, and no other", async () => {
    const { folder } = aRepository("mkdir a; echo one > a/b; chmod 755 a/b")
    const path = join(folder, "a/b")
    // Both saves start before either has ended, and both claim to have edited one. The first
    // writes two, so the second finds other contents than it expects and ends as a conflict.
    const results = [save(folder, "a/b", "two\n", "one\n"), save(folder, "a/b", "three\n", "one\n")]
    expect(await Promise.all(results)).toEqual(["Saved", "Conflict"])
    expect(readFileSync(path, "utf8")).toBe("two\n")
    // The mask cuts off the bits for the kind of file and leaves the permissions. The save must
    // not lose the right to run the file.
    expect(statSync(path).mode & 0o777).toBe(0o755)
  })

  it("keeps the mark that editors take off", async () => {
    const { folder } = aRepository("printf '\\357\\273\\277one' > a")
    // The digest covers the file with its mark, while the new text comes without it. The save has
    // to put the mark back.
    expect(await save(folder, "a", "two", "\uFEFFone")).toBe("Saved")
    expect(readFileSync(join(folder, "a"), "utf8")).toBe("\uFEFFtwo")
  })

  // not_found is for what is missing, and not_file for what exists but is no plain file, or lies
  // below one, as a/b does. invalid_path is for paths that are empty, leave the folder or lead
  // into .git, whatever the case of its letters.
  it.each([
    { path: "gone", result: "not_found" },
    { path: "gone/a", result: "not_found" },
    { path: "folder", result: "not_file" },
    { path: "a/b", result: "not_file" },
    { path: "pipe", result: "not_file" },
    { path: "link", result: "not_file" },
    { path: "outside/a", result: "invalid_path" },
    { path: "../a", result: "invalid_path" },
    { path: ".git/config", result: "invalid_path" },
    { path: "folder/.GIT/hooks/post-commit", result: "invalid_path" },
    { path: "/etc/passwd", result: "invalid_path" },
    { path: "", result: "invalid_path" }
  ])("refuses $path", async ({ path, result }) => {
    // outside links to the parent folder, so outside/a reads like a path within the root but leads
    // out of it.
    const { folder } = aRepository(
      "echo a > a; mkdir folder; mkfifo pipe; ln -s a link; ln -s .. outside"
    )
    // The base is what a holds, so link is refused for being a link and not because of other
    // contents.
    expect(await save(folder, path, "b\n", "a\n")).toBe(result)
  })
})
