/*
 * Checks against a real audio stream that calls to stop share one recording until start makes the
 * next.
 */
import { expect, it } from "vitest"
import { AudioRecorder } from "./AudioRecorder.ts"

it("gives each recording as often as somebody ends it", async () => {
  const context = new AudioContext()
  const { stream } = context.createMediaStreamDestination()
  const recorder = new AudioRecorder()
  expect(await recorder.stop()).toBeNull()
  recorder.start(stream)
  // Both calls run before the blob exists: the second finds the status stopped and gets the same
  // promise.
  const [first, again] = await Promise.all([recorder.stop(), recorder.stop()])
  expect(first).toBeInstanceOf(Blob)
  expect([again, await recorder.stop()]).toEqual([first, first])
  recorder.start(stream)
  expect(await recorder.stop()).not.toBe(first)
  await context.close()
})
