import { SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Below the posts, as long as the lead is at it. Its answer is read out, not this. */
export function LeadWorkingRow({ name }: { readonly name: string }) {
  const t = useTranslations("Bots.room.lead")
  return (
    <p
      aria-hidden
      className="mx-auto flex w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] items-center gap-2 pt-2 pb-4 text-ui-xs text-muted"
    >
      <SivoLoader size="xs" variant="currentColor" />
      {t("is_working", { name })}
    </p>
  )
}
