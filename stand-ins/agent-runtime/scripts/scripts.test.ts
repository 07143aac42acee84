/*
 * Plays whole scripts against real git folders and checks what the user would read, which steps
 * ran and what is left on disk. Apart from the test about the missing key, each one builds a
 * RecordedTurn with a prompt, lets play choose and run the script for it, and then reads the
 * turn's texts, steps, asks or grants. Answers to questions, steers, desktop tools and servers are
 * handed in through the turn, so a test can act as the user while the script is still running.
 */
import { execFileSync } from "node:child_process"
import { mkdirSync, readdirSync, statSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { fileURLToPath } from "node:url"
import { stripVTControlCharacters } from "node:util"
import { expect, it, onTestFinished, vi } from "vitest"
import { makeRepository } from "../fixtures/makeFolder.ts"
import { approve, RecordedTurn } from "../fixtures/RecordedTurn.ts"
import { McpServers } from "../tools/mcp/McpServers.ts"
import { chooseScript } from "./index.ts"

/**
 * The script is found by the prompt's text alone, as the words of a prompt are what a test varies.
 * It gives back the same turn it was given, so a test can build, play and keep it in one
 * expression.
 */
const play = async (turn: RecordedTurn): Promise<RecordedTurn> => {
  await chooseScript(turn.host.prompt.text).run(turn.host)
  return turn
}

/**
 * Keeps the changed lines of the diff and drops the rest. A line has to begin with one + or - that
 * no second one follows, so "+const sum = 1" stays while the headers "--- a/a.js" and "+++ b/a.js"
 * go, and so do the "@@" lines. A changed line whose own text begins with + or - would be dropped
 * as well.
 */
const readDiff = (folder: string): string =>
  execFileSync("git", ["diff", "--unified=0"], { cwd: folder, encoding: "utf8" })
    .split("\n")
    .filter((line) => /^[-+](?![-+])/.test(line))
    .join("\n")

it("leaves everything as it is when the edit is refused", async () => {
  const folder = makeRepository({
    "one.mjs": "export const one = 2\n",
    "one.test.mjs": `import { one } from "./one.mjs"
if (one !== 1) throw new Error("It is " + one)
`
  })
  const turn = await play(
    new RecordedTurn(folder, "Fix the failing test", {
      // The feedback comes back word for word in the last text, which shows that a refusal reaches
      // the script with its reason.
      answer: () => ({ type: "approval", decision: { type: "deny" }, feedback: "Not now" })
    })
  )
  expect(readDiff(folder)).toBe("")
  expect(turn.texts.at(-1)).toBe("I have changed nothing. You didn't allow this: Not now")
})

it("renames in twelve places of five files, one of which changes meanwhile", async () => {
  // The twelve places are 3 in a.js, 2 in b.js, 3 in c.js, 2 in d.js and 2 in e.js. The names
  // subtotal and $total are traps: they contain the word but are other names, so they must
  // survive. The file notes.md would match too, if the steer didn't take it out.
  const files = {
    "a.js": "const total = 1\nconst subtotal = total\nexport { total }\n",
    "b.js": 'import { total } from "./a.js"\nconsole.log(total)\n',
    "c.js": 'import { total } from "./a.js"\nconsole.log(total + total)\n',
    "d.js": "// total\n// total\n",
    "e.js": "export const total = 0\nexport const more = { total, $total: 1 }\n",
    "notes.md": "The total is the total.\n"
  }
  const folder = makeRepository(files)
  const turn: RecordedTurn = new RecordedTurn(folder, "Rename `total` to `sum` everywhere", {
    answer() {
      // The first question stands there while somebody types and says something.
      if (turn.asks.length === 1) {
        // Changes b.js behind the script's back while an approval is pending. That makes one edit
        // fail, and the added line "// New" must still be there in the end, which proves that the
        // second try works on the new text.
        writeFileSync(join(folder, "b.js"), `// New\n${files["b.js"]}`)
        turn.steers.push("Leave notes.md alone, please")
      }
      return approve
    }
  })
  await play(turn)
  // Six edits for five files: one succeeds, one fails on the changed file, and four more succeed,
  // the repeated one among them.
  expect(turn.transcript.filter((step) => step.startsWith("edit_file"))).toEqual([
    "edit_file completed",
    "edit_file failed",
    ...Array.from({ length: 4 }, () => "edit_file completed")
  ])
  expect(turn.texts.at(-1)).toBe(
    "`total` is now `sum` in 12 places in 5 files. I left these as they are: notes.md"
  )
  expect(readDiff(folder)).toBe(`-const total = 1
-const subtotal = total
-export { total }
+const sum = 1
+const subtotal = sum
+export { sum }
-import { total } from "./a.js"
-console.log(total)
+// New
+import { sum } from "./a.js"
+console.log(sum)
-import { total } from "./a.js"
-console.log(total + total)
+import { sum } from "./a.js"
+console.log(sum + sum)
-// total
-// total
+// sum
+// sum
-export const total = 0
-export const more = { total, $total: 1 }
+export const sum = 0
+export const more = { sum, $total: 1 }`)
})

it("starts the dev server, sees its page, and leaves it running until it is to stop", async () => {
  const folder = makeRepository({
    "package.json": '{ "type": "module", "scripts": { "dev": "node server.js" } }',
    "server.js": `import { createServer } from "node:http"
const server = createServer((_, response) => response.end("Hello"))
server.listen(0, "127.0.0.1", () =>
  console.log("Ready at \\u001b[36mhttp://127.0.0.1:" + server.address().port + "/\\u001b[39m"))
`
  })
  const turn = await play(new RecordedTurn(folder, "Start the dev server"))
  const [server] = turn.processes
  // Stops the server even if an expectation below fails, since it would otherwise outlive the
  // test. It is optional because no process may have been started.
  onTestFinished(() => server?.stop())
  expect(turn.texts.at(-1)).toMatch(
    /^The server is running at http:\/\/127\.0\.0\.1:\d+\/ and answers/
  )
  // The last step is the fetched page, so its content proves that the address was read correctly
  // out of the coloured output.
  expect(turn.steps.at(-1)!.state.output).toEqual({ content: "Hello" })
  expect(server!.status().status).toBe("running")

  // The second turn gets the processes of the first one. With a list of its own it would find no
  // server to stop.
  const { backgroundProcesses } = turn.host
  await play(new RecordedTurn(folder, "Stop the dev server", { backgroundProcesses }))
  expect(server!.status()).toEqual({ status: "stopped" })
})

it("reviews with three helpers, of whom one asks and one fails", async () => {
  const folder = makeRepository({ "README.md": "One two three", "a.js": "\n// TODO" })
  const turn = await play(
    new RecordedTurn(folder, "Review this with three helpers", {
      // Answers whatever is asked with "pilots", repeating the question's text beside it. The word
      // isn't among the options offered, hence isOther, and it has to turn up in the newcomer's
      // line.
      answer: ({ detail }) => ({
        type: "user_input",
        result: {
          answers:
            detail.kind === "user_input"
              ? detail.questions.map(({ question }) => ({
                  question,
                  answer: "pilots",
                  isOther: true
                }))
              : [],
          cancelled: false
        }
      })
    })
  )
  expect(turn.texts.at(-1)).toBe(`This is what they found:

- **loose-ends**: TODO stands in 1 of the lines, first in a.js, line 2.
- **newcomer**: The README has 3 words for pilots.
- **house-rules**: failed. There is no REVIEW.md, so nobody knows the rules.`)
})

it("cleans what a build has made, never what somebody has written", async () => {
  const folder = makeRepository({
    ".gitignore": "build\ncoverage\n",
    "dist/written.txt": "by hand"
  })
  // Both folders are made after the repository and are named in .gitignore, while dist is not.
  // That is the difference between what a build has made and what somebody has written.
  mkdirSync(join(folder, "build/deep"), { recursive: true })
  mkdirSync(join(folder, "coverage"))
  const turn = new RecordedTurn(folder, "Clean the build folder", {
    // Approves exactly one command, and for the whole session, and denies anything else. So build
    // goes, coverage stays and is reported, and the one grant recorded covers that exact command
    // and no wider one.
    answer: ({ detail }) => ({
      type: "approval",
      decision: {
        type:
          detail.kind === "approval" && detail.effect.input["command"] === "rm -r build"
            ? "approve_for_session"
            : "deny"
      }
    })
  })
  await play(turn)
  expect(turn.grants).toEqual([{ kind: "exact_command", subject: "rm -r build" }])
  expect(readdirSync(folder).toSorted()).toEqual([".git", ".gitignore", "coverage", "dist"])
  expect(turn.texts.at(-1)).toBe("Still there: coverage.")
})

it("asks three ways before it advises a database", async () => {
  const turn = new RecordedTurn(makeRepository({ "a.js": "" }), "Which database?", {
    // Picks the first option of a single choice and the first two of a multiple one. A question
    // without options yields an empty string and falls through to "Loss.". That gives "SQLite",
    // "Accounts, Documents" and "Loss.", which the final sentence puts together.
    answer: ({ detail }) => ({
      type: "user_input",
      result: {
        answers: (detail.kind === "user_input" ? detail.questions : []).map(
          ({ question, options, multiSelect }) => ({
            question,
            answer:
              options
                .slice(0, multiSelect ? 2 : 1)
                .map(({ label }) => label)
                .join(", ") || "Loss.",
            isOther: false
          })
        ),
        cancelled: false
      }
    })
  })
  await play(turn)
  expect(turn.texts.at(-1)).toBe(
    "SQLite it is, for accounts, documents. You said what must never happen: “Loss.” Write a test for that first."
  )
})

it("asks the desktop's own tools what is open, each with its permission", async () => {
  // Two of the four tools may be asked. The name browser.open_tab doesn't say that it looks, and
  // browser.read_tab requires an input that the script can't supply.
  const turn = new RecordedTurn(makeRepository({ "a.js": "" }), "What have I open?", {
    clientTools: {
      list: [
        { name: "browser.list_tabs" },
        { name: "browser.open_tab" },
        { name: "browser.read_tab", inputSchema: { required: ["tab"] } },
        { name: "files.list_open" }
      ],
      // With an origin, the lasting permission is for that origin; without one, it is for the tool
      // together with its input, as in "files.list_open {}".
      resolvePermission: async (name) =>
        name.startsWith("browser") ? { origin: "https://a.test" } : {},
      call: async (name) =>
        name.startsWith("browser")
          ? { output: ["A page"] }
          : { error: { code: "closed", message: "No editor is open" } }
    }
  })
  await play(turn)
  expect(turn.asks.map(({ detail }) => detail)).toMatchObject([
    { grantScopes: { approve_permanently: [{ subject: "https://a.test" }] } },
    { grantScopes: { approve_permanently: [{ subject: "files.list_open {}" }] } }
  ])
  expect(turn.texts.at(-1)).toBe(
    '- **browser.list_tabs**: ["A page"]\n- **files.list_open**: No editor is open'
  )
})

it.each([
  { wanted: "a terminal", tab: { kind: "terminal", input: { prefill: "git status" } } },
  { wanted: "a.js", tab: { kind: "files", input: { path: "a.js" } } }
])("asks the desktop for $wanted", async ({ wanted, tab }) => {
  // Fails on purpose: the test is about the name and input that reach the desktop, and about the
  // error's message being passed on as the last text.
  const call = vi.fn(async () => ({ error: { code: "unavailable", message: "Not shown" } }))
  const turn = new RecordedTurn(makeRepository({ "a.js": "" }), `Open ${wanted} beside me`, {
    clientTools: {
      list: [{ name: "desktop-panels.open_tab" }],
      resolvePermission: async () => ({}),
      call
    }
  })
  await play(turn)
  expect(call).toHaveBeenCalledExactlyOnceWith("desktop-panels.open_tab", tab)
  expect(turn.texts.at(-1)).toBe("Not shown")
})

it("hands the rest of a prompt to a session of its own", async () => {
  const turn = await play(
    new RecordedTurn(makeRepository({ "a.js": "" }), "Start a session: fix the failing test", {
      // Uses the prompt as the session's id, so the step's output shows which words were handed
      // over.
      startSession: async ({ prompt, title }) => ({ sessionId: prompt, title })
    })
  )
  expect(turn.steps.map(({ state }) => state.output)).toEqual([
    { session_id: "fix the failing test", title: "fix the failing test", url: undefined }
  ])
})

it("prints 20 MB", async () => {
  const turn = await play(new RecordedTurn(makeRepository({ "a.js": "" }), "Print a lot"))
  const { stdout } = turn.steps[0]!.state.output as { readonly stdout: string }
  // The very end has to arrive whole: the number 499999, the umlauts, emoji and Greek letters
  // unbroken, and after the newline a single replacement character.
  expect(stripVTControlCharacters(stdout)).toMatch(/499999 grüße 👋 δοκιμή\n\uFFFD$/)
  // The first warning ends with the path of a file. That file has to hold more than 20,000,000
  // bytes, however much of the output the step itself keeps.
  const [path] = /\/\S+$/.exec(turn.steps[0]!.state.display!.warnings![0]!)!
  expect(statSync(path).size).toBeGreaterThan(20_000_000)
})

it("gets through a long day of 3,000 entries", async () => {
  const folder = makeRepository({ "a.js": "", "README.md": "" })
  const turn = await play(new RecordedTurn(folder, "A long day"))
  const { steps, texts, notices } = turn
  expect(steps.length + texts.length + notices.length).toBeGreaterThan(3_000)
  // Compared as sets, because the steps repeat far too often to be listed. One failed step, or one
  // of another kind, would add a string and break the equality.
  expect(new Set(turn.transcript)).toEqual(
    new Set(
      [
        "oska.create_goal",
        "cron.schedule",
        "list_files",
        "todo_write",
        "read_file",
        "oska.update_goal"
      ].map((step) => `${step} completed`)
    )
  )
})

it("refuses to begin without the provider's key, and runs once it is there", async () => {
  const prompt = "Trouble with the key"
  const script = chooseScript(prompt)
  // Asks refuse directly, without running the script. It reads the environment at each call, so
  // the stub below takes effect on the same script object.
  expect(script.refuse?.(prompt)).toMatchObject({
    code: "unauthorized",
    data: { provider: "harbour", env_key: "HARBOUR_API_KEY" }
  })
  vi.stubEnv("HARBOUR_API_KEY", "x")
  expect(script.refuse?.(prompt)).toBeUndefined()
  vi.unstubAllEnvs()
})

it("asks a server of the settings, though another one doesn't start", async () => {
  const server = import.meta.resolve("@modelcontextprotocol/server-basic-react")
  // The package resolves to its server.js, but the program to start is the index.js beside it.
  const program = fileURLToPath(server).replace(/server\.js$/, "index.js")
  // The second server can't start, as there is no such program. The first must answer all the
  // same, so one broken setting may not spoil the others.
  const mcpServers = new McpServers({
    clock: { command: process.execPath, args: [program, "--stdio"] },
    broken: { command: "no-such-program" }
  })
  onTestFinished(() => mcpServers.close())
  const folder = makeRepository({ "a.js": "" })
  const turn = await play(
    new RecordedTurn(folder, "Ask the server clock for the time", { mcpServers })
  )
  expect(turn.transcript).toEqual(["connector.clock.get-time completed"])
  expect(turn.steps[0]!.state.output).toMatchObject({
    app: { server: "clock", resourceUri: expect.stringMatching(/^ui:/) }
  })
  expect(turn.texts.at(-1)).toMatch(/^clock says: .*\d{4}-\d\d-\d\dT/)
})

it("says that it has no script for other prompts, and looks at the folder", async () => {
  const folder = makeRepository({
    "README.md": "# Harbour",
    "package.json": '{ "scripts": { "build": "x" } }'
  })
  const turn = new RecordedTurn(folder, "Write me a poem")
  // Pushed before the script runs, so it is already waiting when the script begins.
  turn.steers.push("And say `echo hello` first")
  await play(turn)
  expect(turn.transcript).toEqual([
    "run_command completed",
    "list_files completed",
    "read_file completed",
    "run_command completed"
  ])
  expect(turn.texts.at(-1))
    .toBe(`I work by scripts and have none for this, so I have only looked at the folder.

It holds 2 files.

README.md begins: “# Harbour”

It knows these commands: \`npm run build\`.

Nothing has changed since the last commit.

Ask me to fix the failing test, to rename something everywhere, to start the dev server, or for a review with three helpers.`)
})
