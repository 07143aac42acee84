/*
 * Checks three pieces that talk to the desktop: moving the window, entering an organization, and
 * reporting misdirected requests. Each gets a small fake in place of the desktop or the runtime
 * that notes what it was told or gives a prepared answer.
 */
import { TRPCClientError } from "@trpc/client"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { afterEach, expect, it, onTestFinished, vi } from "vitest"
import type { DesktopAPI } from "#shared/desktop/desktop-api/index.ts"
import { RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { createDesktopHostNavigation } from "./createDesktopHostNavigation.ts"
import { enterOrganization } from "./enterOrganization.ts"
import { useReportMisdirectedRequest } from "./useReportMisdirectedRequest.ts"

// Fake timers and the fake desktop are global, so they would leak into the next test.
afterEach(() => {
  vi.useRealTimers()
  Reflect.deleteProperty(window, "desktopAPI")
})

it("moves the window through the desktop, and signs out instead of going to its page", async () => {
  const went: string[] = []
  const desktopAPI: Partial<DesktopAPI> = {
    // The fake notes the call before its promise settles, so the test can compare without waiting.
    navigateApp: async (target, method) => void went.push(`${method} ${target}`)
  }
  Object.assign(window, { desktopAPI })
  const { push, replace } = createDesktopHostNavigation(async () => void went.push("sign out"))
  push("/")
  push("/logout")
  replace("/code?x=1")
  // "/" becomes "/work", "/logout" never reaches the desktop, and other addresses pass unchanged
  // with their query.
  expect(went).toEqual(["push /work", "sign out", "replace /code?x=1"])
})

it.each([
  { when: "the main process says where", answer: { ok: true, value: "there" }, landing: "there" },
  { when: "it refuses", answer: { ok: false, error: "no" }, landing: "failed" },
  { when: "it never answers", answer: null, landing: "failed" }
])("enters an organization when $when", async ({ answer, landing }) => {
  vi.useFakeTimers()
  // Without an answer the promise stays pending for good, so only a time limit can end the
  // attempt.
  const command = () => (answer ? Promise.resolve(answer) : new Promise(() => {}))
  const entered = enterOrganization({ command } as never, "o")
  // Lets the time limit pass at once. With an answer the timers stay untouched.
  if (!answer) vi.runAllTimers()
  expect(await entered).toBe(landing)
  // No timer may be left over, also when the answer came before the limit.
  expect(vi.getTimerCount()).toBe(0)
})

/**
 * Builds an error shaped like the client's own, with the HTTP status under `data`.
 */
const failure = (httpStatus: number) =>
  new TRPCClientError("no", { result: { error: { data: { httpStatus } } } as never })

/**
 * Gives the hook a component to run in.
 */
function Reporter({ failures }: { readonly failures: readonly unknown[] }) {
  useReportMisdirectedRequest(failures)
  return null
}

it("tells once that requests go to the wrong address", () => {
  const told: string[] = []
  const command = async (tag: string) => void told.push(tag)
  const runtime = { command } as never
  const root = createRoot(document.createElement("div"))
  onTestFinished(() => root.unmount())
  // 401 tells nothing, the first 421 tells once, and the third list still holds a 421 but must not
  // tell again.
  for (const failures of [[failure(401)], [failure(421)], [failure(421), new Error("other")]]) {
    // Renders each list on its own; batched together, only the last would be seen.
    flushSync(() =>
      root.render(
        <RpcRuntimeProvider runtime={runtime}>
          <Reporter failures={failures} />
        </RpcRuntimeProvider>
      )
    )
  }
  expect(told).toEqual(["auth.requestMisdirected"])
})
