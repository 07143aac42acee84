/*
 * Tests how keys, clicks and focus are shared between the confirmation card and the message field.
 * Chat plays the owner of the answers: each answer moves it on to the next of two items, and after
 * the second the card is gone. The mocks record what came through; they live as long as the
 * module, so openChat clears them before each mount.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { ChatInput, ChatInputProvider, useChatInput } from "../../composer/index.ts"
import type { PendingToolConfirmationItem, ToolConfirmationRequest } from "./ToolConfirmation.ts"
import { ToolConfirmationCard } from "./ToolConfirmationCard.tsx"

const items = ["first", "second"].map((id): PendingToolConfirmationItem => ({
  id,
  toolCall: { id, name: id, displayName: id, arguments: { to: id }, status: "pending" },
  queuedToolCallCount: 0,
  supportsFollowUpMessage: true
}))

const onAnswer = vi.fn<(id: string, request: ToolConfirmationRequest) => void>()
const onSubmit = vi.fn(() => true)

function Chat() {
  const [count, setCount] = useState(0)
  const [reason, setReason] = useState("")
  const input = useChatInput()
  const currentItem = items[count] ?? null
  // The status stays "asking", so the card is never busy or failed here. A typed reason belongs to
  // the first item alone.
  const held = { status: "asking" as const, answers: [], reasons: { first: reason } }
  return (
    <>
      {currentItem && (
        <ToolConfirmationCard
          items={items}
          isOffline={false}
          currentItem={currentItem}
          held={held}
          answer={(request) => {
            // Names the item that was on show at the press, so a second press that slipped through
            // would be recorded under "second".
            onAnswer(currentItem.id, request)
            setCount(count + 1)
          }}
          setReason={setReason}
          sendAgain={() => {}}
          changeAnswers={() => {}}
        />
      )}
      <ChatInput ref={input} hasAutoFocus onSubmit={onSubmit} />
    </>
  )
}

async function openChat() {
  onAnswer.mockClear()
  onSubmit.mockClear()
  await mount(
    <SivoKeybindingProvider>
      <ChatInputProvider>
        <Chat />
      </ChatInputProvider>
    </SivoKeybindingProvider>
  )
  // The card is found by a title that ends in a question mark, whichever item it asks about.
  return {
    field: page.getByRole("textbox", { name: "Message" }),
    card: page.getByRole("region", { name: /\?$/ })
  }
}

it("leaves the keys to whoever is writing", async () => {
  const { field } = await openChat()
  await userEvent.keyboard("hello")
  // Longer than the card waits for the focus.
  await new Promise((resolve) => setTimeout(resolve, 1000))
  await expect.element(field).toHaveFocus()
  await userEvent.keyboard("{Enter}")
  expect(onSubmit).toHaveBeenCalledOnce()
  expect(onAnswer).not.toHaveBeenCalled()
})

it("takes the focus when nobody writes: Enter allows, once, and letters go to the message", async () => {
  const { card, field } = await openChat()
  await expect.element(card).toHaveFocus()
  // The second Enter follows at once, when the next question must not take it yet.
  await userEvent.keyboard("{Enter}{Enter}")
  expect(onAnswer.mock.calls).toEqual([["first", { confirmation: "allow" }]])
  await userEvent.keyboard("but")
  await expect.element(field).toHaveTextContent("but")
})

it("takes a double click once", async () => {
  const { card } = await openChat()
  await expect.element(card).toHaveFocus()
  await userEvent.dblClick(page.getByRole("button", { name: "Allow once" }))
  expect(onAnswer.mock.calls).toEqual([["first", { confirmation: "allow" }]])
})

it("presses the button that has the focus", async () => {
  const { card } = await openChat()
  await expect.element(card).toHaveFocus()
  const deny = page.getByRole("button", { name: "Deny" })
  // Moves the focus without a press, so that Enter has to choose between this button and the
  // card's own allow.
  deny.element().focus()
  await userEvent.keyboard("{Enter}")
  // With nothing typed, a denial still carries a reason, the empty string.
  expect(onAnswer.mock.calls).toEqual([["first", { confirmation: "deny", reason: "" }]])
})

it("denies with the reason that was typed", async () => {
  const { card } = await openChat()
  await expect.element(card).toHaveFocus()
  await page.getByRole("textbox", { name: /Why not/ }).fill("They have paid")
  // The focus is in the reason field, where Enter denies, though the same key allows when the card
  // itself has the focus.
  await userEvent.keyboard("{Enter}")
  expect(onAnswer).toHaveBeenCalledWith("first", {
    confirmation: "deny",
    reason: "They have paid"
  })
})
