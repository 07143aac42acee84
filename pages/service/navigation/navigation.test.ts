/*
 * Checks the address helpers of navigation against tables of inputs and exact results, without a
 * router or a drawn page. What has state gets something small to work with: a listener that writes
 * down what it hears, a telemetry sink that collects messages, and a plain object in the place of
 * browser storage. That object is made anew before each test of its group, so no kept prompt
 * reaches the next one.
 */
import { beforeEach, describe, expect, it } from "vitest"
import { AGENTS_ROUTE } from "#shared/desktop/navigation/index.ts"
import { installTelemetrySink } from "../../base/telemetry/index.ts"
import { botPageHref } from "./bot-routes/botPageHref.ts"
import { newSessionSelectProjectHref } from "./code-routes/newSessionSelectProjectHref.ts"
import { preserveCodeComposerQueryParams } from "./code-routes/preserveCodeComposerQueryParams.ts"
import {
  getAgentScope,
  getSessionIdFromPathname,
  isAgentSessionRoute
} from "./code-routes/sessionPaths.ts"
import { createAppNavigationLocationStore } from "./locationStore.ts"
import { getAuthReturnTo } from "./sign-in-return/getAuthReturnTo.ts"
import { storePendingAuthPromptForReturnTo } from "./sign-in-return/storePendingAuthPrompt.ts"

it("tells of another address only", () => {
  const store = createAppNavigationLocationStore({ pathname: "/code", queryString: "" })
  const told: string[] = []
  const stop = store.subscribe(() => told.push(store.getState().queryString))
  // A new object with the same two strings: setState compares those, not the object, and returns
  // before it tells anybody.
  store.setState({ pathname: "/code", queryString: "" })
  store.setState({ pathname: "/code", queryString: "a=1" })
  stop()
  store.setState({ pathname: "/work", queryString: "" })
  expect(told).toEqual(["a=1"])
})

it.each([
  { pathname: "/code", queryString: "model=large&select_project=old" },
  { pathname: "/work", queryString: "model=large" }
])("asks for a project from $pathname", ({ pathname, queryString }) => {
  // From /code the model stays and the old select_project gives way to the new token; from /work
  // the query is dropped.
  const href = newSessionSelectProjectHref({ pathname, queryString, token: "new" })
  const kept = pathname === "/code" ? "model=large&" : ""
  expect(href).toBe(`/code?${kept}select_project=new`)
})

// The bot's id is part of the path, so its slash becomes %2F; the document is part of the query,
// where a space becomes a plus.
it.each([
  { page: { threadId: null, documentPath: null }, href: "/bots" },
  { page: { threadId: null, documentPath: null, askId: "7" }, href: "/bots?ask=7" },
  {
    page: { threadId: "t", documentPath: "a b.md", botId: "x/y", askId: "7" },
    href: "/bots/x%2Fy?thread=t&document=a+b.md&ask=7"
  }
])("shows a bot at $href", ({ page, href }) => {
  expect(botPageHref(page)).toBe(href)
})

// The session is the segment after the project, decoded, with nothing behind it. A lone % cannot
// be decoded and gives undefined instead of an error.
it.each([
  ["/code/project/session", "session"],
  ["/code/project/a%20b", "a b"],
  [`${AGENTS_ROUTE}/scout/project/session`, "session"],
  ["/code/project", undefined],
  ["/code/project/", undefined],
  ["/code/project/session/more", undefined],
  ["/code/project/%", undefined],
  ["/work/project/session", undefined]
])("reads the session of %s", (pathname, sessionId) => {
  expect(getSessionIdFromPathname(pathname)).toBe(sessionId)
})

describe("named agents", () => {
  const params = { projectId: "p", sessionId: "s" }

  // The agent and the session are judged apart: with p/other the name is still read, but the route
  // is not that of the session s.
  it.each([
    [`${AGENTS_ROUTE}/night%20owl/p/s`, "night owl", true],
    [`${AGENTS_ROUTE}/night%20owl/p/other`, "night owl", false],
    [`${AGENTS_ROUTE}//p/s`, null, false],
    ["/code/p/s", null, false]
  ])("reads %s", (pathname, agent, isSession) => {
    expect([getAgentScope(pathname), isAgentSessionRoute(pathname, params)]).toEqual([
      agent,
      isSession
    ])
  })

  it("reports a name that cannot be read once", () => {
    const reports: string[] = []
    installTelemetrySink({ report: ({ message }) => reports.push(message), track() {} })
    const path = `${AGENTS_ROUTE}/%/p/s`
    // Both reads give null, but only one message may arrive for the two.
    expect([getAgentScope(path), getAgentScope(path)]).toEqual([null, null])
    expect(reports).toEqual(["Malformed agent name in Code route"])
  })
})

// The model goes before the fragment. A blank model, one that the address already names, and
// /code/handoff leave the address as it was.
it.each([
  { href: "/code/p/s#end", query: "model=large", next: "/code/p/s?model=large#end" },
  { href: "/code/p/s", query: "model=%20", next: "/code/p/s" },
  { href: "/code/p/s?model=small", query: "model=large", next: "/code/p/s?model=small" },
  { href: "/code/handoff", query: "model=large", next: "/code/handoff" },
  { href: "https://a.example/x", query: "model=l", next: "https://a.example/x?model=l" }
])("takes the model $query to $href", ({ href, query, next }) => {
  expect(preserveCodeComposerQueryParams(href, query)).toBe(next)
})

// Of a list only the first entry counts. "/.//a.example" gets past the check of its first
// characters and is refused once resolved, when its pathname begins with two slashes. Tabs and
// line breaks are refused because URL parsing drops them: "/\t/a.example" would become
// "//a.example".
it.each([
  ["/code?a=1", true],
  [["/code", "//a.example"], true],
  [undefined, false],
  [[], false],
  ["", false],
  ["code", false],
  ["https://a.example", false],
  ["//a.example", false],
  ["/.//a.example", false],
  ["/\\a.example", false],
  ["/\t/a.example", false],
  ["/\n", false]
])("returns to %j: %s", (value, isSafe) => {
  expect(getAuthReturnTo(value)).toBe(isSafe ? [value].flat()[0] : undefined)
})

describe("a prompt kept through sign-in", () => {
  let storage: Storage

  beforeEach(() => {
    // The methods sit on the prototype, so Object.keys lists the stored entries alone, and
    // removing old prompts depends on walking those keys.
    storage = Object.create({
      setItem(this: Record<string, string>, key: string, value: string) {
        this[key] = value
      },
      removeItem(this: Record<string, string>, key: string) {
        delete this[key]
      }
    }) as Storage
  })

  it("replaces the one before it and leaves everything else", () => {
    storage.setItem("draft", "mine")
    const keep = (text: string) =>
      storePendingAuthPromptForReturnTo(storage, text, "/work?a=1#b", "https://app.example")
    keep("first")
    // The result has no origin, so URL needs some base to parse it; which one makes no difference
    // to the id.
    const id = new URL(keep("second"), "https://x.example").searchParams.get("pending_prompt")!
    expect(Object.values(storage)).toEqual(["mine", `{"text":"second","pasted":false}`])
    expect(Object.keys(storage).at(-1)).toContain(id)
  })

  it("finds the way back when nothing can be stored", () => {
    // This hides the prototype's method for this one object. The error comes before the id is put
    // into the query, so the address returns without pending_prompt.
    storage.setItem = () => {
      throw new Error("full")
    }
    const origin = "https://app.example"
    expect(storePendingAuthPromptForReturnTo(storage, "long", "/work?a=1#b", origin)).toBe(
      "/work?a=1#b"
    )
  })
})
