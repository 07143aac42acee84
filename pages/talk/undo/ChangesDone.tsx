/*
 * Lists up to six changes by name and sums up the others in one more line. The limit holds for all
 * titles together, not for each one.
 */
import type { ChangeTitle } from "#shared/desktop/computer-access/ChangeTitle.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { ChangeLine } from "../approvals/index.ts"

const SHOWN_LINES = 6

/** What the assistant did, by names and places. The rest is counted. */
export function ChangesDone({ titles }: { readonly titles: readonly ChangeTitle[] }) {
  const t = useTranslations("Chat.change_set_undo")
  const lines = titles.flatMap(({ changes }) => changes)
  const shown = lines.slice(0, SHOWN_LINES)
  // With eight lines whose last two count 1 and 3, and one title with 5 other changes, the list is
  // [1, 3, 5] and the last line tells of 9.
  const otherCounts = [
    ...lines.slice(SHOWN_LINES).map(({ count }) => count),
    ...titles.map(({ otherChanges }) => otherChanges?.count ?? 0)
  ]
  const otherCount = otherCounts.reduce((sum, count) => sum + count, 0)
  // The counted line never stands alone: it needs at least one named line above it.
  if (shown.length === 0) return null
  return (
    <ul className="wrap-anywhere text-subtle">
      {shown.map((line, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- two lines may say the same
        <li key={index}>
          <ChangeLine change={line} />
        </li>
      ))}
      {otherCount > 0 && <li>{t("other_changes", { count: otherCount })}</li>}
    </ul>
  )
}
