/*
 * Checks with fake time and settings kept in a map how the default project's id is asked for,
 * remembered and forgotten.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import { SystemDefaultProject } from "./SystemDefaultProject.ts"

it("asks the cloud once, and waits for nothing that it has said before", async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const kept = new Map<string, unknown>()
  const settings = {
    getSetting: (key: string) => kept.get(key),
    setSetting: (key: string, value: unknown) => kept.set(key, value).size > 0,
    deleteSetting: (key: string) => kept.delete(key)
  }
  const silence = Promise.withResolvers<string>()
  const ask = vi.fn(() => silence.promise)
  const project = new SystemDefaultProject(settings, ask)

  const first = project.readId()
  // After eight seconds of silence the first reader gets null. The second gets null too, without a
  // second question.
  await vi.advanceTimersByTimeAsync(8000)
  expect(await Promise.all([first, project.readId()])).toEqual([null, null])
  expect(ask).toHaveBeenCalledOnce()

  // Enough time goes by that the next read asks again.
  await vi.advanceTimersByTimeAsync(30_000)
  ask.mockResolvedValue("everything else")
  expect(await project.readId()).toBe("everything else")
  ask.mockImplementation(() => silence.promise)
  // A new instance over the same settings answers from what was kept, though the cloud is silent
  // again.
  expect(await new SystemDefaultProject(settings, ask).readId()).toBe("everything else")

  const late = Promise.withResolvers<string>()
  project.forget()
  ask.mockImplementation(() => late.promise)
  const before = project.readId()
  // Forgets while a question is open. Its late answer belongs to the account before and must not
  // be stored.
  project.forget()
  late.resolve("of the account before")
  await before
  expect(kept.size).toBe(0)
})
