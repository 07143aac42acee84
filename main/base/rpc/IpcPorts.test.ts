/*
 * Runs the port layer against a fake shell, where pages ask and the test plays the main process
 * that accepts. Requests wait in a queue between the two steps, so a page can ask properly and
 * then change before `accept` looks at it again. The refusals cover both moments.
 */
import { it } from "@effect/vitest"
import { Effect, Option, Stream } from "effect"
import { once } from "node:events"
import { expect } from "vitest"
import { appOrigin, fakeShell, type FakePage } from "./fixtures/fakeShell.ts"
import { IpcPorts } from "./IpcPorts.ts"

/** The main process's ends of the next accepted requests. */
const takePorts = (count: number) =>
  Effect.flatMap(IpcPorts, ({ requests }) =>
    requests.pipe(
      Stream.flatMap(({ accept }) => Stream.fromIterable(Option.toArray(accept()))),
      Stream.take(count),
      Stream.runCollect
    )
  )

it.effect("gives a page that asks twice two ports of their own", () => {
  const { app, openPage } = fakeShell()
  return Effect.gen(function* () {
    const page = openPage()
    page.ask()
    page.ask()
    const heard: unknown[] = []
    for (const [place, port] of (yield* takePorts(2)).entries()) {
      port.onMessage((message) => {
        heard.push([place, message])
        port.close()
      })
    }
    // Main closes its end once it has heard a message. Waiting for that before the next one keeps
    // the order of `heard` fixed.
    for (const [place, port] of page.ports.entries()) {
      port.postMessage(`hello ${place}`)
      yield* Effect.promise(() => once(port, "close"))
    }
    expect(heard).toEqual([
      [0, "hello 0"],
      [1, "hello 1"]
    ])
  }).pipe(Effect.provide(IpcPorts.layer({ app, origins: [appOrigin] })))
})

// The first three are turned away as they ask. The last three ask properly, change afterwards, and
// get nothing from `accept`.
it.effect.each<{ who: string; ask: (page: FakePage) => void }>([
  { who: "a frame inside a page", ask: (page) => page.ask(page.openFrame(`${appOrigin}/`)) },
  {
    who: "a page of another origin",
    ask(page) {
      page.mainFrame = page.openFrame("https://other.test/")
      page.ask()
    }
  },
  { who: "a document that has gone", ask: (page) => page.ask(null) },
  {
    who: "a page that shows another document by now",
    ask(page) {
      page.ask()
      // The address stays the same, so only the comparison of the frame objects can notice this.
      page.mainFrame = page.openFrame(page.mainFrame.url)
    }
  },
  {
    who: "a document with another address by now",
    ask(page) {
      page.ask()
      // Here the frame stays the same, and only its address gives the change away.
      page.mainFrame.url = `${appOrigin}/other`
    }
  },
  {
    who: "a page that has closed",
    ask(page) {
      page.ask()
      page.isGone = true
    }
  }
])("gives no port to $who", ({ ask }) => {
  const { app, openPage } = fakeShell()
  return Effect.gen(function* () {
    const [page, honestPage] = [openPage(), openPage()]
    ask(page)
    honestPage.ask()
    // Requests are taken in order. Once the honest page, which asked last, has its port, the other
    // request has already been dealt with, so its count of 0 is final.
    yield* takePorts(1)
    expect([page.ports.length, honestPage.ports.length]).toEqual([0, 1])
  }).pipe(Effect.provide(IpcPorts.layer({ app, origins: [appOrigin] })))
})
