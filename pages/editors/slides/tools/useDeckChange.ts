import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"

/** Changes the deck, and says why when that comes to nothing. */
export function useDeckChange(): (intent: PresentationIntent) => Promise<void> {
  const t = useTranslations("Slides")
  const { session } = useOpenDeck()
  return async (intent) => {
    const outcome = await session.applyIntent(intent).catch(() => "failed" as const)
    if (outcome === "deck-full") toast.error(t("deck_full"))
    if (outcome === "failed") toast.error(t("not_changed"))
  }
}
