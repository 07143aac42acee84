/*
 * Shows the space taken in total, the state of the disk, a bar with its legend and a line of
 * notes. The bar and the legend use one list of categories and share its colours. Each part of the
 * bar grows by its bytes, so widths follow the sizes without percentages being worked out, and the
 * bar is hidden from screen readers because the legend says the same.
 */
import type { StorageSnapshot, StorageUsage } from "#shared/desktop/local-code-storage/rpc.ts"
import { SivoFlex, SivoTypographyP } from "../../../../base/design-system/index.ts"
import { useLocale, useNow, useTranslations } from "../../../../base/i18n/index.ts"
import { CATEGORY_SWATCH, summarizeCategories } from "./categories.ts"
import { DetailLine } from "./DetailLine.tsx"
import { formatBytes } from "./formatBytes.ts"
import { summaryNotes, type SummaryNote } from "./summaryNotes.ts"

export interface StorageSummaryProps {
  readonly usage: StorageUsage
  readonly snapshot: StorageSnapshot
}

/** How much of the disk coding takes, and for what. */
export function StorageSummary({ usage, snapshot }: StorageSummaryProps) {
  const t = useTranslations("settings.local_coding.storage")
  const locale = useLocale()
  // Draws again every minute, so that the age of the figures goes on counting while no new
  // snapshot comes.
  const now = useNow({ updateInterval: 60_000 })
  const categories = summarizeCategories(snapshot)
  // The sum of the categories and not the used space of the disk: 1,958,000,000 + 820,000 +
  // 302,000,000 + 96,000,000 gives 2,356,820,000 bytes.
  const total = categories.reduce((sum, { bytes }) => sum + bytes, 0)
  const { freeBytes, totalBytes } = usage.disk
  // The texts take different values, so the note about the age is told apart by its key, and the
  // others by whether they carry a count.
  const sayNote = (note: SummaryNote): string => {
    if (note.key === "updated") return t("updated", { since: note.since })
    return "count" in note ? t(note.key, { count: note.count }) : t(note.key)
  }
  // The clock above moves once a minute and can lie behind a fresh snapshot. Figures measured 30
  // seconds after its last step would be -30 seconds old; the larger of the two makes that 0.
  const notes = summaryNotes(usage, snapshot, Math.max(now.getTime(), snapshot.measuredAt), locale)
  return (
    <SivoFlex direction="column" gap={2.5}>
      <SivoFlex wrap="wrap" justifyContent="between" className="gap-x-6 gap-y-1">
        <DetailLine label={t("total")}>{formatBytes(total, locale)}</DetailLine>
        <DetailLine label={t("disk")}>
          {t("disk_value", {
            free: formatBytes(freeBytes, locale),
            total: formatBytes(totalBytes, locale)
          })}
        </DetailLine>
      </SivoFlex>
      <div aria-hidden className="flex h-2 gap-px overflow-hidden rounded-full bg-muted">
        {categories.map(({ category, bytes }) => (
          <div key={category} className={CATEGORY_SWATCH[category]} style={{ flexGrow: bytes }} />
        ))}
      </div>
      <ul className="flex flex-wrap gap-x-4 gap-y-1 text-ui-sm text-muted">
        {categories.map(({ category, bytes }) => (
          <li key={category} className="flex items-center gap-1.5 tabular-nums">
            <span
              aria-hidden
              className={`size-2 shrink-0 rounded-full ${CATEGORY_SWATCH[category]}`}
            />
            {t(`categories.${category}`)} {formatBytes(bytes, locale)}
          </li>
        ))}
      </ul>
      {notes.length > 0 && (
        <SivoTypographyP size="xs" variant="subtle">
          {notes.map(sayNote).join(" · ")}
        </SivoTypographyP>
      )}
    </SivoFlex>
  )
}
