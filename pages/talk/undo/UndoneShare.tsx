import { useTranslations } from "../../base/i18n/index.ts"

/** How far an undo of many files is. `share`: from 0 to 1, undefined where there is nothing to tell. */
export function UndoneShare({ share }: { readonly share: number | undefined }) {
  const t = useTranslations("Chat.change_set_undo")
  return (
    share !== undefined && (
      <span className="shrink-0 text-subtle tabular-nums">{t("undone_share", { share })}</span>
    )
  )
}
