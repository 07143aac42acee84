import { expect, it } from "vitest"
import { DeckDraft } from "./DeckDraft.ts"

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
  expect(kept).toEqual([])
})
