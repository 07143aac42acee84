/*
 * Lists what a call would be made with as pairs of name and text, whatever shape the input has.
 */
import type { ReactNode } from "react"
import { parseToolCallArguments } from "#shared/records/tool-calls/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ArgumentList } from "./ArgumentList.tsx"

interface ToolArgumentsProps {
  readonly input: unknown
  /** Stands behind the last one. */
  readonly endMark: ReactNode
}

/** Everything that a call would be made with. */
export function ToolArguments({ input, endMark }: ToolArgumentsProps) {
  const t = useTranslations("Chat.tool_confirmation")
  const entries = Object.entries(
    typeof input === "string" ? parseToolCallArguments(input) : toRecord(input)
  )
  // The end mark stands here too, or a call without arguments would have no end that could come
  // into view.
  if (entries.length === 0) {
    return (
      <p className="text-muted">
        {t("no_details")}
        {endMark}
      </p>
    )
  }
  return (
    <ArgumentList
      entries={entries.map(([name, value]) => ({ name, text: toText(value) }))}
      endMark={endMark}
    />
  )
}

const toText = (value: unknown): string =>
  typeof value === "string" ? value : value === undefined ? "" : JSON.stringify(value, null, 2)

/**
 * An array or a bare value is put under the name "value", so 5 becomes { value: 5 } and still
 * shows. Null and undefined give no entries.
 */
const toRecord = (input: unknown): object =>
  input === null || input === undefined
    ? {}
    : typeof input === "object" && !Array.isArray(input)
      ? input
      : { value: input }
