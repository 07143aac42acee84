import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import type { IntentOutcome } from "../session/IntentQueue.ts"

interface DeckChangeOptions {
  /** The open text is closed first: it may not be where it was afterwards. */
  readonly endsText?: boolean
}

/** Changes the deck, and says so when that comes to nothing. */
export function useDeckChange(): (
  intent: PresentationIntent,
  options?: DeckChangeOptions
) => Promise<void> {
  const { session } = useOpenDeck()
  const tellOutcome = useOutcomeToast()
  return async (intent, { endsText = false } = {}) => {
    const isReady = !endsText || (await session.texts.settle()) === "settled"
    const outcome = isReady
      ? await session.applyIntent(intent).catch(() => "failed" as const)
      : "failed"
    tellOutcome(outcome)
  }
}

/** Says so when a change has come to nothing. */
export function useOutcomeToast(): (outcome: IntentOutcome | "failed") => void {
  const t = useTranslations("Slides")
  return (outcome) => {
    if (outcome === "deck-full") toast.error(t("deck_full"))
    if (outcome === "failed") toast.error(t("not_changed"))
  }
}
