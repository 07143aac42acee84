/*
 * Plays the server for listenToNotifications: the fake client only keeps the handlers of each
 * subscription, and the test calls them itself. Fake timers stand in for the wait before a stream
 * opens again.
 */
import { expect, it, vi } from "vitest"
import type { CodeClient } from "./client/createCodeClient.ts"
import { listenToNotifications } from "./listenToNotifications.ts"

interface Stream {
  readonly onStarted: () => void
  readonly onData: (event: { readonly data: unknown }) => void
  readonly onError: () => void
}

it("has one stream for all listeners, and tells them when they have missed something", () => {
  vi.useFakeTimers()
  const streams = new Set<Stream>()
  const subscribe = (_: unknown, stream: Stream) => {
    streams.add(stream)
    return { unsubscribe: () => void streams.delete(stream) }
  }
  const client = { notifications: { events: { subscribe } } } as unknown as CodeClient
  const heard: unknown[] = []
  const listen = (name: string) =>
    listenToNotifications(client, {
      onNotification: ({ id }) => heard.push(`${name} ${id}`),
      onOpenChange: (isOpen) => heard.push(`${name} ${isOpen}`),
      onListening: () => heard.push(`${name} listens`)
    })
  const stopOne = listen("one")
  const stopTwo = listen("two")
  const [first] = streams
  first!.onStarted()
  first!.onData({ data: { id: "a" } })
  // Drops the failed stream, so that the size counted later is that of the reopened one alone.
  streams.clear()
  first!.onError()
  vi.runAllTimers()
  // Both listeners hear each piece of news before the next one comes. "listens" comes once, since
  // nobody calls onStarted on the second stream.
  expect(heard).toEqual(
    ["listens", "a", "false", "true"].flatMap((news) => [`one ${news}`, `two ${news}`])
  )
  expect(streams.size).toBe(1)
  stopOne()
  expect(streams.size).toBe(1)
  stopTwo()
  expect(streams.size).toBe(0)
  vi.useRealTimers()
})
