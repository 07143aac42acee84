/*
 * Checks what AcpMapper makes of answers, requests and errors of the agent protocol. Most tests
 * hand a mapper a plain record and compare the result, including the cases where it must refuse or
 * throw. The last one joins an agent and a client of the public SDK through streams in memory, so
 * the mapped records also have to survive being written as JSON and read again.
 */
import {
  agent,
  client,
  methods,
  ndJsonStream,
  RequestError,
  type SessionNotification
} from "@agentclientprotocol/sdk"
import { PassThrough, Readable, Writable } from "node:stream"
import { expect, it } from "vitest"
import { AcpMapper } from "./AcpMapper.ts"

/**
 * Shared by all tests of the file, so a test looks at the last entry and not at the number of
 * them.
 */
const warnings: string[] = []
const logger = {
  warn: (message: string) => void warnings.push(message),
  error: (message: string) => void warnings.push(message)
}

// The same code can have two names, as each call knows its own set: -32010 means something when a
// session is opened but is unexpected for a prompt, and -32012 the other way round.
it.each([
  { code: -32000, session: "auth-required", prompt: "auth-required" },
  { code: -32010, session: "configuration-error", prompt: "unexpected" },
  { code: -32011, session: "rate-limited", prompt: "rate-limited" },
  { code: -32012, session: "unexpected", prompt: "conversation-limit" }
])("names the failure $code", ({ code, session, prompt }) => {
  const failure = new RequestError(code, "No")
  expect(AcpMapper.sessionErrorFromAcp(failure).type).toBe(session)
  expect(AcpMapper.promptErrorFromAcp(failure).type).toBe(prompt)
})

it("tells a missing ability from a failure", () => {
  const missing = RequestError.methodNotFound("connectors/list")
  expect(AcpMapper.connectorsErrorFromAcp(missing).type).toBe("connectors-unavailable")
  // Carries no code, so both mappers fall back to "unexpected" with the error's own message.
  const plain = new Error("Cut off")
  const unexpected = { type: "unexpected", message: "Cut off" }
  expect(AcpMapper.connectorsErrorFromAcp(plain)).toEqual(unexpected)
  expect(AcpMapper.authSignOutErrorFromAcp(plain)).toEqual(unexpected)
})

const delegated = (record: unknown) => ({ _meta: { "browser-auth-delegated": record } })
// In the order of the checks: no record at all, another attempt, then the status. The second case
// is completed and still refused, since its attempt is b and a was expected.
it.each([
  { answer: {}, message: "Browser sign-in did not return completion details." },
  {
    answer: delegated({ attemptId: "b", status: "completed" }),
    message: "Browser sign-in completed for the wrong attempt."
  },
  {
    answer: delegated({ attemptId: "a", status: "failed" }),
    message: "Browser sign-in did not complete."
  },
  { answer: delegated({ attemptId: "a", status: "completed" }), message: undefined }
])("ends a sign-in in the browser: $message", ({ answer, message }) => {
  const outcome = AcpMapper.browserAuthDelegatedCompletionFromAcp(answer, "a")
  expect(outcome.ok ? undefined : outcome.error.message).toBe(message)
})

it("offers the ways to sign in that it knows", () => {
  // The env_var entry is missing from the result. In t2 the env is a number and is dropped, while
  // the args beside it are kept; t1 has neither and gets an empty list of args.
  const methods = [
    { id: "browser-auth-delegated", name: "Browser" },
    { id: "key", name: "Key", type: "env_var" },
    { id: "t1", name: "Terminal", type: "terminal" },
    {
      id: "t2",
      name: "Old",
      type: "terminal",
      _meta: { "terminal-auth": { args: ["login"], env: 3 } }
    }
  ]
  expect(AcpMapper.authMethodsFromAcp(methods)).toEqual([
    { type: "browser-auth-delegated", methodId: "browser-auth-delegated" },
    { type: "terminal", methodId: "t1", command: { args: [] } },
    { type: "terminal", methodId: "t2", command: { args: ["login"] } }
  ])
})

it.each([
  { request: { line: 10, limit: 5 }, range: { startLine: 10, endLine: 14 } },
  { request: { limit: 5 }, range: { startLine: 1, endLine: 5 } },
  { request: { line: 10 }, range: { startLine: 10, endLine: Infinity } },
  { request: {}, range: undefined }
])("reads lines $range for $request", ({ request, range }) => {
  expect(AcpMapper.readTextFileRequestFromAcp(request, "file:///a")).toEqual({
    uri: "file:///a",
    ...(range && { range })
  })
})

/**
 * Gives back a function, since toThrow has to make the call itself.
 */
const failureOf = (request: object) => () => AcpMapper.elicitationRequestFromAcp(request)
it("refuses what it can't ask the user", () => {
  // Each request below differs from this one in a single point, so the message shows which rule
  // refused it.
  const form = { mode: "form", sessionId: "s", message: "?" }
  expect(failureOf({ ...form, mode: "url" })).toThrow("Unsupported elicitation mode: url")
  expect(failureOf({ ...form, sessionId: undefined })).toThrow("Session-scoped elicitation")
  const requestedSchema = { properties: { a: { type: "number" } } }
  expect(failureOf({ ...form, requestedSchema })).toThrow("property type: number")
})

it("trusts no folder whose state it can't read", () => {
  // The record is there but not in the agreed form. The session still opens, with a warning, and
  // the state "trusted" inside it does not count.
  const answer = { sessionId: "s", _meta: { workspace_trust: { state: "trusted" } } }
  expect(AcpMapper.sessionFromAcp(answer, "/a", logger).session.trustStatus).toBe("untrusted")
  expect(warnings.at(-1)).toContain("workspace_trust did not match the contract")
})

it("throws for a picture that is none", () => {
  const item = { type: "image", mimeType: "image/png", data: "?" }
  expect(() => AcpMapper.displayContentFromAcp(item)).toThrow("damaged")
})

/**
 * The first stream is the one written to, the second the one read from.
 */
const streamOf = (output: PassThrough, input: PassThrough) =>
  ndJsonStream(
    Writable.toWeb(output) as WritableStream<Uint8Array>,
    Readable.toWeb(input) as ReadableStream<Uint8Array>
  )

it("speaks with a peer of the public protocol", async () => {
  const updates: SessionNotification["update"][] = []
  const asked: unknown[] = []
  const prompts: unknown[] = []
  // The choice sits inside a group, while the session below lists it without one.
  const model = {
    type: "select" as const,
    id: "m",
    name: "Model",
    category: "model",
    currentValue: "deep",
    options: [{ group: "g", name: "All", options: [{ value: "deep", name: "Deep" }] }]
  }
  // Two pipes, crossed: the agent reads there and writes back, the client the reverse.
  const [there, back] = [new PassThrough(), new PassThrough()]
  agent({ name: "peer" })
    .onRequest(methods.agent.initialize, () => ({ protocolVersion: 1 }))
    .onRequest(methods.agent.session.new, () => ({ sessionId: "s1", configOptions: [model] }))
    .onRequest(methods.agent.session.prompt, async ({ params, client: app }) => {
      prompts.push(params)
      const content = { type: "text" as const, text: "Hello" }
      const update = { sessionUpdate: "agent_message_chunk" as const, messageId: "m2", content }
      // The update and the question both go out before the prompt is answered, so the app has them
      // by the time its prompt request resolves.
      await app.notify(methods.client.session.update, { sessionId: "s1", update })
      await app.request(methods.client.session.requestPermission, {
        sessionId: "s1",
        toolCall: { toolCallId: "t1" },
        options: [
          { optionId: "y", name: "Yes", kind: "allow_once" },
          { optionId: "n", name: "Never", kind: "reject_always" }
        ]
      })
      return { stopReason: "end_turn" }
    })
    .connect(streamOf(back, there))
  const { agent: peer } = client({ name: "Oska" })
    .onNotification(methods.client.session.update, ({ params }) => void updates.push(params.update))
    .onRequest(methods.client.session.requestPermission, ({ params }) => {
      // Answers in the protocol's own form, but keeps the mapped question for the check below,
      // where the reject_always option no longer appears.
      asked.push(AcpMapper.permissionRequestFromAcp(params))
      return { outcome: { outcome: "selected", optionId: "y" } }
    })
    .connect(streamOf(there, back))

  await peer.request(methods.agent.initialize, { protocolVersion: 1 })
  const answer = await peer.request(methods.agent.session.new, { cwd: "/a", mcpServers: [] })
  // This answer has no workspace_trust record, and the folder counts as trusted; it is a record
  // that can't be read that makes it untrusted.
  expect(AcpMapper.sessionFromAcp(answer, "/a", logger)).toMatchObject({
    session: { sessionId: "s1", cwd: "/a", trustStatus: "trusted" },
    agentSessionConfig: { model: { current: "deep", choices: [{ id: "deep", name: "Deep" }] } }
  })
  const displayContent = [{ type: "text", text: "Hi" }]
  const resolvedContent = [{ type: "text" as const, text: "Hi" }]
  const prompt = { sessionId: "s1", messageId: "m1", resolvedContent, displayContent }
  await peer.request(methods.agent.session.prompt, AcpMapper.promptToAcp(prompt, 1, "oska"))
  expect(prompts).toMatchObject([{ prompt: resolvedContent }])
  expect(asked).toEqual([
    {
      sessionId: "s1",
      toolCallId: "t1",
      options: [{ optionId: "y", kind: "allow_once", name: "Yes", scopes: undefined }]
    }
  ])
  const [update] = updates
  // Comparing the kind first narrows the type for the mapper. Were the update missing or of
  // another kind, the value would not equal the event and the test would fail.
  expect(
    update?.sessionUpdate === "agent_message_chunk" && AcpMapper.chunkEventFromAcp("s1", update)
  ).toEqual({ type: "agent_message_chunk", sessionId: "s1", messageId: "m2", content: "Hello" })
  // Plays the metadata back just as the agent received it, beside a different text. That the
  // result is "Hi" and not "Shorter" shows that the stored display content wins over the chunk.
  const { _meta } = prompts[0] as { readonly _meta: Record<string, unknown> }
  const again = { content: { type: "text", text: "Shorter" }, messageId: "m1", _meta }
  expect(AcpMapper.userMessageChunkEventFromAcp("s1", again)).toMatchObject({
    content: displayContent,
    replace: true
  })
})
