/*
 * Answers a question by showing a live page of a connected server. `findApp` picks the call, the
 * page's address and the sentences around it from the wording, `calls` hands that call out to be
 * made, and `answer` looks the app up again and joins it with the first result. Both lookups must
 * find the same app, so `findApp` may depend on nothing but the question. Where apps have told
 * something since the last message, `answer` only repeats that and shows no page.
 */
import type { ToolUse } from "../../answers/AnswerWriter.ts"
import type { ServerCall } from "../../app-servers/AppServers.ts"
import type { Scene } from "./Scene.ts"

/** Tools of connected servers, each with its own live page in the answer. */
export const apps: Scene = {
  name: "apps",
  asksFor:
    /\bbudget\b|\bmarket stalls?\b|time (is it )?at the service|an app that (hangs|floods|dies|shouts|escapes|speaks|spreads|listens)/i,
  goesOnWith: /\bstalls?\b/i,
  title: (question) => (/\bstalls?\b/i.test(question) ? "Stalls at the harbour market" : "An app"),
  suggestion: {
    title: "Reserve a market stall",
    content: "Which market stalls are free on Saturday?"
  },
  // A single call, so its outcome is the first of the `results` that `answer` gets.
  calls: (question) => [findApp(question).call],
  answer(answer, { text, results = [], appContext = [] }) {
    if (appContext.length > 0) {
      answer.say(`From the market's plan I know: ${appContext.join(" ")}`)
      return
    }
    const { call, uri, ...app } = findApp(text)
    // Without a result the use counts as done with empty content, because `isError` falls back to
    // false.
    const { content = [], structuredContent, isError = false } = results[0] ?? {}
    answer.say(app.before)
    answer.use({
      ...app,
      name: call.tool,
      takesMs: 1200,
      // Until the arguments are done, the market plan shows its `day` alone, and `note` joins it
      // at the end. Apps without `begun` show an empty object until then.
      arguments: ({ isDone }) => (isDone ? call.arguments : (app.begun ?? {})),
      result: content,
      hasFailed: isError,
      ...(structuredContent !== undefined && { metadata: { mcp_meta: { structuredContent } } }),
      app: { uri, integrationId: call.server }
    })
    answer.say(isError ? "The service did not answer. Ask me again in a moment." : app.after)
  }
}

interface ShownApp extends Pick<ToolUse, "working" | "done" | "integration"> {
  readonly call: ServerCall
  readonly uri: string
  /** The arguments while they are still being written. */
  readonly begun?: ServerCall["arguments"]
  readonly before: string
  readonly after: string
}

/**
 * Tests the narrowest wording first and ends with `stalls` as the fallback. "Which market stalls
 * are free on Saturday?" names no trouble, budget or time and so gets the plan, as does a
 * follow-up that merely says "stall".
 */
function findApp(question: string): ShownApp {
  const [, kind] =
    /an app that (hangs|floods|dies|shouts|escapes|speaks|spreads|listens)/i.exec(question) ?? []
  if (kind !== undefined) {
    // The spread comes first, so that the call, address and sentences below replace those of the
    // plan, while its progress words and integration stay.
    return {
      ...stalls,
      call: { server: "market-stalls", tool: "show-trouble", arguments: { kind } },
      uri: "ui://market-stalls/trouble.html",
      before: "Here is one. The chat should not mind.",
      after: "Go on as if nothing had happened."
    }
  }
  if (/budget/i.test(question)) return budget
  return /time/i.test(question) ? clock : stalls
}

const stalls: ShownApp = {
  call: {
    server: "market-stalls",
    tool: "show-market-plan",
    arguments: { day: "Saturday, 4 April.", note: "Stalls at the quay have electricity." }
  },
  begun: { day: "Saturday, 4 April." },
  uri: "ui://market-stalls/plan.html",
  working: "Looking at the market's plan",
  done: "Looked at the market's plan",
  integration: { id: "market-stalls", name: "market-stalls", displayName: "Harbour market" },
  before: "I look at the market's plan.",
  after:
    "Six of the eight stalls are free. Choose yours in the plan: I see what you reserve as soon as you write to me again."
}

const budget: ShownApp = {
  call: { server: "budget-allocator", tool: "get-budget-data", arguments: {} },
  uri: "ui://budget-allocator/mcp-app.html",
  working: "Getting the budget",
  done: "Got the budget",
  integration: { id: "budget-allocator", name: "budget-allocator", displayName: "Budget" },
  before: "I get the figures.",
  after:
    "This is last year's split. Move the sliders to try another one. The lines show how the shares have changed over 24 months."
}

const clock: ShownApp = {
  call: { server: "clock", tool: "get-time", arguments: {} },
  uri: "ui://get-time/mcp-app.html",
  working: "Asking for the time",
  done: "Asked for the time",
  integration: { id: "clock", name: "clock", displayName: "Clock" },
  before: "The service has its own clock.",
  after: "Ask it again whenever you like."
}
