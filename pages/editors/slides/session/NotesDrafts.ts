import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { oneAtATime } from "#shared/helpers/values/oneAtATime.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import type { IntentOutcome } from "./IntentQueue.ts"
import { PresentationEditorClientError } from "./PresentationEditorClient.ts"

type NotesIntent = IntentOf<"slide.notes">

/** What speakers write to their slides, until the deck has it. */
export class NotesDrafts {
  readonly #applyIntent: (intent: NotesIntent) => Promise<IntentOutcome>
  readonly #listeners = new Listeners()
  /** By their slides. */
  readonly #drafts = new Map<string, string>()

  constructor(applyIntent: (intent: NotesIntent) => Promise<IntentOutcome>) {
    this.#applyIntent = applyIntent
  }

  readonly subscribe = this.#listeners.subscribe

  /** Null where the deck has all that was typed. */
  draftOf(slideId: string): string | null {
    return this.#drafts.get(slideId) ?? null
  }

  write(slideId: string, text: string): void {
    this.#drafts.set(slideId, text)
    this.#listeners.tell()
  }

  readonly uncommitted = (): readonly NotesIntent[] =>
    Array.from(this.#drafts, ([slideId, text]) => ({ kind: "slide.notes", slideId, text }))

  /** Gives the deck what was typed. What it refuses stays, and is tried again at the next chance. */
  readonly commit = oneAtATime(async (): Promise<IntentOutcome | "failed"> => {
    let latest: IntentOutcome | "failed" = "committed"
    for (const intent of this.uncommitted()) {
      const outcome = await this.#applyIntent(intent).catch((error: unknown) =>
        isOfDeletedSlide(error) ? "committed" : "failed"
      )
      if (outcome !== "committed") latest = outcome
      // Somebody may have typed on.
      else if (this.draftOf(intent.slideId) === intent.text) this.#drafts.delete(intent.slideId)
    }
    this.#listeners.tell()
    return latest
  })
}

const isOfDeletedSlide = (error: unknown): boolean =>
  error instanceof PresentationEditorClientError && error.code === "stale-slide-target"
