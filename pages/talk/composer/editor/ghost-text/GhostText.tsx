import { useTranslations } from "../../../../base/i18n/index.ts"
import { fitScrollToOverflow } from "./fitScrollToOverflow.ts"
import "./ghost-text.css"

/** A text that the user may take over with one key. */
export function GhostText({ suggestion }: { readonly suggestion: string }) {
  const t = useTranslations("Chat.editor")
  return (
    <div aria-hidden contentEditable={false} className="ghost-text">
      <span ref={fitScrollToOverflow} dir="auto" className="ghost-text-window">
        <span>{suggestion}</span>
      </span>
      <kbd>{t("suggestion_key")}</kbd>
    </div>
  )
}
