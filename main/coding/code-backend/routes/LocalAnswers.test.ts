/*
 * Drives LocalAnswers with a replaceable runtime call and fake timers, to see what a reader gets
 * while the runtime hangs, ends or refuses, and when its return is told.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { AppServerConnectionError, AppServerResponseError } from "../../agent-runtime/index.ts"
import { LocalAnswers } from "./LocalAnswers.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const answerOne = async (): Promise<readonly string[]> => ["one"]

function start() {
  const tellReturn = vi.fn()
  const answers = new LocalAnswers(tellReturn)
  let ask = answerOne
  return {
    tellReturn,
    answerWith: (next: typeof ask) => (ask = next),
    read: async (hasOthers = true) => {
      // Calls through a closure, so that answerWith also changes what later retries ask.
      const answer = answers.read("list", {}, () => ask(), hasOthers)
      const shown = vi.fn()
      // Records the value or the error's message, so a test can look at an answer that is still
      // pending without waiting for it.
      answer.then(shown, ({ message }: Error) => shown(message))
      await vi.advanceTimersByTimeAsync(1000)
      return shown
    }
  }
}

it("goes on without a runtime that hangs, and tells when it speaks", async () => {
  const { answerWith, read, tellReturn } = start()
  const hanging = Promise.withResolvers<readonly string[]>()
  answerWith(() => hanging.promise)
  expect(await read()).toHaveBeenCalledWith("The agent on this machine does not run")
  // With no others to show, the read keeps waiting for the runtime.
  const alone = await read(false)
  expect(alone).not.toHaveBeenCalled()
  hanging.resolve(["one"])
  await vi.advanceTimersByTimeAsync(1000)
  expect(alone).toHaveBeenCalledWith(["one"])
  // Once, though two reads were waiting.
  expect(tellReturn).toHaveBeenCalledOnce()

  answerWith(() => new Promise(() => {}))
  // An earlier answer is now known and takes the place of the error.
  expect(await read()).toHaveBeenCalledWith(["one"])
})

it("shows what a runtime said that has ended, until the next one answers", async () => {
  const { answerWith, read, tellReturn } = start()
  await read()
  answerWith(() => Promise.reject(new AppServerConnectionError({ message: "Ended" })))
  expect(await read()).toHaveBeenCalledWith(["one"])
  expect(tellReturn).not.toHaveBeenCalled()
  answerWith(async () => ["one", "two"])
  // No read happens here: the runtime is asked again as time passes.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(tellReturn).toHaveBeenCalledOnce()

  // A refusal is an answer from a running runtime, so its message gets through and the remembered
  // list doesn't hide it.
  answerWith(() => Promise.reject(new AppServerResponseError("not_found", "No project")))
  expect(await read()).toHaveBeenCalledWith("No project")
})
