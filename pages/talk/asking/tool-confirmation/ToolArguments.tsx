import { parseToolCallArguments } from "#shared/records/tool-calls/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Everything that a call would be made with, to the letter. */
export function ToolArguments({ input }: { readonly input: unknown }) {
  const t = useTranslations("Chat.tool_confirmation")
  const entries = Object.entries(
    typeof input === "string" ? parseToolCallArguments(input) : toRecord(input)
  )
  if (entries.length === 0) return <p className="text-muted">{t("no_details")}</p>
  return (
    <dl
      // Whoever has only a keyboard scrolls it, too.
      tabIndex={0}
      aria-label={t("details")}
      className="grid max-h-[max(72px,min(30vh,240px,100dvh-312px))] grid-cols-[fit-content(30%)_minmax(0,1fr)] gap-x-3 gap-y-1 overflow-y-auto select-text"
    >
      {entries.map(([name, value]) => (
        <div key={name} className="col-span-2 grid grid-cols-subgrid">
          <dt className="wrap-anywhere text-muted">
            <bdi>{name}</bdi>
          </dt>
          <dd
            dir="auto"
            className="[text-align:-webkit-match-parent] wrap-anywhere whitespace-pre-wrap"
          >
            {typeof value === "string" ? value : JSON.stringify(value, null, 2)}
          </dd>
        </div>
      ))}
    </dl>
  )
}

const toRecord = (input: unknown): object =>
  input === null || input === undefined
    ? {}
    : typeof input === "object" && !Array.isArray(input)
      ? input
      : { value: input }
