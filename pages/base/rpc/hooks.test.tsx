/*
 * Drives the suspense hooks through a real React root, with a runtime whose stores are fed by
 * hand. A test renders a view, waits for the fallback, then tells values or failures to the
 * follower of an id and waits for the text that results. The fallback has to come first, since a
 * follower is known only once its store is being followed.
 */
import { Component, Suspense, type ReactNode } from "react"
import { createRoot } from "react-dom/client"
import { expect, it, onTestFinished, vi } from "vitest"
import type { RuntimeOf } from "#shared/desktop/rpc/index.ts"
import { joinStores } from "./joinStores.ts"
import { SubscriptionState, type Follower } from "./SubscriptionState.ts"
import { useSuspenseSubscription } from "./useSuspenseSubscription.ts"
import { useSuspenseSubscriptions } from "./useSuspenseSubscriptions.ts"

interface Note {
  readonly id: string
}

type NoteSubscriptions = Readonly<
  Record<"text", { readonly payload: readonly [payload: Note]; readonly value: string }>
>

/** Serves subscriptions whose values the test tells. */
function fakeRuntime() {
  // By note id; a later store for the same id would take the place of the earlier follower.
  const followers = new Map<string, Follower<string>>()
  const subscription = vi.fn(
    (_tag: string, { id }: Note) =>
      new SubscriptionState<string>((follower) => {
        followers.set(id, follower)
        return () => {}
      })
  )
  const subscriptions = (tag: string, notes: readonly Note[]) =>
    joinStores(notes.map((note) => subscription(tag, note)))
  const runtime = { subscription, subscriptions } as unknown as RuntimeOf<{}, NoteSubscriptions>
  return { runtime, subscription, tell: (id: string) => followers.get(id)! }
}

class Boundary extends Component<{ readonly children: ReactNode }> {
  override state: { readonly error?: Error } = {}
  static getDerivedStateFromError = (error: Error) => ({ error })
  override render() {
    return this.state.error?.message ?? this.props.children
  }
}

/** Gives the function that waits until the page shows a text. */
function show(view: ReactNode) {
  const container = document.body.appendChild(document.createElement("div"))
  // The boundary shows the failure as text, so React's own logging of caught errors is switched
  // off.
  const root = createRoot(container, { onCaughtError: () => {} })
  onTestFinished(() => root.unmount())
  root.render(
    <Boundary>
      <Suspense fallback="waiting">{view}</Suspense>
    </Boundary>
  )
  return (text: string) => vi.waitFor(() => expect(container.textContent).toBe(text))
}

/**
 * Made outside of the component, since keepStore goes by the object: a new one in each render
 * would get a new store each time and wait again.
 */
const note: Note = { id: "a" }

it("waits for the first value, then shows each, from one subscription", async () => {
  const { runtime, subscription, tell } = fakeRuntime()
  const Text = () => useSuspenseSubscription(runtime, "text", note)
  const shows = show(<Text />)
  await shows("waiting")
  tell("a").onValue("one")
  await shows("one")
  tell("a").onValue("two")
  await shows("two")
  // The view has rendered at least three times by now, yet keepStore made its store just once.
  expect(subscription).toHaveBeenCalledOnce()
})

// An Error reaches the boundary as it is; anything else is wrapped in one with a fixed message.
it.each([
  { error: new Error("The note is gone"), message: "The note is gone" },
  { error: { reason: "gone" }, message: "The subscription failed" }
])("hands a failure to the error boundary: $message", async ({ error, message }) => {
  const { runtime, tell } = fakeRuntime()
  const Text = () => useSuspenseSubscription(runtime, "text", note)
  const shows = show(<Text />)
  await shows("waiting")
  tell("a").onFailure(error)
  await shows(message)
})

it("gives several subscriptions a result each, which stays the same until it changes", async () => {
  const { runtime, tell } = fakeRuntime()
  const notes = [{ id: "a" }, { id: "b" }, { id: "c" }]
  const renders: (readonly object[])[] = []
  const Texts = () => {
    const results = useSuspenseSubscriptions(runtime, "text", notes)
    renders.push(results)
    return results.map((result) => (result.ok ? result.value : "failed")).join()
  }
  const shows = show(<Texts />)
  await shows("waiting")
  tell("a").onValue("one")
  tell("b").onValue("two")
  tell("c").onFailure("gone")
  await shows("one,two,failed")
  const before = renders.at(-1)!
  tell("b").onValue("three")
  await shows("one,three,failed")
  // Only b has changed, so places 0 and 2 hold the very objects of the render before, while place
  // 1 has a new one.
  expect(renders.at(-1)!.map((result, place) => result === before[place])).toEqual([
    true,
    false,
    true
  ])
})
