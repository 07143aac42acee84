import { useTranslations } from "../../base/i18n/index.ts"
import type { UndoTrouble } from "./toStep.ts"

/** The rest is counted: whoever reads it wants to know where to look. */
const NAMED_PATHS = 4

/** Why changes are still there, and what can be done. */
export function TroubleText({ trouble }: { readonly trouble: UndoTrouble }) {
  const t = useTranslations("Chat.change_set_undo")
  if (trouble.type === "unanswered") return <p role="alert">{t("unanswered")}</p>
  if (trouble.type === "not_undoable") {
    return <p role="alert">{t("reason", { reason: trouble.reason ?? "other" })}</p>
  }
  const paths = trouble.paths.slice(0, NAMED_PATHS)
  const count = trouble.type === "changed" ? trouble.changedCount : trouble.leftCount
  const otherCount = count - paths.length
  return (
    <div role="alert">
      <p>{t(trouble.type, { count })}</p>
      <ul className="mt-1 wrap-anywhere">
        {paths.map((path, index) => (
          // oxlint-disable-next-line react/no-array-index-key -- two long paths may be cut to the same
          <li key={index}>
            <bdi>{path}</bdi>
          </li>
        ))}
        {otherCount > 0 && <li>{t("changed_more", { count: otherCount })}</li>}
      </ul>
    </div>
  )
}
