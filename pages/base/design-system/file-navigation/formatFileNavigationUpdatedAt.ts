import { DAY, MINUTE } from "../duration/formatDuration.ts"

export interface UpdatedAtTexts {
  /** Those of the date library, in the user's language. */
  readonly format: (date: Date, format: string) => string
  readonly formatDistanceToNow: (date: Date, options: { readonly addSuffix: boolean }) => string
  readonly justNowLabel: string
  readonly updatedAt: string | null | undefined
  /** The sentence around a time. */
  readonly updatedAtLabel: (time: string) => string
  readonly updatedUnknownLabel: string
}

/** When something was last changed, such as "Updated 3 hours ago". */
export function formatFileNavigationUpdatedAt({
  format,
  formatDistanceToNow,
  justNowLabel,
  updatedAt,
  updatedAtLabel,
  updatedUnknownLabel
}: UpdatedAtTexts): string {
  const date = new Date(updatedAt ?? Number.NaN)
  if (Number.isNaN(date.getTime())) return updatedUnknownLabel
  const ageMs = Date.now() - date.getTime()
  // A clock that goes wrong says a time to come: that one is shown as it is.
  if (ageMs < 0 || ageMs > 7 * DAY) return updatedAtLabel(format(date, "PPP"))
  return updatedAtLabel(
    ageMs < MINUTE ? justNowLabel : formatDistanceToNow(date, { addSuffix: true })
  )
}
