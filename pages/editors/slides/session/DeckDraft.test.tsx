/*
 * Checks when a DeckDraft hands unsaved changes to its keep service: not before loading is done,
 * and then even while notes are still being typed. The services are stubs, and promises that never
 * settle hold a draft in the state under test.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import { writeDeck } from "#engines/presentation/fixtures/writeDeck.ts"
import { DeckDraft } from "./DeckDraft.ts"
import type { KeptDeck } from "./KeptDeck.ts"

it("leaves alone what an earlier page has kept, until it is in the deck again", () => {
  const kept: unknown[] = []
  const draft = new DeckDraft({
    read: () => new Promise(() => {}),
    store: () => new Promise(() => {}),
    isConflict: () => false,
    keep: (deck) => kept.push(deck)
  })
  // The window is hidden while the file is on its way.
  draft.keepUnsaved()
  // Even a null would show up here, and it would mean that nothing is left to keep.
  expect(kept).toEqual([])
})

it("keeps notes on the disk while somebody types them", async () => {
  const keep = vi.fn<(deck: KeptDeck | null) => void>()
  const draft = new DeckDraft({
    read: async () => ({
      pptx: new Blob([writeDeck({ slides: [[]] })]),
      maxPptxBytes: 1_000_000,
      version: { versionId: "1", updatedAt: new Date(0) }
    }),
    // The save never finishes, so the change stays unsaved.
    store: () => new Promise(() => {}),
    isConflict: () => false,
    keep
  })
  onTestFinished(() => draft.end())
  await draft.whenLoaded
  const { session } = draft.getState()
  const { slideId } = session!.slides()[0]!
  session!.notes.write(slideId, "Breathe")
  const changes = [{ kind: "slide.notes", slideId, text: "Breathe" }]
  // Keeping waits for a timer of one second, hence the longer limit. Earlier calls may have passed
  // null, so only the last one counts.
  await vi.waitFor(() => expect(keep.mock.lastCall?.[0]?.changes).toEqual(changes), 3000)
})
