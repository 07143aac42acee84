import { useSyncExternalStore } from "react"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { type DeckDraft, LatePresentationEditor } from "../../../editors/slides/index.ts"
import { ChangedElsewhereAlert } from "../../../parts/saving/index.ts"

/** A deck's slides. */
export function DeckCanva({ deck }: { readonly deck: DeckDraft }) {
  const t = useTranslations("Chat.canvas.panel")
  const { readError, status } = useSyncExternalStore(deck.subscribe, deck.getState)
  if (readError) {
    return (
      <div role="alert" className="m-auto flex flex-col items-center gap-3 p-4 text-ui-sm">
        <p>{t("deck_unread")}</p>
        <SivoButton variant="secondary" onClick={() => void deck.load()}>
          {t("deck_retry")}
        </SivoButton>
      </div>
    )
  }
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      {status === "conflict" && (
        <ChangedElsewhereAlert className="m-2" onChoose={(whose) => void deck.choose(whose)} />
      )}
      <LatePresentationEditor draft={deck} />
    </div>
  )
}
