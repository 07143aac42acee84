/*
 * Mounts the pending app calls of one answer in a browser page, against a stubbed tools API and a
 * stubbed conversation, and checks which results the service is told. `openChat` builds the scene
 * and hands back what a test steers and reads: `state` may be changed midway, `output` is settled
 * by hand, while `runs` and `sent` record what reached the app and the service. The tests then
 * press the buttons a user would see, or none, and compare `sent` with the expected results.
 */
import type { Schema } from "effect"
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import type { ChatMessage, TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import type { AppProvidedToolsApi } from "../../../parts/app-provided-tools/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { ChatInputProvider } from "../../composer/index.ts"
import { ChatProvider, type ChatContextValue } from "../../conversation/index.ts"
import { readAppCalls } from "./AppCall.ts"
import { AppCalls } from "./AppCalls.tsx"

/**
 * Counts up so that each message has an id of its own: `answer 0`, then `answer 1`.
 */
let messageNumber = 0
const aWaitingAnswer = (): ChatMessage =>
  aMessage({
    id: `answer ${messageNumber++}`,
    role: "assistant",
    contentChunks: [
      {
        type: "task_callback",
        callbackId: "call",
        callbackName: "client_tool_call",
        taskName: "web_app_tide-table__tides",
        input: { harbour: "Westhaven" },
        result: { status: "pending" }
      }
    ]
  })

/** A chat whose answer waits for the tide table. The app and the service do what the test says. */
async function openChat({ isAppOpen = true, requiresConfirmation = true } = {}) {
  // The cards get the name "Tide table" from this entry, which is found by matching its id with
  // the tool's name.
  answerService({
    "apps.catalog": () => [{ id: "tide-table", title: "Tide table", description: "", url: "" }]
  })
  // Read afresh at each use, so a test can change it after mounting: `isTaking` is the service's
  // reply, `messages` is what the conversation knows.
  const state = { isAppOpen, isTaking: true, messages: [aWaitingAnswer()] }
  const runs: Schema.Json[] = []
  // Left open so that the test decides when and how the app ends.
  const output = Promise.withResolvers<Schema.Json>()
  const sent: TaskCallbackAnswer["result"][] = []
  // With the group's name below, this has to give the `taskName` of the waiting call, or the call
  // would count as missing.
  const tool = { name: "tides", description: "", inputSchema: {}, outputSchema: {} }
  const api: AppProvidedToolsApi = {
    getAppProvidedToolsCatalog: async () => ({
      groups: state.isAppOpen
        ? [
            {
              name: "web_app tide-table",
              description: "",
              tools: [{ ...tool, requiresConfirmation }]
            }
          ]
        : []
    }),
    // Records the arguments before it waits, so a test can tell from `runs` that the app was
    // reached.
    executeAppProvidedToolCallback(request) {
      runs.push(request.arguments)
      return output.promise
    },
    allowAppProvidedToolCall: async () => {},
    ownsToolName: () => true
  }

  function Chat() {
    const [messages, setMessages] = useState(state.messages)
    const [message] = messages
    const conversation = {
      name: "chat",
      // A getter, because `goOn` looks here after the calls have ended and has to find what
      // `state` holds by then.
      get messages() {
        return state.messages
      },
      forgetUnsentAnswers() {},
      refreshMessages: async () => setMessages(state.messages),
      async onTaskCallbackResume(_: unknown, [answer]: readonly TaskCallbackAnswer[]) {
        sent.push(answer!.result)
        // A taken answer removes the message, and its cards with it; a refused one leaves them in
        // place.
        if (state.isTaking) setMessages([])
        return state.isTaking
      }
    }
    // With a `requestId` of null each call would ask for leave, even for a tool that requires no
    // confirmation.
    const value = { conversation, messages, chatId: "chat", requestId: "request", error: null }
    return (
      <ChatProvider value={value as unknown as ChatContextValue}>
        {message && (
          <AppCalls id={message.id} calls={readAppCalls(message)} message={message} api={api} />
        )}
      </ChatProvider>
    )
  }
  await mount(
    <ExampleAccount>
      <SivoKeybindingProvider>
        <ChatInputProvider>
          <Chat />
        </ChatInputProvider>
      </SivoKeybindingProvider>
    </ExampleAccount>
  )
  return { state, runs, sent, output }
}

const button = (name: string) => page.getByRole("button", { name })
/** A card takes no press that was meant for what stood there before. */
const allow = async () => {
  await expect.element(button("Allow once")).toBeVisible()
  await new Promise((resolve) => setTimeout(resolve, 600))
  // Two presses must still come to one run; another would add an entry to `sent`.
  await userEvent.dblClick(button("Allow once"))
}

it("runs a call once it is allowed, and keeps the output until the service has it", async () => {
  const { state, runs, sent, output } = await openChat()
  state.isTaking = false
  await allow()
  await expect.element(page.getByText("Tide table is working on it")).toBeVisible()
  output.resolve(["02:40"])
  await expect.element(button("Send again")).toBeVisible()
  state.isTaking = true
  await new Promise((resolve) => setTimeout(resolve, 600))
  await button("Send again").click()
  // One entry for each time the service was told: the send it refused and the one it took.
  await expect.poll(() => sent).toEqual([{ output: ["02:40"] }, { output: ["02:40"] }])
  expect(runs[0]).toEqual({ harbour: "Westhaven" })
  await expect.element(page.getByRole("region")).not.toBeInTheDocument()
})

it("runs a tool that needs no leave by itself", async () => {
  const { sent, output } = await openChat({ requiresConfirmation: false })
  output.reject(new Error("Out of order"))
  // `runAppCall` turns the rejection into this code and keeps the error's message.
  await expect
    .poll(() => sent)
    .toEqual([{ error: { code: "client_tool_failed", message: "Out of order" } }])
})

it.each([
  {
    when: "the user says no",
    isAppOpen: true,
    act: async () => {
      await expect.element(button("Deny")).toBeVisible()
      await new Promise((resolve) => setTimeout(resolve, 600))
      await button("Deny").click()
    },
    code: "client_tool_denied"
  },
  {
    when: "the app never answers",
    isAppOpen: true,
    // `output` stays unsettled here, so the run lasts until the press aborts its signal, which is
    // reported as unavailable and not as failed.
    act: async () => {
      await allow()
      await button("Go on without it").click()
    },
    code: "client_tool_unavailable"
  },
  {
    when: "the app is closed",
    isAppOpen: false,
    // The catalog has no groups now, so the tool stays missing, and the card appears after the
    // second look for it.
    act: async () => {
      await expect.element(button("Open Tide table")).toBeVisible()
      await button("Go on without it").click()
    },
    code: "client_tool_unavailable"
  }
])("goes on without the tool when $when", async ({ act, code, isAppOpen }) => {
  const { sent } = await openChat({ isAppOpen })
  await act()
  await expect.poll(() => sent).toEqual([{ error: expect.objectContaining({ code }) }])
})

it("tells nothing when the answer does not wait any more", async () => {
  const { state, runs, sent, output } = await openChat()
  await allow()
  // The run has to be under way before the message goes, so that the check after the run is what
  // notices.
  await vi.waitUntil(() => runs.length > 0)
  state.messages = []
  output.resolve("late")
  await expect.element(page.getByRole("region")).not.toBeInTheDocument()
  // Checked after the card has gone, as an empty list any earlier would prove nothing.
  expect(sent).toEqual([])
})
