/*
 * Tests connections against real runtime processes, from their start to their end. A `behave`
 * function runs inside the runtime's process, where it replaces answers by method, writes raw
 * output or ends the process; the rest runs in the test. For requests in the other direction, the
 * test calls a method whose answer makes the runtime ask the app, and gets the app's reply back as
 * the result. Connections made with `connect` are closed after each test. Ends are checked by the
 * process id, which must be read while the runtime still runs.
 */
import { afterEach, expect, it, onTestFinished, vi } from "vitest"
import { z } from "zod"
import { TurnStartResponseSchema } from "#shared/desktop/agent-runtime/turns.ts"
import { aRuntime, isRunning } from "../fixtures/aRuntime.ts"
import type { FixtureRuntime } from "../fixtures/runtime.ts"
import { AppServerConnectionError, AppServerResponseError } from "./failures.ts"
import type { RpcAppServerConnection } from "./RpcAppServerConnection.ts"
import { startAppServerConnection } from "./startAppServerConnection.ts"
import type { AppServerStartOptions } from "./startOptions.ts"

const opened: RpcAppServerConnection[] = []
// `splice` empties the list as it goes, so no connection is closed again after the next test.
afterEach(() => Promise.all(opened.splice(0).map((connection) => connection.close())))

async function connect(
  behave?: (runtime: FixtureRuntime) => void,
  options?: Partial<AppServerStartOptions>
): Promise<RpcAppServerConnection> {
  const connection = await startAppServerConnection(aRuntime(behave, options))
  opened.push(connection)
  return connection
}

const sessionId = "s1"

it("tells the runtime who speaks, and nothing that is the app's own", async () => {
  const connection = await connect(
    ({ answers }) => {
      // Keeps the usual answer, since the start needs it. The wrapper only makes the parameters it
      // got readable through another method.
      const { initialize } = answers
      answers["initialize"] = (params) => {
        answers["session/suggestPrompt"] = () => ({ text: JSON.stringify(params) })
        return initialize!(params, undefined)
      }
    },
    { watchSessionStates: true }
  )
  const { text } = (await connection.request("session/suggestPrompt", { sessionId })) as {
    text: string
  }
  // The comparison is exact: the command or any other option of the app would show up here and
  // fail the test.
  expect(JSON.parse(text)).toEqual({
    clientInfo: { name: "Oska", version: "1.0.0" },
    watchSessionStates: true
  })
  expect(isRunning(connection.processId()!)).toBe(true)
})

it("gives each answer to its question, whatever the order, and refusals with their code", async () => {
  const connection = await connect(({ answers }) => {
    // The slow one is asked first and answered last, about 50 ms later. Matching answers by order
    // instead of id would swap the two texts.
    answers["session/suggestPrompt"] = ({ sessionId }) =>
      new Promise((resolve) =>
        setTimeout(() => resolve({ text: sessionId }), sessionId === "slow" ? 50 : 0)
      )
    answers["session/pin"] = () => {
      // The runtime throws a plain object, and its code, message and data must all reach the
      // caller.
      throw { code: "not_found", message: "No such session", data: { issues: [] } }
    }
  })
  const ask = (sessionId: string) => connection.request("session/suggestPrompt", { sessionId })
  expect(await Promise.all([ask("slow"), ask("fast")])).toEqual([
    { text: "slow" },
    { text: "fast" }
  ])
  await expect(
    connection.request("session/pin", { sessionId, pinned: true })
  ).rejects.toMatchObject({ code: "not_found", message: "No such session", data: { issues: [] } })
  // JSON can't hold a bigint, so sending throws a TypeError. That concerns this request alone, and
  // the connection stays open.
  const unsendable = { sessionId: 1n as unknown as string }
  await expect(connection.request("session/suggestPrompt", unsendable)).rejects.toThrow(TypeError)
  expect(connection.isOpen()).toBe(true)
})

it("ends for everybody at the first answer that does not fit, with the runtime's last words", async () => {
  const connection = await connect(({ answers }) => {
    // Looks like a secret on purpose: the failure must carry the text with the value blacked out.
    process.stderr.write("api_key=4f12eaf82b0bcf58 is odd\n")
    // The id becomes a number, "1" turning into 1, which the response schema refuses.
    answers["turn/retry"] = ({ expectedTurnId }) => ({ turn: { id: Number(expectedTurnId) } })
  })
  const pid = connection.processId()!
  const failures: AppServerConnectionError[] = []
  connection.onError((failure) => failures.push(failure))
  const retry = (expectedTurnId: string) => {
    const params = { sessionId, idempotencyKey: "k", expectedTurnId }
    return connection.requestParsed("turn/retry", params, TurnStartResponseSchema)
  }
  // All three are sent before the first answer comes. The first bad answer ends the connection,
  // and the second retry is rejected with that same failure and not with one of its own.
  const results = await Promise.allSettled([
    retry("1"),
    retry("2"),
    connection.request("session/leases/read")
  ])
  // Exactly one failure is told, although both retries get an answer that doesn't fit.
  expect(failures).toEqual([
    expect.objectContaining({
      message: "App server returned an invalid turn/retry response",
      cause: expect.any(z.ZodError),
      stderr: "[REDACTED:api_key] is odd\n"
    })
  ])
  expect(results[0]).toEqual({ status: "rejected", reason: failures[0] })
  expect(results[1]).toEqual({ status: "rejected", reason: failures[0] })
  // Wrapped in a function because `request` throws at once here instead of returning a promise.
  expect(() => connection.request("session/leases/read")).toThrow(failures[0])
  await vi.waitFor(() => expect(isRunning(pid)).toBe(false), 10_000)
})

it.each<{ when: string; behave: (runtime: FixtureRuntime) => void; message: string }>([
  {
    when: "dies in the middle of a line",
    behave: ({ answers, write }) => {
      answers["session/leases/read"] = () => {
        // There is no line end, so the rest of the message could still come. `initialize` has used
        // `client-0`, which makes this the start of the answer to the read. The failure must name
        // the exit, not a broken message.
        write('{"jsonrpc":"2.0","id":"client-1","resu')
        process.exit(3)
      }
    },
    message: "App server exited with code 3"
  },
  {
    when: "is killed",
    behave: ({ answers }) => {
      // A process ended by a signal has no exit code, so the message names the signal.
      answers["session/leases/read"] = () => process.kill(process.pid, "SIGKILL")
    },
    message: "App server was ended by SIGKILL"
  },
  {
    when: "damages a message",
    behave: ({ answers, write }) => {
      // Here the line is complete but is no valid JSON. The process itself is in good order, so
      // it's the connection that has to end it.
      answers["session/leases/read"] = () => write('{"jsonrpc":"2.0","id":"client-1","resu\n')
    },
    message: "App server wrote a broken message"
  }
])("lets nobody wait when the runtime $when", async ({ behave, message }) => {
  const connection = await connect(behave)
  const pid = connection.processId()!
  await expect(connection.request("session/leases/read")).rejects.toMatchObject({ message })
  expect(connection.isOpen()).toBe(false)
  await vi.waitFor(() => expect(isRunning(pid)).toBe(false), 10_000)
})

it("lets nobody wait when the runtime falls silent", async () => {
  // Only `setInterval` is faked, so that a minute of silence can pass at once. Processes, streams
  // and `setTimeout` keep to real time.
  vi.useFakeTimers({ toFake: ["setInterval"] })
  onTestFinished(() => void vi.useRealTimers())
  const connection = await connect(({ answers }) => {
    answers["session/leases/read"] = () => {
      process.stderr.write("silent from now on\n")
      // Halts the process without ending it. Its streams stay open and no exit is reported, so
      // only the silence can give it away.
      process.kill(process.pid, "SIGSTOP")
    }
  })
  const pid = connection.processId()!
  const message = "App server no longer answers"
  // The expectation is attached before time moves on; otherwise the rejection could come with
  // nobody there to handle it.
  const asked = expect(connection.request("session/leases/read")).rejects.toMatchObject({ message })
  // Shows that the runtime has received the question and is about to halt. Moving the time earlier
  // could end the connection before that.
  await vi.waitFor(() => expect(connection.stderr()).toBe("silent from now on\n"))
  vi.advanceTimersByTime(60_000)
  await asked
  expect(connection.isOpen()).toBe(false)
  await vi.waitFor(() => expect(isRunning(pid)).toBe(false))
})

it("says that the runtime is gone before the last of its streams has ended", async () => {
  const connection = await connect(({ answers }) => {
    answers["session/leases/read"] = () => {
      // The child inherits the runtime's streams and holds them open for 60 seconds after the
      // runtime has gone. Waiting for their end would leave the request hanging that long.
      process.getBuiltinModule("node:child_process").spawn("sleep", ["60"], { stdio: "inherit" })
      process.exit(3)
    }
  })
  // Being async, it turns an error thrown by `request` into a rejection. So the same expectation
  // fits whether or not the connection already knows of the end.
  const ask = async () => connection.request("session/leases/read")
  const asked = expect(ask()).rejects.toBeInstanceOf(AppServerConnectionError)
  // Looks every 5 ms, so that the next question comes soon after the connection has noticed the
  // end.
  await vi.waitFor(() => expect(connection.isOpen()).toBe(false), { timeout: 10_000, interval: 5 })
  await expect(ask()).rejects.toBeInstanceOf(AppServerConnectionError)
  await asked
})

it("hears everything in its order, past noise, long lines and listeners that fail", async () => {
  const connection = await connect(({ answers, tell, write }) => {
    answers["session/leases/read"] = () => {
      // Output that is no message must not end the connection. It shows up in `stderr()` below,
      // without the empty line.
      write("A library says hello\n\n")
      // The lengths are 0, 3 and 6 million characters. "é" takes two bytes in UTF-8, so the
      // longest is about 12 MB and comes in many pieces, which may split a character.
      for (let index = 0; index < 3; index++) tell("warning", { message: "é".repeat(index * 3e6) })
    }
  })
  const heard: number[] = []
  // One listener rejects and the next one throws. Both stand before the one that counts, so a
  // failure that stopped the round would leave `heard` empty.
  connection.onMessage(() => Promise.reject(new Error("No")))
  connection.onMessage(() => {
    throw new Error("No")
  })
  const stop = connection.onMessage(({ params }) => {
    heard.push((params as { message: string }).message.length)
  })
  // The answer is sent after the three notifications. As order is kept, all of them have been
  // heard when it arrives.
  await connection.request("session/leases/read")
  expect(heard).toEqual([0, 3e6, 6e6])
  expect(connection.stderr()).toBe("A library says hello\n")
  stop()
  // The runtime sends its three notifications again, and the count below must stay at three.
  await connection.request("session/leases/read")
  expect(heard).toHaveLength(3)
})

/** Lets the runtime ask the app, and gives what it got. */
const asking = ({ answers, ask }: FixtureRuntime): void => {
  // The tool's name carries the method to ask for and its arguments carry the parameters. What the
  // app replies comes back as the answer, a `result` or an `error`.
  answers["session/mcpApp/callTool"] = ({ toolName, arguments: input }) =>
    ask(String(toolName), input)
}
const askBack = (connection: RpcAppServerConnection, method: string, params: unknown) =>
  connection.request("session/mcpApp/callTool", {
    sessionId,
    server: "app",
    toolName: method,
    arguments: params
  })

const caller = { rootSessionId: sessionId }
const aCall = { callId: "c1", name: "browser.read", input: {}, caller }

// Each case names what the runtime asks, what the app was given to answer with, and the whole
// reply. Tools that fail or are missing still give a `result` with an error inside; an `error`
// reply is for bad parameters, an invalid broker response or an unknown method.
it.each<{
  when: string
  options?: Partial<AppServerStartOptions>
  method: string
  params: unknown
  answer: unknown
}>([
  {
    when: "credentials",
    options: {
      platformCredentials: {
        // Repeats the audience in the credential, which shows that it was passed on from the
        // request.
        resolve: async ({ audience }) => ({ status: "available", credential: `for ${audience}` }),
        onInvalidated: () => () => {}
      }
    },
    method: "platformCredentials/resolve",
    params: { audience: "api" },
    answer: { result: { status: "available", credential: "for api" } }
  },
  {
    when: "credentials in the wrong way",
    method: "platformCredentials/resolve",
    params: { audience: 7 },
    answer: { error: { code: "invalid_params", message: "Invalid platform credential request" } }
  },
  {
    when: "credentials, and nobody has any",
    method: "platformCredentials/resolve",
    params: {},
    answer: {
      error: {
        code: "internal_error",
        message: "Platform credential broker returned an invalid response"
      }
    }
  },
  {
    when: "credentials while the service is away",
    options: {
      platformCredentials: {
        // A broker that rejects is no `error` reply: the runtime hears that credentials are
        // unavailable for now.
        resolve: () => Promise.reject(new Error("offline")),
        onInvalidated: () => () => {}
      }
    },
    method: "platformCredentials/resolve",
    params: {},
    answer: { result: { status: "unavailable", reason: "transient" } }
  },
  {
    when: "a tool",
    options: { clientToolExecutor: { callTool: async ({ name }) => ({ output: name }) } },
    method: "clientTool/call",
    params: aCall,
    answer: { result: { output: "browser.read" } }
  },
  {
    when: "a tool that fails without a word",
    options: { clientToolExecutor: { callTool: () => Promise.reject("no") } },
    method: "clientTool/call",
    params: aCall,
    answer: { result: { error: { code: "client_tool_failed", message: "Client tool failed" } } }
  },
  {
    when: "a tool that nobody runs",
    method: "clientTool/call",
    params: aCall,
    answer: {
      result: {
        error: {
          code: "client_tool_unavailable",
          message: "Client tool runner returned no valid result"
        }
      }
    }
  },
  {
    when: "what a tool touches, and nobody knows",
    options: { clientToolExecutor: { callTool: () => Promise.reject(new Error("No")) } },
    method: "clientTool/resolvePermission",
    params: { name: "browser.read", input: {}, caller },
    answer: { result: {} }
  },
  {
    when: "what nobody answers",
    method: "dadiVud/start",
    params: {},
    answer: { error: { code: "method_not_found", message: "Unknown method: dadiVud/start" } }
  }
])("answers the runtime when it asks for $when", async ({ options, method, params, answer }) => {
  const connection = await connect(asking, options)
  expect(await askBack(connection, method, params)).toEqual(answer)
})

it("runs a tool once for each call, and stops it when its turn was stopped", async () => {
  const signals: AbortSignal[] = []
  const connection = await connect(
    ({ answers, ask, tell }) => {
      answers["session/mcpApp/callTool"] = async ({ arguments: call }) => {
        // Both requests carry the call id "c1", and the second comes while the first still runs.
        // They must share one run and one result.
        const results = [ask("clientTool/call", call), ask("clientTool/call", call)]
        // Sent right behind the two requests, so the call is already known when the cancellation
        // arrives.
        tell("clientTool/cancelled", { callId: "c1" })
        return Promise.all(results)
      }
    },
    {
      clientToolExecutor: {
        callTool: (_call, signal) => {
          signals.push(signal)
          // Resolves only when the signal aborts. Without the cancellation neither request would
          // get its answer.
          return new Promise((resolve) =>
            signal.addEventListener("abort", () => resolve({ output: "stopped" }))
          )
        }
      }
    }
  )
  const stopped = { result: { output: "stopped" } }
  expect(await askBack(connection, "", aCall)).toEqual([stopped, stopped])
  // One signal means that the tool was started once for the two requests.
  expect(signals).toHaveLength(1)
})

it("runs no tool any more once it is closed", async () => {
  const callTool = vi.fn(async () => ({ output: "done" }))
  const connection = await connect(
    ({ ask }) => {
      // Else it could end before it hears the signal.
      setInterval(() => {}, 1000)
      // The runtime asks for a tool only after it was told to end, when the app has already closed
      // its side.
      process.on("SIGTERM", () => {
        void ask("clientTool/call", {
          callId: "c1",
          name: "a.b",
          input: {},
          caller: { rootSessionId: "s" }
        })
        // Exits once the text is written, so that "asked" isn't lost with the process.
        process.stderr.write("asked\n", () => process.exit())
      })
    },
    { clientToolExecutor: { callTool }, closeTimeoutMs: 20_000 }
  )
  await connection.close()
  // Waits for the proof that the runtime really got as far as asking. Without it, the check below
  // would also pass if no request had been made.
  await vi.waitFor(() => expect(connection.stderr()).toBe("asked\n"), 10_000)
  expect(callTool).not.toHaveBeenCalled()
})

it("lets others of the app answer, refusals too", async () => {
  const connection = await connect(asking)
  // The parameters are passed on as they are, here plain strings: "t1" comes back as the turn id.
  const stop = connection.answerRequests("dadiVud/send", async (params) => {
    // An error of this class keeps its code and message in the reply, and its data is an empty
    // object when none is given.
    if (params === "bad") throw new AppServerResponseError("conflict", "Busy")
    return { turnId: params }
  })
  const send = (params: string) => askBack(connection, "dadiVud/send", params)
  expect(await send("t1")).toEqual({ result: { turnId: "t1" } })
  expect(await send("bad")).toEqual({ error: { code: "conflict", message: "Busy", data: {} } })
  stop()
  // After `stop` nobody answers the method any more, and it is as unknown as one that was never
  // registered.
  expect(await send("t1")).toMatchObject({ error: { code: "method_not_found" } })
})

it("tells the runtime when its credentials hold no longer", async () => {
  const invalidated = new EventTarget()
  const connection = await connect(
    ({ answers, tell }) => {
      // Sends the parameters back as a notification, so that the test can see what the runtime was
      // told.
      answers["platformCredentials/invalidate"] = (params) => tell("warning", params)
    },
    {
      platformCredentials: {
        audience: "api",
        resolve: async () => null,
        onInvalidated: (listener) => {
          // The test can now set off the invalidation itself by dispatching "change".
          invalidated.addEventListener("change", listener)
          return () => {}
        }
      }
    }
  )
  // Listens before the event is dispatched, so that the notification can't be missed.
  const heard = new Promise((resolve) => connection.onMessage(({ params }) => resolve(params)))
  invalidated.dispatchEvent(new Event("change"))
  expect(await heard).toEqual({ audience: "api" })
})

it("gives up a start that was called off, and leaves no process", async () => {
  const start = new AbortController()
  // Taken from the callback, because `starting` gives no connection while the runtime hasn't
  // answered `initialize`.
  let connection: RpcAppServerConnection | undefined
  const starting = startAppServerConnection(
    aRuntime(({ answers }) => {
      process.stderr.write("thinking\n")
      // Is never answered, so the start can end only by being called off.
      answers["initialize"] = () => new Promise(() => {})
    }),
    start.signal,
    (spawned) => (connection = spawned)
  )
  // The runtime must have written its text before the start is called off, since the error is
  // expected to carry it.
  await vi.waitFor(() => expect(connection?.stderr()).toBe("thinking\n"), 10_000)
  start.abort()
  await expect(starting).rejects.toMatchObject({
    message: "App-server startup aborted",
    stderr: "thinking\n"
  })
  const refusing = aRuntime(({ answers }) => {
    answers["initialize"] = () => {
      // A refusal keeps the runtime's own code, so the caller can tell it from a runtime that
      // broke down.
      throw { code: "forbidden", message: "Not for you" }
    }
  })
  await expect(startAppServerConnection(refusing)).rejects.toMatchObject({ code: "forbidden" })
  // No such program exists, so there is no process at all, and the start must still reject instead
  // of waiting for an answer.
  const missing = { ...aRuntime(), command: { program: "/nowhere/runtime", args: [] } }
  await expect(startAppServerConnection(missing)).rejects.toThrow("App server did not start")
})
