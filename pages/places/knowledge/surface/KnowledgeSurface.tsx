/*
 * Holds the frame shared by the knowledge pages: a toolbar, a scrolling column for the article,
 * and a box for messages about its state. The parts keep no state and don't depend on each other,
 * so a page combines those it needs.
 */
import type { AriaRole, ReactNode } from "react"
import { documentSurfaceVariants } from "../../../base/design-system/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"

/**
 * Without actions the box for them is left out, too.
 */
export interface KnowledgeSurfaceToolbarProps {
  readonly breadcrumbs: ReactNode
  readonly actions?: ReactNode
}

/** In the window's title bar. */
export const KnowledgeSurfaceToolbar = ({ breadcrumbs, actions }: KnowledgeSurfaceToolbarProps) => (
  <PageHeader>
    <header className="flex min-w-0 flex-1 items-center justify-between gap-2">
      {breadcrumbs}
      {actions && <div className="flex shrink-0 items-center gap-1">{actions}</div>}
    </header>
  </PageHeader>
)

export interface KnowledgeSurfaceContentProps {
  /** "compact" is the narrowest, "root" the widest. */
  readonly width?: "compact" | "document" | "root"
  readonly articleClassName?: string
  readonly children: ReactNode
}

/**
 * The outer div is what scrolls, so a new key on this component starts at the top again, which
 * KnowledgeReaderPage uses for folders. min-h-0 lets it become smaller than its content, without
 * which it would grow instead of scrolling. The stable gutter keeps the text from shifting when a
 * scrollbar appears.
 */
export function KnowledgeSurfaceContent({
  width = "document",
  articleClassName,
  children
}: KnowledgeSurfaceContentProps) {
  const styles = documentSurfaceVariants({ width })
  return (
    <div className="min-h-0 flex-1 scroll-pt-6 overflow-y-auto [scrollbar-gutter:stable]">
      <div className={styles.column()}>
        <article
          data-testid="knowledge-document"
          className={styles.content({ className: articleClassName })}
        >
          {children}
        </article>
      </div>
    </div>
  )
}

/**
 * A role such as "status" lets assistive technology announce the message; without one it is a
 * plain box.
 */
export interface KnowledgeDocumentStateMessageProps {
  readonly role?: AriaRole
  readonly children: ReactNode
}

/** Says in place of a text, or above it, how things stand with it. */
export const KnowledgeDocumentStateMessage = ({
  role,
  children
}: KnowledgeDocumentStateMessageProps) => (
  <div
    role={role}
    className="rounded-card-md border border-default px-3 py-2 text-ui-sm text-muted"
  >
    {children}
  </div>
)
