/*
 * Puts small shell scripts in git's place and checks what becomes of their exit codes, output and
 * ways to fail. Each script runs through makeRunGit with a PATH that leads to it alone. The time
 * limit is tested on withGitProcess directly, with a task that never ends and a test clock, so
 * nobody waits for it.
 */
import { it } from "@effect/vitest"
import { Effect, Fiber } from "effect"
import { TestClock } from "effect/testing"
import { chmodSync, mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { describe, expect, it as test, onTestFinished } from "vitest"
import { makeRunGit } from "./makeRunGit.ts"
import { GIT_COMMAND_TIMEOUT_MS, withGitProcess } from "./withGitProcess.ts"

/** Runs a program in git's place. */
const runGit = (script: string, mode = 0o755) => {
  const folder = mkdtempSync(join(tmpdir(), "git-process-"))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const git = join(folder, "git")
  // The PATH handed over below holds only the fake git, so the script needs its own to find "cat",
  // "sleep" or "yes".
  writeFileSync(git, `#!/bin/sh\nPATH=/bin:/usr/bin\n${script}\n`)
  chmodSync(git, mode)
  const run = makeRunGit(async () => ({ PATH: folder, GIT_DIR: "/elsewhere" }))
  return Effect.runPromise(
    Effect.match(run(folder, ["status"], { maxOutputBytes: 1000, input: "asked" }), {
      // An exit code other than 0 still arrives here: "echo told; exit 3" gives "3 told".
      onSuccess: ({ exitCode, stdout }) => `${exitCode} ${stdout.toString()}`,
      onFailure: ({ code }) => code
    })
  )
}

describe("a git command", () => {
  test.each([
    { git: "fails in its own way", script: "echo told; exit 3", result: "3 told\n" },
    { git: "reads what it is given", script: "cat", result: "0 asked" },
    { git: "sees no other repository", script: 'printf "${GIT_DIR-none}"', result: "0 none" },
    { git: "may not be started", script: "", mode: 0o644, result: "command_failed" },
    { git: "is ended by somebody", script: "kill -9 $$", result: "command_failed" },
    { git: "prints without end", script: "yes", result: "output_too_large" },
    {
      git: "only says what is missing on a new Mac",
      script: "echo 'xcode-select: note: no developer tools were found' >&2; exit 1",
      result: "git_not_found"
    },
    {
      git: "says more than that",
      script: "echo told; echo 'xcode-select: note: ' >&2; exit 1",
      result: "1 told\n"
    },
    {
      git: "leaves something behind that holds its errors open",
      script: "sleep 600 > /dev/null & echo told",
      result: "0 told\n"
    }
  ])("$git", async ({ script, mode, result }) => {
    // The sleeping child keeps only the error stream open. With exit code 0 that stream is not
    // waited for, so the answer comes at once and not after 600 seconds.
    expect(await runGit(script, mode)).toBe(result)
  })

  it.effect("that takes too long is ended before anybody hears of it", () =>
    Effect.gen(function* () {
      let isRunning = true
      const task = Effect.andThen(
        Effect.addFinalizer(() => Effect.sync(() => (isRunning = false))),
        Effect.never
      )
      // Flipped, the expected failure becomes the fiber's value, and joining it does not fail the
      // test.
      const running = yield* Effect.forkChild(Effect.flip(withGitProcess(task, "/", ["status"])))
      yield* TestClock.adjust(GIT_COMMAND_TIMEOUT_MS)
      expect(yield* Fiber.join(running)).toMatchObject({ code: "timed_out" })
      // The finalizer has run by the time the failure arrives, so the task's scope was closed
      // first.
      expect(isRunning).toBe(false)
    })
  )
})
