/*
 * Runs whole command lines through the folder shell and checks three things: what they print, how
 * they exit and what they change among the user's files. A test hands file texts to `aShell`, runs
 * a line, then compares the result and often `changes()`, which shows harm that the output would
 * not. The long-running cases check that a line ends by itself or by its signal, and lets the
 * process go on meanwhile. The last three tests call the output functions directly, with results
 * made by hand.
 */
import { createHash } from "node:crypto"
import { describe, expect, it } from "vitest"
import { listReadScopeRefusals, runShellCall } from "../../folder-rules/index.ts"
import { FOLDER_SHELL_LIMITS } from "../limits/folderShellLimits.ts"
import { aLayer } from "../pending/fixtures/aLayer.ts"
import { createFolderShell } from "./createFolderShell.ts"
import { execUntilStopped } from "./execUntilStopped.ts"
import { capReturnedOutput } from "./output/capReturnedOutput.ts"
import { moveRefusedFailuresToStderr } from "./output/moveRefusedFailuresToStderr.ts"
import { withFolderNotes } from "./output/withFolderNotes.ts"

/**
 * Builds a new layer with each call, so `changes()` tells only of lines run through that shell.
 * Lines run one after another on one shell see each other's files. Without a signal of the test's
 * own, nothing aborts the line, and it has to end by itself.
 */
function aShell(files: Readonly<Record<string, string>>) {
  const layer = aLayer(files)
  const shell = createFolderShell(layer.files, "/local-mount")
  return {
    ...layer,
    run: (command: string, signal = new AbortController().signal) =>
      execUntilStopped({ shell, command, signal })
  }
}

// An option stops the command before anything is moved, while a missing path is only passed over:
// `trash nothing b` still moves b, and yet exits with 1.
it.each([
  {
    command: "trash -r a b",
    stderr:
      "trash: unknown option '-r': trash takes only paths, and moves a folder with what it holds\n"
  },
  { command: "trash", stderr: "trash: missing operand\n" },
  {
    command: "trash nothing b",
    stderr: "trash: cannot move 'nothing' to the Trash: No such file or directory\n",
    trashed: ["b"]
  },
  {
    command: "trash /tmp",
    stderr:
      "trash: cannot move '/tmp' to the Trash: only what is on the user's computer has a Trash\n"
  },
  {
    command: "trash Users/me/.Trash/old",
    stderr: "trash: cannot move 'Users/me/.Trash/old' to the Trash: it is in the Trash already\n"
  },
  { command: "trash Users b", stderr: "", trashed: ["Users", "b"] }
])("$command", async ({ command, stderr, trashed = [] }) => {
  const { run, changes } = aShell({ a: "a", b: "b", "Users/me/.Trash/old": "old" })
  expect(await run(command)).toEqual({ stdout: "", stderr, exitCode: stderr === "" ? 0 : 1 })
  // The whole list is compared, so a refused path must leave no change behind, and the order has
  // to be that of the arguments.
  expect(changes()).toEqual(
    trashed.map((path) => expect.objectContaining({ type: "trashed", path }))
  )
})

it.each([
  {
    command: "mv a /tmp/x; mv dir ~",
    stderr: [
      "mv: cannot move 'a' to '/tmp/x': nothing outside of /local-mount is kept after this call. Copy it instead",
      "mv: cannot move 'dir' to '/home/user/dir': nothing outside of /local-mount is kept after this call. Copy it instead"
    ]
  },
  {
    command: "cp a /tmp/x; cp -r dir ~",
    stderr: [
      "bash: not kept after this call, as it lies outside of /local-mount: /tmp/x, /home/user/dir/b"
    ]
  },
  { command: "sort a > /tmp/x; mv /tmp/x b; file dir b", stdout: "dir: directory\nb: ASCII text\n" }
])("leaves nothing of the user's where it would be lost: $command", async (line) => {
  // A move out of the folder is refused, as it would take the only copy away. A copy is let
  // through and named afterwards. In the last case the file comes back into the folder before the
  // line ends, so there is nothing to warn of.
  const { command, stdout = "", stderr = [] } = line
  const { run, changes } = aShell({ a: "a\n", "dir/b": "b" })
  expect(await run(command)).toMatchObject({
    stdout,
    stderr: stderr.map((text) => `${text}\n`).join("")
  })
  // Other changes are fine here, as the last case does create b. Only a deletion would mean that
  // something of the user's is lost.
  expect(changes().filter((change) => JSON.stringify(change).includes("deleted"))).toEqual([])
})

describe("a file that is too large to be read as a whole", () => {
  const lines = Array.from({ length: 900_000 }, (_, index) =>
    index % 300_000 === 7 ? `error ${index} in ä` : `line ${index} ${"of a long log ".repeat(5)}`
  )
  // Each "ä" is one character but two bytes, and there are three of them: hence `text.length + 3`
  // where `wc` counts bytes. The total adds the 5 bytes of small, which has no line end and so
  // counts as 0 lines.
  const text = `${lines.join("\n")}\n`

  it.each([
    { command: "head -n 1 log", stdout: `${lines[0]}\n` },
    { command: "tail -n 2 log", stdout: `${lines.slice(-2).join("\n")}\n` },
    { command: "tail -n +900000 log", stdout: `${lines.at(-1)}\n` },
    { command: "tail -c 6 log", stdout: text.slice(-6) },
    { command: "grep -c error log", stdout: "3\n" },
    {
      command: "grep -n error log small",
      stdout:
        "log:8:error 7 in ä\nlog:300008:error 300007 in ä\nlog:600008:error 600007 in ä\nsmall:1:error\n"
    },
    {
      command: "grep -m1 -A1 'error 3.*ä' log",
      stdout: `error 300007 in ä\n${lines[300_008]}\n`
    },
    {
      command: "wc log small",
      stdout: `  900000 19799946 ${text.length + 3} log\n       0        1        5 small\n  900000 19799947 ${text.length + 8} total\n`
    },
    { command: "wc -l log", stdout: "900000 log\n" },
    {
      command: "sha256sum log",
      stdout: `${createHash("sha256").update(text).digest("hex")}  log\n`
    },
    {
      command: "sort log",
      stdout: "",
      stderr: /^sort: log: File too large\n.* with head, tail or grep\n$/
    }
  ])("$command", async ({ command, stdout, stderr = /^$/ }) => {
    // A case without `stderr` must print nothing there, by the default `/^$/`. `sort` needs all
    // lines before it can give the first, so it is the one that has to refuse.
    const result = await aShell({ log: text, small: "error" }).run(command)
    expect(result.stdout).toBe(stdout)
    expect(result.stderr).toMatch(stderr)
  })
})

it("tells which command was refused a file, also within others", async () => {
  const { run } = aShell({ ".env": "SECRET=1", notes: "text" })
  // The call itself goes by "bash", but the refusal must name grep, which xargs started. The list
  // is read inside the callback, while the call still runs. One entry is expected: the missing
  // file of `rm -f` is no refusal.
  await runShellCall({ refusals: new Map(), command: "bash", cwd: "/local-mount" }, async () => {
    const result = await run("cat notes; echo .env | xargs grep SECRET; rm -f nothing")
    expect(result.stdout).toBe("text")
    expect(listReadScopeRefusals()).toMatchObject([
      {
        path: "/local-mount/.env",
        command: "grep",
        askedAs: new Set(["/local-mount/.env", ".env"])
      }
    ])
  })
})

it("ends a program of a command that holds the process, and says so", async () => {
  const { run } = aShell({})
  const { stderr } = await run("seq 1 90000 | awk '{ for (i = 0; i < 90000; i++) x += i }'")
  expect(stderr).toContain("too long without a pause")
})

it("goes through all lines of a file, or ends where a command can't", async () => {
  const { run, changes } = aShell({
    long: "a\n".repeat(150_000),
    longest: "a\n".repeat(1_000_001)
  })
  expect(await run("awk 1 long | wc -l")).toMatchObject({ stdout: "150000\n", stderr: "" })
  // Were the line to go on after the cut, `mv` would put a part of the lines in place of the whole
  // file. The semicolon alone would let it, so the shell must stop the line there.
  for (const cut of ["awk 1 longest", "xargs -n 9 < longest"]) {
    const { stderr } = await run(`${cut} > part; mv part longest`)
    expect(stderr).toMatch(/ limit exceeded.*\nbash: stopped there/)
  }
  // Both rounds write to part in the same layer, which still counts as one created file. No change
  // to longest may appear.
  expect(changes()).toEqual([expect.objectContaining({ type: "file_created", path: "part" })])
})

it.each(["while true; do cat a >> b; done", "for ((i = 0;; i++)); do x=$x$i; done"])(
  "lets others have their turn, and ends when it is stopped: %s",
  async (command) => {
    const stop = new AbortController()
    const running = aShell({ a: "" }).run(command, stop.signal)
    // These turns come only if the loop gives way to the event loop. If it held the process, the
    // test would never get as far as the abort.
    for (let turn = 0; turn < 50; turn++) await new Promise((next) => setImmediate(next))
    stop.abort()
    expect(await running).toMatchObject({ exitCode: 124 })
  }
)

it.each(["while :; do :; done", "f() { f; }; f", "echo {1..9999999}{1..9999999}", "seq 1 1e99"])(
  "comes to an end: %s",
  async (command) => {
    // That the promise settles at all is the main check, as no signal is given. Some output is
    // asked for too, so that a line that was cut off doesn't end in silence.
    const { stdout, stderr } = await aShell({}).run(command)
    expect(stdout.length + stderr.length).toBeGreaterThan(0)
  }
)

it("gives all of an output or none", () => {
  const limit = FOLDER_SHELL_LIMITS.maxReturnedOutputBytes
  // Together exactly the limit, limit - 1 and 1, which still passes, as the very same object. One
  // more character in `stderr` drops both outputs and replaces the exit code 0 with 126.
  const whole = { stdout: "o".repeat(limit - 1), stderr: "e", exitCode: 0 }
  expect(capReturnedOutput(whole)).toBe(whole)
  expect(capReturnedOutput({ ...whole, stderr: "ee" })).toEqual({
    stdout: "",
    stderr: `bash: total output size exceeded (>${limit} bytes)\n`,
    exitCode: 126
  })
})

it("moves lines about refused files away from the results", () => {
  // The "." must not count as a name, or the first line of the tree would move as well. "secrets"
  // is found between the parentheses, where lines are split. The last line hides its path, so it
  // is known by its command and reason.
  const refusal = {
    path: "/local-mount/secrets",
    command: "tree",
    askedAs: new Set(["secrets", "."]),
    reason: "it is excluded"
  }
  const stdout = ".\n|-- notes\n|-- old (secrets)\ntree: <path>: it is excluded\n"
  expect(moveRefusedFailuresToStderr({ stdout, stderr: "" }, [refusal])).toEqual({
    stdout: ".\n|-- notes\n",
    stderr: "|-- old (secrets)\ntree: <path>: it is excluded\n"
  })
})

it("explains the first missing paths that a command has named", () => {
  // No line names "unnamed", so it takes none of the three places. They go to a, b and c. b has no
  // explanation but uses up its place all the same, so d gets no note and two lines remain.
  const failures = ["a", "unnamed", "b", "c", "d"].map((name) => ({
    path: `/local-mount/${name}`,
    error: null
  }))
  const folderFailures = {
    take: () => failures,
    explain: ({ path }: { readonly path: string }) =>
      path.endsWith("b") ? null : `${path} is away.`
  }
  const missing = ["a", "b", "c", "d"].map((name) => `cat: ${name}: No such file or directory\n`)
  const result = { stdout: "", stderr: missing.join(""), exitCode: 1 }
  expect(withFolderNotes(result, folderFailures)).toEqual({
    ...result,
    stderr: `${missing.join("")}/local-mount/a is away.\n/local-mount/c is away.\n`
  })
})
