/*
 * Checks requestTab against a window whose page is a plain function that gets the request and its
 * port. One test follows an answer through, the other goes over the ways to get none: a foreign
 * origin, a closed port, an answer that does not decode, and silence.
 */
import { it } from "@effect/vitest"
import { Effect, Fiber, Schema } from "effect"
import { TestClock } from "effect/testing"
import { expect } from "vitest"
import type { Port } from "#desktop-shell"
import { tabRequests } from "#shared/desktop/modules/index.ts"
import { aWindow } from "../fixtures/aWindow.ts"
import { requestTab } from "./requestTab.ts"

/** Asks for the tabs of a session in a window whose page answers so. */
const listTabs = (answer: (request: unknown, port: Port) => void, origin?: string) => {
  const decode = Schema.decodeUnknownEffect(tabRequests.list.answer)
  return requestTab("list", { codeSessionId: "a" }, "No tabs came", decode).pipe(
    Effect.provide(aWindow(answer, origin))
  )
}

/**
 * Flip turns the failure into the result, so a request that succeeds by mistake fails the test.
 */
const failureOf = (asked: ReturnType<typeof listTabs>) =>
  Effect.map(Effect.flip(asked), ({ message }) => message)

it.effect("gives what the page answers", () =>
  Effect.gen(function* () {
    const heard: unknown[] = []
    const tabs = { status: "ok", view: "layout", tabs: [] }
    const asked = listTabs((request, port) => {
      heard.push(request)
      port.postMessage(tabs)
      port.close()
    })
    expect(yield* asked).toEqual(tabs)
    expect(heard).toEqual([{ channel: "list", input: { codeSessionId: "a" } }])
  })
)

it.effect("says why there is no answer", () =>
  Effect.gen(function* () {
    // The origin is checked before anything is sent, so this silent page does not lead to the
    // timeout.
    expect(yield* failureOf(listTabs(() => {}, "https://elsewhere.example"))).toBe(
      "The app window is unavailable"
    )
    expect(yield* failureOf(listTabs((_, port) => port.close()))).toBe(
      "The workbench tab request closed"
    )
    expect(yield* failureOf(listTabs((_, port) => port.postMessage({ status: "?" })))).toBe(
      "The workbench tab returned an invalid response"
    )
    // Forked because the test clock stands still until it is adjusted; ten seconds is the limit in
    // requestTab.
    const waiting = yield* Effect.forkChild(failureOf(listTabs(() => {})))
    yield* TestClock.adjust("10 seconds")
    expect(yield* Fiber.join(waiting)).toBe("No tabs came")
  })
)
