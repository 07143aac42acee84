/*
 * Draws the card of a project that is still being described. The name comes from shown, the emoji
 * and the description from preview, and the repository is read out of the text itself. Each has
 * its own way of being absent: a default name without an emoji, a general line, or no line at all.
 */
import { cn } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { GitHubMark } from "../pieces/GitHubMark.tsx"
import { FutureLead } from "./FutureLead.tsx"
import type { LeadPreview } from "./leadNameFor.ts"
import type { ShownName } from "./suggestedName.ts"

export interface LeadCardProps {
  readonly shown: ShownName
  /**
   * Null as long as the sentence gives nothing to show. The second line then has the
   * "lead_unnamed" text, as it does for a preview without a description.
   */
  readonly preview: LeadPreview | null
  readonly text: string
}

/** What the project is about to be, and who will lead it. */
export function LeadCard({ shown, preview, text }: LeadCardProps) {
  const t = useTranslations("Bots.new_project")
  // "Paint the boats from github.com/harbour/boats." gives "harbour/boats": the part behind the
  // slash takes no dot, so the full stop stays out.
  const repository = repositoryIn(text)
  return (
    <section
      aria-label={t("lead_unnamed")}
      className="flex items-center gap-4 rounded-card-md bg-muted p-4 text-ui-sm"
    >
      <FutureLead />
      <div className="grid min-w-0 gap-0.5">
        <p
          dir="auto"
          className={cn("truncate text-ui-md font-medium", shown.isNaming && "opacity-70")}
        >
          {shown.name === null ? (
            t("default_name")
          ) : (
            <>
              <span aria-hidden>{preview?.emoji} </span>
              {shown.name}
            </>
          )}
        </p>
        <p dir="auto" className="truncate text-muted">
          {preview?.description ?? t("lead_unnamed")}
        </p>
        {repository && (
          <p className="flex min-w-0 items-center gap-1.5 text-muted">
            <GitHubMark />
            <bdi className="truncate">{repository}</bdi>
          </p>
        )}
      </div>
    </section>
  )
}

/** A code project is known by its repository. */
const repositoryIn = (text: string): string | undefined =>
  /\bgithub\.com\/([\w.-]+\/[\w-]+)/i.exec(text)?.[1]
