/*
 * Renders one entry of a list as a link with its icon, label, description and time of change. The
 * time is worded by the design system's formatter, which gets the functions for dates and
 * distances from here, so that it follows the app's language.
 */
import { formatFileNavigationUpdatedAt } from "../../../base/design-system/index.ts"
import { useFormatter, useNow, useTranslations } from "../../../base/i18n/index.ts"
import {
  getKnowledgeHref,
  KnowledgeEntryLexicon,
  type FileNavigationEntry
} from "../../../parts/knowledge/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"

/** A document or a folder in a list, with when somebody last wrote in it. */
export function EntryRow({ entry }: { readonly entry: FileNavigationEntry }) {
  // Description and time are left out when they are missing. The label stands in a bdi element, so
  // a name in a script of the other direction doesn't disturb the row.
  const { label, description, path, updatedAt } = entry
  return (
    <li>
      <AppLink
        href={getKnowledgeHref(path)}
        className="flex items-center gap-3 rounded-control px-2 py-2 text-default no-underline hover:bg-state-hover"
      >
        <KnowledgeEntryLexicon iconSize={4} />
        <span className="flex min-w-0 flex-1 flex-col">
          <bdi className="truncate">{label}</bdi>
          {description && (
            <span dir="auto" className="truncate text-ui-sm text-muted">
              {description}
            </span>
          )}
        </span>
        {updatedAt && <UpdatedAt date={updatedAt} />}
      </AppLink>
    </li>
  )
}

/**
 * Needs a valid date, since toISOString throws on an invalid one. The ISO form goes to the
 * dateTime attribute for machines, the worded form is what people read.
 */
function UpdatedAt({ date }: { readonly date: Date }) {
  const t = useTranslations("Knowledge.reader")
  const format = useFormatter()
  const now = useNow()
  return (
    <time dir="auto" dateTime={date.toISOString()} className="shrink-0 text-ui-xs text-subtle">
      {formatFileNavigationUpdatedAt({
        format: (day) => format.dateTime(day, { dateStyle: "medium" }),
        // Counted from the now that the hook gives, not from the clock at the moment of this call.
        formatDistanceToNow: (time) => format.relativeTime(time, now),
        justNowLabel: t("just_now"),
        updatedAt: date.toISOString(),
        // The time is shown bare, without a phrase such as "updated" around it.
        updatedAtLabel: (time) => time,
        updatedUnknownLabel: ""
      })}
    </time>
  )
}
