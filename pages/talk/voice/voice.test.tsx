/*
 * Tests the voice conversation with a made-up room: the card in a real browser, entering and
 * leaving, and the functions behind the waveform. `startTalking` hands out the promises by which a
 * test decides when the room opens or fails, so `opening` has to be settled before `started` is
 * awaited. `showCard` then mounts the card with as much of a chat as it needs, and what is told
 * through `tell` reaches it only after that.
 */
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { AGENT_CHAT_TOPIC } from "#shared/service/voiceRoom.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { ChatInputProvider } from "../composer/index.ts"
import { ChatProvider, type ChatContextValue } from "../conversation/index.ts"
import { VoiceConversationCard } from "./card/VoiceConversationCard.tsx"
import { MicrophoneUnavailable } from "./room/MicrophoneUnavailable.ts"
import type { DataMessage, OpenVoiceRoomOptions, VoiceRoom } from "./room/openVoiceRoom.ts"
import { trackReferenceToMediaStream } from "./room/trackReferenceToMediaStream.ts"
import { VoiceConversation, type VoiceFailure } from "./VoiceConversation.ts"
import { VoiceConversationContext } from "./VoiceConversationContext.ts"
import { getWaveformFill } from "./wave/getWaveformFill.ts"
import { sampleWaveformLevel, WAVEFORM_LEVELS } from "./wave/sampleWaveformLevel.ts"

/** A conversation whose room opens when the test says so. */
function startTalking() {
  const listeners = new Set<(message: DataMessage) => void>()
  // What `setListening` was called with, in order.
  const listening: boolean[] = []
  const room: VoiceRoom = {
    onData(listener) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    setListening: async (isListening) => void listening.push(isListening)
  }
  // The test settles `opening`. `entered` settles by itself, once the conversation has loaded the
  // room's code and calls it.
  const opening = Promise.withResolvers<VoiceRoom>()
  const entered = Promise.withResolvers<OpenVoiceRoomOptions>()
  const conversation = new VoiceConversation({
    join: async () => ({ token: "token" }),
    loadRoom: async () => (options) => {
      entered.resolve(options)
      return opening.promise
    }
  })
  const failures: VoiceFailure[] = []
  const request = { chatId: "chat", productType: "chat" } as const
  const started = conversation.start("wss://a.test", request, (failure) => failures.push(failure))
  const tell = (topic: string, text: string): void => {
    const payload = new TextEncoder().encode(text)
    for (const listener of listeners) listener({ topic, payload })
  }
  return {
    conversation,
    room,
    opening,
    entered: entered.promise,
    started,
    failures,
    listening,
    tell
  }
}

/** Gives the answers that the chat was told to read. */
async function showCard(conversation: VoiceConversation): Promise<readonly unknown[]> {
  const read: unknown[] = []
  // The card uses nothing else of the chat, which is why the cast below is enough.
  const chat = { conversation: { readAnswer: async (answer: unknown) => read.push(answer) } }
  await mount(
    <ChatInputProvider>
      <ChatProvider value={chat as unknown as ChatContextValue}>
        <VoiceConversationContext value={conversation}>
          <VoiceConversationCard />
        </VoiceConversationContext>
      </ChatProvider>
    </ChatInputProvider>
  )
  return read
}

const heard = (text: string) => JSON.stringify({ type: "heard", text })

it("shows what the agent tells of the chat, and nothing else that is said in the room", async () => {
  const { conversation, room, opening, started, tell } = startTalking()
  opening.resolve(room)
  await started
  const read = await showCard(conversation)
  const answer = { id: "answer", version: 1 }
  tell(AGENT_CHAT_TOPIC, heard("How long"))
  tell("another topic", heard("Not for us"))
  // Broken JSON and an unknown type come after "How long" on purpose: if either were passed on as
  // an event, it would clear the text that is expected next.
  tell(AGENT_CHAT_TOPIC, "{")
  tell(AGENT_CHAT_TOPIC, JSON.stringify({ type: "of a newer agent" }))
  await expect.element(page.getByText("How long")).toBeVisible()
  tell(AGENT_CHAT_TOPIC, JSON.stringify({ type: "answer", chatId: "chat", answer }))
  await expect.element(page.getByText("How long")).not.toBeInTheDocument()
  // The event carries the chat's id beside the answer; the card puts both into one object.
  expect(read).toEqual([{ ...answer, chatId: "chat" }])
})

it("closes the microphone while nobody sees the window", async () => {
  const { conversation, room, opening, started, listening } = startTalking()
  opening.resolve(room)
  await started
  await showCard(conversation)
  // The property can't be assigned, so its getter is replaced. The card reads it again only on the
  // event, which is therefore sent by hand.
  const visibility = vi.spyOn(document, "visibilityState", "get")
  for (const state of ["hidden", "visible"] as const) {
    visibility.mockReturnValue(state)
    document.dispatchEvent(new Event("visibilitychange"))
    // Polls, because the room is told in an effect, after the card has rendered again.
    await expect.poll(() => listening.at(-1)).toBe(state === "visible")
  }
  visibility.mockRestore()
  await page.getByRole("button", { name: "Switch the microphone off" }).click()
  // The first `true` comes from mounting, the next two from hiding and showing the page, the last
  // `false` from the button.
  expect(listening).toEqual([true, false, true, false])
})

it("leaves a room that is still opening, and says nothing of it", async () => {
  const { conversation, entered, opening, started, failures } = startTalking()
  // Makes sure that the room is already being opened when the conversation ends, and that there is
  // a signal to look at.
  const { signal, onLost } = await entered
  conversation.end()
  expect(signal.aborted).toBe(true)
  // As `openVoiceRoom` does when its signal is aborted on the way in. `started` has to resolve all
  // the same.
  opening.reject(new Error("Left"))
  await started
  // A loss that is reported after the end must not count as a failure either.
  onLost()
  expect(conversation.getState()).toBeNull()
  expect(failures).toEqual([])
})

it("says why nobody can talk", async () => {
  const { conversation, opening, started, failures } = startTalking()
  // The class of the error decides on the reason: this one becomes "microphone".
  opening.reject(new MicrophoneUnavailable())
  await started
  expect(conversation.getState()).toBeNull()
  expect(failures).toEqual(["microphone"])
})

/**
 * The whole wave at one phase, a level for each column.
 */
const wave = (phase: number) =>
  WAVEFORM_LEVELS.map((_, column) => sampleWaveformLevel(column, phase))

it("passes the levels by, and is flat beyond them", () => {
  const count = WAVEFORM_LEVELS.length
  expect(wave(0)).toEqual(WAVEFORM_LEVELS)
  expect(wave(count)).toEqual(wave(0))
  // Column 1 stands at index 0.5 here, halfway between the levels 1 and 2, which gives 1.5.
  expect(sampleWaveformLevel(1, 0.5)).toBe((WAVEFORM_LEVELS[0] + WAVEFORM_LEVELS[1]) / 2)
  // With 20 levels the phase is 39, and (0 - 39 + 20) % 20 is -19, as `%` keeps the sign. No level
  // has that index, hence 0.
  expect(sampleWaveformLevel(0, 2 * count - 1)).toBe(0)
})

// The active cases lie on both sides of the border between rows 1 and 2, where levels 3 and 4
// change their shade.
it.each([
  { level: 4, row: 1, variant: "active", fill: "#ff4f1f" },
  { level: 4, row: 2, variant: "active", fill: "#ff681f" },
  { level: 3, row: 1, variant: "active", fill: "#ff5f1f" },
  { level: 3, row: 2, variant: "active", fill: "#ff7620" },
  { level: 2, row: 3, variant: "active", fill: "#ff7b17" },
  { level: 4, row: 0, variant: "idle", fill: "#bbb8b1" },
  { level: 1, row: 3, variant: "idle", fill: "#d1cec7" }
] as const)("fills row $row at level $level, $variant", ({ level, row, variant, fill }) => {
  expect(getWaveformFill(level, row, variant)).toBe(fill)
})

it("hears only a track that still sounds", () => {
  // Gives a real audio track without asking for a microphone.
  const { stream } = new AudioContext().createMediaStreamDestination()
  const [mediaStreamTrack] = stream.getAudioTracks() as [MediaStreamTrack]
  // The track itself stays the same; only the kind that the reference claims differs.
  const ofKind = (kind: string) => ({ publication: { track: { kind, mediaStreamTrack } } })
  expect(trackReferenceToMediaStream(ofKind("audio"))?.getTracks()).toEqual([mediaStreamTrack])
  expect(trackReferenceToMediaStream(ofKind("video"))).toBeNull()
  expect(trackReferenceToMediaStream({})).toBeNull()
  // Sets `readyState` to "ended" at once, so nothing has to be awaited.
  mediaStreamTrack.stop()
  expect(trackReferenceToMediaStream(ofKind("audio"))).toBeNull()
})
