import { useLocale, useTranslations } from "../../../../base/i18n/index.ts"
import type { Estimate } from "./estimates.ts"
import { formatBytes } from "./formatBytes.ts"

/** Stands behind the words for a deletion, and says what it frees. */
export function DeleteEstimateText({ estimate }: { readonly estimate: Estimate | null }) {
  const t = useTranslations("settings.local_coding.storage")
  const locale = useLocale()
  if (!estimate) return null
  const bytes = formatBytes(estimate.bytes, locale)
  return <> {t(estimate.isLowerBound ? "frees_at_least" : "frees", { bytes })}</>
}
