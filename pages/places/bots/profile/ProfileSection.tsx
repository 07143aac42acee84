/*
 * Gives the profile's sections a shared frame: a small heading, an optional count and the content,
 * with helpers for a row's glyph and for muted text. The section takes its accessible name from
 * the heading by a generated id.
 */
import { useId, type ReactNode } from "react"

interface SectionTitleProps {
  /** Of the heading, for the section that it names. */
  readonly titleId: string
  readonly title: string
  /**
   * Compared with undefined when drawn, so a count of 0 still shows.
   */
  readonly count?: number
}

const SectionTitle = ({ titleId, title, count }: SectionTitleProps) => (
  <h3 className="flex gap-1 text-ui-xs font-medium text-subtle">
    <span id={titleId}>{title}</span>
    {count !== undefined && <span className="font-normal tabular-nums">{count}</span>}
  </h3>
)

interface ProfileSectionProps extends Omit<SectionTitleProps, "titleId"> {
  readonly children: ReactNode
}

export function ProfileSection({ children, ...title }: ProfileSectionProps) {
  // `useId` keeps ids apart when several sections are on the page. It marks only the title's span,
  // so the count is not read as part of the section's name.
  const titleId = useId()
  return (
    <section aria-labelledby={titleId} className="grid gap-1 text-ui-sm">
      <SectionTitle titleId={titleId} {...title} />
      <div className="wrap-anywhere">{children}</div>
    </section>
  )
}

/** Of a row, for the eye alone. */
export const RowGlyph = ({ children }: { readonly children: ReactNode }) => (
  <span aria-hidden className="grid size-5 shrink-0 place-items-center">
    {children}
  </span>
)

export const QuietLine = ({ text }: { readonly text: string }) => (
  <p className="text-ui-xs text-muted">{text}</p>
)
