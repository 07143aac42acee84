import type { ReactNode } from "react"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { parseToolCallArguments } from "#shared/records/tool-calls/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

interface ToolArgumentsProps {
  readonly input: unknown
  /** Stands behind the last one. */
  readonly endMark: ReactNode
}

/** Everything that a call would be made with, to the letter. */
export function ToolArguments({ input, endMark }: ToolArgumentsProps) {
  const t = useTranslations("Chat.tool_confirmation")
  const entries = Object.entries(
    typeof input === "string" ? parseToolCallArguments(input) : toRecord(input)
  )
  if (entries.length === 0) {
    return (
      <p className="text-muted">
        {t("no_details")}
        {endMark}
      </p>
    )
  }
  return (
    <dl
      // Whoever has only a keyboard scrolls it, too.
      tabIndex={0}
      aria-label={t("details")}
      className="grid max-h-[max(72px,min(30vh,240px,100dvh-312px))] grid-cols-[fit-content(30%)_minmax(0,1fr)] gap-x-3 gap-y-1 overflow-y-auto select-text"
    >
      {entries.map(([name, value], place) => (
        <div key={name} className="col-span-2 grid grid-cols-subgrid">
          <dt className="wrap-anywhere text-muted">
            <bdi>{showHiddenCharacters(name, "line")}</bdi>
          </dt>
          <dd
            dir="auto"
            className="[text-align:-webkit-match-parent] wrap-anywhere whitespace-pre-wrap"
          >
            {showHiddenCharacters(toText(value))}
            {place === entries.length - 1 && endMark}
          </dd>
        </div>
      ))}
    </dl>
  )
}

const toText = (value: unknown): string =>
  typeof value === "string" ? value : value === undefined ? "" : JSON.stringify(value, null, 2)

const toRecord = (input: unknown): object =>
  input === null || input === undefined
    ? {}
    : typeof input === "object" && !Array.isArray(input)
      ? input
      : { value: input }
