import { PRESENTATION_DECK_LIMITS } from "#shared/records/canvas/deckLimits.ts"
import type { PresentationBuildProgress } from "#shared/records/chat/index.ts"
import { buildingDeckRead } from "../../../documents/canvas-records/index.ts"
import { DeckDraft, type DeckFile } from "../../../editors/slides/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/** Each report may name another state of the deck. */
const reports = new WeakMap<DeckDraft, BuildReports>()

/** A deck that an answer is building, to look at. */
export function createBuildingDeck(): DeckDraft {
  const latest = new BuildReports()
  const deck = new DeckDraft({ read: latest.readDeck, isConflict: () => false })
  reports.set(deck, latest)
  return deck
}

/** Shows what has come since then. */
export function followBuild(deck: DeckDraft, progress: PresentationBuildProgress): void {
  reports.get(deck)?.take(progress)
  deck.takeIn(toVersion(progress))
}

class BuildReports {
  #latest: PresentationBuildProgress | null = null
  #next = Promise.withResolvers<void>()

  take(progress: PresentationBuildProgress): void {
    this.#latest = progress
    this.#next.resolve()
    this.#next = Promise.withResolvers()
  }

  /** A state that can't be read is passed over: the next one is on its way. */
  readonly readDeck = async (): Promise<DeckFile> => {
    for (;;) {
      const report = this.#latest
      const next = this.#next.promise
      const file = report && (await fetchDeck(report))
      if (file) return file
      await next
    }
  }
}

async function fetchDeck(progress: PresentationBuildProgress): Promise<DeckFile | null> {
  if (progress.deckPath === "") return null
  const pptx = await queryClient.fetchQuery(buildingDeckRead(progress)).catch(() => null)
  return (
    pptx && {
      pptx,
      maxPptxBytes: PRESENTATION_DECK_LIMITS.maxReadOnlyPptxBytes,
      version: toVersion(progress)
    }
  )
}

const toVersion = ({ deckVersion }: PresentationBuildProgress) => ({
  versionId: `building ${deckVersion}`,
  updatedAt: new Date(deckVersion)
})
