/*
 * Runs the lock's retries on fake timers, with an app that grants the lock from a given try on, or
 * never.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { App } from "#desktop-shell"
import { acquireSingleInstanceLock } from "./acquireSingleInstanceLock.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  { freeAt: 1, isAcquired: true },
  { freeAt: 3, isAcquired: true },
  { freeAt: Infinity, isAcquired: false }
])(
  "asks again, always as the same launch, until it is free: $freeAt",
  async ({ freeAt, isAcquired }) => {
    const notifications: unknown[] = []
    const acquiring = acquireSingleInstanceLock({
      // push returns the new length, which is the number of the try: with freeAt 3, the third try
      // is the first to be granted.
      requestSingleInstanceLock: async (data) => notifications.push(data) >= freeAt
    } as App)
    await vi.runAllTimersAsync()
    expect(await acquiring).toBe(isAcquired)
    expect(new Set(notifications).size).toBe(1)
    if (isAcquired) expect(notifications).toHaveLength(freeAt)
  }
)
