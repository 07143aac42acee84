import type { MessageReference } from "#shared/records/chat/index.ts"
import { useFormatter } from "../../../base/i18n/index.ts"
import { useReferenceSourceDisplayName } from "./referenceSource.ts"
import { useKnowledgeSourcePresentation } from "./useKnowledgeSourcePresentation.ts"

/** Where a source is from and of which day it is, such as "tidewater.example · 12 Mar 2026". */
export function SourceOrigin({ reference }: { readonly reference: MessageReference }) {
  const { getReferenceSourceDisplayName } = useReferenceSourceDisplayName()
  const formatDate = useFormatDate()
  const folders = useKnowledgeSourcePresentation(reference)?.breadcrumbs.slice(1) ?? []
  const pieces = [
    [getReferenceSourceDisplayName(reference), ...folders.map(({ label }) => label)].join(" › "),
    reference.date && formatDate(reference.date)
  ]
  return <span className="min-w-0">{pieces.filter(Boolean).join(" · ")}</span>
}

/** Sources write their dates as they like. One that is no date stays as it is. */
function useFormatDate(): (date: string) => string {
  const format = useFormatter()
  return (text) => {
    const date = new Date(text)
    if (Number.isNaN(date.getTime())) return text
    // A day alone is the same everywhere.
    const isDay = /^\d{4}-\d{2}-\d{2}$/.test(text)
    return format.dateTime(date, { dateStyle: "medium", ...(isDay && { timeZone: "UTC" }) })
  }
}
