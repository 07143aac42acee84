/*
 * Draws the records of a session's stream as a list. Each row has a marker, the time, the type and
 * a short summary chosen by type, and an event with patches can be unfolded to show their
 * operations and paths. Keys, marker styles and the wording of resets come from `debugRecords.ts`.
 */
import { useMemo, type ReactNode } from "react"
import { cn, IconChevronDownSm } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import type { SessionDebugRecord } from "../../session/index.ts"
import {
  formatResetReason,
  getStableRecordKeys,
  getTimelineMarkerClassName
} from "./debugRecords.ts"

/** What the stream of the session did, the latest first. */
export function DebugTimeline({ records }: { readonly records: readonly SessionDebugRecord[] }) {
  // Worked out in the order of `records`; the finished rows are reversed only afterwards, so
  // `keys[index]` still belongs to its record. Keys made from reversed records would number equal
  // ones from the newest, and they would shift with each one that comes.
  const keys = useMemo(() => getStableRecordKeys(records), [records])
  return (
    <ol>
      {records.map((record, index) => <Row key={keys[index]} record={record} />).toReversed()}
    </ol>
  )
}

function Row({ record }: { readonly record: SessionDebugRecord }) {
  const format = useFormatter()
  const summary = useSummary(record)
  const line = (
    <>
      <span
        aria-hidden
        className={cn(
          "mt-1 size-2.5 shrink-0 rounded-full border",
          getTimelineMarkerClassName(record)
        )}
      />
      <time className="shrink-0 font-mono text-subtle tabular-nums">
        {format.dateTime(record.at, { timeStyle: "medium" })}
      </time>
      <span className="shrink-0 font-mono">{record.type}</span>
      <span className="min-w-0 wrap-anywhere text-muted">{summary}</span>
    </>
  )
  if (record.type !== "event" || record.patches.length === 0) {
    return <li className="flex flex-wrap gap-x-2 py-1">{line}</li>
  }
  // The browser keeps whether `details` is open, not React. A row stays unfolded only as long as
  // its key, and with it the element, stays the same.
  return (
    <li>
      <details>
        <summary className="flex cursor-pointer flex-wrap gap-x-2 py-1">
          {line}
          <IconChevronDownSm
            size={14}
            aria-hidden
            className="text-subtle not-in-open:-rotate-90 rtl:not-in-open:rotate-90"
          />
        </summary>
        <Patches patches={record.patches} />
      </details>
    </li>
  )
}

/**
 * Types without a case, such as "transport-opened", give null and show just marker, time and type.
 * An error goes through `String`, so one with the message "lost" reads "Error: lost".
 */
function useSummary(record: SessionDebugRecord): ReactNode {
  const t = useTranslations("Code.session.debug")
  switch (record.type) {
    case "error":
      return String(record.error)
    case "event":
      return t("patches", { count: record.patchCount })
    case "event-skipped":
      return record.reason
    case "transport-stale-callback":
      return record.callback
    case "complete":
      return record.status
    case "connection-state":
      return record.state
    case "reconnect-plan":
      return record.plan
    case "reset":
      return formatResetReason(record.reason, t)
    case "subscription-start":
      return record.inputLastEventId
    default:
      return null
  }
}

interface PatchesProps {
  readonly patches: readonly { readonly op: string; readonly path: string }[]
}

/**
 * Operations and paths read from left to right even where the page runs the other way.
 */
const Patches = ({ patches }: PatchesProps) => (
  <table dir="ltr" className="ms-4.5 mb-2 text-start font-mono">
    <tbody>
      {patches.map(({ op, path }, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- they have no other name, and stay
        <tr key={index} className="align-top">
          <td className="pe-3 text-subtle">{op}</td>
          <td className="break-all">{path}</td>
        </tr>
      ))}
    </tbody>
  </table>
)
