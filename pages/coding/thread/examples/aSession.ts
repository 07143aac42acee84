/*
 * Builds two made-up sessions as examples for the thread: one in the middle of its work, and one
 * with failures, a declined permission, repeated loop messages and a very long word. Small helpers
 * make chunks for text, reads, edits and commands, and `message` wraps them into a turn. Ids and
 * times are derived from the arguments and a fixed start, so the data is the same each time it is
 * loaded.
 */
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import type { SessionMessage } from "../../session-records/index.ts"

/**
 * Months count from 0 here, so 3 is April. A fixed moment keeps the times from moving with the
 * clock.
 */
const start = Date.UTC(2026, 3, 8, 9, 12)

/**
 * The id joins role and turn, so a session can hold one message of each role per turn. Both get
 * the same time: those of turn 2 are 180 seconds after the start. `fields` comes last and wins
 * over the defaults.
 */
const message = (
  turn: number,
  role: "user" | "assistant",
  contentChunks: ContentChunk[],
  fields: Partial<SessionMessage> = {}
): SessionMessage => ({
  id: `${role}-${turn}`,
  sessionId: "s",
  turn,
  role,
  status: "complete",
  createdAt: new Date(start + turn * 90_000).toISOString(),
  contentChunks,
  ...fields
})

const text = (words: string): ContentChunk => ({ type: "text", text: words })

/**
 * Describes a call that succeeded after 3.1 seconds unless `fields` says otherwise. The id is
 * repeated as `toolCallId`, so chunk and tool state name the same call. To take a default away,
 * `fields` must name it as undefined, as the running command does with `success` and `endTime`.
 */
const call = (
  id: string,
  content: string,
  toolUIState: object,
  fields: object = {}
): ContentChunk => ({
  type: "tool_call",
  toolType: "raw",
  id,
  name: "tool",
  isDone: true,
  success: true,
  startTime: start,
  endTime: start + 3100,
  publicArguments: { type: "tool", content, toolUIState: { toolCallId: id, ...toolUIState } },
  ...fields
})

/**
 * The uri serves as the id, so reading one file twice in a session would give two chunks with the
 * same id.
 */
const read = (uri: string): ContentChunk =>
  call(uri, `# ${uri}`, {
    type: "file",
    operations: [{ type: "read", uri, offset: 0, linesRead: 42 }]
  })

/**
 * The prefix keeps the id apart from that of a read: `cutOff` both reads and edits
 * `src/lib/shipping.ts`.
 */
const edit = (uri: string, oldLines: readonly string[], newLines: readonly string[]) =>
  call(`edit ${uri}`, `# ${uri}`, {
    type: "file",
    operations: [
      {
        type: "replace_preview",
        uri,
        blocks: [{ oldStartLine: 22, oldLines, newStartLine: 22, newLines }]
      }
    ]
  })

/**
 * `result` is what the command's own state tells, and `fields` changes the chunk around it. The
 * two are not linked: a failed command needs `status: "failed"` in the one and `success: false` in
 * the other.
 */
const run = (command: string, result: object, fields: object = {}): ContentChunk =>
  call(command, `$ ${command}`, { type: "command", command, result }, fields)

/**
 * Spread into the first answer of `workingSession`, between its opening words and the test run.
 */
const cutOff = [
  read("src/lib/shipping.ts"),
  read("src/pages/ProductPage.tsx"),
  edit(
    "src/lib/shipping.ts",
    ["  return nextWorkday(placed);"],
    [
      "  const late = placed.getHours() >= cutoffHour(placed);",
      "  return late ? nextWorkday(placed) : placed;"
    ]
  )
]

/** A session that has finished one thing and works on the next. */
export const workingSession: readonly SessionMessage[] = [
  message(0, "user", [
    text(
      "Orders placed after 14:00 ship the next working day, on Fridays after 12:00. Show the cut-off on the product page."
    )
  ]),
  message(0, "assistant", [
    text("I’ll look at how orders are shipped today."),
    ...cutOff,
    run("npm test shipping", { status: "success", output: "12 passed" }),
    text(
      "The cut-off lived in two places, and they disagreed. It is one function now, `cutoffHour` in `src/lib/shipping.ts`, and both pages use it.\n\nAll **12 tests** pass."
    )
  ]),
  message(1, "user", [text("Good. Is it right in the mails, too?")]),
  message(
    1,
    "assistant",
    [
      {
        type: "tool_call",
        toolType: "raw",
        id: "plan",
        name: "todo_write",
        isDone: true,
        publicArguments: {
          todos: [
            { content: "Find the mails that name a day", status: "completed" },
            { content: "Use the same function in them", status: "in_progress" },
            { content: "Send one to myself", status: "pending" }
          ]
        }
      },
      read("mails/orderPlaced.ts"),
      run(
        "npm run mails:preview",
        { status: "running" },
        { isDone: false, success: undefined, endTime: undefined }
      )
    ],
    { status: "generating" }
  )
]

/** What can go wrong, and what stands between turns. */
export const troubledSession: readonly SessionMessage[] = [
  message(0, "user", [text("Clean the build folder")], { deliveryStatus: "sent" }),
  message(0, "assistant", [
    { type: "summary", id: "s", text: "We looked at **three** folders." },
    run("rm -r build", { status: "failed", error: "Permission denied" }, { success: false }),
    {
      type: "task_callback",
      callbackId: "c",
      callbackName: "ask_user_permission",
      input: {},
      result: { status: "submitted", value: { confirmed: false, reason: "Not with sudo." } }
    },
    text("Then I leave it as it is.")
  ]),
  message(1, "user", [text("Any news?")], { origin: { kind: "loop", loopId: "l" } }),
  message(1, "assistant", [text("None.")]),
  message(2, "user", [text("Any news?")], { origin: { kind: "loop", loopId: "l" } }),
  message(2, "assistant", [text("None.")]),
  message(3, "user", [text("Go on")]),
  message(3, "assistant", [read("a.ts")], {
    turnError: { code: "rate_limited", message: "429: too many requests" }
  }),
  message(4, "user", [text("Donaudampfschifffahrtsgesellschaftskapitänsmütze".repeat(3))], {
    deliveryStatus: "error",
    idempotencyKey: "k"
  })
]
