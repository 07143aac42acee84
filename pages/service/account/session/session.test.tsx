/*
 * Renders the session hooks in a real page, with the service's answer held back until a test
 * settles it. Each view sits inside an error boundary, the providers and a Suspense fallback, so
 * waiting, failure and success all show up as text in its container.
 */
import { QueryClientProvider } from "@tanstack/react-query"
import { Component, Suspense, type ReactNode } from "react"
import { createRoot } from "react-dom/client"
import { beforeEach, expect, it, onTestFinished, vi } from "vitest"
import type { UserSession } from "#shared/service/session.ts"
import { queryClient } from "../../query/index.ts"
import { answerService } from "../examples/answerService.ts"
import { aSession } from "../examples/aSession.ts"
import { SessionProvider } from "./SessionProvider.tsx"
import { USER_SESSION_QUERY_KEY } from "./userSessionQuery.ts"
import { useAuthenticatedSession, useSession } from "./useSession.ts"

let asked: readonly string[]
/**
 * Stays pending until a test resolves or rejects it, which makes the waiting state observable.
 */
let answer: PromiseWithResolvers<UserSession>

beforeEach(() => {
  answer = Promise.withResolvers()
  // The handler looks up the promise when it is called, and each test starts with a fresh one.
  asked = answerService({ "user.session": () => answer.promise })
})

class Boundary extends Component<{ readonly children: ReactNode }> {
  override state: { readonly error?: Error } = {}
  static getDerivedStateFromError = (error: Error) => ({ error })
  override render() {
    // The message takes the place of the whole view, so a test can match a thrown error like any
    // other text.
    return this.state.error?.message ?? this.props.children
  }
}

/** Gives the function that waits until the page shows a text. */
function show(view: ReactNode, isAuthenticated: boolean) {
  const container = document.body.appendChild(document.createElement("div"))
  // React would otherwise log the errors that Boundary catches, and these tests cause them on
  // purpose.
  const root = createRoot(container, { onCaughtError: () => {} })
  onTestFinished(() => root.unmount())
  root.render(
    <Boundary>
      <QueryClientProvider client={queryClient}>
        <SessionProvider isAuthenticated={isAuthenticated} logout={async () => {}}>
          <Suspense fallback="waiting">{view}</Suspense>
        </SessionProvider>
      </QueryClientProvider>
    </Boundary>
  )
  // Compares the container's whole text, so leftovers of an earlier state make it go on waiting.
  return (text: string) => vi.waitFor(() => expect(container.textContent).toBe(text))
}

const Name = () => useSession()?.session.user.name ?? "nobody"
const RequiredName = () => useAuthenticatedSession().session.user.name

it("knows nobody while signed out, and asks for nothing", async () => {
  await show(<Name />, false)("nobody")
  await show(
    <RequiredName />,
    false
  )("useAuthenticatedSession must be used within a logged in only component")
  expect(asked).toEqual([])
})

it("waits for the session, and asks once for all who read it", async () => {
  const shows = show([<Name key="a" />, <Name key="b" />], true)
  await shows("waiting")
  answer.resolve(aSession())
  await shows("Nora LindqvistNora Lindqvist")
  // One entry for two readers shows that they share a single request.
  expect(asked).toEqual(["user.session"])
})

it("shows a failure only when no session is known", async () => {
  const shows = show(<Name />, true)
  answer.reject(new Error("no answer"))
  await shows("no answer")

  queryClient.setQueryData(USER_SESSION_QUERY_KEY, aSession())
  const showsKnown = show(<Name />, true)
  // The answer is still the rejected promise, so this refetch fails; invalidateQueries swallows
  // that failure by default.
  await queryClient.invalidateQueries({ queryKey: USER_SESSION_QUERY_KEY, refetchType: "all" })
  await showsKnown("Nora Lindqvist")
  // Makes sure that the refetch did fail, so the name above came from the kept session.
  expect(queryClient.getQueryState(USER_SESSION_QUERY_KEY)?.status).toBe("error")
})
